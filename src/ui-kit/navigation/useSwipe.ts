import { onScopeDispose, toValue, watch, type MaybeRefOrGetter } from 'vue'

export interface Swipe {
  event: PointerEvent
  /** Pixels from where the pointer was pressed; negative to the left and upwards. */
  deltaX: number
  deltaY: number
}

export interface SwipeOptions {
  /** Pixels along either axis from which on a movement is a swipe and no longer a tap. */
  threshold?: number
  /** Which presses may become a swipe. */
  accepts?: (press: PointerEvent) => boolean
  onStart?: (swipe: Swipe) => void
  onMove?: (swipe: Swipe) => void
  onEnd?: (swipe: Swipe) => void
  /** The browser has taken the finger, to scroll with it. */
  onCancel?: () => void
}

/**
 * Follows one finger, or the mouse, over an element. The element's style `touch-action` says which directions stay
 * with the browser; without it a swipe ends as soon as the browser begins to scroll.
 */
export function useSwipe(
  element: MaybeRefOrGetter<HTMLElement | null | undefined>,
  { threshold = 20, accepts = () => true, onStart, onMove, onEnd, onCancel }: SwipeOptions,
): void {
  let press: PointerEvent | undefined
  let isSwipe = false

  const describe = (event: PointerEvent, { clientX, clientY }: PointerEvent): Swipe => ({
    event,
    deltaX: event.clientX - clientX,
    deltaY: event.clientY - clientY,
  })

  function begin(event: PointerEvent) {
    if (!event.isPrimary || event.button !== 0 || !accepts(event)) return
    press = event
    isSwipe = false
  }

  function move(event: PointerEvent) {
    if (event.pointerId !== press?.pointerId) return
    const swipe = describe(event, press)
    if (isSwipe) return onMove?.(swipe)
    if (Math.max(Math.abs(swipe.deltaX), Math.abs(swipe.deltaY)) < threshold) return
    isSwipe = true
    // Goes on outside the element, and when what lies under the finger is drawn anew.
    ;(event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    onStart?.(swipe)
  }

  function end(event: PointerEvent) {
    if (event.pointerId !== press?.pointerId) return
    const swipe = describe(event, press)
    press = undefined
    if (!isSwipe) return
    swallowClick(event.currentTarget as HTMLElement)
    onEnd?.(swipe)
  }

  function cancel(event: PointerEvent) {
    if (event.pointerId !== press?.pointerId) return
    press = undefined
    if (isSwipe) onCancel?.()
  }

  const listeners = { pointerdown: begin, pointermove: move, pointerup: end, pointercancel: cancel }
  let stopListening = () => {}
  watch(
    () => toValue(element),
    (target) => {
      stopListening()
      press = undefined
      const ending = new AbortController()
      stopListening = () => ending.abort()
      for (const [name, listener] of Object.entries(listeners)) {
        target?.addEventListener(name, listener as EventListener, { signal: ending.signal })
      }
    },
    { immediate: true, flush: 'post' },
  )
  onScopeDispose(() => stopListening())
}

/** The mouse button's release after a swipe makes a click, which would follow the link under the pointer. */
function swallowClick(element: HTMLElement) {
  const swallow = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  element.addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => element.removeEventListener('click', swallow, { capture: true }))
}
