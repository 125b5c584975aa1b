/*
 * Keeps one reactive list of categories for each pair of lobby type and group, created empty when
 * it is first asked for. Readers can therefore hold a list before it is loaded, and loadCategories
 * later fills that same list.
 */
import type { EgsCategory, EgsLobbyType } from '@/api'
import { defineStore } from 'pinia'
import { shallowRef, type ShallowRef } from 'vue'
import { useEgsLobbyType } from '../api/records'
import { useExternalGamesApi } from '../api/useExternalGamesApi'

type Categories = ShallowRef<readonly EgsCategory[]>

/** The categories of the whole lobby, and of each group. */
export const useEgsCategoriesStore = defineStore('egs-categories', () => {
  const { lobbyType } = useEgsLobbyType()
  const lists = new Map<string, Categories>()
  const isLoading = shallowRef(false)

  function listOf(type = lobbyType.value, groupId = ''): Categories {
    // Without a group the key ends in a bare hyphen, which stands for the whole lobby.
    const key = `${type}-${groupId}`
    const list = lists.get(key) ?? shallowRef<readonly EgsCategory[]>([])
    lists.set(key, list)
    return list
  }

  const getCategoriesByGroupIdAndType: (type?: EgsLobbyType, groupId?: string) => Readonly<Categories> = listOf
  const getCurrentGroupsCategories = (groupId?: string) => listOf(lobbyType.value, groupId).value

  async function loadCategories(groupId?: string, type = lobbyType.value, silent = false): Promise<void> {
    if (!silent) isLoading.value = true
    try {
      // A missing or empty group is left out of the request altogether.
      const options = { type, ...(groupId && { group: groupId }) }
      // A failed request throws before the assignment, so the earlier list stays.
      listOf(type, groupId).value = await useExternalGamesApi().getCategories(options, silent)
    } finally {
      isLoading.value = false
    }
  }

  return { isLoading, loadCategories, getCurrentGroupsCategories, getCategoriesByGroupIdAndType }
})
