import { AppBusEvent, useEventsBus } from '@/core/bus'

const lockClass = 'disable-scroll'

/**
 * Whoever covers the page stops it from scrolling and says why; the page scrolls again when no reason is left.
 * The counts belong to the application and not to a layout: a layout can go while a menu inside it still holds a lock.
 */
export function createScrollLocks(root: Element = document.documentElement) {
  const counts = new Map<string, number>()

  const show = () => root.classList.toggle(lockClass, counts.size > 0)
  function lock(reason: string) {
    counts.set(reason, (counts.get(reason) ?? 0) + 1)
    show()
  }
  function unlock(reason: string) {
    const left = (counts.get(reason) ?? 0) - 1
    if (left > 0) counts.set(reason, left)
    else counts.delete(reason)
    show()
  }
  return { lock, unlock }
}

/** Bound once, for the life of the page. */
export function installScrollLocks(): void {
  const locks = createScrollLocks()
  const bus = useEventsBus()
  bus.on(AppBusEvent.LAYOUT_CONTENT_SCROLL_DISABLE, ({ reason }) => locks.lock(reason))
  bus.on(AppBusEvent.LAYOUT_CONTENT_SCROLL_ENABLE, ({ reason }) => locks.unlock(reason))
}
