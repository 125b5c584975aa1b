/**
 * These two follow the server's news of wagers and cashback from the moment that they exist. They are loaded from
 * here, so that the first screen need not carry the list of their files.
 */
export async function followBonuses(): Promise<void> {
  const [{ useBonusWalletStore }, { useCashbackModule }] = await Promise.all([
    import('@/bonuses/wallet/bonusWallet.store'),
    import('@/bonuses/store/cashback.module'),
  ])
  useBonusWalletStore()
  useCashbackModule()
}
