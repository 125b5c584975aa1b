import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { onScopeDispose, shallowReadonly, shallowRef, type Ref } from 'vue'
import type { SportEventsResponse } from '../wire/types'

/** How long an answer may be overdue before the prices of the last one are locked. */
const grace = 10_000

/** The same events, with every price locked. */
export function withLockedPrices(response: SportEventsResponse): SportEventsResponse {
  return Object.freeze({ ...response, events: response.events.map((event) => ({ ...event, open: false })) })
}

/**
 * Says when the prices that a store holds can no longer be trusted: a load has failed, the next answer is overdue (also
 * because the page was hidden), or the application was in the background. They are good again with the first answer
 * that was asked for afterwards.
 */
export function usePriceExpiry(updateInterval: Readonly<Ref<number>>, onExpire: () => void) {
  const isExpired = shallowRef(false)
  const hasFailed = shallowRef(false)
  let timesExpired = 0
  let deadline = 0

  function lock(): void {
    Timer.clearTimeout(deadline)
    isExpired.value = true
    onExpire()
  }

  /** What is under way now was asked for too early to open the prices again. */
  function expire(): void {
    timesExpired += 1
    lock()
  }

  /** `load` asks for the prices and keeps them. It says false of an answer that it has dropped, which changes nothing. */
  async function renewPrices(load: () => Promise<void | false>): Promise<void> {
    const expiredBefore = timesExpired
    try {
      if ((await load()) === false) return
    } catch (error) {
      hasFailed.value = true
      expire()
      throw error
    }
    hasFailed.value = false
    // An outdated answer says nothing against the loads begun since: where loads overlap, none would ever count again.
    if (timesExpired !== expiredBefore) return lock()
    isExpired.value = false
    Timer.clearTimeout(deadline)
    deadline = Timer.setTimeout(expire, updateInterval.value + grace)
  }

  // Timers stand still in the background, so the deadline says nothing on return.
  useEventsBus().on(AppBusEvent.SYNC_STORE_STATE, expire)
  window.addEventListener('offline', expire)
  onScopeDispose(() => {
    Timer.clearTimeout(deadline)
    window.removeEventListener('offline', expire)
  })

  return { isExpired: shallowReadonly(isExpired), hasFailed: shallowReadonly(hasFailed), renewPrices }
}
