import { openDocument } from '@/device/links'
import type { ObjectDirective } from 'vue'

function follow(event: Event) {
  // The page's own listener for links leaves a tap alone that somebody has handled.
  event.preventDefault()
  const link = event.currentTarget
  const address = link instanceof Element ? link.getAttribute('href') : null
  if (address) openDocument(address, event)
}

/** For links to documents: they open inside the application or outside, whichever fits their address. */
export const nativeDocumentLinkDirective: ObjectDirective<HTMLElement, undefined> = {
  mounted: (element) => element.addEventListener('click', follow),
  beforeUnmount: (element) => element.removeEventListener('click', follow),
}

declare module 'vue' {
  interface GlobalDirectives {
    vNativeDocumentLink: typeof nativeDocumentLinkDirective
  }
}
