import { loadInBackground } from '@/core/async'
import { useAuthStore } from '@/core/app/stores/session'

/**
 * The first two stores follow the server's news of wagers and cashback from the moment that they exist. All are loaded
 * from here, so that the first screen need not carry their code.
 */
export async function followBonuses(): Promise<void> {
  const [{ useBonusWalletStore }, { useCashbackModule }, { useBonusModule }] = await loadInBackground(() =>
    Promise.all([
      import('@/bonuses/wallet/bonusWallet.store'),
      import('@/bonuses/cashback/cashback.module'),
      import('@/bonuses/wallet/bonus.module'),
    ]),
  )
  if (!useAuthStore().isLoggedIn) return
  useBonusWalletStore()
  useCashbackModule()
  void useBonusModule().actions.getBonusWalletTransferAmount(true)
}
