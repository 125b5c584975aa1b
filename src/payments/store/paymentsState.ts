import type {
  BankCard,
  CompanyFeeInfo,
  CryptoNetworkInfo,
  KeyValue,
  PaymentBonus,
  PaymentCategory,
  PaymentUiForm,
  WithdrawalStats,
} from '@/api'
import { BaseModuleGetters, BaseModuleMutations, BaseModuleState } from '@/core/app/stores/modules'
import type { AppError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import type { FormSchema } from '@/core/utils/form'
import { useCurrencyStore } from '@/customer/session'
import {
  isDepositPaymentSystem,
  type CreditCardType,
  type CurrentPaymentSystemDataDocument,
  type PaymentOverviewCategory,
  type PaymentsProcedureAction,
  type PaymentsProcedureRequest,
  type PaymentsProcedureStatus,
  type WithdrawalCancel,
} from '../records'
import type { PaymentDirection } from './answer'

export interface PaymentsProcedure {
  action: PaymentsProcedureAction | null
  status: PaymentsProcedureStatus | null
}

export interface CompanyFeeQuestion {
  amount: number
  paymentSystemId: string
}

export class PaymentsState extends BaseModuleState {
  /** When a list was last loaded. The guests' list and the customer's list of one direction share the time. */
  lastWithdrawalSystemsRequest: number | null = null
  lastDepositSystemsRequest: number | null = null
  withdrawalCategories: readonly PaymentCategory[] = []
  depositCategories: readonly PaymentCategory[] = []
  /** The guests' list that was loaded last, of either direction. */
  paymentOverviewCategories: readonly PaymentOverviewCategory[] = []
  /** Why the customer may not withdraw: a `WithdrawalSystemsErrorCode`. */
  errorCode: string | null = null
  errorMessage: string | null = null
  /** The pages show it and clear it. */
  loadingError: AppError | null = null

  currentPaymentSystem: CurrentPaymentSystemDataDocument | null = null
  isCurrentPaymentSystemDeposit = false
  isAdditionalRegistrationNeeded = false
  /** A `PaymentsFormStep`; empty while no system is open. */
  formStep = ''
  /** Rises with every further form of a payment. Two in a row may have the same step. */
  formNumber = 0
  uiFormSchema: PaymentUiForm | null = null
  formValidationSchema = ''
  /** What `formValidationSchema` says; null when it cannot be read. */
  formSchema: FormSchema | null = null
  creditCards: readonly BankCard[] = []
  creditCardType: CreditCardType | undefined = undefined
  depositBonusList: readonly PaymentBonus[] = []
  /** The customer has been through the choice of a deposit bonus. */
  hasSelectedBonusModal = false
  cryptoNetwork: CryptoNetworkInfo | null = null
  /** Holds only for the system and the amount that were asked about. */
  companyFee: (CompanyFeeInfo & CompanyFeeQuestion) | null = null
  hideCommissionHint = false
  withdrawalStatsData: WithdrawalStats | null = null

  paymentsProcedureStatus: PaymentsProcedure = { action: null, status: null }
  /** The amount of the payment that was submitted last. */
  currentValue = ''
  enteredPhoneDuringPayment = ''
  /** A withdrawal that waits for the PIN screens. */
  submitData: PaymentsProcedureRequest | null = null

  /** Of the last submit, deletion of a card or cancelling of withdrawals. */
  paymentError: AppError | null = null
  /** Whose history says what the `paymentError` leaves open. */
  paymentErrorDirection: PaymentDirection = 'deposit'
  /** The payment of the open system went through. A withdrawal may do so without a `paymentMessage`. */
  isPaymentDone = false
  paymentMessage = ''
  redirectUrl = ''
  redirectCharset = ''
  redirectMethod: string | null = null
  redirectFormParams: Readonly<Record<string, unknown>> | null = null
  htmlContent = ''
  htmlContentProperties: readonly KeyValue[] | null = null
  /** Takes back the withdrawal whose later form is open. */
  cancel: WithdrawalCancel | null = null
  schemaId = ''
  nettoAmount: number | null = null
  bruttoAmount: number | null = null
  taxAmount: number | null = null
  /** The page to which the customer returns after a deposit. */
  mobileRedirectUrl = '/'
}

/** Two entries for one currency contradict each other, so neither counts. */
function inCurrentCurrency<Entry extends { currency: string }>(entries?: readonly Entry[] | null): Entry | undefined {
  const { currency } = useCurrencyStore()
  const matches = entries?.filter((entry) => entry.currency === currency) ?? []
  return matches.length === 1 ? matches[0] : undefined
}

export class PaymentsGetters extends BaseModuleGetters<PaymentsState> {
  get paymentSystemMinAmount(): number | null {
    return this.state.currentPaymentSystem?.minAmount?.amount || null
  }

  get paymentSystemMaxAmount(): number | null {
    return this.state.currentPaymentSystem?.maxAmount?.amount || null
  }

  get isDeposit(): boolean {
    return this.state.isCurrentPaymentSystemDeposit
  }

  /** Whoever came through the identification is not led back into it. */
  get mobileRedirectUrlFormatted(): string {
    const { mobileRedirectUrl } = this.state
    return mobileRedirectUrl.includes(RouteName.IDENTIFICATION) ? '/' : mobileRedirectUrl
  }

  get currentPaymentSystemSuggestedAmounts(): number[] {
    return [...(inCurrentCurrency(this.state.currentPaymentSystem?.suggestedAmounts)?.amounts ?? [])]
  }

  get currentPaymentSystemAllowedIncrement(): number {
    return inCurrentCurrency(this.state.currentPaymentSystem?.allowedIncrements)?.amount ?? 0
  }

  get allowNewCard(): boolean {
    const system = this.state.currentPaymentSystem
    return isDepositPaymentSystem(system) && Boolean(system.allowNewCard)
  }

  get showDepositBonusIntro(): boolean {
    return this.state.depositBonusList.length > 0 && !this.state.hasSelectedBonusModal
  }

  /** The offered bonuses that can be drawn. */
  get depositPaymentBonuses(): PaymentBonus[] {
    return this.state.depositBonusList.filter(({ imgUrl, image }) => imgUrl || image?.src)
  }

  get companyFee(): CompanyFeeInfo | null {
    return this.state.companyFee
  }

  get nettoAmount(): number | null {
    return this.state.nettoAmount
  }

  get taxAmount(): number | null {
    return this.state.taxAmount
  }

  get cryptoNetwork(): CryptoNetworkInfo | null {
    return this.state.cryptoNetwork
  }
}

/** What only the store's own actions write goes through `update`. */
export class PaymentsMutations extends BaseModuleMutations<PaymentsState> {
  currentPaymentSystem(system: CurrentPaymentSystemDataDocument | null): void {
    this.state.currentPaymentSystem = system
    this.state.isCurrentPaymentSystemDeposit = isDepositPaymentSystem(system)
  }

  paymentsProcedureStatus(change: Partial<PaymentsProcedure>): void {
    this.state.paymentsProcedureStatus = { ...this.state.paymentsProcedureStatus, ...change }
  }

  lastWithdrawalSystemsRequestSetNow(time: number | null = Date.now()): void {
    this.state.lastWithdrawalSystemsRequest = time
  }

  lastDepositSystemsRequestSetNow(time: number | null = Date.now()): void {
    this.state.lastDepositSystemsRequest = time
  }

  setEnteredPhoneDuringPayment(phone: string): void {
    this.state.enteredPhoneDuringPayment = phone
  }

  setHideCommissionHint(isHidden: boolean): void {
    this.state.hideCommissionHint = isHidden
  }

  setSubmitData(request: PaymentsProcedureRequest | null): void {
    this.state.submitData = request
  }

  setCryptoNetwork(network: CryptoNetworkInfo | null): void {
    this.state.cryptoNetwork = network
  }

  setSelectedBonusModalStatus(hasSelected: boolean): void {
    this.state.hasSelectedBonusModal = hasSelected
  }

  forgetCustomer(): void {
    const { $interval } = this.state
    Object.assign(this.state, new PaymentsState(), { $interval })
  }
}
