import { usePaymentsConfig } from '@/core/app/composables'
import { useAuthStore } from '@/core/app/stores/session'
import { Timer } from '@/core/async'
import { useCustomerFinanceStore } from '@/customer/session'

/** The balance's answer is what brings a deposit to the analytics, so this happens wherever the customer is by then. */
export function reloadBalanceLater(): void {
  Timer.setTimeout(() => {
    if (useAuthStore().isLoggedIn) void useCustomerFinanceStore().loadData(true)
  }, usePaymentsConfig().depositMetricsRequestDelay.value * 1000)
}
