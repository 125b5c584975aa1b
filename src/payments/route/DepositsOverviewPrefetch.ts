import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'

/** The overview is for guests: a customer has a list of their own. */
export default class DepositsOverviewPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    next(useAuthStore().isLoggedIn ? { name: RouteName.DEPOSITS } : undefined)
  }
}
