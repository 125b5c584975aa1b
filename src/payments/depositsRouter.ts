import { RouteName } from '@/core/routing'
import type { NavigationItem } from '@/core/stores/navigation'
import { useCustomerDataStore } from '@/customer/session'
import { useRouter, type LocationQueryRaw } from 'vue-router'

export interface DepositsRouteOptions {
  needToReplace?: boolean
  query?: LocationQueryRaw
}

export function isDepositNavigationItem({ props }: NavigationItem): boolean {
  return Boolean(props?.['isDeposit'])
}

/** The way to a deposit: the form that the customer used last, as soon as they may pay, else the list of methods. */
export function usePaymentsDepositsRouter() {
  const router = useRouter()
  const customer = useCustomerDataStore()

  async function pushToDepositsPage({ needToReplace = false, query = {} }: DepositsRouteOptions = {}): Promise<void> {
    const name = customer.lastDepositedSystemId
    if (!name || !customer.customerData?.ident?.canGamble) {
      await router.push({ name: RouteName.DEPOSITS, query })
      return
    }
    await router.push({ name: RouteName.DEPOSITS_DETAILS, params: { name }, query, replace: needToReplace })
  }

  return { pushToDepositsPage }
}
