/*
 * Tests when prices are locked and opened again, and how soon the next load follows. The tests
 * answer each load by hand, so that loads can overlap in a chosen order. Each test starts with
 * open prices, as one load has already been answered.
 */
import { onPage } from '@/core/app/testing/onPage'
import { Deferred } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { usePriceExpiry } from './usePriceExpiry'

let expiry: ReturnType<typeof usePriceExpiry>

const refresh = vi.fn()
const resume = () => useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })

/** Starts a load, and gives the function that answers it. */
function ask(): () => Promise<void> {
  const answer = new Deferred<void>()
  const done = expiry.renewPrices(() => answer.promise)
  return () => {
    answer.resolve()
    return done
  }
}

beforeEach(async () => {
  vi.useFakeTimers()
  refresh.mockClear()
  useEventsBus().initialize()
  expiry = onPage(() => usePriceExpiry({ updateInterval: shallowRef(5000), refresh })).used
  // From this answer the deadline is 5,000 + 10,000 = 15,000 ms away, and the next try 5,000 +
  // 5,000 = 10,000 ms.
  await ask()()
})

it.each([
  { cause: 'a return to the foreground', happen: resume },
  { cause: 'an overdue answer', happen: () => vi.advanceTimersByTime(15_000) },
])('locks after $cause, until an answer comes that was asked for afterwards', async ({ happen }) => {
  const answerEarlier = ask()
  expect(expiry.isExpired.value).toBe(false)
  happen()
  const answerLater = ask()

  await answerEarlier()
  expect(expiry.isExpired.value).toBe(true)
  await answerLater()
  expect(expiry.isExpired.value).toBe(false)
})

it('locks again when a store keeps an answer from before the return', async () => {
  const answerEarlier = ask()
  resume()
  // This answer opens the prices. The earlier one then arrives with an older count of expiries and
  // locks them again.
  await ask()()
  await answerEarlier()
  expect(expiry.isExpired.value).toBe(true)
})

// A second failure replaces the timer of the first, so one refresh follows. A success moves the
// next try to 10,000 ms, beyond the 5 s that are watched.
it.each([
  { loads: 'one load fails', fail: 1, asked: 1 },
  { loads: 'two loads fail together', fail: 2, asked: 1 },
  { loads: 'a load succeeds after the failure', fail: 1, succeed: true, asked: 0 },
])('asks again $asked times within 5 s when $loads', async ({ fail, succeed, asked }) => {
  const failure = new Error('No answer')
  for (let load = 0; load < fail; load += 1) {
    await expect(expiry.renewPrices(() => Promise.reject(failure))).rejects.toBe(failure)
  }
  expect(expiry.isExpired.value).toBe(false)
  if (succeed) await ask()()
  vi.advanceTimersByTime(5_000)
  expect(refresh).toHaveBeenCalledTimes(asked)
})

it('asks again soon when the only answer was asked for before the return', async () => {
  const answer = ask()
  resume()
  // The outdated answer sets the next try to 5,000 ms from now, without adding the update
  // interval.
  await answer()
  vi.advanceTimersByTime(5_000)
  expect(refresh).toHaveBeenCalledOnce()
})
