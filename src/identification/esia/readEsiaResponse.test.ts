/*
 * Checks which return queries are cut down to the fields of ESIA and which are refused.
 */
import { expect, it } from 'vitest'
import { readEsiaResponse } from './readEsiaResponse'

it('drops the parameters of the start address', () => {
  expect(readEsiaResponse({ state: 's', code: 'c', bcode: 'GIFT' })).toEqual({ state: 's', code: 'c' })
})

// No state, an unknown key, and a code given twice.
it.each([{ code: 'c' }, { state: 's', more: '1' }, { state: 's', code: ['c', 'd'] }])('refuses %j', (query) => {
  expect(() => readEsiaResponse(query)).toThrow('Unexpected ESIA responce type: object')
})
