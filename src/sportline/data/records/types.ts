import type { KickoffPeriod } from '@/api'
import type { RunnerTag } from '../wire/enums'
import type {
  CompetitorLogoSource,
  MarketTypeSign,
  ProgressTimeDirection,
  SportEventMatchPhase,
  SportEventStatus,
  SportlineType,
  SportSegment,
  SportWidgetType,
} from './enums'

// The four below are aliases, not interfaces, because only an alias passes as the parameters of a route.
export type SportNavigationParameters = { urlName: string }
export type RegionNavigationParameters = { id: string; urlName: string; sportFamily: string }
export type LeagueNavigationParameters = RegionNavigationParameters & { regionUrlName: string }
export type SportEventNavigationParameters = LeagueNavigationParameters & { leagueUrlName: string }

/** What a line page shows, as its URL says it. */
export interface SportlinePageIdentifier {
  /** Empty when the URL names no sport. */
  sportFamily: string
  regionUrlName?: string | undefined
  regionId?: string | undefined
  leagueUrlName?: string | undefined
  leagueId?: string | undefined
  sportEventUrlName?: string | undefined
  sportEventId?: string | undefined
  /** Developers may ask for the statistics of another event than the one shown. */
  statisticId?: string | undefined
}

export interface ThemedColor {
  dark?: string | undefined
  light?: string | undefined
}

/** A sport has three names: its id, the server's family, and a URL name that the site configuration may set. */
export interface Sport {
  id: string
  name: string
  /** The URL name. The server's family stands in `representation`. */
  family: string
  segment: SportSegment
  representation: {
    family: string
    icon: string
    emoji: string
    /** Its clocks run in seconds. */
    useFullProgress: boolean
    weight: number
    background: ThemedColor
  }
  navigationParameters: SportNavigationParameters
}

export interface Region {
  id: string
  name: string
  /** The region's id when the server names no family. */
  regionFamily: string
  representation: { icon: string | null }
  navigationParameters: RegionNavigationParameters
}

export interface League {
  id: string
  /** The ids of sport and league, as in "1_25"; favourites are kept by it. */
  key: string
  name: string
  top: boolean
  topOrder?: number | undefined
  weight?: number | undefined
  navigationParameters: LeagueNavigationParameters
  hasZeroMargin: boolean
}

export interface HostGuestPair<Value> {
  host: Value
  guest: Value
}

export interface Competitor {
  id: string
  name: string
  logo?: string | undefined
  logoMeta?: { source?: CompetitorLogoSource | undefined } | undefined
}

export interface Runner {
  eventId: string
  marketId: string
  id: string
  name: string
  /** The price as it is shown. */
  value: string
  price: number
  /** Open only while its market and its event are. */
  status: SportEventStatus
  column: number
  row: number
  handicap?: string | undefined
  selected?: boolean | undefined
  pending?: boolean | undefined
}

export interface MarketType {
  id: string
  name: string
  columns: number
  sign: MarketTypeSign
  /** The outcome of the runner in each column, where it has a tag. The sign does not tell their order. */
  columnTags?: readonly (RunnerTag | undefined)[] | undefined
}

export interface Market {
  eventId: string
  id: string
  name: string
  type: MarketType
  isPrimary: boolean
  status: SportEventStatus
  runners: readonly Runner[]
  columns: number
  handicap?: string | undefined
  hasZeroMargin: boolean
}

export interface MarketGroup {
  id: string
  name: string
  marketTypeIds: readonly string[]
}

/** One price column of a sport's lists. */
export interface MarketsColumn {
  /** Its position, from "0". */
  id: string
  name: string
  /** The ids of the market types that may fill it, best first. */
  marketsPriority: readonly string[]
}

export interface LiveWidget {
  id: string
  type: SportWidgetType
  /** As the server writes it, not in lower case. */
  sportFamily: string
  isVirtual: boolean
}

export interface Score extends HostGuestPair<string> {
  delimiter?: string | undefined
}

/** Not normalised: seconds may be 60 or more, and both may be negative. Use `progressTimeToTotalSeconds`. */
export interface ProgressTime {
  minutes: number
  seconds: number
}

export interface MatchProgress {
  stage: string
  totalScore: Score
  /** The scores of the periods or sets. */
  totalScoreDetails: HostGuestPair<readonly string[]>
  /** Which side is at bat or serves. */
  innings: HostGuestPair<boolean>
  penaltyScore?: Score | undefined
  /** The score inside the current game or set. */
  currentSetScore?: Score | undefined
  mainTime?: ProgressTime | undefined
  additionalTime?: ProgressTime | undefined
  timeDirection: ProgressTimeDirection
  /** The server's time at which a running clock showed these times. */
  readAt?: number | undefined
}

export interface SportEventMarkets {
  markets: readonly Market[]
  marketGroups: readonly MarketGroup[]
  /** How many the event has in all; lists bring only a few. */
  moreCount: { markets?: number | undefined; runners?: number | undefined }
}

export interface BaseSportEvent extends SportEventMarkets {
  id: string
  name: string
  status: SportEventStatus
  kickoff: number
  /** The server's stamp or, after a change from the slip, the phone's time: no proof that nothing changed. */
  lastUpdated?: number | undefined
  navigationParameters: SportEventNavigationParameters
  matchPhase: SportEventMatchPhase
  hasZeroMargin: boolean
}

export interface PrematchSportEvent extends BaseSportEvent {
  type: SportlineType.Prematch
  competitors: HostGuestPair<Competitor>
}

export interface LiveSportEvent extends BaseSportEvent {
  type: SportlineType.Live
  competitors: HostGuestPair<Competitor>
  liveWidget: LiveWidget | null
  matchProgress: MatchProgress
}

export interface OutrightSportEvent extends BaseSportEvent {
  type: SportlineType.Outright
  competitors: readonly Pick<Competitor, 'id' | 'name'>[]
  leagueName: string
  marketName: string
}

export type SportEvent = LiveSportEvent | PrematchSportEvent | OutrightSportEvent

export interface SportEventPlace {
  sport: Sport
  region: Region
  league: League
}

export type LiveSportEventDetails = LiveSportEvent & SportEventPlace
export type PrematchSportEventDetails = PrematchSportEvent & SportEventPlace
export type OutrightSportEventDetails = OutrightSportEvent & SportEventPlace

/** An event as the event page holds it. */
export type SportEventDetails = LiveSportEventDetails | PrematchSportEventDetails | OutrightSportEventDetails

/** An absent end is open. */
export interface DateTimeRange {
  from?: number | undefined
  to?: number | undefined
}

/** The kick-off filter of a list page. */
export interface SportsListFilter {
  activeKickoffPeriod: KickoffPeriod
  customDateFrom?: number | null | undefined
  customDateTo?: number | null | undefined
  /** Only events of this kind. */
  sportlineType?: SportlineType | string | undefined
}
