/*
 * Redirects the old address of a single game to its details page, or to the lobby when the game is
 * not on the list.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'

const formerGames = ['nard', 'boxing', 'shootout', 'bridge', 'darts']

/** The former addresses of the first five games. */
export default class FastGamesItemPrefetch extends AbstractPrefetch {
  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    // 'darts' is found and becomes fastgames/darts; 'roulette' or a missing parameter matches
    // nothing.
    const gameUrl = formerGames.find((id) => id === to.params['gameId'])
    const page = gameUrl
      ? { name: RouteName.QUICK_BETS_DETAILS, params: { groupUrl: 'fastgames', gameUrl } }
      : { name: RouteName.QUICK_BETS }
    next(router.resolve301location(page))
  }
}
