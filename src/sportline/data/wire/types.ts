import type { SportEventMatchPhase } from '../records/enums'
import type {
  BetlineEventStatus,
  BetlineTimeDirection,
  BetlineType,
  BetlineWidgetType,
  CompetitorSide,
  RunnerTag,
} from './enums'

/** Within one answer a league, region or sport is sent in full once, and afterwards like this. */
export interface ResponseReference {
  id: number
}

/** One column of a sport's lists. */
export interface MainMarketResponse {
  /** The market type that the column shows by preference. */
  id: number
  name: string
  altMarketTypeIds: readonly number[]
  weight: number
}

export interface MarketGroupResponse {
  id: number
  name: string
  marketTypeIds: readonly number[]
}

export interface SportResponse {
  id: number
  name: string
  weight: number
  family: string
  mainMarkets?: readonly MainMarketResponse[] | undefined
  marketGroups?: readonly MarketGroupResponse[] | undefined
}

export interface RegionResponse {
  id: number
  name: string
  nameDefault: string
  url: string
  /** The key of the region's flag, or of a cybersport discipline. */
  family?: string | null | undefined
}

/** A league as the sports answer lists it, under its sport and region. */
export interface SportsListLeagueResponse {
  id: number
  name: string
  nameDefault: string
  url: string
  prematch?: number | undefined
  inplay?: number | undefined
  outright?: number | undefined
  top?: boolean | undefined
  topOrder?: number | undefined
  weight?: number | undefined
  hasZeroMarginEvents?: boolean | undefined
}

export interface LeagueResponse extends SportsListLeagueResponse {
  region: RegionResponse | ResponseReference
  sport: SportResponse | ResponseReference
}

export interface CompetitorResponse {
  id: number
  name: string
  homeAway: CompetitorSide
  type?: string | undefined
  logo?: string | undefined
  /** "SCORES" for a logo of the scores provider; any other was set by hand. */
  logoSource?: string | undefined
}

export interface ProgressTimeResponse {
  minutes?: number | undefined
  seconds?: number | undefined
}

export interface FullProgressResponse {
  score?: string | undefined
  time?: ProgressTimeResponse | undefined
  additionalTime?: ProgressTimeResponse | undefined
  timeDirection?: BetlineTimeDirection | undefined
}

export interface LiveStatusResponse {
  stage: string
  score: string
  /** A time such as "45+2'", or the points of the current game. */
  progress?: string | undefined
  setScores?: string | undefined
  penaltyScore?: string | undefined
  fullProgress?: FullProgressResponse | undefined
  /** When the server made this status; running clocks count from it. */
  createAt?: number | undefined
}

export interface RunnerResponse {
  id: number
  name: string
  open: boolean
  /** Row in the market's grid. */
  r: number
  /** Column in the market's grid. */
  c: number
  tags: readonly RunnerTag[]
  price: number
  priceStr?: string | undefined
  handicap?: string | undefined
}

export interface MarketResponse {
  id: number
  marketTypeId: number
  name: string
  runners: readonly RunnerResponse[]
  open: boolean
  primary: boolean
  cols: number
  selectionTypes?: readonly RunnerTag[] | undefined
  handicap?: string | undefined
  hasZeroMargin?: boolean | undefined
}

export interface SportEventResponse {
  id: number
  name: string
  nameDefault: string
  competitors: readonly CompetitorResponse[]
  kickoff: number
  lastUpdated: number
  league: LeagueResponse | ResponseReference
  betline: BetlineType
  url: string
  /** Absent means suspended. */
  open?: boolean | undefined
  status?: BetlineEventStatus | undefined
  matchPhase?: SportEventMatchPhase | undefined
  marketsCount?: number | undefined
  runnersCount?: number | undefined
  liveStatus?: LiveStatusResponse | undefined
  markets?: readonly MarketResponse[] | undefined
  widgetId?: string | undefined
  widgetType?: BetlineWidgetType | undefined
  widgetVirtual?: boolean | undefined
  hasMarketWithZeroMargin?: boolean | undefined
}

interface ListResponse {
  totalCount: number
  /** The version of this list, to be sent with the next changes call. "invalid": ask for the list in full. */
  vtag?: string | undefined
  enabled?: boolean | undefined
}

export interface GetEventsResponse<Event = SportEventResponse> extends ListResponse {
  events: readonly Event[]
}

export interface GetEventsChangesResponse<Event = SportEventResponse> extends ListResponse {
  /** In spite of the call's name, the complete list: it replaces what is held. */
  data: readonly Event[]
}

/** The form in which stores hold answers. */
export type SportEventsResponse = GetEventsResponse

/** What a load gives that asks for changes first. */
export type EventsOrChangesResponse = GetEventsResponse | GetEventsChangesResponse

export interface GetCountersResponse {
  hideClosed: number
  zeroMarginMarkets: number
}

export interface SportsListRegionResponse extends RegionResponse {
  leagues: readonly SportsListLeagueResponse[]
}

export interface SportsListSportResponse extends SportResponse {
  regions: readonly SportsListRegionResponse[]
}

export type GetSportsResponse = readonly SportsListSportResponse[]

/** A merged answer fills `total` and `events`, a split one the other four. */
interface HeadlineResponse<List> {
  total?: number | null | undefined
  events?: List | null | undefined
  liveTotal?: number | null | undefined
  live?: List | null | undefined
  prematchTotal?: number | null | undefined
  prematch?: List | null | undefined
}

export type GetHeadlineEventsResponse<Event = SportEventResponse> = HeadlineResponse<GetEventsResponse<Event>>
export type GetHeadlineChangesEventsResponse<Event = SportEventResponse> = HeadlineResponse<
  GetEventsChangesResponse<Event>
>
