/*
 * Drives a drawn form from outside and reads what it emits: when errors appear and go, which words
 * they take, how dates, CPF numbers and files are checked, and what broken schemas and server
 * refusals lead to. The helpers from `drawBareForm` send a widget event or a submit and hand back
 * the resulting output. Schema errors normally wait for a blur or a submit, so the wording tests
 * go through `errorOf`, which submits.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { useRootStore } from '@/core/app/stores/root'
import { logger } from '@/core/logging'
import { disableFormValidation } from '@/core/storage'
import type { FormSchema, FormUiSchemaField } from '@/core/utils/form'
import { emailPattern } from '../core/values/emailPattern'
import { defaultFileTypes } from '../core/values/file'
import type { FormErrorPatterns } from './schema'
import { asRecord, drawBareForm, loadFormTexts, phoneForm } from './testing/drawForm'

beforeEach(loadFormTexts)

const hearLog = () => vi.spyOn(logger, 'error').mockImplementation(() => {})

/**
 * Gives the error at `a`, the form's one field and a required one. The submit is needed because
 * typing alone keeps schema errors back. Undefined means that `a` has no error.
 */
function errorOf(value: unknown, property: FormSchema, entry: FormUiSchemaField, patterns?: FormErrorPatterns) {
  const { type, submit } = drawBareForm(
    { required: ['a'], properties: { a: property } },
    { fields: { a: entry }, validatorErrorPatterns: patterns },
  )
  type('a', value)
  return submit().errors?.get('a')
}

describe('when errors show', () => {
  const schema = { required: ['a', 'b'], properties: { a: { minLength: 3 }, b: { minLength: 3 } } }

  it('not while tabbing through, not while typing, but on leaving and on submit', () => {
    const { type, leave, submit } = drawBareForm(schema, { fields: { a: {}, b: {} } })
    // `a` is required and empty here, yet passing through it without typing is no reason for an
    // error.
    expect(leave('a').errors).toBeNull()
    expect(type('a', 'x').errors).toBeNull()
    expect(asRecord(leave('a').errors)).toEqual({ a: 'a: at least 3' })
    // An error already on show goes with the key that mends it: the third character meets
    // `minLength`, and no second blur is needed.
    expect(type('a', 'xyz')).toEqual({ formData: { a: 'xyz' }, errors: null, customErrors: null, field: 'a' })
    expect(asRecord(submit().errors)).toEqual({ b: 'Fill in b' })
  })

  it('from the first key, for a field that asks for it', () => {
    const { type } = drawBareForm(schema, { fields: { a: { touchedStrategy: 'change' } } })
    expect(asRecord(type('a', 'x').errors)).toEqual({ a: 'a: at least 3' })
  })

  it("follows a phone's prefix with the error of its number", () => {
    const { type, leave } = drawBareForm(phoneForm.schema, phoneForm.uiSchema)
    type('phone/suffix', '123456789')
    expect(asRecord(leave('phone/suffix').errors)).toEqual({ phone: { suffix: 'Check phone' } })
    // The same nine digits suit prefix 375 but not 7. The suffix gets no event in between, so the
    // prefix's event has to recheck its filled sibling.
    expect(type('phone/prefix', '375').errors).toBeNull()
    expect(type('phone/prefix', '7').errors?.has('phone')).toBe(true)
  })

  it('drops an error whose rule has gone, and adds none for a new rule', async () => {
    const { form, type, submit, output } = drawBareForm(schema, { fields: { a: {}, b: {} } })
    type('a', 'xyz')
    submit()
    // The submit left an error at `b`, whose rule now goes. `a` holds three characters and breaks
    // the new minimum of 9, but a schema change may only renew errors that are already there.
    await form.setProps({ schema: { properties: { a: { minLength: 9 }, b: {} } } })
    expect(output().errors).toBeNull()
  })

  it('never for the children of a hidden field', () => {
    // Visibility is looked up by the field part of a path, so hiding `phone` also silences
    // `phone/suffix`.
    const fields = { ...phoneForm.uiSchema.fields, phone: { hidden: true } }
    expect(drawBareForm(phoneForm.schema, { order: ['phone'], fields }).submit().errors).toBeNull()
  })

  it.each([true, false])("the developer's switch hides them on a developer's address only (%s)", (isDevIP) => {
    disableFormValidation()
    useRootStore().setDevIP(isDevIP)
    const { form, submit } = drawBareForm(
      schema,
      { fields: { a: {} }, submitButton: { disabled: true } },
      { customErrors: { a: [{ value: '', message: 'Refused' }] } },
    )
    const { errors, customErrors } = submit()
    expect(errors === null).toBe(isDevIP)
    expect(customErrors === null).toBe(isDevIP)
    // The UI schema disables the button, but switched-off validation is looked at first and
    // enables it.
    expect(form.get('button').element.disabled).toBe(!isDevIP)
  })
})

