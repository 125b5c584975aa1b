import { doCancelRequestedWithdrawals, PinCodeErrorCode, PinCodePlace, type CancelledWithdrawals } from '@/api'
import { getApiClient } from '@/api/client'
import { usePaymentsConfig } from '@/core/app/composables'
import { useI18n } from '@/core/app/i18n'
import type { RootStore } from '@/core/app/stores/modules'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { AppError, convertToBaseError, ErrorCode } from '@/core/errors'
import { isRecord } from '@/core/guards'
import { FormFieldsError } from '@/core/utils/form'
import { randomUuid } from '@/core/utils/text'
import { PinCodeStep, useCustomerFinanceStore, useSessionEnd } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import {
  PaymentErrorCode,
  PaymentsProcedureStatus,
  type PaymentsProcedureRequest,
  type SubmitPaymentRequest,
  type SubmitPaymentResult,
} from '../records'
import { hasNextForm, readOutcome, type PaymentDirection, type PaymentOutcome } from './answer'
import {
  canBeRepeated,
  describeValues,
  isRefusal,
  PaymentOutcomeUnknownError,
  sendAttempt,
  type Attempt,
} from './attempt'
import { getCardFieldErrors } from './cardErrors'
import { log } from './listActions'
import type { PaymentsProcedure } from './paymentsState'
import { noTaxFigures, restoreTaxFigures, storeTaxFigures, wasDepositBonusTouched } from './storedValues'
import { PaymentSystemActions } from './systemActions'
import { CardTokenizeClient, findTypedCardNumber, withCardToken } from './tokenize'

export const isPinCodeNeeded = (error: unknown): boolean =>
  error instanceof AppError && error.code.equals(PinCodeErrorCode.PIN_CODE_VERIFICATION_NEEDED)

function reportFailure(direction: PaymentDirection, paymentSystemId: string, { message, code }: AppError) {
  const error = { paymentSystemId, message, code: code.toString() }
  if (direction === 'deposit') useAnalytics().push(MetrikaGoal.Z_MAKE_DEPOSITE, { deposits: { error } })
  else useAnalytics().push(MetrikaGoal.Z_WITHDRAWAL_REQUEST, { withdrawals: { error } })
}

/** Where money moves. docs/money-moves-once.md tells the rules. */
export class PaymentsActions extends PaymentSystemActions {
  private tokenizer: CardTokenizeClient | undefined
  /** The last request, for as long as the server has not said what became of it. It outlives its page. */
  private unanswered: Attempt | undefined
  private running: { isStillOpen: () => boolean; promise: Promise<void> } | undefined

  override $init(store: RootStore): void {
    super.$init(store)
    this.mutations.update({ hasSelectedBonusModal: wasDepositBonusTouched(), ...restoreTaxFigures() })
    useEventsBus().on(AppBusEvent.PIN_CHECK_ABANDONED, () => this.mutations.setSubmitData(null))
    useSessionEnd(() => {
      this.unanswered = undefined
      this.clearCurrentPaymentSystem()
      this.clearNDFLData()
      this.mutations.forgetCustomer()
    })
  }

  /** Fails with a `FormFieldsError` when a card field can show the refusal; else that is also the `paymentError`. */
  submitDeposit(request: PaymentsProcedureRequest): Promise<void> {
    return this.submitOnce('deposit', request)
  }

  /** Fails like a deposit. When the server wants the PIN code first, the PIN screens are made ready to ask for it. */
  submitWithdrawal(request: PaymentsProcedureRequest): Promise<void> {
    return this.submitOnce('withdrawal', request)
  }

  /** Takes back the withdrawal that the customer has left unfinished. The customer hears nothing of it. */
  async cancelUnfinishedWithdrawal(): Promise<void> {
    const { cancel, currentPaymentSystem } = this.state
    if (!cancel?.schemaId || !cancel.formParams?.length) return
    this.mutations.update({ cancel: null })

    const isSameSession = this.rememberSession()
    const payload = {
      ts: Date.now(),
      paymentSystemId: currentPaymentSystem?.paymentSystemId ?? '',
      schemaId: cancel.schemaId,
      formParams: cancel.formParams.map(({ key, value }) => ({ key, value })),
    }
    await sendAttempt({ id: randomUuid(), direction: 'withdrawal', payload }).catch((error: unknown) =>
      log.warn('An unfinished withdrawal could not be cancelled.', error),
    )
    if (isSameSession()) this.renewBalance()
  }

