import { useAuthStore } from '@/core/app/stores/session'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useCustomerFinanceStore } from '@/customer/session'
import { useLoyaltyProgramStore } from '../loyalty/loyaltyProgram.store'

/** After points or money have moved, or may have: the balance, the points and the history. Never fails. */
export async function reloadAccount(): Promise<void> {
  if (!useAuthStore().isLoggedIn) return
  useEventsBus().emit(AppBusEvent.ACCOUNT_HISTORY_CHANGED, {})
  await reloadQuietly(useCustomerFinanceStore().loadData(true), useLoyaltyProgramStore().getBonusLoyalty(true, true))
}
