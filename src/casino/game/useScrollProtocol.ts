/*
 * Speaks the message protocol by which a framed game gives its height, asks for the page's
 * measures and moves the page's scroll position. Messages come in through receive as JSON text,
 * and answers leave the same way through post. The subscription and the height belong to one
 * frame, so reset has to run before the next frame's messages are taken in.
 */
import { isObject, isString } from '@/core/guards'
import { shallowReadonly, shallowRef, type Ref } from 'vue'

/** The games of this group are as high as their content and let the page do the scrolling. */
export const scrollProtocolGroupId = 'twain-sport'

const maxHeight = 20_000

/**
 * Whatever is not text, or not valid JSON, ends as undefined, so receive drops it instead of
 * throwing inside the message listener.
 */
function parse(data: unknown): unknown {
  try {
    return isString(data) ? JSON.parse(data) : undefined
  } catch {
    return undefined
  }
}

function readPixels(payload: unknown, name: string): number | undefined {
  const value = isObject(payload) ? payload[name] : undefined
  // A number may come as text: "640" gives 640. "abc" gives NaN and is refused on the next line,
  // so the callers leave height and scroll position alone.
  const pixels = isString(value) && value !== '' ? Number(value) : value
  return typeof pixels === 'number' && Number.isFinite(pixels) ? pixels : undefined
}

export function useScrollProtocol(container: Readonly<Ref<HTMLElement | null>>, post: (message: string) => void) {
  /** 0 until the game has named one. */
  const minHeight = shallowRef(0)
  let isSubscribed = false

  function measure() {
    // Without a container all four measures are 0, so a question from the game still gets an
    // answer.
    const { offsetWidth = 0, offsetHeight = 0, offsetTop = 0, scrollTop = 0 } = container.value ?? {}
    return { width: offsetWidth, height: offsetHeight, iFrameTopOffset: offsetTop, scrollY: scrollTop }
  }

  function reportScroll(): void {
    if (!isSubscribed) return
    const { height, scrollY, iFrameTopOffset } = measure()
    post(JSON.stringify({ type: 'onScroll', payload: { height, scrollY, iFrameTopOffset } }))
  }

  function scrollTo(top: number | undefined): void {
    if (top !== undefined) container.value?.scrollTo({ top })
  }

  function setHeight(height: number | undefined): void {
    // Held between 0 and maxHeight: 25000 becomes 20000 and -5 becomes 0, so a game cannot stretch
    // the page without end.
    if (height !== undefined) minHeight.value = Math.min(Math.max(height, 0), maxHeight)
  }

  function receive(data: unknown): void {
    const message = parse(data)
    if (!isObject(message)) return
    const { type, payload } = message
    if (type === 'subscribeScroll') isSubscribed = true
    else if (type === 'unsubscribeScroll') isSubscribed = false
    else if (type === 'newHeight') setHeight(readPixels(payload, 'height'))
    else if (type === 'getViewPort') post(JSON.stringify({ type, payload: measure() }))
    else if (type === 'scrollTo') scrollTo(readPixels(payload, 'scrollTo'))
    else if (type === 'iframeTop') scrollTo(readPixels(payload, 'topOffset'))
  }

  /** What one frame has asked for does not hold for the next. */
  function reset(): void {
    isSubscribed = false
    minHeight.value = 0
  }

  return { minHeight: shallowReadonly(minHeight), receive, reportScroll, reset }
}
