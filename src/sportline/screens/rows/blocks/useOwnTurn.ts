import { Timer } from '@/core/async'
import type { SportElement } from '@/sportline/data'
import { shallowReadonly, shallowRef, watch, type Ref } from 'vue'

/** Drawing so many rows anew takes a slow phone longer than a finger should wait. */
const longList = 10

/**
 * Follows a sport's element; that of a long list one task later. An answer changes all sports at once, and a tap would
 * otherwise wait until the last of them is redrawn.
 */
export function useOwnTurn(getElement: () => SportElement): Readonly<Ref<SportElement>> {
  const shown = shallowRef(getElement())

  watch(getElement, (element, before, onCleanup) => {
    const show = () => void (shown.value = element)
    if (element.key !== before.key || element.counters.total <= longList) return show()
    const timeout = Timer.setTimeout(show, 0)
    onCleanup(() => Timer.clearTimeout(timeout))
  })

  return shallowReadonly(shown)
}
