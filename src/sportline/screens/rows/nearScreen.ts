import { Timer } from '@/core/async'
import { isPrerendering } from '@/core/env'
import {
  computed,
  inject,
  onActivated,
  onBeforeUnmount,
  onDeactivated,
  onMounted,
  provide,
  shallowReadonly,
  shallowRef,
  type CSSProperties,
  type InjectionKey,
  type Ref,
} from 'vue'

export interface DrawingRange {
  /** Pixels above and below the screen. */
  reach: number
  /** So many rows of a page are drawn at once and for good, so that a short list is always whole. */
  permanentRows: number
}

/** About one screen. The other permanent rows follow in tasks of their own: the first price does not wait for them. */
const firstRows = 6

/** A quick swipe still meets drawn rows, and a tap or a new answer has few to draw. */
const listRange: DrawingRange = { reach: 600, permanentRows: 12 }

type BoxKind = 'league' | 'row'
type Listener = (report: IntersectionObserverEntry) => void

interface NearScreen {
  observe(box: Element, listener: Listener): void
  unobserve(box: Element): void
  permanentRows: number
  /** How many boxes of the page are drawn for good. */
  permanent: Record<BoxKind, number>
}

const nearScreenKey: InjectionKey<NearScreen> = Symbol('nearScreen')

/** One observer for all league blocks and rows of a page. */
export function provideNearScreen({ reach, permanentRows } = listRange): void {
  if (isPrerendering() || !('IntersectionObserver' in window)) return
  const listeners = new Map<Element, Listener>()
  let isHidden = false

  const observer = new IntersectionObserver(
    (reports) => {
      // Nothing of a hidden page is near the screen, but its rows shall be there when the customer comes back.
      if (isHidden) return
      for (const report of reports) listeners.get(report.target)?.(report)
    },
    { rootMargin: `${reach}px 0px` },
  )

  onDeactivated(() => {
    isHidden = true
    observer.disconnect()
  })
  onActivated(() => {
    isHidden = false
    for (const box of listeners.keys()) observer.observe(box)
  })
  onBeforeUnmount(() => observer.disconnect())

  provide(nearScreenKey, {
    permanentRows,
    permanent: { league: 0, row: 0 },
    observe(box, listener) {
      listeners.set(box, listener)
      if (!isHidden) observer.observe(box)
    },
    unobserve(box) {
      listeners.delete(box)
      observer.unobserve(box)
    },
  })
}

/**
 * Says whether a box needs its content. Far from the screen it stands empty at the height that it would have, so the
 * page keeps its length and Back finds its offset. `getEstimate` gives that height as a CSS length.
 */
export function useNearScreen(kind: BoxKind, box: Readonly<Ref<Element | null>>, getEstimate: () => string) {
  const page = inject(nearScreenKey, undefined)
  const position = page ? Math.max(page.permanent.row, page.permanent[kind]) : 0
  const isPermanent = !page || position < page.permanentRows
  const isNear = shallowRef(isPermanent && (kind === 'league' || position < firstRows))
  const estimate = computed(getEstimate)
  /** Wrapped texts make a box taller than its estimate. The measure holds until the estimate changes. */
  let measured: { estimate: string; pixels: number } | undefined

  function follow({ isIntersecting, boundingClientRect: { height } }: IntersectionObserverEntry) {
    // A box that a filter has hidden has no height to go by.
    if (isNear.value && height > 0) measured = { estimate: estimate.value, pixels: height }
    isNear.value = isIntersecting
  }

  if (page && isPermanent) {
    page.permanent[kind] += 1
    const timeout = isNear.value ? 0 : Timer.setTimeout(() => (isNear.value = true), 0)
    onBeforeUnmount(() => {
      page.permanent[kind] -= 1
      Timer.clearTimeout(timeout)
    })
  } else if (page) {
    onMounted(() => box.value && page.observe(box.value, follow))
    onBeforeUnmount(() => box.value && page.unobserve(box.value))
  }

  const emptyBoxStyle = computed<CSSProperties | undefined>(() => {
    if (isNear.value) return undefined
    return { height: estimate.value === measured?.estimate ? `${measured.pixels}px` : estimate.value }
  })

  return { isNear: shallowReadonly(isNear), emptyBoxStyle }
}
