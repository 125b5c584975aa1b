import { useRootNavigationStore } from '@/core/app/stores/navigation'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { useHomeModule } from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'
import { coverFirstVisit } from '../../coverFirstVisit'

/** The page opens while its data load. Only the very first load covers it; later visits refresh what is due. */
export default class HomePrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { getters, actions } = useHomeModule()
    if (getters.isReady) {
      actions.syncBackgroundRequests()
      useRootNavigationStore().setRouteContentLoaded(RouteName.HOME)
    } else {
      coverFirstVisit(RouteName.HOME, actions.fetchSportEvents({ silent: false }))
      void actions.fetchPromotions()
    }
    next()
  }
}
