/*
 * Runs the cash-out store, its two components and the slip against a test backend, and checks
 * offers, sales and buttons. The normal path is `open`, which logs in and loads the first offer,
 * then a change to the line or a queued mishap, then `refresh` or `doCashout`, and at last a look
 * at the store. The state shared by the tests is `current` and the `refreshes` map, which is
 * emptied before each of them. Races are built by holding an answer: the test waits until the
 * backend has composed it, changes the world, and only then releases it, so the answer arrives out
 * of date.
 */
import type { CashOutResult } from '@/api'
import { getApiClient } from '@/api/client'
import { useI18nStore } from '@/core/app/i18n'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Timer } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import type { AppError } from '@/core/errors'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useSlipStore } from '../slip.store'
import BetCashOut from './BetCashOut.vue'
import { useCashoutStore } from './cashout.store'
import { BetCashOutMode } from './enums'
import TheBetCashOut from './TheBetCashOut.vue'

const current = useBackendInTests()
const login = { username: '1000001', password: 'Pass-1234' }

/** The intervals of three seconds that run; a test fires them by hand. */
const refreshes = new Map<number, () => void>()

/** A customer with a live single that may be sold, and its cash-out open in the slip. */
async function open() {
  // The test backend must hold this customer with at least two pending bets, one of which allows a
  // cash-out; otherwise the lookups below give undefined and the tests fail here.
  const { backend } = current.server
  const { line, bets, customers } = backend.world
  const customer = customers.find(login.username)!
  // Later amounts are compared with the first one, so the price may move only where a test moves
  // it.
  line.freeze()
  // A live bet would otherwise make the sale wait. A test that wants the delay sets it again after
  // `open`.
  bets.liveDelay = 0
  const bet = bets.pendingOf(customer).find(({ allowsCashOut }) => allowsCashOut)!
  const otherBet = bets.pendingOf(customer).find(({ id }) => id !== bet.id)!

  await useUserStore().auth(login)
  const slip = useSlipStore()
  const cashout = useCashoutStore()
  slip.setCashoutState(true)
  await cashout.init({ betId: bet.id, betType: 'SINGLE' })
  await current.server.settle()

  const runner = bet.legs[0]!.runner.id
  // `offered` is the number read at this moment, so it keeps the first amount while
  // `cashout.amount` goes on changing.
  return {
    backend,
    slip,
    cashout,
    bet,
    otherBet,
    offered: cashout.amount,
    isListed: () => slip.pendingBets.some(({ betId }) => betId === bet.id),
    // A higher price means that the runner is thought less likely to win, so the bet is worth less
    // to buy back: a price of 2 becomes 4, and the offer falls.
    lowerOffer: () => line.setPrice(runner, line.offer(runner)!.price * 2),
    // At 1.01 the runner is almost sure to win, which lifts the offer above the first one.
    raiseOffer: () => line.setPrice(runner, 1.01),
    suspend: () => line.suspend(runner),
    reopen: () => line.reopen(runner),
  }
}

type Opened = Awaited<ReturnType<typeof open>>

/**
 * Stands for the app waking from a sleep. The offer on show is dropped within this very call,
 * before any answer has come.
 */
const returnToApp = () => useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })

/**
 * Fires each three-second interval once and waits for the answers. The callbacks are not awaited,
 * so a refresh that fails ends as an unhandled rejection; tests that expect one wrap this in
 * `collectUnhandled`.
 */
async function refresh() {
  for (const run of refreshes.values()) run()
  await current.server.settle()
}

/**
 * Prepares the answer to a single sale request. With `times: 1` the next request gets the
 * backend's own answer again, so a repeat after WAITING can really sell the bet.
 */
function answerSaleWith(data: Partial<CashOutResult>) {
  const answer = { data: { mutations: { bet: { doCashOut: { ts: 1, data } } } } }
  current.server.backend.mishaps.add({ kind: 'answer', operation: 'doCashOut', times: 1, answer })
}

