import { AppBusEvent, useEventsBus } from '@/core/bus'

// The router keeps the page's own address behind "#"; an element of the page follows behind a second one. Whoever
// replaces all that follows the first "#" sends the customer to the page for unknown addresses at the next reload.

/** The id of the element that the address names, or an empty text. */
export function getPageAnchor(): string {
  const [, , anchor = ''] = window.location.hash.split('#')
  try {
    return decodeURIComponent(anchor)
  } catch {
    return anchor
  }
}

/** Names an element of the page in the address, or none. The history entry stays the same, and the router's own. */
export function setPageAnchor(id: string): void {
  const { history, location } = window
  const [, page = ''] = location.hash.split('#')
  history.replaceState(history.state, '', `#${page}${id && `#${encodeURIComponent(id)}`}`)
  // The router writes this address back into the entry when the customer leaves the page.
  if (history.state) history.replaceState({ ...history.state, current: location.hash.slice(1) }, '')
}

export function scrollToAnchor(target: { id: string; inModal: boolean; fromCmsContent?: boolean }): void {
  useEventsBus().emit(AppBusEvent.SCROLL_TO_ELEMENT_ID, target)
  if (target.inModal || !document.getElementById(target.id)) return
  // After a page transition the layout returns to the offset in the history entry: it must find this one there.
  window.history.replaceState({ ...window.history.state, scrollTop: window.scrollY }, '')
}
