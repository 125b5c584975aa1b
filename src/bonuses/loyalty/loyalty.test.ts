/*
 * Exercises the loyalty stores for points, shop and exchange against a test backend. Some tests
 * replace a single answer, others hold one back and change the customer, the points or the session
 * meanwhile, to show which of two competing values survives.
 */
import { useWebSocketSubscriptions } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { useLoyaltyProgramStore } from './loyaltyProgram.store'
import { useLoyaltyShopStore } from './loyaltyShop.store'
import { usePointsExchangeStore } from './pointsExchange.store'

const t = useBonusesInTests()

// The customer has 1240 points: 999 falls short of the 1000 named in the message, and 1241 is one
// more than there is. Neither attempt may change points or balance.
it.each([
  { amount: 999, message: /1000/ },
  { amount: 1241, message: /не хватает/ },
])('an exchange of $amount points that the server refuses in its result fails', async ({ amount, message }) => {
  const customer = await t.logIn('1000007')
  await expect(usePointsExchangeStore().doEncashBonus(amount)).rejects.toThrow(message)
  expect(customer).toMatchObject({ points: 1240, balance: 2075 })
})

it('sells a freebet in the currency that its offer names', async () => {
  const customer = await t.logIn('1000005')
  customer.points = 400
  const shop = useLoyaltyShopStore()
  await shop.getCustomerOffers()
  expect(shop.offers[0]?.name).toMatch(/€/)
  await shop.doCustomerOrder({ orderId: 301 })
  expect([...t.backend.bets.freebetsOf(customer)]).toMatchObject([{ amount: 4 }])
})

it('sells nothing that has no price', async () => {
  await t.logIn('1000001')
  const offers = [
    { id: 1, name: 'A', price: null },
    { id: 2, name: 'B', price: 0 },
  ]
  t.answerOnce('getCustomerOffers', 'queries.zaruVezi.getCustomerOffers', { offers })
  await useLoyaltyShopStore().getCustomerOffers()
  // A price of 0 is still a price, so only the offer with null is dropped.
  expect(useLoyaltyShopStore().offers.map(({ id }) => id)).toEqual([2])
})

it('joins only when the server confirms it', async () => {
  await t.logIn('1000008')
  const loyalty = useLoyaltyProgramStore()
  // Replaces one answer only, so the second `confirmBonus` gets the backend's own, which confirms.
  t.answerOnce('doConfirmBonus', 'mutations.bonuses.confirm', { confirmed: false })
  await loyalty.confirmBonus()
  expect(loyalty.isParticipating).toBe(false)
  await loyalty.confirmBonus()
  expect(loyalty.isParticipating).toBe(true)
})

it('asks once unless forced, and keeps the points of the later request', async () => {
  const customer = await t.logIn('1000001')
  const loyalty = useLoyaltyProgramStore()
  await loyalty.getBonusLoyalty()
  customer.points = 700
  // Without `force` a loaded store does not ask again, so the 620 points from the first load stay
  // although the customer now has 700.
  await loyalty.getBonusLoyalty()
  expect(loyalty.amountNumber).toBe(620)

  const held = t.holdAnswer('getBonusLoyalty')
  const early = loyalty.getBonusLoyalty(true)
  // From here the early answer exists, with 700 points, but has not been delivered. The later
  // request overtakes it with 300, and the early one is discarded on its release.
  await held.answered
  customer.points = 300
  await loyalty.getBonusLoyalty(true)
  held.release()
  await early
  expect(loyalty).toMatchObject({ amountNumber: 300, progressPercentString: '30', remainingAmountNumber: 700 })
})

it('keeps pushed points over an answer from before the push', async () => {
  await t.logIn('1000008')
  // The store subscribes while it is being set up, so the spy has to be in place before its first
  // use.
  const subscribe = vi.spyOn(useWebSocketSubscriptions(), 'subscribeAuthorized')
  const loyalty = useLoyaltyProgramStore()
  const held = t.holdAnswer('getBonusLoyalty')
  const joined = loyalty.confirmBonus()
  await held.answered
  const points = { availableBalance: 400, remainingAmountNumber: 600, progress: 0.4, progressPercentString: '40' }
  // Plays the server's push by calling the store's own handler while the reload started by
  // `confirmBonus` is still held. The 400 points must outlast that older answer.
  subscribe.mock.lastCall![0].onMessage({ onBonusBalanceChange: { date: 1, ...points } } as never)
  held.release()
  await joined
  expect(loyalty).toMatchObject({ isParticipating: true, amountNumber: 400, remainingAmountNumber: 600 })
})

it('leaves nothing to the next customer, whatever arrives late', async () => {
  await t.logIn('1000001')
  const [loyalty, shop, terms] = [useLoyaltyProgramStore(), useLoyaltyShopStore(), usePointsExchangeStore()]
  const load = () => Promise.all([loyalty.getBonusLoyalty(true), shop.getCustomerOffers(), terms.getEncashBonusData()])
  await load()
  // The placeholder in the offer's description must have been filled in by the time the store
  // shows it.
  expect(shop.offers.at(-2)?.description).not.toContain('%amount%')

  const held = t.holdAnswer('getBonusLoyalty')
  const late = load()
  await held.answered
  // The session ends while the loyalty answer is on its way. Its late arrival must not fill the
  // emptied store again.
  useAuthStore().setLoggedIn(false)
  held.release()
  await late
  expect(loyalty).toMatchObject({ bonusLoaded: false, amountNumber: 0, isParticipating: false })
  expect(shop.offers).toEqual([])
  expect(terms.oneCoin).toBe(0)
})
