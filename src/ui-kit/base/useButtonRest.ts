import { useTimeout } from '@/core/utils/dom'
import { shallowReadonly, shallowRef } from 'vue'

/** Longer than the pause within a double tap. */
const REST_TIME = 500

/** For what takes no taps for a moment after it has come under the finger by itself or changed its meaning. */
export function useButtonRest() {
  const isResting = shallowRef(false)
  const timer = useTimeout(() => (isResting.value = false))

  function rest() {
    isResting.value = true
    timer.start(REST_TIME)
  }

  return { isResting: shallowReadonly(isResting), rest }
}
