import { RouteName } from '@/core/routing'
import type { RouteLocationRaw } from 'vue-router'
import {
  EGS_ALL_GROUPS_URL,
  EGS_FAVORITE_CATEGORY_URL,
  EgsLobbyCategoryId,
  getLobbyItemCategory,
  useEgsLobbyType,
  type LobbySection,
} from '../api/records'
import { useEgsCategoriesStore } from '../stores/egsCategories.store'
import { useEgsGroupsStore } from '../stores/egsGroups.store'
import { useEgsLobbyStore } from '../stores/egsLobby.store'

// A list is waited for only when the address needs it. Else it is asked for silently: the games are there without it.

export async function findGroupId(groupUrl: string): Promise<string | undefined> {
  const groups = useEgsGroupsStore()
  if (groups.currentGroups.length === 0) {
    if (groupUrl) await groups.loadGroups()
    else void groups.loadGroups(undefined, true)
  }
  return groupUrl ? groups.currentGroups.find(({ url }) => url === groupUrl)?.id : undefined
}

export async function findCategoryId(groupId: string | undefined, categoryUrl: string): Promise<string | undefined> {
  const store = useEgsCategoriesStore()
  const isKnown = store.getCurrentGroupsCategories(groupId).length > 0
  const loading = store.loadCategories(groupId, undefined, isKnown || !categoryUrl)
  if (!categoryUrl) return undefined
  if (!isKnown) await loading
  if (categoryUrl === EGS_FAVORITE_CATEGORY_URL) return EgsLobbyCategoryId.MY_GAMES
  return store.getCurrentGroupsCategories(groupId).find(({ url }) => url === categoryUrl)?.id
}

/** The lobby that shows all of the section's games. Categories that the server does not list have none. */
export function findCategoryLobby(section: LobbySection, groupId?: string): RouteLocationRaw | undefined {
  const category = getLobbyItemCategory(section)
  const listed = useEgsCategoriesStore().getCurrentGroupsCategories(groupId)
  if (!category || !listed.some(({ id }) => id === category.id)) return undefined
  const group = useEgsGroupsStore().currentGroups.find(({ id }) => id === groupId)
  return {
    name: RouteName.QUICK_BETS,
    params: { groupUrl: group?.url ?? EGS_ALL_GROUPS_URL, categoryUrl: category.url },
  }
}

/** The lobby that is active already is loaded again only when it has stayed empty. */
export function openLobby(group: string | undefined, category: string | undefined): void {
  const store = useEgsLobbyStore()
  const type = useEgsLobbyType().lobbyType.value
  const isChanged = store.isLobbyChanged(type, group, category)
  const isEmpty = store.getLobbyItems(type, group, category).value.length === 0
  if (isChanged || (isEmpty && !store.getIsLoading(type, group, category))) {
    void store.loadLobbyItems({ type, group, category })
  }
  store.setActiveLobby(type, group, category)
}
