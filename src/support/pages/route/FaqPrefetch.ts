import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'

/** Where the one-page FAQ is switched off, the support page with its categories takes its place. */
export default class FaqPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (useSiteConfigStore().isOldFaqEnabled) next()
    else next({ name: RouteName.SUPPORT, replace: true })
  }
}
