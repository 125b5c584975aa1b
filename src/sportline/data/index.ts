// The frame imports this file too, and gets only the modules that it uses: keep it to re-exports.
export { eventsPerTask } from './refresh/giveWay'
export * from './wire/betlineApi'
export {
  filterCorruptedEvents,
  filterCorruptedEventsChangesResponse,
  filterCorruptedEventsResponse,
  reportCorruptedEvents,
} from './wire/corruptedEvents'
export * from './wire/enums'
export * from './wire/frames'
export { isSportEventResponse, isSportResponse } from './wire/guards'
export * from './wire/references'
export * from './wire/statistics'
export type * from './wire/types'

export * from './records/buildMarkets'
export * from './records/buildMatchProgress'
export * from './records/buildSport'
export * from './records/buildSportEvent'
export * from './records/colors'
export {
  isLeagueChanged,
  isRegionChanged,
  isSportChanged,
  isSportFamilyEquals,
  isSportIdEquals,
} from './records/comparisons'
export * from './records/contrast'
export * from './records/dateTimeRangeUtils'
export * from './records/enums'
export * from './records/esportIcons'
export * from './records/guards'
export * from './records/listFilter'
export * from './records/matchProgressFormat'
export * from './records/navigationParameters'
export * from './records/options'
export * from './records/RegionFamily'
export * from './records/SportFamily'
export { SportlineParseError } from './records/SportlineParseError'
export * from './records/sportTables'
export type * from './records/types'

export * from './tree/counters'
export * from './tree/filters'
export * from './tree/guards'
export * from './tree/share'
export * from './tree/SportEventsListBuilder'
export * from './tree/SportEventsResponseMerger'
export * from './tree/SportEventsResponseParser'
export * from './tree/SportEventsResponseUtils'
export * from './tree/SportlineResponseMappings'
export * from './tree/SportsListBuilder'
export type * from './tree/types'

export { useSportlineSettingsStore } from './settings/settings.store'

export * from './service/requests'
export * from './service/SportlineApiService'

export * from './refresh/LastUpdateTracker'
export * from './refresh/StoreConditionWatcher'
export * from './refresh/useBackgroundRequests'
export * from './refresh/usePriceExpiry'

export type { RunnerOddsChange, RunnerStatusChange } from './changes/applyChanges'
export * from './changes/cacheStorage.store'
export * from './changes/eventsStorage.module'
export { useSportlineGlobalEvents } from './changes/globalEvents.store'
export * from './changes/holders'

export * from './links/navigateIfAllowed'
export * from './links/navigation.store'
export * from './links/pageIdentifier'
export * from './links/pageLinks'
export * from './links/redirectInfo.store'
export * from './links/seoMeta'
export * from './links/useSportlineRedirectFromEmptyPage'

export * from './favourites/customerSportEvents.module'
export * from './favourites/enums'
export * from './favourites/providedFavorites'
export * from './favourites/provideFavoriteSportEvents'
export * from './favourites/streamEvents.store'
export * from './favourites/useCustomerFavorites'
export * from './favourites/useFavoriteEventsStoreComposition'
export * from './favourites/useFavoriteLeague'

export * from './widgets/fetchLeagueStandings'
export * from './widgets/widgets.store'

// The stores of the pages.
export * from './home/HeadlineMatchesListBuilder'
export { useHomeModule, type HomeContext, type HomePromotion } from './home/home.module'
export { useHomeTotalsStore } from './home/homeTotals.store'

export * from './segment/cybersport.store'
export * from './segment/live.store'

export * from './sports/sports.store'
export * from './sports/sportsTree.store'

export * from './region/region.module'

export * from './event/eventDetails.module'
export * from './event/SportEventDetailsBuilder'
export { useSportlineEventDetailsStore } from './event/eventDetails.store'

export * from './statistics/confrontationBlocks'
export * from './statistics/eventStatistic.store'
export * from './statistics/useEventAnswer'
