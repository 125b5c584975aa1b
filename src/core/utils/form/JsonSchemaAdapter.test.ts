/*
 * Checks how a server's form description becomes the two documents of the form engine, and how
 * switches, site options and schemas are read. Most form cases go through `adapt`, which pairs the
 * given fields with one shared schema; custom entries are then registered, and the result is read
 * from `getFormUiSchema`. Nothing is mapped until that read, so whatever is to show up in it has
 * to be registered before.
 */
import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { isFormSchemasJson, JsonSchemaAdapter, toBoolean, type ServerFormField } from '.'

/**
 * "properties" is the one keyword that must be there, so this is the smallest schema that passes
 * without a warning.
 */
const schema = { properties: {} }
const adapt = (...fields: ServerFormField[]) =>
  new JsonSchemaAdapter({ order: fields.map(({ id }) => id), fields }, schema)

it('turns a form of the server into one for the form engine', () => {
  const form = adapt(
    {
      id: 'PHONE_INPUT',
      widget: 'Phone',
      title: 'Телефон',
      defaultValue: { prefix: '7', suffix: '916' },
      disabled: false,
      hidden: null,
    },
    {
      id: 'CITY',
      widget: 'Select',
      title: 'Город',
      defaultValue: '-',
      hintMessage: 'Где вы живёте',
      labels: [{ key: '1', value: 'Казань' }, { key: '2' }],
      options: [{ key: 'placeholder', value: 'server' }],
    },
    {
      id: 'BIRTH_DATE',
      widget: 'Date',
      title: 'Дата',
      options: [
        { key: 'legalAge', value: '18 лет' },
        { key: 'isBirthday', value: 'true' },
        { key: 'emitFilled', value: '0' },
      ],
    },
    {
      id: 'WALLET',
      widget: 'PhoneCountriesSelectorInput',
      defaultValue: '',
      options: [{ key: 'prefix', value: '7' }, { key: 'emitFilled' }],
    },
    { id: 'EMAIL', widget: 'Email', labels: [], options: [], hintMessage: '' },
  )
  // Each registration here competes with something from the server or adds to it. Options of a
  // widget win over the server's, so "feature" replaces "server" and "375" replaces "7". A new
  // field loses to a server field with the same id, so EMAIL does not become "Hidden".
  form
    .addCustomOptions('Select', { placeholder: 'feature', search: true })
    .addCustomOptions('PhoneCountriesSelectorInput', { prefix: '375' })
    .addCustomFieldProperties('Email', { widget: 'SuggestEmail' })
    .addCustomFieldPropertiesById('EMAIL', { shortWidth: true })
    .addNewCustomField('CAPTCHA_TYPE', { widget: 'Hidden', default: 'RECAPTCHA' })
    .addNewCustomField('EMAIL', { widget: 'Hidden' })

  const { order, fields } = form.getFormUiSchema()
  // A new custom field joins `fields` only; CAPTCHA_TYPE gets no place in the order.
  expect(order).toEqual(['PHONE_INPUT', 'CITY', 'BIRTH_DATE', 'WALLET', 'EMAIL'])
  // `toEqual` passes over members that are undefined, such as the `hidden` of the phone, which was
  // null. Empty `labels`, `options` and `hintMessage` leave no member behind, hence the short
  // EMAIL.
  expect(fields).toEqual({
    CAPTCHA_TYPE: { widget: 'Hidden', default: 'RECAPTCHA' },
    PHONE_INPUT: { widget: 'Phone', title: 'Телефон', default: { prefix: '7', suffix: '916' }, disabled: false },
    suffix: { widget: 'PhoneSuffix', default: '916' },
    prefix: { default: '7' },
    CITY: {
      widget: 'Select',
      title: 'Город',
      default: '',
      hintMessage: 'Где вы живёте',
      labels: { 1: 'Казань', 2: '' },
      options: { placeholder: 'feature', search: true },
    },
    BIRTH_DATE: {
      widget: 'Date',
      title: 'Дата',
      options: { label: 'Дата', legalAge: 18, isBirthday: true, emitFilled: false },
    },
    WALLET: { widget: 'PhoneCountriesSelectorInput', default: '', prefix: '375', emitFilled: false },
    EMAIL: { widget: 'SuggestEmail', shortWidth: true },
  })
  expect(form.getFormSchema()).toBe(schema)
})

