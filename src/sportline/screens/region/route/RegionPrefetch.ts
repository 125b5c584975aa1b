/*
 * Decides whether a region's page may open and starts the loading of its events. Addresses without
 * a valid identifier or with a date at their end are turned away before anything is loaded. From
 * then on the state of the region module ties the steps together: in a browser the check for an
 * empty region goes on behind the open page, while prerendering waits for the events and answers
 * by them.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { isPrerendering } from '@/core/env'
import { RouteName } from '@/core/routing'
import {
  isSportlineNavigationParameters,
  resolveSportlinePageIdentifier,
  useSportEventsRegionModule,
  useSportlineNavigationStore,
  useSportlineRedirectFromEmptyPage,
  type LoadRegionConfig,
} from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'

/** The page opens at once. A region that turns out to have no events is left for its sport, or for home. */
export default class RegionPrefetch extends AbstractPrefetch {
  private readonly sportEventsRegionModule = useSportEventsRegionModule()

  /** Region addresses once ended in a date. */
  static isBrokenUrl({ params }: RouteLocationNormalized): boolean {
    // Only a date at the very end counts: "cup-05-11-2023" matches, "cup-05-13-2023" does not, as
    // there is no month 13. A missing name becomes the text "undefined" and does not match.
    return /(0[1-9]|[12]\d|3[01])-(0[1-9]|1[0-2])-\d{4}$/.test(String(params['urlName']))
  }

  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const identifier = resolveSportlinePageIdentifier(to)
    if (!isSportlineNavigationParameters(identifier)) return next({ name: RouteName.ERROR_NOT_FOUND_404 })
    if (RegionPrefetch.isBrokenUrl(to)) {
      return next(router.resolve301location({ name: RouteName.HOME, replace: !isPrerendering() }))
    }

    const { getters, mutations, actions } = this.sportEventsRegionModule
    // Must come before the check for an empty page, which reads the region's id from this state.
    mutations.setPageIdentifier(identifier)
    // A failure is left to the global error handler, which tells the customer.
    void actions.loadRegion(this.getLoadRegionConfig(to))

    if (isPrerendering()) {
      await actions.awaitStateIsLoaded()
      return next(getters.containEvents ? undefined : router.resolve302location({ name: RouteName.HOME }))
    }
    void this.handleRedirectsForEmptyPage(router, to)
    next()
  }

  private getLoadRegionConfig(to: RouteLocationNormalized): LoadRegionConfig {
    const navigation = useSportlineNavigationStore()
    const filter = navigation.sportlineNavigationBetweenPagesFilter ?? undefined
    // The filter serves one navigation: left in the store, it would also narrow the next region
    // opened.
    navigation.setSportlineNavigationBetweenPagesFilter(null)
    return { id: resolveSportlinePageIdentifier(to).regionId, filter }
  }

  private async handleRedirectsForEmptyPage(router: AppRouter, to: RouteLocationNormalized): Promise<void> {
    const { state, getters, actions } = this.sportEventsRegionModule
    // Kept from before the wait, because the customer may open another region meanwhile; the late
    // result must not redirect that page.
    const { regionId } = state.pageIdentifier
    await actions.awaitStateIsLoaded()
    if (getters.emptyRegionId !== regionId || state.pageIdentifier.regionId !== regionId) return

    const redirect = useSportlineRedirectFromEmptyPage({ router, code: 301, allowedTargets: { sport: true } })
    redirect.make(to)
    await actions.awaitLeavePage(redirect.clearTimeout)
  }
}
