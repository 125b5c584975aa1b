/*
 * Declares the two-factor step of the login and the two settings pages that manage it. The login
 * step is a modal with anonymous access, while the settings pages are of the kind profile.
 */
import { RouteName } from '@/core/routing'
import { RouteAccess, type RouteRecord, titleOf } from '../record'

/**
 * The regenerate path extends the settings path by one segment. A pattern has to match the whole
 * address, so neither page answers for the other. Both run the same prefetch step.
 */
export const twoFactorRoutes: readonly RouteRecord[] = [
  {
    kind: 'modal',
    name: RouteName.TWO_FACTOR_AUTHENTICATION_LOGIN,
    path: '/login/two-factor-authentication',
    access: RouteAccess.ANONYMOUS,
    component: 'TwoFactorAuthenticationLoginRoutePage',
    title: titleOf('JS_MOBILE_SETTINGS_TFAUTH_TITLE'),
  },
  {
    kind: 'profile',
    name: RouteName.TWO_FACTOR_AUTHENTICATION,
    path: '/profile/settings/two-factor-authentication',
    component: 'TfaRoutePage',
    prefetch: 'TwoFactorAuthenticationPrefetch',
    title: titleOf('JS_MOBILE_SETTINGS_TFAUTH_TITLE'),
  },
  {
    kind: 'profile',
    name: RouteName.TWO_FACTOR_AUTHENTICATION_REGENERATE,
    path: '/profile/settings/two-factor-authentication/regenerate',
    component: 'TfaRegenerateRoutePage',
    prefetch: 'TwoFactorAuthenticationPrefetch',
    title: titleOf('DUV2_G2SV_REGENERATE_TITLE'),
  },
]
