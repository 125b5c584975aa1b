import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { usePaymentsModule } from '../store/payments.module'

/** The page sends a withdrawal that waited for the PIN. One that was left behind must not go out on a later visit. */
export default class WithdrawalsDetailsPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { state, actions } = usePaymentsModule()
    const isBackFromPin = from.name === RouteName.PIN_CODE_PROFILE
    const isOfThisSystem = state.submitData?.heldFor === to.params['name']
    if (!isBackFromPin || !isOfThisSystem) void actions.dropHeldWithdrawal()
    next()
  }
}
