/*
 * Checks how stakes turn into loyalty points and bonus progress, against a real backend with a
 * frozen line. A fresh backend and a customer with known money, points and bonuses precede each
 * test, so the exact amounts below hold whatever the order of the tests. Bets go through the
 * betting desk, while the casino round is handed straight to the reward code.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { legOf } from '../betting/bet.ts'
import type { Customer } from '../customers.ts'
import { Backend } from '../server.ts'
import { bonusesOf, collectBonuses } from './campaigns.ts'
import { rewardRound } from './rewards.ts'

let backend: Backend
let customer: Customer
/**
 * Looks the bonus up anew at each call, so an expectation sees its state after the bets.
 */
const wagered = () => bonusesOf(backend.world, customer).find(({ key }) => key === 'sbc-wager')!

beforeEach(() => {
  backend = new Backend({ line: { frozen: true } })
  customer = backend.world.customers.find('1000007')!
  Object.assign(customer, { balance: 50_000, points: 0, bonuses: ['sbc-wager', 'game-wager'] })
})
afterEach(() => backend.close())

function bet(stake: number, odds: number, isFree = false) {
  const { line, bets } = backend
  // The odds are overwritten after the leg is built, so a case can set them freely.
  const legs = [{ ...legOf(line.offer(line.selections('PREMATCH')[0]!.runner)!), odds }]
  const freebet = isFree ? bets.giveFreebet(customer, { amount: stake, name: { ru: 'Дар', en: 'Gift' } }) : undefined
  bets.accept(customer, { type: 'SINGLE', systemSize: undefined, legs, stake, freebet })
}

it.each([
  { kind: 'a bet', odds: 1.5, isFree: false, isMember: true, points: 2, staked: '5050' },
  { kind: 'a bet at low odds', odds: 1.49, isFree: false, isMember: true, points: 0, staked: '4800' },
  { kind: 'a freebet', odds: 2, isFree: true, isMember: true, points: 0, staked: '4800' },
  { kind: 'a bet outside the programme', odds: 2, isFree: false, isMember: false, points: 0, staked: '5050' },
])('$kind earns $points points and leaves the wager at $staked', ({ odds, isFree, isMember, points, staked }) => {
  customer.inLoyaltyProgramme = isMember
  bet(250, odds, isFree)
  expect(customer.points).toBe(points)
  expect(wagered().requirements[0]?.currentValue).toBe(staked)
})

it('lets a bonus be collected once all its requirements are met', () => {
  for (let count = 0; count < 5; count += 1) bet(2000, 2)
  expect(wagered().step).toBe('WAGER')
  // Five stakes of 2000 still leave the bonus in its WAGER step; this small sixth bet completes
  // it.
  bet(100, 2)
  expect(collectBonuses(backend.world, customer, () => true)).toBe(2500)
})

it('counts a casino round towards the casino bonus alone, and pushes the new amount', () => {
  const push = vi.spyOn(backend.world, 'push')
  rewardRound(backend.world, customer, 1000)
  expect(customer.points).toBe(2)
  expect(push).toHaveBeenCalledWith(customer, { onWagerUpdated: { currentWagerAmount: 22_500 } })
  expect(wagered().requirements[0]?.currentValue).toBe('4800')
})
