// For tests: what the line service sends. Each builder gives a sound record and takes what a test wants otherwise.
import { BetlineType, CompetitorSide, RunnerTag } from '../wire/enums'
import type {
  GetEventsResponse,
  LeagueResponse,
  MarketResponse,
  RegionResponse,
  RunnerResponse,
  SportEventResponse,
  SportResponse,
} from '../wire/types'

/**
 * A value in own replaces the default whole, since the spread is shallow: a test that passes
 * mainMarkets gets just its own list, without the Winner market.
 */
export function sportResponse(own: Partial<SportResponse> = {}): SportResponse {
  const mainMarkets = [{ id: 1, name: 'Winner', altMarketTypeIds: [], weight: 1 }]
  return { id: 1, name: 'Football', family: 'Soccer', weight: 1, mainMarkets, ...own }
}

export function regionResponse(own: Partial<RegionResponse> = {}): RegionResponse {
  return { id: 1, name: 'England', nameDefault: 'England', url: 'england', family: 'GB-ENG', ...own }
}

/**
 * Region and sport are built afresh at each call, so a test that changes one league's sport does
 * not touch another's. Both are full records, not bare references.
 */
export function leagueResponse(own: Partial<LeagueResponse> = {}): LeagueResponse {
  const names = { name: 'First League', nameDefault: 'First League', url: 'first-league' }
  return { id: 1, ...names, region: regionResponse(), sport: sportResponse(), ...own }
}

export function runnerResponse(own: Partial<RunnerResponse> = {}): RunnerResponse {
  return { id: 1, name: '1', open: true, r: 0, c: 0, tags: [RunnerTag.HOME], price: 1.85, ...own }
}

/** Market 10: home, draw and away are the runners 1, 2 and 3, at 1.85, 3.40 and 4.20. */
export function marketResponse(own: Partial<MarketResponse> = {}): MarketResponse {
  // The parts are not derived from each other: a test that passes two runners must also pass cols
  // and selectionTypes if they are to agree with them.
  return {
    id: 10,
    marketTypeId: 1,
    name: 'Winner',
    open: true,
    primary: true,
    cols: 3,
    selectionTypes: [RunnerTag.HOME, RunnerTag.DRAW, RunnerTag.AWAY],
    runners: [
      runnerResponse(),
      runnerResponse({ id: 2, name: 'X', c: 1, tags: [RunnerTag.DRAW], price: 3.4 }),
      runnerResponse({ id: 3, name: '2', c: 2, tags: [RunnerTag.AWAY], price: 4.2 }),
    ],
    ...own,
  }
}

/** The pre-match event 100, with one market. */
export function eventResponse(own: Partial<SportEventResponse> = {}): SportEventResponse {
  // Months count from zero in Date.UTC, so the kickoff is 15 June 2030 at 18:00 UTC.
  return {
    id: 100,
    name: 'North - South',
    nameDefault: 'North - South',
    url: 'north-south',
    competitors: [
      { id: 1, name: 'North', homeAway: CompetitorSide.Host },
      { id: 2, name: 'South', homeAway: CompetitorSide.Guest },
    ],
    kickoff: Date.UTC(2030, 5, 15, 18),
    lastUpdated: 1,
    league: leagueResponse(),
    betline: BetlineType.Prematch,
    open: true,
    markets: [marketResponse()],
    ...own,
  }
}

/**
 * The live values come before own, so a test can still replace the status, or set liveStatus to
 * undefined to get a live event without one.
 */
export function liveEventResponse(own: Partial<SportEventResponse> = {}): SportEventResponse {
  return eventResponse({
    betline: BetlineType.Live,
    liveStatus: { stage: '1st half', score: '1:0', progress: "30'" },
    ...own,
  })
}

/**
 * Only the betline, the name and the competitors differ from the pre-match event; nameDefault,
 * url, league and the market stay as there unless own sets them.
 */
export function outrightEventResponse(own: Partial<SportEventResponse> = {}): SportEventResponse {
  return eventResponse({ betline: BetlineType.Outright, name: 'First League - Winner', competitors: [], ...own })
}

export function eventsResponse(
  events: readonly SportEventResponse[],
  own: Partial<GetEventsResponse> = {},
): GetEventsResponse {
  // The total follows the list unless own says otherwise, as for a page: one event with a
  // totalCount of 50.
  return { totalCount: events.length, events, ...own }
}
