/*
 * Keeps the groups of games by lobby type, and derives the current list from the type now in use.
 */
import type { EgsGroup, EgsLobbyType } from '@/api'
import { defineStore } from 'pinia'
import { computed, shallowReactive } from 'vue'
import { useEgsLobbyType } from '../api/records'
import { useExternalGamesApi } from '../api/useExternalGamesApi'

/** The makers of the games. */
export const useEgsGroupsStore = defineStore('egs-groups', () => {
  const { lobbyType } = useEgsLobbyType()
  // The map is reactive, so currentGroups is computed again when a load sets its type.
  const groups = shallowReactive(new Map<EgsLobbyType, readonly EgsGroup[]>())

  const getGroupsByLobbyType = (type: EgsLobbyType) => groups.get(type) ?? []
  const currentGroups = computed(() => getGroupsByLobbyType(lobbyType.value))

  async function loadGroups(type = lobbyType.value, silent = false): Promise<void> {
    // Nothing is set when the request fails, so earlier groups remain.
    groups.set(type, await useExternalGamesApi().getGroups({ type }, silent))
  }

  return { currentGroups, getGroupsByLobbyType, loadGroups }
})
