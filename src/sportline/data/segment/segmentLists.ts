/*
 * Converts event answers into the sport and discipline elements that the segment stores show. An
 * answer is first cut with `slice` where limits apply, then built into a list, and may then be
 * turned into a map for lookup. The functions hold no state.
 */
import { logger } from '@/core/logging'
import type { ParseSportlineSettings } from '../records/options'
import type { SportSegmentSettings } from '../settings/segmentsSettings'
import { sumSportEventsCounters } from '../tree/counters'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import { SportEventsResponseUtils, type SliceLimits } from '../tree/SportEventsResponseUtils'
import type { RegionElement, SportElement } from '../tree/types'
import type { SportEventsResponse } from '../wire/types'

type Answer = SportEventsResponse | null

/**
 * A null answer, before the first load, stays null and is left to the builders.
 */
export function slice(answer: Answer, limits: SliceLimits): Answer {
  return answer && SportEventsResponseUtils.sliceEvents(answer, limits)
}

const urlNameOf = ({ sport }: SportElement) => sport.navigationParameters.urlName

export const toSportsMap = (sports: readonly SportElement[]): ReadonlyMap<string, SportElement> =>
  new Map(sports.map((element) => [urlNameOf(element), element]))

/** Sports that go by one URL name share one tab, and so one element. */
export function buildSports(answer: Answer, settings: ParseSportlineSettings): SportElement[] {
  const sports = new Map<string, SportElement>()
  for (const element of new SportEventsListBuilder(answer, settings).build()) {
    const first = sports.get(urlNameOf(element))
    // Setting a key again keeps its place in a `Map`, so a joined sport stays where its first part
    // stood.
    sports.set(urlNameOf(element), first ? joinSports(first, element) : element)
  }
  return [...sports.values()]
}

/**
 * Key, sport and market data come from the first element; regions and counters come from both.
 */
function joinSports(first: SportElement, later: SportElement): SportElement {
  // Both may have the same region, and its key is unique only within one sport.
  const added = later.regions.map((region) => ({ ...region, key: `${later.key}_${region.key}` }))
  // For example, region `7` of a later sport with key `40` gets the key `40_7`, while the regions
  // of the first keep theirs.
  return { ...first, regions: [...first.regions, ...added], counters: sumSportEventsCounters([first, later]) }
}

export function buildDisciplines(answer: Answer, settings: ParseSportlineSettings): readonly RegionElement[] {
  const sports = new SportEventsListBuilder(answer, settings, { groupByRegion: true }).build()
  if (sports.length > 1) {
    logger.warn('More then one Cybersport presented', { ids: sports.map(({ sport }) => sport.id) })
  }
  // Only the first sport's disciplines are used. An answer without any sport gives an empty list.
  return sports[0]?.regions ?? []
}

/**
 * Meant for lookup by key: an object lists whole-number keys in ascending order, whatever the
 * order of the disciplines.
 */
export const toDisciplinesMap = (disciplines: readonly RegionElement[]): Readonly<Record<string, RegionElement>> =>
  Object.freeze(Object.fromEntries(disciplines.map((element) => [element.key, element])))

/** A page with many live events has no need of the block of coming ones. */
export function hasRoomForComing({ maximumLiveToShowCompiledComingBlock: most }: SportSegmentSettings, live: number) {
  // Null means no limit. Otherwise the limit itself is still allowed: with 10, a count of 10
  // passes and 11 does not.
  return most === null || live <= most
}
