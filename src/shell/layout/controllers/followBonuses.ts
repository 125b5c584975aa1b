import { useBonusWalletStore, useCashbackModule } from '@/bonuses'

/** These two follow the server's news of wagers and cashback from the moment that they exist. */
export function followBonuses(): void {
  useBonusWalletStore()
  useCashbackModule()
}
