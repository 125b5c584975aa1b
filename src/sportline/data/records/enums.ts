/** Live is 0: never test a kind for truth. */
export enum SportlineType {
  Live,
  Prematch,
  /** A competition as a whole, with a list of participants instead of host and guest. */
  Outright,
}

/** Of an event, a market and a runner alike. Open is 0: never test a status for truth. */
export enum SportEventStatus {
  Open,
  Suspended,
  Closed,
}

export enum SportEventMatchPhase {
  PreGame = 'PRE_GAME',
  InPlay = 'IN_PLAY',
  GameAbandoned = 'GAME_ABANDONED',
  BreakInPlay = 'BREAK_IN_PLAY',
  Overtime = 'OVERTIME',
  PostGame = 'POST_GAME',
}

export enum SportSegmentId {
  Default = 'default',
  CyberSport = 'cyberSport',
}

export interface SportSegment {
  id: SportSegmentId
}

export const sportSegmentsById: Readonly<Record<SportSegmentId, SportSegment>> = Object.freeze({
  [SportSegmentId.Default]: Object.freeze({ id: SportSegmentId.Default }),
  [SportSegmentId.CyberSport]: Object.freeze({ id: SportSegmentId.CyberSport }),
})

export enum SportWidgetType {
  SPORTRADAR = 'SPORTRADAR',
  LSPORTS = 'LSPORTS',
  BET_GENIUS = 'BETGENIUS',
  NONE = 'NONE',
}

/** Tells the screens how to head the price columns of a market. */
export enum MarketTypeSign {
  HomeDrawAway = 'HomeDrawAway',
  HomeAway = 'HomeAway',
  YesNo = 'YesNo',
  UnderOver = 'UnderOver',
  OddEven = 'OddEven',
  Default = 'Default',
}

export enum ProgressTimeDirection {
  /** Time played, shown as it came. */
  None = 'None',
  /** Time left, shown as it came. */
  ReversedNone = 'ReversedNone',
  /** Time played, running. */
  Direct = 'Direct',
  /** Time left, running. */
  Reversed = 'Reversed',
}

export function isStaticTimeDirection(direction?: ProgressTimeDirection | null): boolean {
  return direction !== ProgressTimeDirection.Direct && direction !== ProgressTimeDirection.Reversed
}

export enum CompetitorLogoSource {
  Scores = 'scores',
  Manual = 'manual',
}

/** The tabs of a filter bar that are not a sport. */
export enum CustomFilter {
  TopLeagues = 'TopLeagues',
  AllLeagues = 'AllLeagues',
  MyFavoriteLeagues = 'MyFavoriteLeagues',
  MyFavoriteEvents = 'Favorite',
  AllEvents = 'AllEvents',
  None = 'None',
  Stream = 'Stream',
  Favorites = MyFavoriteEvents,
  ZeroMargin = 'Margin-0',
}

export enum SportFilterKind {
  CUSTOM = 'custom-filter',
  SPORT = 'sport-filter',
}

/** The slides in the header of the event page. */
export enum EventDetailsSlideId {
  Info = 'info',
  LiveWidget = 'live-widget',
  LiveStream = 'live-stream',
}
