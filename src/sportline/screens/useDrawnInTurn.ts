import { Timer } from '@/core/async'
import { afterFirstScreen } from '@/core/app/stores/root'
import { isPrerendering } from '@/core/env'
import { shallowReadonly, shallowRef, watch } from 'vue'

/**
 * How many entries of a long list are drawn: at once those that fill the screen, then as many more with each task. All
 * together they would make the opening of the page one long task. When the application starts, its first price comes
 * before them.
 */
export function useDrawnInTurn(getLength: () => number, atOnce: number) {
  const drawn = shallowRef(isPrerendering() ? Infinity : atOnce)

  watch(
    [getLength, drawn],
    async ([length, count]) => {
      if (count >= length) return
      await afterFirstScreen()
      Timer.setTimeout(() => (drawn.value = Math.max(drawn.value, count + atOnce)), 0)
    },
    { immediate: true },
  )

  return shallowReadonly(drawn)
}
