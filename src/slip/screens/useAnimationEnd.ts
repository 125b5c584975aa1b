import { useTimeout } from '@/core/utils/dom'

const GRACE = 100

/**
 * Calls back once for each animation that was announced with `expectEnd`. A page in the background sends no
 * "animationend", so a timer stands in for it.
 */
export function useAnimationEnd(duration: number, onEnd: () => void) {
  let isExpected = false
  const fallback = useTimeout(end)

  function expectEnd() {
    isExpected = true
    fallback.start(duration + GRACE)
  }

  /** For the element's own "animationend", and for ending ahead of time. */
  function end() {
    if (!isExpected) return
    isExpected = false
    fallback.stop()
    onEnd()
  }

  return { expectEnd, end }
}