  async cancelRequestedWithdrawals(): Promise<CancelledWithdrawals> {
    const isStillOpen = this.rememberOpenSystem()
    try {
      return await doCancelRequestedWithdrawals(
        getApiClient(),
        (data) => data.mutations.finance.withdrawal.cancelRequestedWithdrawals,
        { options: {} },
      )
    } catch (reason) {
      const error = convertToBaseError(reason)
      // The client may have sent it several times, and any of them may have been carried out.
      const isRefused = isRefusal(reason, { isRepeat: true })
      if (!isRefused) this.renewBalance()
      if (isStillOpen()) this.errorHandler(isRefused ? error : new PaymentOutcomeUnknownError(error, 'withdrawal'))
      throw error
    }
  }

  /** The request to send: with a token in place of a typed card number. */
  async doTokenize(payload: SubmitPaymentRequest): Promise<SubmitPaymentRequest> {
    if (!usePaymentsConfig().isCcTokensEnabled.value) return payload
    const pan = findTypedCardNumber(payload, this.state.currentPaymentSystem?.bankcards ?? [])
    if (!pan) return payload
    this.tokenizer ??= new CardTokenizeClient()
    const { token } = await this.tokenizer.tokenize({ pan })
    if (!token) throw new AppError()
    return withCardToken(payload, pan, token)
  }

  setCurrentValue(currentValue: string): void {
    this.mutations.update({ currentValue })
  }

  initPaymentsProcedureStatus(change: Partial<PaymentsProcedure>): void {
    this.mutations.paymentsProcedureStatus(change)
  }

  clearNDFLData(): void {
    this.mutations.update(storeTaxFigures(noTaxFigures))
  }

  private submitOnce(direction: PaymentDirection, request: PaymentsProcedureRequest): Promise<void> {
    if (this.running?.isStillOpen()) return this.running.promise
    const promise = this.submit(direction, request).finally(() => {
      if (this.running?.promise === promise) this.running = undefined
    })
    this.running = { isStillOpen: this.rememberOpenSystem(), promise }
    return promise
  }

  private async submit(direction: PaymentDirection, { action, payload }: PaymentsProcedureRequest): Promise<void> {
    const isStillOpen = this.rememberOpenSystem()
    this.initPaymentsProcedureStatus({ action, status: PaymentsProcedureStatus.LOADING })
    this.mutations.update({ paymentError: null, loadingError: null })
    try {
      const attempt = await this.prepareAttempt(direction, payload)
      if (!isStillOpen()) return
      const answer = await this.send(attempt)
      const outcome = readOutcome(answer, direction)
      if (outcome === 'success' && direction === 'withdrawal') {
        const ok = { paymentSystemId: payload.paymentSystemId }
        useAnalytics().push(MetrikaGoal.Z_WITHDRAWAL_REQUEST, { withdrawals: { ok } })
      }
      if (isStillOpen()) this.responseHandler(answer, outcome, direction)
    } catch (reason) {
      const error = convertToBaseError(reason)
      if (!isPinCodeNeeded(error)) reportFailure(direction, payload.paymentSystemId, error)
      throw isStillOpen() ? this.handleFailure(error, direction, payload) : error
    }
  }

  private async prepareAttempt(direction: PaymentDirection, payload: SubmitPaymentRequest): Promise<Attempt> {
    const values = describeValues(direction, payload)
    const last = this.unanswered
    if (last?.values !== values) {
      return { id: randomUuid(), direction, values, payload: await this.doTokenize(payload), startedAt: Date.now() }
    }
    if (canBeRepeated(last)) return last
    // It would be paid twice if it went through. Whoever has looked into the history may submit once more.
    this.unanswered = undefined
    throw new PaymentOutcomeUnknownError(new AppError(), direction)
  }

