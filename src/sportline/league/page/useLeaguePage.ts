/*
 * Connects the league page to its store. It provides what the rows inject, feeds the page's meta
 * parameters and ties the background updates to the time on screen. What the page draws is derived
 * from the store in one object; in the other direction only the show and hide callbacks write to
 * the store.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { useWhileShown } from '@/core/utils/dom'
import { buildSportEventsSeoMetaList, provideFavoriteSportEvents, useLoadFavoriteSportEvents } from '@/sportline/data'
import { provideIsSlipSelected, provideSportEventsSettings, useSportEventsMeta, whileActive } from '@/sportline/screens'
import { useSportlineLeaguePageStore } from '../store/leaguePage.store'
import { provideLeagueTitles } from './provideLeagueTitles'

function useLeagueMeta(): void {
  const store = useSportlineLeaguePageStore()
  const router = useAppRouter()
  const sportEvents = useSportEventsMeta(() =>
    buildSportEventsSeoMetaList(store.regionElement, { router, sport: store.sportElement?.sport }),
  )

  useSeoMetaParameters(() => {
    const { sportElement, regionElement, leagueElement } = store
    // The events can still be on their way. Until sport, region and league are all there, an empty
    // set goes out instead of a half-filled one.
    if (!sportElement || !regionElement || !leagueElement) return {}
    const { sport } = sportElement
    return {
      sport: sport.name,
      sportFamily: sport.navigationParameters.urlName,
      sportEmoji: sport.representation.emoji,
      region: regionElement.region.name,
      league: leagueElement.league.name,
      sportEvents,
    }
  })
}

/** Serves the rows, keeps the league fresh while its page is on screen, and gives what the page draws. */
export function useLeaguePage() {
  const store = useSportlineLeaguePageStore()

  provideSportEventsSettings()
  provideIsSlipSelected()
  provideFavoriteSportEvents()
  // A getter is handed over, not the present value, because the filter can change while the page
  // stays open.
  provideLeagueTitles(() => store.dateTimeFilter)
  useLoadFavoriteSportEvents()
  useLeagueMeta()

  useWhileShown(
    () => store.setBackgroundUpdateEnabled(true),
    () => {
      store.setIsLoadingIndicatorShown(false)
      store.setBackgroundUpdateEnabled(false)
      // An identifier without a league id is what the store's `awaitLeavePage` takes for leaving,
      // so a redirect still waiting for that can drop its timer.
      store.setPageIdentifier({ sportFamily: '' })
    },
  )

  return whileActive(() => {
    const { leagueData, sportElement, regionElement, leagueElement, hasEvents, outrightEvents, isReady } = store
    // `isReady` may rest on an answer of the league before, so loading is judged by `isAnswered`.
    // The names prefer the league data, then the events' own elements, then an empty text.
    return {
      isReady,
      isLoading: !store.isAnswered || store.isLoadingIndicatorShown,
      hasHeadline: isReady && store.isAnyContentExist,
      regionName: leagueData?.country?.name ?? regionElement?.region.name ?? '',
      leagueName: leagueData?.leagueName ?? leagueElement?.league.name ?? '',
      sport: sportElement?.sport ?? null,
      league: leagueElement?.league ?? null,
      matches: hasEvents ? sportElement : null,
      outrightEvents,
      containEvents: hasEvents || outrightEvents.length > 0,
    }
  })
}
