import { SportEventMatchPhase, SportFamily, type LiveSportEventDetails, type MatchProgress } from '@/sportline/data'

const matchShapes = new Map<string, { minutes: number; periods: number }>([
  [SportFamily.Soccer, { minutes: 90, periods: 2 }],
])

/** How much of each period is played, in percent; nothing for a sport without a regular length. */
export function getPeriodPercents({ sport, matchProgress, matchPhase }: LiveSportEventDetails): number[] {
  const shape = matchShapes.get(sport.representation.family)
  if (!shape) return []
  const minutes = matchProgress.mainTime?.minutes
  const withoutClock = matchPhase === SportEventMatchPhase.BreakInPlay ? 50 : 0
  const played = minutes ? Math.round(Math.min(100, (minutes * 100) / shape.minutes)) : withoutClock
  const share = 100 / shape.periods
  return Array.from({ length: shape.periods }, (_, period) =>
    Math.round(Math.min(100, (Math.max(played - share * period, 0) * 100) / share)),
  )
}

/** What stands before a side's total: its periods, the current game and the penalties. */
export function getLiveScores(progress: MatchProgress, side: 'host' | 'guest'): string[] {
  const further = [progress.currentSetScore, progress.penaltyScore].flatMap((score) => (score ? score[side] : []))
  return [...progress.totalScoreDetails[side], ...further]
}
