/*
 * Puts the modules of favourite events and favourite leagues behind one set of values and
 * operations. The values are computed from the state and getters of both modules, and the
 * operations pass a call on to one or both of them. The full list is the one place where their
 * answers are merged, and it needs the customer logged in and three loaded parts: the event ids,
 * the events and the leagues' events.
 */
import { useIsLoggedIn } from '@/core/app/stores/session'
import { computed } from 'vue'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sharedComputed } from '../tree/share'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import type { SportElement } from '../tree/types'
import { useCustomerLeaguesModule } from './customerLeagues.module'
import { useCustomerSportEventsModule } from './customerSportEvents.module'
import type { BackgroundFavoritesSource } from './enums'
import { joinFavorites, type LeagueIds } from './lists'

/** Favourite events and favourite leagues as one. */
export function useCustomerFavorites() {
  const events = useCustomerSportEventsModule()
  const leagues = useCustomerLeaguesModule()
  const settings = useSportlineSettingsStore()
  const { isLoggedIn } = useIsLoggedIn()

  const eventsIds = computed(() => events.getters.optimisticFavoritesSportEventsIdsList)
  const leaguesIds = computed(() => leagues.getters.optimisticCustomerLeaguesIds)

  /** Null for a guest, and until everything is loaded. */
  const fullCustomerSportEventsList = sharedComputed<readonly SportElement[] | null>(() => {
    const { favoritesIdsList } = events.state
    const ownEvents = events.state.rawFavoriteEventsResponse
    const leaguesEvents = leagues.state.rawFavoriteLeaguesEventsResponse
    // An empty array of ids passes this check, so a customer without favourites gets a built list
    // and not null.
    if (!isLoggedIn.value || !ownEvents || !favoritesIdsList || !leaguesEvents) return null
    // An event whose league is also a favourite appears once. With favourite events 1 and 2, and
    // league 9 holding events 2 and 3, event 2 is dropped from the first part and the result is 1,
    // 2, 3.
    const response = joinFavorites(ownEvents, favoritesIdsList, leaguesEvents)
    return new SportEventsListBuilder(response, settings.parseSportlineSettings).build()
  })

  return {
    fullCustomerSportEventsList,
    pendingToFavoriteLeaguesList: computed(() => leagues.state.pendingToFavoriteLeaguesList),
    customerOptimisticFavoriteSportEventsIds: eventsIds,
    customerOptimisticFavoriteLeaguesIds: leaguesIds,
    hasFavoritesOptimistic: computed(() => eventsIds.value.length > 0 || leaguesIds.value.length > 0),
    isFavoritesIdsLoaded: computed(
      () => events.state.favoritesIdsList !== null && leagues.state.customerLeaguesIds !== null,
    ),
    isFavoritesLoaded: computed(
      () =>
        events.getters.isFavoritesEventsListLoaded &&
        (!isLoggedIn.value || leagues.state.rawFavoriteLeaguesEventsResponse !== null),
    ),
    /** The favourites' events could not be loaded. */
    hasFavoritesFailed: computed(
      () => isLoggedIn.value && (events.state.hasEventsLoadFailed || leagues.state.hasEventsLoadFailed),
    ),

    reloadFavorites: async (): Promise<void> => {
      const now = { force: true, silent: true }
      // Both run to their end and a failure of either does not reject here, so a caller that waits
      // learns nothing about success.
      await Promise.allSettled([events.actions.synchronizeEvents(now), leagues.actions.synchronizeLeaguesEvents(now)])
    },
    initialRequests: async (): Promise<void> => {
      // Unlike the reload, this rejects as soon as one of the two fails, while the other still
      // runs on.
      await Promise.all([events.actions.fetchFavoriteEventsIdsList(true), leagues.actions.initialRequests()])
    },
    changeFavoriteLeagueState: (league: LeagueIds): Promise<void> => leagues.actions.toggleCustomerLeague(league),
    setIsBackgroundIdsUpdateAvailable: (source: BackgroundFavoritesSource, isOn: boolean): void => {
      // The object names just the given source, and both modules get the same switch.
      for (const { actions } of [events, leagues]) actions.setIsBackgroundIdsUpdateAvailable({ [source]: isOn })
    },
    setFavoriteEventsBackgroundUpdateEnabled: (isOn: boolean): void => {
      for (const { actions } of [events, leagues]) actions.setIsEventsBackgroundUpdateAvailable(isOn)
    },
  }
}
