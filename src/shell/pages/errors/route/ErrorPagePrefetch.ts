import { EnvKey, getEnv } from '@/core/env'
import { RouteName } from '@/core/routing'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'

/** Pages that tell of a failure are never the first that the application opens: a reload would begin with them. */
export default class ErrorPagePrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (getEnv(EnvKey.DIRECT_LINK)) next({ name: RouteName.HOME, replace: true })
    else next()
  }
}
