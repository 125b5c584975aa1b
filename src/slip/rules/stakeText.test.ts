/*
 * Tables of cases for the stake text: what a key press makes of it, what number it is read as, and
 * how a whole amount fares against its limits.
 */
import { expect, it } from 'vitest'
import { applySlipKeyboardAction, getSlipKeyboardAction, parseStakeValue, validateAmountInput } from './stakeText'

/**
 * Runs a key through both steps, as a field would; a key without an action, such as F5, leaves the
 * text alone.
 */
function type(text: string, key: string, isPreset = false) {
  const input = getSlipKeyboardAction(key, isPreset)
  return input ? applySlipKeyboardAction(text, input) : text
}

it.each([
  ['', '0', '0'],
  ['0', '0', '0'],
  ['0', '7', '7'],
  ['0.', '7', '0.7'],
  ['12.3', '4', '12.34'],
  ['12.34', '5', '12.34'],
  ['', '.', '0.'],
  ['12', ',', '12.'],
  ['12.5', '.', '12.5'],
  ['5', 'Backspace', ''],
  ['0.', 'BACKSPACE', '0'],
  ['', 'Backspace', ''],
  ['12', 'a', '12'],
  ['12', 'F5', '12'],
  ['12', 'Enter', '12'],
  ['12', '', '12'],
])('"%s" and the key "%s" give "%s"', (text, key, typed) => {
  expect(type(text, key)).toBe(typed)
})

// Backspace carries no removeCurrentValue, so it trims 150 to 15 instead of clearing it.
it.each([
  ['5', '5'],
  [',', '0.'],
  ['Backspace', '15'],
])('a preset 150 and the key "%s" give "%s"', (key, typed) => {
  expect(type('150', key, true)).toBe(typed)
})

it.each([
  ['12.5', 12.5],
  ['12.', 12],
  ['0.', 0],
  ['', 0],
  ['abc', 0],
  ['Infinity', 0],
])('reads "%s" as the stake %d', (text, stake) => {
  expect(parseStakeValue(text)).toBe(stake)
})

// Rows count as required unless they say otherwise. The 400 nines pass the digit test but overflow
// to Infinity, and a max of 0 sets no bound.
it.each([
  { input: '', isRequired: false, kind: 'NONE' },
  { input: '', kind: 'INVALID_INPUT' },
  { input: '12.5', kind: 'INVALID_INPUT' },
  { input: '-3', kind: 'INVALID_INPUT' },
  { input: ' 5', kind: 'INVALID_INPUT' },
  { input: '9'.repeat(400), kind: 'INVALID_INPUT' },
  { input: '05', min: 1, kind: 'NONE' },
  { input: '0', min: 1, kind: 'BELOW_MINIMUM' },
  { input: '0', min: 0, kind: 'NONE' },
  { input: '300', max: 300, kind: 'NONE' },
  { input: '500', max: 300, kind: 'ABOVE_MAXIMUM' },
  { input: '500', max: 0, kind: 'NONE' },
])('the amount $input from $min to $max: $kind', ({ kind, isRequired = true, ...amount }) => {
  expect(validateAmountInput({ ...amount, isRequired })).toBe(kind)
})
