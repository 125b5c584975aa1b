import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { CustomFilter, useSportlineLiveStore } from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'
import { openSegmentPage, readFilterParameter } from '../../segment/openSegmentPage'

export default class LiveListPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const store = useSportlineLiveStore()
    const family = readFilterParameter(to.params['family'])
    const tabs = [
      ...store.allowedSportFamily,
      CustomFilter.AllEvents,
      CustomFilter.MyFavoriteEvents,
      CustomFilter.Stream,
    ]
    const isAllowed = !family || tabs.some((tab) => tab.toLowerCase() === family)
    if (!store.isPageEnabled || !isAllowed) return next({ name: RouteName.ERROR_NOT_FOUND_404 })

    openSegmentPage(RouteName.SPORTLINE_LIVE_EVENTS, store, family)
    next()
  }
}
