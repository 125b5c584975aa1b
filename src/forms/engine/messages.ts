/*
 * Turns the violations found by a validator into one readable message per data path. For each
 * violation it looks for the most specific text that the UI schema offers, falls back to the
 * translated defaults, and then fills in the placeholders. Violations with an unknown keyword keep
 * the message that they came with.
 */
import type { Translate } from '@/core/app/i18n'
import { isString } from '@/core/guards'
import { entryOf, isItemIndex, widgetOf } from './readSchema'
import { FormErrorKeyword, type FormErrorTexts, type FormUiSchema } from './schema'
import type { Violation } from './validator'

export const readDefaultTexts = ($t: Translate): FormErrorTexts => ({
  [FormErrorKeyword.Required]: $t('DUV2_FORM_ERROR_REQUIRED_DEFAULT'),
  [FormErrorKeyword.Pattern]: $t('DUV2_FORM_ERROR_PATTERN_DEFAULT'),
  [FormErrorKeyword.MinLength]: $t('DUV2_FORM_ERROR_MIN_LENGTH_DEFAULT'),
  [FormErrorKeyword.MaxLength]: $t('DUV2_FORM_ERROR_MAX_LENGTH_DEFAULT'),
  [FormErrorKeyword.MinItems]: $t('DUV2_FORM_ERROR_MIN_ITEMS_DEFAULT'),
  [FormErrorKeyword.Format]: $t('DUV2_FORM_WRONG_FORMAT'),
  [FormErrorKeyword.InvalidDate]: $t('DUV2_INCORRECT_DATE'),
  [FormErrorKeyword.DateUnderMinYear]: $t('DUV2_ERROR_UNDER_MIN_BIRTH_YEAR'),
  [FormErrorKeyword.IsNotAnAdultStart]: $t('DUV2_LEGAL_AGE_START'),
  [FormErrorKeyword.IsNotAnAdultEnd]: $t('DUV2_LEGAL_AGE_END'),
  [FormErrorKeyword.IsFileWrongFormat]: $t('DUV2_FILE_WRONG_FORMAT'),
  [FormErrorKeyword.IsFileAlreadyExists]: $t('DUV2_FILE_ALREADY_CHOSEN'),
})

const isFormErrorKeyword = (keyword: string): keyword is FormErrorKeyword =>
  Object.values<string>(FormErrorKeyword).includes(keyword)

/** A child of an object field has a UI entry of its own; an item of a list has only the list's. */
function entryNameOf([field = '', member, deeper]: readonly string[]): string {
  // "phone/suffix" gives "suffix", "files/0" gives "files", and a third segment wins over both.
  return deeper ?? (member === undefined || isItemIndex(member) ? field : member)
}

function placeholdersOf(keyword: FormErrorKeyword, field: string, argument: string): Record<string, string> {
  switch (keyword) {
    case FormErrorKeyword.Required:
    case FormErrorKeyword.MinItems:
      // Lower case here, but not for the length limits below: the title "B" ends up as "Fill in
      // b", while "Name" stays as written in "Name: at least 3".
      return { field: field.toLowerCase() }
    case FormErrorKeyword.Pattern:
      return { field: field.toLowerCase(), pattern: argument }
    case FormErrorKeyword.MinLength:
    case FormErrorKeyword.MaxLength:
      return { field, limit: argument }
    default:
      return {}
  }
}

function describe({ keyword, path, argument, message }: Violation, uiSchema: FormUiSchema, defaults: FormErrorTexts) {
  if (!isFormErrorKeyword(keyword)) return message
  const segments = path.split('/')
  const entryName = entryNameOf(segments)
  const widget = widgetOf(entryOf(uiSchema, entryName))
  const { byPattern, byWidget, common } = uiSchema.validatorErrorPatterns ?? {}
  // Ordered from specific to general: the exact pattern, then the widget, then the keyword. An
  // empty common text still hides the default, because only null or undefined gives way; the
  // violation's own message is used then.
  const texts = [byPattern?.[widget]?.[argument], byWidget?.[widget]?.[keyword], common?.[keyword] ?? defaults[keyword]]
  const text = texts.find((one) => one && isString(one)) ?? message

  // The title is that of the whole field, so "phone/suffix" is named by the entry of "phone",
  // although the widget above came from "suffix".
  const placeholders = placeholdersOf(keyword, entryOf(uiSchema, segments[0] ?? '').title || entryName, argument)
  // A replacing function inserts a pattern literally, even with a dollar sign in it. A placeholder
  // without a value stays as written.
  return text.replace(/%(field|pattern|limit)%/g, (written, name: string) => placeholders[name] ?? written)
}

/** One message for each data path: that a value is missing, else the first rule that it breaks. */
export function describeViolations(violations: readonly Violation[], uiSchema: FormUiSchema, defaults: FormErrorTexts) {
  const messages = new Map<string, string>()
  for (const violation of violations) {
    // A missing value replaces a message already stored for its path, so the order of violations
    // doesn't matter for it; among other rules the first one stays.
    if (violation.keyword === 'required' || !messages.has(violation.path)) {
      messages.set(violation.path, describe(violation, uiSchema, defaults))
    }
  }
  return messages
}
