/*
 * Checks the data that the form holds and hands out: which defaults it takes, how paths such as
 * "phone/suffix" and "files/0" become nested objects and lists, and what survives a new UI schema,
 * a reset or a snapshot. Most tests type into a bare form by path and compare the nested output,
 * which is keyed by field and not by path. Errors belong to that output and are null when there
 * are none to show.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { logger } from '@/core/logging'
import { nestValues } from './formValues'
import { asRecord, drawBareForm, loadFormTexts, phoneForm } from './testing/drawForm'

beforeEach(loadFormTexts)

// Only a non-empty text or true counts as a default. A list ignores its text and starts as an
// empty list, and a choice takes its first value only without a title: "RUB" in one row, nothing
// in the next.
it.each([
  { property: {}, entry: { default: 'a' }, held: 'a' },
  { property: {}, entry: { default: true }, held: true },
  { property: {}, entry: { default: 5 }, held: undefined },
  { property: {}, entry: { default: false }, held: undefined },
  { property: {}, entry: { default: { a: 1 } }, held: undefined },
  { property: { type: 'OBJECT' }, entry: { default: 'a' }, held: undefined },
  { property: { type: 'array' }, entry: { default: 'a' }, held: [] },
  { property: { enum: ['RUB', 'KZT'] }, entry: {}, held: 'RUB' },
  { property: { enum: ['RUB', 'KZT'] }, entry: { title: 'Currency' }, held: undefined },
])('a field $property with $entry begins with $held', ({ property, entry, held }) => {
  const { output } = drawBareForm({ properties: { a: property } }, { fields: { a: entry } })
  expect(output().formData['a']).toEqual(held)
})

it('gives the children of an object field the defaults of their own entries', () => {
  expect(drawBareForm(phoneForm.schema, phoneForm.uiSchema).output().formData).toEqual({ phone: { prefix: '7' } })
})

it('keeps an emptied field as an empty string, unless it is required or its default is empty', () => {
  const { type, leave } = drawBareForm(
    { required: ['a', 'c'], properties: { a: {}, b: {}, c: { minLength: 3 } } },
    { fields: { a: {}, b: {}, c: { default: '' } } },
  )
  // The fields are filled and left first, so the empty texts below are changes from a real value.
  for (const name of ['a', 'b', 'c']) {
    type(name, 'x')
    leave(name)
  }
  type('a', '')
  type('b', '')
  const { formData, errors } = type('c', '')
  expect(formData).toEqual({ b: '' })
  expect(asRecord(errors)).toEqual({ a: 'Fill in a' })
})

it('fills the gaps of a list with null, and leaves none when its end is removed', () => {
  const { type } = drawBareForm({ properties: { files: { type: 'array' } } }, { fields: { files: {} } })
  const file = new File([], 'a.png')
  // Index 2 makes a list of three, with null in the two places below it.
  expect(type('files/2', file).formData).toEqual({ files: [null, null, file] })
  type('files/2', undefined)
  // Had the earlier length been remembered, this would be a file followed by two nulls.
  expect(type('files/0', file).formData).toEqual({ files: [file] })
})

it('refuses a path of three segments', () => {
  // The logger is silenced but still counted: the fault must be logged before it is thrown.
  const logged = vi.spyOn(logger, 'error').mockImplementation(() => {})
  expect(() => nestValues(new Map([['a/b/c', 1]]), {})).toThrow('incorrect pathFragments length')
  expect(logged).toHaveBeenCalledOnce()
})

it('hands out copies: what a screen writes into one does not reach the form', () => {
  const { type, submit, output } = drawBareForm(phoneForm.schema, phoneForm.uiSchema)
  type('phone/suffix', '912')
  const { formData, errors } = submit()
  // The nested object needs a copy of its own; copying the outer one alone would let this write
  // through.
  Object.assign(formData['phone'] as object, { suffix: 'changed' })
  Object.assign(errors!.get('phone')!, { suffix: 'changed' })
  formData['token'] = 'added'
  expect(output().formData).toEqual({ phone: { prefix: '7', suffix: '912' } })
  expect(asRecord(output().errors)).toEqual({ phone: { suffix: 'Check phone' } })
})

describe('a new UI schema', () => {
  const schema = { required: ['a'], properties: { a: {}, b: {}, files: { type: 'array' } } }
  // Each call builds new objects, so whether a default changed must be told by its value.
  const withDefaults = (a: string, b: string) => ({ fields: { a: { default: a }, b: { default: b }, files: {} } })

  it('changes only what the customer has not, and a reset returns to the first defaults', async () => {
    const { form, type, output } = drawBareForm(schema, withDefaults('a1', 'b1'))
    const file = new File([], 'a.png')
    type('a', 'typed')
    type('files/0', file)
    await form.setProps({ uiSchema: withDefaults('a2', 'b2') })
    expect(output().formData).toEqual({ a: 'typed', b: 'b2', files: [file] })
    // The reset goes back to "a1" and "b1", not to the defaults that came later, and drops the
    // file.
    form.vm.reset()
    expect(output().formData).toEqual({ a: 'a1', b: 'b1', files: [] })
  })

  it('leaves an emptied field empty until its default really changes', async () => {
    const { form, type, output } = drawBareForm(schema, withDefaults('a1', 'b1'))
    type('a', '')
    // The default of "a" is the same text as before, so this schema gives no reason to refill it.
    await form.setProps({ uiSchema: withDefaults('a1', 'b2') })
    expect(output().formData['a']).toBeUndefined()
    // An emptied field does take a default that is really new, whereas typed text was kept in the
    // test above.
    await form.setProps({ uiSchema: withDefaults('a2', 'b2') })
    expect(output().formData['a']).toBe('a2')
  })

  it('may also be the old one, changed in place; an error goes with its cause', async () => {
    // The object stays the same and only a member changes, so the form has to notice changes
    // inside it.
    const uiSchema = reactive(withDefaults('', 'b1'))
    const { submit, output, propsOf } = drawBareForm(schema, uiSchema)
    expect(submit().errors?.has('a')).toBe(true)
    uiSchema.fields.a.default = 'a2'
    await nextTick()
    expect(propsOf('a').value).toBe('a2')
    expect(output().errors).toBeNull()
  })
})

it('restores the known fields of a snapshot, and shows their errors when asked to', () => {
  const { form, output } = drawBareForm(
    { required: ['b'], properties: { a: { minLength: 3 }, b: {}, file: {}, files: { type: 'array' } } },
    { fields: { a: { title: 'Name' }, b: {}, file: {}, files: {} } },
  )
  const file = new File([], 'a.png')
  // "gone" is no field of this form and must not come back.
  const formData = new Map(Object.entries({ a: 'x', gone: 'y', file, 'files/0': file }))
  form.vm.restoreFromSnapShot({ formData, touched: new Set(formData.keys()) })
  expect(output()).toMatchObject({ formData: { a: 'x', files: [] }, errors: null })
  // The files are not restored as values, yet "file" still counts as touched; the list's item does
  // not.
  expect(form.vm.getSnapshot()).toEqual({ formData: new Map([['a', 'x']]), touched: new Set(['a', 'file']) })
  form.vm.restoreFromSnapShot(form.vm.getSnapshot(), true)
  // "b" is required and missing too, but it was never touched, so only "a" shows its error.
  expect(asRecord(output().errors)).toEqual({ a: 'Name: at least 3' })
  form.vm.reset()
  expect(output().errors).toBeNull()
})
