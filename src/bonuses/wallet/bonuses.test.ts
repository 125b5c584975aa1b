/*
 * Runs the bonus and cashback modules against stubbed server answers and follows a wallet balance
 * from the answer into the state they show. `beforeEach` builds the answers afresh and logs a
 * customer in. The second test then swaps entries of the same `operations` object between calls,
 * so it relies on the stub looking an operation up when it is called.
 */
import type { CustomerData } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetRootStore } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { resetEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useCustomerFinanceStore } from '@/customer/session'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { useBonusModule, useCashbackModule } from '..'

/**
 * The frozen 30 and the transferable 10 must end in separate fields of the state.
 */
const wallets = { frozen: [{ type: 'BETTING', balance: 30 }], totalTransferAmount: 10, totalBonusAmount: 40 }
let operations: Record<string, () => unknown>
let balance: { cbcBalance: number; lastModifiedAt: number }

beforeEach(() => {
  balance = { cbcBalance: 70, lastModifiedAt: 5 }
  operations = {
    // `balance` is spread last, so its fields would win over any of the same name before it.
    getBalance: () => ({ balance: 1, currency: 'RUB', depositMetrics: [], cashbackBalance: 3, ...balance }),
    // The casino bonus stands second, hence the index 1 below. Its own 50 is the figure that the
    // balance of 70 has to replace.
    getBonusWagers: () => ({ bonuses: [{ category: 'SBC' }, { category: 'CBC', walletBalanceNumber: 50 }] }),
    getAvailableBonusesForTransfer: () => wallets,
    getRootSettings: () => ({ isCustomerLoggedIn: true }),
  }
  stubOperations(operations)
  useAuthStore().setLoggedIn(true)
  useCustomerDataStore().setCustomerData({ customerLogin: '1' } as CustomerData)
})
// Both tests use the same root store and bus, so whatever one left there would reach the other.
afterEach(() => {
  resetRootStore()
  resetEventsBus()
})

it('takes the newest balance of the bonus wallet into the list', async () => {
  const { state, actions } = useBonusModule()
  const cashback = useCashbackModule()
  await actions.getBonuses()
  const walletBalance = () => state.bonusList[1]?.walletBalanceNumber
  expect(walletBalance()).toBe(50)

  await useCustomerFinanceStore().loadData()
  // Gives Vue's waiting watchers a turn before the list is read.
  await nextTick()
  expect([walletBalance(), cashback.state.cashbackAmount]).toEqual([70, 3])
  // The stamp equals the 5 already taken, so this balance is not newer and the 70 must survive it.
  actions.updateCbcBonus({ balance: 1, lastModifiedAt: 5 })
  expect(walletBalance()).toBe(70)
})

it('keeps what it has when the server does not answer, and nothing for the next customer', async () => {
  vi.spyOn(logger, 'info').mockImplementation(() => {})
  const { state, actions } = useBonusModule()
  await Promise.all([actions.getBonuses(), actions.getBonusWalletTransferAmount()])
  expect(state).toMatchObject({ bonusWalletTransferAmount: 10, bonusWalletFrozen: 30 })

  // `getBonuses` has to resolve in spite of the rejection, or the `Promise.all` below would fail
  // the test. The two bonuses loaded before stay in the list.
  operations['getBonusWagers'] = () => Promise.reject(new Error('offline'))
  // A transfer amount of 0 is taken as a value, while an empty `frozen` leaves the earlier 30 in
  // place.
  operations['getAvailableBonusesForTransfer'] = () => ({ ...wallets, frozen: [], totalTransferAmount: 0 })
  await Promise.all([actions.getBonuses(), actions.getBonusWalletTransferAmount()])
  expect(state).toMatchObject({ bonusWalletTransferAmount: 0, bonusWalletFrozen: 30 })
  expect(state.bonusList).toHaveLength(2)

  // No tick is awaited after the logout, so the state must be emptied synchronously. The stamp
  // goes too, since an old one could make the next customer's balance look outdated.
  useAuthStore().setLoggedIn(false)
  expect(state).toMatchObject({ bonusList: [], bonusWalletFrozen: 0, cbcLastModifiedAt: 0 })
})
