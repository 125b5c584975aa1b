import { useTimeout } from '@/core/utils/dom'
import { shallowReadonly, shallowRef } from 'vue'

/** Longer than the pause within a double tap. */
const REST_TIME = 500

/**
 * For a button that moves money or points and comes with the page or panel it stands on: whoever taps again because
 * nothing seems to happen takes longer than for a double tap.
 */
export const MONEY_REST_TIME = 1000

/** For what takes no taps for a moment after it has come under the finger by itself or changed its meaning. */
export function useButtonRest(time = REST_TIME) {
  const isResting = shallowRef(false)
  const timer = useTimeout(() => (isResting.value = false))

  function rest() {
    isResting.value = true
    timer.start(time)
  }

  return { isResting: shallowReadonly(isResting), rest }
}