describe('the words of an error', () => {
  const digits = { pattern: '^\\d+$' }
  const common = { pattern: 'common' }
  const byWidget = { Text: { pattern: 'widget' } }

  // With 'x' failing both `minLength` and the pattern, the length is what gets reported; an empty
  // value is reported as missing although it fails the pattern too. The last four rows show the
  // precedence of custom texts: one for the exact pattern beats one for the widget, which beats
  // the common one, and a text for another widget is passed over. `%pattern%` is filled in,
  // whereas `%field%` in a `format` text stays as written.
  it.each<[string, unknown, FormSchema, FormErrorPatterns?]>([
    ['Fill in my name', '', digits],
    ['Check my name', 'x', digits],
    ['My Name: at least 3', 'x', { minLength: 3, ...digits }],
    ['field is not one of enum values: y', 'x', { enum: ['y'] }],
    ['common', 'x', digits, { common, byWidget: { Email: { pattern: 'other' } } }],
    ['widget', 'x', digits, { common, byWidget }],
    ['not ^\\d+$', 'x', digits, { common, byWidget, byPattern: { Text: { '^\\d+$': 'not %pattern%' } } }],
    ['%field% stays', 'x', { format: 'email' }, { common: { format: '%field% stays' } }],
  ])('are "%s"', (text, value, property, patterns) => {
    expect(errorOf(value, property, { title: 'My Name' }, patterns)).toBe(text)
  })

  it("come from the widget of a child's own entry", () => {
    // Both widgets have a text, so 'No phone' proves that the suffix's own widget was asked and
    // not its parent's.
    const validatorErrorPatterns = { byWidget: { PhoneSuffix: { pattern: 'No %field%' }, Phone: { pattern: 'No' } } }
    const { type, submit } = drawBareForm(phoneForm.schema, { ...phoneForm.uiSchema, validatorErrorPatterns })
    type('phone/suffix', '1')
    expect(asRecord(submit().errors)).toEqual({ phone: { suffix: 'No phone' } })
  })
})

describe("the form's own checks", () => {
  it.each([
    ['1900-01-01', {}, 'No such date'],
    ['1900-01-02', {}, undefined],
    ['2023-02-30', {}, 'No such date'],
    ['023-02-10', { isBirthday: true }, 'No such birthday'],
    ['2006-06-15', { isBirthday: true }, undefined],
    ['2006-06-16', { isBirthday: true, legalAge: 0 }, 'From 18 years'],
    ['2004-06-15', { isBirthday: true, legalAge: 21 }, 'From 21 years'],
  ])('the date %s with %o: %s', (date, options, error) => {
    hearLog()
    // Month 5 is June, so today is 15 June 2024. Someone born on 2006-06-15 turns 18 today and
    // passes; a day later is too young. A `legalAge` of 0 still asks for 18 years.
    vi.setSystemTime(Date.UTC(2024, 5, 15, 12))
    expect(errorOf(date, {}, { widget: 'Date', options })).toBe(error)
  })

  it('wants a CPF number with its dots', () => {
    expect(errorOf('12345678901', {}, { widget: 'CPFnumber' })).toBe('Wrong format')
    expect(errorOf('123.456.789-01', {}, { widget: 'CPFnumber' })).toBeUndefined()
  })

  it.each([
    ['FileMultiple', ['', 'Twice', 'Wrong file'], ['', 'Wrong file']],
    ['FileDragAndDrop', ['', 'Twice: a.png', 'Wrong file: b.exe'], ['', 'Wrong file: b.exe']],
  ])('%s: an error shows at once and moves up with its file', (widget, before, after) => {
    const { send, output } = drawBareForm(
      { properties: { files: { type: 'array' } } },
      { fields: { files: { widget, options: { fileTypes: defaultFileTypes } } } },
    )
    // Without a name the value is undefined, which takes the file out of its place.
    const put = (index: number, name?: string) =>
      send('change', { name: `files/${index}`, value: name && new File([], name), fieldOriginalName: 'files' })
    // Places 0 and 1 are still empty, but the error list has an item for them too, so that its
    // indexes match those of the files.
    expect(put(2, 'b.exe').errors?.get('files')).toHaveLength(3)
    put(0, 'a.png')
    put(1, 'a.png')
    expect(output().errors?.get('files')).toEqual(before)
    put(2)
    put(1, 'b.exe')
    expect(output().errors?.get('files')).toEqual(after)
    expect(put(1).errors).toBeNull()
  })
})

describe('a broken schema', () => {
  it('loses a pattern that does not compile, and keeps its other rules', () => {
    const logged = hearLog()
    expect(errorOf('x', { pattern: '(?i)a++', minLength: 2 }, {})).toBe('a: at least 2')
    expect(logged).toHaveBeenCalledOnce()
    // `\_` is an error under the regular expression flag `u` and allowed without it. The complaint
    // about 'x' shows that this pattern is kept.
    expect(errorOf('x', { pattern: '^\\_$' }, {})).toBe('Check a')
  })

  it('lets the data through to the server when it cannot be applied, but nothing that is missing', () => {
    const logged = hearLog()
    // The unresolved `$ref` makes the validator throw, and the fallback looks for missing required
    // names only: 'x' passes, an empty value does not.
    expect(errorOf('x', { $ref: '#/definitions/missing' }, {})).toBeUndefined()
    expect(logged).toHaveBeenCalledOnce()
    expect(errorOf('', { $ref: '#/definitions/missing' }, {})).toBe('Fill in a')
  })

  it('still draws its fields', () => {
    const { type } = drawBareForm({ properties: 5, required: 'a' }, { order: ['a'] })
    expect(type('a', 'x').formData).toEqual({ a: 'x' })
  })
})

