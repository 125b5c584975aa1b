const lockClass = 'disable-scroll'

/**
 * Whoever covers the page stops it from scrolling and says why; the page scrolls again when no reason is left.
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
