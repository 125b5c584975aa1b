/*
 * Feeds each row in as value, maximum and minimum: 15 between 10 and 30 is 5 of 20, so 25 %.
 */
import { expect, it } from 'vitest'
import { getProgressPercent } from '.'

it.each([
  { way: [150], percent: 100 },
  { way: [50, 200], percent: 25 },
  { way: [15, 30, 10], percent: 25 },
  { way: [5, 30, 10], percent: 0 },
  { way: [7, 5, 5], percent: 0 },
] as const)('$way: $percent %', ({ way: [value, ...ends], percent }) => {
  expect(getProgressPercent(value, ...ends)).toBe(percent)
})
