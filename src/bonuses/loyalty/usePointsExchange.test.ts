/*
 * Drives the exchange page's composable against a test backend and checks how often it sends,
 * which dialogs it opens and which amounts it accepts. `openPage` logs in, sets its spy before the
 * composable takes `showDialog` out during setup, and waits until the loading has settled.
 */
import { onPage } from '@/core/app/testing/onPage'
import { PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { useLoyaltyProgramStore } from './loyaltyProgram.store'
import { usePointsExchange } from './usePointsExchange'

const t = useBonusesInTests()
const exchanges = () => t.backend.journal.count('doEncashBonus')

async function openPage(login = '1000007') {
  const customer = await t.logIn(login)
  const showDialog = vi.spyOn(useDialogsStore(), 'showDialog')
  const goBack = vi.fn<() => Promise<void>>()
  const { used } = onPage(usePointsExchange, { backAsync: goBack })
  await t.settle()
  return { customer, used, goBack, dialogs: () => showDialog.mock.calls.map(([{ presetName }]) => presetName) }
}

it('exchanges once for two taps, and says so although a reload fails', async () => {
  const { customer, used, goBack, dialogs } = await openPage()
  // The load has entered the minimum by itself, as nobody typed meanwhile.
  expect(used.selectedChoice.value).toBe('1000')
  t.refuse('getBonusLoyalty')
  await Promise.all([used.exchange(), used.exchange()])
  expect(exchanges()).toBe(1)
  expect(customer.points).toBe(240)
  expect(dialogs()).toEqual([PresetName.ALERT_SUCCESS])
  expect(goBack).toHaveBeenCalledOnce()
})

it('sends nothing when the points have fallen since the amount was accepted', async () => {
  const { customer, used, dialogs } = await openPage()
  // 900 is below the accepted 1000, so `isPossible` turns false while `isAccepted` stays true.
  customer.points = 900
  await useLoyaltyProgramStore().getBonusLoyalty(true)
  expect(used.isAccepted.value).toBe(true)
  await used.exchange()
  expect(exchanges()).toBe(0)
  expect(dialogs()).toEqual([PresetName.ALERT_WARNING])
})

it('leaves what was typed while the terms were on their way', async () => {
  await t.logIn('1000007')
  // Holding the answer lets `enter` change the field after the load has noted its old value, so
  // the load must not enter the minimum.
  const terms = t.holdAnswer('getEncashBonusData')
  const { used } = onPage(usePointsExchange)
  await terms.answered
  used.enter('1100')
  terms.release()
  await t.settle()
  expect(used.isWaiting.value).toBe(false)
  expect(used.selectedChoice.value).toBe('1100')
})

it('accepts no amount while the value of a point is unknown', async () => {
  // The store turns null terms into 0, and a point worth 0 rules out even 500.
  t.answerOnce('getEncashBonusData', 'queries.finance.encashBonusData', { min: null, oneCoin: null })
  const { used } = await openPage()
  used.enter(500)
  expect(used.isAccepted.value).toBe(false)
})
