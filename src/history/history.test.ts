import type { AccountBetHistoryItem } from '@/api'
import { useBonusesInTests } from '@/bonuses/testing/bonusesForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { describe, expect, it } from 'vitest'
import { addPayment, isCancellable, paymentsOf } from '../../backend/payments/book.ts'
import { useHistoryCashOutStore } from './cashout/historyCashOut.store'
import { useCustomerHistoryStore } from './history.store'
import { defaultCustomerHistoryRequest, type HistoryRequest } from './records'

const t = useBonusesInTests()
const year: HistoryRequest = { ...defaultCustomerHistoryRequest, dateType: 'DAY', dateRange: 365 }
const keyOf = ({ objectId }: AccountBetHistoryItem) => ({ id: objectId ?? '', group: 'BET' as const })

function logInWithLongHistory() {
  t.backend.world.customers.find('1000002')!.pinCode = null
  return t.logIn('1000002')
}

describe('lists', () => {
  it('keeps the rows over a failed page, and asks for that page again', async () => {
    await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory(year)
    t.refuse('getCustomerHistoryList')
    await expect(history.loadMore()).rejects.toThrow('No')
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
    const late = history.loadMore()
    await held.answered
    const other = history.updateCustomerHistory({ ...year, filter: 'ALL_BETS' })
    held.release()
    await Promise.all([late, other])
    await history.updateCustomerHistory(year)
    await history.loadMore()
    expect(history.historyItems).toEqual(firstPages)
  })

  it('reloads from the top when money has moved elsewhere', async () => {
    const customer = await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory(year)
    await history.loadMore()
    addPayment(customer, {
      direction: 'DEPOSIT',
      systemId: 'card',
      amount: 777,
      date: Date.now(),
      status: 'PAY_EXECUTED',
    })
    useEventsBus().emit(AppBusEvent.ACCOUNT_HISTORY_CHANGED, {})
    await t.settle()
    expect(history.historyItems[0]).toMatchObject({ credit: 777 })
  })

  it('fills in the amounts of shop orders, in the list and in the details', async () => {
    await logInWithLongHistory()
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory({ ...year, filter: 'ZARUVEZI' })
    const order = history.historyItems.find(({ txTypeName }) => txTypeName?.includes('₽'))
    await history.getAccountTransaction({ id: order?.objectId ?? '', group: 'ZARUVEZI' })
    expect(history.selectedHistoryItem?.txTypeName).toMatch(/\d\s₽/)
  })
})

it('keeps nothing for the next customer, late answers included', async () => {
  const customer = await logInWithLongHistory()
  const history = useCustomerHistoryStore()
  const held = t.holdAnswer('getCustomerHistoryList')
  const late = Promise.allSettled([
    history.updateCustomerHistory(year),
    history.getAccountTransaction({ id: String(paymentsOf(customer)[0]?.id), group: 'PAYMENT' }),
  ])
  await held.answered
  useEventsBus().emit(AppBusEvent.USER_LOGOUT, {})
  held.release()
  await late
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
  history.clearSelectedItem()
  await late
  expect(history.selectedHistoryItem).toBeNull()
})

it('pays a cancelled withdrawal back once, and takes the refusal of the second cancel for one', async () => {
  const customer = await logInWithLongHistory()
  const { id: paymentId, amount } = paymentsOf(customer).find(isCancellable)!
  const { balance } = customer
  const history = useCustomerHistoryStore()
  await history.doWithdrawalCancel({ paymentId })
  await expect(history.doWithdrawalCancel({ paymentId })).rejects.toThrow('уже нельзя')
  expect(customer.balance).toBe(balance + amount)
})

describe('cash-out', () => {
  async function showPendingBets() {
    t.backend.line.freeze()
    t.backend.bets.liveDelay = 0
    await t.logIn('1000005')
    const history = useCustomerHistoryStore()
    await history.updateCustomerHistory({ ...year, filter: 'PENDING_BETS' })
    const bet = history.historyItems.find((item) => item.objectType === 'BET')!
    return { history, bet, modal: useHistoryCashOutStore(), cashout: useCashoutStore() }
  }

  it('takes the amount of the refreshed details only for the same bet', async () => {
    const { history, bet, cashout } = await showPendingBets()
    const data = { status: 'OK', msg: null, amount: 1 } as const
    await history.getAccountTransaction(keyOf(bet))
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
      t.answerOnce('doCashOut', 'mutations.bet.doCashOut', { status: 'OK', reason: 'WAITING', remainingDelay: 1 })
      const sale = modal.pressMainButton()
      modal[way]()
      await sale
      await t.settle()
      expect(history.historyItems).toEqual([])
      expect(cashout.currentBetId).toBeNull()
    },
  )

  it('keeps the row of a bet whose sale was refused', async () => {
    const { history, bet, modal } = await showPendingBets()
    await modal.openFor(bet)
    t.answerOnce('doCashOut', 'mutations.bet.doCashOut', { status: 'ERROR', reason: 'DISABLED' })
    await modal.pressMainButton()
    await t.settle()
    modal.cancel()
    expect(history.historyItems).toMatchObject([{ status: 'BET_WAITING' }])
  })
})
