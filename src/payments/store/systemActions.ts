/*
 * Opens one payment system at a time, for a deposit or a withdrawal, and writes its form, saved
 * cards, crypto network and company fee into the payments state. Opening first clears what the
 * previous system left, then sends the request; the answer passes through the common loader to the
 * data handler and from there to the form fields. A counter that rises with each clearing lets
 * late answers be recognised and dropped, so the clearing has to come before the counter is
 * remembered. Failed loads become the loading error, while failures of an action go to the error
 * handler.
 */
import {
  doTsupisCardDelete,
  getCompanyFee,
  getCryptoNetworkInfo,
  getDepositsSystemInfo,
  getWithdrawalsSystemInfo,
  type PaymentUiForm,
} from '@/api'
import { getApiClient, GqlApiAccessDeniedError } from '@/api/client'
import { RequestOrder } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { AppError, convertToBaseError } from '@/core/errors'
import { isJsonSchema, type FormSchema } from '@/core/utils/form'
import { markRaw } from 'vue'
import {
  isCreditCardType,
  NEW_CARD_TOKEN,
  PaymentsFormStep,
  PaymentsProcedureStatus,
  type PaymentSystemInfo,
} from '../records'
import { withBankAppField } from './bankApp'
import { PaymentListActions } from './listActions'
import type { CompanyFeeQuestion, PaymentsState } from './paymentsState'

export interface PaymentFormData {
  formStep: string | null
  uiFormSchema: PaymentUiForm | null
  formValidationSchema: string | null
}

/**
 * Throws both on text that is not JSON and on JSON that is no schema. Marked raw, the schema is
 * kept by Vue as a plain object instead of being wrapped in reactive proxies.
 */
function readFormSchema(text: string): FormSchema {
  const schema: unknown = JSON.parse(text)
  if (!isJsonSchema(schema)) throw new Error('The form of a payment system has no JSON Schema.')
  return markRaw(schema)
}

/** The one payment system whose form is open. */
export class PaymentSystemActions extends PaymentListActions {
  /** Rises whenever a system is opened or closed. */
  private systemNumber = 0
  /**
   * The system number cannot order these loads: a customer may ask for several networks while the
   * same form stays open.
   */
  private readonly cryptoLoads = new RequestOrder()

  /** An answer belongs to the form that asked. What this gives is false once that form has been closed. */
  rememberOpenSystem(): () => boolean {
    // The number is copied now and compared later. Remembered at 3, the condition turns false once
    // a clearing makes it 4, even if the same system is opened again.
    const remembered = this.systemNumber
    return () => remembered === this.systemNumber
  }

  loadDepositSystem(paymentSystemId: string): Promise<void> {
    this.clearCurrentPaymentSystem()
    // The condition is taken after the clearing. Taken before it, the number would already be
    // outdated and the load would throw away its own answer.
    return this.loadSystem(() => this.requestDepositSystem(paymentSystemId), this.rememberOpenSystem())
  }

  loadWithdrawalSystem(paymentSystemId: string): Promise<void> {
    this.clearCurrentPaymentSystem()
    return this.loadSystem(() => this.requestWithdrawalSystem(paymentSystemId), this.rememberOpenSystem())
  }

  /** Opens the system to find out. One that cannot be loaded asks for nothing. */
  async additionalRegistrationNeeded(question: { action: string; paymentSystemId: string }): Promise<boolean> {
    // Whatever is not a deposit is loaded as a withdrawal.
    if (question.action === 'deposit') await this.loadDepositSystem(question.paymentSystemId)
    else await this.loadWithdrawalSystem(question.paymentSystemId)
    // A failed load does not reject here. It never reaches the handler that sets this flag, so the
    // false from the clearing stands.
    return this.state.isAdditionalRegistrationNeeded
  }

  paymentSystemDataHandler({ paymentSystemData, additionalRegistrationNeeded }: PaymentSystemInfo): void {
    // Without data nothing of the answer is written here, not even the registration flag.
    if (!paymentSystemData) return
    this.mutations.currentPaymentSystem(paymentSystemData)
    this.mutations.update({
      isAdditionalRegistrationNeeded: additionalRegistrationNeeded ?? false,
      creditCards: [...(paymentSystemData.bankcards ?? [])],
    })
    this.setFormData(paymentSystemData)
  }

  /**
   * A schema that cannot be read sets the loading error but does not stop the update: the step,
   * the UI form and the schema text are still stored, with `formSchema` left at null.
   */
  setFormData({ formStep, uiFormSchema, formValidationSchema }: PaymentFormData): void {
    let formSchema: FormSchema | null = null
    try {
      if (formValidationSchema) formSchema = readFormSchema(formValidationSchema)
    } catch (error) {
      this.setLoadingError(convertToBaseError(error))
    }
    this.mutations.update({
      formStep: formStep ?? '',
      uiFormSchema,
      formValidationSchema: formValidationSchema ?? '',
      formSchema,
    })
  }

  clearCurrentPaymentSystem(): void {
    // Outdates all conditions handed out so far, so that requests still under way cannot write
    // into the next form.
    this.systemNumber += 1
    this.mutations.currentPaymentSystem(null)
    this.mutations.update({
      isAdditionalRegistrationNeeded: false,
      formStep: '',
      creditCards: [],
      creditCardType: undefined,
      paymentsProcedureStatus: { action: null, status: null },
      isPaymentDone: false,
      paymentMessage: '',
      redirectUrl: '',
      redirectCharset: '',
      redirectMethod: null,
      redirectFormParams: null,
      htmlContent: '',
      htmlContentProperties: null,
      cancel: null,
    })
  }

