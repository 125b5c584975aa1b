import type { LeaguePlayoffBlock, LeaguePlayoffRound } from '@/api'
import { DateTime, DateTimeFormat } from '@/core/utils/date'
import { splitScore } from '@/sportline/event'

export function canExpandRounds(rounds: readonly LeaguePlayoffRound[]): boolean {
  return rounds.length > 2 || rounds.some(({ blocks }) => (blocks?.length ?? 0) > 2)
}

/** The last two rounds, each with its first two ties. */
export function foldRounds(rounds: readonly LeaguePlayoffRound[]): LeaguePlayoffRound[] {
  return rounds.slice(-2).map((round) => ({ ...round, blocks: round.blocks?.slice(0, 2) ?? [] }))
}

/** Two by two. An odd last block keeps an empty slot beside it, unless it is the only one. */
export function pairBlocks<Block>(blocks: readonly Block[]): (Block | undefined)[][] {
  if (blocks.length === 1) return [[...blocks]]
  return Array.from({ length: Math.ceil(blocks.length / 2) }, (_, pair) => [blocks[2 * pair], blocks[2 * pair + 1]])
}

/** For each match that was played, the goals by team id: host and guest change places between the legs. */
export function getMatchScores({ matches }: LeaguePlayoffBlock): ReadonlyMap<string, string>[] {
  return (matches ?? [])
    .map(({ teams, resultScore }) => {
      const score: readonly string[] = splitScore(resultScore)
      return new Map((teams ?? []).flatMap(({ id }, place) => (id ? [[id, score[place] ?? ''] as const] : [])))
    })
    .filter((goals) => [...goals.values()].some(Boolean))
}

export function getMatchesHistory({ matches }: LeaguePlayoffBlock) {
  return (matches ?? []).map(({ matchDate, teams, resultScore }) => ({
    date: matchDate ? DateTime.formatTimeStamp(matchDate, DateTimeFormat.dayMonthShortYear) : '',
    names: (teams ?? []).map(({ name }) => name?.slice(0, 3) ?? ''),
    scores: splitScore(resultScore),
  }))
}
