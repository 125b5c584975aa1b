/*
 * Groups three small FAQ items by category and checks which of them each search text finds.
 */
import { expect, it } from 'vitest'
import { groupFaqItems } from './faqGroups'
import { searchGroups } from './faqSearch'

const item = (id: string, text: string, ...categories: string[]) => ({ id, order: 0, title: 'Why?', text, categories })
/**
 * Item 2 ignores its empty category, and item 3 has none and so is in no group.
 */
const groups = groupFaqItems([
  item('1', '<html><head><title>Head</title></head><body><p class="note">From 1.5 on</p></body></html>', 'Bets'),
  item('2', '<p>From 105 on, pay<b>out</b></p>', 'Money', '', 'Bets'),
  item('3', 'Nowhere'),
])

// "1.5" must not match 105 as a pattern would, and a leading space counts.
it.each([
  { search: '', found: ['Bets 1 2', 'Money 2'] },
  { search: '1.5', found: ['Bets 1'] },
  { search: 'WHY', found: ['Bets 1 2', 'Money 2'] },
  { search: ' why', found: [] },
  { search: 'note', found: [] },
  { search: 'head', found: [] },
  { search: 'payout', found: [] },
])('finds $found for "$search"', ({ search, found }) => {
  expect(searchGroups(groups, search).map(({ name, items }) => [name, ...items.map(({ id }) => id)].join(' '))).toEqual(
    found,
  )
})
