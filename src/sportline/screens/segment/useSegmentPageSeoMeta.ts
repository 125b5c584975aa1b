/*
 * Gives a segment page's meta templates their parameters. The page hands in refs and two
 * predicates, and the computed values below read them, so the result follows the sport, the region
 * and the groups shown. Until `isReady` is true it is an empty object; after that a missing sport
 * or region gives empty strings.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { joinMetaLists, type MetaParameters } from '@/core/app/ui-state/page-meta'
import { buildSportEventsSeoMetaList, type RegionElement, type SportElement } from '@/sportline/data'
import { computed, type Ref } from 'vue'
import type { SegmentGroup } from './segmentGroup'

export interface SegmentSeoSources {
  isReady: Readonly<Ref<boolean>>
  activeSportElement: Readonly<Ref<SportElement | null>>
  activeRegionElement?: Readonly<Ref<RegionElement | null>> | undefined
  groupsForDisplay: Readonly<Ref<readonly SegmentGroup[]>>
  canShowLiveForGroup: (group: SegmentGroup) => boolean
  canShowPrematchForGroup: (group: SegmentGroup) => boolean
}

/** What the templates of the page's title and structured data may name. */
export function useSegmentPageSeoMeta(sources: SegmentSeoSources) {
  const router = useAppRouter()
  const sport = computed(() => sources.activeSportElement.value?.sport)
  const region = computed(() => sources.activeRegionElement?.value?.region)

  // A group yields its live element before its prematch one. Where a predicate says no,
  // `undefined` takes the place and still goes to the builder, which has to accept it.
  const sportEvents = computed(() =>
    sources.groupsForDisplay.value
      .flatMap((group) => [
        sources.canShowLiveForGroup(group) ? group.liveElement : undefined,
        sources.canShowPrematchForGroup(group) ? group.prematchElement : undefined,
      ])
      .flatMap((element) => buildSportEventsSeoMetaList(element, { router, sport: sport.value })),
  )

  const seoMetaInfo = computed<MetaParameters>(() => {
    if (!sources.isReady.value) return {}
    return {
      sport: sport.value?.name ?? '',
      sportFamily: sport.value?.navigationParameters.urlName ?? '',
      sportEmoji: sport.value?.representation.emoji ?? '',
      region: region.value?.name ?? '',
      regionUrlName: region.value?.navigationParameters.urlName ?? '',
      regionFamily: region.value?.representation.icon ?? '',
      sportEvents: {
        // A getter: the dates of a thousand events are formatted only when a template asks for them.
        get value() {
          // Read by whoever asks for `value`, not while `seoMetaInfo` is computed, so a change of
          // the events alone does not compute `seoMetaInfo` again.
          return sportEvents.value
        },
        merge: joinMetaLists,
      },
    }
  })

  return { seoMetaInfo }
}
