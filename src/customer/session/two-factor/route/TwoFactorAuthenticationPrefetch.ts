import { RouteName } from '@/core/routing'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { useCustomerDataStore } from '../../state/customerData.store'
import { useUserStore } from '../../user/user.store'

export default class TwoFactorAuthenticationPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const customer = useCustomerDataStore()
    const needsModeOn = to.name === RouteName.TWO_FACTOR_AUTHENTICATION_REGENERATE
    // Right after a login by PIN, or after the mode was switched on, the record is still on its way.
    if (!customer.isLoaded || (needsModeOn && !customer.g2svCustomerStatus)) await useUserStore().loadCustomerData()

    if (!customer.g2svFeatureStatus) next({ name: RouteName.ERROR_NOT_FOUND_404 })
    else if (needsModeOn && !customer.g2svCustomerStatus) next({ name: RouteName.CUSTOMER_SETTINGS })
    else next()
  }
}
