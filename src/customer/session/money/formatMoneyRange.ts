import type { MoneyFormat } from './formatMoneyAmount'

/** "10 – 50 000 ₽" or "₽ 10 – 50,000": the sign stands once, outside, where the language writes it. */
export function formatMoneyRange(
  formatMoney: (amount: number, format: MoneyFormat) => string,
  min: number,
  max: number,
  format: MoneyFormat = {},
): string {
  const bare = { ...format, hideCurrency: true }
  const isSignLast = /^\d/.test(formatMoney(min, format))
  const [formatOfMin, formatOfMax] = isSignLast ? [bare, format] : [format, bare]
  return `${formatMoney(min, formatOfMin)} – ${formatMoney(max, formatOfMax)}`
}
