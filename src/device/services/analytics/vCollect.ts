import { JsonUtils, requestIdleCallbackSafe, Timer } from '@/core/async'
import { logger } from '@/core/logging'
import type { ObjectDirective } from 'vue'
import { MetrikaGoal } from './names'
import { useAnalytics } from './useAnalytics'

type ClickRecord = Readonly<Record<string, unknown>>

/** Of a burst, the first tap reports at once, and all others together at the end of this time. */
const burst = 150
const listeners = new WeakMap<Element, () => void>()

function throttle(report: () => void): () => void {
  let isBurst = false
  let hasMore = false
  return () => {
    hasMore = isBurst
    if (isBurst) return
    isBurst = true
    report()
    Timer.setTimeout(() => {
      isBurst = false
      if (hasMore) report()
    }, burst)
  }
}

/** A component that draws nothing leaves a comment in its place. */
const isDrawn = (element: Node): element is HTMLElement => element instanceof Element

/** Reports taps on the element: `v-collect="{ menu: 'deposit' }"`, with `.throttle` for what is tapped in bursts. */
export const vCollect: ObjectDirective<HTMLElement, ClickRecord, 'throttle'> = {
  beforeMount(element, { value, modifiers }) {
    if (!isDrawn(element)) return
    const payload = { clickCounter: { ...value } }
    element.dataset['collectKey'] = JsonUtils.stringify({ goal: MetrikaGoal.CLICK_MAP, payload })

    // The tap itself must not wait for the trackers.
    const report = () => void requestIdleCallbackSafe(() => useAnalytics().push(MetrikaGoal.CLICK_MAP, payload))
    const listener = modifiers.throttle ? throttle(report) : report
    listeners.set(element, listener)
    element.addEventListener('click', listener)
  },
  unmounted(element) {
    if (!isDrawn(element)) {
      logger.warn('[collectClickDirective:unbind] HTMLElement should be exist.')
      return
    }
    const listener = listeners.get(element)
    if (listener) element.removeEventListener('click', listener)
    listeners.delete(element)
  },
}
