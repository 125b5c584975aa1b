/*
 * Checks how a remaining time is split into units, and when its seconds are displayed. Both
 * instants are passed in, so no clock needs faking.
 */
import { expect, it } from 'vitest'
import { TimeLeft } from '.'

const now = 1_700_000_000_000
/**
 * The extra 999 ms must vanish, as units are rounded down.
 */
const after = (days: number, hours: number, minutes: number, seconds: number) =>
  new TimeLeft(now + (((days * 24 + hours) * 60 + minutes) * 60 + seconds) * 1000 + 999, now)

it('splits the remaining time', () => {
  expect(after(150, 23, 59, 58).getTimeLeft()).toEqual({ days: 150, hours: 23, minutes: 59, seconds: 58 })
  expect(after(150, 3, 0, 58).getDisplayedTimeLeft()).toEqual({ days: '99', hours: '03', minutes: '00' })
  expect(new TimeLeft(now - 1, now).getTimeLeft()).toEqual({ days: 0, hours: 0, minutes: 0, seconds: 0 })
  // A present of 0 means not known, so nothing is left.
  expect(new TimeLeft(now, 0).getTimeLeft().days).toBe(0)
})

// The limit itself is outside: 4:59 shows seconds, 5:00 does not. Minutes alone do not decide, as
// 1:00:05 shows.
it.each([
  { left: after(0, 0, 4, 59), options: undefined, seconds: '59' },
  { left: after(0, 0, 5, 0), options: undefined, seconds: undefined },
  { left: after(0, 1, 0, 5), options: undefined, seconds: undefined },
  { left: after(3, 1, 9, 5), options: { displaySecondsOn: { maxMinutes: false } } as const, seconds: '05' },
  { left: after(3, 1, 9, 5), options: {}, seconds: '05' },
  { left: after(0, 0, 0, 5), options: { displaySecondsOn: { maxMinutes: 0 } }, seconds: undefined },
])('shows the seconds $seconds with $options', ({ left, options, seconds }) => {
  expect(left.getDisplayedTimeLeft(options).seconds).toBe(seconds)
})
