/*
 * Turns the server's payment fields into the schema that the form engine takes, keyed by field id.
 * processFormUiSchemaFields does the work: for each field it settles the widget, the default and
 * the options, from the field itself and from a context that describes the customer, the system
 * and the bonuses. Other functions then answer questions about the finished fields, such as how
 * many need typing, while findHint reads the server's own list. No state is kept here, and the
 * input is left unchanged.
 */
import type { KeyValue, PaymentFormField } from '@/api'
import { isString } from '@/core/guards'
import { isPhoneInputValue, type FormUiSchemaField } from '@/core/utils/form'
import { MaskedValue, MaskSymbol } from '@/core/utils/text'
import type { CountryData } from '@/customer/session'
import { FormWidget, type FormValues } from '@/forms/engine/schema'
import { IconName } from '@/ui-kit/enums'
import { getTsupisAccountWidget, PaymentCardField } from '../records'

export type FormFields = Readonly<Record<string, FormUiSchemaField>>

export interface FieldContext {
  systemId: string
  country: CountryData
  countries: readonly CountryData[]
  phonePlaceholder: string
  isExpirationValidationDisabled: boolean
  hasBonuses: boolean
  /**
   * Used as a default only from 0 upwards; a negative number means that no bonus is preselected.
   */
  selectedBonus: number
  /** What the customer had entered before the page was left for the PIN code. */
  enteredValues: FormValues
}

/** Tells where to find what a field asks for. */
export interface IdentificationHint {
  hintTitle: string
  hintMessage: string
  hintEnterIdButton: string
}

const accountField = 'cupurse'
const cardHolderField: string = PaymentCardField.CARD_HOLDER

const oneOf =
  (...widgets: string[]) =>
  (widget?: string) =>
    widgets.includes(widget ?? '')
const isShort = oneOf(FormWidget.CardExpirationDate, FormWidget.CardCvv)
/**
 * Widgets that are clicked or only shown; countActiveFields leaves them out.
 */
const needsNoTyping = oneOf(
  FormWidget.CreditCardSelector,
  FormWidget.PhoneDisabledInput,
  FormWidget.WalletDisabledInput,
  FormWidget.WebmoneyDisabledInput,
  FormWidget.Checkbox,
)
const is = (widget: string, { widget: own }: Pick<FormUiSchemaField, 'widget'>) => own === widget

function toRecord(pairs: readonly KeyValue[] | null): Record<string, string> {
  // A pair with an empty key or value is dropped, and of two pairs with the same key the later one
  // wins.
  return Object.fromEntries(
    (pairs ?? []).filter(({ key, value }) => key && value).map(({ key, value }) => [key, value]),
  )
}

function readHint({ options }: PaymentFormField): IdentificationHint | undefined {
  const { hintTitle, hintMessage, hintEnterIdButton } = toRecord(options)
  // A hint needs all three texts. With one missing there is no hint, and readOptions then adds no
  // question icon either.
  return hintTitle && hintMessage && hintEnterIdButton ? { hintTitle, hintMessage, hintEnterIdButton } : undefined
}

/** The server takes the masked text back for "as before", so it is sent as it is shown unless the customer edits it. */
function readDefaultText({ defaultValue, encrypted }: PaymentFormField): string {
  // Null and undefined become empty text; other values that are not strings are written as JSON,
  // so the number 5 becomes "5".
  const text = isString(defaultValue) ? defaultValue : defaultValue == null ? '' : JSON.stringify(defaultValue)
  if (!encrypted) return text
  return new MaskedValue(text, { symbol: text.includes('+') ? MaskSymbol.DEFAULT : MaskSymbol.BULL }).toDecodedString()
}

function readWidget(field: PaymentFormField, systemId: string): string {
  // For the account field the system and the default text decide the widget, and the one the
  // server names is ignored.
  if (field.id === accountField) return getTsupisAccountWidget(systemId, readDefaultText(field))
  return field.id === cardHolderField ? FormWidget.CardName : field.widget
}

