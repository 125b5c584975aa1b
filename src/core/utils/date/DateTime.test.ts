import { expect, it, vi } from 'vitest'
import { DateInputFormat, DateTime, DateTimeFormat, DateTimeInterval } from '.'

// Local time throughout, so that the tests hold in every time zone.
const march5 = new Date(2024, 2, 5, 9, 7, 3, 250)

it.each([
  [DateTimeFormat.hoursMinutes, '09:07'],
  [DateTimeFormat.hoursMinutesSeconds, '09:07:03'],
  [DateTimeFormat.dayMonth, '05.03'],
  [DateTimeFormat.dayMonthShortYear, '05.03.24'],
  [DateTimeFormat.dayMonthYear, '05.03.2024'],
  [DateTimeFormat.dayMonthYearHoursMinutes, '05.03.2024\u00A009:07'],
  [DateTimeFormat.dayMonthHoursMinutes, '05.03\u00A009:07'],
  [DateTimeFormat.minutesSeconds, '07:03'],
  [DateTimeFormat.inputDate, '2024-03-05'],
  [DateTimeFormat.inputDateTimeLocal, '2024-03-05T09:07'],
])('writes "%s" as "%s"', (format, text) => {
  expect(DateTime.formatTimeStamp(march5.getTime(), format)).toBe(text)
})

it.each([
  { text: '07.03.2024', format: DateInputFormat.dayMonthYear, date: new Date(2024, 2, 7) },
  { text: '2024-02-29', format: DateInputFormat.inputDate, date: new Date(2024, 1, 29) },
  { text: ' +17 days', format: undefined, date: new Date(17) },
  { text: '-5', format: undefined, date: new Date(-5) },
])('reads "$text"', ({ text, format, date }) => {
  expect(new DateTime(text, format).toTimestamp()).toBe(date.getTime())
})

it.each([
  { value: '7.3.2024', format: DateInputFormat.dayMonthYear },
  { value: '07.03.2024', format: DateInputFormat.inputDate },
  { value: '31.02.1990', format: DateInputFormat.dayMonthYear },
  { value: '2024-00-10', format: DateInputFormat.inputDate },
  { value: 'soon 5', format: undefined },
  { value: '', format: undefined },
  { value: NaN, format: undefined },
])('refuses "$value" as a date', ({ value, format }) => {
  expect(() => new DateTime(value, format)).toThrow(new TypeError(`Unexpected timestamp: "${value}"`))
})

it('refuses a format that it does not know', () => {
  expect(() => DateTime.formatTimeStamp(0, 'toString' as never)).toThrow('Unexpected format: "toString"')
})

it('reads date-time texts of the server', () => {
  expect(DateTime.toTimestamp('2024-03-05')).toBe(Date.UTC(2024, 2, 5))
  expect(DateTime.toTimestamp('2024-03-05T09:07:03.250')).toBe(march5.getTime())
  expect(DateTime.toTimestamp('tomorrow')).toBeNaN()
})

it('counts seconds on the clock of the phone or from the epoch', () => {
  expect(DateTime.timestampSecondsToDate(90_061)).toEqual(new Date(1970, 0, 2, 1, 1, 1))
  expect(DateTime.timestampSecondsToDate(90_061, true)).toEqual(new Date(90_061_000))
})

it('gives intervals from now and by the day', () => {
  vi.useFakeTimers({ now: march5 })
  const now = march5.getTime()
  expect(DateTimeInterval.fromNowPlusHours(2).toObject()).toEqual({ from: now, to: now + 7_200_000 })

  const today = DateTimeInterval.today().toObject()
  expect(today).toEqual({
    from: new Date(2024, 2, 5).getTime(),
    to: new Date(2024, 2, 5, 23, 59, 59, 999).getTime(),
  })
  expect(DateTimeInterval.afterTomorrow().toObject()).toEqual({
    from: today.from + 172_800_000,
    to: today.to + 172_800_000,
  })
})
