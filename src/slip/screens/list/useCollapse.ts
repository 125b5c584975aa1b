import { BusEvent, useEventsBus } from '@/core/bus'
import { useTimeout } from '@/core/utils/dom'
import { onBeforeUnmount, shallowReadonly, shallowRef, type Ref } from 'vue'
import { useAnimationEnd } from '../useAnimationEnd'

const COLLAPSE_TIME = 200
const TIME_TO_GO = 1000

/** Folds a card away before its removal is reported. */
export function useCollapse(card: Readonly<Ref<HTMLElement | null>>, onCollapsed: () => void) {
  /** The height in pixels that the card had; none while it stands. */
  const collapsesFrom = shallowRef<number>()

  // The slip refuses a removal while it places a bet, and a selection that is part of the bet must be seen.
  const comeback = useTimeout(() => (collapsesFrom.value = undefined))
  const { expectEnd, end } = useAnimationEnd(COLLAPSE_TIME, () => {
    comeback.start(TIME_TO_GO)
    onCollapsed()
  })
  onBeforeUnmount(end)

  function collapse() {
    if (collapsesFrom.value !== undefined) return
    collapsesFrom.value = card.value?.offsetHeight ?? 0
    expectEnd()
    useEventsBus().emit(BusEvent.SLIP_ENTRY_DELETE_CLICK, {})
  }

  return { collapsesFrom: shallowReadonly(collapsesFrom), collapse, endCollapse: end }
}
