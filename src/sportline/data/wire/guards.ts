/*
 * Builds the runtime checks that decide whether a record from the server can be used as its type.
 * Small guards are combined into larger ones, from runner to market to event and from region and
 * sport to league, so a fault deep inside fails each record around it. The constants are built
 * when the module loads, so a guard must stand below the ones it uses. Members that no map names
 * are not checked.
 */
import {
  arrayOfGuard,
  enumValueGuard,
  isBoolean,
  isNil,
  isNumber,
  isObject,
  isOptionalBoolean,
  isOptionalNumber,
  isOptionalString,
  isString,
  isUndefined,
  isValidObject,
  type Guard,
  type GuardMap,
} from '@/core/guards'
import { SportEventMatchPhase } from '../records/enums'
import {
  BetlineEventStatus,
  BetlineTimeDirection,
  BetlineType,
  BetlineWidgetType,
  CompetitorSide,
  RunnerTag,
} from './enums'
import type {
  GetCountersResponse,
  LeagueResponse,
  MainMarketResponse,
  MarketResponse,
  RegionResponse,
  ResponseReference,
  SportEventResponse,
  SportResponse,
  SportsListLeagueResponse,
} from './types'

/** A silent `isValidObject` that takes its members apart only once: one answer has thousands of runners. */
function shape<Shape>(members: GuardMap): Guard<Shape> {
  // A member is given either one guard or a list of alternatives; a list passes as soon as one of
  // its guards does. Both forms become a single function here, so the returned guard need not tell
  // them apart for each value.
  const checks = Object.entries(members).map(([name, guards]) => ({
    name,
    passes: typeof guards === 'function' ? guards : (member: unknown) => guards.some((guard) => guard(member)),
  }))
  // A missing member is read as undefined, so it passes only if its guard accepts undefined. Extra
  // members are ignored, which is why malformed mainMarkets do not fail a sport.
  return (value): value is Shape => isObject(value) && checks.every(({ name, passes }) => passes(value[name]))
}

/**
 * Exactly one key is required. { id: 1 } is a reference, but { id: 1, name: 'Cup' } is not, and
 * must then pass as a full record or fail.
 */
function isReference(value: unknown): value is ResponseReference {
  return isObject(value) && isNumber(value['id']) && Object.keys(value).length === 1
}

const isNumbers = arrayOfGuard(isNumber)
const isRunnerTags = arrayOfGuard(enumValueGuard(RunnerTag))

/**
 * Spread into both the short and the full sport guard, so a change here alters both.
 */
const shortSportMembers = { id: isNumber, name: isString, family: isString }

/** The short form of a sport. */
export const isSportResponse = shape<Pick<SportResponse, 'id' | 'name' | 'family'>>(shortSportMembers)

export const isMainMarketResponse = shape<MainMarketResponse>({
  name: isString,
  id: isNumber,
  altMarketTypeIds: isNumbers,
  weight: isNumber,
})

/** Main markets are set by hand and checked where they are used: bad ones cost the columns, not the sport's events. */
export const isFullSportResponse = shape<SportResponse>({
  ...shortSportMembers,
  weight: isNumber,
  marketGroups: [isUndefined, arrayOfGuard(shape({ id: isNumber, name: isString, marketTypeIds: isNumbers }))],
})

/**
 * Regions and leagues share these members, and both need the default name as well as the
 * translated one.
 */
const namedMembers = { id: isNumber, name: isString, nameDefault: isString, url: isString }

/**
 * The family may be null as well as absent, unlike members guarded with isUndefined, where null
 * fails the record.
 */
export const isRegionResponse = shape<RegionResponse>({ ...namedMembers, family: [isNil, isString] })

const leagueMembers = {
  ...namedMembers,
  prematch: isOptionalNumber,
  inplay: isOptionalNumber,
  outright: isOptionalNumber,
  top: isOptionalBoolean,
  topOrder: isOptionalNumber,
  weight: isOptionalNumber,
  hasZeroMarginEvents: isOptionalBoolean,
}