describe("the server's errors", () => {
  const refusal = (value: unknown, message = 'Refused') => [{ value, message }]

  it('show while the field holds the refused value', () => {
    const customErrors = { a: [...refusal('x', 'Earlier'), ...refusal('x')] }
    const { type } = drawBareForm({ properties: { a: {} } }, { fields: { a: {} } }, { customErrors })
    expect(asRecord(type('a', 'x').customErrors)).toEqual({ a: 'Refused' })
    // Editing hides the refusal without forgetting it: going back to 'x' brings it up again. Of
    // two refusals of the same value, the later one is shown.
    expect(type('a', 'xy').customErrors).toBeNull()
    expect(asRecord(type('a', 'x').customErrors)).toEqual({ a: 'Refused' })
  })

  // Refused values arrive as text, so a ticked box has to match 'true' and an untouched one
  // 'false'.
  it.each([
    { case: 'a ticked box', entry: { default: true }, errors: refusal('true'), isShown: true },
    { case: 'an empty box', entry: {}, errors: refusal('false'), isShown: true },
    { case: 'an empty field', entry: {}, errors: refusal(undefined), isShown: true },
    { case: 'an emptied message', entry: { default: 'x' }, errors: refusal('x', ''), isShown: false },
    { case: 'a hidden field', entry: { default: 'x', hidden: true }, errors: refusal('x'), isShown: false },
    { case: 'a hidden widget', entry: { default: 'x', widget: 'Hidden' }, errors: refusal('x'), isShown: false },
    { case: 'a disabled field', entry: { default: 'x', disabled: true }, errors: refusal('x'), isShown: false },
    { case: 'an empty field that is not drawn', entry: {}, order: [], errors: refusal(''), isShown: false },
  ])('for $case: shown $isShown', ({ entry, order, errors, isShown }) => {
    const { output } = drawBareForm(
      { properties: { a: {} } },
      { order, fields: { a: entry } },
      { customErrors: { a: errors } },
    )
    expect(asRecord(output().customErrors)).toEqual(isShown ? { a: 'Refused' } : null)
  })

  it('stand at the child of an object field, and never block it for good', () => {
    const customErrors = { phone: refusal(''), 'phone/suffix': refusal('9123456789') }
    const { type } = drawBareForm(phoneForm.schema, phoneForm.uiSchema, { customErrors })
    expect(asRecord(type('phone/suffix', '9123456789').customErrors)).toEqual({ phone: { suffix: 'Refused' } })
    // Changing the last digit must leave nothing behind, not even the refusal of '' that stands at
    // `phone` itself.
    expect(type('phone/suffix', '9123456780').customErrors).toBeNull()
  })

  it("stand at their file, beside the form's own errors", async () => {
    const { send, propsOf } = drawBareForm(
      { properties: { files: { type: 'array' } } },
      { fields: { files: { widget: 'FileMultiple', options: { fileTypes: defaultFileTypes } } } },
      { customErrors: { 'files/1': refusal('b.png') } },
    )
    const outputs = ['a.exe', 'b.png', 'c.png'].map((name, index) =>
      send('change', { name: `files/${index}`, value: new File([], name), fieldOriginalName: 'files' }),
    )
    // The refusal names b.png, the file in place 1; place 0 is padded with null to keep the index.
    expect(outputs[2]?.customErrors?.get('files')).toEqual([null, 'Refused'])
    // The widget receives the merged list as a prop, which is up to date only after the next
    // render.
    await nextTick()
    expect(propsOf('files').error).toEqual(['Wrong file', 'Refused', ''])
  })
})

describe('a pattern that repeats a group', () => {
  // In the first pattern, a run of 26 letters can be divided among the repeated groups in 2^25
  // ways, about 33 million, and the final 1 makes a backtracking engine try them all. The
  // `minLength` of 99 shows that the other rules survive when the pattern is dropped.
  it.each([
    ['^([A-Za-z.-]+ ?)+$', `${'A'.repeat(26)}1`],
    ['^(\\d|\\d\\d?)*$', `${'1'.repeat(20)}x`],
  ])('is left to the server when it would freeze the page: %s', (pattern, value) => {
    const log = hearLog()
    expect(errorOf(value, { pattern, minLength: 99 }, {})).toBe('a: at least 99')
    expect(errorOf(value, { pattern }, {})).toBeUndefined()
    expect(log).toHaveBeenCalledWith(expect.stringContaining('too slow'), { pattern })
  })

  // In the first pattern every repeat must begin with a space, which the letter class does not
  // contain, so 26 letters can be matched in one way only and the failure comes quickly.
  it.each(['^[A-Za-z.-]+(?: [A-Za-z.-]+)* ?$', emailPattern])('holds when it is sound: %s', (pattern) => {
    expect(errorOf(`${'A'.repeat(26)}1`, { pattern }, {})).toBe('Check a')
  })
})
