import { KickoffPeriod } from '@/api'
import { isNumber } from '@/core/guards'
import { DateTime, ServerTime } from '@/core/utils/date'
import type { DateTimeRange } from './types'

/** A number stands for that many hours from now. */
type Period = KickoffPeriod | number

const hour = 3_600_000

const hoursOfPeriod = new Map<Period, number>([
  [KickoffPeriod.ONEHOUR, 1],
  [KickoffPeriod.TWOHOURS, 2],
  [KickoffPeriod.THREEHOURS, 3],
  [KickoffPeriod.SIXHOURS, 6],
  [KickoffPeriod.TWELVEHOURS, 12],
  [KickoffPeriod.TWENTYFOURHOURS, 24],
])

const daysAhead = new Map<Period, number>([
  [KickoffPeriod.TODAY, 0],
  [KickoffPeriod.TOMORROW, 1],
  [KickoffPeriod.AFTERTOMORROW, 2],
])

const hoursOf = (period: Period) => (isNumber(period) ? period : hoursOfPeriod.get(period))

export function floorSeconds(range: DateTimeRange): DateTimeRange {
  const { from, to } = range
  return from && to ? { from: from - (from % 1000), to: to - (to % 1000) } : range
}

function exactRange(period: Period): DateTimeRange {
  const now = ServerTime.now()
  const hours = hoursOf(period)
  if (hours !== undefined) return { from: now, to: now + hours * hour }
  const days = daysAhead.get(period)
  if (days === undefined) return {}
  // By the calendar: on the day the clocks change a day is not 24 hours long.
  const date = new Date(now)
  const noon = new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, 12)
  return { from: DateTime.roundToDayStart(noon), to: DateTime.roundToDayEnd(noon) }
}

/** Call it for each request: in a `computed` "now" would stand still, and the list would run dry. */
export function dateTimeRangeFromKickoffPeriod(period: Period, roundToSeconds = true): DateTimeRange {
  return roundToSeconds ? floorSeconds(exactRange(period)) : exactRange(period)
}

/** In minutes from now where the period allows it; calendar days stay absolute. */
export function optionalRelativeDateTimeRangeInMinutes(period: Period, roundToSeconds = true): DateTimeRange {
  const hours = hoursOf(period)
  return hours === undefined ? dateTimeRangeFromKickoffPeriod(period, roundToSeconds) : { from: 0, to: 60 * hours }
}
