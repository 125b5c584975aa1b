import type { EgsGame } from '@/api'
import {
  isFavoriteGamesItem,
  isGamesCategoryItem,
  isHistoryGamesItem,
  isTopWinnersItem,
  type GamesSection,
  type LobbySection,
} from '../api/records'

// Sections are reactive on their first level only: lists and games are replaced, never changed.

const belongsTo = ({ category }: GamesSection, { typeId }: EgsGame) => category.type === typeId
const without = (games: readonly EgsGame[], gone: readonly EgsGame[]) =>
  games.filter(({ id }) => !gone.some((game) => game.id === id))

export interface FavoriteChange {
  ids: readonly string[]
  isFavorite: boolean
  /** Those of the ids that the cache knows; only they enter or leave the favourites section. */
  knownGames: readonly EgsGame[]
}

export function markFavorites(section: LobbySection, { ids, isFavorite, knownGames }: FavoriteChange): void {
  const mark = (game: EgsGame) => (ids.includes(game.id) ? { ...game, isFavorite } : game)
  if (isTopWinnersItem(section)) {
    section.winners = section.winners.map((winner) => ({ ...winner, egsGame: mark(winner.egsGame) }))
  } else if (isGamesCategoryItem(section)) {
    const found = isFavoriteGamesItem(section) ? knownGames.filter((game) => belongsTo(section, game)) : []
    section.games = [...(isFavorite ? found : []), ...without(section.games, found)].map(mark)
  }
}

export function markVisited(section: LobbySection, game: EgsGame): void {
  if (isGamesCategoryItem(section) && isHistoryGamesItem(section) && belongsTo(section, game)) {
    section.games = [game, ...without(section.games, [game])]
  }
}

/** A game that comes back without a jackpot keeps the amount that it shows. */
export function renewJackpots(section: GamesSection, answered: readonly EgsGame[]): void {
  const values = new Map(answered.map(({ id, jackpot }) => [id, jackpot?.amount.value]))
  section.games = section.games.map((game) => {
    const value = values.get(game.id)
    return game.jackpot && value ? { ...game, jackpot: { amount: { ...game.jackpot.amount, value } } } : game
  })
}
