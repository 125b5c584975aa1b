/*
 * Follows a live status on its way to the text on the screen: scores are split, the progress is
 * built from the plain or the full status, and clocks and period scores are written out. Where a
 * clock runs, the server's time is mocked, since the time elapsed is counted from the `createAt`
 * of the status.
 */
import { ServerTime } from '@/core/utils/date'
import { expect, it, vi } from 'vitest'
import { BetlineTimeDirection } from '../wire/enums'
import type { LiveStatusResponse } from '../wire/types'
import { buildMatchProgress, splitScore } from './buildMatchProgress'
import { progressTimeToPretty, scoreDetailsToString, totalSecondsToPretty } from './matchProgressFormat'

type Case = [Partial<LiveStatusResponse>, object]

const { Direct, Reverse } = BetlineTimeDirection
const time = (minutes: number, seconds = 0) => ({ minutes, seconds })
/**
 * Fills in a stage and a score, so that a case names only the members it is about.
 */
const progressOf = (status: Partial<LiveStatusResponse>, useFullProgress: boolean) =>
  buildMatchProgress({ stage: '', score: '0:0', ...status }, { useFullProgress }).matchProgress

// A colon goes before a point: "1.5:2" is split at the colon only. Three parts, a dash or a
// missing side give no score at all.
it.each([
  [' 2 : 1 ', { host: '2', guest: '1', delimiter: ':' }],
  ['6.4', { host: '6', guest: '4', delimiter: '.' }],
  ['1.5:2', { host: '1.5', guest: '2', delimiter: ':' }],
  ['1:2:3', undefined],
  ['1-0', undefined],
  [':1', undefined],
])('splits "%s"', (text, score) => {
  expect(splitScore(text)).toEqual(score)
})

// The star marks the side whose innings it is and does not stay in the points. An unreadable set
// is dropped, so 7:5 moves up to second place. In the last case the minutes come from the plain
// text and only the direction from the full progress.
it.each<Case>([
  [{ score: '2*:1' }, { totalScore: { host: '2', guest: '1' }, innings: { host: true, guest: false } }],
  [{ score: '-' }, { totalScore: { host: '', guest: '' } }],
  [{ setScores: '6:4;x;7:5' }, { totalScoreDetails: { host: ['6', '7'], guest: ['4', '5'] } }],
  [{ penaltyScore: '3:2*' }, { penaltyScore: { host: '3', guest: '2' } }],
  [{ progress: "45+2'" }, { mainTime: time(45), additionalTime: time(2), timeDirection: 'None' }],
  [{ progress: "HT'" }, { mainTime: time(0), additionalTime: undefined }],
  [{ progress: '15:30' }, { currentSetScore: { host: '15', guest: '30', delimiter: ':' } }],
  [
    { progress: "9'", fullProgress: { timeDirection: Reverse, time: time(8, 5) } },
    { mainTime: time(9), timeDirection: 'ReversedNone' },
  ],
])('reads the plain status %j', (status, expected) => {
  expect(progressOf(status, false)).toMatchObject(expected)
})

// The 80 s are added as 1 minute and 20 seconds without carrying: 10:50 becomes 11:70, and
// backward 10:05 becomes 9:-15. Without a direction the clock stands. Once there is additional
// time, the main time stays at 45:00 and the additional time runs. A time without minutes is no
// time, and one without seconds gives way to the plain "30'".
it.each<Case>([
  [
    { fullProgress: { timeDirection: Direct, time: time(10, 50) } },
    { mainTime: time(11, 70), timeDirection: 'Direct' },
  ],
  [
    { fullProgress: { timeDirection: Reverse, time: time(10, 5) } },
    { mainTime: time(9, -15), timeDirection: 'Reversed' },
  ],
  [{ fullProgress: { time: time(10, 5) } }, { mainTime: time(10, 5), timeDirection: 'None' }],
  [
    { fullProgress: { timeDirection: Direct, time: time(45), additionalTime: { seconds: 0 } } },
    { mainTime: time(45), additionalTime: time(1, 20) },
  ],
  [{ fullProgress: { timeDirection: Direct, time: { seconds: 5 } } }, { mainTime: undefined }],
  [{ progress: "30'", fullProgress: { timeDirection: Direct, time: { minutes: 1 } } }, { mainTime: time(30) }],
  [{ progress: '15:30', fullProgress: {} }, { currentSetScore: undefined }],
])('runs the clock of %j on by the 80 s since the server made it', (status, expected) => {
  // 80.9 s have passed since `createAt`, and only the full seconds count.
  vi.spyOn(ServerTime, 'now').mockReturnValue(1_080_900)
  expect(progressOf({ ...status, createAt: 1_000_000 }, true)).toMatchObject(expected)
})

it('lets no clock run backward from a status that seems to come from the future', () => {
  vi.spyOn(ServerTime, 'now').mockReturnValue(1_000_000)
  const fullProgress = { timeDirection: Direct, time: time(45), additionalTime: time(0, 10) }
  // Rounding the -0.3 s down would give -1 s and set the additional time back to 0:09. `readAt`
  // keeps the later time of the status.
  const expected = { mainTime: time(45), additionalTime: time(0, 10), readAt: 1_000_300 }
  expect(progressOf({ fullProgress, createAt: 1_000_300 }, true)).toMatchObject(expected)
})

// Minutes run on past 60 instead of turning into hours, and the short form cuts the seconds off
// without rounding.
it.each([
  [-5, false, '00:00'],
  [65, false, '01:05'],
  [65, true, '01'],
  [7200, false, '120:00'],
])('writes %i seconds (short: %s) as %s', (seconds, short, text) => {
  expect(totalSecondsToPretty(seconds, short)).toBe(text)
})

// 600 - 15 = 585 s, which is 9:45; -60 + 40 = -20 s stops at 0.
it.each([
  [time(10, -15), '09:45'],
  [time(-1, 40), '00:00'],
])('writes %j, from a clock that runs backward, as %s', (left, text) => {
  expect(progressTimeToPretty(left)).toBe(text)
})

it('takes missing periods for 0', () => {
  expect(scoreDetailsToString({ host: ['6', '4'], guest: ['3'] })).toBe('6:3; 4:0')
})
