/*
 * Turns a server form into the validation schema and the field descriptions that the form engine
 * draws. An adapter reads both parts of the form, is given registration's own rules for certain
 * widgets, and then yields the two results. Consents take a path of their own through mapField,
 * while other widgets keep the general mapping.
 */
import {
  JsonSchemaAdapter,
  type FormSchema,
  type FormUiFields,
  type FormUiSchemaField,
  type ServerFormField,
} from '@/core/utils/form'
import { FormWidget } from '@/forms/engine/schema'
import { readJsonSchema, type RegistrationForm } from './serverForm'
import { RegistrationFormWidget } from './vocabulary'

export interface MappingOptions {
  phonePrefix: number
  formsEmailHintsEnabled: boolean
  formsEmailHints: readonly string[]
}

class RegistrationJsonSchemaAdapter extends JsonSchemaAdapter {
  /** A consent brings its own text, and cannot be hidden or locked. */
  protected override mapField(field: ServerFormField): FormUiSchemaField {
    // Only the consent widgets go on from here, and just three properties are copied for them; a
    // title or a hidden flag from the server is dropped.
    if (!Object.values<string>(RegistrationFormWidget).includes(field.widget)) return super.mapField(field)
    const options = JsonSchemaAdapter.parseSiteConfigOptions(field.options ?? [])
    return { widget: field.widget, default: field.defaultValue, options }
  }
}

/** The server's form as the form engine takes it. Throws when its schema cannot be read. */
export function getFormSchema(
  form: RegistrationForm,
  { phonePrefix, formsEmailHintsEnabled, formsEmailHints }: MappingOptions,
): { schema: FormSchema; uiSchema: FormUiFields } {
  const adapter = new RegistrationJsonSchemaAdapter(form.uiFormSchema, readJsonSchema(form))
    .addCustomFieldProperties(FormWidget.Phone, { default: { prefix: String(phonePrefix) } })
    .addCustomFieldProperties(FormWidget.BonusCode, { disabled: false, default: '' })
    .addCustomFieldProperties(FormWidget.Password, { widget: FormWidget.PasswordValidator })
    .addCustomOptions(FormWidget.Password, { useComplexity: true })
  // With hints off, an e-mail field keeps its plain widget. With them on, a suggestion option from
  // the server replaces the configured list.
  if (formsEmailHintsEnabled) {
    adapter.addCustomFieldProperties(FormWidget.Email, ({ options }) => ({
      widget: FormWidget.SuggestEmail,
      options: { suggestion: formsEmailHints, ...JsonSchemaAdapter.mapToObject(options) },
    }))
  }
  return { schema: adapter.getFormSchema(), uiSchema: adapter.getFormUiSchema() }
}
