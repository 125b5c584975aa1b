/*
 * Declares the quick bets lobby and game page, plus two fast games addresses that name a prefetch
 * step and no component.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord } from '../record'

/**
 * The lobby takes at most two segments after /quick-bets, so /quick-bets/slots/play is still the
 * lobby with categoryUrl 'play'; /quick-bets/slots/play/chess opens the game 'chess'.
 */
export const quickBetsRoutes: readonly RouteRecord[] = [
  { kind: 'prefetch', name: RouteName.FAST_GAMES, path: '/fastgames', prefetch: 'FastGamesPrefetch' },
  { kind: 'prefetch', name: RouteName.FAST_GAMES_ITEM, path: '/fastgames/:gameId', prefetch: 'FastGamesItemPrefetch' },
  {
    kind: 'default',
    name: RouteName.QUICK_BETS,
    path: '/quick-bets/:groupUrl?/:categoryUrl?',
    component: 'QuickBetsLobbyRoutePage',
    prefetch: 'QuickBetsPrefetch',
    seoController: 'EgsLobbySeoConfig',
  },
  {
    kind: 'modal',
    name: RouteName.QUICK_BETS_DETAILS,
    path: '/quick-bets/:groupUrl/play/:gameUrl',
    component: 'QuickBetsDetailsRoutePage',
    topBar: 'VEmpty',
    prefetch: 'QuickBetsDetailsPrefetch',
    seoController: 'EgsLobbySeoConfig',
  },
]
