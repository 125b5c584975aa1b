import type {
  League,
  MarketsColumn,
  MarketType,
  OutrightSportEvent,
  Region,
  Sport,
  SportEvent,
  SportsListFilter,
} from '../records/types'

export interface SportEventsCounters {
  live: number
  prematch: number
  outright: number
  total: number
}

export interface SportEventElement<Event extends SportEvent = SportEvent> {
  sportEvent: Event
}

interface ListElement {
  /** Unique within the parent, also when a region or league comes twice. */
  key: string
  /** One for each market type found below, in the order of first appearance. */
  marketTypes: readonly MarketType[]
  counters: SportEventsCounters
}

export interface LeagueElement extends ListElement {
  league: League
  /** Live and pre-match events. */
  sportEvents: readonly SportEventElement[]
  outrightEvents: readonly SportEventElement<OutrightSportEvent>[]
  /** The kick-off filter that the element was cut to. */
  usedFilter?: SportsListFilter | undefined
}

export interface RegionElement extends ListElement {
  region: Region
  leagues: readonly LeagueElement[]
}

export interface SportElement extends ListElement {
  sport: Sport
  regions: readonly RegionElement[]
  marketsColumns: readonly MarketsColumn[]
}

export interface SportsListLeagueElement {
  league: League
  region: Region
  counters: SportEventsCounters
}

export interface SportsListRegionElement {
  region: Region
  leagues: readonly SportsListLeagueElement[]
  counters: SportEventsCounters
}

/** A sport of the sports list, which counts events but holds none. */
export interface SportsListSportElement {
  sport: Sport
  leaguesCount: number
  regions: readonly SportsListRegionElement[]
  counters: SportEventsCounters
}
