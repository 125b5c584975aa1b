/*
 * Checks the server clock, the time zone derived from its distance to the phone's clock, and the
 * rounding beneath that. The shift is static and outlives a test, so the first expectation holds
 * only before a server time is set.
 */
import { expect, it, vi } from 'vitest'
import { computeTimezoneOffsetHours, roundToDivisible, ServerTime } from '.'

it('follows the phone clock at the distance of the server clock', () => {
  vi.useFakeTimers({ now: 10_000 })
  expect(ServerTime.now()).toBe(10_000)
  ServerTime.setServerTime(4000)
  vi.setSystemTime(11_000)
  expect(ServerTime.now()).toBe(5000)
  expect(ServerTime.getTimeShift()).toBe(-6000)
})

// 20 hours ahead count as 4 behind, and 4 + 3 gives 7. In the last case 10 + 3 = 13 passes 12 and
// wraps to -11.
it.each([
  { shiftHours: -3, phoneOffset: 0, hours: 3 },
  { shiftHours: 20, phoneOffset: -180, hours: 7 },
  { shiftHours: 0, phoneOffset: -180, hours: 3 },
  { shiftHours: 0, phoneOffset: 0, hours: 0 },
  { shiftHours: 0.02, phoneOffset: -330, hours: 5.5 },
  { shiftHours: -10, phoneOffset: -180, hours: -11 },
])(
  'a clock $shiftHours h off at the offset $phoneOffset min means UTC+$hours',
  ({ shiftHours, phoneOffset, hours }) => {
    expect(computeTimezoneOffsetHours(shiftHours * 3_600_000, phoneOffset)).toBe(hours)
  },
)

// 1.26 becomes 1.3 first, which is 2.6 steps and so 3.
it.each([
  [1.26, 0.5, 1.5],
  [1.24, 0.5, 1],
  [-1.25, 0.5, -1],
  [345, 30, 360],
])('rounds %d by %d to %d', (value, step, rounded) => {
  expect(roundToDivisible(value, step)).toBe(rounded)
})
