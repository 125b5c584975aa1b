/*
 * Checks at run time that a value has the shape its record type promises, and narrows it for the
 * compiler. Small guards are gathered in tables of members, `recordGuard` turns a table into a
 * guard, and that guard can serve as a member of a larger table. The constants are evaluated from
 * top to bottom, so a guard has to stand above the tables that use it. All events share one table,
 * which is spread and extended for the details and then for each kind.
 */
import { KickoffPeriod } from '@/api'
import {
  arrayOfGuard,
  enumValueGuard,
  isArray,
  isArrayOfStrings,
  isBoolean,
  isNil,
  isNull,
  isNumber,
  isOptionalBoolean,
  isOptionalNumber,
  isOptionalString,
  isString,
  isStringOrNull,
  isUndefined,
  isValidObject,
  type Guard,
  type GuardMap,
} from '@/core/guards'
import {
  CustomFilter,
  MarketTypeSign,
  ProgressTimeDirection,
  SportEventMatchPhase,
  SportEventStatus,
  SportlineType,
  SportSegmentId,
} from './enums'
import type {
  BaseSportEvent,
  Competitor,
  HostGuestPair,
  League,
  LeagueNavigationParameters,
  LiveSportEventDetails,
  LiveWidget,
  Market,
  MarketsColumn,
  MarketType,
  MatchProgress,
  PrematchSportEventDetails,
  Region,
  RegionNavigationParameters,
  Runner,
  Sport,
  SportlinePageIdentifier,
  SportsListFilter,
} from './types'

/** The console is told which member failed; members that are not listed are allowed. */
/* @__NO_SIDE_EFFECTS__ */
export function recordGuard<Shape>(members: GuardMap): Guard<Shape> {
  // Nothing ties the table to `Shape`: the compiler believes the annotation. A member added to a
  // type is checked only once it is added to the table too.
  return (value): value is Shape => isValidObject(value, members)
}

export const isSportEventStatus = enumValueGuard(SportEventStatus)
export const isMatchPhase = enumValueGuard(SportEventMatchPhase)
export const isProgressTimeDirection = enumValueGuard(ProgressTimeDirection)
export const isSportlineType = enumValueGuard(SportlineType)
export const isCustomFilter = enumValueGuard(CustomFilter)
export const isKickoffPeriod = enumValueGuard(KickoffPeriod)

/**
 * Strict comparison matters here, as Live is 0: neither false nor "0" passes for it.
 */
export function isLiveSportlineType(value: unknown): value is SportlineType.Live {
  return value === SportlineType.Live
}

export function isPrematchSportlineType(value: unknown): value is SportlineType.Prematch {
  return value === SportlineType.Prematch
}

export function isOutrightSportlineType(value: unknown): value is SportlineType.Outright {
  return value === SportlineType.Outright
}

/**
 * Spread into many of the tables below, so a member added here is demanded of all those records at
 * once.
 */
const named = { id: isString, name: isString }
const regionParameters = { id: isString, urlName: isString, sportFamily: isString }
/**
 * Each level of the address adds to the one before: a league needs its region's URL name as well,
 * and an event, further down, also its league's.
 */
const leagueParameters = { ...regionParameters, regionUrlName: isString }

export const isRegionNavigationParameters = recordGuard<RegionNavigationParameters>(regionParameters)
export const isLeagueNavigationParameters = recordGuard<LeagueNavigationParameters>(leagueParameters)

/**
 * The background colours are not listed, so a sport without them passes; `getThemedColor` then
 * gives undefined.
 */
export const isSport = recordGuard<Sport>({
  ...named,
  family: isString,
  segment: recordGuard({ id: enumValueGuard(SportSegmentId) }),
  representation: recordGuard({
    family: isString,
    icon: isString,
    emoji: isString,
    useFullProgress: isBoolean,
    weight: isNumber,
  }),
  navigationParameters: recordGuard({ urlName: isString }),
})

export const isRegion = recordGuard<Region>({
  ...named,
  regionFamily: isString,
  representation: recordGuard({ icon: isStringOrNull }),
  navigationParameters: isRegionNavigationParameters,
})

export const isLeague = recordGuard<League>({
  ...named,
  key: isString,
  top: isBoolean,
  topOrder: isOptionalNumber,
  weight: isOptionalNumber,
  navigationParameters: isLeagueNavigationParameters,
  hasZeroMargin: isBoolean,
})

export const isRunner = recordGuard<Runner>({
  ...named,
  eventId: isString,
  marketId: isString,
  value: isString,
  price: isNumber,
  status: isSportEventStatus,
  column: isNumber,
  row: isNumber,
  handicap: isOptionalString,
  selected: isOptionalBoolean,
  pending: isOptionalBoolean,
})

export const isMarketType = recordGuard<MarketType>({
  ...named,
  columns: isNumber,
  sign: enumValueGuard(MarketTypeSign),
})

/**
 * `columns` is demanded here and in `type`: a market without its own number fails even if its type
 * has one.
 */
export const isMarket = recordGuard<Market>({
  ...named,
  eventId: isString,
  type: isMarketType,
  isPrimary: isBoolean,
  status: isSportEventStatus,
  runners: arrayOfGuard(isRunner),
  columns: isNumber,
  handicap: isOptionalString,
  hasZeroMargin: isBoolean,
})

