import type { EgsGame, EgsGroup, EgsTopWinner, LobbyItemType, LobbyLayout } from '@/api'
import type { EgsPromotion } from '../api/records'
import type { EgsGameMethod } from './gameNavigation'

/** What one card of the lobby shows. */
export type EgsLobbyItemType = EgsGame | EgsTopWinner | EgsPromotion | EgsGroup
/** A card without an item is a placeholder. */
export type LobbyEntry = EgsLobbyItemType | undefined

export const isGame = (entry: LobbyEntry): entry is EgsGame => entry !== undefined && 'images' in entry
export const isTopWinner = (entry: LobbyEntry): entry is EgsTopWinner => entry !== undefined && 'egsGame' in entry
export const isPromotion = (entry: LobbyEntry): entry is EgsPromotion => entry !== undefined && 'headline' in entry
export const isGroup = (entry: LobbyEntry): entry is EgsGroup => entry !== undefined && 'iconUrls' in entry

/** The proportions of a card. */
export enum EgsLobbyItemLayoutType {
  GAME_DEFAULT = 'game-default',
  GAME_BIG_ROW = 'game-big-row',
  GAME_SQUARE = 'game-square',
  GAME_JACKPOT = 'game-jackpot',
  PROMOTION = 'promotion',
  GROUP = 'group',
  TOP_WINNER_BIG = 'top-winner-big',
  TOP_WINNER_SMALL = 'top-winner-small',
}

export interface EgsItemClickData {
  item: LobbyEntry
  selectedMethod?: EgsGameMethod
}

export interface EgsLobbyItemProps {
  item?: LobbyEntry
  lobbyItemType: LobbyItemType
  widgetId: LobbyLayout
  layoutType: EgsLobbyItemLayoutType
  isNameVisible?: boolean | undefined
  isEditMode?: boolean | undefined
  /** Marked for removal from the favourites. */
  isRemoved?: boolean | undefined
  /** The picture loads at once, wherever the card stands. */
  hasImageForceLoad?: boolean | undefined
  jackpotAnimationDuration?: number | undefined
}
