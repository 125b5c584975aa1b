/*
 * Runs the countdown on a fake clock and checks two things side by side: the seconds reported to
 * the owner and the end kept in local storage. A new timer and an empty `reports` are set up
 * before each test, while the storage key is the same throughout. Time moves only when a test
 * advances it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { localStorageManager } from '@/core/storage'
import { Deferred } from '@/core/async'
import { PersistentCountdownTimer } from '.'

const key = 'smsTimeOut'
const now = 1_700_000_000_000
let reports: number[]
let timer: PersistentCountdownTimer

beforeEach(() => {
  // `Date.now()` is faked along with the timeouts, so the stored end can be foretold to the
  // millisecond.
  vi.useFakeTimers({ now })
  reports = []
  timer = new PersistentCountdownTimer((seconds) => reports.push(seconds), key)
})

it('counts down to 0 and stops there', async () => {
  await timer.run(2)
  expect(localStorageManager.getItem(key)).toBe(String(now + 2000))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(reports).toEqual([2, 1, 0])
  expect(vi.getTimerCount()).toBe(0)
  expect(timer.getCurrentTimeFromLocalStorage()).toBe(0)
})

it('can be made shorter but not longer', async () => {
  await timer.run(10)
  await timer.run(30)
  expect(reports).toEqual([10])
  await timer.run(5)
  // The 0 comes from stopping the old run, before the new one reports its 5.
  expect(reports).toEqual([10, 0, 5])
  await timer.run(0)
  // Two zeros: one for the stopped run, one for the new run of no length, which also removes the
  // stored end.
  expect(reports).toEqual([10, 0, 5, 0, 0])
  expect(localStorageManager.getItem(key)).toBeNull()
})

it('goes on by the clock while it is paused', async () => {
  await timer.run(10)
  await timer.pause()
  expect(reports).toEqual([10, 0])
  await vi.advanceTimersByTimeAsync(2500)
  // 7.5 seconds are left of the 10, and part of a second does not count.
  expect(timer.getCurrentTimeFromLocalStorage()).toBe(7)
  expect(reports).toEqual([10, 0])
  timer.clear()
  expect(timer.getCurrentTimeFromLocalStorage()).toBe(0)
})

it.each([
  { end: String(now + 90_500), left: 90 },
  { end: String(now - 1), left: 0 },
  { end: 'soon', left: 0 },
])('finds $left seconds left until $end', ({ end, left }) => {
  localStorageManager.setItem(key, end)
  expect(timer.getCurrentTimeFromLocalStorage()).toBe(left)
})

it('stays stopped when it is cleared while a report is on its way', async () => {
  const reported = new Deferred<void>()
  timer = new PersistentCountdownTimer((seconds) => {
    reports.push(seconds)
    return reported.promise
  }, key)
  const run = timer.run(10)
  // `run` first waits for `stop`, so the 10 is reported only after pending promises have had their
  // turn.
  await vi.advanceTimersByTimeAsync(0)
  timer.clear()
  reported.resolve()
  await run
  await vi.advanceTimersByTimeAsync(5000)
  expect(reports).toEqual([10, 0])
  expect(localStorageManager.getItem(key)).toBeNull()
})

it('can be started anew after a report has failed', async () => {
  const report = vi.fn().mockRejectedValueOnce(new Error('no store'))
  timer = new PersistentCountdownTimer(report, key)
  await expect(timer.run(5)).rejects.toThrow('no store')
  // 30 is more than the failed 5, so it would be ignored if the failure had left those seconds
  // standing.
  await timer.run(30)
  expect(report).toHaveBeenLastCalledWith(30)
})
