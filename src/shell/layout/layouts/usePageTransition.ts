import { forgetPlace, leavePlace, restoreScroll } from '@/shell/layout/scroll/placeOfPage'
import { computed, shallowRef, watch } from 'vue'
import type { RouteLocationNormalizedLoaded } from 'vue-router'

const overlays: readonly unknown[] = ['overlay-in', 'overlay-out']

/**
 * How one page gives way to the next, and where on the page that leaves the customer. A page may come in over another
 * one, whose frame then stays until the newcomer covers it.
 */
export function usePageTransition(route: Pick<RouteLocationNormalizedLoaded, 'meta'>) {
  const isOverlayMoving = shallowRef(false)
  /** Without a name the change is immediate. */
  const name = computed(() => route.meta['transition'] as string | undefined)

  // Each navigation brings an object of its own. The new page must stand in the document before it can be scrolled.
  watch(
    () => route.meta,
    (meta, previous) => {
      forgetPlace()
      if (meta['doSaveScrollPosition']) leavePlace()
      const { transition } = meta
      if (overlays.includes(transition) && previous && previous['transition'] !== transition) {
        isOverlayMoving.value = true
      } else restoreScroll()
    },
    { immediate: true, flush: 'post' },
  )

  /** A page that moves in has its height late; one without a movement has been placed already. */
  const settle = () => {
    if (name.value) restoreScroll()
  }
  const hooks = {
    onBeforeEnter() {
      if (name.value === 'overlay-in') isOverlayMoving.value = true
    },
    onAfterEnter() {
      if (name.value === 'overlay-in') isOverlayMoving.value = false
      settle()
    },
    onAfterLeave() {
      if (name.value === 'overlay-out') isOverlayMoving.value = false
      settle()
    },
  }
  return { isOverlayMoving, name, hooks }
}
