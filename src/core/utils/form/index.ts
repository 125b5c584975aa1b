export {
  FormFieldsError,
  getCustomErrorsFromFields,
  isFocusable,
  updateFieldErrorByFormError,
  type FormExternalErrors,
} from './fieldErrors'
export {
  createEmptyFormSchema,
  isFormSchemasJson,
  isJsonSchema,
  isPhoneInputValue,
  isPhonePrefixSuffix,
  toBoolean,
  type FormSchema,
  type FormUiFields,
  type FormUiSchemaField,
  type PhoneInputValue,
} from './formSchema'
export { JsonSchemaAdapter, type FieldsMap } from './JsonSchemaAdapter'
export { toKeyValueList } from './keyValueList'
export type { ServerFormField, ServerUiFormSchema } from './serverForm'
