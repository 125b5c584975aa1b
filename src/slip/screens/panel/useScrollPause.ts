import { useTimeout } from '@/core/utils/dom'
import { onBeforeUnmount, shallowReadonly, shallowRef } from 'vue'
import { useSlipStore } from '../../slip.store'

const SCROLL_ENDS_AFTER = 300

/** Holds the slip's background refresh back while its content scrolls, so that no row changes under the finger. */
export function useScrollPause() {
  const slip = useSlipStore()
  const isCurrentlyScrolling = shallowRef(false)

  function setScrolling(isScrolling: boolean) {
    if (isScrolling === isCurrentlyScrolling.value) return
    isCurrentlyScrolling.value = isScrolling
    slip.setUpdateLockStatus(isScrolling)
  }

  const scrollEnd = useTimeout(() => setScrolling(false))
  onBeforeUnmount(() => setScrolling(false))

  function onScroll() {
    setScrolling(true)
    scrollEnd.start(SCROLL_ENDS_AFTER)
  }

  return { isCurrentlyScrolling: shallowReadonly(isCurrentlyScrolling), onScroll }
}
