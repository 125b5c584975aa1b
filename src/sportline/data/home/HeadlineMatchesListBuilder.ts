/*
 * Turns an answer with headline events into one flat list for each sport. The parent class walks
 * the answer and hands over events with their sport, region and league; processEventResponse
 * groups them by sport in a map, and build turns the map's entries into the elements for the page.
 */
import { buildLeague, buildRegion, buildSportWithMarketsColumns } from '../records/buildSport'
import { buildSportEvent } from '../records/buildSportEvent'
import { SportlineParseError } from '../records/SportlineParseError'
import type { League, MarketsColumn, MarketType, Region, Sport } from '../records/types'
import { distinctMarketTypes } from '../tree/SportEventsListBuilder'
import { SportEventsResponseParser } from '../tree/SportEventsResponseParser'
import type { ResolvedEventResponse } from '../tree/SportlineResponseMappings'
import type { SportEventElement } from '../tree/types'
import { BetlineType } from '../wire/enums'

export interface HeadlineEventElement extends SportEventElement {
  region: Region
  league: League
}

/** One sport of the home page: a flat list in the server's order, without the levels of region and league. */
export interface HeadlineMatchesSportListElement {
  key: string
  sport: Sport
  marketTypes: readonly MarketType[]
  marketsColumns: readonly MarketsColumn[]
  sportEvents: readonly HeadlineEventElement[]
}

interface SportEntry {
  sport: Sport
  marketsColumns: MarketsColumn[]
  sportEvents: HeadlineEventElement[]
}

export class HeadlineMatchesListBuilder extends SportEventsResponseParser<Map<number, SportEntry>> {
  /**
   * A map keeps the order of insertion, so the sports come in the order of their first event that
   * could be built. Events of sports 4, 1, 4 give sport 4 with two events, then sport 1 with one.
   */
  protected result = new Map<number, SportEntry>()

  build(): HeadlineMatchesSportListElement[] {
    return [...this.parseResponse().values()].map((entry) => {
      const markets = entry.sportEvents.flatMap(({ sportEvent }) => sportEvent.markets)
      // The market types are gathered over all events of the sport, so one event may lack some of
      // them.
      return { ...entry, key: entry.sport.id, marketTypes: distinctMarketTypes(markets.map(({ type }) => type)) }
    })
  }

  protected processEventResponse({ sportEventResponse: response, ...place }: ResolvedEventResponse): void {
    const buildOptions = this.buildSportOptions
    if (response.betline === BetlineType.Outright) {
      throw new SportlineParseError({ message: 'Outright in headline is not allowed', response, buildOptions })
    }

    // A new entry is not in the map yet; an entry that is found is the same object, and the push
    // below extends it in place.
    const entry: SportEntry = this.result.get(place.sportResponse.id) ?? {
      ...buildSportWithMarketsColumns(place.sportResponse, buildOptions),
      sportEvents: [],
    }
    // The progress setting belongs to the sport, so the entry has to exist before the context of
    // its event.
    const context = { ...place, ...buildOptions, useFullProgress: entry.sport.representation.useFullProgress }
    entry.sportEvents.push({
      sportEvent: buildSportEvent(response, context),
      ...buildRegion(context),
      ...buildLeague(context),
    })
    // Last, so that an event which cannot be built leaves no empty sport behind.
    this.result.set(place.sportResponse.id, entry)
  }
}
