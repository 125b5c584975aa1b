/*
 * Gives the profile page the mode of its balance display and its logout. Mounting starts the
 * page's loads without waiting for any of them, so a slow answer does not hold up the page. The
 * mode is computed from the bonus wallet and the cashback, and follows them when they change.
 */
import { BonusCategory } from '@/api'
import {
  BalanceMode,
  useBonusModule,
  useBonusWalletStore,
  useCashbackModule,
  useOnboardingStore,
  usePointsExchangeStore,
} from '@/bonuses'
import { CLEAR_PASSWORD_KEY } from '@/core/app/stores/session'
import { localStorageManager } from '@/core/storage'
import { useCustomerFinanceStore, useUserStore } from '@/customer/session'
import { getBaseBiometricAuthData, updateAuthPassword } from '@/device/keystore'
import { computed, onMounted } from 'vue'

/** A phone that somebody has logged out on needs to know no password, unless the finger releases it. */
async function dropSavedPassword(): Promise<void> {
  if (!(await getBaseBiometricAuthData())) await updateAuthPassword('')
}

export function useProfilePage() {
  const user = useUserStore()
  const finance = useCustomerFinanceStore()
  const bonus = useBonusModule()
  const wallet = useBonusWalletStore()
  const cashback = useCashbackModule()
  const onboarding = useOnboardingStore()
  const exchange = usePointsExchangeStore()

  const balanceMode = computed(() => {
    const hasCasinoBonus = Boolean(wallet.bonusByCategory(BonusCategory.CBC))
    const hasCashback = cashback.getters.isCashbackAvailable
    // The slider needs both: a casino bonus with cashback gives `Slider`, either one alone
    // `Multiple`, neither `Single`.
    if (hasCasinoBonus && hasCashback) return BalanceMode.Slider
    return hasCasinoBonus || hasCashback ? BalanceMode.Multiple : BalanceMode.Single
  })

  // The page stands without them.
  onMounted(() => {
    // Fetched only while the store has no onboarding; the three loads below run at each mounting.
    if (onboarding.onboardingLength === 0) void onboarding.getOnboarding({ silent: true })
    void bonus.actions.getBonusWalletTransferAmount(true)
    void finance.loadData(true)
    void exchange.getEncashBonusData(true)
  })

  /** The shell then leaves the page, which is for customers only. */
  function logout(): Promise<void> {
    // Written before the logout starts, so the mark is there however the logout ends. The password
    // is dropped without waiting, which keeps a slow keystore from delaying the logout.
    localStorageManager.setItem(CLEAR_PASSWORD_KEY, 'true')
    void dropSavedPassword()
    return user.logout()
  }

  return { balanceMode, logout }
}
