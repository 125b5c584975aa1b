import { Timer } from '@/core/async'
import { useSwipe, type Swipe } from '@/ui-kit/gestures/useSwipe'
import { onScopeDispose, readonly, shallowRef, type Ref } from 'vue'

interface DragOptions {
  /** Pixels to the left from which on a release closes. */
  offsetToHide: () => number
  isMovable: () => boolean
  onClose: () => void
}

/** Scrolling goes on for a moment after the finger has left. */
const scrollRest = 300

/** How far the panel follows: not to the right, and not a finger that rather goes up or down. */
function getPanelOffset({ deltaX, deltaY }: Pick<Swipe, 'deltaX' | 'deltaY'>): number {
  const isMostlyVertical = Math.abs(deltaY) > Math.abs(deltaX) && Math.abs(deltaX) < 50
  return isMostlyVertical ? 0 : Math.min(deltaX, 0)
}

/** Lets the panel follow a finger to the left and closes it when it has gone far enough. */
export function useDragToClose(
  layer: Readonly<Ref<HTMLElement | null>>,
  { offsetToHide, isMovable, onClose }: DragOptions,
) {
  /** Pixels from the panel's place, never above 0. */
  const offset = shallowRef(0)
  const isDragging = shallowRef(false)
  let scrollTimer = 0

  function rest() {
    isDragging.value = false
    offset.value = 0
  }

  function stopDrag() {
    if (isDragging.value) rest()
  }

  function follow(swipe: Swipe) {
    if (isDragging.value) offset.value = getPanelOffset(swipe)
  }

  useSwipe(layer, {
    // A finger may start anywhere; the mouse only beside the panel, whose texts it can select.
    accepts: ({ pointerType, target }) => pointerType !== 'mouse' || target === layer.value,
    onStart(swipe) {
      isDragging.value = isMovable() && scrollTimer === 0
      follow(swipe)
    },
    onMove: follow,
    onEnd(swipe) {
      if (!isDragging.value) return
      follow(swipe)
      if (-offset.value < offsetToHide()) return rest()
      // The panel leaves from where the finger let go.
      isDragging.value = false
      onClose()
    },
    onCancel: stopDrag,
  })

  function handleInnerScroll() {
    stopDrag()
    Timer.clearTimeout(scrollTimer)
    scrollTimer = Timer.setTimeout(() => (scrollTimer = 0), scrollRest)
  }
  onScopeDispose(() => Timer.clearTimeout(scrollTimer))

  return { offset: readonly(offset), isDragging: readonly(isDragging), rest, handleInnerScroll }
}
