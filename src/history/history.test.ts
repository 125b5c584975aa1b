/*
 * Runs the history and cash-out stores against a test backend, reached through `t`, and checks
 * what remains when answers come late, get lost or are refused. Many tests start a request without
 * awaiting it, change something while it is on its way, and await it at the end. Expectations read
 * the stores for what the customer sees, and the backend's own records for what has really
 * happened. Work that the stores start without awaiting has to be given time, with `t.settle()` or
 * a poll, before it can be checked.
 */
import type { AccountBetHistoryItem } from '@/api'
import { GqlApiAccessDeniedError } from '@/api/client'
import { useBonusesInTests } from '@/bonuses/testing/bonusesForTests'
import { useAuthStore } from '@/core/app/stores/session'
import { useI18nStore } from '@/core/app/i18n'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { OutcomeUnknownError } from '@/customer/session'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { useSlipStore } from '@/slip/slip.store'
import { describe, expect, it, vi } from 'vitest'
import { addPayment, isCancellable, paymentsOf } from '../../backend/payments/book.ts'
import { useHistoryCashOutStore } from './cashout/historyCashOut.store'
import { useCustomerHistoryStore } from './history.store'
import { defaultCustomerHistoryRequest, type HistoryRequest } from './records'

const t = useBonusesInTests()
/**
 * Shared by the tests so that repeated calls mean the same list: filter and period make its key.
 */
const year: HistoryRequest = { ...defaultCustomerHistoryRequest, dateType: 'DAY', dateRange: 365 }
const keyOf = ({ objectId }: AccountBetHistoryItem) => ({ id: objectId ?? '', group: 'BET' as const })

/**
 * The tests rely on this customer having at least two full pages, 50 rows.
 */
function logInWithLongHistory() {
  t.backend.world.customers.find('1000002')!.pinCode = null
  return t.logIn('1000002')
}

describe('lists', () => {
  it('keeps the rows over a failed page, and asks for that page again', async () => {
    await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory(year)
    // Refuses one request: the `loadMore` after the failed one has to succeed.
    t.refuse('getCustomerHistoryList')
    await expect(history.loadMore()).rejects.toThrow('No')
    // The 25 rows are those of the first page. The failure is stored beside them and does not
    // replace them.
    expect(history).toMatchObject({ isLoading: false, isLastPage: false, historyItems: { length: 25 } })
    await history.loadMore()
    expect(history).toMatchObject({ failure: undefined, historyItems: { length: 50 } })
  })

  it('leaves no hole for a page that comes after its list was left', async () => {
    await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory(year)
    await history.loadMore()
    const firstPages = history.historyItems
    const held = t.holdAnswer('getCustomerHistoryList')
    // The third page is now on its way, with 50 rows shown.
    const late = history.loadMore()
    await held.answered
    // Choosing another list cuts the one that is left. The held page still answers that list's
    // last request, so it arrives at rows which no longer reach up to it.
    const other = history.updateCustomerHistory({ ...year, filter: 'ALL_BETS' })
    held.release()
    await Promise.all([late, other])
    await history.updateCustomerHistory(year)
    await history.loadMore()
    // First page plus next page must be the same 50 rows as before; a gap or a stray third page
    // would show here.
    expect(history.historyItems).toEqual(firstPages)
  })

  it('skips no pending bet when an earlier one is settled between two pages', async () => {
    const { bets } = t.backend
    const customer = await t.logIn('1000001')
    const history = useCustomerHistoryStore()
    const shownIds = () => history.historyItems.map(({ objectId }) => Number(objectId))
    // Pages of two rows make it possible to settle a bet just between two of them.
    await history.updateCustomerHistory({ ...year, filter: 'PENDING_BETS', rows: 2 })
    // With the second bet gone, the third moves up into the first page, and the second page would
    // begin with the fourth. `loadMore` therefore asks for the last page again before the next
    // one.
    bets.settle(shownIds()[1]!, 'WIN')
    while (!history.isLastPage) await history.loadMore()
    // Allows further rows and any order; what counts is that no pending bet is missing.
    expect(shownIds()).toEqual(expect.arrayContaining(bets.pendingOf(customer).map(({ id }) => id)))
  })

  it('reloads from the top when money has moved elsewhere', async () => {
    const customer = await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory(year)
    await history.loadMore()
    // Goes straight into the backend, so the store learns of it through the event below.
    addPayment(customer, {
      direction: 'DEPOSIT',
      systemId: 'card',
      amount: 777,
      date: Date.now(),
      status: 'PAY_EXECUTED',
    })
    useEventsBus().emit(AppBusEvent.ACCOUNT_HISTORY_CHANGED, {})
    // The event handler reloads without anybody awaiting it.
    await t.settle()
    expect(history.historyItems[0]).toMatchObject({ credit: 777 })
  })

  it('fills in the amounts of shop orders, in the list and in the details', async () => {
    await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory({ ...year, filter: 'ZARUVEZI' })
    // Looks for an order with a sum of money in its name, as others would prove nothing about the
    // amounts.
    const order = history.historyItems.find(({ txTypeName }) => txTypeName?.includes('₽'))
    await history.getAccountTransaction({ id: order?.objectId ?? '', group: 'ZARUVEZI' })
    // A digit before the currency sign shows that the placeholder was filled in here too, and not
    // just in the list.
    expect(history.selectedHistoryItem?.txTypeName).toMatch(/\d\s₽/)
  })
})

