/*
 * Builds the score and clock of a live event from the server's status. Scores are split from text,
 * and a mark beside a side's score is moved into `innings`. The clock comes from one of two
 * sources: the plain progress text, which stands still, or the full progress, which is advanced by
 * the time elapsed since the status was made. The full one falls back to the text for its times
 * when it has no seconds.
 */
import { ServerTime } from '@/core/utils/date'
import { BetlineTimeDirection } from '../wire/enums'
import type { FullProgressResponse, LiveStatusResponse, ProgressTimeResponse } from '../wire/types'
import { isStaticTimeDirection, ProgressTimeDirection } from './enums'
import type { MatchProgress, ProgressTime, Score } from './types'

type Times = Pick<MatchProgress, 'mainTime' | 'additionalTime'>
/** What the plain and the full progress tell differently. */
type Clock = Times & Pick<MatchProgress, 'timeDirection' | 'currentSetScore' | 'readAt'>

const delimiters = [':', '.', '/']
const inningsMark = '*'

/** Takes the first delimiter that occurs exactly once and at neither end. */
export function splitScore(text?: string): Score | undefined {
  // "2:1" gives host 2 and guest 1, and "15.30" is split at the dot. "1:2:3" has its colon twice,
  // and no other delimiter fits, so the result is `undefined`.
  if (!text) return undefined
  for (const delimiter of delimiters) {
    const [host, guest, ...more] = text.split(delimiter)
    if (host && guest && more.length === 0) return { host: host.trim(), guest: guest.trim(), delimiter }
  }
  return undefined
}

/**
 * A side of mere spaces passes `splitScore` but is blank once trimmed; such a score is refused
 * here.
 */
function splitCompleteScore(text?: string): Score | undefined {
  const score = splitScore(text)
  return score?.host && score.guest ? score : undefined
}

function withoutInningsMark({ host, guest }: Score): Score {
  return { host: host.replace(inningsMark, ''), guest: guest.replace(inningsMark, '') }
}

const wholeMinutes = (text: string): ProgressTime => ({ minutes: Number.parseInt(text, 10) || 0, seconds: 0 })

/** From a text such as "45'" or "45+2'". */
function plainTimes(progress = ''): Times {
  // The minute mark must stand once, at the end; a set score such as "15:30" therefore gives no
  // times. "45+2'" loses its mark and is split into 45 and 2 minutes.
  if (!/^[^']+'$/.test(progress)) return {}
  const [main = '', additional] = progress.slice(0, -1).split('+')
  return { mainTime: wholeMinutes(main), additionalTime: additional ? wholeMinutes(additional) : undefined }
}

function plainClock({ progress, fullProgress }: LiveStatusResponse): Clock {
  const isReversed = fullProgress?.timeDirection === BetlineTimeDirection.Reverse
  return {
    timeDirection: isReversed ? ProgressTimeDirection.ReversedNone : ProgressTimeDirection.None,
    currentSetScore: splitCompleteScore(progress),
    ...plainTimes(progress),
  }
}

/** How far a clock has run since the server made the status; negative for one that runs backward. */
export function elapsedProgressTime(createAt: number | undefined, direction: ProgressTimeDirection): ProgressTime {
  // Without a creation time there is nothing to count from, and a static clock must not move.
  if (!createAt || isStaticTimeDirection(direction)) return { minutes: 0, seconds: 0 }
  // The phone knows the server's time only roughly, and may find the status to be from the future.
  const total = Math.max(0, Math.floor((ServerTime.now() - createAt) / 1000))
  const minutes = Math.floor(total / 60)
  const sign = direction === ProgressTimeDirection.Reversed ? -1 : 1
  // Both parts carry the sign: after 125 seconds the result is 2 and 5, or -2 and -5 for a
  // reversed clock.
  return { minutes: sign * minutes, seconds: sign * (total - 60 * minutes) }
}

function runningDirection({ timeDirection }: FullProgressResponse): ProgressTimeDirection {
  if (timeDirection === BetlineTimeDirection.Direct) return ProgressTimeDirection.Direct
  return timeDirection === BetlineTimeDirection.Reverse ? ProgressTimeDirection.Reversed : ProgressTimeDirection.None
}

function fullClock(status: LiveStatusResponse, full: FullProgressResponse): Clock {
  const { time, additionalTime: added } = full
  const clock = { timeDirection: runningDirection(full), currentSetScore: splitCompleteScore(full.score) }
  // Only missing seconds lead to the text; a clock at 0 seconds is a valid one.
  if (time?.seconds === undefined) return { ...clock, ...plainTimes(status.progress) }

  const elapsed = elapsedProgressTime(status.createAt, clock.timeDirection)
  // Minutes and seconds are added separately, without a carry: 44:50 advanced by 20 seconds is 44
  // minutes and 70 seconds. A reversed clock can likewise get negative seconds, so a reader must
  // work with the sum of both parts.
  const advance = ({ minutes = 0, seconds = 0 }: ProgressTimeResponse): ProgressTime => ({
    minutes: minutes + elapsed.minutes,
    seconds: seconds + elapsed.seconds,
  })
  // Added time counts as present if either part is given, even as 0; the other part is then taken
  // as 0.
  const additionalTime = added && (added.minutes ?? added.seconds) !== undefined ? advance(added) : undefined
  // Stands still while the added time runs: a first half at "48 +03:10" has never been played.
  const mainTime = additionalTime ? { minutes: time.minutes ?? 0, seconds: time.seconds } : advance(time)
  return {
    // In whole seconds from the status, so that two builds within one second are equal.
    readAt: status.createAt ? status.createAt + 1000 * Math.abs(60 * elapsed.minutes + elapsed.seconds) : undefined,
    mainTime: time.minutes === undefined ? undefined : mainTime,
    additionalTime,
    ...clock,
  }
}

export function buildMatchProgress(
  status: LiveStatusResponse,
  { useFullProgress = false }: { useFullProgress?: boolean } = {},
): { matchProgress: MatchProgress } {
  // A score that cannot be split leaves both sides blank instead of failing the whole event.
  const score = splitScore(status.score) ?? { host: '', guest: '' }
  // "6:4;3:6" becomes the host's 6 and 3 and the guest's 4 and 6. Periods that cannot be split are
  // dropped.
  const periods = (status.setScores ?? '').split(';').flatMap((period) => splitScore(period) ?? [])
  const penalties = splitCompleteScore(status.penaltyScore)
  // A host score of "120*" ends as a total of "120" with the host's `innings` set.
  return {
    matchProgress: {
      stage: status.stage,
      totalScore: withoutInningsMark(score),
      innings: { host: score.host.includes(inningsMark), guest: score.guest.includes(inningsMark) },
      totalScoreDetails: {
        host: periods.map(({ host }) => host).filter(Boolean),
        guest: periods.map(({ guest }) => guest).filter(Boolean),
      },
      penaltyScore: penalties && withoutInningsMark(penalties),
      ...(useFullProgress && status.fullProgress ? fullClock(status, status.fullProgress) : plainClock(status)),
    },
  }
}
