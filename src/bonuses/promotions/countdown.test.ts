/*
 * Checks which cells a countdown shows for a given time left, and how the mounted component ticks,
 * reports its end and reads the clock.
 */
import { ServerTime } from '@/core/utils/date'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { countdownCells } from './countdownCells'
import PromotionCountdown from './PromotionCountdown.vue'

const day = 86_400

// A whole day hides the minutes, because hours and seconds are both 0; one second more brings them
// back.
it.each([
  { seconds: -5, shown: '' },
  { seconds: 0, shown: '' },
  { seconds: 59, shown: '59 SECONDS' },
  { seconds: 3600, shown: '1 HOURS, 0 MINUTES, 0 SECONDS' },
  { seconds: day, shown: '1 DAYS, 0 HOURS, 0 SECONDS' },
  { seconds: day + 1, shown: '1 DAYS, 0 HOURS, 0 MINUTES, 1 SECONDS' },
])('$seconds seconds before the end: "$shown"', ({ seconds, shown }) => {
  const now = 1_000_000
  const cells = countdownCells(now + seconds * 1000, now)
  expect(cells.map(({ count, unit }) => `${count} ${unit}`).join(', ')).toBe(shown)
})

it.each([
  { isCashback: false, reports: 1 },
  { isCashback: true, reports: 3 },
])(
  'reports its end $reports times in three seconds, and starts anew for a new time',
  async ({ isCashback, reports }) => {
    vi.useFakeTimers()
    // The time is already up when it mounts, so the reports start without a wait.
    const countdown = mount(PromotionCountdown, { props: { timestamp: Date.now(), isCashback } })
    await vi.advanceTimersByTimeAsync(3000)
    expect(countdown.emitted('send')).toHaveLength(reports)
    expect(countdown.text()).toBe('')

    // 10 seconds less the 2 that pass leave 8, in the only cell shown.
    await countdown.setProps({ timestamp: Date.now() + 10_000 })
    await vi.advanceTimersByTimeAsync(2000)
    expect(countdown.get('.promotion-countdown__counters-item-value').text()).toBe('8')
  },
)

it("follows the server's clock", () => {
  const hour = 3_600_000
  ServerTime.setServerTime(Date.now() + hour)
  // By the server's clock 59.5 seconds are left, which is one cell; by the device's there would be
  // over an hour and three cells.
  const countdown = mount(PromotionCountdown, { props: { timestamp: Date.now() + hour + 59_500 } })
  expect(countdown.findAll('.promotion-countdown__counters-item-value')).toHaveLength(1)
})
