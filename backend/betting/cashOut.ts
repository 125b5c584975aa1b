/*
 * Prices a bet for early sale and carries the sale out. Offer and sale both run the same
 * appraisal, which yields either the bet with its amount or the key of an obstacle, so both obey
 * the same conditions. A sale on a live event takes several calls: until its delay has run out the
 * answer is WAITING, and every repeat appraises the bet afresh.
 */
import type { BetCashOutRequest, CashOutOffer, CashOutResult, CashOutStatus } from '@/api'
import type { Call } from '../area.ts'
import type { Text } from '../demo.ts'
import { oddsNow, type Bet, type Leg } from './bet.ts'
import { amountAtOdds, toCents } from './money.ts'

type CashOut = Call<BetCashOutRequest>
type Obstacle = keyof typeof obstacles

/** The share of a bet's present worth that is offered for it. */
const offeredShare = 0.93

const obstacles = {
  BET_MISSING: { ru: 'Ставка не найдена', en: 'There is no such bet' },
  BET_ALREADY_CALCULATED: { ru: 'Ставка уже рассчитана', en: 'The bet has been settled already' },
  CUSTOMER_NOT_IDENTIFIED: { ru: 'Сначала пройдите идентификацию', en: 'Pass the identification first' },
  DISABLED: { ru: 'Эту ставку нельзя продать', en: 'This bet cannot be cashed out' },
  VALIDATION_ERROR: { ru: 'Продажа ставки временно недоступна', en: 'Cash-out is not available at the moment' },
} satisfies Partial<Record<CashOutStatus, Text>>

/** What a bet would be bought for now; it follows the prices of its undecided legs. Nothing while one has none. */
export function cashOutAmountOf(bet: Bet, { line }: Call['world']): number | undefined {
  const offerFor = (leg: Leg) => line.offer(leg.runner.id)
  // Only undecided legs need an open offer; one that is suspended or gone makes the whole bet
  // unpriceable for now.
  if (bet.legs.some((leg) => !leg.result && offerFor(leg)?.status !== 'open')) return undefined
  // A leg taken at 2 and now priced at 1.6 gives 2 / 1.6 = 1.25, so a shortened price raises the
  // worth. A missing price gives 0.
  const worth = oddsNow(bet, (leg) => leg.odds / (offerFor(leg)?.price ?? Infinity))
  // With a worth of 1.25, a stake of 100 is offered 100 × 1.25 × 0.93 = 116.25. The floor of 0.01
  // matters because a sale for zero is refused.
  return Math.max(0.01, amountAtOdds(bet.stake, worth * offeredShare))
}

/**
 * Looking the bet up through the book first settles whatever is due, so a bet whose last leg has
 * just been decided is reported as settled instead of being priced.
 */
function appraise({ customer, input, world }: CashOut): { bet: Bet; amount: number } | Obstacle {
  const bet = world.bets.of(customer).find(({ id }) => id === input.betId)
  if (!bet) return 'BET_MISSING'
  if (bet.settlement) return 'BET_ALREADY_CALCULATED'
  if (!customer.identification.canGamble) return 'CUSTOMER_NOT_IDENTIFIED'
  if (!bet.allowsCashOut) return 'DISABLED'
  const amount = cashOutAmountOf(bet, world)
  return amount === undefined ? 'VALIDATION_ERROR' : { bet, amount }
}

export function offerCashOut(call: CashOut): CashOutOffer {
  const offer = appraise(call)
  return typeof offer === 'string'
    ? { status: 'ERROR', msg: obstacles[offer][call.language], amount: null }
    : { status: 'OK', msg: null, amount: offer.amount }
}

export function cashOut(call: CashOut): CashOutResult {
  const { input, world, language } = call
  const nothing = { amount: null, msg: null, newAmount: null, remainingDelay: null }
  const offer = appraise(call)
  if (typeof offer === 'string') return { ...nothing, status: 'ERROR', reason: offer, msg: obstacles[offer][language] }

  const { bet } = offer
  const isLive = bet.legs.some(({ event, result }) => !result && event.state === 'live')
  // The key holds the bet's id, so repeated calls share one wait. Once 0 is returned the wait is
  // forgotten: a live sale that then fails on its amount must wait again.
  const remainingDelay = world.bets.delays.remaining(`cash-out of ${bet.id}`, isLive ? world.bets.liveDelay : 0)
  if (remainingDelay > 0) return { ...nothing, status: 'OK', reason: 'WAITING', remainingDelay }

  // The customer gets the amount that was confirmed, also when the offer has risen since.
  const amount = toCents(input.cashoutAmount ?? 0) / 100
  // With 110 confirmed, an offer of 116.25 pays 110, while an offer of 105 is refused and returned
  // as the new amount. A missing amount counts as 0 and is refused likewise.
  if (amount <= 0 || amount > offer.amount) {
    return { ...nothing, status: 'ERROR', reason: 'AMOUNT_CHANGED', newAmount: offer.amount }
  }
  world.bets.cashOut(bet, amount)
  return { ...nothing, status: 'OK', reason: 'DONE', amount }
}
