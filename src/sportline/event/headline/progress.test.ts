/*
 * Builds a live event from a raw answer and checks how far its period bars fill for a given clock,
 * phase and sport.
 */
import { SportEventDetailsBuilder, SportEventMatchPhase, SportlineType } from '@/sportline/data'
import { leagueResponse, liveEventResponse, sportResponse } from '@/sportline/data/testing/responses'
import { expect, it } from 'vitest'
import { getPeriodPercents } from './progress'

// The share played is rounded first: 60 of 90 minutes gives 67, so the second half fills to (67 -
// 50) * 2 = 34, not 33.
it.each([
  { progress: "30'", percents: [66, 0] },
  { progress: "60'", percents: [100, 34] },
  { progress: "95'", percents: [100, 100] },
  { matchPhase: SportEventMatchPhase.BreakInPlay, percents: [100, 0] },
  { progress: "30'", family: 'Tennis', percents: [] },
])('fills the bars to $percents at $progress', ({ progress, matchPhase, family = 'Soccer', percents }) => {
  const league = leagueResponse({ sport: sportResponse({ family }) })
  const answer = liveEventResponse({ league, matchPhase, liveStatus: { stage: '', score: '0:0', progress } })
  const details = new SportEventDetailsBuilder(answer).build()
  expect(details.type === SportlineType.Live && getPeriodPercents(details)).toEqual(percents)
})
