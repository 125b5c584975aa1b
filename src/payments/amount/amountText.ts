import { normalizeAmountInput, normalizeDigitsInput, withoutSeparator } from '@/forms/core/values/decimal'

/** What may stand in the field while the customer types. */
export const filterAmountText = (text: string, isWhole: boolean) =>
  isWhole ? normalizeDigitsInput(text) : normalizeAmountInput(text)

/** What the field reports: a lone zero is no amount. */
export function normalizeAmountText(text: string, isWhole: boolean): string {
  const filtered = filterAmountText(text, isWhole)
  const amount = isWhole ? withoutSeparator(filtered) : filtered
  return amount === '0' ? '' : amount
}

/** For amounts that the application sets. */
export function writeAmount(amount: number, isWhole: boolean): string {
  // Binary fractions leave 0.29 * 100 a hair below 29.
  const rounded = isWhole ? Math.ceil(amount) : Math.floor(amount * 100 + 1e-6) / 100
  return rounded > 0 ? String(rounded) : ''
}

export const cutDecimals = (text: string) => text.replace(/(\d)[.,].*/s, '$1')
