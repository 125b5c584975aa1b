import {
  EgsLobbyType,
  LobbyItemType,
  LobbyLayout,
  type AbstractLobbyItem,
  type EgsCategory,
  type EgsGame,
  type LobbyGamesCategoryItem,
  type LobbyTopWinnersItem,
} from '@/api'
import { computed } from 'vue'

export type { NextPage as EgsNextPage, PromotionStrip as EgsPromotion } from '@/api'

/** Categories that the server fills for each customer, or that stand for something else than games. */
export enum EgsLobbyCategoryId {
  FAVOURITE_GAMES = 'FAVOURITE_GAMES',
  TOP_WINNERS_SLOTS = 'TOP_WINNERS_SLOTS',
  TOP_WINNERS_LIVE = 'TOP_WINNERS_LIVE',
  HISTORY_GAMES = 'HISTORY_GAMES',
  HISTORY_LIVE_GAMES = 'HISTORY_LIVE_GAMES',
  /** The favourites, when the address asks for them. */
  MY_GAMES = 'MY_GAMES',
}

export const EGS_ALL_GROUPS_URL = 'all'
export const EGS_FAVORITE_CATEGORY_URL = 'favorite'

/** What the lobby store adds to the sections that have further pages. */
interface Paging {
  isLoading?: boolean
  /** The winners are being replaced by those of another period. */
  showSkeleton?: boolean
}

export type GamesSection = LobbyGamesCategoryItem & Paging
export type WinnersSection = LobbyTopWinnersItem & Paging
export type LobbySection =
  | GamesSection
  | WinnersSection
  | Exclude<AbstractLobbyItem, LobbyGamesCategoryItem | LobbyTopWinnersItem>

/** This application has one kind of lobby. */
export function useEgsLobbyType() {
  return { lobbyType: computed<EgsLobbyType>(() => EgsLobbyType.FASTGAMES) }
}

export function isGamesCategoryItem(section?: LobbySection): section is GamesSection {
  return section?.typeId === LobbyItemType.GAMES_CATEGORY
}

export function isTopWinnersItem(section?: LobbySection): section is WinnersSection {
  return section?.typeId === LobbyItemType.TOP_WINNERS
}

export function getLobbyItemCategory(section?: LobbySection): EgsCategory | undefined {
  return isGamesCategoryItem(section) ? section.category : undefined
}

export function isFavoriteGamesItem(section?: LobbySection): boolean {
  return getLobbyItemCategory(section)?.id === EgsLobbyCategoryId.FAVOURITE_GAMES
}

export function isHistoryGamesItem(section?: LobbySection): boolean {
  const id = getLobbyItemCategory(section)?.id
  return id === EgsLobbyCategoryId.HISTORY_GAMES || id === EgsLobbyCategoryId.HISTORY_LIVE_GAMES
}

export function isJackpotWidget(widgetId: LobbyLayout): boolean {
  return widgetId === LobbyLayout.JACKPOT_LIST || widgetId === LobbyLayout.JACKPOT_SWIPE_LIST
}

export function isEgsSwiperWidget(widgetId: LobbyLayout): boolean {
  const { SWIPE_LIST, SQUARE_SWIPE_LIST, JACKPOT_SWIPE_LIST } = LobbyLayout
  return widgetId === SWIPE_LIST || widgetId === SQUARE_SWIPE_LIST || widgetId === JACKPOT_SWIPE_LIST
}

export function isSquareWidget(widgetId: LobbyLayout): boolean {
  return widgetId === LobbyLayout.SQUARE_LIST || widgetId === LobbyLayout.SQUARE_SWIPE_LIST
}

/** Its cards carry the games' names, and its header is small. */
export function isRowsWidget(widgetId: LobbyLayout): boolean {
  return widgetId === LobbyLayout.BIG_SMALL_ROWS_LIST || widgetId === LobbyLayout.SQUARE_ROWS_LIST
}

/** The sections of known kinds, and every game that they show, repeats included. */
export function splitLobby(sections: readonly AbstractLobbyItem[]): { items: LobbySection[]; games: EgsGame[] } {
  const items = sections.filter(({ typeId }) => Object.hasOwn(LobbyItemType, typeId))
  const games = items.flatMap((section) => {
    if (isGamesCategoryItem(section)) return section.games
    return isTopWinnersItem(section) ? section.winners.map(({ egsGame }) => egsGame) : []
  })
  return { items, games }
}
