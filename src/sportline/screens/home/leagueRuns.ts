import {
  createSportEventsCounters,
  type HeadlineEventElement,
  type HeadlineMatchesSportListElement,
  type LeagueElement,
} from '@/sportline/data'

export interface SportListEntry {
  key: string
  sportEventElement: HeadlineEventElement
  /** For the headline above the row, where a run of one league's events begins. */
  leagueElement: LeagueElement | undefined
  isLastInLeague: boolean
}

/** Nothing is sorted: a league that comes back after another gets a second headline. */
export function buildSportList(
  { sportEvents, marketTypes }: Pick<HeadlineMatchesSportListElement, 'sportEvents' | 'marketTypes'>,
  hasLeagueHeadlines: boolean,
): SportListEntry[] {
  const beginsRun = (index: number) =>
    hasLeagueHeadlines && sportEvents[index]?.league.key !== sportEvents[index - 1]?.league.key

  return sportEvents.map((sportEventElement, index) => {
    const { league, sportEvent } = sportEventElement
    const withoutEvents = { sportEvents: [], outrightEvents: [], counters: createSportEventsCounters() }
    return {
      key: sportEvent.id,
      sportEventElement,
      leagueElement: beginsRun(index) ? { key: league.key, league, marketTypes, ...withoutEvents } : undefined,
      isLastInLeague: index === sportEvents.length - 1 || beginsRun(index + 1),
    }
  })
}
