import { AppBusEvent, useEventsBus } from '@/core/bus'
import { onMounted } from 'vue'

export function getViewportDimensions() {
  const { clientWidth, clientHeight } = document.documentElement
  return { width: Math.max(clientWidth, window.innerWidth), height: Math.max(clientHeight, window.innerHeight) }
}

/** Tells the application over the bus how its window changes. The root component lives as long as the page. */
export function useWindowEvents(): void {
  const bus = useEventsBus()

  onMounted(() => {
    let previous = getViewportDimensions()
    window.addEventListener('resize', () => {
      const size = getViewportDimensions()
      const change = { deltaX: previous.width - size.width, deltaY: previous.height - size.height }
      previous = size
      bus.emit(AppBusEvent.WINDOW_RESIZE, change)
    })
    document.addEventListener('visibilitychange', () => {
      bus.emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: document.visibilityState === 'visible' })
    })
  })
}
