import { Timer } from '@/core/async'
import { SportEventStatus, type SportElement } from '@/sportline/data'
import { shallowReadonly, shallowRef, watch, type Ref } from 'vue'

/** Drawing so many rows anew takes a slow phone longer than a finger should wait. */
const longList = 10

const hasOpenEvent = ({ regions }: SportElement): boolean =>
  regions.some(({ leagues }) =>
    leagues.some(({ sportEvents }) =>
      sportEvents.some(({ sportEvent }) => sportEvent.status === SportEventStatus.Open),
    ),
  )

/**
 * Follows a sport's element; that of a long list one task later. An answer changes all sports at once, and a tap would
 * otherwise wait until the last of them is redrawn. A list whose prices have all been locked never waits: until it is
 * shown, the customer could tap a price that is gone.
 */
export function useOwnTurn(getElement: () => SportElement): Readonly<Ref<SportElement>> {
  const shown = shallowRef(getElement())

  watch(getElement, (element, before, onCleanup) => {
    const show = () => void (shown.value = element)
    if (element.key !== before.key || element.counters.total <= longList || !hasOpenEvent(element)) return show()
    const timeout = Timer.setTimeout(show, 0)
    onCleanup(() => Timer.clearTimeout(timeout))
  })

  return shallowReadonly(shown)
}
