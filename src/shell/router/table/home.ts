/*
 * Declares the home page at the root address, one of the features added behind the main table.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord, sportsStrip } from '../record'

/**
 * The slot stands after the spread, so it wins over a key of the same name in sportsStrip.
 */
export const homeRoutes: readonly RouteRecord[] = [
  {
    kind: 'default',
    name: RouteName.HOME,
    path: '/',
    component: 'HomeRoutePage',
    prefetch: 'HomePrefetch',
    ...sportsStrip,
    topAuthorizedSlot: 'ReferralProgramPopup',
  },
]
