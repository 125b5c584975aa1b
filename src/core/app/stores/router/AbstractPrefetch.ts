import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import type { AppRouter } from './AppRouter'

/** Opens the page when called with nothing, else goes to the given location. */
export type PrefetchNext = (location?: RouteLocationRaw) => void

/** A step that runs before a page opens: it loads what the page needs, or sends the customer elsewhere. */
export abstract class AbstractPrefetch {
  abstract prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void>
}
