import { KickoffPeriod } from '@/api'
import { DateTime } from '@/core/utils/date'
import { SportlineType, type DateTimeRange, type SportsListFilter } from '@/sportline/data'

export enum DateTimeFilterTabId {
  ALL = 'ALL',
  LIVE = 'LIVE',
  TODAY = 'TODAY',
  TOMORROW = 'TOMORROW',
  AFTERTOMORROW = 'AFTERTOMORROW',
  ONEHOUR = 'ONEHOUR',
  TWOHOURS = 'TWOHOURS',
  THREEHOURS = 'THREEHOURS',
  SIXHOURS = 'SIXHOURS',
  TWELVEHOURS = 'TWELVEHOURS',
  TWENTYFOURHOURS = 'TWENTYFOURHOURS',
  DATE_RANGE = 'DATE_RANGE',
}

export enum DateTimeFilterTabSet {
  Full = 'full',
  Default = 'default',
}

export enum FocusedInput {
  NONE = 'none',
  FROM = 'from',
  TO = 'to',
}

export enum DateInputType {
  Date = 'date',
  DateTime = 'datetime-local',
}

const day = 86_400_000

export function tabOfFilter(period: KickoffPeriod, type: SportsListFilter['sportlineType']): DateTimeFilterTabId {
  if (type === SportlineType.Live) return DateTimeFilterTabId.LIVE
  return period === KickoffPeriod.CUSTOM ? DateTimeFilterTabId.DATE_RANGE : DateTimeFilterTabId[period]
}

/** The calendar tab takes the first of the ranges that has not ended, or else the next 24 hours. */
export function filterOfTab(tab: DateTimeFilterTabId, ranges: readonly DateTimeRange[], now: number): SportsListFilter {
  if (tab === DateTimeFilterTabId.LIVE)
    return { activeKickoffPeriod: KickoffPeriod.ALL, sportlineType: SportlineType.Live }
  if (tab !== DateTimeFilterTabId.DATE_RANGE) return { activeKickoffPeriod: KickoffPeriod[tab] }
  const range = ranges.find(({ from, to }) => from && to && to >= now) ?? { from: now, to: now + day }
  return { activeKickoffPeriod: KickoffPeriod.CUSTOM, customDateFrom: range.from, customDateTo: range.to }
}

/** A start behind the end takes the end along. */
export function withRangeStart({ to }: DateTimeRange, start: number): DateTimeRange {
  return { from: start, to: DateTime.roundToDayEnd(Math.max(to ?? start, start)) }
}

/** An end before the start takes the start along, but never into the past. */
export function withRangeEnd({ from }: DateTimeRange, end: number, now: number): DateTimeRange {
  return { from: Math.max(now, DateTime.roundToDayStart(Math.min(from ?? end, end))), to: end }
}
