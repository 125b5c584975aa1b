/*
 * Checks which entries getAllTabsEntries keeps from two tabs, and in which order.
 */
import { expect, it } from 'vitest'
import { getAllTabsEntries } from './menuEntries'

it('lists the main entries of all tabs for search engines, each page once', () => {
  const live = { id: 'live', routeName: 'live' }
  const football = { id: 'football', routeName: 'line', props: { routeParams: '{"family":"football"}' } }
  const tennis = { ...football, id: 'tennis', props: { routeParams: '{"family":"tennis"}' } }
  const withoutPage = { id: 'a' }
  const tabs = [
    { id: '1', children: [{ id: '2', props: { isPrimary: true }, children: [live, football, withoutPage] }] },
    {
      id: '3',
      children: [
        { id: '4', props: { isGeneric: true }, children: [{ id: 'rules', routeName: 'rules' }] },
        { id: '5', props: { isPrimary: true }, children: [{ ...live, id: 'again' }, tennis, withoutPage] },
      ],
    },
  ]
  // "again" repeats the route of "live" and goes; tennis shares its route with football but
  // differs in parameters, so both stay. Entries without a page have an empty key and are never
  // taken for duplicates. "rules" is not in a primary group.
  expect(getAllTabsEntries(tabs)).toEqual([live, football, withoutPage, tennis, withoutPage])
})