export const isMarketsColumn = recordGuard<MarketsColumn>({ ...named, marketsPriority: isArrayOfStrings })

export const isLiveWidget = recordGuard<LiveWidget>({
  id: isString,
  type: isString,
  sportFamily: isString,
  isVirtual: isBoolean,
})

/**
 * Any string will do as the source; it is not compared with `CompetitorLogoSource`.
 */
export const isCompetitorLogoMeta = recordGuard<NonNullable<Competitor['logoMeta']>>({ source: isOptionalString })

/**
 * A list of guards names alternatives: `logoMeta` is either undefined or a record that passes the
 * guard above.
 */
export const isCompetitor = recordGuard<Competitor>({
  ...named,
  logo: isOptionalString,
  logoMeta: [isUndefined, isCompetitorLogoMeta],
})

/* @__NO_SIDE_EFFECTS__ */
export function isHostGuestPair<Value>(guard: Guard<Value>): Guard<HostGuestPair<Value>> {
  return recordGuard({ host: guard, guest: guard })
}

/**
 * Points stay strings, since they need not be whole numbers: "1.5:2" has "1.5" for its host.
 */
const isScore = recordGuard({ host: isString, guest: isString, delimiter: isOptionalString })
/**
 * No range is checked. A clock that has been run on can hold 70 or -15 seconds, and only the
 * formatting evens that out.
 */
const isProgressTime = recordGuard({ minutes: isNumber, seconds: isNumber })

/**
 * Of the period scores only the two arrays are checked, not their entries.
 */
export const isMatchProgress = recordGuard<MatchProgress>({
  stage: isString,
  totalScore: isScore,
  totalScoreDetails: isHostGuestPair(isArray),
  innings: isHostGuestPair(isBoolean),
  penaltyScore: [isUndefined, isScore],
  currentSetScore: [isUndefined, isScore],
  mainTime: [isUndefined, isProgressTime],
  additionalTime: [isUndefined, isProgressTime],
  timeDirection: isProgressTimeDirection,
})

/**
 * Kept as a plain table, not as a guard, because only a table can be spread into the larger ones.
 * An event's status may be any number here, while markets and runners need a value of
 * `SportEventStatus`.
 */
const sportEventGuards: GuardMap = {
  ...named,
  status: isNumber,
  markets: arrayOfGuard(isMarket),
  kickoff: isNumber,
  navigationParameters: recordGuard({ ...leagueParameters, leagueUrlName: isString }),
  lastUpdated: isOptionalNumber,
  marketGroups: arrayOfGuard(recordGuard({ ...named, marketTypeIds: isArrayOfStrings })),
  moreCount: recordGuard({ markets: isOptionalNumber, runners: isOptionalNumber }),
  matchPhase: isMatchPhase,
  hasZeroMargin: isBoolean,
}

/** Checks what all kinds of events have: neither the kind nor the competitors. */
export const isSportEvent = recordGuard<BaseSportEvent>(sportEventGuards)

/**
 * Leaves out `type`, so that each kind of event can add its own check and be told from the others
 * by it.
 */
export const sportEventDetailsGuards: GuardMap = {
  ...sportEventGuards,
  sport: isSport,
  league: isLeague,
  region: isRegion,
}

/**
 * A live event without a widget has to say so with null; leaving the member undefined fails.
 */
export const isLiveSportEventDetails = recordGuard<LiveSportEventDetails>({
  ...sportEventDetailsGuards,
  type: isLiveSportlineType,
  competitors: isHostGuestPair(isCompetitor),
  liveWidget: [isNull, isLiveWidget],
  matchProgress: isMatchProgress,
})

export const isPrematchSportEventDetails = recordGuard<PrematchSportEventDetails>({
  ...sportEventDetailsGuards,
  type: isPrematchSportlineType,
  competitors: isHostGuestPair(isCompetitor),
})

/**
 * Fails without a word on the console, unlike the record guards. Only the period is required. The
 * kind may be any string or number, so passing does not prove that it is a `SportlineType`.
 */
export function isSportsListFilter(value: unknown): value is SportsListFilter {
  const members = {
    activeKickoffPeriod: isKickoffPeriod,
    customDateFrom: [isNil, isNumber],
    customDateTo: [isNil, isNumber],
    sportlineType: [isOptionalString, isNumber],
  }
  return isValidObject(value, members, { silent: true })
}

/**
 * Only the sport is required, so the page of a sport, a region, a league or an event can be named
 * alike.
 */
const isPageIdentifier = recordGuard<SportlinePageIdentifier>({
  sportFamily: isString,
  regionId: isOptionalString,
  regionUrlName: isOptionalString,
  leagueId: isOptionalString,
  leagueUrlName: isOptionalString,
  sportEventId: isOptionalString,
  sportEventUrlName: isOptionalString,
})

/** Whether a URL can name a page of the line: its ids consist of digits. */
export function isSportlineNavigationParameters(value: unknown): value is SportlinePageIdentifier {
  // The shape comes first, because the ids can be read only from an object. An id "123" passes,
  // "12a" does not; the URL names are not held to digits.
  return (
    isPageIdentifier(value) && [value.regionId, value.leagueId, value.sportEventId].every((id = '') => /^\d*$/.test(id))
  )
}
