import type {
  DepositSystem,
  DepositSystemInfo,
  DepositSystemsOverviewCategory,
  GetWithdrawalSystemsOverviewListData,
  SubmitDepositResult,
  SubmitWithdrawalResult,
  WithdrawalSystem,
  WithdrawalSystemInfo,
} from '@/api'
import type { PaymentsProcedureAction } from './enums'

/** The payment system whose form is open. */
export type CurrentPaymentSystemDataDocument = DepositSystem | WithdrawalSystem

export type PaymentSystemInfo = DepositSystemInfo | WithdrawalSystemInfo

export type SubmitPaymentResult = SubmitDepositResult | SubmitWithdrawalResult

/** A group of the lists for guests. */
export type PaymentOverviewCategory =
  | DepositSystemsOverviewCategory
  | NonNullable<GetWithdrawalSystemsOverviewListData['paymentCategories']>[number]

export interface PaymentFormParam {
  key: string
  value: unknown
}

/** It holds card data as they were typed: keep it in memory, and never log it. */
export interface SubmitPaymentRequest {
  /** When the form built the request, in milliseconds. */
  ts: number
  paymentSystemId: string
  schemaId: string
  formParams: PaymentFormParam[]
}

/** The form that takes back an unfinished withdrawal. */
export type WithdrawalCancel = Omit<SubmitPaymentRequest, 'ts'>

export interface PaymentsProcedureRequest {
  action: PaymentsProcedureAction
  payload: SubmitPaymentRequest
  /** For a later step: it is due when nobody can finish the withdrawal any more. */
  cancel?: WithdrawalCancel | null
  /** While it waits for the PIN code: the system in the address of the page that will send it. */
  heldFor?: string
}
