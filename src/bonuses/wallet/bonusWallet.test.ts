/*
 * Runs the bonus wallet store and its module against the test back end. The first test plays the
 * socket messages by hand, the second sends real withdrawals and compares the state with the
 * customer's balance.
 */
import { useWebSocketSubscriptions } from '@/api/client'
import { expect, it, vi } from 'vitest'
import { useBonusModule } from './bonus.module'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { useBonusWalletStore } from './bonusWallet.store'
import { BalanceMode } from './walletBonuses'

const t = useBonusesInTests()

it('follows the wagering of the casino bonus', async () => {
  await t.logIn('1000007')
  // Has to come before the wallet store is created, because the store subscribes during its setup
  // and the handlers are picked from these calls.
  const subscribe = vi.spyOn(useWebSocketSubscriptions(), 'subscribeAuthorized').mockReturnValue()
  const wallet = useBonusWalletStore()
  const { actions } = useBonusModule()
  const updates = subscribe.mock.calls.find(([{ method }]) => method === 'onWagerUpdated')![0]
  const wager = (currentWagerAmount: number) => updates.onMessage({ onWagerUpdated: { currentWagerAmount } } as never)
  await actions.getBonuses()

  wager(60_000)
  // An amount of 0 is ignored, so the 60 000 from the message before must still stand.
  wager(0)
  expect(wallet.bonusCbc).toMatchObject({ amountNumber: 60_000, progress: 1 })
  expect(wallet.balanceMode).toBe(BalanceMode.Multiple)
  // Later than any wallet applied so far, or the module would ignore it.
  actions.updateCbcBonus({ balance: 0, lastModifiedAt: Date.now() })
  expect(wallet.balanceMode).toBe(BalanceMode.Single)
})

it('withdraws all sport bonuses once, and gives what was credited', async () => {
  const customer = await t.logIn('1000007')
  const { state, actions } = useBonusModule()
  await actions.getBonusWalletTransferAmount()
  expect(await useBonusWalletStore().doWithdrawAllSportBonuses()).toBe(1500)
  // The total drops to what the answer left unwithdrawn, 1000, while the transfer amount stays at
  // 1500 until the figures are loaded again.
  expect(state).toMatchObject({ bonusWalletTransferAmount: 1500, bonusWalletTotalBonusAmount: 1000 })
  await expect(useBonusWalletStore().doWithdrawAllSportBonuses()).rejects.toThrow(Error)
  expect(customer.balance).toBe(3575)
})
