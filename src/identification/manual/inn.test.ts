/*
 * Checks isValidInn on both check digits and on malformed input; the blank in the last case would
 * convert to 0 and pass if the digit pattern did not refuse it.
 */
import { expect, it } from 'vitest'
import { isValidInn } from './inn'

it.each([
  ['500100732259', true],
  // A remainder of 10 counts as 0.
  ['100000001102', true],
  ['500100732258', false],
  ['500100732249', false],
  ['000000000000', false],
  ['50010073225', false],
  ['5 0100732259', false],
])('%s is valid: %s', (inn, isValid) => {
  expect(isValidInn(inn)).toBe(isValid)
})
