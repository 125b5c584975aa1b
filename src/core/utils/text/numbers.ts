import { isNumber } from '@/core/guards'

/** Further decimals are cut: an amount is never shown larger than it is. */
export function toTwoDecimalsString(value: number | string): string {
  // `toFixed` avoids exponents, and rounding errors such as 0.30000000000000004.
  const [whole, fraction = ''] = (isNumber(value) ? value.toFixed(8) : value).split('.')
  return `${whole}.${fraction.slice(0, 2).padEnd(2, '0')}`.replace(/^-(?=0\.00$)/, '')
}

export function compareAsc<T extends number | string>(a: T, b: T): number {
  if (a === b) return 0
  return a < b ? -1 : 1
}

export function compareDesc<T extends number | string>(a: T, b: T): number {
  return compareAsc(b, a)
}

/** Whatever is no number stands behind the numbers, or before them with `nullsFirst`, in both directions. */
export function compareNumbers(a: unknown, b: unknown, { desc = false, nullsFirst = false } = {}): number {
  if (isNumber(a) && isNumber(b)) return desc ? compareDesc(a, b) : compareAsc(a, b)
  if (isNumber(a) === isNumber(b)) return 0
  return isNumber(a) === nullsFirst ? 1 : -1
}
