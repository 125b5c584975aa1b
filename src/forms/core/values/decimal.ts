import { digitsOf } from './mask'

const longestAmount = 12

// In every field for money a comma means the point, and a field of whole amounts takes the separator too, but nothing
// behind it. One that only refused the key would join the digits on both sides: 100050 for "1000,50".

/** Whether the text is a number without a sign, or the beginning of one. */
export function isValidDecimalInput(text: string, maximumFractionDigits = 0): boolean {
  if (text === '') return true
  const match = /^(?:0|[1-9]\d*)(?:\.(\d*))?$/.exec(text)
  return match !== null && (match[1] ?? '').length <= maximumFractionDigits
}

/** A digit typed behind a lone zero takes its place, also before a separator. */
export const shouldDropLeadingZero = (currentValue: string, input: string) =>
  /^0(?!\d)/.test(currentValue) && /^0[1-9]/.test(input)

interface DecimalEdit {
  input: string
  currentValue: string
  maximumFractionDigits?: number | undefined
}

/** What a number field holds after an edit: the old text when the new one is refused. */
export function getNextDecimalValue({ input, currentValue, maximumFractionDigits }: DecimalEdit): string {
  const typed = shouldDropLeadingZero(currentValue, input) ? input.slice(1) : input
  const decimal = typed.replace(',', '.')
  // For ",5" the separator comes first: refused, it would leave 5, ten times the amount.
  const text = maximumFractionDigits ? decimal.replace(/^\./, '0.') : decimal
  return isValidDecimalInput(text, maximumFractionDigits) ? text : currentValue
}

const collapseLeadingZeros = (text: string) => text.replace(/^0{2,}/, '0')

/** Keeps digits and one separator, a point or a comma, with up to two digits behind it. */
export function normalizeAmountInput(text: string): string {
  const cleaned = collapseLeadingZeros(text.replace(/[^\d,.]|[,.]\D*[,.]$/g, ''))
  return (/^\d+[,.]\d{0,2}/.exec(cleaned)?.[0] ?? cleaned).slice(0, longestAmount)
}

/** Keeps the digits of a whole amount, and the separator that ends it. */
export function normalizeDigitsInput(text: string): string {
  const [, whole = text, separator = ''] = /^(.*?\d)([,.])/s.exec(text) ?? []
  return collapseLeadingZeros(digitsOf(whole)).slice(0, longestAmount) + separator
}

/** What a field of whole amounts holds; the separator only shows where the amount ends. */
export const withoutSeparator = (text: string) => text.replace(/[,.]$/, '')
