/*
 * Takes a deposit or withdrawal from the submitted form to its result in the store. Both
 * directions share one path: a running submit is reused, the form is prepared with a card token if
 * needed, sent through `writes`, and its answer sorted by `readOutcome`. The customer may leave
 * the system or the session may change during each wait, so checks remembered at the start decide
 * whether the result goes to the open form, to a notice for a left payment, or nowhere. `$init`
 * has to run before the first submit, because it creates `writes`.
 */
import { PinCodeErrorCode, PinCodePlace } from '@/api'
import { usePaymentsConfig } from '@/core/app/composables'
import { useI18n } from '@/core/app/i18n'
import type { RootStore } from '@/core/app/stores/modules'
import { AppError, convertToBaseError, ErrorCode } from '@/core/errors'
import { isRecord } from '@/core/guards'
import { FormFieldsError } from '@/core/utils/form'
import { mayBeDone, PinCodeStep, useCustomerFinanceStore, useSessionEnd } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import {
  AMOUNT_FIELD,
  PaymentErrorCode,
  PaymentsProcedureStatus,
  readAmount,
  type PaymentsProcedureRequest,
  type SubmitPaymentRequest,
  type SubmitPaymentResult,
} from '../records'
import { tellLeftFailure, tellLeftSuccess } from '../results/leftPayment'
import { findCancel, hasNextForm, readOutcome, type PaymentDirection, type PaymentOutcome } from './answer'
import { getCardFieldErrors } from './cardErrors'
import type { PaymentsProcedure } from './paymentsState'
import { usePaymentWrites } from './paymentWrites'
import { noTaxFigures, restoreTaxFigures, storeTaxFigures, wasDepositBonusTouched } from './storedValues'
import { CardTokenizeClient, findTypedCardNumber, withCardToken } from './tokenize'
import { WithdrawalActions } from './withdrawalActions'

export const isPinCodeNeeded = (error: unknown): boolean =>
  error instanceof AppError && error.code.equals(PinCodeErrorCode.PIN_CODE_VERIFICATION_NEEDED)

/**
 * `submit` does not call it when the server merely asks for the PIN, so such an answer is not
 * counted as a failed payment.
 */
function reportFailure(direction: PaymentDirection, paymentSystemId: string, { message, code }: AppError) {
  const error = { paymentSystemId, message, code: code.toString() }
  if (direction === 'deposit') useAnalytics().push(MetrikaGoal.Z_MAKE_DEPOSITE, { deposits: { error } })
  else useAnalytics().push(MetrikaGoal.Z_WITHDRAWAL_REQUEST, { withdrawals: { error } })
}

/** Where money moves. docs/money-moves-once.md tells the rules. */
export class PaymentsActions extends WithdrawalActions {
  private tokenizer: CardTokenizeClient | undefined
  /**
   * One instance serves all submits, since it keeps the unanswered forms in memory; a new one for
   * each submit would forget them.
   */
  private writes!: ReturnType<typeof usePaymentWrites>
  /**
   * The submit in progress, with the check that tells whether its system is still open. Once that
   * system is left, it no longer holds up another submit.
   */
  private running: { isStillOpen: () => boolean; promise: Promise<void> } | undefined

