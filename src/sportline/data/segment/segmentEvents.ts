/*
 * Sets up the refresh cycles for a segment's live and coming events on top of `useEventsBlock`.
 * Live events can be reloaded by group: the filter names the active group, `load` limits the
 * request to it, and `merge` puts the answer into the held list. Coming events are always loaded
 * whole.
 */
import { computed, type Ref } from 'vue'
import { SportlineType } from '../records/enums'
import { getSportlineApiService } from '../service/SportlineApiService'
import type { SportSegmentSettings } from '../settings/segmentsSettings'
import { SportEventsResponseMerger } from '../tree/SportEventsResponseMerger'
import { SportEventsResponseUtils, toHeldResponse } from '../tree/SportEventsResponseUtils'
import { getComingPeriod, getLiveRefreshInterval } from './refreshPace'
import { useEventsBlock } from './useEventsBlock'
import type { SegmentFilter } from './useSegmentFilter'

/** A group is a discipline's region id on a page of one sport, else a sport family. */
export function useSegmentLiveEvents(segment: Readonly<Ref<SportSegmentSettings>>, filter: SegmentFilter) {
  return useEventsBlock({
    updateInterval: computed(() => getLiveRefreshInterval(segment.value)),
    load({ silent, group }, vTag) {
      const { sportFamily } = segment.value
      // Without a group the second field is undefined, and the request covers the whole sport or
      // all sports.
      const scope = sportFamily ? { sportFamily, regionId: group } : { sportFamily: group }
      return getSportlineApiService().loadLiveEvents({ ...scope, vTag, silent })
    },
    groups: {
      wholeUpdateInterval: computed(() => segment.value.liveUpdateInterval),
      // After a load of the whole list, each of these groups is marked as updated.
      getAll: () => filter.filterOptionIds.value,
      getActive() {
        const { isUpdateOnlyActiveEntityEnabled, isUpdateOnlyActiveEntityOnChangeEnabled, sportFamily } = segment.value
        // Both switches must be on. Undefined makes the sweep reload the whole list, as it also
        // does when no sport or discipline is selected.
        if (!isUpdateOnlyActiveEntityEnabled || !isUpdateOnlyActiveEntityOnChangeEnabled) return undefined
        return sportFamily
          ? filter.activeRegionElement.value?.region.id
          : filter.activeSportElement.value?.sport.representation.family
      },
      merge(held, answer, group) {
        const merger = new SportEventsResponseMerger(held)
        const merged = segment.value.sportFamily
          ? merger.replaceRegionByResponse(answer, Number(group))
          : merger.replaceSportByResponse(answer, group)
        // If the merger has no result, the held list stays as it was.
        return merged ?? held
      },
    },
  })
}

export function useSegmentComingEvents(segment: Readonly<Ref<SportSegmentSettings>>) {
  return useEventsBlock({
    updateInterval: computed(() => segment.value.comingUpdateInterval),
    async load({ silent }, vTag) {
      const request = { filters: getComingPeriod(segment.value), sportFamily: segment.value.sportFamily, vTag, silent }
      const answer = toHeldResponse(await getSportlineApiService().loadComingEvents(request))
      // The held list keeps prematch events alone, even if the answer contains others. It is
      // frozen on its top level.
      return Object.freeze(SportEventsResponseUtils.filterEventsResponseByTypes(answer, [SportlineType.Prematch]))
    },
  })
}
