/*
 * Turns the raw answers for live and coming events into lists of disciplines for a page of one
 * sport. Loading, refreshing, the filter and the favourites come from the shared composition,
 * whose `common` part is passed on whole. The lists added here are derived from its two raw
 * responses, the segment's limits and the parse settings, so they follow every reload without a
 * call of their own. The built live list also gives the total that decides whether the compiled
 * block of coming events is filled.
 */
import { RouteName } from '@/core/routing'
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { BackgroundFavoritesSource } from '../favourites/enums'
import { SportSegmentId } from '../records/enums'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sumSportEventsCounters } from '../tree/counters'
import { filterRegionElementsByEvents } from '../tree/filters'
import { sharedComputed } from '../tree/share'
import { buildDisciplines, hasRoomForComing, slice, toDisciplinesMap } from './segmentLists'
import { useSegmentPageStoreComposition } from './useSegmentPageStoreComposition'

/** The live and coming events of cybersport, by discipline. A discipline is a region of that one sport. */
export const useSportlineCybersportStore = defineStore('sportline-cybersport-store', () => {
  const settings = useSportlineSettingsStore()
  const { common, segment, filter, hasStream } = useSegmentPageStoreComposition({
    sportSegmentsSettingsId: RouteName.SPORTLINE_CYBERSPORT,
    saveFiltersOnNavigationKey: 'cybersport',
    backgroundFavoritesId: BackgroundFavoritesSource.CYBERSPORT,
    filterFavoritesEventsListBySegmentId: SportSegmentId.CyberSport,
  })
  const { rawLiveEventsResponse: live, comingResponseWithoutLive: coming } = common

  const liveDisciplines = sharedComputed(() => buildDisciplines(live.value, settings.parseSportlineSettings))
  // Summed from the counters of the built disciplines, where the live store reads the total from
  // the answer itself.
  const totalCount = computed(() => sumSportEventsCounters(liveDisciplines.value).live)
  const comingDisciplines = sharedComputed(() => {
    // The answer is cut before it is built, so no elements are made for events beyond the limit.
    const limits = { eventsInRegion: segment.value.maximumComingEventsInEntityTab }
    return buildDisciplines(slice(coming.value, limits), settings.parseSportlineSettings)
  })
  const compiledComingDisciplinesList = sharedComputed(() => {
    // With a maximum of 10, ten live events still leave the block in place and the eleventh
    // empties it.
    if (!hasRoomForComing(segment.value, totalCount.value)) return []
    const limits = {
      regions: segment.value.maximumEntitiesInCompiledComingBlock,
      eventsInRegion: segment.value.maximumComingEventsInEntityInCompiledBlock,
    }
    return buildDisciplines(slice(coming.value, limits), settings.parseSportlineSettings)
  })

  return {
    ...common,
    totalCount,
    sportElement: filter.activeSportElement,
    disciplinesList: filter.disciplinesList,
    activeRegionElement: filter.activeRegionElement,
    liveDisciplinesMap: computed(() => toDisciplinesMap(liveDisciplines.value)),
    comingDisciplinesMap: computed(() => toDisciplinesMap(comingDisciplines.value)),
    compiledComingDisciplinesList,
    customerStreamsDisciplinesList: sharedComputed(() =>
      filterRegionElementsByEvents(liveDisciplines.value, hasStream),
    ),
  }
})
