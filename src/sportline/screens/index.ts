// What pages share. Components are taken by their files, from `rows/` and `filters/`.
export { coverFirstVisit } from './coverFirstVisit'
export { useSportEventsMeta } from './sportEventsMeta'
export { whileActive } from './whileActive'

export {
  provideGetMainHeaderHeight,
  provideIsSlipSelected,
  provideSportEventsSettings,
  SportEventsListInjectionKey,
} from './rows/listProviders'

export { useSportEventListItemIcons } from './rows/icons'
export { useNearScreen } from './rows/nearScreen'
export { buildSlipCaption, toSlipMarket, type SlipMarket } from './rows/slipItem'
export { usePriceMove } from './rows/usePriceMove'
export { useRunner } from './rows/useRunner'

export { MarketTypeSelectionInjectionKey } from './rows/columns/marketColumn'

export type { GetLeagueTitle, GetRegionTitle } from './rows/headlines/headlineTitles'

export { vTimer } from './rows/live/timer'
export { useLiveStatus } from './rows/live/useLiveStatus'

export { useSwiperSlideToActive } from './filters/useSwiperSlideToActive'