export const isSportsListLeagueResponse = shape<SportsListLeagueResponse>(leagueMembers)

/**
 * Region and sport may each be an id alone or a full record, independently of one another. A sport
 * in the short form, without its weight, is neither and fails the league.
 */
export const isLeagueResponse = shape<LeagueResponse>({
  ...leagueMembers,
  region: [isReference, isRegionResponse],
  sport: [isReference, isFullSportResponse],
})

const isCompetitorResponse = shape({
  id: isNumber,
  name: isString,
  homeAway: enumValueGuard(CompetitorSide),
  type: isOptionalString,
  logo: isOptionalString,
})

const isTimeResponse = shape({ minutes: isOptionalNumber, seconds: isOptionalNumber })

const isFullProgressResponse = shape({
  score: isOptionalString,
  time: [isUndefined, isTimeResponse],
  additionalTime: [isUndefined, isTimeResponse],
  timeDirection: [isUndefined, enumValueGuard(BetlineTimeDirection)],
})

const isLiveStatusResponse = shape({
  stage: isString,
  progress: isOptionalString,
  score: isString,
  setScores: isOptionalString,
  penaltyScore: isOptionalString,
  fullProgress: [isUndefined, isFullProgressResponse],
  createAt: isOptionalNumber,
})

/**
 * Numbers are not converted from text: a price of '2' fails the runner.
 */
const isRunnerResponse = shape({
  id: isNumber,
  name: isString,
  open: isBoolean,
  r: isNumber,
  c: isNumber,
  tags: isRunnerTags,
  price: isNumber,
  handicap: isOptionalString,
})

export const isMarketResponse = shape<MarketResponse>({
  id: isNumber,
  marketTypeId: isNumber,
  name: isString,
  runners: arrayOfGuard(isRunnerResponse),
  open: isBoolean,
  primary: isBoolean,
  cols: isNumber,
  selectionTypes: [isUndefined, isRunnerTags],
  handicap: isOptionalString,
  hasZeroMargin: isOptionalBoolean,
})

/**
 * Both ways of checking an event read this one map, so the silent and the reporting check apply
 * the same rules. The markets are checked as a whole: one bad market fails the event, unless it
 * has been taken out beforehand.
 */
const eventMembers: GuardMap = {
  id: isNumber,
  name: isString,
  nameDefault: isString,
  competitors: arrayOfGuard(isCompetitorResponse),
  kickoff: isNumber,
  lastUpdated: isNumber,
  league: [isReference, isLeagueResponse],
  betline: enumValueGuard(BetlineType),
  url: isString,
  open: isOptionalBoolean,
  status: [isUndefined, enumValueGuard(BetlineEventStatus)],
  matchPhase: [isUndefined, enumValueGuard(SportEventMatchPhase)],
  marketsCount: isOptionalNumber,
  runnersCount: isOptionalNumber,
  liveStatus: [isUndefined, isLiveStatusResponse],
  markets: [isUndefined, arrayOfGuard(isMarketResponse)],
  widgetId: isOptionalString,
  widgetType: [isUndefined, enumValueGuard(BetlineWidgetType)],
  widgetVirtual: isOptionalBoolean,
  hasMarketWithZeroMargin: isOptionalBoolean,
}

const isSoundEvent = shape<SportEventResponse>(eventMembers)

/** Unless silent, the console is told which member failed. */
export function isSportEventResponse(value: unknown, silent = false): value is SportEventResponse {
  // The silent way uses the guard prepared above; the other hands the map over on each call so
  // that the failing member can be named.
  return silent ? isSoundEvent(value) : isValidObject(value, eventMembers)
}

export const isCountersResponse = shape<GetCountersResponse>({ hideClosed: isNumber, zeroMarginMarkets: isNumber })
