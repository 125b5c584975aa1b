import type { Language } from '../demo.ts'
import type { LineEvent } from './event.ts'
import type { Moment } from './script.ts'

const toTime = (seconds: number) => ({ minutes: Math.floor(seconds / 60), seconds: seconds % 60 })

/**
 * Stage, scores and clock of an event that has begun, as the line and the account history send them. The clock reads as
 * it did at the given second.
 */
export function liveStatusOf(event: LineEvent, language: Language, second = event.second) {
  const { moment, league } = event
  const { stage, score, periods, game, turn, penalties } = moment
  const rules = league.sport.live
  const hasPeriodScores = rules?.scoring === 'sets' ? rules.pointsToWinSet > 1 : rules?.scoring !== 'rounds'
  return {
    stage: stage.name[language],
    score: score.map((points, side) => (side === turn ? `${points}*` : points)).join(':'),
    ...(hasPeriodScores && { setScores: periods.map((period) => period.join(':')).join(';') }),
    ...(penalties && { penaltyScore: penalties.join(':') }),
    ...(game && { progress: game.join(':'), fullProgress: { score: game.join(':') } }),
    ...(rules && 'timeDirection' in rules && clockOf(moment, second, rules.timeDirection)),
  }
}

function clockOf({ stage }: Moment, second: number, timeDirection: 'DIRECT' | 'REVERSE') {
  if (!stage.clock) return undefined
  const { before, length } = stage.clock
  const played = second - stage.from
  if (timeDirection === 'REVERSE') {
    const left = Math.max(0, length - played)
    return { progress: `${Math.ceil(left / 60)}'`, fullProgress: { time: toTime(left), timeDirection } }
  }
  const time = toTime(before + Math.min(played, length))
  const additionalTime = played >= length ? toTime(played - length) : undefined
  return {
    // In minutes played: the client makes the minute being played of them.
    progress: additionalTime ? `${time.minutes}+${additionalTime.minutes}'` : `${time.minutes}'`,
    fullProgress: { time, ...(additionalTime && { additionalTime }), timeDirection },
  }
}
