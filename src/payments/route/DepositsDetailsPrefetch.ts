import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'

/** The page opens at once, and loads its payment system itself. */
export default class DepositsDetailsPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    next()
  }
}
