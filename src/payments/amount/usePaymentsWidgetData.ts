/*
 * Gathers what the amount field needs from the payments module, the site configuration, the
 * session and the bonus store. The limits have the shape that getFastSums reads. They and the
 * default amount are computed, so both follow a change of payment system or of the other values
 * they read.
 */
import { computed } from 'vue'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBalance, useCurrency } from '@/customer/session'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { usePaymentsModule } from '../store/payments.module'
import type { FastSumSources } from './fastSums'

/** What the open payment system, the site and the chosen bonus say about the amount. */
export function usePaymentsWidgetData() {
  const { state, getters } = usePaymentsModule()
  const bonuses = useDepositBonusStore()
  const siteConfig = useSiteConfigStore()
  const { currency } = useCurrency()
  const { balance } = useBalance()

  const limits = computed((): FastSumSources => {
    // The site's amounts count only when exactly one entry has the customer's currency; with none,
    // or with two, the list stays empty.
    const [ofSite, ...rivals] = siteConfig.suggestedAmounts.filter((entry) => entry.currency === currency.value)
    return {
      isDeposit: getters.isDeposit,
      balance: balance.value,
      minAmount: getters.paymentSystemMinAmount ?? 1,
      systemMaxAmount: getters.paymentSystemMaxAmount,
      systemAmounts: getters.currentPaymentSystemSuggestedAmounts,
      siteAmounts: ofSite && rivals.length === 0 ? ofSite.depositAmounts : [],
      allowedIncrement: getters.currentPaymentSystemAllowedIncrement,
      allowSuggestedAmountsOnly: state.currentPaymentSystem?.allowInputSuggestedAmountsOnly ?? false,
    }
  })

  /** Enough for the chosen bonus. */
  const defaultInputValue = computed(() => {
    const ofSystem = state.currentPaymentSystem?.defaultInputValue ?? 0
    // A system default of 0 is returned as it is, so a bonus can raise a default but not supply
    // one.
    if (!ofSystem || !getters.isDeposit || bonuses.isNoneSelected) return ofSystem
    const bonus = state.depositBonusList.find(({ campaignId }) => campaignId === bonuses.selectedBonus)
    // With a system default of 500 and a bonus minimum of 1000 the result is 1000; a bonus that is
    // not in the list counts as 0 and leaves 500.
    return Math.max(ofSystem, bonus?.minDepositAmount?.amount ?? 0)
  })

  return { currency, limits, defaultInputValue }
}
