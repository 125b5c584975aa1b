import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { isPrerendering } from '@/core/env'
import { RouteName } from '@/core/routing'
import { isSportlineNavigationParameters, resolveSportlinePageIdentifier } from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'
import { isPageEmpty, leaveEmptyPage, loadEvent } from '../page/openEvent'

/** The page opens at once, with what the line cache knows of the event. Only a prerenderer waits for the answer. */
export default class SportEventDetailsPrefetch extends AbstractPrefetch {
  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (!isSportlineNavigationParameters(resolveSportlinePageIdentifier(to))) {
      return next({ name: RouteName.ERROR_NOT_FOUND_404 })
    }
    if (isPrerendering()) {
      await loadEvent(to)
      return next((await isPageEmpty()) ? router.resolve301location({ name: RouteName.HOME }) : undefined)
    }
    // A failure goes to the global error handler; the periodic refresh tries again.
    void loadEvent(to)
    void leaveEmptyPage(router, to)
    next()
  }
}
