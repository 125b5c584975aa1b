import { digitsOf } from './mask'

const longestAmount = 12

/** Whether the text is a number without a sign, or the beginning of one. The point is the only separator. */
export function isValidDecimalInput(text: string, maximumFractionDigits = 0): boolean {
  if (text === '') return true
  const match = /^(?:0|[1-9]\d*)(?:\.(\d*))?$/.exec(text)
  if (!match) return false
  const fraction = match[1]
  return fraction === undefined || (maximumFractionDigits > 0 && fraction.length <= maximumFractionDigits)
}

/** A digit typed behind a lone zero takes its place. */
export const shouldDropLeadingZero = (currentValue: string, input: string) =>
  currentValue === '0' && /^0[1-9]\d*$/.test(input)

interface DecimalEdit {
  input: string
  currentValue: string
  maximumFractionDigits?: number | undefined
}

/** What a number field holds after an edit: the old text when the new one is refused. */
export function getNextDecimalValue({ input, currentValue, maximumFractionDigits }: DecimalEdit): string {
  if (shouldDropLeadingZero(currentValue, input)) return input.slice(1)
  return isValidDecimalInput(input, maximumFractionDigits) ? input : currentValue
}

const collapseLeadingZeros = (text: string) => text.replace(/^0{2,}/, '0')

/** Keeps digits and one separator, a point or a comma, with up to two digits behind it. */
export function normalizeAmountInput(text: string): string {
  const cleaned = collapseLeadingZeros(text.replace(/[^\d,.]|[,.]\D*[,.]$/g, ''))
  return (/^\d+[,.]\d{0,2}/.exec(cleaned)?.[0] ?? cleaned).slice(0, longestAmount)
}

export const normalizeDigitsInput = (text: string) => collapseLeadingZeros(digitsOf(text)).slice(0, longestAmount)