  /** Of several loads only the last one counts: money sent to the address of another network is lost. */
  async loadCryptoNetwork(wish: { paymentSystemId: string; network?: string | null | undefined }): Promise<void> {
    const isStillOpen = this.rememberOpenSystem()
    const isLast = this.cryptoLoads.supersede()
    const answer = await getCryptoNetworkInfo(
      getApiClient(),
      (data) => data.queries.finance.deposit.getCryptoNetworkInfo,
      { options: { paymentSystemId: wish.paymentSystemId, network: wish.network ?? null } },
    )
    // Two conditions for two cases: the form was closed, or another network was chosen in it. If A
    // is asked for, then B, and A answers last, A is dropped and B stays. A failed request rejects
    // to the caller.
    if (isStillOpen() && isLast()) this.mutations.setCryptoNetwork(answer)
  }

  async getCompanyFee(question: CompanyFeeQuestion): Promise<void> {
    const isStillOpen = this.rememberOpenSystem()
    const fee = await getCompanyFee(getApiClient(), (data) => data.queries.finance.getCompanyFee, { options: question })
    // The question is stored along with the fee, so the state also tells what the fee was asked
    // for. Where both have a field of the same name, the question's value wins.
    if (isStillOpen()) this.setCompanyFee({ ...fee, ...question })
  }

  setCompanyFee(companyFee: PaymentsState['companyFee']): void {
    this.mutations.update({ companyFee })
  }

  setCreditCardType(token: string | null | undefined): void {
    // A new card has no stored type to look up, and neither has a missing token; both end as
    // undefined.
    const isSaved = token && token !== NEW_CARD_TOKEN
    const type = isSaved ? this.state.creditCards.find((card) => card.token === token)?.type : undefined
    // The card's type is checked before it is stored: one that the guard does not know becomes
    // undefined, as does a token that no saved card has.
    this.mutations.update({ creditCardType: isCreditCardType(type) ? type : undefined })
  }

  /** Never fails: a failure becomes the `paymentError`. */
  async deleteCreditCard({ pan, token }: { pan?: string | null; token?: string | null }): Promise<void> {
    const isStillOpen = this.rememberOpenSystem()
    try {
      const { result } = await doTsupisCardDelete(getApiClient(), (data) => data.mutations.finance.tsupisCardDelete, {
        options: { pan: pan ?? '', token: token ?? '' },
      })
      // A refusal in the answer is thrown so that it takes the same way as a failed request.
      if (result !== PaymentsProcedureStatus.OK) throw new AppError()
    } catch (error) {
      if (isStillOpen()) this.errorHandler(convertToBaseError(error))
      return
    }
    if (!isStillOpen()) return
    // The card leaves the list before the reload, because the reload may be skipped or fail.
    this.mutations.update({ creditCards: this.state.creditCards.filter((card) => card.token !== token) })
    await this.reloadSystem()
  }

  errorHandler(paymentError: AppError): void {
    // The session has ended, which is the shell's to tell.
    if (paymentError instanceof GqlApiAccessDeniedError)
      useEventsBus().emit(AppBusEvent.API_ERROR, { error: paymentError })
    else this.mutations.update({ paymentError })
    // Only a procedure that has begun can be marked as failed; with a null action the status is
    // left alone. This also happens when access was denied.
    if (this.state.paymentsProcedureStatus.action) {
      this.mutations.paymentsProcedureStatus({ status: PaymentsProcedureStatus.ERROR })
    }
  }

  /** The answer is the system's first form, which must not take the place of a payment that has gone further. */
  private async reloadSystem(): Promise<void> {
    const { currentPaymentSystem: system, paymentsProcedureStatus: procedure, formStep } = this.state
    if (!system?.id || formStep !== PaymentsFormStep.INITIAL) return
    if (procedure.status === PaymentsProcedureStatus.LOADING) return
    // Nothing is cleared first, so the form stays in place until the answer comes. The condition
    // compares the status object itself, not its fields, with the one seen before the request.
    await this.loadSystem(
      () => (this.getters.isDeposit ? this.requestDepositSystem(system.id) : this.requestWithdrawalSystem(system.id)),
      () => this.state.paymentsProcedureStatus === procedure,
    )
  }

  private async loadSystem(
    request: () => Promise<{ info: PaymentSystemInfo; state: Partial<PaymentsState> }>,
    isWanted: () => boolean,
  ): Promise<void> {
    this.setLoadingError(null)
    try {
      const { info, state } = await request()
      // Asked after the wait, since the customer may have moved on meanwhile. A failure goes
      // through the same condition below, so an old request cannot put its error on a new form.
      if (!isWanted()) return
      this.mutations.update(state)
      this.paymentSystemDataHandler(info)
    } catch (error) {
      if (isWanted()) this.setLoadingError(convertToBaseError(error))
    }
  }

  private async requestDepositSystem(paymentSystemId: string) {
    const answer = await getDepositsSystemInfo(
      getApiClient(),
      (data) => data.queries.finance.deposit.getDepositSystemInfo,
      { options: { paymentSystemId } },
    )
    // The bank app field is awaited as part of the request, so the loader's check for a closed
    // form comes after this wait too.
    const paymentSystemData = answer.paymentSystemData && (await withBankAppField(answer.paymentSystemData))
    return {
      info: { ...answer, paymentSystemData },
      state: {
        hasSelectedBonusModal: answer.hideNoSelectedBonusModal ?? false,
        depositBonusList: [...(paymentSystemData?.bonuses ?? [])],
      },
    }
  }

  private async requestWithdrawalSystem(paymentSystemId: string) {
    const info = await getWithdrawalsSystemInfo(
      getApiClient(),
      (data) => data.queries.finance.withdrawal.getWithdrawalSystemInfo,
      { options: { paymentSystemId } },
    )
    return { info, state: { hideCommissionHint: info.hideCommissionHint ?? false } }
  }
}
