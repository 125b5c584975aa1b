/*
 * Tests the season's progress bar and the countdown label under a fake clock. `mountSeason` places
 * start and end relative to that clock, so the expected percentages do not depend on the real
 * date.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import LeagueProgressBar from './LeagueProgressBar.vue'
import { useTimeLeftValues } from './useTimeLeftValues'

const minute = 60_000
const day = 1440 * minute

// The clock is faked before mounting, so the component's timers and `Date.now()` both follow it.
beforeEach(() => {
  stubOperations({})
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

/**
 * `start` and `end` are offsets from now in milliseconds; a negative one lies in the past.
 */
function mountSeason(start: number, end: number) {
  const leagueData = { currentSeasonStart: Date.now() + start, currentSeasonEnd: Date.now() + end }
  const { page, isShown } = mountOnPage(() => h(LeagueProgressBar, { leagueData }), { isBare: true })
  return { isShown, label: () => page.get('.league-progress__label').text() }
}

// The first season has run 379 of 1000 days, and 37.9 per cent is cut to 37, not rounded up.
it.each([
  { start: -379 * day, end: 621 * day, label: '37%' },
  { start: -2 * day, end: -day, label: 'LEAGUE_IS_OVER' },
  { start: day, end: 2 * day, label: 'LEAGUE_WILL_COME_IN' },
])('labels a season $label', ({ start, end, label }) => {
  expect(mountSeason(start, end).label()).toBe(label)
})

// The season lasts 100 minutes, so each minute is one per cent.
it('moves on every minute, and catches up as soon as its page returns', async () => {
  const { label, isShown } = mountSeason(0, 100 * minute)
  await vi.advanceTimersByTimeAsync(minute)
  expect(label()).toBe('1%')

  isShown.value = false
  await nextTick()
  // Moves the clock without firing timers. The jump to 50 per cent, after 1 + 49 minutes,
  // therefore has to come from the page's return and not from a tick.
  vi.setSystemTime(Date.now() + 49 * minute)
  isShown.value = true
  await nextTick()
  await nextTick()
  expect(label()).toBe('50%')
})

// 220 minutes are 3 hours and 40 minutes. Days stop at 99, parts that are zero are left out, and
// less than a full minute gives an empty label.
it.each([
  { left: 2 * day + 220 * minute, label: '2 DAYS_EXTRA_SHORT. 3 HOURS_EXTRA_SHORT. 40 MINUTES_EXTRA_SHORT.' },
  { left: 150 * day, label: '99 DAYS_EXTRA_SHORT.' },
  { left: minute - 1, label: '' },
])('counts down "$label"', ({ left, label }) => {
  // The composable is called while rendering, so the component's text is the label itself; the two
  // moments lie `left` apart.
  const Countdown = () => useTimeLeftValues(shallowRef(day), shallowRef(day + left)).label.value
  expect(mountOnPage(() => h(Countdown), { isBare: true }).page.text()).toBe(label)
})
