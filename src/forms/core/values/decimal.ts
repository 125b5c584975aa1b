import { formatMoney } from '@/ui-kit/media/moneyFormat'

// How every field for money reads what is typed or pasted. It holds digits and a point. A comma means the point too,
// unless the language groups digits by it: there "20,00" stands as it is, since one more zero makes it 20000. A field
// of whole amounts holds the separator, but nothing behind it: one that only refused the key would join the digits on
// both sides, and ask for 100050 instead of "1000,50".

const currency = String.raw`(?:\p{Sc}|[A-Z]{3}|Z|руб\.?)`
const currencyBefore = new RegExp(`^${currency}`, 'u')
const currencyBehind = new RegExp(`${currency}$`, 'u')

const groupedByBlanks = /^\d{1,3}(?:\s\d{3})+(?!\d)/
const groupedByCommas = /^[1-9]\d*(?:,\d{3})+(?!\d)/
/** Where a comma is the point, a single one groups only before a point. */
const surelyGroupedByCommas = /^[1-9]\d{0,2}(?:(?:,\d{3})+(?=\.)|(?:,\d{3}){2,}(?!\d))/

const areCommasGrouping = () => formatMoney(1000).includes(',')

function withoutGroups(text: string): string {
  if (/\s/.test(text)) return text.replace(groupedByBlanks, (digits) => digits.replace(/\s/g, '')).replace(',', '.')
  const groups = areCommasGrouping() ? groupedByCommas : surelyGroupedByCommas
  return text.replace(groups, (digits) => digits.replaceAll(',', ''))
}

/** A digit typed behind a lone zero takes its place, also before a separator. */
export const shouldDropLeadingZero = (currentValue: string, input: string) =>
  /^0(?!\d)/.test(currentValue) && /^0[1-9]/.test(input)

/** The amount behind them is the same without them. */
const spareZeros = /^0+(?=[1-9]|0[,.])/

/**
 * Whether one piece is gone, wherever it stood, and nothing else has changed. A keyboard that composes digits tells of
 * the rest once more, so nothing may be gone as well.
 */
function isDeletion(before: string, after: string): boolean {
  let same = 0
  while (same < after.length && after[same] === before[same]) same += 1
  return after.length <= before.length && before.endsWith(after.slice(same))
}

interface DecimalEdit {
  input: string
  currentValue: string
  /** A field of whole amounts has none. */
  maximumFractionDigits?: number | undefined
}

/** What a field for an amount holds after an edit: the old text when the new one can't be read. */
export function getNextDecimalValue({ input, currentValue, maximumFractionDigits = 0 }: DecimalEdit): string {
  if (input === '') return ''
  // Whoever corrects 1000 to 2000 may delete the 1 first. The next digit makes an amount of the "000" again.
  if (/^0\d+(?:[,.]\d*)?$/.test(input) && isDeletion(currentValue, input)) return input
  const hasSpareZeros = /^0\d/.test(currentValue) || shouldDropLeadingZero(currentValue, input)
  const typed = hasSpareZeros ? input.replace(spareZeros, '') : input
  const amount = withoutGroups(typed.trim().replace(currencyBefore, '').replace(currencyBehind, '').trim())
  // For ",5" the separator comes first: refused, it would leave 5, ten times the amount.
  const text = maximumFractionDigits ? amount.replace(/^(?=[,.])/, '0') : amount
  const [, whole, separator = '', fraction = ''] = /^(0|[1-9]\d*)(?:([,.])(\d{0,2}))?$/.exec(text) ?? []
  if (whole === undefined || (maximumFractionDigits && fraction.length > maximumFractionDigits)) return currentValue
  // Typed, a fraction stands behind the amount that is there, or a separator parts its digits. A pasted fraction would
  // be cut off, and leave less than it says.
  const isTyped = [whole, whole + fraction].includes(finishDecimalValue(currentValue))
  const isPasted = !isTyped && !currentValue.endsWith(separator + fraction)
  if (!maximumFractionDigits && Number(fraction) && isPasted) return currentValue
  if (separator === ',' && whole !== '0' && areCommasGrouping()) return text
  return whole + (separator && '.') + (maximumFractionDigits ? fraction : '')
}

/** The amount in a field once nothing more is typed. Zeros alone stay: at a lone one, some owners empty the field. */
export const finishDecimalValue = (text: string, maximumFractionDigits = 0) =>
  (maximumFractionDigits ? text.replace(',', '.') : text.replace(/[,.].*/, '')).replace(spareZeros, '')