function readDefault(field: PaymentFormField, { selectedBonus, enteredValues }: FieldContext): unknown {
  // The order of these lines is the order of precedence: an entered value beats the chosen bonus,
  // and both beat the server's default. A phone with a country selector gets no default here,
  // since its parts are added as separate entries later.
  if (is(FormWidget.PhoneCountriesSelectorInput, field)) return undefined
  // The key is tested, not the value, so a field that the customer emptied or switched off is
  // restored that way too.
  if (Object.hasOwn(enteredValues, field.id)) return enteredValues[field.id]
  if (is(FormWidget.DepositBonus, field) && selectedBonus >= 0) return String(selectedBonus)
  // A switch keeps its raw value, because as text a false would become "false", which counts as
  // true.
  return is(FormWidget.Switch, field) ? field.defaultValue : readDefaultText(field)
}

function readOptions(field: PaymentFormField, context: FieldContext): Record<string, unknown> {
  const { country, isExpirationValidationDisabled } = context
  // The server's options are spread first, so an option added below replaces one of the same name.
  return {
    ...toRecord(field.options),
    ...(is(FormWidget.CardExpirationDate, field) && { isExpirationValidationDisabled }),
    ...(is(FormWidget.PhoneCountriesSelectorInput, field) && {
      prefix: String(country.phonePrefix || 7),
      prefixes: context.countries,
      placeholder: context.phonePlaceholder,
      countryCode: country.code,
    }),
    ...(readHint(field) && { suffixIconName: IconName.QUESTION, clickableIcon: true }),
  }
}

/** The server's fields as the form engine takes them. */
export function processFormUiSchemaFields(fields: readonly PaymentFormField[], context: FieldContext): FormFields {
  // Width, default and the hiding of the bonus field go by the widget that the server sent, not by
  // the one that readWidget may put in its place.
  const entries = fields.map((field): [string, FormUiSchemaField] => [
    field.id,
    {
      widget: readWidget(field, context.systemId),
      title: field.title ?? undefined,
      hintMessage: field.hintMessage ?? undefined,
      disabled: field.disabled ?? false,
      hidden: Boolean(field.hidden) || (is(FormWidget.DepositBonus, field) && !context.hasBonuses),
      shortWidth: isShort(field.widget),
      default: readDefault(field, context),
      options: readOptions(field, context),
      ...(is(FormWidget.Select, field) && field.labels?.length && { labels: toRecord(field.labels) }),
    },
  ])
  // The engine looks the parts of a phone up beside the fields, under their own names.
  const phone = Object.values(context.enteredValues).find(isPhoneInputValue)
  // These entries have no widget, so countActiveFields passes over them. Coming last, they would
  // replace a server field with the id "prefix" or "suffix".
  if (phone) entries.push(['prefix', { default: phone.prefix }], ['suffix', { default: phone.suffix }])
  return Object.fromEntries(entries)
}

/**
 * When several fields have a hint, the last one counts; without one the result is undefined.
 */
export const findHint = (fields: readonly PaymentFormField[]) => fields.map(readHint).filter(Boolean).at(-1)

export function countActiveFields(fields: FormFields): number {
  // A form with a visible amount, a card selector and a hidden bonus field counts 1, for the
  // amount alone.
  return Object.values(fields).filter(
    ({ widget, hidden, disabled }) => widget && !hidden && !disabled && !needsNoTyping(widget),
  ).length
}

export const hasAmountField = (fields: FormFields): boolean =>
  Object.values(fields).some((field) => is(FormWidget.FastSum, field) && !field.hidden)

/**
 * Unlike hasAmountField this finds a hidden field too, so it stays true when the field is hidden
 * because there are no bonuses.
 */
export const hasBonusField = (fields: FormFields): boolean =>
  Object.values(fields).some((field) => is(FormWidget.DepositBonus, field))
