/*
 * Pins the exact text of amounts, with each blank turned into a plain space so that the rows can
 * be typed by hand. One table covers decimals, signs, locales and missing amounts; the last case
 * covers currencies without a symbol.
 */
import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import { formatMoneyAmount } from './formatMoneyAmount'

// The platform's own blanks are narrow or do not break; which ones is its business.
const format = (...given: Parameters<typeof formatMoneyAmount>) => formatMoneyAmount(...given).replace(/\s/g, ' ')

// 0.3 - 0.1 - 0.2 leaves a tiny negative rest, which two decimals round to 0, so no minus may
// appear. `Z` asks for `en` and still gets a blank between the thousands, because points ignore
// the wanted locale.
it.each([
  { amount: 1500, options: undefined, text: '1 500 ₽' },
  { amount: 1500.5, options: {}, text: '1 500.50 ₽' },
  { amount: -0, options: {}, text: '0.00 ₽' },
  { amount: -0.001, options: {}, text: '0.00 ₽' },
  { amount: 0.3 - 0.1 - 0.2, options: {}, text: '0.00 ₽' },
  { amount: 0, options: {}, text: '0.00 ₽' },
  { amount: 1234567.891, options: { hideCurrency: true }, text: '1 234 567.89' },
  { amount: -5, options: { hideCurrency: true }, text: '5' },
  { amount: 1500, options: { currency: 'USD', locale: 'en' }, text: '$ 1,500' },
  { amount: 1500.5, options: { currency: 'Z', locale: 'en' }, text: '1 500.50 Z' },
  { amount: 7.25, options: { maximumFractionDigits: 0 }, text: '7 ₽' },
  { amount: 7, options: { minimumFractionDigits: 2 }, text: '7.00 ₽' },
  { amount: 7, options: { currency: '' }, text: '7' },
  { amount: 7, options: { currency: undefined }, text: '7 ₽' },
  { amount: null, options: {}, text: '' },
  { amount: undefined, options: {}, text: '' },
  { amount: '', options: {}, text: '' },
  { amount: 'much', options: { currency: 'Z' }, text: '' },
  { amount: '1500.5', options: {}, text: '1 500.50 ₽' },
])('writes $amount with $options as "$text"', ({ amount, options, text }) => {
  expect(format(amount, options)).toBe(text)
})

it('shows currencies without a symbol by their code', () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})
  // Two paths end alike: `CHF` has three letters and goes through the currency style, while
  // `POINTS` is written as a decimal with the code set behind it.
  expect([format(7, { currency: 'CHF' }), format(7.5, { currency: 'POINTS' })]).toEqual(['7 CHF', '7.50 POINTS'])
  expect(warn).toHaveBeenCalledWith('getCurrencySymbol: unexpected currency value: CHF')
})
