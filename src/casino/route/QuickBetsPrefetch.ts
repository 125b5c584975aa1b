/*
 * Turns the group and category in the address into ids, and refuses addresses that name neither.
 * The ids are looked up asynchronously, so a newer navigation may overtake this one.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { EGS_ALL_GROUPS_URL, EGS_FAVORITE_CATEGORY_URL } from '../api/records'
import { findCategoryId, findGroupId, openLobby } from '../lobby/lobbyAddress'
import { useEgsLobbyStore } from '../stores/egsLobby.store'

const notFound = { name: RouteName.ERROR_NOT_FOUND_404 }

/** Finds the lobby that the address names and begins to load it; the page opens with its skeleton. */
export default class QuickBetsPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (!useSiteConfigStore().fastGamesBlock?.isEnabled) return next(notFound)
    // Taken before the first await, so that the order of the navigations counts and not the speed
    // of their lookups.
    const isLatestChoice = useEgsLobbyStore().beginLobbyChoice()
    const groupUrl = String(to.params['groupUrl'] ?? '')
    const categoryUrl = String(to.params['categoryUrl'] ?? '')

    const groupId = await findGroupId(groupUrl)
    // An empty group and the address for all groups both rightly have no id; any other group
    // without one is unknown.
    if (groupUrl && groupUrl !== EGS_ALL_GROUPS_URL && !groupId) return next(notFound)
    if (categoryUrl === EGS_FAVORITE_CATEGORY_URL && !useAuthStore().isLoggedIn)
      return next({ name: RouteName.QUICK_BETS })

    const categoryId = await findCategoryId(groupId, categoryUrl)
    if (categoryUrl && !categoryId) return next(notFound)

    // An overtaken navigation leaves the active lobby alone but still has to call next.
    if (isLatestChoice()) openLobby(groupId, categoryId)
    next()
  }
}
