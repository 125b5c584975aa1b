import { doSubmitDeposit, doSubmitWithdrawal } from '@/api'
import {
  ApiIpBlockedError,
  getApiClient,
  GqlApiBatchSizeError,
  GqlApiServiceError,
  GqlApiServiceSuspendedError,
  writeLifetime,
} from '@/api/client'
import { AppError } from '@/core/errors'
import { isPhoneInputValue } from '@/core/utils/form'
import { isEmptyBonusCodeParam, type SubmitPaymentRequest, type SubmitPaymentResult } from '../records'
import type { PaymentDirection } from './answer'

/**
 * One payment on its way. Until the server has said what became of it, the same values go out as this very request
 * again, which the server answers from memory. It holds card data.
 */
export interface Attempt {
  readonly id: string
  readonly direction: PaymentDirection
  /** What the customer submitted; see `describeValues`. */
  readonly values: string
  /** With the card's token: a second tokenisation might give another one. */
  readonly payload: SubmitPaymentRequest
  readonly startedAt: number
}

/** Whether the server still tells a repeat from a new payment. */
export const canBeRepeated = ({ startedAt }: Attempt): boolean => Date.now() - startedAt < writeLifetime

/** Nobody knows whether the payment was made, or taken back. It must not be called a failure. */
export class PaymentOutcomeUnknownError extends AppError {
  override name = 'PaymentOutcomeUnknownError'

  constructor(
    cause: AppError,
    readonly direction: PaymentDirection,
  ) {
    super({ message: cause.message, code: cause.code, originalError: cause })
  }
}

/** Equal for equal payments. The form lists a field that was emptied and filled again at another place. */
export function describeValues(direction: PaymentDirection, payload: SubmitPaymentRequest): string {
  const params = payload.formParams
    .filter((param) => !isEmptyBonusCodeParam(param))
    .map(({ key, value }) => JSON.stringify([key, isPhoneInputValue(value) ? [value.prefix, value.suffix] : value]))
  return [direction, payload.paymentSystemId, payload.schemaId, ...params.sort()].join('\n')
}

/**
 * Whether the error says that the payment was not made. A request that is turned away at the door was not carried out,
 * but that says nothing about an earlier request of the same attempt.
 */
export function isRefusal(error: unknown, { isRepeat }: { isRepeat: boolean }): boolean {
  const atTheDoor = [ApiIpBlockedError, GqlApiBatchSizeError, GqlApiServiceSuspendedError]
  return atTheDoor.some((kind) => error instanceof kind) ? !isRepeat : error instanceof GqlApiServiceError
}

/** Without retries no layer below repeats it, nor does the notice about a lost connection. */
export function sendAttempt({
  id,
  direction,
  payload,
}: Pick<Attempt, 'id' | 'direction' | 'payload'>): Promise<SubmitPaymentResult> {
  const once = { id, timeout: 60_000, retry: 0 }
  if (direction === 'withdrawal') {
    const options = payload
    return doSubmitWithdrawal(getApiClient(), (data) => data.mutations.finance.withdrawal.submit, { options }, once)
  }
  const { paymentSystemId, schemaId } = payload
  const formParams = payload.formParams.filter((param) => !isEmptyBonusCodeParam(param))
  const options = { paymentSystemId, schemaId, formParams }
  return doSubmitDeposit(getApiClient(), (data) => data.mutations.finance.deposit.submit, { options }, once)
}
