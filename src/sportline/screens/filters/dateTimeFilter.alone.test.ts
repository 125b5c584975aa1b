/*
 * Checks the date ranges against real calendars, with the clock at 23:30 and a change of offset in
 * two of the three zones. Expected times carry their offset, so a day counted as 24 hours shows up
 * as an error.
 */
import { KickoffPeriod } from '@/api'
import { dateTimeRangeFromKickoffPeriod } from '@/sportline/data'
import { describe, expect, it, vi } from 'vitest'
import { mountBar, setClock, time } from '../testing/dateTimeBar'

const { TOMORROW, AFTERTOMORROW } = KickoffPeriod

// In Berlin the clocks go forward on 31 March 2030, in New York back on 3 November.
describe.each([
  { zone: 'Asia/Kamchatka', days: ['2030-06-15', '2030-06-16', '2030-06-17'], offsets: ['+12:00', '+12:00'] },
  { zone: 'Europe/Berlin', days: ['2030-03-30', '2030-03-31', '2030-04-01'], offsets: ['+01:00', '+02:00'] },
  { zone: 'America/New_York', days: ['2030-11-02', '2030-11-03', '2030-11-04'], offsets: ['-04:00', '-05:00'] },
] as const)('in $zone', ({ zone, days: [today, tomorrow, third], offsets: [before, after] }) => {
  // In Berlin, 24 hours after this moment is already 00:30 on 1 April, which would skip tomorrow
  // altogether.
  const now = `${today}T23:30:00${before}`

  it('takes tomorrow and the day after by the calendar', () => {
    vi.stubEnv('TZ', zone)
    setClock(now)
    expect(dateTimeRangeFromKickoffPeriod(TOMORROW)).toEqual({
      from: time(`${tomorrow}T00:00${before}`),
      to: time(`${tomorrow}T23:59:59${after}`),
    })
    expect(dateTimeRangeFromKickoffPeriod(AFTERTOMORROW).from).toBe(time(`${third}T00:00${after}`))
  })

  it('makes a range of whole local days, whose ends push each other and stay out of the past', async () => {
    vi.stubEnv('TZ', zone)
    setClock(now)
    const { tap, field, range } = mountBar()
    await tap('DATE_RANGE')

    // The range opened as the next 24 hours; the later start pulls its end to the close of the
    // third day.
    await field('from').setValue(third)
    expect(range()).toEqual({ from: time(`${third}T00:00${after}`), to: time(`${third}T23:59:59.999${after}`) })
    await field('to').setValue(tomorrow)
    expect(range()).toEqual({ from: time(`${tomorrow}T00:00${before}`), to: time(`${tomorrow}T23:59:59.999${after}`) })
    await field('from').setValue(today)
    expect(range()).toEqual({ from: time(now), to: time(`${tomorrow}T23:59:59.999${after}`) })
    // The past date is raised to today, and the start stays at now, because today's midnight is
    // over.
    await field('to').setValue('2020-01-01')
    expect(range()).toEqual({ from: time(now), to: time(`${today}T23:59:59.999${before}`) })
  })
})
