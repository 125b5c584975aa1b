/*
 * Checks the order in which `findTopLeagues` gives the leagues of several regions.
 */
import type { SportsListRegionElement } from '@/sportline/data'
import { expect, it } from 'vitest'
import { findTopLeagues } from './topLeagues'

const region = (...leagues: { id: string; top: boolean; topOrder?: number }[]) =>
  ({ leagues: leagues.map((league) => ({ league })) }) as unknown as SportsListRegionElement

it('orders the top leagues of all regions, with those without an order last and as they came', () => {
  // An order of 0 is a real place and comes before 5. The two leagues without one tie, so the
  // stable sort keeps them as they came.
  const regions = [
    region({ id: 'unordered', top: true }, { id: 'second', top: true, topOrder: 5 }, { id: 'plain', top: false }),
    region({ id: 'also unordered', top: true }, { id: 'first', top: true, topOrder: 0 }),
  ]
  expect(findTopLeagues(regions).map(({ league }) => league.id)).toEqual([
    'first',
    'second',
    'unordered',
    'also unordered',
  ])
})
