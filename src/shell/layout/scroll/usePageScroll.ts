import { AppBusEvent, useEventBusSubscription, useEventsBus } from '@/core/bus'
import { onBeforeUnmount, onMounted } from 'vue'

const scrollTo = (top: number, smooth = false) =>
  window.scrollTo({ left: 0, top, behavior: smooth ? 'smooth' : 'auto' })

/** Back to where the page was left; a new page opens at its top. */
export function restoreScroll(): void {
  scrollTo((window.history.state as { scrollTop?: number } | null)?.scrollTop ?? 0)
}

/** The window is the page's scroll container. Others move it over the bus, and hear there how it moves. */
export function usePageScroll(): void {
  const bus = useEventsBus()

  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SCROLL_TOP, ({ smooth }) => scrollTo(0, smooth))
  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SET_SCROLL, ({ scrollTop, smooth }) => scrollTo(scrollTop, smooth))
  useEventBusSubscription(AppBusEvent.SCROLL_TO_ELEMENT_ID, ({ id, inModal, smooth }) => {
    const element = inModal ? null : document.getElementById(id)
    if (element) scrollTo(element.getBoundingClientRect().top + window.scrollY, smooth)
  })

  const report = () => {
    const { scrollTop, offsetHeight, scrollHeight } = document.documentElement
    bus.emit(AppBusEvent.LAYOUT_CONTENT_SCROLL, { scrollTop, offsetHeight, scrollHeight })
  }
  onMounted(() => window.addEventListener('scroll', report, { passive: true }))
  onBeforeUnmount(() => window.removeEventListener('scroll', report))
}
