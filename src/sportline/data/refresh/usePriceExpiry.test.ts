import { Deferred, noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, shallowRef, type EffectScope } from 'vue'
import { usePriceExpiry } from './usePriceExpiry'

let scope: EffectScope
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
  scope = effectScope()
  scope.run(() => (expiry = usePriceExpiry(shallowRef(5000), noop)))
  await ask()()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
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
