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
    // Right after a login by PIN the record is still on its way, and the page would seem not to exist.
    if (!customer.isLoaded) await useUserStore().loadCustomerData()

    const needsModeOn = to.name === RouteName.TWO_FACTOR_AUTHENTICATION_REGENERATE
    if (!customer.g2svFeatureStatus) next({ name: RouteName.ERROR_NOT_FOUND_404 })
    else if (needsModeOn && !customer.g2svCustomerStatus) next({ name: RouteName.CUSTOMER_SETTINGS })
    else next()
  }
}
