import { storeToRefs } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useSportlineGlobalEvents } from '../changes/globalEvents.store'
import type { BackgroundFavoritesSource } from '../favourites/enums'
import { useCustomerFavorites } from '../favourites/useCustomerFavorites'
import { useFavoriteEventsStoreComposition } from '../favourites/useFavoriteEventsStoreComposition'
import { useCustomerSportEventsModule } from '../favourites/customerSportEvents.module'
import { useCustomerStreamEventsStore } from '../favourites/streamEvents.store'
import { SportlineType, type SportSegmentId } from '../records/enums'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { filterSportElementsByEvents, type SportEventTest } from '../tree/filters'
import { sharedComputed } from '../tree/share'
import { SportEventsResponseUtils } from '../tree/SportEventsResponseUtils'
import type { SportElement } from '../tree/types'
import { useSegmentComingEvents, useSegmentLiveEvents } from './segmentEvents'
import { useSegmentFilter } from './useSegmentFilter'
import { useSportsListBlock } from './useSportsListBlock'

interface SegmentStoreOptions {
  /** The page's route name. */
  sportSegmentsSettingsId: string
  saveFiltersOnNavigationKey: 'live' | 'cybersport'
  backgroundFavoritesId: BackgroundFavoritesSource
  filterFavoritesEventsListBySegmentId?: SportSegmentId
  filterFavoritesEventsListBySportlineType?: SportlineType.Live
}

function keepOwnFavorites(options: SegmentStoreOptions, sports: readonly SportElement[]): SportElement[] {
  const { filterFavoritesEventsListBySegmentId: segmentId, filterFavoritesEventsListBySportlineType: type } = options
  if (segmentId) return sports.filter(({ sport }) => sport.segment.id === segmentId)
  return filterSportElementsByEvents(sports, ({ sportEvent }) => type === undefined || sportEvent.type === type)
}

/**
 * The body of the live and the cybersport store. Sports list, live events and coming events load and refresh each by
 * itself. `common` is what both stores pass on; each builds its own lists, by sport or by discipline.
 */
export function useSegmentPageStoreComposition(options: SegmentStoreOptions) {
  useSportlineGlobalEvents().onInit()
  const settings = useSportlineSettingsStore()
  const segment = computed(
    () => settings.sportSegmentsSettings[options.sportSegmentsSettingsId] ?? settings.sportSegmentsSettings.default,
  )

  const sportsList = useSportsListBlock(segment, () => live.response.value?.events ?? [])
  const filter = useSegmentFilter(segment, sportsList.sports, options.saveFiltersOnNavigationKey)
  const live = useSegmentLiveEvents(segment, filter)
  const coming = useSegmentComingEvents(segment)
  const blocks = [live, coming, sportsList]

  // Shared, so that the coming lists are built anew only when a coming event has changed or gone live.
  const comingResponseWithoutLive = sharedComputed(() =>
    SportEventsResponseUtils.excludeResponses(coming.response.value, live.response.value),
  )
  const fullEventsResponse = computed(() =>
    SportEventsResponseUtils.concatResponses([live.response.value, comingResponseWithoutLive.value]),
  )

  const { customerOptimisticFavoriteSportEventsIds, customerOptimisticFavoriteLeaguesIds } = useCustomerFavorites()
  const favorites = useFavoriteEventsStoreComposition({
    backgroundFavoritesId: options.backgroundFavoritesId,
    prepareEventsList: (sports) => keepOwnFavorites(options, sports),
  })
  favorites.onInit()
  const hasFavoritesOptimistic = computed(() => {
    const isLiveOnly = options.filterFavoritesEventsListBySportlineType === SportlineType.Live
    return SportEventsResponseUtils.isSomeIdsInList(isLiveOnly ? live.response.value : fullEventsResponse.value, {
      eventsIds: customerOptimisticFavoriteSportEventsIds.value,
      leaguesIds: customerOptimisticFavoriteLeaguesIds.value,
    })
  })

  const { streamIds } = storeToRefs(useCustomerStreamEventsStore())
  const hasStream: SportEventTest = ({ sportEvent }) => streamIds.value.has(sportEvent.id)

  const areFirstLoadsSettled = shallowRef(false)

  /** Resolves when the live events have come or failed: they are what the page is about. */
  async function initialRequests(): Promise<void> {
    await live.initialRequests()
    void loadOthers()
  }

  /** Behind the live events: if it came beside them, the long list of coming events would hold up the first price. */
  async function loadOthers(): Promise<void> {
    await Promise.allSettled([
      coming.syncBackgroundRequests(),
      sportsList.syncBackgroundRequests(),
      favorites.initialRequests(),
      useCustomerSportEventsModule().actions.getCustomerMatchStreamEvents(),
    ])
    areFirstLoadsSettled.value = true
  }

  function syncBackgroundRequests(): void {
    for (const block of blocks) void block.syncBackgroundRequests()
  }

  function setBackgroundUpdateEnabled(isEnabled: boolean): void {
    for (const block of blocks) void block.setBackgroundUpdateEnabled(isEnabled)
    favorites.setBackgroundUpdateEnabled(isEnabled)
  }

  const common = {
    isPageEnabled: computed(() => segment.value.isPageEnabled),
    isReady: computed(() => live.response.value !== null),
    /** Before this a tab may only seem empty. */
    areFirstLoadsSettled: computed(() => areFirstLoadsSettled.value),
    /** The live events could not be loaded. */
    hasFailed: live.hasFailed,
    /** There are no coming events because they could not be loaded. */
    isComingMissing: coming.hasFailed,
    doResetFilterOnDeactivate: computed(() => settings.familyFilterResetEnabled),
    isMarketTypesSelectionEnabled: computed(() => settings.isMarketTypesSelectionEnabled),
    selectedFilter: filter.selectedFilter,
    rawLiveEventsResponse: live.response,
    rawComingEventsResponse: coming.response,
    comingResponseWithoutLive,
    hasFavoritesOptimistic,
    favoriteEventsFullList: favorites.favoriteEventsFullList,
    favoriteEventsListForDisplay: favorites.favoriteEventsListForDisplay,
    favoriteSelectedRegionFamily: favorites.favoriteSelectedRegionFamily,
    setFavoriteSelectedRegionFamily: favorites.setFavoriteSelectedRegionFamily,
    setSelectedFilter: filter.setSelectedFilter,
    resetSelectedFilter: filter.resetSelectedFilter,
    initialRequests,
    syncBackgroundRequests,
    setBackgroundUpdateEnabled,
  }

  return { common, segment, filter, hasStream }
}
