import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'

/** The page of a widget that is switched off does not exist. Otherwise it waits for the widget's address. */
export abstract class FramedWidgetPrefetch extends AbstractPrefetch {
  protected abstract isEnabled(): boolean

  protected abstract fetchConfig(): Promise<void>

  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (!this.isEnabled()) return next({ name: RouteName.ERROR_NOT_FOUND_404 })
    await this.fetchConfig()
    next()
  }
}
