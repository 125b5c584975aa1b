/*
 * Checks how the query of an address becomes parameters and request headers. Tables and single
 * cases give a query and compare the whole result, so a parameter that should be left out fails a
 * test as well.
 */
import { expect, it } from 'vitest'
import { createQueryParameters, QueryParameterGroup, QueryParameterName } from '.'

const read = (query: string) => createQueryParameters(`https://zarn.example/?${query}#/home`)

// An unknown name is dropped. `pr` falls back to 0 for 07, 1e3 and an empty value. Of the two
// switches, an empty value counts as true, while TRUE in capitals and false both read as an empty
// string.
it.each([
  { query: '', parameters: {} },
  { query: 'bcode=&unknown=1&platform=ios&is-push=true', parameters: { bcode: '' } },
  { query: 'pr=7', parameters: { pr: '7' } },
  { query: 'pr=07', parameters: { pr: '0' } },
  { query: 'pr=1e3', parameters: { pr: '0' } },
  { query: 'pr=', parameters: { pr: '0' } },
  { query: 'wm=a+b%26c', parameters: { wm: 'a b&c' } },
  { query: 'vue-performance=TRUE&vue-silent=', parameters: { 'vue-performance': '', 'vue-silent': 'true' } },
  { query: 'vue-performance=true&vue-silent=false', parameters: { 'vue-performance': 'true', 'vue-silent': '' } },
])('reads "$query"', ({ query, parameters }) => {
  expect(read(query).getParameters()).toEqual(parameters)
})

it('takes the query of the hash route, whatever address was given', () => {
  window.location.hash = '#/home?utm_source=route&btag=1?x=2'
  // The two queries are not merged: `wm` from the address is gone. The value of `btag` ends at the
  // second question mark.
  expect(read('utm_source=address&wm=1').getParameters()).toEqual({ utm_source: 'route', btag: '1' })
})

it('selects by group and presence', () => {
  const parameters = read('vue-silent=false&bcode=GIFT&wm=5')
  const group = [QueryParameterGroup.APP, QueryParameterGroup.BONUS]
  // `wm` belongs to neither group, and `booleanAsString` keeps the word false, which is otherwise
  // an empty string.
  expect(parameters.getParameters({ group, booleanAsString: true })).toEqual({ 'vue-silent': 'false', bcode: 'GIFT' })
  expect(parameters.getParameters({ group: QueryParameterGroup.TESTING, showNotPresent: true })).toEqual({
    'test-case': '',
    pr: '0',
    prhost: '',
    prip: '',
  })
  expect(parameters.getParameter(QueryParameterName.FRAMEWORK_PERFORMANCE, true)).toBe('')
  expect(parameters.getParameter(QueryParameterName.FRAMEWORK_SILENT)).toBe('')
  expect(parameters.getParameter(QueryParameterName.WM)).toBe('5')
  expect(parameters.getParameter(QueryParameterName.WM_ZONE, true)).toBe('')
})

it('writes the headers for the server', () => {
  // Values are percent-encoded as UTF-8, since a header cannot carry Cyrillic letters as they are.
  expect(read('click_id=a b&retentionId=7&ca=шанс&bcode=X').getHeaderParameters()).toEqual({
    'X-CLICK-ID': 'a%20b',
    'X-RETENTION-ID': '7',
    CA: '%D1%88%D0%B0%D0%BD%D1%81',
    BCODE: 'X',
  })
})
