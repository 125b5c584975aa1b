import { useRootNavigationStore } from '@/core/app/stores/navigation'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { useHomeModule } from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'

/** The page opens while its data load. Only the very first load covers it; later visits refresh what is due. */
export default class HomePrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { getters, actions } = useHomeModule()
    const rootNavigation = useRootNavigationStore()
    const markLoaded = () => rootNavigation.setRouteContentLoaded(RouteName.HOME)

    if (getters.isReady) {
      actions.syncBackgroundRequests()
      markLoaded()
    } else {
      rootNavigation.setOnlyFirstRouteContentLoading(RouteName.HOME)
      const loads = [actions.fetchPromotions(), actions.fetchSportEvents({ silent: false })]
      void Promise.allSettled(loads).then(markLoaded)
      // The first failure is left to the global error handler, which tells the customer.
      void Promise.all(loads)
    }
    next()
  }
}