/** The server makes the sale wait, and answers its repeat so. */
async function sellWithDelay(answer: Partial<CashOutResult>) {
  // The delay must not be 0: `sell` repeats its request only for WAITING together with a delay,
  // and takes anything else as the last word.
  answerSaleWith({ status: 'OK', reason: 'WAITING', remainingDelay: 1 })
  // Holding the first answer makes sure that it has been used up before the second is queued, so
  // the two cannot be taken in the wrong order.
  const held = current.server.holdAnswer('doCashOut')
  const sale = useCashoutStore().doCashout()
  await held.answered
  answerSaleWith(answer)
  held.release()
  await sale
}

/**
 * Without `times` the refusal stands for each further request, until the test clears the mishaps.
 */
function refuse(operation: string, errorCode: string) {
  const answer = { errors: [{ extensions: { errorCode, message: 'No' } }] }
  current.server.backend.mishaps.add({ kind: 'answer', operation, answer })
}
const refuseOffers = (errorCode: string) => refuse('getCashoutOffer', errorCode)

beforeEach(async () => {
  // Texts are their keys: a request for them would be struck together with the others.
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.stubGlobal('phonePlugins', { keyStore: memoryKeyStore() })
  refreshes.clear()
  let lastId = 0
  // No interval runs by itself. Those of 3000 ms are kept for `refresh`, the others get an id and
  // are never fired.
  vi.spyOn(Timer, 'setInterval').mockImplementation((run, ms) => {
    lastId += 1
    if (ms === 3000) refreshes.set(lastId, run)
    return lastId
  })
  // Because a cleared interval leaves the map, `refreshes.size` tells whether offers are still
  // being asked for: 1 while they are, 0 once they have stopped.
  vi.spyOn(Timer, 'clearInterval').mockImplementation((id) => void refreshes.delete(id))
  useUserStore()
  await current.server.settle()
})

