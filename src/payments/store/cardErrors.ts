import type { AppError } from '@/core/errors'
import { getCustomErrorsFromFields, type FormExternalErrors, type ServerUiFormSchema } from '@/core/utils/form'
import { canShowError } from '@/forms/engine/readSchema'
import { PaymentCardField, PaymentErrorCode, TokenizeErrorCode, type SubmitPaymentRequest } from '../records'

const { CARD, CARD_NUMBER, CARD_EXPIRATION, CARD_HOLDER } = PaymentCardField

/** Marks a field as wrong without words. */
const blank = ' '

/** Of the fields, the first one is marked that has a value and can show its error. */
const refusals = new Map<string, { fields: PaymentCardField[]; message?: string }>([
  [TokenizeErrorCode.TOKENIZE_ERROR_INVALID_PAN, { fields: [CARD_NUMBER, CARD] }],
  [PaymentErrorCode.PAYMENT_ERROR_WRONG_PAN, { fields: [CARD_NUMBER] }],
  [PaymentErrorCode.PAYMENT_ERROR_DATE_EXPIRED, { fields: [CARD_EXPIRATION], message: blank }],
  [PaymentErrorCode.PAYMENT_ERROR_WRONG_EXP_DATE, { fields: [CARD_EXPIRATION], message: blank }],
  [PaymentErrorCode.PAYMENT_ERROR_WRONG_NAME, { fields: [CARD_HOLDER], message: blank }],
])

/** A number that is only shown again cannot be mended. */
function canBeMended({ order, fields }: ServerUiFormSchema, name: string): boolean {
  const entries = fields.map(({ id, widget, hidden }) => [id, { widget, hidden: Boolean(hidden) }] as const)
  const isReadOnly = fields.some(({ id, disabled }) => id === name && disabled)
  return !isReadOnly && canShowError({ order, fields: Object.fromEntries(entries) }, name)
}

/** Null when the error is about no card field that this form can show it at: a dialog tells it then. */
export function getCardFieldErrors(
  error: AppError,
  uiFormSchema: ServerUiFormSchema,
  { formParams }: SubmitPaymentRequest,
): FormExternalErrors | null {
  const values = Object.fromEntries(formParams.map(({ key, value }) => [key, value]))
  const refusal = refusals.get(error.code.toString())
  const field = refusal?.fields.find((id) => values[id] && canBeMended(uiFormSchema, id))
  if (!refusal || !field) return null
  return {
    ...getCustomErrorsFromFields(uiFormSchema, values),
    [field]: [{ message: refusal.message ?? error.message, value: values[field] }],
  }
}
