/*
 * Gives a league's star its state and its toggle on top of the combined favourites. The refs of
 * the league are read at the moment of use, so a star whose league changes goes on working.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import { computed } from 'vue'
import type { UseFavoriteLeague } from './providedFavorites'
import { useCustomerFavorites } from './useCustomerFavorites'

/** The star of one league. A guest's first mark leads to the login page; further ones only wait with it. */
export const useFavoriteLeague: UseFavoriteLeague = ({ sportId, leagueId }) => {
  const router = useAppRouter()
  const { isLoggedIn } = useIsLoggedIn()
  const { customerOptimisticFavoriteLeaguesIds, pendingToFavoriteLeaguesList, changeFavoriteLeagueState } =
    useCustomerFavorites()

  async function toggleLeagueFavoriteState(): Promise<void> {
    // Both values are taken before the toggle, which may itself add this league to the pending
    // list and so hide that it was the first.
    const isFirstOfGuest = !isLoggedIn.value && pendingToFavoriteLeaguesList.value.length === 0
    await changeFavoriteLeagueState({ sportId: sportId.value, leagueId: leagueId.value })
    if (isFirstOfGuest) await router.push({ name: RouteName.LOGIN })
  }

  return {
    isFavorite: computed(
      () => leagueId.value !== '' && customerOptimisticFavoriteLeaguesIds.value.includes(leagueId.value),
    ),
    isOnlyPending: computed(() => !isLoggedIn.value),
    toggleLeagueFavoriteState,
  }
}