it('keeps nothing for the next customer, late answers included', async () => {
  const customer = await logInWithLongHistory()
  const history = useCustomerHistoryStore()
  const held = t.holdAnswer('getCustomerHistoryList')
  // Settled rather than awaited plainly, since a request that outlives its session may reject.
  const late = Promise.allSettled([
    history.updateCustomerHistory(year),
    history.getAccountTransaction({ id: String(paymentsOf(customer)[0]?.id), group: 'PAYMENT' }),
  ])
  await held.answered
  // The session ends while the answer of the list is held, so it arrives after the stores were
  // emptied.
  useAuthStore().forgotSession()
  held.release()
  await late
  // Without a selected list the store is back at its initial loader, as before the first request.
  expect(history).toMatchObject({
    historyItems: [],
    isInitialLoader: true,
    selectedHistoryItem: null,
    orderFilter: defaultCustomerHistoryRequest,
  })
})

it('selects nothing when the details were left before their answer', async () => {
  const customer = await t.logIn('1000001')
  const history = useCustomerHistoryStore()
  const late = history.getAccountTransaction({ id: String(paymentsOf(customer)[0]?.id), group: 'PAYMENT' })
  // Called without awaiting the request, so the answer finds its turn withdrawn and must not
  // select anything.
  history.clearSelectedItem()
  await late
  expect(history.selectedHistoryItem).toBeNull()
})

