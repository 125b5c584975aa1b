import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useQuickBetsStore } from '../stores/quickBets.store'

/** Makes the addressed game the active one; an address without a game leads to the lobby. */
export default class QuickBetsDetailsPrefetch extends AbstractPrefetch {
  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (!useSiteConfigStore().fastGamesBlock?.isEnabled) return next({ name: RouteName.ERROR_NOT_FOUND_404 })
    const store = useQuickBetsStore()
    await store.setActiveUrl(String(to.params['groupUrl']), String(to.params['gameUrl']))
    if (store.activeGame) next()
    else next(router.resolve301location({ name: RouteName.QUICK_BETS }))
  }
}
