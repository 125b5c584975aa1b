import { PaymentsProcedureStatus, type SubmitPaymentResult, type WithdrawalCancel } from '../records'

export type PaymentDirection = 'deposit' | 'withdrawal'

/** Where the answer to a submit leads. "unclear": it says nothing at all. */
export type PaymentOutcome = 'content' | 'hand-off' | 'next-step' | 'failure' | 'success' | 'unclear'

const { OK, SUCCESS, ERROR } = PaymentsProcedureStatus

export function hasNextForm(answer: SubmitPaymentResult, direction: PaymentDirection): boolean {
  const { formStep, uiFormSchema, formValidationSchema, redirectFormParams } = answer
  return Boolean(formStep && uiFormSchema && formValidationSchema && (direction !== 'deposit' || !redirectFormParams))
}

/** A refusal has a message too, so the order matters. */
export function readOutcome(answer: SubmitPaymentResult, direction: PaymentDirection): PaymentOutcome {
  if (answer.htmlContent) return 'content'
  if (answer.redirectUrl) return 'hand-off'
  if (hasNextForm(answer, direction)) return 'next-step'
  if (answer.result === ERROR) return 'failure'
  return answer.msg || answer.result === OK || answer.result === SUCCESS ? 'success' : 'unclear'
}

/** What takes back the withdrawal that this answer leaves unfinished. */
export function findCancel(answer: SubmitPaymentResult, paymentSystemId: string): WithdrawalCancel | null {
  const isUnfinished = ['next-step', 'hand-off'].includes(readOutcome(answer, 'withdrawal'))
  const { schemaId, formParams } = (isUnfinished && 'cancel' in answer && answer.cancel) || {}
  if (!schemaId || !formParams?.length) return null
  return { paymentSystemId, schemaId, formParams: formParams.map(({ key, value }) => ({ key, value })) }
}
