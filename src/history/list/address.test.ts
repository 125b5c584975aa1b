/*
 * Runs readAddress over pairs of a URL query and the customer's periods, and checks both halves of
 * its result: the corrected query and, through filterKeyOf, the list it asks for.
 */
import type { HistoryFilterOption } from '@/api'
import { expect, it } from 'vitest'
import { filterKeyOf } from '../lists'
import { readAddress } from './address'

const period = (order: number, dateRange: number, isDefault = false): HistoryFilterOption => ({
  order,
  dateRange,
  isDefault,
  dateType: 'DAY',
  title: '',
  btrTitle: '',
})
/**
 * Order 1 and the default lie on different periods, so a fallback shows which one wins: an empty
 * query takes order 1 and its 7 days, not the default's 30.
 */
const usual = [period(1, 7), period(2, 30, true)]

it.each([
  { given: {}, periods: usual, query: 'ALL 1', list: 'ALL_7_DAY_25' },
  { given: {}, periods: [period(2, 30, true)], query: 'ALL 1', list: 'ALL_30_DAY_25' },
  { given: {}, periods: [], query: 'ALL 1', list: 'ALL_24_HOUR_25' },
  { given: { filter: 'nonsense', activeOrderFilter: '2' }, periods: usual, query: 'ALL 2', list: 'ALL_30_DAY_25' },
  {
    given: { filter: 'ALL_BETS', activeOrderFilter: '0.1' },
    periods: usual,
    query: 'ALL_BETS 0.1',
    list: 'PENDING_BETS_365_DAY_25',
  },
  {
    given: { filter: 'ALL_DEPOSITS', activeOrderFilter: '0.1' },
    periods: usual,
    query: 'ALL_DEPOSITS 1',
    list: 'ALL_DEPOSITS_7_DAY_25',
  },
])('$given becomes $query and loads $list', ({ given, periods, query, list }) => {
  const address = readAddress(given, periods)
  expect(Object.values(address.query).join(' ')).toBe(query)
  expect(filterKeyOf(address.request)).toBe(list)
})
