/*
 * Answers any navigation that reaches it with a redirect to the lobby, whatever parameters the old
 * address carried; none of them are passed on.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'

/** The lobby's former address. */
export default class FastGamesPrefetch extends AbstractPrefetch {
  async prefetch(
    router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    next(router.resolve301location({ name: RouteName.QUICK_BETS }))
  }
}
