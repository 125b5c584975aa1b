import { Timer } from '@/core/async'
import { eventsPerTask, type SportElement } from '@/sportline/data'
import { shallowReadonly, shallowRef, watch, type Ref } from 'vue'

/**
 * Follows a sport's element; that of a long list one task later. An answer changes all sports at once, and a tap would
 * otherwise wait until the last of them is redrawn.
 */
export function useOwnTurn(getElement: () => SportElement): Readonly<Ref<SportElement>> {
  const shown = shallowRef(getElement())

  watch(getElement, (element, before, onCleanup) => {
    const show = () => void (shown.value = element)
    if (element.key !== before.key || element.counters.total <= eventsPerTask) return show()
    const timeout = Timer.setTimeout(show, 0)
    onCleanup(() => Timer.clearTimeout(timeout))
  })

  return shallowReadonly(shown)
}
