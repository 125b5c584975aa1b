import { AppBusEvent, useEventsBus } from '@/core/bus'

/** The top bar lies over the page. */
const topBarHeight = 60

/** Takes a component's root, which is only a comment while the component draws nothing. */
export function scrollToBlock(block: unknown): void {
  if (!(block instanceof HTMLElement)) return
  const scrollTop = block.getBoundingClientRect().top + window.scrollY - topBarHeight
  useEventsBus().emit(AppBusEvent.LAYOUT_CONTENT_SET_SCROLL, { scrollTop, smooth: true })
}