  /** All that an answer may change after its form has been closed happens here. */
  private async send(attempt: Attempt): Promise<SubmitPaymentResult> {
    const isSameSession = this.rememberSession()
    const settle = () => {
      if (this.unanswered === attempt) this.unanswered = undefined
    }
    const isRepeat = this.unanswered === attempt
    this.unanswered = attempt
    try {
      const answer = await sendAttempt(attempt)
      settle()
      if (isSameSession() && 'balance' in answer && answer.balance !== null && answer.balanceTimestamp) {
        useCustomerFinanceStore().setBalance(answer.balance, answer.balanceTimestamp)
      }
      return answer
    } catch (error) {
      // The server may ask for the PIN before it looks for the earlier request, so the same one must go out after it.
      if (isRepeat && isPinCodeNeeded(error)) throw error
      if (isRefusal(error, { isRepeat })) {
        settle()
        throw error
      }
      if (isSameSession()) this.renewBalance()
      throw new PaymentOutcomeUnknownError(convertToBaseError(error), attempt.direction)
    }
  }

  private responseHandler(answer: SubmitPaymentResult, outcome: PaymentOutcome, direction: PaymentDirection): void {
    this.mutations.update(storeTaxFigures(answer))
    if (outcome === 'failure') {
      throw new AppError({ message: answer.msg ?? undefined, code: new ErrorCode(PaymentErrorCode.PAYMENT_ERROR) })
    }

    // A refused deposit keeps its bonus, as it keeps all that was typed.
    useDepositBonusStore().setBonusSelection()
    const { state } = this
    if (hasNextForm(answer, direction)) this.setFormData(answer)
    this.mutations.paymentsProcedureStatus({ status: PaymentsProcedureStatus.OK })
    this.mutations.update({
      redirectUrl: answer.redirectUrl || state.redirectUrl,
      redirectCharset: answer.redirectCharset || state.redirectCharset,
      redirectMethod: answer.redirectMethod || state.redirectMethod,
      redirectFormParams: isRecord(answer.redirectFormParams) ? answer.redirectFormParams : state.redirectFormParams,
      htmlContent: answer.htmlContent || state.htmlContent,
      htmlContentProperties: answer.htmlContentProperties ?? state.htmlContentProperties,
    })
    if (direction === 'withdrawal') {
      const isUnfinished = outcome === 'next-step' || outcome === 'hand-off'
      this.mutations.update({ cancel: isUnfinished ? answer.cancel : null, schemaId: answer.schemaId ?? '' })
    }

    if (outcome === 'unclear') this.renewBalance()
    if (outcome === 'success') {
      const usualMessage = direction === 'deposit' ? useI18n().$t('JSP_CCGATEWAY_PAYMENT_SUCCESS_DESC') : ''
      this.mutations.update({ isPaymentDone: true, paymentMessage: answer.msg || usualMessage })
    }
  }

  /** Gives what the submit fails with. */
  private handleFailure(error: AppError, direction: PaymentDirection, payload: SubmitPaymentRequest): Error {
    this.mutations.paymentsProcedureStatus({ status: PaymentsProcedureStatus.ERROR })
    if (direction === 'withdrawal' && isPinCodeNeeded(error)) {
      const { mutations } = usePinCodeModule()
      mutations.setPinCodePlace(PinCodePlace.WITHDRAWAL)
      mutations.setStep(PinCodeStep.VERIFY)
      return error
    }
    // The withdrawal may be complete, and leaving its form must not take it back then.
    if (error instanceof PaymentOutcomeUnknownError) this.mutations.update({ cancel: null })

    const { uiFormSchema } = this.state
    const fieldErrors = uiFormSchema && getCardFieldErrors(error, uiFormSchema, payload)
    if (fieldErrors) return new FormFieldsError(fieldErrors)
    this.errorHandler(error)
    return error
  }

  /** Quietly: mostly the connection has just been lost, and the customer is told so already. */
  private renewBalance(): void {
    useCustomerFinanceStore().loadData(true).catch(noop)
    this.loadWithdrawalStats().catch(noop)
  }
}