  override $init(store: RootStore): void {
    super.$init(store)
    this.writes = usePaymentWrites()
    this.mutations.update({ hasSelectedBonusModal: wasDepositBonusTouched(), ...restoreTaxFigures() })
    // `forgetCustomer` resets the state but not the storage, so `clearNDFLData` is needed to
    // remove the stored tax figures as well.
    useSessionEnd(() => {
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

  /** The request to send: with a token in place of a typed card number. */
  async doTokenize(payload: SubmitPaymentRequest): Promise<SubmitPaymentRequest> {
    if (!usePaymentsConfig().isCcTokensEnabled.value) return payload
    const pan = findTypedCardNumber(payload, this.state.currentPaymentSystem?.bankcards ?? [])
    if (!pan) return payload
    this.tokenizer ??= new CardTokenizeClient()
    const { token } = await this.tokenizer.tokenize({ pan })
    // Within a submit this fails before the payment is sent, as `prepare` waits for the token.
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
    // A second submit while the same system is open gets the first one's promise, and its own
    // request is ignored. A double click thus sends one payment.
    if (this.running?.isStillOpen()) return this.running.promise
    const promise = this.submit(direction, request).finally(() => {
      // If the customer left and submitted in another system, `running` already belongs to that
      // newer submit and must survive the end of this one.
      if (this.running?.promise === promise) this.running = undefined
    })
    this.running = { isStillOpen: this.rememberOpenSystem(), promise }
    return promise
  }

  private async submit(direction: PaymentDirection, request: PaymentsProcedureRequest): Promise<void> {
    // The cancel is read before the first wait, because the state may belong to another system by
    // the time it is needed. A null in the request counts as given; the state is used only for
    // `undefined`.
    const { action, payload, cancel = this.state.cancel } = request
    const isStillOpen = this.rememberOpenSystem()
    const isSameCustomer = this.rememberCustomer()
    this.initPaymentsProcedureStatus({ action, status: PaymentsProcedureStatus.LOADING })
    this.mutations.update({ paymentError: null, loadingError: null })
    try {
      const amount = this.readAmount(payload)
      const form = await this.writes.prepare(direction, amount, payload, (given) => this.doTokenize(given))
      // The customer left while the form was being prepared, so it is not sent. What remains is
      // the withdrawal that an earlier form may have opened.
      if (!isStillOpen()) return await this.takeBack(isSameCustomer() && cancel)

      const answer = await this.writes.send(form)
      // Money news is applied even if the system was left, but not to another customer, and not
      // without the timestamp that goes with the balance.
      if (isSameCustomer() && 'balance' in answer && answer.balance !== null && answer.balanceTimestamp) {
        useCustomerFinanceStore().setBalance(answer.balance, answer.balanceTimestamp)
      }
      const outcome = readOutcome(answer, direction)
      if (outcome === 'success' && direction === 'withdrawal') {
        const ok = { paymentSystemId: payload.paymentSystemId }
        useAnalytics().push(MetrikaGoal.Z_WITHDRAWAL_REQUEST, { withdrawals: { ok } })
      }
      if (outcome === 'failure') {
        // Thrown so that a refusal inside an answer takes the same way through the catch block as
        // a failed request.
        throw new AppError({ message: answer.msg ?? undefined, code: new ErrorCode(PaymentErrorCode.PAYMENT_ERROR) })
      }
      if (isStillOpen()) return this.responseHandler(answer, outcome, direction)
      if (isSameCustomer() && outcome === 'success') tellLeftSuccess(direction, Number(amount))
      // Here the cancel comes from the new answer, not from the start of the submit, since this
      // answer may have opened the withdrawal that is now left.
      await this.takeBack(isSameCustomer() && findCancel(answer, payload.paymentSystemId))
    } catch (reason) {
      const error = convertToBaseError(reason)
      if (!isPinCodeNeeded(error)) reportFailure(direction, payload.paymentSystemId, error)
      if (mayBeDone(error) && isSameCustomer()) this.renewBalance()
      // Else the customer can send the form that is still open again, or the page asks for the PIN.
      const isOver = !isStillOpen() || !(this.state.cancel || isPinCodeNeeded(error))
      // Not awaited, so the failure reaches the caller without delay. When the payment may have
      // been carried out, nothing is taken back.
      if (isOver && !mayBeDone(error)) void this.takeBack(isSameCustomer() && cancel)
      if (isStillOpen()) throw this.handleFailure(error, direction, payload)
      if (isSameCustomer() && !isPinCodeNeeded(error)) tellLeftFailure(error)
      throw error
    }
  }

  /** Only the first form names it. */
  private readAmount({ formParams }: SubmitPaymentRequest): string {
    const amount = readAmount(formParams.find(({ key }) => key === AMOUNT_FIELD)?.value)
    // The amount is part of the payment's subject, so later forms need the same one. If the first
    // form gives 500, `currentValue` becomes `'500'`, and a form without the field still returns
    // `'500'`.
    if (amount) this.setCurrentValue(String(amount))
    return this.state.currentValue
  }

  /** Not for a refusal: it leaves the choice of a bonus as it was, like all that was typed. */
  private responseHandler(answer: SubmitPaymentResult, outcome: PaymentOutcome, direction: PaymentDirection): void {
    const { state } = this
    useDepositBonusStore().setBonusSelection()
    this.mutations.update(storeTaxFigures(answer))
    if (hasNextForm(answer, direction)) {
      this.mutations.update({ formNumber: state.formNumber + 1 })
      this.setFormData(answer)
    }
    this.mutations.paymentsProcedureStatus({ status: PaymentsProcedureStatus.OK })
    // An empty or missing text keeps the value from before. `htmlContentProperties` differs: an
    // empty list replaces the old one, and only null or undefined keeps it.
    this.mutations.update({
      redirectUrl: answer.redirectUrl || state.redirectUrl,
      redirectCharset: answer.redirectCharset || state.redirectCharset,
      redirectMethod: answer.redirectMethod || state.redirectMethod,
      redirectFormParams: isRecord(answer.redirectFormParams) ? answer.redirectFormParams : state.redirectFormParams,
      htmlContent: answer.htmlContent || state.htmlContent,
      htmlContentProperties: answer.htmlContentProperties ?? state.htmlContentProperties,
    })
    if (direction === 'withdrawal') {
      // Written after each handled withdrawal answer, so the cancel of the previous form does not
      // outlive it.
      const cancel = findCancel(answer, state.currentPaymentSystem?.paymentSystemId ?? '')
      this.mutations.update({ cancel, schemaId: answer.schemaId ?? '' })
    }

    if (outcome === 'success') {
      const usualMessage = direction === 'deposit' ? useI18n().$t('JSP_CCGATEWAY_PAYMENT_SUCCESS_DESC') : ''
      this.mutations.update({ isPaymentDone: true, paymentMessage: answer.msg || usualMessage })
    }
  }

  /** Gives what the submit fails with. */
  private handleFailure(error: AppError, direction: PaymentDirection, payload: SubmitPaymentRequest): Error {
    this.mutations.paymentsProcedureStatus({ status: PaymentsProcedureStatus.ERROR })
    // The PIN request returns early and leaves `paymentError` unset, because the same withdrawal
    // can continue after the PIN.
    if (direction === 'withdrawal' && isPinCodeNeeded(error)) {
      const { mutations } = usePinCodeModule()
      mutations.setPinCodePlace(PinCodePlace.WITHDRAWAL)
      mutations.setStep(PinCodeStep.VERIFY)
      return error
    }
    this.mutations.update({ paymentErrorDirection: direction })

    const { uiFormSchema } = this.state
    // No field is marked when the payment may have been carried out: a mark invites a correction,
    // and a form with changed values no longer matches the unanswered one in `prepare`.
    const fieldErrors = !mayBeDone(error) && uiFormSchema && getCardFieldErrors(error, uiFormSchema, payload)
    if (fieldErrors) return new FormFieldsError(fieldErrors)
    this.errorHandler(error)
    return error
  }
}
