/*
 * Turns the raw data of a bet into what its details show: scores, the name of a combination and
 * the route to the event. The functions keep no state and take just the fields they read. Where a
 * finished result and a live status both exist, the result is preferred field by field.
 */
import {
  BetType,
  type ExtendedAccountBetHistoryItem,
  type HistoryBetItem,
  type HistoryEventUrl,
  type MatchResult,
  type SideScore,
} from '@/api'
import { RouteName } from '@/core/routing'
import type { RouteLocationNamedRaw } from 'vue-router'
import { markToBullet, parseHistoryScore } from '../../format'

type Bet = ExtendedAccountBetHistoryItem

/** The result wins over the live score. */
export function mainScoreOf({ matchResult, liveStatus }: Pick<HistoryBetItem, 'matchResult' | 'liveStatus'>) {
  // A result of 0:0 still wins, since `??` passes over null and undefined alone. A live "2:1*"
  // becomes home "2" and away "1•".
  const score = matchResult?.score ?? (liveStatus?.score ? parseHistoryScore(liveStatus.score) : undefined)
  return score && { home: markToBullet(String(score.home ?? '')), away: markToBullet(String(score.away ?? '')) }
}

/**
 * A side without a score leaves its place empty: 1 and null give "1:".
 */
export const joinScore = (score: SideScore | null, divider = ':') => [score?.home, score?.away].join(divider)

export function periodScoresOf({ matchResult, liveStatus }: Pick<Bet, 'matchResult' | 'liveStatus'>): string {
  // An empty list of phases gives an empty text and does not fall back to the live set scores.
  return matchResult?.phaseScores?.map(({ score }) => joinScore(score)).join('; ') ?? liveStatus?.setScores ?? ''
}

export const hasCardStatistics = (result: MatchResult) =>
  Boolean(result.cornersScore && result.yellowCards && result.redCards && result.yellowRedCards)

/** What follows the word "Bet" above the selections; empty where they have no heading. */
export function combinationNameOf(bet: Pick<Bet, 'betType' | 'combiStatusText' | 'betSystemM' | 'betItems'>): string {
  const { betType, combiStatusText, betSystemM, betItems } = bet
  if (!combiStatusText || (betType !== BetType.EXPRESS && betType !== BetType.SYSTEM)) return ''
  // The text keeps its capital for a system smaller than its selections: 2 of 3 does, 3 of 3 does
  // not.
  const keepsCase = betType === BetType.SYSTEM && betSystemM && betSystemM < (betItems?.length ?? 0)
  return keepsCase ? combiStatusText : combiStatusText.toLocaleLowerCase()
}

/** Nothing when a part is missing: the router throws on an empty parameter. */
export function eventRouteOf(url: HistoryEventUrl | null): RouteLocationNamedRaw | undefined {
  if (!url?.eventId || !url.league || !url.region || !url.sport || !url.event) return undefined
  return {
    name: RouteName.SPORT_EVENT_DETAILS,
    params: {
      id: String(url.eventId),
      leagueUrlName: url.league,
      regionUrlName: url.region,
      sportFamily: url.sport,
      urlName: url.event,
    },
  }
}
