/*
 * Groups the live and the coming events by sport for a page that covers many sports. The shared
 * composition loads and refreshes the raw responses and owns the filter; this store derives its
 * lists from them and passes `common` on. Live and coming events are built apart and handed out as
 * maps by URL name, while the compiled block is a short list that depends on the number of live
 * events.
 */
import { RouteName } from '@/core/routing'
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { BackgroundFavoritesSource } from '../favourites/enums'
import { SportlineType } from '../records/enums'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { filterSportElementsByEvents } from '../tree/filters'
import { sharedComputed } from '../tree/share'
import { buildSports, hasRoomForComing, slice, toSportsMap } from './segmentLists'
import { useSegmentPageStoreComposition } from './useSegmentPageStoreComposition'

/** All events in play and those that start soon, by sport. */
export const useSportlineLiveStore = defineStore('sportline-live-store', () => {
  const settings = useSportlineSettingsStore()
  const { common, segment, filter, hasStream } = useSegmentPageStoreComposition({
    sportSegmentsSettingsId: RouteName.SPORTLINE_LIVE_EVENTS,
    saveFiltersOnNavigationKey: 'live',
    backgroundFavoritesId: BackgroundFavoritesSource.LIVE,
    filterFavoritesEventsListBySportlineType: SportlineType.Live,
  })
  const { rawLiveEventsResponse: live, comingResponseWithoutLive: coming } = common

  // Without an answer this is 0, so a failed load of the live events does not by itself close the
  // block of coming ones.
  const totalCount = computed(() => live.value?.totalCount ?? 0)
  const liveSports = sharedComputed(() => buildSports(live.value, settings.parseSportlineSettings))
  const comingSports = sharedComputed(() => {
    const limits = { eventsInSport: segment.value.maximumComingEventsInEntityTab }
    return buildSports(slice(coming.value, limits), settings.parseSportlineSettings)
  })
  const compiledComingSports = sharedComputed(() => {
    // Leaving here also saves the slicing and building of coming events that would not be shown.
    if (!hasRoomForComing(segment.value, totalCount.value)) return []
    // Both limits hold together: at most so many sports, and in each at most so many events.
    const limits = {
      sports: segment.value.maximumEntitiesInCompiledComingBlock,
      eventsInSport: segment.value.maximumComingEventsInEntityInCompiledBlock,
    }
    return buildSports(slice(coming.value, limits), settings.parseSportlineSettings)
  })

  return {
    ...common,
    totalCount,
    allowedSportFamily: computed(() => settings.allowedSportFamily),
    sportElementsForFilter: filter.sportElementsForFilter,
    sportElementSelectedInFilter: filter.activeSportElement,
    liveEventsSportsMap: computed(() => toSportsMap(liveSports.value)),
    comingEventsSportsMap: computed(() => toSportsMap(comingSports.value)),
    compiledComingSports,
    customerStreamsSportEventsList: sharedComputed(() => filterSportElementsByEvents(liveSports.value, hasStream)),
  }
})
