/*
 * Holds the address of one game, finds that game in the shared games store, and starts it for
 * money or as a demonstration. The active game is computed from the address, so a game that is
 * fetched into the games store later shows up here by itself. A start waits for what is known of
 * the customer, then asks the server and keeps the answer in startGameData. All starts share one
 * request order, which a newer start, a clearing or a change of login moves on.
 */
import type { EgsGame, EgsStartGameData } from '@/api'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { noop, RequestOrder } from '@/core/async'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { useIdentificationState, useIdentifiedUser } from '@/identification'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useExternalGamesApi } from '../api/useExternalGamesApi'
import { useEgsGamesStore } from './egsGames.store'
import { useEgsLobbyStore } from './egsLobby.store'

/** The game that the address names, and its start. */
export const useQuickBetsStore = defineStore('quick-bets', () => {
  const api = useExternalGamesApi()
  const games = useEgsGamesStore()
  const customer = useCustomerDataStore()
  const { isLoggedIn } = useIsLoggedIn()
  const { mayGamble } = useIdentifiedUser()
  const { waitForGettingIdentificationState } = useIdentificationState()

  const activeUrl = shallowRef({ groupUrl: '', gameUrl: '' })
  const startGameData = shallowRef<EgsStartGameData>()
  const isStartGameLoading = shallowRef(false)
  const starts = new RequestOrder()

  const activeGame = computed(() => games.getGameByUrl(activeUrl.value.groupUrl, activeUrl.value.gameUrl).value)
  const isDemo = computed(() => !isLoggedIn.value || !mayGamble.value)

  // The address of a real game is a key to the customer's money, and a guest's start is only a demonstration.
  watch(isLoggedIn, clearStartGameData, { flush: 'sync' })

  async function loadGame(groupUrl: string, gameUrl: string): Promise<void> {
    const game = await api.getGameByUrl({ gameUrl, groupUrl })
    if (game) games.updateGames([game])
  }

  async function setActiveUrl(groupUrl: string, gameUrl: string): Promise<void> {
    activeUrl.value = { groupUrl, gameUrl }
    // The computed game follows the new address at once, so a game that the games store knows
    // costs no request.
    if (!activeGame.value) await loadGame(groupUrl, gameUrl)
  }

  function resetActiveGame(): void {
    activeUrl.value = { groupUrl: '', gameUrl: '' }
  }

  async function reloadActiveGame(): Promise<void> {
    if (activeGame.value) await loadGame(activeGame.value.group.url, activeGame.value.url)
  }

  /** Only the last start counts: what an earlier one brings, answer or failure, is dropped. */
  async function startGame(): Promise<void> {
    const game = activeGame.value
    if (!game) return
    const isLatest = starts.supersede()
    // Leaving the game changes only the address and not the order of starts, so the game is
    // compared as well. Comparing ids lets a renewed object of the same game pass.
    const isWanted = () => isLatest() && activeGame.value?.id === game.id
    isStartGameLoading.value = true
    try {
      if (isLoggedIn.value) {
        // Without it a customer who may gamble would get the demonstration.
        if (!customer.isLoaded) await useUserStore().loadCustomerData(true).catch(noop)
        await waitForGettingIdentificationState()
      }
      if (!isWanted()) return
      // The mode is read only here, after the waits, so that customer data which arrived meanwhile
      // decides it.
      const answer = await api.startGame({ id: game.id, isDemo: isDemo.value })
      if (!isWanted()) return
      startGameData.value = answer
      useEgsLobbyStore().setVisitedGame(game)
    } catch (error) {
      if (isWanted()) throw error
    } finally {
      // A superseded start must not switch off the flag of its successor. The game is not asked
      // about here: after resetActiveGame this start is still the latest, and nobody else would
      // end the loading.
      if (isLatest()) isStartGameLoading.value = false
    }
  }

  /** Also gives up a start that is under way. */
  function clearStartGameData(): void {
    starts.dropAll()
    isStartGameLoading.value = false
    startGameData.value = undefined
  }

  async function getGameById(id: string): Promise<EgsGame | null> {
    return games.getGameById(id) ?? api.getGameById(id)
  }

  return {
    isDemo,
    activeGame,
    startGameData,
    isStartGameLoading,
    setActiveUrl,
    startGame,
    clearStartGameData,
    resetActiveGame,
    reloadActiveGame,
    getGameById,
  }
})