describe('the offer', () => {
  it('follows the line, also through a suspension', async () => {
    const { cashout, offered, lowerOffer, suspend, reopen } = await open()
    suspend()
    await refresh()
    expect(cashout).toMatchObject({ mode: 'error', errorMessage: 'Продажа ставки временно недоступна' })
    reopen()
    lowerOffer()
    await refresh()
    // The error text has to go together with the error mode, or the old notice would stand beside
    // a valid offer.
    expect(cashout).toMatchObject({ mode: 'default', errorMessage: '' })
    expect(cashout.amount).toBeLessThan(offered)
  })

  it('of one bet never shows under another', async () => {
    const { cashout, bet, otherBet } = await open()
    const held = current.server.holdAnswer('getCashoutOffer')
    // Not awaited, since its answer is held: the second bet is opened while the first is still
    // loading.
    const first = cashout.init({ betId: bet.id })
    await held.answered
    await cashout.init({ betId: otherBet.id })
    held.release()
    await first
    // The other bet has no offer of its own, so an amount above 0 here could only have come from
    // the late answer for the first bet.
    expect(cashout).toMatchObject({ currentBetId: otherBet.id, amount: 0, mode: 'error' })
    expect(refreshes.size).toBe(1)
  })

  it('that fails is told once, and not every three seconds', async () => {
    await open()
    refuseOffers('CLOSED')
    const failures = await collectUnhandled(async () => {
      await refresh()
      await refresh()
    })
    // `toMatchObject` compares the length of an array too, so there is exactly one failure for
    // each refresh: the first is shown, the second is marked silent.
    expect(failures).toMatchObject([{ silent: false }, { silent: true }])
  })

  it('is renewed after a lost refresh that the customer was not asked about', async () => {
    const { backend, cashout, offered, lowerOffer } = await open()
    // A question to the customer that is never answered. A refresh that waited for it would hang,
    // and no later one could renew the offer.
    getApiClient().setConnectionErrorResolver(() => new Promise(() => {}))
    backend.mishaps.add({ kind: 'lost', operation: 'getCashoutOffer', times: 1 })
    await collectUnhandled(refresh)
    // A single lost refresh leaves the last offer for sale.
    expect(cashout).toMatchObject({ mode: 'default', amount: offered })
    lowerOffer()
    await refresh()
    expect(cashout.amount).toBeLessThan(offered)
  })

  it.each([
    { event: 'a refresh', ask: () => refreshes.forEach((run) => run()) },
    { event: 'an earlier return', ask: returnToApp },
    { event: 'the opening', ask: ({ cashout, bet }: Opened) => void cashout.init({ betId: bet.id }) },
  ])('from before a sleep is not for sale on the return, nor is the one that $event still waits for', async (given) => {
    const opened = await open()
    const { cashout, offered, raiseOffer } = opened
    // The hold comes before the request and the price rises after the answer was composed, so the
    // late answer carries the old amount. The request made on the return is the one that sees the
    // new price.
    const late = current.server.holdAnswer('getCashoutOffer')
    given.ask(opened)
    await late.answered
    raiseOffer()
    returnToApp()
    // Checked before anything has settled: the old offer must be gone at once, not only when a new
    // one arrives.
    expect(cashout.loaded).toBe(false)
    await current.server.settle()
    late.release()
    await current.server.settle()
    expect(cashout).toMatchObject({ loaded: true, mode: 'default' })
    // Had the late answer been accepted, the amount would be back at `offered`.
    expect(cashout.amount).toBeGreaterThan(offered)
  })

  it('comes back with the next refresh when the first answer after a sleep is lost', async () => {
    const { backend, cashout, offered } = await open()
    getApiClient().setConnectionErrorResolver(() => new Promise(() => {}))
    backend.mishaps.add({ kind: 'lost', operation: 'getCashoutOffer', times: 1 })
    await collectUnhandled(async () => {
      returnToApp()
      await current.server.settle()
    })
    // After a sleep there is no offer left to fall back on, so one lost answer is enough for the
    // error, where an ordinary refresh may be lost twice.
    expect(cashout.mode).toBe('error')
    await refresh()
    expect(cashout).toMatchObject({ mode: 'default', amount: offered })
  })

  it('is for sale no longer after three lost refreshes, and comes back with the next one', async () => {
    const { backend, slip, cashout, bet, offered } = await open()
    // Four losses for four refreshes: the first two keep the offer, the third withdraws it, and
    // the fourth shows that it stays withdrawn, even after an amount has come by `applyUpdate`.
    backend.mishaps.add({ kind: 'lost', operation: 'getCashoutOffer', times: 4 })
    const failures = await collectUnhandled(async () => {
      await refresh()
      await refresh()
      expect(cashout.mode).toBe('default')
      await refresh()
      expect(cashout.mode).toBe('error')
      // The bet's record tells of an amount as well, but it may be as old.
      cashout.applyUpdate({ amount: offered })
      await refresh()
      expect(cashout.mode).toBe('error')
      backend.mishaps.clear()
      refuseOffers('CLOSED')
      await refresh()
    })
    // The four lost refreshes are silent. The refusal that follows is news to the customer, so the
    // losses before it must not silence it.
    expect(failures.map((failure) => (failure as AppError).silent)).toEqual([true, true, true, true, false])

    backend.mishaps.clear()
    await refresh()
    expect(cashout).toMatchObject({ mode: 'default', amount: offered })

    // The good refresh above has started the count afresh, so three more losses are needed. A lost
    // connection is not the server's refusal, and the bet therefore stays open for cash-out after
    // `finish`.
    backend.mishaps.add({ kind: 'lost', operation: 'getCashoutOffer' })
    await collectUnhandled(async () => {
      for (let lost = 0; lost < 3; lost += 1) await refresh()
    })
    cashout.finish()
    expect(slip.pendingBets.find(({ betId }) => betId === bet.id)?.isEnabledForCashout).toBe(true)
  })

  it('that fails at first gives a notice, is asked for again, and does not count as a refusal', async () => {
    const { backend, slip, cashout, bet, offered } = await open()
    refuseOffers('CLOSED')
    // The failure of a first offer is handed to whoever opened the cash-out, unlike that of a
    // refresh, which has no caller to tell.
    await expect(cashout.init({ betId: bet.id })).rejects.toBeInstanceOf(Error)
    cashout.finish()
    expect(slip.pendingBets.find(({ betId }) => betId === bet.id)?.isEnabledForCashout).toBe(true)

    await expect(cashout.init({ betId: bet.id })).rejects.toBeInstanceOf(Error)
    expect(cashout).toMatchObject({ loaded: true, mode: 'error' })
    backend.mishaps.clear()
    // The interval must have been started although the opening failed; without it nothing would
    // bring the offer back.
    await refresh()
    expect(cashout).toMatchObject({ mode: 'default', amount: offered })
  })

  it('that is denied closes the overlay', async () => {
    const { slip, cashout } = await open()
    refuseOffers('ACCESS_DENIED')
    await collectUnhandled(refresh)
    expect(slip.cashoutInProgress).toBe(false)
    expect(cashout.currentBetId).toBeNull()
  })

  it('is asked for no more once the slip is closed', async () => {
    const { slip } = await open()
    slip.handleSlipClose()
    expect(refreshes.size).toBe(0)
  })
})

