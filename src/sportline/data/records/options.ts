import type { RegionResponse, SportEventResponse, SportResponse, SportsListLeagueResponse } from '../wire/types'
import type { SportSegment } from './enums'

/** The settings that every builder reads. */
export interface BuildSportOptions {
  /** Clocks run in seconds. */
  useFullProgress: boolean
  /** By sport family. */
  sportSegmentMapping: Readonly<Record<string, SportSegment>> | null
  /** URL names, by sport id. */
  sportFamilyMapping: Readonly<Record<string, string>> | null
  /** By sport id or family. */
  sportRepresentationSettings: Readonly<Record<string, { useFullProgress?: boolean }>> | null
  canUseZeroMargin: boolean
}

export type ParseSportlineSettings = Partial<BuildSportOptions>

// A builder also gets the raw records under which its own stands.
export type SportContext = BuildSportOptions & { sportResponse: SportResponse }
export type RegionContext = SportContext & { regionResponse: RegionResponse }
export type LeagueContext = RegionContext & { leagueResponse: SportsListLeagueResponse }
export type SportEventContext = LeagueContext & { sportEventResponse: SportEventResponse }

export function createBuildSportOptions(settings?: ParseSportlineSettings | null): BuildSportOptions {
  return {
    useFullProgress: settings?.useFullProgress ?? false,
    sportSegmentMapping: settings?.sportSegmentMapping ?? null,
    sportFamilyMapping: settings?.sportFamilyMapping ?? null,
    sportRepresentationSettings: settings?.sportRepresentationSettings ?? null,
    canUseZeroMargin: settings?.canUseZeroMargin ?? false,
  }
}
