/*
 * Declares the referral registration modal, which is open to anonymous visitors and has its own
 * top bar and prefetch step.
 */
import { RouteName } from '@/core/routing'
import { RouteAccess, type RouteRecord } from '../record'

export const referralRegistrationRoutes: readonly RouteRecord[] = [
  {
    kind: 'modal',
    name: RouteName.REFERRAL_REGISTRATION,
    path: '/referral-registration',
    access: RouteAccess.ANONYMOUS,
    component: 'ReferralProgramRegistration',
    topBar: 'ReferralProgramRegistrationTopBar',
    prefetch: 'ReferralRegistrationPrefetch',
  },
]
