/*
 * Writes the clocks and scores of a match as text. A clock is reduced to total seconds before it
 * is split again, which evens out pairs such as 11:70, written "12:10".
 */
import { padZero } from '@/core/utils/date'
import type { MatchProgress, ProgressTime, Score } from './types'

/** Never below 0: a clock that runs backward stops there. */
export function progressTimeToTotalSeconds(time?: Partial<ProgressTime> | null): number {
  return Math.max(60 * (time?.minutes ?? 0) + (time?.seconds ?? 0), 0)
}

/** "05:07", or in short "05". */
export function totalSecondsToPretty(totalSeconds?: number | null, short = false): string {
  // Limited here too, since bare seconds such as -5 can arrive without passing through
  // `progressTimeToTotalSeconds`.
  const total = Math.max(totalSeconds ?? 0, 0)
  const minutes = padZero(Math.floor(total / 60))
  return short ? minutes : `${minutes}:${padZero(total % 60)}`
}

export function progressTimeToPretty(time?: Partial<ProgressTime> | null, short = false): string {
  return totalSecondsToPretty(progressTimeToTotalSeconds(time), short)
}

/** "6:3; 4:0". */
export function scoreDetailsToString(details?: MatchProgress['totalScoreDetails'] | null): string {
  if (!details) return ''
  const { host, guest } = details
  // The longer side decides, so a period that only one side has is still shown.
  const length = Math.max(host.length, guest.length)
  return Array.from({ length }, (_, period) => `${host[period] || 0}:${guest[period] || 0}`).join('; ')
}

export function scoreToPretty({ host, guest, delimiter }: Score): string {
  return `${host}${delimiter || ':'}${guest}`
}
