/*
 * Decides whether a navigation to the sports page may go on, and brings the store in line with its
 * URL. The family is checked first; then the page identifier, the selected family and the date
 * filter are taken over, in that order, before a request starts. A prerendered page waits for its
 * data and may still be redirected by it. For a customer `next()` comes without that wait, and the
 * spelling of the URL is corrected later, in the background.
 */
import { useRootNavigationStore } from '@/core/app/stores/navigation'
import { AbstractPrefetch, useRouterStore, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { isPrerendering } from '@/core/env'
import { RouteName } from '@/core/routing'
import {
  isKickoffPeriod,
  isSportFamilyEquals,
  isSportsListFilterValueChanged,
  resolvePrematchSportPageLink,
  resolveSportlinePageIdentifier,
  useSportlineNavigationStore,
  useSportlineSportsStore,
  useSportlineSportsTreeStore,
  type SportsListFilterValue,
} from '@/sportline/data'
import { watch } from 'vue'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { coverFirstVisit } from '../../coverFirstVisit'

/** The flag of the first load, for both routes of the page. */
const loadingFlag = RouteName.SPORTLINE_PREMATCH_EVENTS

/**
 * An empty family and the custom filters pass at once; the sports tree is asked only about the
 * rest.
 */
async function isAllowedFamily(family: string): Promise<boolean> {
  const { customFilters, fullSportsList } = useSportlineSportsStore()
  if (!family || customFilters.some((tab) => isSportFamilyEquals(tab, family))) return true
  return useSportlineSportsTreeStore().isKnownSport(family, fullSportsList)
}

/** The filter that the last page left is used up, also when the route has one of its own. */
function getDateTimeFilter({ meta: { dateFilter } }: RouteLocationNormalized): SportsListFilterValue {
  const navigation = useSportlineNavigationStore()
  // Read before the reset on the next line, which would leave only null to return.
  const carried = navigation.sportlineNavigationBetweenPagesFilter
  navigation.setSportlineNavigationBetweenPagesFilter(null)
  return isKickoffPeriod(dateFilter) ? dateFilter : carried
}

/**
 * One change of the name need not be the end: it may go from one pending route to another, so the
 * loop looks again after each.
 */
async function waitForEndOfNavigation(): Promise<void> {
  const routes = useRouterStore()
  while (routes.nextRouteName)
    await new Promise((resolve) => watch(() => routes.nextRouteName, resolve, { once: true }))
}

/** Puts the sport's own URL name in place of any other spelling, unless the customer has gone on meanwhile. */
async function correctUrl(router: AppRouter, to: RouteLocationNormalized, family: string): Promise<void> {
  const store = useSportlineSportsStore()
  // Both waits come before the reads below: the URL name belongs to the loaded sport, and the
  // current route is the new one only when the navigation is over.
  await store.awaitStateIsLoaded()
  await waitForEndOfNavigation()
  const { name, path, query } = router.currentRoute.value
  const urlName = store.actualSportElement?.sport.navigationParameters.urlName
  // The comparison is exact, so `soccer` is replaced where the sport's own name is `Soccer`. A
  // path other than the one asked for means that the customer is elsewhere by now.
  if (path !== to.path || !urlName || urlName === family) return
  await router.push301({ name: name ?? '', params: { family: urlName }, query, replace: true })
}

/** A snapshot for search engines shows no empty tab. */
function redirectOfSnapshot(router: AppRouter): RouteLocationRaw | undefined {
  // `undefined` lets the navigation pass; a location sends it elsewhere.
  const store = useSportlineSportsStore()
  if (store.isZeroMarginEventsTabSelected) {
    return store.isZeroMarginEventsTabAvailable ? undefined : router.resolve302location({ name: RouteName.HOME })
  }
  return store.actualSportElement ? undefined : router.resolve302location(resolvePrematchSportPageLink())
}

/** Selects the tab that the URL names. The page opens at once, while its data loads. */
export default class SportsPrefetch extends AbstractPrefetch {
  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const store = useSportlineSportsStore()
    const identifier = resolveSportlinePageIdentifier(to)
    const family = identifier.sportFamily
    if (!(await isAllowedFamily(family))) {
      return next(isPrerendering() ? { name: RouteName.ERROR_NOT_FOUND_404 } : resolvePrematchSportPageLink())
    }
    store.setPageIdentifier(identifier)
    // The store holds the family in lower case, and null rather than an empty string when the URL
    // names none.
    store.setSelectedSportFamily(family.toLowerCase() || null)
    const filter = getDateTimeFilter(to)

    if (isPrerendering()) {
      // The redirect is judged by what these two load, so it cannot be worked out earlier.
      await Promise.all([store.initialRequests({ dateTimeFilter: filter }), store.awaitStateIsLoaded()])
      return next(redirectOfSnapshot(router))
    }

    // Without a filter from the route or the last page nothing counts as changed, and a loaded
    // list stays as it is.
    const isFilterChanged = filter && isSportsListFilterValueChanged(store.sportsListFilter, filter)
    if (store.isLoaded && !isFilterChanged) {
      store.syncBackgroundRequests()
      useRootNavigationStore().setRouteContentLoaded(loadingFlag)
    } else {
      coverFirstVisit(loadingFlag, store.initialRequests({ dateTimeFilter: filter }))
      // Not awaited: it waits for the end of a navigation that goes on only with the `next()`
      // below.
      if (family) void correctUrl(router, to, family)
    }
    next()
  }
}
