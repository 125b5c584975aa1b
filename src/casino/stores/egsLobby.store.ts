/*
 * Holds lobby sections in reactive slots, one for each address, together with a loading and a
 * failure flag. loadLobbyItems fills a slot and hands the games of the answer to the games store.
 * A change of login empties the slots and makes answers still on their way void. Favourites and
 * visits are written into the sections of all stored lobbies. The active address is a separate
 * choice that loading does not touch.
 */
import { EgsLobbyType, type EgsGame } from '@/api'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { RequestOrder } from '@/core/async'
import { waitBrowserRedraw } from '@/core/utils/dom'
import { defineStore } from 'pinia'
import { nextTick, shallowReactive, shallowRef, watch, type ShallowRef } from 'vue'
import { EgsLobbyCategoryId, useEgsLobbyType, type LobbySection } from '../api/records'
import { useExternalGamesApi } from '../api/useExternalGamesApi'
import { useEgsGamesStore } from './egsGames.store'
import { markFavorites, markVisited } from './sectionChanges'
import { loadLobbyItemTopWinners, loadMoreLobbyItemGames } from './sectionPaging'
import { useJackpotRefresh } from './useJackpotRefresh'

type LobbyAddress = [type?: EgsLobbyType | undefined, groupId?: string | undefined, categoryId?: string | undefined]

interface LobbyLoad {
  type?: EgsLobbyType | undefined
  group?: string | undefined
  category?: string | undefined
  excludeGameIds?: string[] | undefined
}

const createLobby = () => ({
  sections: shallowRef<readonly LobbySection[]>([]),
  isLoading: shallowRef(false),
  hasFailed: shallowRef(false),
})

const isGamePage = (type: EgsLobbyType) => type === EgsLobbyType.LIVE_GAME_PAGE || type === EgsLobbyType.SLOTS_GAME_PAGE
const isWinnersCategory = (id?: string) =>
  id === EgsLobbyCategoryId.TOP_WINNERS_LIVE || id === EgsLobbyCategoryId.TOP_WINNERS_SLOTS

/** The sections of each lobby. A lobby is known by its type, group and category. */
export const useEgsLobbyStore = defineStore('egs-lobby', () => {
  const { lobbyType } = useEgsLobbyType()
  const lobbies = new Map<string, ReturnType<typeof createLobby>>()
  const activeType = shallowRef<EgsLobbyType>(EgsLobbyType.SLOTS)
  const activeGroupId = shallowRef<string>()
  const activeCategoryId = shallowRef<string>()
  // Grows with each login or logout. A load remembers the number it started with, and a different
  // number later means that its answer belongs to somebody else.
  let visitor = 0
  const choices = new RequestOrder()

  // Favourite and recent games belong to one customer, and a guest's lobby lacks them.
  watch(useIsLoggedIn().isLoggedIn, forgetSections, { flush: 'sync' })

  function forgetSections(): void {
    visitor += 1
    for (const { sections, isLoading, hasFailed } of lobbies.values()) {
      // The refs are emptied in place, because components already hold them; a new slot would go
      // unnoticed.
      sections.value = []
      // A load that is still running will not reset these flags itself once the visitor has
      // changed.
      isLoading.value = hasFailed.value = false
    }
  }

  // An omitted type means the current one, so the same call can point to another lobby after the
  // type changes. Omitted and empty ids give the same key.
  const keyOf = (...[type = lobbyType.value, groupId = '', categoryId = '']: LobbyAddress) =>
    `${type}-${groupId}-${categoryId}`

  function lobbyAt(...address: LobbyAddress) {
    const lobby = lobbies.get(keyOf(...address)) ?? createLobby()
    lobbies.set(keyOf(...address), lobby)
    return lobby
  }

  const allSections = () => [...lobbies.values()].flatMap(({ sections }) => sections.value)
  const getIsLoading = (...address: LobbyAddress) => lobbyAt(...address).isLoading.value
  /** The last load has failed and there is nothing to show. */
  const getHasFailed = (...address: LobbyAddress) => lobbyAt(...address).hasFailed.value

  function getLobbyItems(...address: LobbyAddress): Readonly<ShallowRef<readonly LobbySection[]>> {
    return lobbyAt(...address).sections
  }

  async function loadLobbyItems({ type = lobbyType.value, ...request }: LobbyLoad): Promise<void> {
    // The slot is fixed before any waiting, so the answer lands where the load began even if the
    // lobby type changes meanwhile.
    const { sections, isLoading, hasFailed } = lobbyAt(type, request.group, request.category)
    const hadSections = sections.value.length > 0
    const askingVisitor = visitor
    const isSameVisitor = () => askingVisitor === visitor

    hasFailed.value = false
    // A game page that already has sections keeps showing them while they are refreshed.
    if (!(hadSections && isGamePage(type))) isLoading.value = true
    // Stored sections return after one redraw, while the request is still to come. The winners
    // categories are left out and stay in the loading state until the answer.
    if (hadSections && !isWinnersCategory(request.category)) {
      // The skeleton is drawn first, so that the page answers the tap before it builds all its stored cards.
      await nextTick()
      await waitBrowserRedraw()
      // The flags have already been reset by forgetSections, and no request is sent for the former
      // visitor.
      if (!isSameVisitor()) return
      isLoading.value = false
    }
    try {
      const { items, games } = await useExternalGamesApi().getLobby({ ...request, type }, hadSections)
      if (!isSameVisitor()) return
      // Each section is made reactive by itself, so paging or a new period can change its fields
      // without replacing the whole list.
      sections.value = items.map((section) => shallowReactive(section))
      useEgsGamesStore().updateGames(games)
    } catch (error) {
      // Sections from an earlier load stay on show after a failure, which then does not count as
      // having nothing to show.
      if (isSameVisitor()) hasFailed.value = sections.value.length === 0
      throw error
    } finally {
      if (isSameVisitor()) isLoading.value = false
    }
  }

  function setActiveLobby(type: EgsLobbyType, groupId?: string, categoryId?: string): void {
    activeType.value = type
    activeGroupId.value = groupId
    activeCategoryId.value = categoryId
  }

  /** For a navigation that waits before it sets the active lobby: the result says whether it is still the latest. */
  function beginLobbyChoice(): () => boolean {
    return choices.supersede()
  }

  // Asking also registers the address: the first question about a lobby answers true even if it is
  // the active one, and later ones only compare it with the active address.
  function isLobbyChanged(...address: LobbyAddress): boolean {
    const isNew = !lobbies.has(keyOf(...address))
    lobbyAt(...address)
    return isNew || keyOf(...address) !== keyOf(activeType.value, activeGroupId.value, activeCategoryId.value)
  }

  function setFavorite(ids: readonly string[], isFavorite: boolean): void {
    // Sections that lack a newly marked game need the whole game to add it. Ids without a stored
    // game are missing here but are still passed on in ids.
    const knownGames = ids.flatMap((id) => useEgsGamesStore().getGameById(id) ?? [])
    for (const section of allSections()) markFavorites(section, { ids, isFavorite, knownGames })
  }

  function setVisitedGame(game?: EgsGame): void {
    if (game) for (const section of allSections()) markVisited(section, game)
  }

  return {
    activeType,
    activeGroupId,
    activeCategoryId,
    getIsLoading,
    getHasFailed,
    getLobbyItems,
    loadLobbyItems,
    loadMoreLobbyItemGames,
    loadLobbyItemTopWinners,
    ...useJackpotRefresh(),
    setActiveLobby,
    beginLobbyChoice,
    isLobbyChanged,
    setFavorite,
    setVisitedGame,
  }
})
