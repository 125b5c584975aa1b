/*
 * Builds the sport, region and league records from their responses, and the columns in which a
 * sport's markets are shown. The settings in the options are keyed by sport, so they are looked up
 * for the sport at hand and the result is stored in its record. Navigation parameters come from a
 * builder for each level, which receives the context of that level.
 */
import { isArrayOf } from '@/core/guards'
import { logger } from '@/core/logging'
import { isMainMarketResponse } from '../wire/guards'
import { isNewFault } from '../wire/reportedFaults'
import type { SportResponse } from '../wire/types'
import { isSportFamilyEquals, isSportIdEquals } from './comparisons'
import { SportSegmentId, sportSegmentsById, type SportSegment } from './enums'
import {
  LeagueNavigationParametersBuilder,
  RegionNavigationParametersBuilder,
  SportNavigationParametersBuilder,
} from './navigationParameters'
import type { BuildSportOptions, LeagueContext, RegionContext } from './options'
import { getSportEmoji, sportBackgroundDark, sportBackgroundLight } from './sportTables'
import type { League, MarketsColumn, Region, Sport } from './types'

function segmentOf(family: string, { sportSegmentMapping }: BuildSportOptions): SportSegment {
  // The first matching key wins; a sport without an entry, or without any mapping, gets the
  // default segment.
  const entry = Object.entries(sportSegmentMapping ?? {}).find(([key]) => isSportFamilyEquals(key, family))
  return sportSegmentsById[entry?.[1].id ?? SportSegmentId.Default]
}

/** Where sports have settings of their own, the global switch only allows running clocks; each sport must ask. */
function usesFullProgress(id: string, family: string, options: BuildSportOptions): boolean {
  const { useFullProgress, sportRepresentationSettings: settings } = options
  // A global switch that is off stays off for all sports. If it is on and there are no settings,
  // it applies as it is.
  if (!useFullProgress || !settings) return useFullProgress
  const entry = Object.entries(settings).find(([key]) => isSportFamilyEquals(key, family) || isSportIdEquals(key, id))
  // A sport without an entry, or whose entry leaves the flag out, gets `false` although the global
  // switch is on.
  return entry?.[1].useFullProgress ?? false
}

export function buildSport({ sport, ...options }: BuildSportOptions & { sport: SportResponse }): Sport {
  const id = String(sport.id)
  // The background tables, the icon and the emoji are all looked up or named by this lower-case
  // form, while the record's `family` is taken from the navigation parameters.
  const family = sport.family.toLowerCase()
  const navigationParameters = new SportNavigationParametersBuilder({ ...options, sportResponse: sport }).build()
  return {
    id,
    name: sport.name,
    family: navigationParameters.urlName,
    segment: segmentOf(family, options),
    representation: {
      family,
      icon: family,
      emoji: getSportEmoji(family),
      useFullProgress: usesFullProgress(id, family, options),
      weight: sport.weight || 0,
      background: { dark: sportBackgroundDark[family], light: sportBackgroundLight[family] },
    },
    navigationParameters,
  }
}

export function buildMarketsColumns(sport: SportResponse): MarketsColumn[] {
  // A sport without main markets has no columns, which is not a fault and is not logged.
  const mainMarkets = sport.mainMarkets ?? []
  // One malformed entry discards all columns of the sport. The warning is limited to faults that
  // `isNewFault` reports as new, since the same sport may be built many times.
  if (!isArrayOf(isMainMarketResponse, mainMarkets)) {
    if (isNewFault('main markets', sport.id)) logger.warn('CSL CMS sport main markets config corrupt', sport)
    return []
  }
  // A column's id is its position, not a market type. Id 5 with alternatives 7 and 9 gives the
  // priorities "5", "7", "9", so the main type stays ahead of its substitutes.
  return mainMarkets.map(({ id, name, altMarketTypeIds }, position) => ({
    id: String(position),
    name,
    marketsPriority: [id, ...altMarketTypeIds].map(String),
  }))
}

export function buildSportWithMarketsColumns(
  sport: SportResponse,
  options: BuildSportOptions,
): { sport: Sport; marketsColumns: MarketsColumn[] } {
  return { sport: buildSport({ ...options, sport }), marketsColumns: buildMarketsColumns(sport) }
}

/**
 * A region without a family uses its id as `regionFamily`, but has no icon.
 */
export function buildRegion(context: RegionContext): { region: Region } {
  const { id, name, family } = context.regionResponse
  return {
    region: {
      id: String(id),
      name,
      regionFamily: family || String(id),
      representation: { icon: family || null },
      navigationParameters: new RegionNavigationParametersBuilder(context).build(),
    },
  }
}

/**
 * The key joins both ids, so league 1001 of sport 3 has "3_1001". The zero margin flag needs the
 * option as well as the server's word.
 */
export function buildLeague(context: LeagueContext): { league: League } {
  const { id, name, top = false, topOrder, weight, hasZeroMarginEvents = false } = context.leagueResponse
  return {
    league: {
      id: String(id),
      key: `${context.sportResponse.id}_${id}`,
      name,
      top,
      topOrder,
      weight,
      navigationParameters: new LeagueNavigationParametersBuilder(context).build(),
      hasZeroMargin: context.canUseZeroMargin && hasZeroMarginEvents,
    },
  }
}
