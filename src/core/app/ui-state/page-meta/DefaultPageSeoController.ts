import { AbstractPageSeoController, type AppRouter } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { useSeoMetaStorageStore } from './seoMetaStorage.store'

/** For every page that has no controller of its own, and the base of most that have. */
export class DefaultPageSeoController extends AbstractPageSeoController<RouteLocationNormalized> {
  /** Derived controllers may give the route more parameters. */
  async getSeoConfig(
    _router: AppRouter,
    _from: RouteLocationNormalized,
    to: RouteLocationNormalized,
  ): Promise<RouteLocationNormalized> {
    return to
  }

  loadSeoMetaDataFor(route: RouteLocationNormalized): void {
    void useSeoMetaStorageStore().updateSpintaxMetaData(route)
  }
}
