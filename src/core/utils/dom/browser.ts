import { isInFrame } from '@/core/env'

/**
 * The next frame, for which the page is laid out anyway. Who asks for sizes in the middle of an update has a half-made
 * page laid out.
 */
export const nextFrame = () => new Promise<void>((resolve) => requestAnimationFrame(() => resolve()))

/** Completes when the page has been drawn twice, so that what has just changed can be measured and scrolled. */
export function waitBrowserRedraw(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => resolve())))
}

export const DomUtils = {
  /** The body of a whole HTML page; any other string stays as it is. */
  prepareSiteConfigHtml(html: string): string {
    return /^[^]*<body(?:\s[^>]*)?>([^]*)<\/body>/i.exec(html)?.[1] ?? html
  },

  browserRedrawn: waitBrowserRedraw,

  /** Wholly inside the window, that is. */
  inViewPort(element: Element): boolean {
    const { top, left, bottom, right } = element.getBoundingClientRect()
    const { clientHeight, clientWidth } = document.documentElement
    return (
      top >= 0 &&
      left >= 0 &&
      bottom <= (window.innerHeight || clientHeight) &&
      right <= (window.innerWidth || clientWidth)
    )
  },

  isInFrame,
}

export function getClientDimensions(): { clientHeight: number; clientWidth: number } {
  const { clientHeight, clientWidth } = document.documentElement
  return { clientHeight: clientHeight || 0, clientWidth: clientWidth || 0 }
}

export function getViewportDimensions(): { viewportHeight: number; viewportWidth: number } {
  const { clientHeight, clientWidth } = getClientDimensions()
  return {
    viewportHeight: Math.max(clientHeight, window.innerHeight || 0),
    viewportWidth: Math.max(clientWidth, window.innerWidth || 0),
  }
}

export function isCookiesDisabled(): boolean {
  return !navigator.cookieEnabled
}

/** Replaces all that follows "#". In this application that is the route: anchors of a page go through the router. */
export function setUrlHash(hash = ''): void {
  const [address] = window.location.href.split('#')
  window.history.pushState(null, '', `${address}${hash && '#'}${hash}`)
}

export function openWindow(address: string, target = '_blank'): Window | null {
  if (!address) return null
  const opened = window.open(address, target)
  // An outside page could otherwise send the customer's own window to a copy of the application.
  if (opened && target === '_blank') opened.opener = null
  return opened
}
