import { RouteName } from '@/core/routing'
import { useCustomerDataStore } from '@/customer/session'
import { useRouter, type LocationQueryRaw, type Router } from 'vue-router'

export interface DepositsRouteOptions {
  needToReplace?: boolean
  query?: LocationQueryRaw
}

/**
 * The way to a deposit: the form that the customer used last, as soon as they may pay, else the list of methods.
 * Outside a component's set-up the router must be given.
 */
export function usePaymentsDepositsRouter({ router = useRouter() }: { router?: Pick<Router, 'push'> } = {}) {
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
