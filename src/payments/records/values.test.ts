/*
 * Runs tables of values through the pure helpers for payment fields, mostly at their edges: empty,
 * unreadable, infinite and missing input.
 */
import { expect, it } from 'vitest'
import { getThemedPaymentLogo, getTsupisAccountWidget, isEmptyBonusCodeParam, readAmount } from './values'

// Number('') is already 0, while 'much' and undefined give NaN and 'Infinity' stays infinite, so
// those three reach 0 through the isFinite check.
it.each([
  ['12.5', 12.5],
  ['', 0],
  ['much', 0],
  ['Infinity', 0],
  [undefined, 0],
])('reads the amount %j as %d', (text, amount) => expect(readAmount(text)).toBe(amount))

it.each([
  ['cust_bcodes', '-1', true],
  ['cust_bcodes', '', true],
  ['cust_bcodes', null, true],
  ['cust_bcodes', 'FIRST100', false],
  ['amount', '', false],
])('%s with %j is no bonus: %s', (key, value, isEmpty) => expect(isEmptyBonusCodeParam({ key, value })).toBe(isEmpty))

// A missing system or value is tested before the system's name, so 'paytsupisyandex' without a
// value stays a text field. 'wallet' has no case of its own and falls through to the phone widget.
it.each([
  ['paytsupisyandex', '', 'Text'],
  ['', '7912', 'Text'],
  ['paytsupisyandex', '7912', 'WalletDisabledInput'],
  ['paytsupiswebmoney', 'R1', 'WebmoneyDisabledInput'],
  ['wallet', '7912', 'PhoneDisabledInput'],
])('the account of "%s" with the value "%s" is a %s', (system, value, widget) => {
  expect(getTsupisAccountWidget(system, value)).toBe(widget)
})

it('gives a logo the theme and a relative address', () => {
  const system = { logoName: 'a.svg', logoSrcThemed: '/img/{theme}/a.svg' }
  expect(getThemedPaymentLogo(system, true)).toEqual({ alt: 'a.svg', src: 'img/dark/a.svg' })
  expect(getThemedPaymentLogo({}, false)).toEqual({ alt: '', src: '' })
})