describe('the sale', () => {
  it('is sent once for the confirmed amount, whatever is pressed or offered meanwhile and afterwards', async () => {
    const { backend, cashout, bet, offered, raiseOffer } = await open()
    // The wait leaves room for the second press, the late offer and the update to arrive while the
    // sale is still under way.
    backend.world.bets.liveDelay = 20
    raiseOffer()
    // This answer is composed after the rise but held, so the store still shows `offered`, and
    // that is the amount the customer confirms.
    const lateOffer = current.server.holdAnswer('getCashoutOffer')
    for (const run of refreshes.values()) run()
    await lateOffer.answered

    const sale = cashout.doCashout()
    // Pressed while the first sale is pending: it must come back without sending anything and
    // without changing the mode.
    await cashout.doCashout()
    expect(cashout.mode).toBe('pending')
    lateOffer.release()
    cashout.applyUpdate({ amount: 1 })
    await sale
    await cashout.doCashout()
    await current.server.settle()

    // The payout is the confirmed amount, although the bet was worth more by then and another
    // amount was applied in between.
    expect(bet.settlement).toMatchObject({ outcome: 'CASHED_OUT', payout: offered })
    expect(cashout).toMatchObject({ mode: 'success', amount: offered })
    expect(refreshes.size).toBe(0)
    expect(vi.mocked(useAnalytics().push).mock.calls.filter(([goal]) => goal === 'zCashOut')).toEqual([
      ['zCashOut', { submitSlipData: { ok: { [bet.id]: { cashOut: true } }, cashOutByBetType: 'single' } }],
    ])
  })

  it('lowers the sum of the open bets on the profile at once', async () => {
    const { backend, cashout, bet } = await open()
    const before = useUserStore().inGameValue
    await cashout.doCashout()
    await current.server.settle()
    // The profile adds up stakes, so the sale takes off the stake of the bet and not the amount
    // paid for it.
    expect(useUserStore().inGameValue).toBe(before - bet.stake)
    expect(backend.journal.count('doCashOut')).toBe(1)
  })

  it('comes back as a question when the offer has fallen, and an older offer does not undo that', async () => {
    const { cashout, bet, offered, lowerOffer } = await open()
    // Composed before the price moves, this answer still holds the higher amount. Released after
    // the sale was turned down, it must not put that amount back.
    const lateOffer = current.server.holdAnswer('getCashoutOffer')
    for (const run of refreshes.values()) run()
    await lateOffer.answered
    lowerOffer()
    await cashout.doCashout()
    lateOffer.release()
    await current.server.settle()

    expect(bet.settlement).toBeUndefined()
    expect(cashout).toMatchObject({ mode: 'default', oldPrice: offered })
    expect(cashout.amount).toBeLessThan(offered)
    // The sale has ended without selling, so the offer is being refreshed again.
    expect(refreshes.size).toBe(1)
    await cashout.doCashout()
    expect(bet.settlement?.payout).toBe(cashout.amount)
  })

  // The rows follow the branches of `sell`. WAITING with a delay of 0 is final but neither sold
  // nor refused, so the offer stays. WAITING with a delay of 1 is repeated whatever its status
  // says, and the repeat sells. DONE counts as sold only with the status OK, so with ERROR it is a
  // refusal. AMOUNT_CHANGED is never a refusal, and without a new amount the old one stays.
  it.each<{ answer: Partial<CashOutResult>; mode: string }>([
    { answer: { status: 'OK', reason: 'WAITING', remainingDelay: 0 }, mode: 'default' },
    { answer: { status: 'ERROR', reason: 'WAITING', remainingDelay: 1 }, mode: 'success' },
    { answer: { status: 'ERROR', reason: 'DONE' }, mode: 'error' },
    { answer: { status: 'OK', reason: 'AMOUNT_CHANGED' }, mode: 'default' },
  ])('that is first answered with $answer ends in $mode', async ({ answer, mode }) => {
    const { cashout, offered } = await open()
    answerSaleWith(answer)
    await cashout.doCashout()
    expect(cashout).toMatchObject({ mode, amount: offered, haveError: mode === 'error' })
  })

  it.each<{ answer: Partial<CashOutResult>; shown: object }>([
    { answer: { status: 'ERROR', reason: 'AMOUNT_CHANGED', newAmount: 95 }, shown: { mode: 'default', amount: 95 } },
    {
      answer: { status: 'ERROR', reason: 'VALIDATION_ERROR', msg: 'Not now' },
      shown: { mode: 'error', errorMessage: 'Not now' },
    },
  ])('ends with the word $answer also when the record of the bet cannot be read', async ({ answer, shown }) => {
    const { cashout } = await open()
    // `sell` reads the record when a repeat is refused. Here that fails too and counts as no
    // payout, so the server's own refusal is what the customer sees. A changed amount is returned
    // without reading the record at all.
    refuse('getCustomerHistoryItem', 'CLOSED')
    await sellWithDelay(answer)
    expect(cashout).toMatchObject(shown)
  })

  // Each of these endings must make `sell` forget the sale. If it were still kept as unanswered,
  // the payout found in the record of the bet would be taken for the result of this customer's own
  // try.
  it.each([
    { end: 'a refusal', refuseSale: () => answerSaleWith({ status: 'ERROR', reason: 'VALIDATION_ERROR' }) },
    { end: 'an error at the door', refuseSale: () => refuse('doCashOut', 'BUSY') },
    {
      end: 'a new amount after a delay',
      refuseSale: () => sellWithDelay({ status: 'ERROR', reason: 'AMOUNT_CHANGED', newAmount: 95 }),
      isOver: true,
    },
  ])('that has ended with $end is not told as done when the bet is then sold elsewhere', async (row) => {
    const { backend, cashout, bet, offered } = await open()
    await row.refuseSale()
    // `sellWithDelay` has already run its sale to the end. The other rows only prepare an answer,
    // and the error at the door makes `doCashout` reject, which does not matter here.
    if (!row.isOver) await cashout.doCashout().catch(() => {})
    backend.mishaps.clear()
    backend.world.bets.cashOut(bet, offered)
    await refresh()
    await cashout.doCashout()
    expect(cashout.mode).toBe('error')
  })

  it('happens once when its answer is lost', async () => {
    const { backend, cashout } = await open()
    backend.mishaps.add({ kind: 'lost', operation: 'doCashOut', times: 1 })
    await cashout.doCashout()
    expect(cashout.mode).toBe('success')
    // The backend had carried out the sale before its answer was lost, so the success has to be
    // found out without selling a second time.
    expect(backend.journal.count('doCashOut')).toBe(1)
  })

  it('shows its success when no answer gets through at all', async () => {
    const { backend, cashout, offered } = await open()
    // Each answer to the sale is lost, so the error ends in the `catch` of `sell`, where the
    // record of the bet gives the payout.
    backend.mishaps.add({ kind: 'lost', operation: 'doCashOut' })
    await cashout.doCashout()
    expect(cashout).toMatchObject({ mode: 'success', amount: offered })
  }, 30_000)

  it.each([
    { time: 'with the next offer', goOn: refresh },
    { time: 'at the next try', goOn: () => useCashoutStore().doCashout() },
  ])(
    'shows its success $time when not even the record of the bet has come',
    async ({ goOn }) => {
      const { backend, cashout, offered } = await open()
      for (const operation of ['doCashOut', 'getCustomerHistoryItem']) backend.mishaps.add({ kind: 'lost', operation })
      // Neither the sale nor the record can be read, so the outcome stays unknown and the sale is
      // kept as open. That is what lets a later refusal of the settled bet be checked against its
      // record and shown as a success.
      await expect(cashout.doCashout()).rejects.toMatchObject({ message: 'BTR_DUV2_PAYMENT_OUTCOME_UNKNOWN' })
      backend.mishaps.clear()
      await goOn()
      expect(cashout).toMatchObject({ mode: 'success', amount: offered })
    },
    30_000,
  )

  it('runs to its end behind a closed slip', async () => {
    const { slip, cashout, isListed } = await open()
    answerSaleWith({ status: 'OK', reason: 'WAITING', remainingDelay: 1 })
    const sale = cashout.doCashout()
    // Closing the slip ends the refreshes but not the sale: the repeat after the delay is still
    // sent, and the sold bet leaves the list.
    slip.handleSlipClose()
    await sale
    expect(isListed()).toBe(false)
    expect(cashout.currentBetId).toBeNull()
  })

  it('is still there for the customer who comes back to that bet', async () => {
    const { slip, cashout, bet } = await open()
    const sale = cashout.doCashout()
    slip.handleSlipClose()
    slip.setCashoutState(true)
    // Opening the same bet again must join the sale that is under way, and not cover its result
    // with a fresh offer.
    await Promise.all([cashout.init({ betId: bet.id }), sale])
    expect(cashout.mode).toBe('success')
  })

  it('that is done late leaves the pending bets, and is not the success of another bet', async () => {
    const { cashout, otherBet, isListed } = await open()
    answerSaleWith({ status: 'OK', reason: 'WAITING', remainingDelay: 1 })
    const held = current.server.holdAnswer('doCashOut')
    const sale = cashout.doCashout()
    await held.answered
    await cashout.init({ betId: otherBet.id })
    held.release()
    await sale
    expect(cashout.completed).toBe(false)
    expect(isListed()).toBe(false)
    // The cash-out now shows another bet, so the result is told in a dialog instead.
    expect(useDialogsStore().currentDialog?.dialog.iconKind).toBe('success')
  })

  it('is not repeated once the session has ended', async () => {
    const { backend, cashout, bet } = await open()
    answerSaleWith({ status: 'OK', reason: 'WAITING', remainingDelay: 1 })
    const held = current.server.holdAnswer('doCashOut')
    const sale = cashout.doCashout()
    await held.answered
    // The flag alone, as when the server's settings lower it: no request is aborted.
    useAuthStore().setLoggedIn(false)
    // `sell` asks whether it is still wanted before each request. The session is over when the
    // delay has passed, so the repeat is not sent.
    held.release()
    await sale
    // The prepared answer stood in for the backend's work, so nothing was entered in the journal;
    // a repeat would make this 1.
    expect(backend.journal.count('doCashOut')).toBe(0)
    expect(bet.settlement).toBeUndefined()
    expect(cashout).toMatchObject({ currentBetId: null, mode: 'default' })
  })

  it('that is done after the session has ended is not counted for the next customer', async () => {
    const { cashout, bet } = await open()
    const held = current.server.holdAnswer('doCashOut')
    const sale = cashout.doCashout()
    await held.answered
    useAuthStore().setLoggedIn(false)
    held.release()
    await sale
    expect(bet.settlement).toMatchObject({ outcome: 'CASHED_OUT' })
    expect(useAnalytics().push).not.toHaveBeenCalledWith('zCashOut', expect.anything())
  })
})

