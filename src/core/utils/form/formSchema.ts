import {
  type GuardTest,
  isArray,
  isArrayOf,
  isArrayOfStrings,
  isBoolean,
  isNumber,
  isObject,
  isOptionalString,
  isRecord,
  isRecordOf,
  isString,
  isUndefined,
  isValidObject,
} from '@/core/guards'

/** A JSON Schema draft-07 document that says what the data of a form must be. */
export type FormSchema = Readonly<Record<string, unknown>>

/** How one field is drawn. Features add members that their widgets know. */
export interface FormUiSchemaField {
  widget?: string | undefined
  title?: string | undefined
  default?: unknown
  disabled?: boolean | undefined
  hidden?: boolean | undefined
  hintMessage?: string | undefined
  labels?: Record<string, string> | undefined
  options?: Record<string, unknown> | undefined
  /** Takes half a row. */
  shortWidth?: boolean | undefined
  /** When its errors begin to show: when it is left, unless it says otherwise. */
  touchedStrategy?: 'blur' | 'change' | undefined
  /** Not counted when the form decides whether errors disable its button. */
  isIgnoredByDisableCounter?: boolean | undefined
  [more: string]: unknown
}

/** The part of a UI schema that the server describes. Screens add the submit button and their own error texts. */
export interface FormUiFields {
  order: readonly string[]
  fields: Record<string, FormUiSchemaField>
}

export function createEmptyFormSchema(id: string) {
  const required: string[] = []
  const properties: Record<string, FormSchema> = {}
  return { type: 'object', id, required, properties }
}

/** What a phone field of a form holds. */
export interface PhoneInputValue {
  suffix: string
  prefix?: string | undefined
  countryCode?: string | undefined
}

export function isPhoneInputValue(value: unknown): value is PhoneInputValue {
  const guards = { suffix: isString, prefix: isOptionalString, countryCode: isOptionalString }
  // A report would print somebody's phone number.
  return isValidObject(value, guards, { silent: true })
}

export function isPhonePrefixSuffix(value: unknown): value is Partial<PhoneInputValue> {
  return isValidObject(value, { prefix: isOptionalString, suffix: isOptionalString }, { silent: true })
}

/** Options of the server are strings: "false", "0" and "" are no, an absent one stays absent. */
export function toBoolean(value: unknown): boolean | undefined {
  if (isBoolean(value) || isUndefined(value)) return value
  return value !== 'false' && value !== '0' && Boolean(value)
}

export function isJsonSchema(value: unknown): value is FormSchema {
  return isRecord(value)
}

const isSchema: GuardTest = (value) => isBoolean(value) || isJsonSchema(value)
const isSchemaList: GuardTest = (value) => isArrayOf(isSchema, value)
const isSchemaRecord: GuardTest = (value) => isRecordOf([isSchema], value)
const isDependencies: GuardTest = (value) => isArrayOfStrings(value) || isRecordOf([isSchema, isArrayOfStrings], value)

/** What each keyword may hold when it is there, in the order of checking. "const" and "default" may hold anything. */
const keywords: readonly (readonly [keyword: string, ...guards: GuardTest[]])[] = [
  ['$comment', isString],
  ['$ref', isString],
  ['$id', isString],
  ['$schema', isString],
  ['additionalItems', isSchema],
  ['additionalProperties', isSchema],
  ['allOf', isSchemaList],
  ['anyOf', isSchemaList],
  ['contains', isSchema],
  ['contentEncoding', isString],
  ['contentMediaType', isString],
  ['definitions', isSchemaRecord],
  ['dependencies', isArrayOfStrings, isDependencies],
  ['description', isString],
  ['enum', isArray],
  ['examples', isArray],
  ['exclusiveMaximum', isNumber],
  ['exclusiveMinimum', isNumber],
  ['format', isString],
  ['items', isSchema, isSchemaList],
  ['maximum', isNumber],
  ['maxItems', isNumber],
  ['maxLength', isNumber],
  ['maxProperties', isNumber],
  ['minimum', isNumber],
  ['minLength', isNumber],
  ['minItems', isNumber],
  ['minProperties', isNumber],
  ['multipleOf', isNumber],
  ['not', isSchema],
  ['oneOf', isSchemaList],
  ['pattern', isString],
  ['patternProperties', isSchemaRecord],
  ['properties', isSchemaRecord],
  ['propertyNames', isSchema],
  ['readOnly', isBoolean],
  ['required', isArrayOfStrings],
  ['then', isSchema],
  ['title', isString],
  ['type', isString, isArrayOfStrings],
  ['uniqueItems', isBoolean],
  ['writeOnly', isBoolean],
  ['else', isSchema],
  ['if', isSchema],
]

/** Warns of the first keyword with a value of the wrong shape. Only "properties" must be there; other keys may be. */
export function isFormSchemasJson(value: unknown): value is FormSchema {
  if (!isObject(value)) return false
  const wrong = keywords.find(([keyword, ...guards]) => {
    const held = value[keyword]
    return isUndefined(held) ? keyword === 'properties' : !guards.some((guard) => guard(held))
  })
  if (!wrong) return true
  console.warn('Invalid FormSchemasJSON field:', wrong[0], value[wrong[0]])
  return false
}
