/*
 * Decides whether the address may open the live page and, if so, starts the page before letting
 * the navigation go on. A page that is switched off or an unknown filter leads to not-found.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { CustomFilter, useSportlineLiveStore, useSportlineSportsTreeStore } from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'
import { openSegmentPage, readFilterParameter } from '../../segment/openSegmentPage'

const fixedTabs = [CustomFilter.AllEvents, CustomFilter.MyFavoriteEvents, CustomFilter.Stream]

export default class LiveListPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const store = useSportlineLiveStore()
    const family = readFilterParameter(to.params['family'])
    // The cheap checks come first: without a filter, or with a fixed tab, the sports tree is not
    // asked and nothing is awaited. Tabs are lowered for the comparison, so the filter has to be
    // in lower case already.
    const isAllowed =
      !family ||
      fixedTabs.some((tab) => tab.toLowerCase() === family) ||
      (await useSportlineSportsTreeStore().isKnownSport(family, store.sportElementsForFilter))
    if (!store.isPageEnabled || !isAllowed) return next({ name: RouteName.ERROR_NOT_FOUND_404 })

    openSegmentPage(RouteName.SPORTLINE_LIVE_EVENTS, store, family)
    next()
  }
}
