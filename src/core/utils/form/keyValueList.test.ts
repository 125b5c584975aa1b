/*
 * Checks how a form's entries become the pairs that are sent: first by the type of the value, then
 * by the trimming of blanks.
 */
import { expect, it } from 'vitest'
import { toKeyValueList } from './keyValueList'

it('keeps records and booleans, writes the rest as strings and leaves out entries without a value', () => {
  expect(toKeyValueList({ a: 1, b: false, c: { prefix: '7' }, d: null, e: undefined })).toEqual([
    { key: 'a', value: '1' },
    { key: 'b', value: false },
    { key: 'c', value: { prefix: '7' } },
    { key: 'd', value: 'null' },
  ])
})

// Only keys that end in _NAME or _CODE are trimmed, so PASSWORD keeps both its blanks.
it('cuts the blanks around names and codes, and leaves passwords as they were typed', () => {
  const typed = { FIRST_NAME: 'Анна Мария ', BONUS_CODE: ' MARMOT ', PASSWORD: ' pass word ' }
  const sent = toKeyValueList(typed).map(({ value }) => value)
  expect(sent).toEqual(['Анна Мария', 'MARMOT', ' pass word '])
})
