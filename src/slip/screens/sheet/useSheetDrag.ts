import { useSwipe, type Swipe } from '@/ui-kit/navigation/useSwipe'
import { shallowReadonly, shallowRef, watch, type Ref } from 'vue'

/** From this vertical travel on, a gesture is a drag however far it has strayed to the side. */
const SURELY_VERTICAL = 50

interface DragOptions {
  isIgnored: () => boolean
  offsetToHide: () => number
  onDragAway: () => void
}

function isInScrolledContent(target: EventTarget | null, sheet: Element | null): boolean {
  for (let element = target; element instanceof Element && element !== sheet; element = element.parentElement) {
    if (element.scrollTop > 0) return true
  }
  return false
}

/** Lets the sheet follow a finger downwards. Browsers report a pointer's moves once for each frame. */
export function useSheetDrag(
  sheet: Readonly<Ref<HTMLElement | null>>,
  { isIgnored, offsetToHide, onDragAway }: DragOptions,
) {
  const isDragging = shallowRef(false)
  /** Pixels below the sheet's place. After a drag that closes the sheet, the slide-down begins here. */
  const offset = shallowRef(0)

  function returnToRest() {
    isDragging.value = false
    offset.value = 0
  }

  function follow({ deltaX, deltaY }: Swipe) {
    const isSideways = Math.abs(deltaX) > Math.abs(deltaY) && Math.abs(deltaY) < SURELY_VERTICAL
    if (isSideways || isIgnored()) returnToRest()
    else if (isDragging.value) offset.value = Math.max(deltaY, 0)
  }

  useSwipe(sheet, {
    onStart(swipe) {
      isDragging.value = true
      follow(swipe)
    },
    onMove: follow,
    onEnd({ deltaY }) {
      if (isIgnored() || deltaY < offsetToHide()) return returnToRest()
      isDragging.value = false
      onDragAway()
    },
    onCancel: returnToRest,
  })
  watch(isIgnored, (isIgnored) => isIgnored && isDragging.value && returnToRest())

  // The browser takes every finger in a scrolling area for itself, even one that pulls down where there is nothing
  // left to scroll. Refusing such a touch from its first move on keeps it for the sheet.
  let touchedAt: Touch | undefined
  let isPulling: boolean | undefined

  function onTouchStart({ touches }: TouchEvent) {
    touchedAt = touches[0]
    isPulling = undefined
  }

  function onTouchMove(event: TouchEvent) {
    const touch = event.touches[0]
    if (!touch || !touchedAt) return
    isPulling ??=
      touch.clientY - touchedAt.clientY > Math.abs(touch.clientX - touchedAt.clientX) &&
      !isInScrolledContent(event.target, sheet.value)
    if (isPulling && event.cancelable) event.preventDefault()
  }

  return {
    isDragging: shallowReadonly(isDragging),
    offset: shallowReadonly(offset),
    returnToRest,
    onTouchStart,
    onTouchMove,
  }
}
