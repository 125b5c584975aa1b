import { AppBusEvent, useEventBusSubscription, useEventsBus } from '@/core/bus'
import { useRootStore } from '@/core/app/stores/root'
import { getScrollBehavior } from '@/core/utils/dom'
import { nextTick, onMounted, watch } from 'vue'
import { leavePlace } from './placeOfPage'
import { createScrollLocks } from './scrollLocks'

/**
 * The window is the scroll container of all pages. Others move and lock it over the bus, and hear there how it moves.
 * This belongs to the root component: a layout can go while a menu inside it still holds a lock.
 */
export function usePageScroll(): void {
  const bus = useEventsBus()
  const locks = createScrollLocks()
  // The browser would come second and put the page where another one was left.
  window.history.scrollRestoration = 'manual'

  function scrollTo(top: number, smooth = false) {
    leavePlace()
    window.scrollTo({ left: 0, top, behavior: getScrollBehavior(smooth) })
  }

  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SCROLL_TOP, ({ smooth }) => scrollTo(0, smooth))
  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SET_SCROLL, ({ scrollTop, smooth }) => scrollTo(scrollTop, smooth))
  useEventBusSubscription(AppBusEvent.SCROLL_TO_ELEMENT_ID, ({ id, inModal, smooth = false }) => {
    const element = inModal ? null : document.getElementById(id)
    if (!element) return
    leavePlace()
    // The root element's scroll padding keeps it clear of the bars.
    const show = () => element.scrollIntoView({ block: 'start', behavior: getScrollBehavior(smooth) })
    show()
    const root = useRootStore()
    // Behind the splash screen the page is not laid out, and goes nowhere.
    if (!root.isAppMainContentLoaded) {
      watch(
        () => root.isAppMainContentLoaded,
        () => nextTick(show),
        { once: true, flush: 'post' },
      )
    }
  })
  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SCROLL_DISABLE, ({ reason }) => locks.lock(reason))
  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SCROLL_ENABLE, ({ reason }) => locks.unlock(reason))

  onMounted(() => {
    window.addEventListener('scroll', () => {
      const { scrollTop, offsetHeight, scrollHeight } = document.documentElement
      bus.emit(AppBusEvent.LAYOUT_CONTENT_SCROLL, { scrollTop, offsetHeight, scrollHeight })
    })
  })
}
