/*
 * Checks how refusals of single fields become errors keyed by the path of the field. One path
 * collects the errors of a whole form, the other adds the error of one field to those already
 * known. Both share the form below, and both move the error of a phone to its suffix.
 */
import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { FormFieldsError, getCustomErrorsFromFields, updateFieldErrorByFormError } from '.'

/**
 * EMAIL, SUM and PHONE_INPUT carry a text; the empty error of CITY still counts as a refusal, and
 * the null of NAME means none.
 */
const form = {
  order: [],
  fields: [
    { id: 'EMAIL', widget: 'Email', error: 'Занят' },
    { id: 'CITY', widget: 'Text', error: '', defaultValue: 'Казань' },
    { id: 'SUM', widget: 'Text', error: 'Мало' },
    { id: 'PHONE_INPUT', widget: 'Phone', error: 'Неверный номер' },
    { id: 'NAME', widget: 'Text', error: null },
  ],
}
const phone = { prefix: '7', suffix: '916' }

it('takes the errors that came with the fields', () => {
  const errors = getCustomErrorsFromFields(
    { ...form, fields: form.fields.filter(({ id }) => id !== 'PHONE_INPUT') },
    { EMAIL: 'a@b.c', SUM: 5 },
  )
  // CITY has no entered value, so its default stands in, and its empty error becomes "Error". The
  // number 5 is recorded as "5".
  expect(errors).toEqual({
    EMAIL: [{ message: 'Занят', value: 'a@b.c' }],
    CITY: [{ message: 'Error', value: 'Казань' }],
    SUM: [{ message: 'Мало', value: '5' }],
  })
  // NAME has an empty list and adds no blank line to the message.
  expect(new FormFieldsError({ ...errors, NAME: [] }).message).toBe('Занят\nError\nМало')
})

// A given message wins over the one in the form, and an empty one falls back to it. CITY has no
// text there either, and UNKNOWN has no field, so nothing is added.
it.each([
  {
    id: 'PHONE_INPUT',
    message: undefined,
    added: { 'PHONE_INPUT/suffix': [{ message: 'Неверный номер', value: '916' }] },
  },
  { id: 'EMAIL', message: 'Не тот', added: { EMAIL: [{ message: 'Не тот', value: 'a@b.c' }] } },
  { id: 'CITY', message: '', added: {} },
  { id: 'UNKNOWN', message: undefined, added: {} },
])('adds the error of $id', ({ id, message, added }) => {
  const earlier = { EMAIL: [{ message: 'earlier', value: '' }] }
  const errors = updateFieldErrorByFormError({ PHONE_INPUT: phone, EMAIL: 'a@b.c' }, id, form, earlier, message)
  // The new error of EMAIL replaces the earlier one instead of joining its list.
  expect(errors).toEqual({ ...earlier, ...added })
})

it('adds nothing for a phone that is none, and keeps the number out of the log', () => {
  const log = vi.spyOn(logger, 'sendLog').mockReturnValue()
  const errors = {}
  expect(updateFieldErrorByFormError({ PHONE_INPUT: '79161234567' }, 'PHONE_INPUT', form, errors)).toBe(errors)
  // Proves that something was logged; without it the next check would also pass on an empty log.
  expect(JSON.stringify(log.mock.calls)).toContain('Unexpected phone value')
  expect(JSON.stringify(log.mock.calls)).not.toContain('7916')
})

// The second phone has no suffix yet; its id alone sends the error to the number, with an empty
// string as the refused value.
it.each([
  [phone, '916'],
  [{ prefix: '7' }, ''],
])('records the refusal of the phone %o at its number', (PHONE_INPUT, value) => {
  const errors = getCustomErrorsFromFields(form, { PHONE_INPUT })
  expect(errors['PHONE_INPUT/suffix']).toEqual([{ message: 'Неверный номер', value }])
  expect(errors).not.toHaveProperty('PHONE_INPUT')
})
