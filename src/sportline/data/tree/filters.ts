/*
 * Narrows a finished tree to the events that pass a test. The work runs from the leagues up, since
 * a region or sport can be dropped or counted only once its children are settled. Changed levels
 * are copied, so the given tree stays as it is.
 */
import { countSportEvents, eventsOfLeague, sumSportEventsCounters } from './counters'
import type { LeagueElement, RegionElement, SportElement, SportEventElement } from './types'

/** True for an event that stays. */
export type SportEventTest = (element: SportEventElement) => boolean

type LeagueEvents = Pick<LeagueElement, 'sportEvents' | 'outrightEvents'>

const hasEvents = (league: LeagueEvents) => league.sportEvents.length > 0 || league.outrightEvents.length > 0

function filterLeague(league: LeagueElement, test: SportEventTest): LeagueElement[] {
  // Spread after the league below, so that these lists replace the full ones.
  const kept = { sportEvents: league.sportEvents.filter(test), outrightEvents: league.outrightEvents.filter(test) }
  return hasEvents(kept) ? [{ ...league, ...kept, counters: countSportEvents(eventsOfLeague(kept)) }] : []
}

/** Counts anew and drops what is left empty; keys and market types stay. */
export function filterRegionElementsByEvents(regions: readonly RegionElement[], test: SportEventTest): RegionElement[] {
  return regions.flatMap((region) => {
    const leagues = region.leagues.flatMap((league) => filterLeague(league, test))
    // Summed from the leagues that are left: if leagues of 3 and 2 events keep 1 and 0, the second
    // goes and the region counts 1.
    return leagues.length > 0 ? { ...region, leagues, counters: sumSportEventsCounters(leagues) } : []
  })
}

/**
 * Looks at the event lists, not at the counters. A region that stays is the same object, including
 * any empty leagues beside a filled one.
 */
export function removeEmptyRegionElements(regions: readonly RegionElement[]): RegionElement[] {
  return regions.filter(({ leagues }) => leagues.some(hasEvents))
}

export function filterSportElementsByEvents(sports: readonly SportElement[], test: SportEventTest): SportElement[] {
  return sports.flatMap((sport) => {
    const regions = filterRegionElementsByEvents(sport.regions, test)
    return regions.length > 0 ? { ...sport, regions, counters: sumSportEventsCounters(regions) } : []
  })
}
