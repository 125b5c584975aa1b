/*
 * Declares the addresses of a few application-wide screens: four modals, a blank page and a plain
 * one. Components, top bars and prefetch steps are given as strings, so importing the table loads
 * none of the pages.
 */
import { RouteName } from '@/core/routing'
import { RouteAccess, type RouteRecord } from '../record'

/**
 * A string here must equal a file name that the route file lists know, because the lookup in the
 * view registry throws on an unknown one. The bets onboarding is the one record that asks for
 * RouteAccess.AUTHORIZED; the last two state no access at all.
 */
export const applicationRoutes: readonly RouteRecord[] = [
  {
    kind: 'modal',
    name: RouteName.START_SCREEN_BONUS,
    path: '/start-screen-bonus',
    access: RouteAccess.ANONYMOUS,
    component: 'StartBonusRoutePage',
    topBar: 'VEmpty',
    prefetch: 'StartScreenBonusPrefetch',
  },
  {
    kind: 'modal',
    name: RouteName.PUSH_NOTIFICATIONS_ONBOARDING,
    path: '/push-notifications-onboarding',
    access: RouteAccess.ANONYMOUS,
    component: 'PushNotificationsOnboardingRoutePage',
    topBar: 'VEmpty',
  },
  {
    kind: 'modal',
    name: RouteName.PUSH_NOTIFICATIONS_BETS_ONBOARDING,
    path: '/push-notifications-bets-onboarding',
    access: RouteAccess.AUTHORIZED,
    component: 'PushNotificationsBetsOnboardingRoutePage',
  },
  {
    kind: 'modal',
    name: RouteName.THEME_SELECT_PAGE,
    path: '/theme-select',
    access: RouteAccess.ANONYMOUS,
    component: 'ThemeSelectRoutePage',
    topBar: 'VEmpty',
  },
  {
    kind: 'blank',
    name: RouteName.NATIVE_APP_FORCE_UPDATE,
    path: '/app-force-update',
    component: 'AppForceUpdateRoutePage',
  },
  { kind: 'default', name: RouteName.DEVTOOLS, path: '/dev-tools', component: 'DevtoolsRoutePage' },
]
