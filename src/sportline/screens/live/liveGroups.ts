/*
 * Sorts what the live store holds into the groups of the live page: sports, favourites, streams
 * and coming events. The same selected filter goes to every group builder, so it is settled first.
 * It reads the store and changes nothing in it.
 */
import type { SportElement, useSportlineLiveStore } from '@/sportline/data'
import { createComingGroups, createFavoriteGroup, createMainGroup, createStreamGroup } from '../segment/segmentGroup'
import type { SegmentGroups } from '../segment/useSegmentPage'

/** Among all events, so many sports are open until the customer says otherwise. */
const openSports = 5

const urlNameOf = ({ sport }: SportElement) => sport.navigationParameters.urlName

export function buildLiveGroups(store: ReturnType<typeof useSportlineLiveStore>): SegmentGroups<SportElement> {
  // The address may name a sport by the server's family; its tab goes by the URL name.
  const selectedSport = store.sportElementSelectedInFilter
  const selectedFilter = selectedSport ? urlNameOf(selectedSport).toLowerCase() : store.selectedFilter

  const sports = store.sportElementsForFilter.map((filterElement) => {
    const { id, representation } = filterElement.sport
    const urlName = urlNameOf(filterElement)
    // Either map may lack the sport, as the filter's list is what decides which sports get a
    // group.
    const liveElement = store.liveEventsSportsMap.get(urlName)
    const prematchElement = store.comingEventsSportsMap.get(urlName)
    const group = createMainGroup({ id, urlName }, { filterElement, liveElement, prematchElement }, selectedFilter)
    return { ...group, expandKey: `live-${representation.family}` }
  })
  // Empty sports are dropped before the cut, so they use up no place: with the second of seven
  // empty, the first and the third to sixth open. The test further down compares by identity, so
  // these must be the very objects in `sports`.
  const open = sports.filter(({ isEmpty }) => !isEmpty).slice(0, openSports)

  return {
    selectedFilter,
    main: sports.map((group) => ({ ...group, isOpenByDefault: open.includes(group) })),
    favorite: store.hasFavoritesOptimistic ? [createFavoriteGroup('favorite', selectedFilter)] : [],
    streams: store.customerStreamsSportEventsList.map((element) =>
      createStreamGroup(`stream${element.sport.id}`, element, selectedFilter),
    ),
    coming: createComingGroups(
      (element) => `coming-${element.sport.id}_${urlNameOf(element)}`,
      store.compiledComingSports,
      selectedFilter,
    ),
  }
}
