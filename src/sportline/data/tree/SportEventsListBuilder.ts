/*
 * Groups the events of an answer under their sport, region and league in two phases. During the
 * walk inherited from the parser, processEventResponse files one event at a time into mutable
 * entries held in the result map. After the walk, build turns the entries into elements from the
 * leagues upwards, adding counters and market types, which can be known only when every event is
 * in place. The order of the answer decides the order of the tree and where a new region or league
 * begins.
 */
import { buildLeague, buildRegion, buildSportWithMarketsColumns } from '../records/buildSport'
import { buildSportEvent } from '../records/buildSportEvent'
import { SportlineType } from '../records/enums'
import type { LeagueContext } from '../records/options'
import type { League, MarketsColumn, MarketType, OutrightSportEvent, Region, Sport } from '../records/types'
import { countSportEvents, eventsOfLeague, sumSportEventsCounters } from './counters'
import { prebuiltEvents } from './prebuiltEvents'
import { SportEventsResponseParser } from './SportEventsResponseParser'
import type { ResolvedEventResponse } from './SportlineResponseMappings'
import type { LeagueElement, RegionElement, SportElement, SportEventElement } from './types'

/**
 * Collects events while the walk goes on. It has no counters or market types, because
 * toLeagueElement works them out once at the end.
 */
interface LeagueEntry {
  key: string
  league: League
  sportEvents: SportEventElement[]
  outrightEvents: SportEventElement<OutrightSportEvent>[]
}

interface RegionEntry {
  key: string
  region: Region
  leagues: LeagueEntry[]
}

interface SportEntry {
  sport: Sport
  marketsColumns: MarketsColumn[]
  regions: RegionEntry[]
}

/** A type keeps the place of its first appearance and takes the record of its last. */
export function distinctMarketTypes(types: readonly MarketType[]): MarketType[] {
  // Setting a key that a Map already has keeps its position, so ids 1, 2, 1 give two types: the
  // later record of 1, then 2.
  const byId = new Map<MarketType['id'], MarketType>()
  for (const type of types) byId.set(type.id, type)
  return [...byId.values()]
}

function toLeagueElement(entry: LeagueEntry): LeagueElement {
  // Outright events come last here, so their market types follow those of the other events, and
  // win where an id occurs in both.
  const events = eventsOfLeague(entry)
  const types: MarketType[] = []
  for (const { sportEvent } of events) for (const { type } of sportEvent.markets) types.push(type)
  return { ...entry, marketTypes: distinctMarketTypes(types), counters: countSportEvents(events) }
}

/**
 * Works from the finished children, so they must be converted first; the events are not walked
 * again.
 */
function summarize(children: readonly (LeagueElement | RegionElement)[]) {
  return {
    marketTypes: distinctMarketTypes(children.flatMap(({ marketTypes }) => marketTypes)),
    counters: sumSportEventsCounters(children),
  }
}

function toRegionElement(entry: RegionEntry): RegionElement {
  const leagues = entry.leagues.map(toLeagueElement)
  return { ...entry, leagues, ...summarize(leagues) }
}

function toSportElement(entry: SportEntry): SportElement {
  const regions = entry.regions.map(toRegionElement)
  // The sport id alone will do as key, because the result map holds one entry for each sport.
  // Regions and leagues can repeat and need a number in front.
  return { ...entry, key: entry.sport.id, regions, ...summarize(regions) }
}

/**
 * Turns an answer into the tree of sport, region, league and event. Nothing is sorted: a region or league that comes
 * back after another starts a new element.
 */
export class SportEventsListBuilder extends SportEventsResponseParser<Map<number, SportEntry>> {
  /**
   * Entries are changed in place during the walk, so a second build on the same builder would add
   * the events once more.
   */
  protected result = new Map<number, SportEntry>()

  build(): SportElement[] {
    return [...this.parseResponse().values()].map(toSportElement)
  }

  protected processEventResponse(event: ResolvedEventResponse): void {
    const { sportEventResponse, sportResponse, regionResponse, leagueResponse } = event
    // A new entry stays out of the map until its first event is built.
    const sportEntry = this.result.get(sportResponse.id) ?? {
      ...buildSportWithMarketsColumns(sportResponse, this.buildSportOptions),
      regions: [],
    }
    // Read from the built sport and put last in the context, so that it wins over a value of the
    // same name in the options.
    const { useFullProgress } = sportEntry.sport.representation
    const context = { sportResponse, regionResponse, leagueResponse, ...this.buildSportOptions, useFullProgress }

    // The event first: one that cannot be built must not leave the headline of an empty league behind.
    const prebuilt = prebuiltEvents.get(sportEventResponse)
    // Settings are compared by identity: a record prebuilt under an equal but separate settings
    // object is not picked up, and the event is built here.
    const isPrebuilt = prebuilt !== undefined && prebuilt.settings === this.settings
    const sportEvent = isPrebuilt ? prebuilt.sportEvent : buildSportEvent(sportEventResponse, context)
    this.result.set(sportResponse.id, sportEntry)
    const leagueEntry = this.leagueEntryIn(this.regionEntryIn(sportEntry, context), context)
    if (sportEvent.type === SportlineType.Outright) leagueEntry.outrightEvents.push({ sportEvent })
    else leagueEntry.sportEvents.push({ sportEvent })
  }

  private regionEntryIn({ regions }: SportEntry, context: LeagueContext): RegionEntry {
    const id = String(context.regionResponse.id)
    const isSame = ({ region }: RegionEntry) => region.id === id
    // With grouping, any earlier region of the sport is taken up again; without it, only the
    // latest one can go on.
    const open = this.factoryOptions.groupByRegion ? regions.find(isSame) : regions.at(-1)
    if (open && isSame(open)) return open

    // The number in front keeps keys apart when a region returns: regions 5, 6, 5 without grouping
    // get the keys 1_5, 1_6 and 2_5.
    const entry = { key: `${regions.filter(isSame).length + 1}_${id}`, ...buildRegion(context), leagues: [] }
    regions.push(entry)
    return entry
  }

  private leagueEntryIn({ leagues }: RegionEntry, context: LeagueContext): LeagueEntry {
    const id = String(context.leagueResponse.id)
    const isSame = ({ league }: LeagueEntry) => league.id === id
    // Only the latest league of this region counts, even with groupByRegion. Leagues 7, 8, 7 give
    // three elements, but a league interrupted only by events of another region goes on when
    // regions are grouped.
    const open = leagues.at(-1)
    if (open && isSame(open)) return open

    const key = `${leagues.filter(isSame).length + 1}_${id}`
    const entry = { key, ...buildLeague(context), sportEvents: [], outrightEvents: [] }
    leagues.push(entry)
    return entry
  }
}
