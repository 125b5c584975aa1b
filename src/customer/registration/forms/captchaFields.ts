/*
 * Supplies the two hidden captcha fields of a registration form and puts the answer into the data
 * when it is sent. Until then the token field holds an empty default.
 */
import type { CaptchaType } from '@/api'
import type { FormUiSchemaField } from '@/core/utils/form'
import { FormWidget, type FormValues } from '@/forms/engine/schema'
import { RegistrationFieldPath } from './vocabulary'

/** The server's schemas ask for the captcha's answer, which joins the data only on its way out. */
export const captchaAnswerField: FormUiSchemaField = { widget: FormWidget.Hidden, hidden: true, default: '' }

export function getCaptchaFields(captchaType: CaptchaType): Record<string, FormUiSchemaField> {
  return {
    [RegistrationFieldPath.CAPTCHA_TYPE]: { widget: FormWidget.Hidden, hidden: true, default: captchaType },
    [RegistrationFieldPath.CAPTCHA_TOKEN]: captchaAnswerField,
  }
}

export function withCaptcha(formData: FormValues, answer: string | null, type?: CaptchaType): FormValues {
  // Without an answer the caller gets its own object back, not a copy.
  if (!answer) return formData
  // Spread first, so the answer replaces the empty default.
  return { ...formData, [RegistrationFieldPath.CAPTCHA_TOKEN]: answer, [RegistrationFieldPath.CAPTCHA_TYPE]: type }
}
