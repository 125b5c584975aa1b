import { isFunction, isObject, isRecord } from '@/core/guards'
import { logger } from '@/core/logging'
import { isPhoneInputValue } from './formSchema'
import { PHONE_FIELD_ID, type ServerUiFormSchema } from './serverForm'

/** The message belongs to the value that was refused and is shown while the field still holds it. */
export interface FormExternalError {
  message: string
  value: unknown
}
/** By the path of the field: its id, or "PHONE_INPUT/suffix". */
export type FormExternalErrors = Readonly<Record<string, readonly FormExternalError[]>>

type FormValues = Readonly<Record<string, unknown>>

const phonePath = `${PHONE_FIELD_ID}/suffix`

/** The server refused single fields. The screen hands the errors to its form. */
export class FormFieldsError extends Error {
  override name = 'FormFieldsError'

  constructor(readonly customErrors: FormExternalErrors) {
    super(
      Object.values(customErrors)
        .flatMap((errors) => errors[0]?.message ?? [])
        .join('\n'),
    )
  }
}

/** The errors that came with the fields of a refused form. */
export function getCustomErrorsFromFields({ fields }: ServerUiFormSchema, values: FormValues): FormExternalErrors {
  const errors: Record<string, FormExternalError[]> = {}
  for (const { id, error, defaultValue } of fields) {
    if (error == null) continue
    const message = error || 'Error'
    const value = values[id]
    // A phone has no value of its own: the form shows the refusal at the number, which may still be empty.
    if (isRecord(value) && (id === PHONE_FIELD_ID || isPhoneInputValue(value))) {
      errors[`${id}/suffix`] = [{ message, value: value['suffix'] ?? '' }]
    } else {
      const refused: unknown = value || (defaultValue ?? '')
      errors[id] = [{ message, value: String(refused) }]
    }
  }
  return errors
}

/** Adds the error of one field: the given message, else the one that the server wrote into the form. */
export function updateFieldErrorByFormError(
  values: FormValues,
  fieldId: string,
  uiFormSchema?: ServerUiFormSchema | null,
  customErrors: FormExternalErrors = {},
  message?: string,
): FormExternalErrors {
  const text = message || uiFormSchema?.fields.find(({ id }) => id === fieldId)?.error
  if (!text) return customErrors
  const value = values[fieldId]
  const isPhone = isPhoneInputValue(value)
  if (fieldId === PHONE_FIELD_ID && !isPhone) {
    // Not the value itself: it is somebody's phone number.
    logger.createNamespace('updateFieldErrorByFormError').warn('Unexpected phone value', { type: typeof value })
    return customErrors
  }
  return {
    ...customErrors,
    [fieldId === PHONE_FIELD_ID ? phonePath : fieldId]: [{ message: text, value: isPhone ? value.suffix : value }],
  }
}

export function isFocusable(value: unknown): value is { focus: () => void } {
  return isObject(value) && isFunction(value['focus'])
}
