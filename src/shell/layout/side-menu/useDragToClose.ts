import { useTimeout } from '@/core/utils/dom'
import { useSwipe, type Swipe } from '@/ui-kit/navigation/useSwipe'
import { readonly, shallowRef, type Ref } from 'vue'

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
  const rightOffset = shallowRef(0)
  const isDragging = shallowRef(false)
  let isScrolling = false
  const scrollEnd = useTimeout(() => (isScrolling = false))

  function handleReturn() {
    isDragging.value = false
    rightOffset.value = 0
  }

  function stopDrag() {
    if (isDragging.value) handleReturn()
  }

  function handleDragStart(swipe: Swipe) {
    isDragging.value = isMovable() && !isScrolling
    handleDrag(swipe)
  }

  function handleDrag(swipe: Swipe) {
    if (isDragging.value) rightOffset.value = getPanelOffset(swipe)
  }

  function handleDragEnd(swipe: Swipe) {
    if (!isDragging.value) return
    handleDrag(swipe)
    if (-rightOffset.value < offsetToHide()) return handleReturn()
    // The panel leaves from where the finger let go.
    isDragging.value = false
    onClose()
  }

  useSwipe(layer, {
    // A finger may start anywhere; the mouse only beside the panel, whose texts it can select.
    accepts: ({ pointerType, target }) => pointerType !== 'mouse' || target === layer.value,
    onStart: handleDragStart,
    onMove: handleDrag,
    onEnd: handleDragEnd,
    onCancel: stopDrag,
  })

  function handleInnerScroll() {
    stopDrag()
    isScrolling = true
    scrollEnd.start(scrollRest)
  }

  return { rightOffset: readonly(rightOffset), isDragging: readonly(isDragging), handleReturn, handleInnerScroll }
}