describe('cancelling a withdrawal', () => {
  async function showWithdrawals() {
    const customer = await logInWithLongHistory()
    // This is the backend's own record, not a copy from the store: tests change it to act behind
    // the store's back.
    const payment = paymentsOf(customer).filter(isCancellable).at(-1)!
    const history = useCustomerHistoryStore()
    const reload = () => history.updateCustomerHistory({ ...year, filter: 'ALL_WITHDRAWALS' })
    await reload()
    const key = { id: String(payment.id), group: 'PAYMENT' } as const
    // Looked up anew at each call, because the store replaces a record instead of changing it.
    const row = () => history.historyItems.find(({ objectId }) => objectId === key.id)
    return { customer, payment, reload, row, cancel: () => history.doWithdrawalCancel(key) }
  }

  it('pays back once, and reports no failure for a second cancel', async () => {
    const { customer, payment, cancel } = await showWithdrawals()
    // Taken as a number before the cancel, since `customer` itself changes with the payment.
    const { balance } = customer
    await cancel()
    // Must not reject: the operation already says that it is cancelled, which is all the customer
    // wanted.
    await cancel()
    expect(customer.balance).toBe(balance + payment.amount)
  })

  it('fails for one that has been paid meanwhile', async () => {
    const { payment, cancel } = await showWithdrawals()
    // After the refusal the store reads the operation again, finds it executed and not cancelled,
    // and passes the error on.
    payment.status = 'PAY_EXECUTED'
    await expect(cancel()).rejects.toThrow('уже нельзя')
  })

  it('learns from the operation that it is done when the answer is lost', async () => {
    const { row, cancel } = await showWithdrawals()
    // The backend does the work but its answer never arrives, so the store has to read the
    // operation to learn the outcome.
    t.backend.mishaps.add({ kind: 'lost', operation: 'doWithdrawalCancel' })
    await cancel()
    // The row is renewed after `cancel` has resolved, hence the wait.
    await t.settle()
    expect(row()).toMatchObject({ status: 'PAY_CANCELLED', withdrawCancellable: false })
  })

  it('calls it unknown when neither the cancel nor the operation is answered', async () => {
    const { cancel } = await showWithdrawals()
    t.backend.mishaps.add({ kind: 'lost', operation: 'doWithdrawalCancel' })
    // With the second reading refused as well, nothing tells whether the money came back, and the
    // error must say so.
    t.refuse('getCustomerHistoryItem')
    await expect(cancel()).rejects.toBeInstanceOf(OutcomeUnknownError)
  })

  it('leaves an ended session to the application', async () => {
    const { cancel } = await showWithdrawals()
    t.backend.world.sessions.end()
    // The error keeps its own class and does not turn into an unknown outcome.
    await expect(cancel()).rejects.toBeInstanceOf(GqlApiAccessDeniedError)
  })

  it('is not undone on the screen by a list from before', async () => {
    const { reload, row, cancel } = await showWithdrawals()
    const held = t.holdAnswer('getCustomerHistoryList')
    const late = reload()
    // From here on the held answer contains the withdrawal as it was before the cancel.
    await held.answered
    await cancel()
    // Waits for the renewed row before the old answer is let go; the other way round, the test
    // would not show which of them wins.
    await expect.poll(() => row()?.status).toBe('PAY_CANCELLED')
    held.release()
    await late
    expect(row()?.status).toBe('PAY_CANCELLED')
  })
})

