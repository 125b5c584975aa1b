/*
 * Pins down the short texts and tints of the casino cards, mostly at the points where one rule
 * gives way to another.
 */
import type { EgsAvailability } from '@/api'
import { expect, it } from 'vitest'
import { describeBetRange, describeSeats, shortenDescription, withColorAlpha } from './cardTexts'

// The translator returns its key, so the expected text shows which branch was taken. The last two
// rows matter most: known seats outrank "not available", and "bet behind" outranks a full table.
it.each<[EgsAvailability, string]>([
  [{ status: 'AVAILABLE', players: { current: 7, total: 7 } }, 'DUV2_EGS_GAME_NO_SEATS'],
  [{ status: 'AVAILABLE', players: null }, ''],
  [{ status: 'NOT_AVAILABLE', players: null }, 'DUV2_EGS_GAME_NOT_AVAILABLE'],
  [{ status: 'NOT_AVAILABLE', players: { current: 2, total: 5 } }, '2/5'],
  [{ status: 'BET_BEHIND', players: { current: 7, total: 7 } }, 'DUV2_EGS_GAME_BET_BEHIND'],
])('a table with %j says "%s"', (availability, text) => {
  expect(describeSeats(availability, (key) => key)).toBe(text)
})

it('writes the bets of a table short enough for a card', () => {
  const range = { min: { currency: 'RUB', value: 10 }, max: { currency: 'RUB', value: 5000 } }
  // The currency is written once, in front of the smaller bet.
  expect(describeBetRange(range)).toBe('₽10 - 5000')
})

// In the first row the pairs 0a, 14 and 1e are read as hexadecimal 10, 20 and 30.
it.each([
  ['#0a141e', 'rgba(10, 20, 30, 0.15)'],
  ['rgb(1, 2, 3)', 'rgba(1, 2, 3, 0.15)'],
  ['rgba(1, 2, 3, 0.5)', 'rgba(1, 2, 3, 0.5)'],
  [null, ''],
])('%s tints as "%s"', (color, tint) => {
  expect(withColorAlpha(color)).toBe(tint)
})

it('cuts a description only behind its 80th character', () => {
  const longest = 'a'.repeat(80)
  expect(shortenDescription(longest)).toBe(longest)
  expect(shortenDescription(`${longest}b`)).toBe(`${longest}...`)
})
