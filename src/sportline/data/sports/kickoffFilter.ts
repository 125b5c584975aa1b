import { KickoffPeriod } from '@/api'
import { dateTimeRangeFromKickoffPeriod, optionalRelativeDateTimeRangeInMinutes } from '../records/dateTimeRangeUtils'
import type { DateTimeRange, SportEvent, SportsListFilter } from '../records/types'

/** Call it anew for each use: "now" moves. A relative range is in minutes from now, and may begin at 0. */
export function rangeOfFilter(filter: SportsListFilter, { isRelative = false } = {}): DateTimeRange {
  const { activeKickoffPeriod: period, customDateFrom: from, customDateTo: to } = filter
  if (period === KickoffPeriod.CUSTOM) return from && to ? { from, to } : {}
  return isRelative ? optionalRelativeDateTimeRangeInMinutes(period) : dateTimeRangeFromKickoffPeriod(period)
}

export const hasBothBounds = ({ from, to }: DateTimeRange) => from !== undefined && to !== undefined

/** The filter leaves something out, so the sports of the whole line will not do. */
export function isNarrowingFilter(filter: SportsListFilter): boolean {
  return filter.sportlineType !== undefined || hasBothBounds(rangeOfFilter(filter))
}

export function hasCustomRangeEnded({ activeKickoffPeriod, customDateTo }: SportsListFilter, now: number): boolean {
  return activeKickoffPeriod === KickoffPeriod.CUSTOM && (customDateTo || Infinity) < now
}

/** Both bounds count as inside. */
export function passesKickoffFilter(
  { kickoff, type }: Pick<SportEvent, 'kickoff' | 'type'>,
  { from = -Infinity, to = Infinity }: DateTimeRange,
  wantedType: SportsListFilter['sportlineType'],
): boolean {
  return kickoff >= from && kickoff <= to && (wantedType === undefined || type === wantedType)
}
