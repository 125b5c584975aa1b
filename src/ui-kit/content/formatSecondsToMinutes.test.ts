/*
 * Checks that minutes pass 59, fractions are cut off and negative times read zero.
 */
import { expect, it } from 'vitest'
import { formatSecondsToMinutes } from './formatSecondsToMinutes'

it.each([
  [5, '00:05'],
  [75, '01:15'],
  [6000, '100:00'],
  [59.9, '00:59'],
  [-3, '00:00'],
])('%d seconds read %s', (seconds, text) => {
  expect(formatSecondsToMinutes(seconds)).toBe(text)
})
