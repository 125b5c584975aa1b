import { FormFieldName, FormFieldValueType, type GetAvailableFormsData } from '@/api'
import { isObject, isString } from '@/core/guards'
import { isJsonSchema, type FormSchema, type ServerFormField, type ServerUiFormSchema } from '@/core/utils/form'
import type { PhoneNumberParser } from '@/core/utils/phone'
import type { FormValues } from '@/forms/engine/schema'
import { RegistrationFieldName, RegistrationFormWidget } from './vocabulary'

/** One step of a registration. A code form carries all earlier entries as its defaults, the password too: never log it. */
export interface RegistrationForm {
  readonly uiFormSchema: ServerUiFormSchema
  /** A JSON Schema, as JSON. */
  readonly formValidationSchema: string
  readonly schemaId: string
  readonly formStep?: string | null | undefined
}

/** The one with the lowest priority, of those that have fields. */
export function chooseMainForm(available: GetAvailableFormsData | null) {
  const usable = available?.forms?.filter(({ uiFormSchema }) => uiFormSchema.fields.length > 0)
  return usable?.sort((one, other) => (one.priority ?? 0) - (other.priority ?? 0))[0]
}

/** Makes the defaults what the inputs take: a phone in its two parts, a tick as a boolean. */
export function normalizeFormData<Form extends RegistrationForm>(form: Form, phones: PhoneNumberParser): Form {
  const fields = form.uiFormSchema.fields.map((field) => ({ ...field, defaultValue: readDefault(field, phones) }))
  return { ...form, uiFormSchema: { ...form.uiFormSchema, fields } }
}

function readDefault({ id, type, defaultValue }: ServerFormField, phones: PhoneNumberParser): unknown {
  if (id === FormFieldName.PHONE_INPUT && isObject(defaultValue) && defaultValue['prefix'] === '') {
    const { suffix } = defaultValue
    try {
      return phones.getNormalizedPhoneValue(phones.parsePhone(isString(suffix) ? suffix : ''))
    } catch {
      // An empty number belongs to no country, and is no reason to register nobody.
      return defaultValue
    }
  }
  return type === FormFieldValueType.BOOLEAN && defaultValue
    ? defaultValue === 'true' || defaultValue === true
    : defaultValue
}

/** What goes back to the server with every request of a code step. */
export function getFormDefaultValues(form: RegistrationForm | null): FormValues {
  const defaults = Object.fromEntries(form?.uiFormSchema.fields.map(({ id, defaultValue }) => [id, defaultValue]) ?? [])
  delete defaults[RegistrationFieldName.STEP_MODIFIER]
  return defaults
}

export function readJsonSchema({ formValidationSchema }: RegistrationForm): FormSchema {
  const schema: unknown = JSON.parse(formValidationSchema)
  if (!isJsonSchema(schema)) throw new Error('jsonSchema should be of type jsonSchema')
  return schema
}

export function hasTsupisTerms({ uiFormSchema }: RegistrationForm): boolean {
  return uiFormSchema.fields.map(({ widget }) => widget).includes(RegistrationFormWidget.Tsupis1TermsAcceptCheckbox)
}
