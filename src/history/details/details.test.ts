/*
 * Checks the pure helpers of the details pages with tables of cases: route parameters, bet
 * headings, scores, event links and odds. No component is mounted and no store is needed. The
 * cases keep to the borders, such as zero, null, an empty list and an unknown name.
 */
import type { HistoryBetItem, HistoryLiveStatus, MatchResult } from '@/api'
import { expect, it } from 'vitest'
import { readOperationKey } from './address'
import { formatHistoryOdds } from '../format'
import { combinationNameOf, eventRouteOf, mainScoreOf, periodScoresOf } from './bet/betTexts'

it.each([
  { params: { group: 'bet', id: '123' }, key: { group: 'BET', id: '123' } },
  { params: { group: 'Bet', id: '123', accountType: 'cbc' }, key: { group: 'BET', id: '123', accountType: 'CBC' } },
  { params: { group: 'PAYMENT', id: '1', accountType: 'other' }, key: { group: 'PAYMENT', id: '1' } },
  { params: { group: 'constructor', id: '1' }, key: undefined },
  { params: { group: 'bet', id: '' }, key: undefined },
])('reads the route parameters $params', ({ params, key }) => {
  // Strict equality also tells a missing `accountType` from one that is undefined, so the unknown
  // "other" must leave no property behind.
  expect(readOperationKey(params)).toStrictEqual(key)
})

// Of three selections, just the system of 2 keeps the capital letter; a system of 3 covers them
// all and reads like an express.
it.each([
  { betType: 'EXPRESS', betSystemM: 2, name: 'three' },
  { betType: 'SYSTEM', betSystemM: 2, name: 'Three' },
  { betType: 'SYSTEM', betSystemM: 3, name: 'three' },
  { betType: 'SYSTEM', betSystemM: null, name: 'three' },
  { betType: 'SINGLE', betSystemM: null, name: '' },
] as const)('heads three selections of $betType, $betSystemM, with "$name"', ({ name, ...bet }) => {
  // An array of three empty places is enough, because the function reads no more than its length.
  expect(combinationNameOf({ ...bet, combiStatusText: 'Three', betItems: Array<HistoryBetItem>(3) })).toBe(name)
})

/**
 * The asterisk stands at the away side, so "1*" has to come out as "1•".
 */
const liveStatus = { score: '2:1*', setScores: '6:4;1:0' } as HistoryLiveStatus

// An empty result leaves everything to the live status, whereas an empty list of phases counts as
// known and gives no periods.
it.each([
  { result: {}, score: { home: '2', away: '1•' }, periods: '6:4;1:0' },
  { result: { score: { home: 0, away: 0 }, phaseScores: [] }, score: { home: '0', away: '0' }, periods: '' },
  {
    result: { phaseScores: [{ score: { home: 0, away: 2 } }, { score: { home: 1, away: null } }] },
    score: { home: '2', away: '1•' },
    periods: '0:2; 1:',
  },
])('takes of the result $result what it has, and the rest of the live status', ({ result, score, periods }) => {
  const bet = { liveStatus, matchResult: result as Partial<MatchResult> as MatchResult }
  expect(mainScoreOf(bet)).toEqual(score)
  expect(periodScoresOf(bet)).toBe(periods)
})

it('leads nowhere when a part of the URL of the event is missing', () => {
  expect(eventRouteOf({ eventId: 1, event: 'a-b', league: null, region: 'r', sport: 's' })).toBeUndefined()
})

// 3.456 would round to 3.46; the expected 3.45 shows that the odds are cut. Zero means no odds and
// gives an empty text.
it.each([
  [3.456, '3.45'],
  ['2', '2.00'],
  [0, ''],
])('writes odds of %s as "%s", as the slip does', (odds, text) => {
  expect(formatHistoryOdds(odds)).toBe(text)
})
