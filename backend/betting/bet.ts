import type { BetLine, BetType } from '@/api'
import type { Customer } from '../customers.ts'
import type { LineEvent, RunnerResult } from '../line/event.ts'
import { betlineOf, type Offer } from '../line/line.ts'
import type { Market, Runner } from '../line/markets.ts'
import type { Score } from '../line/script.ts'
import type { Freebet } from './freebets.ts'
import { amountAtOdds, combinedOdds, sumOfAmounts } from './money.ts'

/** One selection of a bet. It holds on to its event, so the names outlive the line's memory. */
export interface Leg {
  readonly event: LineEvent
  readonly market: Market
  readonly runner: Runner
  readonly odds: number
  readonly isBanker: boolean
  /** Like the score, as it was when the bet was accepted. */
  readonly betline: BetLine
  readonly score: Score
  result: RunnerResult | undefined
}

export interface Settlement {
  readonly outcome: RunnerResult | 'CASHED_OUT'
  readonly payout: number
  readonly at: number
}

export interface Bet {
  readonly id: number
  readonly customer: Customer
  readonly type: BetType
  /** How many legs, bankers aside, each combination of a system has. */
  readonly systemSize: number | undefined
  readonly legs: readonly Leg[]
  readonly stake: number
  readonly odds: number
  readonly freebet: Freebet | undefined
  readonly allowsCashOut: boolean
  readonly acceptedAt: number
  /** Nothing while the bet is in play. */
  settlement: Settlement | undefined
}

export function legOf({ event, market, runner, price }: Offer, isBanker = false): Leg {
  const { score } = event.moment
  return { event, market, runner, odds: price, isBanker, betline: betlineOf(event), score, result: undefined }
}

/** The bet's odds with each decided leg at what it brought, and each other at what `ofUndecided` says. */
export function oddsNow({ legs, systemSize }: Bet, ofUndecided = (leg: Leg) => leg.odds): number {
  const oddsOf = (leg: Leg) => (leg.result ? { WIN: leg.odds, LOSE: 0, RETURN: 1 }[leg.result] : ofUndecided(leg))
  return combinedOdds(
    legs.map((leg) => ({ odds: oddsOf(leg), isBanker: leg.isBanker })),
    systemSize,
  )
}

/** What a bet pays when it wins at these odds; its largest win unless others are given. */
export function payoutOf({ stake, freebet, odds: fullOdds }: Bet, odds = fullOdds): number {
  const whole = amountAtOdds(stake, odds)
  if (freebet?.transferType === 'BONUS') return stake
  return freebet?.transferType === 'WIN' ? sumOfAmounts([whole, -stake]) : whole
}

/** How a bet ends, as soon as its legs tell: when all are decided, or nothing can be won any more. */
export function verdictOf(bet: Bet): Omit<Settlement, 'at'> | undefined {
  const odds = oddsNow(bet)
  if (odds === 0) return { outcome: 'LOSE', payout: 0 }
  if (bet.legs.some(({ result }) => !result)) return undefined
  if (bet.legs.every(({ result }) => result === 'RETURN'))
    return { outcome: 'RETURN', payout: bet.freebet ? 0 : bet.stake }
  return { outcome: 'WIN', payout: payoutOf(bet, odds) }
}
