import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'

/** The page itself finds the game that the address names, under its loader. */
export default class QuickBetsDetailsPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (useSiteConfigStore().fastGamesBlock?.isEnabled) next()
    else next({ name: RouteName.ERROR_NOT_FOUND_404 })
  }
}
