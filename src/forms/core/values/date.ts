/*
 * Converts between ISO dates and the bare day-month-year digits of a masked field, and keeps
 * timestamps within limits. Both conversions reverse the parts between dashes. Limits given as
 * words go through resolveDateLimit first, whose number or undefined is what clampTimestamp takes
 * as a bound.
 */
import { isString } from '@/core/guards'
import { DateTime } from '@/core/utils/date'
import { applyInputMask, digitsOf } from './mask'

/** A date limit given as a word. */
export enum DateKeyword {
  None = 'none',
  Now = 'now',
}

export enum TimestampRounding {
  None = 'none',
  DayStart = 'daystart',
  DayEnd = 'dayend',
}

const reverseParts = (date: string) => date.split('-').reverse().join('-')

/** "2024-01-31" gives "31012024". */
export const isoDateToDateDigits = (date: string) => digitsOf(reverseParts(date))

/** "31012024" gives "2024-01-31", and the unfinished "3101" gives "01-31". */
export const dateDigitsToIsoDate = (digits: string) => reverseParts(applyInputMask(digits, { pattern: '99-99-9999' }))

/** A limit of 0 is no limit. Rounding never leads past a limit. */
export function clampTimestamp(value: number, min?: number, max?: number, roundTo = TimestampRounding.None): number {
  const earliest = min || -Infinity
  const latest = max || Infinity
  // The upper limit is applied last, so with min 10 and max 5 the clamped value is 5.
  const clamped = Math.min(Math.max(value, earliest), latest)
  // Rounding down may fall below the lower limit, so that limit is applied once more.
  if (roundTo === TimestampRounding.DayStart) return Math.max(DateTime.roundToDayStart(clamped), earliest)
  if (roundTo === TimestampRounding.DayEnd) return Math.min(DateTime.roundToDayEnd(clamped), latest)
  return clamped
}

export function resolveDateLimit(limit: number | `${DateKeyword}` | undefined): number | undefined {
  if (!isString(limit)) return limit
  // "none", like an unknown word, gives undefined, which clampTimestamp reads as no limit.
  return limit === 'now' ? DateTime.now().toTimestamp() : undefined
}