it('gives a phone without a default an empty one, and other forms no parts of a phone', () => {
  expect(adapt({ id: 'PHONE_INPUT', widget: 'Phone' }).getFormUiSchema().fields).toMatchObject({
    PHONE_INPUT: { default: { prefix: '', suffix: '' } },
    suffix: { default: '' },
    prefix: { default: '' },
  })
  // `suffix` and `prefix` are added only when a field has the id PHONE_INPUT.
  expect(Object.keys(adapt({ id: 'EMAIL', widget: 'Email' }).getFormUiSchema().fields)).toEqual(['EMAIL'])
})

it('asks the properties of a widget for each of its fields', () => {
  const dates = [
    { id: 'FROM', widget: 'Date' },
    { id: 'TO', widget: 'Date' },
  ]
  // Custom properties of a date land in the options of its widget, so the `default` set below is
  // found there and not on the field itself.
  const optionsOf = (form: JsonSchemaAdapter) =>
    Object.values(form.getFormUiSchema().fields).map(({ options }) => options?.['default'])
  const byMember = adapt(...dates).addCustomFieldProperties('Date', { default: ({ id }: ServerFormField) => id })
  expect(optionsOf(byMember)).toEqual(['FROM', 'TO'])
  // Here one function returns the whole set of properties; above, a single member was the
  // function. Both are called with the field at hand.
  const atOnce = adapt(...dates).addCustomFieldProperties('Date', ({ id }) => ({ default: id }))
  expect(optionsOf(atOnce)).toEqual(['FROM', 'TO'])
})

it('draws the form without an age that cannot be read', () => {
  const form = adapt({ id: 'BIRTH_DATE', widget: 'Date', options: [{ key: 'legalAge', value: 'adult' }] })
  const [field] = Object.values(form.getFormUiSchema().fields)
  // "adult" parses to NaN, which becomes undefined, and the key is then left out altogether.
  // `toEqual` would not tell a missing key from an undefined one.
  expect(field?.options).not.toHaveProperty('legalAge')
})

it('reads the options of the site configuration', () => {
  const options = [
    { key: 'a', value: 'true' },
    { key: 'b', value: 'false' },
    { key: 'c', value: '0' },
    { key: 'd' },
    null,
  ]
  // Only "true" and "false" turn into booleans, so "0" stays a string, unlike in `toBoolean`. The
  // pair without a value and the null are dropped.
  expect(JsonSchemaAdapter.parseSiteConfigOptions(options)).toEqual({ a: true, b: false, c: '0' })
  const log = vi.spyOn(logger, 'sendLog').mockReturnValue()
  expect(JsonSchemaAdapter.parseSiteConfigOptions('none')).toEqual({})
  expect(log).toHaveBeenCalledOnce()
})

// Undefined stays undefined so that callers can put their own default behind `??`, while null
// counts as no. Any other non-empty string is yes, even "no".
it.each([
  { value: true, result: true },
  { value: undefined, result: undefined },
  { value: null, result: false },
  { value: '', result: false },
  { value: '0', result: false },
  { value: 'false', result: false },
  { value: 'no', result: true },
  { value: 1, result: true },
])('reads the switch $value as $result', ({ value, result }) => {
  expect(toBoolean(value)).toBe(result)
})

// The third value breaks two keywords, but "required" is checked before "type" and the search
// stops at the first. The last passes because a boolean is a schema too and the unknown key
// "vendor" is not looked at.
it.each([
  { value: 'text', wrong: undefined, passes: false },
  { value: { type: 'object' }, wrong: 'properties', passes: false },
  { value: { properties: {}, type: 5, required: 'a' }, wrong: 'required', passes: false },
  { value: { properties: { a: 1 } }, wrong: 'properties', passes: false },
  { value: { properties: { a: true }, type: ['string', 'null'], if: true, else: false, vendor: 1 }, passes: true },
])('$value describes a form: $passes', ({ value, wrong, passes }) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  expect(isFormSchemasJson(value)).toBe(passes)
  // The keyword is the second argument of the warning. A value that is no object, like "text", is
  // refused before any keyword is checked and warns of nothing.
  expect(warn.mock.calls.map(([, keyword]) => keyword as string)).toEqual(wrong ? [wrong] : [])
})
