type FormatMoney = (amount: number, currency?: string) => string

let format: FormatMoney = (amount, currency) => [amount.toFixed(2), currency].filter(Boolean).join(' ')

/** The customer's session knows currencies and how money is written; it hands that over when the application starts. */
export function provideMoneyFormat(formatMoney: FormatMoney): void {
  format = formatMoney
}

/** An amount as text; without a currency in the customer's own. */
export const formatMoney: FormatMoney = (amount, currency) => format(amount, currency)
