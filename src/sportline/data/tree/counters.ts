/*
 * Counts events by type at the level of the league and adds the results up for the levels above.
 * Each set of counters is made by createSportEventsCounters, so the total is the sum of the three
 * kinds.
 */
import { SportlineType } from '../records/enums'
import type { LeagueElement, SportElement, SportEventElement, SportEventsCounters } from './types'

export function createSportEventsCounters(live = 0, prematch = 0, outright = 0): SportEventsCounters {
  return { live, prematch, outright, total: live + prematch + outright }
}

export function countSportEvents(elements: readonly SportEventElement[]): SportEventsCounters {
  const count = (type: SportlineType) => elements.filter(({ sportEvent }) => sportEvent.type === type).length
  return createSportEventsCounters(
    count(SportlineType.Live),
    count(SportlineType.Prematch),
    count(SportlineType.Outright),
  )
}

/**
 * Adds the three kinds and derives the total anew, without reading the totals of the items. An
 * empty list gives zeros.
 */
export function sumSportEventsCounters(items: readonly { counters: SportEventsCounters }[]): SportEventsCounters {
  const sum = (kind: keyof SportEventsCounters) => items.reduce((total, { counters }) => total + counters[kind], 0)
  return createSportEventsCounters(sum('live'), sum('prematch'), sum('outright'))
}

/**
 * Returns a new array with outright events last, so changing it leaves the league's own lists
 * alone.
 */
export function eventsOfLeague(league: Pick<LeagueElement, 'sportEvents' | 'outrightEvents'>): SportEventElement[] {
  return [...league.sportEvents, ...league.outrightEvents]
}

/** Counts the events themselves, whatever the counters of the levels say. */
export function countSportElementEvents({ regions }: SportElement): SportEventsCounters {
  return countSportEvents(regions.flatMap(({ leagues }) => leagues.flatMap(eventsOfLeague)))
}
