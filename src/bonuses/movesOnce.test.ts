/*
 * Checks that store operations which move points, money or bonuses are carried out once per
 * intended move: on a double tap, after a lost answer, after a restart and for the next customer.
 * Each case pairs the operation's name, by which the backend counts it and loses its answer, with
 * a function that sends it. A lost answer first rejects with OUTCOME_UNKNOWN, the next completed
 * try with ALREADY_SENT, and after that the operation is free again.
 */
import { BonusCampaignType, PromotionActionButtonType } from '@/api'
import { restartApp } from '@/core/app/testing/endApp'
import { noop } from '@/core/async'
import { describe, expect, it } from 'vitest'
import { useLoyaltyShopStore } from './loyalty/loyaltyShop.store'
import { usePointsExchangeStore } from './loyalty/pointsExchange.store'
import { usePromotionsStore } from './promotions/promotions.store'
import { useBonusesInTests } from './testing/bonusesForTests'
import { useBonusTransfersStore } from './wallet/bonusTransfers.store'

const t = useBonusesInTests()

/** The customer gets what each of them takes. */
async function logIn(login: string) {
  const customer = await t.logIn(login)
  // Handed back to the test, because the first move uses up part of this and a second real move
  // needs it again.
  const replenish = () => {
    customer.points = 5000
    customer.bonuses = ['sport-transfer', 'game-transfer', 'sport-freebet']
  }
  replenish()
  return replenish
}

const actionUrl = 'series-freebet'
const buttonType = PromotionActionButtonType.EXCHANGE
const campaignType = BonusCampaignType.SPORT

// The stores are looked up inside `send`, at each call: the table is built before a test has
// logged in, and a test may restart the app between two calls.
describe.each<{ operation: string; send: () => Promise<unknown> }>([
  { operation: 'doEncashBonus', send: () => usePointsExchangeStore().doEncashBonus(1000) },
  { operation: 'doRegisterCustomerOrder', send: () => useLoyaltyShopStore().doCustomerOrder({ orderId: 301 }) },
  { operation: 'doWithdrawSportBonus', send: () => useBonusTransfersStore().withdrawSportBonus(1910) },
  { operation: 'doWithdrawAllSportBonuses', send: () => useBonusTransfersStore().withdrawAllSportBonuses() },
  { operation: 'withdrawBonusCBC', send: () => useBonusTransfersStore().withdrawCasinoBonus() },
  {
    operation: 'doRefuseBonus',
    send: () => useBonusTransfersStore().refuseBonus({ bonusId: 908, campaignType, preview: false }),
  },
])('moves once: $operation', ({ operation, send }) => {
  const count = () => t.backend.journal.count(operation)
  const lose = () => t.backend.mishaps.add({ kind: 'lost', operation, times: 1 })

  it('for a second tap while the first is under way', async () => {
    await logIn('1000001')
    // Not awaited, so that the second call meets the first one still running.
    const first = send()
    expect(await send()).toBeFalsy()
    expect(await first).toBeTruthy()
    expect(count()).toBe(1)
  })

  it.each<{ after: string; pass: () => unknown }>([
    { after: 'a lost answer', pass: noop },
    { after: 'a lost answer and a restart', pass: restartApp },
    { after: 'a lost answer and a refusal at the door', pass: () => refuseAtTheDoor() },
  ])('for another try after $after, and again only once that has been told', async ({ pass }) => {
    const replenish = await logIn('1000001')
    lose()
    await expect(send()).rejects.toThrow('OUTCOME_UNKNOWN')
    await pass()
    await expect(send()).rejects.toThrow('ALREADY_SENT')
    // Two rejected tries, or three where the door refused one, make a single entry.
    expect(count()).toBe(1)

    replenish()
    // ALREADY_SENT has settled the lost move, so this try is a new one.
    expect(await send()).toBeTruthy()
    expect(count()).toBe(2)
  })

  async function refuseAtTheDoor() {
    // A refusal of the repeat says nothing about the lost first try, so the outcome stays unknown.
    t.refuse(operation, 'BUSY')
    await expect(send()).rejects.toThrow('OUTCOME_UNKNOWN')
  }

  it('for the next customer too, though the last one left a lost answer on this phone', async () => {
    await logIn('1000001')
    lose()
    await expect(send()).rejects.toThrow('OUTCOME_UNKNOWN')
    restartApp()
    await logIn('1000007')
    // The unsettled move belongs to the customer who sent it and does not hold up this one.
    expect(await send()).toBeTruthy()
    expect(count()).toBe(2)
  })
})

it('pays a promotion once when the answer is lost, and shows its new button', async () => {
  await t.logIn('1000007')
  const store = usePromotionsStore()
  await store.loadPromotionDetails(actionUrl)
  t.backend.mishaps.add({ kind: 'lost', operation: 'doButtonMutation', times: 1 })
  await expect(store.doButtonMutation({ actionUrl, buttonType })).rejects.toThrow('OUTCOME_UNKNOWN')
  await t.settle()
  expect(store.promotion?.actionButton?.buttonType).toBe(PromotionActionButtonType.EXCHANGED)
  await expect(store.doButtonMutation({ actionUrl, buttonType })).rejects.toThrow('ALREADY_SENT')
  expect(t.backend.journal.count('doButtonMutation')).toBe(1)
})
