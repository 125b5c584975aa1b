// What pages share. Components are taken by their files, from `rows/` and `filters/`.
export { useSportEventsMeta } from './sportEventsMeta'
export { whileActive } from './whileActive'

export {
  injectListSettings,
  provideGetMainHeaderHeight,
  provideIsSlipSelected,
  provideSportEventsSettings,
  SportEventsListInjectionKey,
  type SportEventsListSettings,
} from './rows/listProviders'

export { emitCatalogClick } from './rows/catalogClick'
export { useSportEventListItemIcons } from './rows/icons'
export { useNearScreen } from './rows/nearScreen'
export { buildSlipCaption, isSameSlipEntry, toSlipMarket, type SlipMarket } from './rows/slipItem'
export { useEventLink } from './rows/useEventLink'
export { useExpandableElement, type ExpandableElementProps } from './rows/useExpandableElement'
export { usePriceMove } from './rows/usePriceMove'
export { useRunner } from './rows/useRunner'
export { useSportEventInfo } from './rows/useSportEventInfo'

export {
  MarketTypeSelectionInjectionKey,
  provideMarketColumn,
  selectMarketTypeForColumn,
  type MarketTypeSelectionSettings,
  type SelectMarketTypeOptions,
} from './rows/columns/marketColumn'
export { defaultMarketColumnsOptions, placeRunnersInColumns } from './rows/columns/placeRunners'
export { useHeadlineLabels } from './rows/columns/useHeadlineLabels'

export type { GetLeagueTitle, GetRegionTitle } from './rows/headlines/headlineTitles'
export { useExpandableHeadline } from './rows/headlines/useExpandableHeadline'

export { vTimer } from './rows/live/timer'
export { useLiveStatus } from './rows/live/useLiveStatus'

export type { FilterItem } from './filters/filterItem'
export { getRegionFamilyFlagName } from './filters/useFavoriteRegionsTabs'
export { useSportEventsTab, type SportEventsTabEvents } from './filters/useSportEventsTab'
export { useSwiperSlideToActive } from './filters/useSwiperSlideToActive'
