import { Currency, DEFAULT_CURRENCY, getCurrencySymbol, POINTS_CURRENCY } from './currencies'

export const DEFAULT_MONEY_LOCALE = 'ru'

export interface MoneyFormat extends Intl.NumberFormatOptions {
  locale?: string | undefined
  /** Leaves nothing but digits, blanks and separators. */
  hideCurrency?: boolean | undefined
}

/** Making a formatter costs many times as much as using it, and a page of prices uses a few. */
const formatters = new Map<string, Intl.NumberFormat>()

function getFormatter(locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat {
  const key = JSON.stringify([locale, options])
  const formatter = formatters.get(key) ?? new Intl.NumberFormat(locale, options)
  formatters.set(key, formatter)
  return formatter
}

/** Whole amounts have no decimals, all others and nothing at all have two. One limit given by the caller moves the other. */
function getFractionDigits(amount: number, given: Intl.NumberFormatOptions) {
  const digits = Number.isInteger(amount) && amount !== 0 ? 0 : 2
  const minimumFractionDigits = given.minimumFractionDigits ?? Math.min(digits, given.maximumFractionDigits ?? digits)
  const maximumFractionDigits = given.maximumFractionDigits ?? Math.max(digits, minimumFractionDigits)
  return { minimumFractionDigits, maximumFractionDigits }
}

/** The text of every amount of money that the application shows; empty for one that is missing. */
export function formatMoneyAmount(received: number | string | null | undefined, format: MoneyFormat = {}): string {
  const { locale: wantedLocale, hideCurrency = false, currency: wantedCurrency = DEFAULT_CURRENCY, ...given } = format
  // The server may send nothing, or a text. Nothing is not 0, which would be a sum that somebody has.
  const value = Number(received ?? NaN)
  if (received === '' || Number.isNaN(value)) return ''
  // What is written as nothing is nothing, and nothing has no sign.
  const isNothing = Number(value.toFixed(getFractionDigits(value, given).maximumFractionDigits)) === 0
  const amount = isNothing ? 0 : value
  // The platform only takes codes of three letters, so points travel under another one.
  const isPoints = wantedCurrency === POINTS_CURRENCY
  const currency = isPoints ? Currency.KHQ : wantedCurrency
  const locale = (!isPoints && wantedLocale) || DEFAULT_MONEY_LOCALE
  const { currencyDisplay = 'code' } = given
  const options = { ...given, ...getFractionDigits(amount, given) }

  // The platform refuses codes of any other form. The amount must be readable all the same.
  const hasCode = /^[a-z]{3}$/i.test(currency)
  let text = hasCode
    ? getFormatter(locale, { style: 'currency', ...options, currency, currencyDisplay }).format(amount)
    : `${getFormatter(locale, { ...options, style: 'decimal' }).format(amount)} ${currency}`.trim()

  if (currency && currencyDisplay === 'code') text = text.replace(currency, () => getCurrencySymbol(currency))
  if (locale === DEFAULT_MONEY_LOCALE) text = text.replace(',', '.')
  return hideCurrency ? text.replace(/[^\d\s,.]+/g, '').trim() : text
}
