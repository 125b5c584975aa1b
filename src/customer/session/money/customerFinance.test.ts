/*
 * Feeds the finance store balances from three sides, by hand, by a stubbed query and by a captured
 * socket handler, and checks which of them it keeps and what it reports. The query goes through
 * the shared `getBalance`, which a case may swap before it loads. `push` holds the store's handler
 * only once something has subscribed, so the cases load first and push afterwards. `reported`
 * gathers what the qualified-deposit reports leave behind, and is emptied before each case
 * together with the standard answer.
 */
import type { CustomerData, GetBalanceData } from '@/api'
import { useWebSocketSubscriptions } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useAnalytics } from '@/device/services/analytics'
import { useAppsFlyer } from '@/device/services/attribution'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useCustomerDataStore } from '../state/customerData.store'
import { useFormatMoney } from './currency.store'
import { useCustomerFinanceStore } from './customerFinance.store'

type Receive = (message: { onBalanceChange: object }) => void

/**
 * The stamp 7 is what the cases turn on: pushes dated 5 or 6 are older than this answer, those
 * dated 8 or 9 are newer.
 */
const answer: GetBalanceData = {
  balance: 50,
  lastModifiedAt: 7,
  currency: 'RUB',
  cbcBalance: 20,
  cashbackBalance: 3,
  depositMetrics: [],
  cashbackEndDate: null,
}
let push: Receive
let getBalance: () => GetBalanceData | Promise<GetBalanceData>
let reported: string[]

beforeEach(() => {
  getBalance = () => answer
  reported = []
  stubOperations({
    // The arrow looks the variable up at each request, so a case can change the answer after the
    // stubs are in place.
    getBalance: () => getBalance(),
    getRootSettings: () => ({ isCustomerLoggedIn: true }),
    setCoookie: () => ({}),
    doAppsFlyerQualifiedDepositsReported: () => reported.push('confirmed'),
  })
  vi.spyOn(useWebSocketSubscriptions(), 'subscribeAuthorized').mockImplementation(({ onMessage }) => {
    push = onMessage as Receive
  })
  // Stands after the spy, so that a subscription made because of the login is already caught.
  useAuthStore().setLoggedIn(true)
})
afterEach(resetEventsBus)

// The stamps run 1, 7, 5, 8, 7. The loaded 50 replaces 12.5, the push of 5 is too old, the push of
// 8 brings 100, and the second load, still stamped 7, must not bring 50 back.
it('keeps the newest balance, by whatever way it came', async () => {
  const finance = useCustomerFinanceStore()
  finance.setBalance(12.5, 1)
  expect(finance.formattedBalance).toBe('12.50')
  await finance.loadData()
  push({ onBalanceChange: { walletTypeId: 'MAIN', availableBalance: 100, date: 5 } })
  expect(finance.balance).toBe(50)
  push({ onBalanceChange: { walletTypeId: 'MAIN', availableBalance: 100, date: 8 } })
  await finance.loadData()
  expect(finance.balance).toBe(100)
})

it('passes over a pushed balance without an amount', async () => {
  vi.spyOn(logger, 'error').mockImplementation(() => {})
  const finance = useCustomerFinanceStore()
  await finance.loadData()
  // Its date is newer than 7, so the date alone would let it through; the missing amount has to
  // stop it.
  push({ onBalanceChange: { walletTypeId: 'MAIN', date: 8 } })
  expect(finance.balance).toBe(50)
})

it('writes amounts in the currency of the account', async () => {
  getBalance = () => ({ ...answer, currency: 'USD' })
  await useCustomerFinanceStore().loadData()
  // No currency is passed here, so the dollar can only come from the loaded account. `\s` also
  // matches a blank that does not break.
  expect(useFormatMoney()(7)).toMatch(/^7\s\$$/)
})

