/*
 * Checks how a server form becomes defaults and drawn fields, and how typed values return to a
 * newer form. The tables pair a server field with the result expected of it, and formOf wraps such
 * fields in the smallest form that the mapping accepts.
 */
import type { ServerFormField } from '@/core/utils/form'
import { PhoneNumberParser } from '@/core/utils/phone'
import { expect, it } from 'vitest'
import { pickTypedValues, restoreTypedValues } from '../steps/typedValues'
import { getFormSchema } from './fieldMapping'
import { getFormDefaultValues, normalizeFormData } from './serverForm'

const formOf = (...fields: ServerFormField[]) => ({
  schemaId: 'main',
  formValidationSchema: '{"properties":{}}',
  uiFormSchema: { order: fields.map(({ id }) => id), fields },
})
/**
 * The parser knows one country with the prefix 7, so 79161112233 splits into 7 and 9161112233.
 */
const phones = new PhoneNumberParser([{ code: 'RU', phonePrefix: 7 }], 'RU')

// Only a phone with an empty prefix is parsed. An empty number makes the parser throw and is
// returned as given, and one that already has the prefix 7 is left alone even when incomplete. An
// empty tick stays an empty string, because only a default with a value is turned into a boolean.
it.each([
  { id: 'PHONE_INPUT', given: { prefix: '', suffix: '79161112233' }, read: { prefix: '7', suffix: '9161112233' } },
  { id: 'PHONE_INPUT', given: { prefix: '', suffix: '' }, read: { prefix: '', suffix: '' } },
  { id: 'PHONE_INPUT', given: { prefix: '7', suffix: '7916' }, read: { prefix: '7', suffix: '7916' } },
  { id: 'TICK', type: 'BOOLEAN', given: 'true', read: true },
  { id: 'TICK', type: 'BOOLEAN', given: 'false', read: false },
  { id: 'TICK', type: 'BOOLEAN', given: '', read: '' },
])('reads the default $given of $id as $read', ({ id, type, given, read }) => {
  // Added to each form so that the exact comparison below proves it is left out of the defaults.
  const modifier = { id: 'resendSmsStepModifier', widget: 'Hidden', defaultValue: 'never sent' }
  const form = normalizeFormData(formOf({ id, type, widget: 'Text', defaultValue: given }, modifier), phones)
  expect(getFormDefaultValues(form)).toEqual({ [id]: read })
})

const option = (key: string, value: string) => ({ key, value })

// Each row names only the properties that matter to it. In the last one the server's own
// suggestion wins over the configured hints, as its options are spread after them.
it.each([
  { field: { widget: 'Phone', defaultValue: { prefix: '1', suffix: '2' } }, drawn: { default: { prefix: '7' } } },
  { field: { widget: 'BonusCode', disabled: true, defaultValue: 'X' }, drawn: { disabled: false, default: '' } },
  { field: { widget: 'Password' }, drawn: { widget: 'PasswordValidator', options: { useComplexity: true } } },
  { field: { widget: 'Email' }, hints: false, drawn: { widget: 'Email' } },
  { field: { widget: 'Email' }, drawn: { widget: 'SuggestEmail', options: { suggestion: ['mail.example'] } } },
  { field: { widget: 'Email', options: [option('suggestion', 'own')] }, drawn: { options: { suggestion: 'own' } } },
])('draws $field as $drawn', ({ field, hints = true, drawn }) => {
  const options = { phonePrefix: 7, formsEmailHintsEnabled: hints, formsEmailHints: ['mail.example'] }
  expect(getFormSchema(formOf({ id: 'A', ...field }), options).uiSchema.fields['A']).toMatchObject(drawn)
})

it('lets the server neither hide nor lock a consent', () => {
  const widget = 'TermsAcceptionCheckbox'
  const form = formOf({ id: 'A', widget, title: 'T', hidden: true, disabled: true, options: [option('open', 'true')] })
  const { uiSchema } = getFormSchema(form, { phonePrefix: 7, formsEmailHintsEnabled: false, formsEmailHints: [] })
  // The title and both flags are gone, and the option's text 'true' has become a boolean. An
  // undefined default does not disturb this comparison.
  expect(uiSchema.fields['A']).toEqual({ widget, options: { open: true } })
})

it('brings back what was typed, but neither an old version nor a code that is locked by now', () => {
  const values = (version: string, more: object) => new Map(Object.entries({ VERSION: version, ...more }))
  const saved = pickTypedValues(values('1', { 'PHONE/suffix': '916', CODE: 'own' }), { VERSION: { hidden: true } })
  // By now the code is locked, so 'link' stays in place of the typed 'own', and the hidden version
  // stays '2'. Only the phone suffix comes back and counts as touched.
  const today = { VERSION: { hidden: true }, CODE: { disabled: true } }
  expect(restoreTypedValues(values('2', { CODE: 'link' }), saved, today)).toEqual({
    formData: values('2', { CODE: 'link', 'PHONE/suffix': '916' }),
    touched: new Set(['PHONE/suffix']),
  })
})
