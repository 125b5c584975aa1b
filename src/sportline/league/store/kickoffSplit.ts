/*
 * Turns a kick-off filter into a time range and divides the leagues of a sport by it. New sport,
 * region and league objects are built, with counters summed again from the leagues upwards, and
 * the elements passed in stay as they were.
 */
import { KickoffPeriod } from '@/api'
import {
  countSportEvents,
  dateTimeRangeFromKickoffPeriod,
  eventsOfLeague,
  sumSportEventsCounters,
  type DateTimeRange,
  type LeagueElement,
  type SportElement,
  type SportEventTest,
  type SportsListFilter,
} from '@/sportline/data'

/** Reads the clock. */
export function rangeOfFilter({ activeKickoffPeriod, customDateFrom, customDateTo }: SportsListFilter): DateTimeRange {
  if (activeKickoffPeriod !== KickoffPeriod.CUSTOM) return dateTimeRangeFromKickoffPeriod(activeKickoffPeriod)
  return { from: customDateFrom ?? undefined, to: customDateTo ?? undefined }
}

function partsWith(leagues: readonly LeagueElement[], test: SportEventTest): LeagueElement[] {
  return leagues.flatMap((league) => {
    const kept = { sportEvents: league.sportEvents.filter(test), outrightEvents: league.outrightEvents.filter(test) }
    const counters = countSportEvents(eventsOfLeague(kept))
    // A part without events is left out, so a league whose events all lie on one side is listed
    // once.
    return counters.total > 0 ? { ...league, ...kept, counters } : []
  })
}

/** Lists each league twice: first with the events of the range, marked by `usedFilter`, then with the others. */
export function splitByKickoff(
  sport: SportElement,
  filter: SportsListFilter,
  { from, to }: DateTimeRange,
): SportElement {
  // A range with an open end splits nothing.
  if (!from || !to) return sport
  // Both ends belong to the range.
  const isInRange: SportEventTest = ({ sportEvent: { kickoff } }) => kickoff >= from && kickoff <= to
  const { activeKickoffPeriod, customDateFrom, customDateTo } = filter

  const regions = sport.regions.map((region) => {
    // The longer key tells the two parts of a league apart. Missing dates join as empty texts, so
    // key 7 under ONEHOUR becomes `7_ONEHOUR__`, while the other part keeps 7.
    const leagues = [
      ...partsWith(region.leagues, isInRange).map((part) => ({
        ...part,
        key: [part.key, activeKickoffPeriod, customDateFrom, customDateTo].join('_'),
        usedFilter: { ...filter },
      })),
      ...partsWith(region.leagues, (element) => !isInRange(element)),
    ]
    return { ...region, leagues, counters: sumSportEventsCounters(leagues) }
  })
  return { ...sport, regions, counters: sumSportEventsCounters(regions) }
}
