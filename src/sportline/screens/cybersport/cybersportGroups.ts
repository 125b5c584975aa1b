/*
 * Turns the cybersport store into the groups that a segment page draws: main, favorite, streams
 * and coming. The filter selected in the store is read once and handed to all of them, so they
 * agree on what is open. A discipline of the main list is joined by region id with its live and
 * its prematch element.
 */
import type { RegionElement, useSportlineCybersportStore } from '@/sportline/data'
import { createComingGroups, createFavoriteGroup, createMainGroup, createStreamGroup } from '../segment/segmentGroup'
import type { SegmentGroups } from '../segment/useSegmentPage'

const urlNameOf = ({ region }: RegionElement) => region.navigationParameters.urlName.toLowerCase()

/**
 * Compares region ids and does not look at the map's keys. A discipline that is absent from the
 * map gives undefined, and its main group is built all the same.
 */
const findRegion = (disciplines: Readonly<Record<string, RegionElement>>, id: string) =>
  Object.values(disciplines).find(({ region }) => region.id === id)

export function buildCybersportGroups(
  store: ReturnType<typeof useSportlineCybersportStore>,
): SegmentGroups<RegionElement> {
  const { selectedFilter } = store
  return {
    selectedFilter,
    main: (store.disciplinesList ?? []).map((filterElement) => {
      const { id } = filterElement.region
      const liveElement = findRegion(store.liveDisciplinesMap, id)
      const prematchElement = findRegion(store.comingDisciplinesMap, id)
      const elements = { filterElement, liveElement, prematchElement }
      return createMainGroup({ id, urlName: urlNameOf(filterElement) }, elements, selectedFilter)
    }),
    favorite: store.hasFavoritesOptimistic ? [createFavoriteGroup('favorite-cybersport', selectedFilter)] : [],
    streams: store.customerStreamsDisciplinesList.map((element) =>
      createStreamGroup(`stream-${urlNameOf(element)}`, element, selectedFilter),
    ),
    coming: createComingGroups(
      (element) => `coming-${urlNameOf(element)}`,
      store.compiledComingDisciplinesList,
      selectedFilter,
    ),
  }
}
