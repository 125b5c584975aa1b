/*
 * Covers how a period becomes a range of time, and how the many forms of a filter value are
 * brought into one form and compared. The clock is mocked for the ranges, and the expected dates
 * are built in local time, as the code under test builds its calendar days.
 */
import { KickoffPeriod } from '@/api'
import { ServerTime } from '@/core/utils/date'
import { expect, it, vi } from 'vitest'
import { dateTimeRangeFromKickoffPeriod, optionalRelativeDateTimeRangeInMinutes } from './dateTimeRangeUtils'
import { SportlineType } from './enums'
import { isSportsListFilterChanged, isSportsListFilterValueChanged, normalizeSportsListFilter } from './listFilter'

const { ALL, CUSTOM, TODAY, TOMORROW, TWOHOURS } = KickoffPeriod
/**
 * Months count from 0, so 5 is June. Time parts left out are 0.
 */
const june = (day: number, ...time: number[]) => new Date(2030, 5, day, ...time).getTime()
/**
 * Ends on a full second, because `floorSeconds` cuts off the milliseconds.
 */
const tomorrow = { from: june(16), to: june(16, 23, 59, 59) }

// ALL and CUSTOM are in neither map of periods, hence their empty ranges.
it.each([
  { period: TWOHOURS, absolute: { from: june(15, 12), to: june(15, 14) }, relative: { from: 0, to: 120 } },
  { period: 3, absolute: { from: june(15, 12), to: june(15, 15) }, relative: { from: 0, to: 180 } },
  { period: TOMORROW, absolute: tomorrow, relative: tomorrow },
  { period: ALL, absolute: {}, relative: {} },
  { period: CUSTOM, absolute: {}, relative: {} },
])("makes a range of $period by the server's clock", ({ period, absolute, relative }) => {
  // The 700 ms have to vanish from both ends: 12:00:00.700 plus two hours becomes 14:00:00.
  vi.spyOn(ServerTime, 'now').mockReturnValue(june(15, 12) + 700)
  expect(dateTimeRangeFromKickoffPeriod(period)).toEqual(absolute)
  expect(optionalRelativeDateTimeRangeInMinutes(period)).toEqual(relative)
})

// A filter with an undefined kind is handed back as it is; `toEqual` overlooks undefined members.
it.each([
  [undefined, null],
  [SportlineType.Live, { activeKickoffPeriod: ALL, sportlineType: 0 }],
  [
    { activeKickoffPeriod: TODAY, sportlineType: 1 },
    { activeKickoffPeriod: ALL, sportlineType: 1 },
  ],
  [{ activeKickoffPeriod: TODAY, sportlineType: undefined }, { activeKickoffPeriod: TODAY }],
  [TODAY, { activeKickoffPeriod: TODAY }],
  [
    { from: 1, to: 2 },
    { activeKickoffPeriod: CUSTOM, customDateFrom: 1, customDateTo: 2 },
  ],
])('normalises %j', (value, filter) => {
  expect(normalizeSportsListFilter(value)).toEqual(filter)
})

// TODAY with a stray `customDateTo` asks for the same events. ALL and Live share the period but
// differ in the kind.
it.each([
  [TODAY, { activeKickoffPeriod: TODAY, customDateTo: 5 }, false],
  [{ from: 1, to: 2 }, { from: 1, to: 3 }, true],
  [ALL, SportlineType.Live, true],
  [null, undefined, false],
])('%j and %j ask for different events: %s', (held, next, differ) => {
  expect(isSportsListFilterValueChanged(held, next)).toBe(differ)
})

it('compares whole filters strictly', () => {
  expect(
    isSportsListFilterChanged({ activeKickoffPeriod: TODAY }, { activeKickoffPeriod: TODAY, customDateTo: 5 }),
  ).toBe(true)
  expect(isSportsListFilterChanged(null, null)).toBe(false)
  // Here null and undefined differ, whereas the comparison of values above normalises both to null
  // first.
  expect(isSportsListFilterChanged(null, undefined)).toBe(true)
})
