/*
 * Checks in three time zones that slots are grouped, and days named, by the local calendar.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { describeDay, groupSlotsByDay } from './meetingSlots'

afterEach(() => vi.unstubAllEnvs())

describe.each(['America/New_York', 'Europe/Moscow', 'Asia/Kamchatka'])('in %s', (zone) => {
  it('lists a slot that spans midnight under the day of its start', () => {
    vi.stubEnv('TZ', zone)
    // Month 2 is March. An hour after 23:30 is 00:30 on 3 March, yet the slot stays under 2 March.
    const startTime = new Date(2026, 2, 2, 23, 30).getTime()
    const days = groupSlotsByDay([{ id: 1, startTime, endTime: startTime + 3_600_000, roomUrl: null }])
    expect([...days]).toMatchObject([['2026-03-02', [{ start: '23:30', end: '00:30' }]]])
  })

  it.each([
    ['2026-02-28', 'TODAY', '28.02'],
    ['2026-03-01', 'TOMORROW', '01.03'],
    ['2026-03-02', 'MONDAY', '02.03'],
  ])('calls %s %s', (day, name, date) => {
    vi.stubEnv('TZ', zone)
    // Now is 23:00 on 28 February, so one day later is 1 March.
    expect(describeDay(day, new Date(2026, 1, 28, 23).getTime())).toEqual({
      key: `DUV2_VERIFICATION_DAY_${name}`,
      date,
    })
  })
})
