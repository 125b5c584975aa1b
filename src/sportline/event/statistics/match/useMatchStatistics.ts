/*
 * Turns the raw statistics into computed values that a view can use without null checks on its
 * lists. Each small composable unwraps its source inside the computed, so refs and getters stay
 * reactive while plain values work too. The last one feeds them all from the statistics store and
 * derives a flag that tells whether there is anything to show.
 */
import type { HeadToHead, LeagueStanding, MatchEventStatistics } from '@/api'
import { useSportlineEventStatisticStore } from '@/sportline/data'
import { whileActive } from '@/sportline/screens'
import { computed, toValue, type MaybeRefOrGetter } from 'vue'
import { getPercentage } from '../numbers'
import type { StatisticTeam, StatisticTeams } from './pastMatches'

type Source<Value> = MaybeRefOrGetter<Value | null | undefined>

interface H2hSide {
  wins: number
  goals: number
  winsPercentage: number
}

export interface H2hPlayStatistic {
  totalGames: number
  draws: number
  drawsPercentage: number
  host: H2hSide
  guest: H2hSide
}

/**
 * No record and a total of 0 both give undefined. Each percentage is rounded on its own, so they
 * need not add up to 100: one draw and three wins each in 7 games give 14.3, 42.9 and 42.9.
 */
function toH2hPlayStatistic(record: HeadToHead | null | undefined): H2hPlayStatistic | undefined {
  if (!record?.total) return undefined
  const totalGames = record.total
  const draws = record.draws ?? 0
  // In both arrays index 0 belongs to the host and index 1 to the guest; a missing entry counts as
  // 0.
  const toSide = (index: number): H2hSide => {
    const wins = record.wins?.[index] ?? 0
    return { wins, goals: record.goals?.[index] ?? 0, winsPercentage: getPercentage(wins, totalGames) }
  }
  return { totalGames, draws, drawsPercentage: getPercentage(draws, totalGames), host: toSide(0), guest: toSide(1) }
}

export function useStatisticTeams(statistics: Source<{ teams: readonly StatisticTeam[] | null }>) {
  const teams = computed<StatisticTeams | undefined>(() => {
    const [host, guest] = toValue(statistics)?.teams ?? []
    // The pair exists only when both teams do, so a list with one team gives undefined.
    return host && guest && [host, guest]
  })
  return { teams }
}

export function useH2hMatchStatistic(statistics: Source<MatchEventStatistics>) {
  return {
    h2hMatchStatistic: computed(() => toH2hPlayStatistic(toValue(statistics)?.zazoze24Head2Head)),
    joinMatches: computed(() => toValue(statistics)?.joinMatches ?? []),
  }
}

export function useLastMatches(statistics: Source<MatchEventStatistics>) {
  return {
    hostMatches: computed(() => toValue(statistics)?.homeMatches ?? []),
    guestMatches: computed(() => toValue(statistics)?.awayMatches ?? []),
  }
}

export function useLeagueStandings(standings: Source<readonly LeagueStanding[]>) {
  return { leagueStandings: computed(() => toValue(standings) ?? []) }
}

/** What is known of the open event's teams before they play. */
export function useMatchStatistics() {
  const store = useSportlineEventStatisticStore()
  const statistics = whileActive(() => store.betlineMatchStatistics)
  const { teams } = useStatisticTeams(statistics)
  const { h2hMatchStatistic, joinMatches } = useH2hMatchStatistic(statistics)
  const { hostMatches, guestMatches } = useLastMatches(statistics)
  const { leagueStandings } = useLeagueStandings(whileActive(() => store.betlineLeagueStandings))

  return {
    statisticId: whileActive(() => store.expectedStatisticId ?? 0),
    sportFamily: whileActive(() => store.statisticSportFamily),
    teams,
    h2hMatchStatistic,
    joinMatches,
    hostMatches,
    guestMatches,
    leagueStandings,
    hasAnySection: computed(() => {
      // All four lists fall back to an empty array, so their length can be read before any data
      // arrives.
      const hasRows = [joinMatches, hostMatches, guestMatches, leagueStandings].some(({ value }) => value.length > 0)
      // Rows alone are not enough: without both teams the flag is false, even with a full league
      // table.
      return !!teams.value && (hasRows || !!h2hMatchStatistic.value)
    }),
  }
}
