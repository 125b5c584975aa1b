import { inSteps } from '@/core/async'
import { isArray, isObject } from '@/core/guards'
import { logger } from '@/core/logging'
import {
  isFullSportResponse,
  isLeagueResponse,
  isMarketResponse,
  isRegionResponse,
  isSportEventResponse,
} from './guards'
import { isFullResponseReference } from './references'
import { isNewFault } from './reportedFaults'
import type {
  GetEventsChangesResponse,
  GetEventsResponse,
  LeagueResponse,
  RegionResponse,
  ResponseReference,
  SportEventResponse,
  SportResponse,
} from './types'

export type ReportCorrupted = (items: readonly unknown[]) => void

export function reportCorruptedEvents(
  items: readonly unknown[],
  message = 'Event response error occurred and filtered',
): void {
  const ids = items.map((item) => (isObject(item) ? item['id'] : null) ?? null).filter((id) => isNewFault(message, id))
  if (ids.length > 0) logger.error(message, { ids })
}

/** A malformed market costs that market, not its event. Gives the same value when there is none. */
export function withoutCorruptedMarkets(event: unknown): unknown {
  if (!isObject(event) || !isArray(event['markets'])) return event
  const markets = event['markets'].filter(isMarketResponse)
  return markets.length === event['markets'].length ? event : { ...event, markets }
}

function inFull<Full extends ResponseReference>(given: Full | ResponseReference, known: Map<number, Full>) {
  return isFullResponseReference(given) ? given : (known.get(given.id) ?? given)
}

/**
 * A league, region or sport travels in full with its first event only. When that event is dropped, the events that name
 * them by id alone inherit them.
 */
function inheritRecords(kept: readonly SportEventResponse[], dropped: readonly unknown[]): SportEventResponse[] {
  const leagues = new Map<number, LeagueResponse>()
  const regions = new Map<number, RegionResponse>()
  const sports = new Map<number, SportResponse>()
  for (const event of dropped) {
    const league = isObject(event) ? event['league'] : undefined
    if (!isObject(league)) continue
    const { region, sport } = league
    if (isLeagueResponse(league)) leagues.set(league.id, league)
    if (isRegionResponse(region)) regions.set(region.id, region)
    if (isFullSportResponse(sport)) sports.set(sport.id, sport)
  }
  return kept.map((event) => {
    const league = inFull(event.league, leagues)
    if (!isFullResponseReference<LeagueResponse>(league)) return event
    return {
      ...event,
      league: { ...league, region: inFull(league.region, regions), sport: inFull(league.sport, sports) },
    }
  })
}

interface SortedEvents {
  sound: SportEventResponse[]
  /** What is not an event at all, and events that have lost a market. */
  corrupted: unknown[]
}

function sortOut(items: readonly unknown[], { sound, corrupted }: SortedEvents): void {
  for (const item of items) {
    if (isSportEventResponse(item, true)) {
      sound.push(item)
      continue
    }
    corrupted.push(item)
    const trimmed = withoutCorruptedMarkets(item)
    if (isSportEventResponse(trimmed, true)) sound.push(trimmed)
  }
}

function reportAndKeep({ sound, corrupted }: SortedEvents, report: ReportCorrupted): SportEventResponse[] {
  if (corrupted.length === 0) return sound
  report(corrupted)
  return inheritRecords(sound, corrupted)
}

/** The sound events, in their order. Those that were dropped or lost a market are reported, all in one call. */
export function filterCorruptedEvents(items: readonly unknown[], report: ReportCorrupted): SportEventResponse[] {
  const sorted: SortedEvents = { sound: [], corrupted: [] }
  sortOut(items, sorted)
  return reportAndKeep(sorted, report)
}

/** The same for a list that may be long. */
export async function filterCorruptedEventsInSteps(
  items: readonly unknown[],
  report: ReportCorrupted,
): Promise<SportEventResponse[]> {
  const sorted: SortedEvents = { sound: [], corrupted: [] }
  await inSteps(items, (part) => sortOut(part, sorted))
  return reportAndKeep(sorted, report)
}

export function filterCorruptedEventsResponse(
  answer: GetEventsResponse<unknown>,
  report: ReportCorrupted,
): GetEventsResponse {
  const events = filterCorruptedEvents(answer.events, report)
  return { ...answer, events, totalCount: events.length }
}

export function filterCorruptedEventsChangesResponse(
  answer: GetEventsChangesResponse<unknown>,
  report: ReportCorrupted,
): GetEventsChangesResponse {
  const data = filterCorruptedEvents(answer.data, report)
  return { ...answer, data, totalCount: data.length }
}
