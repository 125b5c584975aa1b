type FormatMoney = (amount: number, currency?: string) => string

let format: FormatMoney = (amount, currency) => [amount.toFixed(2), currency].filter(Boolean).join(' ')

/**
 * The customer's session knows currencies and how money is written; it hands that over when the application starts.
 * Gives back what held before.
 */
export function provideMoneyFormat(formatMoney: FormatMoney): FormatMoney {
  const before = format
  format = formatMoney
  return before
}

/** An amount as text; without a currency in the customer's own. */
export const formatMoney: FormatMoney = (amount, currency) => format(amount, currency)