describe('the widget', () => {
  it('sells with one button, and takes the bet off the list with "done"', async () => {
    const { slip, cashout, isListed } = await open()
    const widget = mount(TheBetCashOut)
    await widget.get('button').trigger('click')
    // Looked at while the sale is pending: there is no second button, as a sale that was sent
    // cannot be cancelled.
    expect(widget.findAll('button')).toHaveLength(1)
    await current.server.settle()
    // The sold bet stays in the list until the customer has confirmed the result with the next
    // click.
    expect(isListed()).toBe(true)
    await widget.get('button').trigger('click')
    expect(isListed()).toBe(false)
    expect(slip).toMatchObject({ cashoutInProgress: false, pendingBetsCount: 2 })
    expect(cashout.loaded).toBe(false)
  })

  it.each([false, true])('is cancelled; after a refusal (%s) the bet is offered no more', async (isRefused) => {
    const { slip, bet, suspend } = await open()
    if (isRefused) suspend()
    await refresh()
    // The last button is the one that cancels.
    await mount(TheBetCashOut).findAll('button').at(-1)?.trigger('click')
    expect(slip.cashoutInProgress).toBe(false)
    expect(slip.pendingBets.find(({ betId }) => betId === bet.id)?.isEnabledForCashout).toBe(!isRefused)
  })

  it.each([
    { props: { price: 0 }, amounts: [] },
    { props: { price: 95, oldPrice: 100 }, amounts: ['100', '95'] },
    { props: { price: 95, oldPrice: 100, mode: BetCashOutMode.SUCCESS }, amounts: ['95'] },
    { props: { price: 95, mode: BetCashOutMode.ERROR }, amounts: [] },
  ])('shows $amounts for $props', ({ props, amounts }) => {
    const [row] = mount(BetCashOut, { props: { ...props, loaded: true } }).findAll('.bet-cash-out__amounts')
    // Each run of digits counts as one amount, so the prices must be whole numbers below a
    // thousand: 95.50 would be read as 95 and 50.
    expect(row?.text().match(/\d+/g) ?? []).toEqual(amounts)
  })

  // In each row the button changes its meaning or its amount under the finger, so a tap meant for
  // the earlier state must not count for the new one.
  it.each([
    { before: { loaded: true, isModalLayout: true }, after: { price: 100 } },
    { before: { loaded: false }, after: { loaded: true, price: 100 } },
    { before: { loaded: true, price: 100 }, after: { price: 95, oldPrice: 100 } },
    { before: { loaded: true, price: 100 }, after: { price: 95 } },
    { before: { loaded: true, mode: BetCashOutMode.ERROR }, after: { mode: BetCashOutMode.DEFAULT } },
  ])('takes no tap that was under way before $after', async ({ before, after }) => {
    // The pause never ends by itself here. The test runs the last callback by hand, after which
    // the same click is passed on.
    const timeouts = vi.spyOn(Timer, 'setTimeout').mockReturnValue(0)
    const widget = mount(BetCashOut, { props: before })
    await widget.setProps(after)
    await widget.get('button').trigger('click')
    expect(widget.emitted('main-button-click')).toBeUndefined()
    timeouts.mock.lastCall?.[0]()
    await widget.get('button').trigger('click')
    expect(widget.emitted('main-button-click')).toHaveLength(1)
  })

  it('sells no further bet for whoever goes on tapping through the result, until they pause', async () => {
    const { cashout, otherBet } = await open()
    await cashout.doCashout()
    cashout.finish()
    const sell = vi.spyOn(cashout, 'doCashout').mockResolvedValue(true)
    // Only the timeouts are faked.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const widget = mount(TheBetCashOut)
    await cashout.init({ betId: otherBet.id, data: { status: 'OK', msg: null, amount: 95 } })
    async function tapAfter(ms: number) {
      await vi.advanceTimersByTimeAsync(ms)
      await widget.get('button').trigger('pointerdown')
      await widget.get('button').trigger('click')
    }
    // Six taps 600 ms apart last 3.6 seconds, yet none may sell, so each tap has to start the
    // pause anew. A quiet second is then long enough for the next tap to sell.
    for (let tap = 0; tap < 6; tap += 1) await tapAfter(600)
    // Counted now but checked after the real timers are back, so that a failed check cannot leave
    // faked ones to the tests that follow.
    const soldInBurst = sell.mock.calls.length
    await tapAfter(1000)
    vi.useRealTimers()
    expect(soldInBurst).toBe(0)
    expect(sell).toHaveBeenCalledOnce()
  })

  it('writes the server’s message as text', () => {
    const props = { loaded: true, mode: BetCashOutMode.ERROR, errorMessage: '<b>No</b>' }
    // Inserted as markup, the message would read `No` without its tags.
    expect(mount(BetCashOut, { props }).get('[role=status]').text()).toBe('<b>No</b>')
  })
})
