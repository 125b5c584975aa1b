/*
 * Judges earlier matches from one team's point of view and picks the scores to print for them. The
 * winner of a record is a side, so it is first resolved to the team on that side and then compared
 * by id; a team is therefore recognised whether it played at home or away.
 */
import type { MatchStatisticsEventData, MatchStatisticsEventTeam } from '@/api'
import { MatchSide, ScorePeriod, SportFamily } from '@/sportline/data'
import { getPercentage } from '../numbers'
import { splitScore, type ScorePair } from '../widgets/splitScore'

export type StatisticTeam = MatchStatisticsEventTeam
export type StatisticTeams = readonly [host: StatisticTeam, guest: StatisticTeam]
export type PastMatch = MatchStatisticsEventData

export function getMatchWinnerTeam(teams: PastMatch['teams'], winner: PastMatch['winner']): StatisticTeam | undefined {
  return winner ? teams?.find(({ type }) => type === winner) : undefined
}

export function isTeamWinner(team: StatisticTeam | undefined, match: PastMatch | undefined): boolean {
  // The id is checked first, because otherwise a team without an id would equal a winner without
  // one.
  return !!team?.id && !!match && getMatchWinnerTeam(match.teams, match.winner)?.id === team.id
}

/** Nothing when the record does not tell who won. */
export function getMatchResult(team: StatisticTeam, match: PastMatch): 'win' | 'draw' | 'lose' | undefined {
  if (match.winner === MatchSide.Draw) return 'draw'
  // Draws must be handled before this line, since they resolve to no winning team. Without it, a
  // match of unknown outcome would count as lost.
  if (!team.id || !getMatchWinnerTeam(match.teams, match.winner)) return undefined
  return isTeamWinner(team, match) ? 'win' : 'lose'
}

export function getWinsPercentage(team: StatisticTeam, matches: readonly PastMatch[]): number {
  // Draws and undecided matches stay in the total: one win in four matches gives 25.
  return getPercentage(matches.filter((match) => isTeamWinner(team, match)).length, matches.length)
}

/** The result; in tennis it counts sets, and the games of the first set stand before it. */
export function getPastMatchScores(
  { resultScore, resultScores }: PastMatch,
  sportFamily: string | null | undefined,
): { firstSet?: ScorePair; result: ScorePair } {
  if (sportFamily !== SportFamily.Tennis) return { result: splitScore(resultScore, '0:0') }
  const sets = resultScores?.find(({ type }) => type === ScorePeriod.Sets)
  // The first entry that is neither the sets nor the winner is taken, so the order of the record
  // matters.
  const firstSet = resultScores?.find(({ type }) => type !== ScorePeriod.Sets && type !== ScorePeriod.Winner)
  return { firstSet: splitScore(firstSet?.value), result: splitScore(sets ? sets.value : resultScore, '0:0') }
}
