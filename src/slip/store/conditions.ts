import { PriceChangePolicy } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { getCurrencySymbol, useCurrency, useCustomerDataStore, useCustomerFinanceStore } from '@/customer/session'
import { useIdentifiedUser } from '@/identification'
import { computed } from 'vue'
import type { SlipState } from './state'

/** What the slip goes by and does not own: the site's configuration and the customer. */
export function useConditions(state: SlipState) {
  const siteConfig = useSiteConfigStore()
  const auth = useAuthStore()
  const customer = useCustomerDataStore()
  const { currency } = useCurrency()
  const finance = useCustomerFinanceStore()
  const { mayGamble } = useIdentifiedUser()
  const settings = computed(() => state.unsavedSettings ?? customer)

  return {
    slipEventsUpdateInterval: computed(() => siteConfig.sportLineBlock?.slipEventsUpdateInterval || 3_000),
    pendingBetsUpdateInterval: computed(() => siteConfig.sportLineBlock?.pendingBetsUpdateInterval || 600_000),
    stakeInputValidationTimeout: computed(() => siteConfig.sportLineBlock?.stakeInputValidationTimeout || 2_000),
    slipDeleteClosedEventTimeout: computed(() => siteConfig.sportLineBlock?.deleteClosedEventTimeout || 1_200_000),
    isZeroMarginEnabled: computed(() => siteConfig.sportLineBlock?.zeroMarginEnabled ?? false),
    myBetsPaginationCount: computed(() => siteConfig.slipBlock?.pendingBetsPaginationCount || 15),
    isMultisinglesEnabled: computed(() => siteConfig.slipBlock?.multiSinglesEnabled ?? false),
    isOutdatedEventsFilteringEnabled: computed(() => siteConfig.slipBlock?.outdatedEventsFilteringEnabled ?? false),
    standardBetLimitations: computed(() => {
      const limits = siteConfig.slipBlock?.standardBetLimits?.find((item) => item.currency === currency.value)
      return limits ? { min: limits.min, max: limits.max } : null
    }),

    isLoggedIn: computed(() => auth.isLoggedIn),
    identificationRequired: computed(() => !mayGamble.value),
    balance: computed(() => finance.balance),
    /** Until it is, no stake is too high for it: the server judges, and nobody is sent to pay in for nothing. */
    isBalanceKnown: computed(() => auth.isLoggedIn && finance.mainWallet !== null),
    currency,
    /** The customer whose slip it is; none for a guest's. */
    owner: computed(() => (auth.isLoggedIn ? customer.login : '')),
    currencySymbol: computed(() => currency.value && getCurrencySymbol(currency.value.toUpperCase())),
    // The customer's record outlives a logout until the server has heard of it.
    priceChangePolicy: computed(() => (auth.isLoggedIn ? customer.priceChangePolicy : PriceChangePolicy.ALLOW_CHANGES)),
    standardBetAmount: computed(() => (auth.isLoggedIn ? (settings.value.standardBetAmount ?? null) : null)),
    showSlipOnFirstAdded: computed(() => settings.value.showSlipOnFirstAdded),
    useStandardBet: computed(() => settings.value.useStandardBet),
    sameStakeForSingles: computed(() =>
      auth.isLoggedIn ? settings.value.sameStakeForSingleByDefault : state.localSameStakeForSingles,
    ),
  }
}

export type Conditions = ReturnType<typeof useConditions>
