import { doSubmitDeposit, doSubmitWithdrawal } from '@/api'
import { getApiClient, type GqlRequestOptions } from '@/api/client'
import { AppError } from '@/core/errors'
import { isString } from '@/core/guards'
import { isPhoneInputValue } from '@/core/utils/form'
import { AlreadyCarriedOutError, OutcomeUnknownError, useMoneyWrites, useSessionEnd } from '@/customer/session'
import { isEmptyBonusCodeParam, type SubmitPaymentRequest, type SubmitPaymentResult } from '../records'
import { readOutcome, type PaymentDirection } from './answer'

/** A form that is ready to go out. It holds card data, so it stays in memory. */
export interface PaymentForm {
  readonly direction: PaymentDirection
  /** The payment that it belongs to. It is written down, so only the system and the amount may stand in it. */
  readonly subject: string
  /** What the customer submitted; see `describeValues`. */
  readonly values: string
  /** With the card's token: a second tokenisation might give another one. */
  readonly payload: SubmitPaymentRequest
}

/** Equal for equal forms. The form lists a field that was emptied and filled again at another place. */
function describeValues({ schemaId, formParams }: SubmitPaymentRequest): string {
  const params = formParams
    .filter((param) => !isEmptyBonusCodeParam(param))
    .map(({ key, value }) => JSON.stringify([key, isPhoneInputValue(value) ? [value.prefix, value.suffix] : value]))
  return [schemaId, ...params.sort()].join('\n')
}

/** The keyboard's suggestions end with a blank, with which a right code would be called wrong. */
function withoutOuterBlanks(payload: SubmitPaymentRequest): SubmitPaymentRequest {
  const trim = (value: unknown) => (isString(value) && value.trim()) || value
  return { ...payload, formParams: payload.formParams.map(({ key, value }) => ({ key, value: trim(value) })) }
}

export function sendPaymentForm(
  { direction, payload }: Pick<PaymentForm, 'direction' | 'payload'>,
  requestOptions: GqlRequestOptions,
): Promise<SubmitPaymentResult> {
  const once = { ...requestOptions, timeout: 60_000 }
  if (direction === 'withdrawal') {
    const options = payload
    return doSubmitWithdrawal(getApiClient(), (data) => data.mutations.finance.withdrawal.submit, { options }, once)
  }
  const { paymentSystemId, schemaId } = payload
  const formParams = payload.formParams.filter((param) => !isEmptyBonusCodeParam(param))
  const options = { paymentSystemId, schemaId, formParams }
  return doSubmitDeposit(getApiClient(), (data) => data.mutations.finance.deposit.submit, { options }, once)
}

/** Makes each payment once, from however many forms the customer tries it. */
export function usePaymentWrites() {
  /** All that went out without an answer, by subject. `undefined` stands for what was sent before a restart. */
  const unanswered = new Map<string, readonly (PaymentForm | undefined)[]>()
  useSessionEnd(() => unanswered.clear())

  /** A form whose answer was lost goes out as the very same request, which the server answers from memory. */
  async function prepare(
    direction: PaymentDirection,
    amount: string,
    typed: SubmitPaymentRequest,
    tokenize: (payload: SubmitPaymentRequest) => Promise<SubmitPaymentRequest>,
  ): Promise<PaymentForm> {
    const payload = direction === 'withdrawal' ? withoutOuterBlanks(typed) : typed
    const subject = [direction, payload.paymentSystemId, amount].join(' ')
    const values = describeValues(payload)
    const earlier = unanswered.get(subject)?.find((form) => form?.values === values)
    return earlier ?? { direction, subject, values, payload: await tokenize(payload) }
  }

  async function send(form: PaymentForm): Promise<SubmitPaymentResult> {
    const { direction, subject, values } = form
    const earlier = unanswered.get(subject) ?? [undefined]
    unanswered.delete(subject)
    try {
      const { answer, mayBeEarlier } = await useMoneyWrites().sendOnce(subject, async (write) => {
        // With the time of the first try the same form makes the same request, also after a restart.
        const sent = { ...form, payload: { ...form.payload, ts: write.at } }
        const sentBefore = write.isRepeat ? earlier : []
        unanswered.set(subject, [...sentBefore, sent])
        const answer = await sendPaymentForm(sent, write.requestOptions)
        // It says neither yes nor no, so the customer knows as little as without it.
        if (readOutcome(answer, direction) === 'unclear') throw new AppError()
        return { answer, mayBeEarlier: sentBefore.some((one) => !one || one.values === values) }
      })
      // It may be the answer to an earlier try, and the customer may have meant another payment by this one. Only a form
      // that was never sent before has its own: the server would have refused it if another one had been carried out.
      if (mayBeEarlier && readOutcome(answer, direction) === 'success') throw new AlreadyCarriedOutError()
      unanswered.delete(subject)
      return answer
    } catch (error) {
      if (!(error instanceof OutcomeUnknownError)) unanswered.delete(subject)
      throw error
    }
  }

  return { prepare, send }
}
