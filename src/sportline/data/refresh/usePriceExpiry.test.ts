import { onPage } from '@/core/app/testing/onPage'
import { Deferred, noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { usePriceExpiry } from './usePriceExpiry'

let expiry: ReturnType<typeof usePriceExpiry>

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
  useEventsBus().initialize()
  expiry = onPage(() => usePriceExpiry(shallowRef(5000), noop)).used
  await ask()()
})

it.each([
  { cause: 'a return to the foreground', happen: resume },
  { cause: 'a lost connection', happen: () => window.dispatchEvent(new Event('offline')) },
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
  await ask()()
  await answerEarlier()
  expect(expiry.isExpired.value).toBe(true)
})
