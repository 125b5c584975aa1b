import { EgsGameTypeId, type EgsGame, type EgsGroup } from '@/api'
import type { AppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import type { RouteLocationRaw } from 'vue-router'

/** How the customer chose to open a game; a plain tap has none. */
export enum EgsGameMethod {
  DEMO = '1',
  REAL = '2',
}

export function getQuickBetsGameRoute({ group, url }: EgsGame): RouteLocationRaw {
  return { name: RouteName.QUICK_BETS_DETAILS, params: { groupUrl: group.url, gameUrl: url } }
}

/** Only quick games have a page in this application. */
export function getEgsGameRoute(game: EgsGame): RouteLocationRaw {
  return game.typeId === EgsGameTypeId.FASTGAMES ? getQuickBetsGameRoute(game) : { name: RouteName.HOME }
}

/** The lobby with the games of one group only. */
export function getEgsLobbyRoute({ url }: EgsGroup): RouteLocationRaw {
  return { name: RouteName.QUICK_BETS, params: { groupUrl: url } }
}

export function useEgsGameNavigation(router: AppRouter) {
  const { isLoggedIn } = useIsLoggedIn()

  const getEgsGameHref = (game: EgsGame) => router.resolve(getEgsGameRoute(game)).href

  /** The game page chooses between demonstration and real play by itself, whatever the method. */
  function navigateToGamePage(game: EgsGame, _method?: EgsGameMethod, replace = false): void {
    const route = getEgsGameRoute(game)
    void (replace ? router.replace(route) : router.push(route))
  }

  function isDemo({ hasDemo }: EgsGame, method?: EgsGameMethod): boolean {
    if (method === EgsGameMethod.REAL) return false
    return isLoggedIn.value ? method === EgsGameMethod.DEMO : hasDemo
  }

  return { getEgsGameHref, navigateToGamePage, isDemo }
}
