/*
 * Runs the main button's composable against a slip and a backend made for tests, and checks that a
 * press counts only if the customer can have read what the button says. A test changes odds,
 * markets, balance or dialogs, lets time pass and presses; the placed bets, the mode and the calls
 * of push show what came of it. A wait of 500 ms outlasts the short rest after a new meaning, and
 * 1000 ms the longer one after an opening. Behind a placed bet each tap begins the longer one
 * again.
 */
import { PriceChangePolicy } from '@/api'
import { onPage } from '@/core/app/testing/onPage'
import { PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { useCustomerDataStore, useCustomerFinanceStore } from '@/customer/session'
import { useIdentificationStateStore } from '@/identification'
import { beforeEach, expect, it, vi } from 'vitest'
import { LeaveBetResultChoice, SlipMainButtonMode as Mode } from '../../enums'
import { useSlipInTests } from '../../testing/slipForTests'
import { useMainButton } from './useMainButton'

const t = useSlipInTests()
let button: ReturnType<typeof useMainButton>
let account: Awaited<ReturnType<typeof t.logIn>>

const push = vi.fn<(to: object) => void>()
const press = () => t.finish(button.press())

beforeEach(async () => {
  push.mockReset()
  account = await t.logIn()
  // Under this policy lower odds need the customer's consent and higher ones do not. That is why
  // the tests lower a price to 1.9 to reach MUST_ACCEPT_CHANGES.
  await t.finish(useCustomerDataStore().savePriceChangePolicy(PriceChangePolicy.ALLOW_INCREASE))
  button = onPage(useMainButton, { push }).used
})

it('neither accepts odds nor places a bet with a press that was meant for what it said before', async () => {
  const price = t.price(0)
  await t.tap(price)
  await t.pass(500)
  t.backend.line.setPrice(price.runner, 1.9)
  // Steps of 100 ms end the loop soon after the change has reached the button, so the press below
  // falls into the short rest.
  while (t.slip.mainButtonMode === Mode.READY_TO_PLACE_BET) await t.pass(100)
  await press()
  expect(t.slip.mainButtonMode).toBe(Mode.MUST_ACCEPT_CHANGES)

  t.backend.line.setPrice(price.runner, 2)
  while (t.slip.mainButtonMode === Mode.MUST_ACCEPT_CHANGES) await t.pass(100)
  await press()
  expect(account.placedBets()).toEqual([])
  await t.pass(500)
  await press()
  expect(account.placedBets()).toHaveLength(1)
})

it('books no sum that has grown just before the press, because a suspended single has opened again', async () => {
  const prices = [t.price(0), t.price(1)]
  await t.tap(...prices)
  await t.finish(t.slip.selectBetMode('SINGLE'))
  const [first, second] = t.selection
  t.slip.updateStakeValueInMultiSingles({ id: first!, value: 100 })
  t.slip.updateStakeValueInMultiSingles({ id: second!, value: 500 })
  t.backend.line.suspend(prices[1]!.runner)
  while (t.slip.multiSinglesTotalPrice === 600) await t.pass(100)
  // Lets any earlier rest run out, so that only the reopening can hold the next press back.
  await t.pass(1000)
  t.backend.line.reopen(prices[1]!.runner)
  // The total jumps from 100 to 600 while the typed stakes stay the same. Such growth counts as
  // news even if the mode is unchanged; the fall from 600 to 100 would not.
  while (t.slip.multiSinglesTotalPrice === 100) await t.pass(100)
  await press()
  expect(account.placedBets()).toEqual([])

  await t.pass(500)
  await press()
  expect(account.placedBets()).toMatchObject([{ stake: 100 }, { stake: 500 }])
})

it('places no bet when the money arrives just as the customer goes to pay in', async () => {
  useCustomerFinanceStore().setBalance(10, Infinity)
  await t.tap(t.price(0))
  await t.pass(500)
  expect(t.slip.mainButtonMode).toBe(Mode.NOT_ENOUGH_BALANCE)
  // No tick lies between this and the press. The watcher on the mode has to run in sync, or the
  // press would already find READY_TO_PLACE_BET and no rest.
  useCustomerFinanceStore().setBalance(1000, Infinity)
  await press()
  expect(account.placedBets()).toEqual([])
})

it.each([
  { button: 'Deposit', balance: 10, record: 'says that they may pay in', ident: { canGamble: true }, patience: 0 },
  { button: 'Deposit', balance: 10, record: 'does not say so either', ident: null, patience: 5000 },
  {
    button: 'Identify',
    balance: 1000,
    record: 'does not say so',
    ident: null,
    patience: 5000,
    tells: 'IDENTIFICATION_NEEDED',
  },
])('keeps to $button without the identification service when the record $record', async (given) => {
  const { balance, ident, patience, tells } = given
  const customer = useCustomerDataStore()
  customer.setCustomerData({ ...customer.customerData!, ident })
  const identification = useIdentificationStateStore()
  identification.$patch({ identificationState: null, isStateAnswered: false })
  t.backend.mishaps.add({ kind: 'http503', operation: 'getIdentificationState' })
  useCustomerFinanceStore().setBalance(balance, Infinity)
  await t.tap(t.price(0))
  await t.pass(500)
  // Not awaited yet: without canGamble the press waits for the identification state, which the 503
  // withholds, so the clock must run on meanwhile. With canGamble it does not wait at all, hence a
  // patience of 0.
  const pressing = button.press()
  await t.pass(patience)
  await t.finish(pressing)
  // With a balance of 10 the tapped mode is about money, and an unanswered state is no reason to
  // demand identification, so the way leads to the deposits. With 1000 the customer has tapped
  // "identify" and gets the modal instead.
  expect(push.mock.calls).toEqual(tells ? [] : [[{ name: RouteName.DEPOSITS }]])
  expect(identification.identificationStatusModalPreset).toBe(tells ?? 'NONE')
})

it('leaves the stake to the server while the balance is not known, instead of sending the customer to pay in', async () => {
  useCustomerFinanceStore().mainWallet = null
  await t.tap(t.price(0), t.price(1))
  await t.pass(1000)
  // The balance reads 0 here only because there is no wallet, so the mode must not turn to
  // NOT_ENOUGH_BALANCE.
  expect(t.slip).toMatchObject({ balance: 0, mainButtonMode: Mode.READY_TO_PLACE_BET })
  await press()
  expect(account.placedBets()).toHaveLength(1)
})

it('places no bet with the second of a double tap that closes a dialog over it', async () => {
  await t.tap(t.price(0))
  const { id } = useDialogsStore().showDialog({ presetName: PresetName.ALERT_WARNING, options: {} })
  await t.pass(500)
  // Showing and closing a dialog both change currentDialog and start the rest. The closing does so
  // right before the press.
  useDialogsStore().closeDialog(id)
  await press()
  expect(account.placedBets()).toEqual([])
  await t.pass(500)
  await press()
  expect(account.placedBets()).toHaveLength(1)
})

it('takes the press that follows a typed stake at once', async () => {
  await t.tap(t.price(0))
  t.slip.summaryInputChange('5')
  await t.pass(1000)
  // The stakes change together with the mode or the total, so the watcher does not take this for
  // news and the press goes through.
  t.slip.summaryInputChange('50')
  await press()
  expect(account.placedBets()).toMatchObject([{ stake: 50 }])
})

it('places no bet in the second after each opening, counted from the answer that makes it possible', async () => {
  const release = t.holdAnswer('getBatchSlipInfo')
  await t.tap(t.price(0))
  // Two seconds without an answer do not count, because the slip is not ready while it syncs. The
  // longer rest begins with the release: 900 ms later a press is still ignored.
  await t.pass(2000)
  await release()
  await t.pass(900)
  await press()
  await t.pass(100)
  t.slip.handleSlipClose()
  t.endAnimation()
  await t.settle()
  // The first rest was over, but the new opening begins another. Again 900 ms are too few and 1000
  // are enough, so the ignored press in between has not prolonged it.
  t.slip.openSlipContextRelatively()
  await t.pass(900)
  await press()
  expect(account.placedBets()).toEqual([])
  await t.pass(100)
  await press()
  expect(account.placedBets()).toHaveLength(1)

  // The button that leaves the result lies on the same spot.
  t.slip.handleSlipResultLeave(LeaveBetResultChoice.SAVE_ALL)
  // Leaving the result with the selections kept makes the slip ready again, which starts the
  // longer rest once more.
  await t.pass(900)
  await press()
  expect(account.placedBets()).toHaveLength(1)
})

async function tapFor(milliseconds: number) {
  // One tap every 500 ms, so 3000 makes six. The gaps are shorter than the longer rest, which
  // therefore never runs out between two taps that renew it.
  for (let left = milliseconds; left > 0; left -= 500) {
    await t.pass(500)
    button.touch()
    // A disabled button hears the touch alone.
    if (!t.slip.placeBetButtonDisabled && !t.slip.isSyncInProgress) await press()
  }
}

it('places the bet that was refused with the third of three quick taps', async () => {
  const price = t.price(0)
  await t.tap(price)
  await t.pass(1000)
  t.backend.line.setPrice(price.runner, 1.9)
  // The slip has not yet heard of the lower price, so the bet goes out with the old one and is
  // refused.
  await press()
  expect(t.slip.mainButtonMode).toBe(Mode.PLACE_BET_ERROR)
  for (let tap = 0; tap < 3; tap += 1) {
    // 600 ms outlast the short rest. No bet was placed, so these taps do not renew the longer one
    // either, and it is over by the third.
    await t.pass(600)
    await press()
  }
  expect(account.placedBets()).toHaveLength(1)
})

it('places no second bet for whoever goes on tapping through the result and new odds, and one after a pause', async () => {
  const price = t.price(0)
  await t.tap(price)
  await t.pass(1000)
  await press()
  t.slip.handleSlipResultLeave(LeaveBetResultChoice.SAVE_ALL)
  await tapFor(3000)
  t.backend.line.setPrice(price.runner, 1.9)
  while (t.slip.mainButtonMode === Mode.READY_TO_PLACE_BET) await tapFor(500)
  await t.pass(500)
  // Holds the acceptance of the new odds open for three more taps. While the slip syncs tapFor
  // only touches the button, and those touches have to keep the rest alive too.
  const release = t.holdAnswer('getBatchSlipInfo')
  const accepting = button.press()
  await tapFor(1500)
  await release()
  await accepting
  expect(t.slip.mainButtonMode).toBe(Mode.READY_TO_PLACE_BET)
  await tapFor(3000)
  expect(account.placedBets()).toHaveLength(1)

  // A whole second without a tap ends the burst, and the same selection may be bet on again.
  await t.pass(1000)
  await press()
  expect(account.placedBets()).toHaveLength(2)
})

it('places no second bet either when the taps leave the slip and meet a price', async () => {
  await t.tap(t.price(0))
  await t.pass(1000)
  await press()
  t.slip.handleSlipResultLeave(LeaveBetResultChoice.CLEAR_ALL)
  t.endAnimation()
  // Less than the second for which a left result is remembered, so the slip that opens for the
  // next price still counts as part of the burst.
  await t.pass(600)
  await t.tap(t.price(1))
  await tapFor(3000)
  expect(account.placedBets()).toHaveLength(1)
})

it('places no second bet either when the answer to the first was lost, and its list is left for a price', async () => {
  await t.tap(t.price(0))
  // The bet reaches the account although its answer does not come back. The first press below
  // places it, and the two after it lead on to the customer's bets.
  t.breakNext('makeBatchSlip', 'lost')
  for (const gap of [1000, 600, 1000]) {
    await t.pass(gap)
    await press()
  }
  expect(t.slip.activeTopTabId).toBe('MY_BETS')
  t.slip.handleSlipClose()
  t.endAnimation()
  await t.tap(t.price(1))
  await tapFor(3000)
  expect(account.placedBets()).toHaveLength(1)
})
