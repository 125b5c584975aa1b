/** The part of the line that a call asks for, and that an event belongs to. */
export enum BetlineType {
  All = 'all',
  /**
   * The value goes into the request path as it stands: events/inplay, not events/live.
   */
  Live = 'inplay',
  Outright = 'outright',
  Prematch = 'prematch',
  Planed = 'planed',
  Virtual = 'virtual',
}

/**
 * Several flags travel in one parameter, joined by commas: RegionFullInfo and UrlNamesV2 give
 * flags=reg%2Curlv2.
 */
export enum BetlineFlag {
  WithSportMarketGroups = 'smg',
  UseSportMarketTypesForMainMarkets = 'mm2',
  RegionFullInfo = 'reg',
  UseRunnersCount = 'rrc',
  NoDuplicate = 'nodup',
  UrlNamesV2 = 'urlv2',
  OutrightExtendedMarketLayout = 'outv2',
}

/**
 * Upper and lower case differ between members and reach the server unchanged, as in
 * order=SPORT_THEN_KICKOFF.
 */
export enum BetlineEventsOrder {
  Structured = 'STRUCTURED',
  Unsorted = 'UNSORTED',
  SportLeagueKickoff = 'sport-league-kickoff',
  SportKickoff = 'sport-kickoff',
  SportThenKickoff = 'SPORT_THEN_KICKOFF',
}

export enum BetlineEventStatus {
  OPEN = 'OPEN',
  SUSPENDED = 'SUSPENDED',
  CLOSED = 'CLOSED',
  PASSIVATED = 'PASSIVATED',
  DISABLED = 'DISABLED',
}

export enum BetlineWidgetType {
  BETRADAR = 'BETRADAR',
  LSPORTS = 'LSPORTS',
  BET_GENIUS = 'BETGENIUS',
  NONE = 'NONE',
}

/**
 * There is no draw here, so a competitor with homeAway 'DRAW' fails the event guard.
 */
export enum CompetitorSide {
  Host = 'HOME',
  Guest = 'AWAY',
}

export enum BetlineTimeDirection {
  Direct = 'DIRECT',
  Reverse = 'REVERSE',
}

/**
 * A tag outside this list fails its runner, and through the runner the whole market.
 */
export enum RunnerTag {
  YES = 'YES',
  NO = 'NO',
  UNDER = 'UNDER',
  OVER = 'OVER',
  ODD = 'ODD',
  EVEN = 'EVEN',
  HOME = 'HOME',
  DRAW = 'DRAW',
  AWAY = 'AWAY',
  NEITHER = 'NEITHER',
  BOTH = 'BOTH',
  COMPETITOR = 'COMPETITOR',
  RANGE = 'RANGE',
  SCORE = 'SCORE',
  OTHER = 'OTHER',
  HOMEDRAW = 'HOMEDRAW',
  HOMEAWAY = 'HOMEAWAY',
  DRAWAWAY = 'DRAWAWAY',
}
