/*
 * Prepares the league page before its route opens: it reads the route, writes identifier and
 * loading configuration to the league store and starts the requests. Normally `next` is called
 * without waiting for the answer, and a league that proves empty is left afterwards by a redirect.
 * During prerendering it waits for the load first and decides then between the page and home.
 */
import { useRootNavigationStore } from '@/core/app/stores/navigation'
import { useRootStore } from '@/core/app/stores/root'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { isPrerendering } from '@/core/env'
import { isString } from '@/core/guards'
import { RouteName } from '@/core/routing'
import {
  isSportlineNavigationParameters,
  resolveSportlinePageIdentifier,
  useSportlineNavigationStore,
  useSportlineRedirectFromEmptyPage,
} from '@/sportline/data'
import { coverFirstVisit } from '@/sportline/screens'
import type { RouteLocationNormalized } from 'vue-router'
import { useSportlineLeaguePageStore } from '../store/leaguePage.store'
import type { LeagueLoadingConfig } from '../store/types'

/** The page opens at once. A league that turns out to have nothing is left for its region, its sport, or home. */
export default class SportLeaguePrefetch extends AbstractPrefetch {
  private readonly league = useSportlineLeaguePageStore()

  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const identifier = resolveSportlinePageIdentifier(to)
    if (!isSportlineNavigationParameters(identifier)) return next({ name: RouteName.ERROR_NOT_FOUND_404 })

    const { league } = this
    const asked = to.query['statisticId']
    const statisticId = useRootStore().isDevIP && isString(asked) ? asked : undefined
    // Set before any load starts, because the store derives the expected statistic id from it.
    league.setPageIdentifier({ ...identifier, statisticId })
    const config = { leagueId: identifier.leagueId, silent: false, filter: this.takeCarriedFilter() }

    if (isPrerendering()) {
      void this.load(config)
      await league.awaitStateIsLoaded()
      const isShown = league.hasEvents || league.hasOutrightEvents
      return next(isShown ? undefined : router.resolve302location({ name: RouteName.HOME }))
    }

    // The comparison uses the loading configuration, which still names the league loaded last; the
    // page identifier has just been overwritten. The same league keeps its rows and is only
    // refreshed.
    if (league.isReady && config.leagueId === league.configForLeagueLoading.leagueId) {
      this.refresh(config)
    } else {
      if (from.name !== to.name && league.isReady) league.clearEventsResponse()
      // `load` sets the configuration before its first wait, so `leaveIfEmpty` below already waits
      // for the new league.
      coverFirstVisit(RouteName.SPORT_LEAGUE, this.load(config))
      void this.leaveIfEmpty(router, to)
    }
    next()
  }

  private takeCarriedFilter() {
    const navigation = useSportlineNavigationStore()
    const filter = navigation.sportlineNavigationBetweenPagesFilter ?? undefined
    // Emptied on reading, so a carried filter serves one navigation only.
    navigation.setSportlineNavigationBetweenPagesFilter(null)
    return filter
  }

  private load(config: LeagueLoadingConfig): Promise<void> {
    this.league.setConfigForLeagueLoading(config)
    return this.league.initialRequests()
  }

  private refresh({ filter }: LeagueLoadingConfig): void {
    // Without a newly carried filter the one already in the configuration stays in force.
    if (filter) this.league.updateDateFilterForLeagueLoading(filter)
    this.league.syncBackgroundRequests({ silent: true })
    useRootNavigationStore().setRouteContentLoaded(RouteName.SPORT_LEAGUE)
  }

  private async leaveIfEmpty(router: AppRouter, to: RouteLocationNormalized): Promise<void> {
    const { league } = this
    await league.awaitStateIsLoaded()
    // Another league may have been opened during the wait. The store then speaks of that one, and
    // its emptiness must not move the customer away from here.
    if (league.pageIdentifier.leagueId !== resolveSportlinePageIdentifier(to).leagueId || !league.isEmptyLeague) return

    const allowedTargets = { sport: true, region: true }
    const redirect = useSportlineRedirectFromEmptyPage({ router, code: 301, allowedTargets })
    redirect.make(to)
    // Holds on until the page's league id is gone or has changed, then stops the redirect's timer
    // so that it cannot act on a later page.
    await league.awaitLeavePage()
    redirect.clearTimeout()
  }
}
