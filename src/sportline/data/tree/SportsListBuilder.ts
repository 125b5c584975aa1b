/*
 * Builds the list of sports from an answer that already nests regions and leagues and carries
 * numbers of events instead of the events. On the way down, filters decide at each level which
 * records stay; on the way up, the counters of leagues are summed into regions and sports. A sport
 * or league whose building throws is logged and left out, so the others still appear. The two
 * static creators do the same for a single record.
 */
import { toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { buildLeague, buildRegion, buildSport } from '../records/buildSport'
import {
  createBuildSportOptions,
  type BuildSportOptions,
  type LeagueContext,
  type ParseSportlineSettings,
  type SportContext,
} from '../records/options'
import type { Sport } from '../records/types'
import type {
  GetSportsResponse,
  SportResponse,
  SportsListLeagueResponse,
  SportsListRegionResponse,
  SportsListSportResponse,
} from '../wire/types'
import { createSportEventsCounters, sumSportEventsCounters } from './counters'
import type { SportsListLeagueElement, SportsListRegionElement, SportsListSportElement } from './types'

type Tests<Response> = readonly ((response: Response) => boolean)[]

/** A record stays when it passes all tests of its level. */
export interface SportsResponseFilters {
  sport?: Tests<SportsListSportResponse>
  region?: Tests<SportsListRegionResponse>
  league?: Tests<SportsListLeagueResponse>
}

/**
 * Without tests every record stays, because every is true for an empty list.
 */
function passing<Response>(responses: readonly Response[], tests: Tests<Response> = []): Response[] {
  return responses.filter((response) => tests.every((test) => test(response)))
}

/**
 * Undefined stands for a failed build, and callers turn it into an empty array so that flatMap
 * drops the record.
 */
function unlessFailing<Built>(build: () => Built): Built | undefined {
  try {
    return build()
  } catch (error) {
    logger.error(toError(error))
    return undefined
  }
}

/** Turns the sports answer into sports, regions and leagues with the numbers of their events. */
export class SportsListBuilder {
  private readonly options: BuildSportOptions
  private readonly filters: SportsResponseFilters

  constructor(
    private readonly response: GetSportsResponse,
    options: ParseSportlineSettings & { responseFilters?: SportsResponseFilters } = {},
  ) {
    this.options = createBuildSportOptions(options)
    this.filters = options.responseFilters ?? {}
  }

  static createSport(sport: SportResponse, options: BuildSportOptions): Sport | undefined {
    return unlessFailing(() => buildSport({ ...options, sport }))
  }

  /**
   * The element carries its region as well, so it can be used outside the tree.
   */
  static createLeagueElement(context: LeagueContext): SportsListLeagueElement | undefined {
    return unlessFailing(() => {
      // A number that is undefined counts as 0 through the defaults of the counters: inplay 2 and
      // prematch 5 alone give a total of 7.
      const { inplay, prematch, outright } = context.leagueResponse
      return {
        ...buildLeague(context),
        ...buildRegion(context),
        counters: createSportEventsCounters(inplay, prematch, outright),
      }
    })
  }

  /**
   * Builds the whole list anew at each read, so keep the result instead of reading it repeatedly.
   */
  get sports(): SportsListSportElement[] {
    return this.getSports()
  }

  getSports(): SportsListSportElement[] {
    return passing(this.response, this.filters.sport).flatMap((sportResponse) => {
      const sport = SportsListBuilder.createSport(sportResponse, this.options)
      // Leaves before the regions are built, so a failed sport takes its whole branch with it.
      if (!sport) return []
      const regions = passing(sportResponse.regions, this.filters.region).map((region) =>
        this.createRegionElement(region, { ...this.options, sportResponse }),
      )
      // Counts the leagues that were built, after filters and failures, not those in the answer.
      const leaguesCount = regions.reduce((count, { leagues }) => count + leagues.length, 0)
      return { sport, leaguesCount, regions, counters: sumSportEventsCounters(regions) }
    })
  }

  private createRegionElement(regionResponse: SportsListRegionResponse, sport: SportContext): SportsListRegionElement {
    const context = { ...sport, regionResponse }
    // A region stays even if no league is left in it; it then has an empty list and counters of
    // zero.
    const leagues = passing(regionResponse.leagues, this.filters.league).flatMap(
      (leagueResponse) => SportsListBuilder.createLeagueElement({ ...context, leagueResponse }) ?? [],
    )
    return { ...buildRegion(context), leagues, counters: sumSportEventsCounters(leagues) }
  }
}