it('tells the stores of the bonuses about their wallets', async () => {
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  const finance = useCustomerFinanceStore()
  await finance.loadData()
  // Older than the loaded 7, so the bonus wallet keeps 20.
  push({ onBalanceChange: { walletTypeId: 'CBC', availableBalance: 1, date: 6 } })
  push({ onBalanceChange: { walletTypeId: 'BETTING', availableBalance: 1, date: 9 } })
  expect([finance.bonusWallet, finance.cashbackBalance]).toEqual([{ balance: 20, lastModifiedAt: 7 }, 3])
  expect(error).not.toHaveBeenCalled()
  // Comes after the check for silence, because the spy gathers its calls over the whole case.
  push({ onBalanceChange: { walletTypeId: 'NEW', availableBalance: 1, date: 9 } })
  expect(error).toHaveBeenCalledWith('Unsupported balance type: NEW', expect.anything())
})

it('takes an older balance after the end of the session, but no late answer of that session', async () => {
  const finance = useCustomerFinanceStore()
  // Does nothing until a request asks for the balance and puts the resolver of its promise here.
  let arrive = (_answer: GetBalanceData) => {}
  finance.setBalance(50, 7)
  getBalance = () => new Promise((resolve) => (arrive = resolve))
  const loading = finance.loadData()
  // As when the server’s settings say that the session is over.
  useAuthStore().setLoggedIn(false)
  // If this answer were taken, its stamp of 99 would shut out the balance set below, and the bonus
  // wallet would no longer be null.
  arrive({ ...answer, lastModifiedAt: 99 })
  await loading
  // Stamp 1 is older than the 7 of the ended session, so it passes only if that stamp was
  // forgotten too.
  finance.setBalance(10, 1)
  expect([finance.balance, finance.bonusWallet]).toEqual([10, null])
})

// The limit itself is not low: 100 passes and 99 does not. For USD the filter leaves no limit at
// all, so even 0 is not low.
it.each([
  { balance: 100, currency: 'RUB', isLow: false },
  { balance: 99, currency: 'RUB', isLow: true },
  { balance: 0, currency: 'USD', isLow: false },
])('$balance $currency is a low balance: $isLow', ({ balance, currency, isLow }) => {
  vi.spyOn(useSiteConfigStore(), 'payments', 'get').mockReturnValue({
    lowBalanceAmounts: [{ currency, value: 100 }].filter((entry) => entry.currency === 'RUB'),
  } as never)
  const finance = useCustomerFinanceStore()
  finance.setBalance(balance, 1)
  expect(finance.isLowBalance).toBe(isLow)
})

it('reports each deposit once, though every answer names it', async () => {
  const deposits = [
    { paymentId: 1, paymentSystemId: 'CARD', systemAmount: 500, firstDeposit: true, status: 'OK' },
    { paymentId: 2, paymentSystemId: 'SBP', systemAmount: 300, firstDeposit: false, status: 'OK' },
  ]
  const track = vi.spyOn(useAppsFlyer(), 'trackDeposit').mockResolvedValue()
  const makeDeposit = vi.spyOn(useAnalytics(), 'makeDeposit').mockReturnValue()
  getBalance = () => ({ ...answer, depositMetrics: deposits })
  const finance = useCustomerFinanceStore()
  await finance.loadData()
  await finance.loadData()
  // Two loads named two deposits each, yet two calls are expected, not four. This tracker gets the
  // payment system as the server writes it, the other one in lower case.
  expect(track.mock.calls.map(([{ method, isFirstDeposit }]) => [method, isFirstDeposit])).toEqual([
    ['CARD', true],
    ['SBP', false],
  ])
  expect(makeDeposit.mock.calls.map(([{ paymentId, paymentSystemId }]) => [paymentId, paymentSystemId])).toEqual([
    [1, 'card'],
    [2, 'sbp'],
  ])
})

it('reports a qualified deposit that was there before the store', async () => {
  vi.spyOn(useAppsFlyer(), 'trackDepositQualified').mockImplementation(async ({ login }) => void reported.push(login))
  // Set before the store exists: a store that only waited for later changes would miss it.
  useCustomerDataStore().setCustomerData({ customerLogin: '1', isAppsFlyerDepositQualified: true } as CustomerData)
  useCustomerFinanceStore()
  // The report runs on its own and gives the case nothing to await. The list also fixes the order:
  // tracked first, confirmed to the server after that.
  await vi.waitFor(() => expect(reported).toEqual(['1', 'confirmed']))
})
