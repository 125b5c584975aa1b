import { ApiServiceUnavailableError } from '@/api/client'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { onScopeDispose, shallowReadonly, shallowRef, type Ref } from 'vue'
import type { SportEventsResponse } from '../wire/types'

/** How long an answer may be overdue before the prices of the last one are locked. */
const grace = 10_000
/** When a load has failed, or its answer is overdue by this. Shorter than that, so that one lost refresh locks nothing. */
const nextTryAfter = 5_000

export interface PriceExpiryOptions {
  updateInterval: Readonly<Ref<number>>
  /** Loads the prices anew, but only while they are on the screen. It must not wait for a load that gets no answer. */
  refresh: () => unknown
  onExpire?: (() => void) | undefined
}

/** The same events, with every price locked. */
export function withLockedPrices(response: SportEventsResponse): SportEventsResponse {
  return Object.freeze({ ...response, events: response.events.map((event) => ({ ...event, open: false })) })
}

/**
 * Says when the prices that a store holds can no longer be trusted: the next answer is overdue (also because the page
 * was hidden), or the application was in the background. They are good again with the first answer that was asked for
 * afterwards. A load that fails, or gets no answer, changes nothing but that the next one follows soon.
 */
export function usePriceExpiry({ updateInterval, refresh, onExpire }: PriceExpiryOptions) {
  const isExpired = shallowRef(false)
  const hasFailed = shallowRef(false)
  let timesExpired = 0
  let deadline = 0
  let nextTry = 0

  function lock(): void {
    Timer.clearTimeout(deadline)
    isExpired.value = true
    onExpire?.()
  }

  /** What is under way now was asked for too early to open the prices again. */
  function expire(): void {
    timesExpired += 1
    lock()
  }

  function tryAgainSoon(dueIn = 0): void {
    Timer.clearTimeout(nextTry)
    nextTry = Timer.setTimeout(refresh, dueIn + nextTryAfter)
  }

  /** `load` asks for the prices and keeps them. It says false of an answer that it has dropped, which changes nothing. */
  async function renewPrices(load: () => Promise<void | false>): Promise<void> {
    const expiredBefore = timesExpired
    try {
      if ((await load()) === false) return
    } catch (error) {
      hasFailed.value = true
      tryAgainSoon()
      // The site is not unavailable because one match is: the page keeps what it has, or offers to try again.
      if (error instanceof ApiServiceUnavailableError) error.silent = true
      throw error
    }
    hasFailed.value = false
    // An outdated answer says nothing against the loads begun since: where loads overlap, none would ever count again.
    if (timesExpired !== expiredBefore) {
      lock()
      return tryAgainSoon()
    }
    isExpired.value = false
    tryAgainSoon(updateInterval.value)
    Timer.clearTimeout(deadline)
    deadline = Timer.setTimeout(expire, updateInterval.value + grace)
  }

  // Timers stand still in the background, so the deadline says nothing on return.
  useEventsBus().on(AppBusEvent.SYNC_STORE_STATE, expire)
  onScopeDispose(() => {
    Timer.clearTimeout(deadline)
    Timer.clearTimeout(nextTry)
  })

  return { isExpired: shallowReadonly(isExpired), hasFailed: shallowReadonly(hasFailed), renewPrices }
}
