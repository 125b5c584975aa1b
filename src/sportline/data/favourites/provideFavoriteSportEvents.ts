/*
 * Gathers the favourite events, the settings, the login state and the stream marks into a few
 * small functions and provides them to the components below the caller. The functions read the
 * stores when they are called, so a computed value that uses them follows later changes. The
 * caller gets most of them back as a return value, because what a Vue component provides reaches
 * its descendants and not itself.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import { onBeforeMount, provide } from 'vue'
import { SportlineType } from '../records/enums'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { useCustomerSportEventsModule } from './customerSportEvents.module'
import {
  FavoriteSportEventInjectionKey,
  type CanFavoriteEvent,
  type ChangeFavoriteState,
  type IsFavoriteEvent,
} from './providedFavorites'
import { useCustomerStreamEventsStore } from './streamEvents.store'
import { useFavoriteLeague } from './useFavoriteLeague'

/** Every page with rows calls this: it serves the stars of its events and leagues, and the marks of streams. */
export function provideFavoriteSportEvents() {
  const events = useCustomerSportEventsModule()
  const settings = useSportlineSettingsStore()
  const router = useAppRouter()
  const { isLoggedIn } = useIsLoggedIn()
  const { isStreamAvailable } = useCustomerStreamEventsStore()

  const isFavoriteEvent: IsFavoriteEvent = ({ id }) => events.getters.optimisticFavoritesSportEventsIdsList.includes(id)
  // An event of any other type, or of none, depends on the setting for pre-match favourites.
  const canFavoriteEvent: CanFavoriteEvent = ({ type }) =>
    type === SportlineType.Live || settings.isPrematchFavoriteEnabled
  const changeFavoriteState: ChangeFavoriteState = async (change) => {
    // Read before the wait, as the login state may change while the toggle runs. A toggle that
    // rejects also skips the way to the login page.
    const isGuest = !isLoggedIn.value
    await events.actions.toggleCustomerSportEvent(change)
    if (isGuest) await router.push({ name: RouteName.LOGIN })
  }

  provide(FavoriteSportEventInjectionKey.IsFavoriteEvent, isFavoriteEvent)
  provide(FavoriteSportEventInjectionKey.CanFavoriteEvent, canFavoriteEvent)
  provide(FavoriteSportEventInjectionKey.ChangeFavoriteState, changeFavoriteState)
  // Handed down uncalled, so that each star runs it in its own set-up with its own league.
  provide(FavoriteSportEventInjectionKey.UseFavoriteLeague, useFavoriteLeague)
  provide(FavoriteSportEventInjectionKey.IsStreamAvailable, isStreamAvailable)
  return { isFavoriteEvent, canFavoriteEvent, changeFavoriteState, isStreamAvailable }
}

/** Reloads the ids of the favourite events when the page is mounted, not when a kept-alive one is shown again. */
export function useLoadFavoriteSportEvents(): void {
  const { actions } = useCustomerSportEventsModule()
  onBeforeMount(() => void actions.fetchFavoriteEventsIdsList(true))
}
