/*
 * Pins down how odds are combined and how pay-outs are rounded.
 */
import { expect, it } from 'vitest'
import { amountAtOdds, combinedOdds } from './money.ts'

// Pairs of 1.5, 2 and 3 give (3 + 4.5 + 6) / 3 = 4.5, and a banker at 2 doubles that to 9.
it.each([
  { odds: [1.1, 1.1, 1.1], expected: 1.331 },
  { odds: [1.85, 1.85, 1.85], expected: 6.3316 },
  { odds: [1.5, 2, 3], size: 2, expected: 4.5 },
  { odds: [1.5, 2, 0], size: 2, expected: 1 },
  { bankers: [2], odds: [1.5, 2, 3], size: 2, expected: 9 },
  { odds: Array.from({ length: 16 }, () => 2), size: 8, expected: 256 },
])('$odds, $size of them, with the bankers $bankers: $expected', ({ odds, bankers = [], size, expected }) => {
  const factors = [...bankers, ...odds].map((odds, index) => ({ odds, isBanker: index < bankers.length }))
  expect(combinedOdds(factors, size)).toBe(expected)
})

// The last two land on half a cent, 23.115 and 1.005, and must round up.
it.each([
  [100, 2.3, 230],
  [20.1, 1.15, 23.12],
  [1, 1.005, 1.01],
])('%d at %d pays %d', (stake, odds, payout) => {
  expect(amountAtOdds(stake, odds)).toBe(payout)
})