describe('cash-out', () => {
  // Answers one sale with "waiting", which keeps it under way while the test closes, leaves or
  // opens something else.
  const sayWait = () =>
    t.answerOnce('doCashOut', 'mutations.bet.doCashOut', { status: 'OK', reason: 'WAITING', remainingDelay: 1 })

  async function showPendingBets({ hasTwoBets = false } = {}) {
    // Texts are their keys: a request for them would be struck together with the others.
    vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
    // With prices standing still, the offered amount stays equal to the `cashoutAmount` of the
    // row; a test that wants a change sets a price itself.
    t.backend.line.freeze()
    t.backend.bets.liveDelay = 0
    const customer = await t.logIn('1000005')
    const { bets } = t.backend
    // The second bet is a copy of the first with another stake.
    if (hasTwoBets) bets.accept(customer, { ...bets.pendingOf(customer)[0]!, stake: 3 })
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory({ ...year, filter: 'PENDING_BETS' })
    const [bet, other] = history.historyItems.filter((item) => item.objectType === 'BET')
    // Reads the backend at each call, so a settlement made later is seen.
    const booked = () => bets.of(customer).find(({ id }) => String(id) === bet?.objectId)!
    return { history, bet: bet!, other: other!, booked, modal: useHistoryCashOutStore(), cashout: useCashoutStore() }
  }

  it('takes the amount of the refreshed details only for the same bet', async () => {
    const { history, bet, cashout } = await showPendingBets()
    const data = { status: 'OK', msg: null, amount: 1 } as const
    await history.getAccountTransaction(keyOf(bet))
    // Bet 42 is a stranger to the open details, so its amount of 1 must stay. With the id of the
    // shown bet the same 1 gives way to the amount from the details.
    for (const [betId, amount] of [
      [42, 1],
      [Number(bet.objectId), bet.cashoutAmount],
    ]) {
      await cashout.init({ betId: betId ?? 0, data })
      useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
      await t.settle()
      expect(cashout.amount).toBe(amount)
    }
  })

  it.each(['close', 'leave'] as const)(
    'ends a sale that is on its way at "%s", and takes the row away',
    async (way) => {
      const { history, bet, modal, cashout } = await showPendingBets()
      await modal.openFor(bet)
      sayWait()
      const sale = modal.pressMainButton()
      // The sale is still waiting at this moment; neither way out may keep it from being finished.
      modal[way]()
      await sale
      await t.settle()
      expect(history.historyItems).toEqual([])
      expect(cashout.currentBetId).toBeNull()
    },
  )

  it('finishes a confirmed sale while it offers the next bet, and tells of its end', async () => {
    const { bet, other, booked, modal, cashout } = await showPendingBets({ hasTwoBets: true })
    await modal.openFor(bet)
    sayWait()
    const sale = modal.pressMainButton()
    modal.close()
    // Opened while the first sale is under way, so both bets need the one cash-out store.
    const next = modal.openFor(other)
    await Promise.all([sale, next])
    await t.settle()
    // The payout is that of the first bet: opening the second must not change what is being sold.
    expect(booked().settlement).toMatchObject({ outcome: 'CASHED_OUT', payout: bet.cashoutAmount })
    expect(modal).toMatchObject({ isModalOpen: true, holdsWanted: true })
    expect(cashout).toMatchObject({ mode: 'default', amount: other.cashoutAmount })
    // The window already shows the next bet, so the end of the sale is told in a dialog of its
    // own.
    expect(useDialogsStore().currentDialog?.dialog.iconKind).toBe('success')
  })

  it('still shows the success to the customer who has looked at another bet meanwhile', async () => {
    const { bet, other, modal, cashout } = await showPendingBets({ hasTwoBets: true })
    await modal.openFor(bet)
    sayWait()
    const sale = modal.pressMainButton()
    const next = modal.openFor(other)
    // Back at the bet being sold before its sale has ended, so the window itself can show the
    // success.
    await modal.openFor(bet)
    await Promise.all([sale, next])
    await t.settle()
    expect(cashout.mode).toBe('success')
  })

  it('asks for no offer for a bet that was left while it waited for its turn', async () => {
    const { bet, other, modal, cashout } = await showPendingBets({ hasTwoBets: true })
    await modal.openFor(bet)
    const sale = modal.pressMainButton()
    modal.leave()
    const next = modal.offerInline(other)
    // The offer for the other bet still waits behind the sale here; leaving has to drop it, or it
    // would claim the store afterwards.
    modal.leave()
    await Promise.all([sale, next])
    expect(cashout.currentBetId).toBeNull()
  })

  it('sells nothing while the slip has taken the cash-out for another bet', async () => {
    const { bet, other, modal, cashout } = await showPendingBets({ hasTwoBets: true })
    await modal.offerInline(bet)
    // Does what the slip does: it takes the shared store while the history still shows its own
    // offer.
    await cashout.init({ betId: Number(other.objectId) })
    await modal.pressMainButton()
    // Counts the requests that reached the backend, which is stricter than looking for an unsold
    // bet.
    expect(t.backend.journal.count('doCashOut')).toBe(0)
  })

  it('sells for a changed amount only at a new tap, and once for two taps', async () => {
    const { bet, booked, modal, cashout } = await showPendingBets()
    await modal.openFor(bet)
    // Changes the worth of the bet after its offer, so that the amount on the button is out of
    // date.
    t.backend.line.setPrice(booked().legs[0]!.runner.id, 50)
    // Two taps at once must make one request. Its outcome is a new amount beside the old one, and
    // no sale.
    await Promise.all([modal.pressMainButton(), modal.pressMainButton()])
    await t.settle()
    expect(cashout).toMatchObject({ mode: 'default', oldPrice: bet.cashoutAmount })
    expect(booked().settlement).toBeUndefined()
    await Promise.all([modal.pressMainButton(), modal.pressMainButton()])
    await t.settle()
    expect(booked().settlement?.payout).toBe(cashout.amount)
    // Four taps in two pairs come to two requests: one for the old amount and one for the new.
    expect(t.backend.journal.count('doCashOut')).toBe(2)
    // Asked for in the midst of a sale, the bet would come back as unsold.
    expect(t.backend.journal.count('getCustomerHistoryItem')).toBe(2)
  })

  it('shows the success of a sale whose answer was lost', async () => {
    const { history, bet, modal, cashout } = await showPendingBets()
    await modal.openFor(bet)
    // The bet is sold in the backend, but the store does not hear of it.
    t.backend.mishaps.add({ kind: 'lost', operation: 'doCashOut' })
    await modal.pressMainButton()
    await t.settle()
    expect(history.historyItems).toEqual([])
    expect(cashout).toMatchObject({ mode: 'success', amount: bet.cashoutAmount })
  })

  it('does not repeat a waiting sale after a logout', async () => {
    const { bet, booked, modal } = await showPendingBets()
    await modal.openFor(bet)
    sayWait()
    const sale = modal.pressMainButton()
    // The sale has been told to wait and would ask again; without its session it must give up.
    useAuthStore().forgotSession()
    await Promise.allSettled([sale])
    await t.settle()
    expect(booked().settlement).toBeUndefined()
    expect(modal.isModalOpen).toBe(false)
  })

  it.each(['getCustomerHistoryList', 'getCustomerHistoryItem'])(
    'is not brought back into play by an answer to %s from before the sale',
    async (operation) => {
      const { history, bet, modal } = await showPendingBets()
      await modal.openFor(bet)
      // Each case holds one of the two answers, while both requests start before the sale.
      const held = t.holdAnswer(operation)
      const late = Promise.all([
        history.updateCustomerHistory(history.orderFilter),
        history.getAccountTransaction(keyOf(bet)),
      ])
      await held.answered
      await modal.pressMainButton()
      await modal.pressMainButton()
      held.release()
      await late
      // The held answer still has the bet as pending. The record loaded after the sale must win
      // over it, in the list as well as in the details.
      expect(history.historyItems).toEqual([])
      expect(history.selectedHistoryItem?.status).toBe('BET_CALCULATED_CASHOUT')
    },
  )

  it('is still open to a bet for which no offer has come', async () => {
    const { bet, modal } = await showPendingBets()
    const slip = useSlipStore()
    // The slip keeps its own list of pending bets, which is where a failed offer could wrongly
    // close the bet.
    await slip.loadPendingBets()
    t.refuse('getCashoutOffer')
    await expect(modal.openFor(bet)).rejects.toBeInstanceOf(Error)
    modal.cancel()
    const isOpen = slip.pendingBets.find(({ betId }) => String(betId) === bet.objectId)?.isEnabledForCashout
    expect(isOpen).toBe(true)
  })

  it('keeps the row of a bet whose sale was refused', async () => {
    const { history, bet, modal } = await showPendingBets()
    await modal.openFor(bet)
    // A refusal by answer, unlike a failed request: the bet remains unsold and has to stay among
    // the pending ones.
    t.answerOnce('doCashOut', 'mutations.bet.doCashOut', { status: 'ERROR', reason: 'DISABLED' })
    await modal.pressMainButton()
    await t.settle()
    modal.cancel()
    expect(history.historyItems).toMatchObject([{ status: 'BET_WAITING' }])
  })
})
