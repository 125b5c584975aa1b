/*
 * Turns a stake into loyalty points and into progress of the customer's wagering bonuses. Bets and
 * casino rounds share the points formula but count towards different bonuses.
 */
import type { Bet } from '../betting/bet.ts'
import type { Customer } from '../customers.ts'
import type { Setting } from '../setting.ts'
import { casinoWagerOf, countStake } from './campaigns.ts'
import { changePoints, loyaltyOf } from './points.ts'

/** A bet at odds that are too low counts for nothing. */
export function rewardBet(world: Setting, { customer, stake, odds }: Pick<Bet, 'customer' | 'stake' | 'odds'>): void {
  // Leaves before both effects; a programme without a minimum accepts all odds from 0 up.
  if (odds < (loyaltyOf(world).programme.earning.bets.minOdds ?? 0)) return
  earnPoints(world, customer, 'bets', stake)
  countStake(world, customer, 'SPORT', stake)
}

export function rewardRound(world: Setting, customer: Customer, stake: number): void {
  earnPoints(world, customer, 'games', stake)
  countStake(world, customer, 'EGS', stake)
  // Read after the stake is counted, so the client is sent the new amount.
  const wager = casinoWagerOf(world, customer)
  if (wager) world.push(customer, { onWagerUpdated: { currentWagerAmount: wager.amountNumber } })
}

function earnPoints(world: Setting, customer: Customer, source: 'bets' | 'games', stake: number): void {
  const { points, perStake } = loyaltyOf(world).programme.earning[source]
  // Only full steps earn: at 1 point per 100, a stake of 250 gives 2. A currency without a rate
  // divides by Infinity and earns 0.
  const earned = points * Math.floor(stake / (perStake[customer.currency] ?? Infinity))
  if (customer.inLoyaltyProgramme && earned > 0) changePoints(world, customer, earned)
}
