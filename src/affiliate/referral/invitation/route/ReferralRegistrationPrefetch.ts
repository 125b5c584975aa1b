/*
 * Lets a navigation to the registration by invitation go on only when the referral program is
 * enabled and the address carries a non-empty code; otherwise it leads home.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { referralCodeOf } from '../referralCode'

export default class ReferralRegistrationPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (useSiteConfigStore().isProfileReferralProgramEnabled && referralCodeOf(to)) next()
    else next({ name: RouteName.HOME })
  }
}
