import type { FormUiSchemaField } from '@/core/utils/form'
import { FormWidget, type FormOutput } from '@/forms/engine/schema'
import { RestorePasswordFieldName } from './RestorePasswordFieldName'

/** The server's schemas ask for the captcha's answer, which joins the data only on its way out. */
export const captchaField: FormUiSchemaField = {
  widget: FormWidget.Hidden,
  hidden: true,
  default: '',
  isIgnoredByDisableCounter: true,
}

export function hasBlockingErrors({ errors }: FormOutput): boolean {
  const harmless = errors?.has(RestorePasswordFieldName.CAPTCHA_TOKEN) ? 1 : 0
  return (errors?.size ?? 0) > harmless
}
