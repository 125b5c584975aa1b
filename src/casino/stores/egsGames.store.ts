/*
 * Shares games between lobbies and pages through one reactive slot for each pair of group and game
 * address. Answers are written in by updateGames, and lookups by id search the filled slots.
 */
import type { EgsGame } from '@/api'
import { defineStore } from 'pinia'
import { shallowRef, type ShallowRef } from 'vue'

/** Every game that an answer has brought. */
export const useEgsGamesStore = defineStore('egs-games', () => {
  const slots = new Map<string, ShallowRef<EgsGame | undefined>>()

  /** The slot stays the same, and is filled when the game arrives. */
  function getGameByUrl(groupUrl: string, gameUrl: string): ShallowRef<EgsGame | undefined> {
    const key = `${groupUrl}-${gameUrl}`
    const slot = slots.get(key) ?? shallowRef<EgsGame>()
    slots.set(key, slot)
    return slot
  }

  function getGameById(id: string): EgsGame | undefined {
    // Slots still waiting for their game hold undefined and are passed over.
    return [...slots.values()].find(({ value }) => value?.id === id)?.value
  }

  function updateGames(games: readonly EgsGame[]): void {
    for (const game of games) getGameByUrl(game.group.url, game.url).value = game
  }

  function setFavorite(ids: readonly string[], isFavorite: boolean): void {
    // Unknown ids are dropped. The games are copied because a shallowRef reports only a replaced
    // value, not a changed field.
    updateGames(ids.flatMap((id) => getGameById(id) ?? []).map((game) => ({ ...game, isFavorite })))
  }

  return { getGameByUrl, getGameById, updateGames, setFavorite }
})
