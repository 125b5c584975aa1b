/*
 * Checks how pages are joined into one list, with letters for row ids and three rows to a page.
 * The table merges a single page into held rows; the later tests let readToEnd ask, merge and ask
 * again until isLastPage.
 */
import { expect, it } from 'vitest'
import { cutRows, mergePage, nextPageOf, noRows, withoutRow, type PagedRows } from './lists'

const rows = 3
const holding = (ids: string): PagedRows => ({ entries: ids.split(''), passed: ids.length, isLastPage: false })

// A full first page keeps the rows below it only if its first and last rows are both held: acd
// over abcdef meets at d and keeps ef, while xab starts with an unknown row and replaces
// everything.
it.each([
  { case: 'a full first page', held: '', page: 0, answer: 'abc', entries: 'abc', isLastPage: false },
  { case: 'a short first page', held: 'abcdef', page: 0, answer: 'ac', entries: 'ac', isLastPage: true },
  { case: 'an empty first page', held: 'abc', page: 0, answer: '', entries: '', isLastPage: true },
  { case: 'a new row on top', held: 'abcdef', page: 0, answer: 'xab', entries: 'xab', isLastPage: false },
  { case: 'a row gone from the top page', held: 'abcdef', page: 0, answer: 'acd', entries: 'acdef', isLastPage: false },
  {
    case: 'a top page that ends in an unknown row',
    held: 'abc',
    page: 0,
    answer: 'acd',
    entries: 'acd',
    isLastPage: false,
  },
  { case: 'a page that was pushed on', held: 'abc', page: 1, answer: 'cde', entries: 'abcde', isLastPage: false },
  { case: 'a short later page', held: 'abc', page: 1, answer: 'd', entries: 'abcd', isLastPage: true },
  { case: 'a page for a list that was cut', held: 'abc', page: 2, answer: 'ghi', entries: 'abc', isLastPage: false },
])('$case', ({ held, page, answer, entries, isLastPage }) => {
  expect(mergePage(holding(held), { page, rows }, answer.split(''))).toMatchObject({
    entries: entries.split(''),
    isLastPage,
  })
})

function readToEnd(held: PagedRows, answer: (page: number) => string) {
  let list = held
  for (let asked = 0; !list.isLastPage; asked++) {
    if (asked > 20) throw new Error('The list does not end')
    const page = nextPageOf(list, rows)
    list = mergePage(list, { page, rows }, answer(page).split(''))
  }
  return list.entries.join('')
}
const pagesOf = (all: string) => (page: number) => all.slice(page * rows, (page + 1) * rows)

// With "1234" on top, page 1 is 4ab and adds nothing, and page 2 is cde and adds only d and e.
it.each(['', '1', '12', '123', '1234', '12345'])('reads on without gap or double under the new rows "%s"', (top) => {
  expect(readToEnd(holding('abc'), pagesOf(`${top}abcdefghij`))).toBe('abcdefghij')
})

it('reads on without a gap after a row has left, or the list was cut', () => {
  // Losing b lowers passed from 6 to 5, so page 1 is asked for next; page 2 would skip g.
  expect(readToEnd(withoutRow(holding('abcdef'), 'b'), pagesOf('acdefghij'))).toBe('acdefghij')
  expect(readToEnd(cutRows(holding('abcdef'), rows), pagesOf('abcdefghij'))).toBe('abcdefghij')
})

it('ends when the server gives the same page for every number', () => {
  // The second abc adds nothing, and the third ends in the same last row again, which ends the
  // list.
  expect(readToEnd(noRows, () => 'abc')).toBe('abc')
})
