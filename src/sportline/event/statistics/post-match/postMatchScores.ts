/*
 * Breaks the score texts of a finished match, such as 2:1, into the parts of its report. The
 * headline takes the overall result and the penalty shoot-out. The columns combine the final score
 * with the entries of single sets or periods, and overtime is worked out from two totals.
 */
import type { MatchStatistics } from '@/api'
import { ScorePeriod } from '@/sportline/data'
import type { ScorePair } from '../widgets/splitScore'

export interface HeadlineScore {
  host: string
  guest: string
}

export interface ScoreColumn {
  score: ScorePair
  isFinal?: boolean
}

type Scores = Pick<MatchStatistics, 'resultScore' | 'scores'>

/** Scores of these types are totals; every other one is that of a single period or set. */
const totalTypes: readonly string[] = [
  ScorePeriod.HalfTime,
  ScorePeriod.FullTime,
  ScorePeriod.OverTime,
  ScorePeriod.StopTime,
  ScorePeriod.Sets,
  ScorePeriod.AfterPenalty,
]

function findScore({ scores }: Scores, period: ScorePeriod): string {
  return scores?.find(({ type }) => type === period)?.value ?? ''
}

function toHeadlineScore(score: string | null): HeadlineScore | null {
  // A text without a colon leaves the guest undefined and so is no score; the caller then falls
  // back to dashes or to no penalty line.
  const [host = '', guest] = (score ?? '').split(':')
  return guest === undefined ? null : { host, guest }
}

export function getHeadlineScores(record: Scores): { totalScore: HeadlineScore; penaltyScore: HeadlineScore | null } {
  return {
    totalScore: toHeadlineScore(record.resultScore) ?? { host: '-', guest: '-' },
    penaltyScore: toHeadlineScore(findScore(record, ScorePeriod.AfterPenalty)),
  }
}

/**
 * Unlike the headline's parser this one always returns a pair, so a text without a colon lands
 * whole on the host's side.
 */
function toPair(score: string): ScorePair {
  const [host = '', guest = ''] = score.split(':')
  return [host, guest]
}

/** The server gives the totals before and after the overtime. */
function getOvertimeColumns(record: Scores): ScoreColumn[] {
  const before = toPair(findScore(record, ScorePeriod.FullTime))
  const after = toPair(findScore(record, ScorePeriod.OverTime))
  // Full time 2:2 and overtime 3:2 give 1:0 for the overtime alone.
  const scoredBy = (side: 0 | 1) => Number.parseInt(after[side], 10) - Number.parseInt(before[side], 10)
  const [host, guest] = [scoredBy(0), scoredBy(1)]
  // If either side is not a number the sum is NaN too, so one check covers both and the column is
  // dropped.
  return Number.isNaN(host + guest) ? [] : [{ score: [String(host), String(guest)] }]
}

/** Sets stand before the final score, periods after it. */
export function getScoreColumns(record: Scores, { bySets = false, byTimes = false }): ScoreColumn[] {
  const details = (record.scores ?? []).flatMap(({ type, value }) =>
    type && value && !totalTypes.includes(type) ? { score: toPair(value) } : [],
  )
  // With both flags off only the final score is left, and without a result not even that.
  return [
    ...(bySets ? details : []),
    ...(record.resultScore ? [{ score: toPair(record.resultScore), isFinal: true }] : []),
    ...(byTimes ? [...details, ...getOvertimeColumns(record)] : []),
  ]
}
