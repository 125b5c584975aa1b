/** How long a page may take to become as tall as it was when it was left. */
const longestWait = 5_000
const touches = ['pointerdown', 'wheel', 'keydown'] as const

let stopWaiting: (() => void) | undefined
/** Somebody has scrolled the page since it opened, and knows better than its history. */
let isMoved = false

const scrollTo = (top: number) => window.scrollTo({ left: 0, top, behavior: 'auto' })

/** Another page takes over: what was done to the last one does not hold for it. */
export function forgetPlace(): void {
  isMoved = false
  stopWaiting?.()
}

/**
 * Back to where the page was left; a new page opens at its top. That comes with the frame, for which the page is laid out
 * anyway: at once, it would be in the middle of the update.
 */
export function restoreScroll(): void {
  if (isMoved) return
  stopWaiting?.()
  const frame = window.requestAnimationFrame(() => {
    stopWaiting = undefined
    const { scrollTop = 0 } = (window.history.state ?? {}) as { scrollTop?: number }
    scrollTo(scrollTop)
    if (!isTallEnough(scrollTop)) waitForContent(scrollTop)
  })
  stopWaiting = () => {
    stopWaiting = undefined
    window.cancelAnimationFrame(frame)
  }
}

/** From now on the page stays where others put it. */
export function leavePlace(): void {
  isMoved = true
  stopWaiting?.()
}

const isTallEnough = (top: number) => document.documentElement.scrollHeight >= top + window.innerHeight

/** The rest of a page often comes with its data. The customer's own hand on it ends the wait. */
function waitForContent(top: number) {
  const growth = new ResizeObserver(() => {
    scrollTo(top)
    if (isTallEnough(top)) stopWaiting?.()
  })
  const timer = window.setTimeout(() => stopWaiting?.(), longestWait)
  for (const touch of touches) window.addEventListener(touch, leavePlace, { capture: true, passive: true })

  stopWaiting = () => {
    stopWaiting = undefined
    growth.disconnect()
    window.clearTimeout(timer)
    for (const touch of touches) window.removeEventListener(touch, leavePlace, { capture: true })
  }
  growth.observe(document.body)
}
