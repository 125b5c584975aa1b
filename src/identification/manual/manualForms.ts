/*
 * Builds the two descriptions that the form engine needs for typed passport data: a schema with
 * the rules for the values and a UI schema with titles, masks, defaults and messages. The list
 * from getDrawnFields is meant for both getSchema and getUiSchema, so that what is required and
 * what is drawn stay the same. Nothing is stored here; the texts come from the translate function
 * passed in, and the link for the INN hint from the native app's configuration.
 */
import type { Translate } from '@/core/app/i18n'
import type { FormSchema, FormUiSchemaField } from '@/core/utils/form'
import { getNativeAppConfig } from '@/device/plugins'
import { InputType } from '@/forms/core/values/field'
import { FormWidget, type FormUiSchema } from '@/forms/engine/schema'
import { ManualInputAdditionalField, ManualInputField as Field, type ManualData } from './manualData'

/**
 * Ё and ё lie outside the ranges А-Я and а-я, so they are listed apart. The blank is allowed even
 * alone.
 */
const name = { type: 'string', pattern: '^[-А-ЯЁа-яё. ]+$' }
const properties: Record<Field, FormSchema> = {
  [Field.INN]: { type: 'string', pattern: '^[0-9]{12}$' },
  [Field.BIRTH_DATE]: { type: 'string', format: 'date' },
  [Field.LAST_NAME]: name,
  [Field.FIRST_NAME]: name,
  [Field.MIDDLE_NAME]: name,
  [Field.DOCUMENT_NUMBER]: { type: 'string', pattern: '^[0-9]{10}$' },
}

/** What the server has asked for last comes first. */
export function getDrawnFields(asked: readonly ManualInputAdditionalField[]): Field[] {
  // The order is fixed here, whatever the order in asked: with both extras the form starts with
  // INN, then birth date, then last name.
  return [
    ...(asked.includes(ManualInputAdditionalField.INN) ? [Field.INN] : []),
    ...(asked.includes(ManualInputAdditionalField.BIRTH_DATE) ? [Field.BIRTH_DATE] : []),
    Field.LAST_NAME,
    Field.FIRST_NAME,
    Field.MIDDLE_NAME,
    Field.DOCUMENT_NUMBER,
  ]
}

/**
 * Each field passed in is required, the middle name too. Whoever has none can type a single blank,
 * which the pattern accepts and toRequestData keeps.
 */
export function getSchema(fields: readonly Field[]): FormSchema {
  return {
    type: 'object',
    required: fields,
    properties: Object.fromEntries(fields.map((field) => [field, properties[field]])),
  }
}

function describeFields($t: Translate, isInnAlone: boolean): Record<Field, FormUiSchemaField> {
  const { innRegulatorInfoLink: href } = getNativeAppConfig()
  // Without a link in the configuration the INN field has no hint.
  const hintLinkRight = href ? { text: $t('JS_MOBILE_SIDENT_MANUAL_INN_GET'), href, target: '_blank' } : undefined
  const nameField = (title: string, placeholder: string) => ({
    title,
    widget: FormWidget.Fio,
    options: { placeholder },
  })
  return {
    [Field.INN]: {
      title: $t('JS_MOBILE_IDENT_HUB_ESIA_INN_INPUT'),
      options: {
        mask: '999999999999',
        type: InputType.NUMBER,
        placeholder: isInnAlone ? '' : 'XXXXXXXXXXXX',
        hintLinkRight,
      },
    },
    [Field.BIRTH_DATE]: {
      title: $t('DUV2_BIRTHDATE'),
      widget: FormWidget.Date,
      options: { isBirthday: true, placeholder: $t('DUV2_DATE_INPUT_FORMAT') },
    },
    [Field.LAST_NAME]: nameField($t('DUV2_LAST_NAME'), $t('DUV2_LAST_NAME_HINT')),
    [Field.FIRST_NAME]: nameField($t('DUV2_FIRST_NAME'), $t('DUV2_FIRST_NAME_HINT')),
    [Field.MIDDLE_NAME]: nameField($t('DUV2_MIDDLE_NAME'), $t('DUV2_MIDDLE_NAME_HINT')),
    [Field.DOCUMENT_NUMBER]: {
      title: $t('JS_MOBILE_SIDENT_MANUAL_PASSPORT_SERIES_NUMBER'),
      options: { mask: '99 99 999999', type: InputType.NUMBER, placeholder: 'XX XX XXXXXX' },
    },
  }
}

/** All but button and focus. The web counter records no key that is typed into these fields. */
export function getUiSchema(fields: readonly Field[], defaults: ManualData, $t: Translate): FormUiSchema {
  // getDrawnFields gives at least four fields, so a single one means a form that asks for the INN
  // alone, which then shows no placeholder.
  const described = describeFields($t, fields.length === 1)
  // The defaults must be in the form's own format, as toFormData gives them, with a birth date
  // such as 1990-01-31.
  const entryOf = (field: Field): FormUiSchemaField => ({
    ...described[field],
    default: defaults[field],
    options: { ...described[field].options, isYmDisableKeys: true },
  })
  return {
    order: fields,
    fields: Object.fromEntries(fields.map((field) => [field, entryOf(field)])),
    validatorErrorPatterns: {
      common: { required: $t('JS_VALIDATION_REQUIRED_FIELD'), pattern: $t('DUV2_FORM_WRONG_FORMAT') },
      byWidget: { [FormWidget.Fio]: { pattern: $t('DUV2_CYRILLIC_INPUT_PATTERN_ERROR') } },
    },
  }
}
