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
