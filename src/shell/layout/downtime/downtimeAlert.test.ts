/*
 * Checks the rule for the notice at fixed moments, then the store that applies it over time. The
 * store test runs on a fake clock and changes `downtime` between refreshes, because the stubbed
 * settings read that variable anew at each call. Its steps build on one another: a notice runs
 * out, the next one is closed by the customer, and a third appears.
 */
import type { DowntimeConfig } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { expect, it, vi } from 'vitest'
import { useDowntimeAlertStore } from './downtimeAlert.store'
import { isDowntimeAlertDue } from './isDowntimeAlertDue'

const at = (time: string) => new Date(`2026-05-${time}`).getTime()
const interval = { from: at('02T10:00'), to: at('02T12:00'), shown: false }
const planned: DowntimeConfig = { enabled: true, visibleBeforeHours: 24, interval }

// With a lead of 24 hours the notice begins exactly a day before the start: 01T10:00 plus 24 hours
// is 02T10:00. The end itself still counts, a minute later does not. A lead of null works as 0, so
// the notice waits for the start, while -1 shows it at once.
it.each<{ now: string; change: Partial<DowntimeConfig>; isDue: boolean }>([
  { now: '01T09:59', change: {}, isDue: false },
  { now: '01T10:00', change: {}, isDue: true },
  { now: '02T12:00', change: {}, isDue: true },
  { now: '02T12:01', change: {}, isDue: false },
  { now: '02T09:59', change: { visibleBeforeHours: null }, isDue: false },
  { now: '02T10:00', change: { visibleBeforeHours: null }, isDue: true },
  { now: '01T00:00', change: { visibleBeforeHours: -1 }, isDue: true },
  { now: '02T11:00', change: { enabled: false }, isDue: false },
  { now: '02T11:00', change: { interval: null }, isDue: false },
  { now: '02T11:00', change: { interval: { ...interval, shown: true } }, isDue: false },
])('at $now with $change customers are told: $isDue', ({ now, change, isDue }) => {
  expect(isDowntimeAlertDue({ ...planned, ...change }, at(now))).toBe(isDue)
})

it('ends with the downtime, however far that lies ahead, and stays closed until the next one', async () => {
  vi.useFakeTimers({ now: at('02T11:00') })
  const day = 86_400_000
  // Forty days are more than one `setTimeout` can wait, about 24.8 days, so the store must wait in
  // two stretches. Were the wait not cut, the timer would fire at once.
  let downtime: DowntimeConfig = { ...planned, interval: { ...interval, to: interval.to + 40 * day } }
  const { calls } = stubOperations({
    // Refreshes are too rare to help.
    getSiteConfigSettings: () => ({ downtime, settings: { modulesDefaultUpdateInterval: 100 * day } }),
    setDowntimeShown: () => ({ result: 'OK' }),
  })
  const refresh = () => useSiteConfigStore().updateSiteConfigSettings()
  await refresh()
  const store = useDowntimeAlertStore()

  // From 11:00 to 12:00 and forty days on: this is the very end, where the notice still stands.
  // One millisecond later it is over.
  await vi.advanceTimersByTimeAsync(40 * day + 3_600_000)
  expect(store.isAlertVisible).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(store.isAlertVisible).toBe(false)

  // Its end differs from the last one, and it starts now, so the notice is due at once.
  const soon = { from: Date.now(), to: Date.now() + day, shown: false }
  downtime = { ...planned, interval: soon }
  await refresh()
  expect(store.isAlertVisible).toBe(true)
  await store.setIsShown()
  // The server may say so only later.
  await refresh()
  // The settings still say `shown: false`, so only the end remembered by the store keeps the
  // notice away.
  expect(store.isAlertVisible).toBe(false)
  expect(calls).toContainEqual({ name: 'setDowntimeShown', options: { timestamp: soon.to }, silent: false })

  // The start is the same but the end is a day later. A closed notice is known by its end, so this
  // counts as another downtime.
  downtime = { ...planned, interval: { ...soon, to: soon.to + day } }
  await refresh()
  expect(store.isAlertVisible).toBe(true)
})
