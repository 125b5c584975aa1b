import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { useSportlineCybersportStore } from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'
import { openSegmentPage, readFilterParameter } from '../../segment/openSegmentPage'

/** Disciplines come and go, so any name is let in; the page leaves a tab that has nothing to show. */
export default class CybersportPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const store = useSportlineCybersportStore()
    if (!store.isPageEnabled) return next({ name: RouteName.ERROR_NOT_FOUND_404 })

    openSegmentPage(RouteName.SPORTLINE_CYBERSPORT, store, readFilterParameter(to.params['region']))
    next()
  }
}
