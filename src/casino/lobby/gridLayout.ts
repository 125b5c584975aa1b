/*
 * Decides which grid a lobby list is laid out in, which kind of tile stands at each position, and
 * which props and key a tile gets. The kind of tile is derived from the kind of grid, so the two
 * cannot disagree. All of it is computed from the arguments, with no state kept.
 */
import { LobbyGridType, LobbyItemType, LobbyLayout } from '@/api'
import { isJackpotWidget, isSquareWidget } from '../api/records'
import {
  EgsLobbyItemLayoutType,
  isGame,
  isGroup,
  isPromotion,
  type EgsLobbyItemProps,
  type LobbyEntry,
} from '../cards/lobbyEntry'

export enum EgsLobbyGridType {
  BIG_SMALL_SMALL = 'big-small-small',
  SQUARE_ROW = 'square-row',
  COLUMN_GAME_DEFAULT = 'column-game-default',
  COLUMN_GAME_LARGE = 'column-game-large',
  COLUMN_GAME_SMALL = 'column-game-small',
  COLUMN_SQUARE_GAME_DEFAULT = 'column-square-game-default',
  COLUMN_SQUARE_GAME_LARGE = 'column-square-game-large',
  COLUMN_SQUARE_GAME_SMALL = 'column-square-game-small',
  COLUMN_JACKPOT = 'column-jackpot',
  COLUMN_PROMOTION = 'column-promotion',
  COLUMN_TOP_WINNER = 'column-top-winner',
  COLUMN_GROUP = 'column-group',
}

/** What the grid and the carousel have in common. */
export interface LobbyGridProps {
  items: readonly LobbyEntry[]
  lobbyItemType: LobbyItemType
  widgetId: LobbyLayout
  lobbyGridType?: LobbyGridType | undefined
  /** Placeholders follow the entries. */
  hasNext?: boolean | undefined
  isModal?: boolean | undefined
  isItemNameVisible?: boolean | undefined
  isEditMode?: boolean | undefined
  gameIdsToRemove?: readonly string[] | undefined
  isSearchModal?: boolean | undefined
  jackpotAnimationDuration?: number | undefined
}

/**
 * The three fields that settle the layout, so it can be asked for without any items.
 */
type GridKind = Pick<LobbyGridProps, 'lobbyItemType' | 'widgetId' | 'lobbyGridType'>

/**
 * Both tables are typed by size, so a new size does not compile until each of them has a grid for
 * it.
 */
const portraitGrids: Record<LobbyGridType, EgsLobbyGridType> = {
  SMALL: EgsLobbyGridType.COLUMN_GAME_SMALL,
  DEFAULT: EgsLobbyGridType.COLUMN_GAME_DEFAULT,
  LARGE: EgsLobbyGridType.COLUMN_GAME_LARGE,
}
const squareGrids: Record<LobbyGridType, EgsLobbyGridType> = {
  SMALL: EgsLobbyGridType.COLUMN_SQUARE_GAME_SMALL,
  DEFAULT: EgsLobbyGridType.COLUMN_SQUARE_GAME_DEFAULT,
  LARGE: EgsLobbyGridType.COLUMN_SQUARE_GAME_LARGE,
}

/**
 * True only for the three square column grids. SQUARE_ROW is not in the table, though its tiles
 * are square too, and getLobbyItemLayoutType gives it a case of its own.
 */
export const isSquareGrid = (gridType: EgsLobbyGridType) => Object.values(squareGrids).includes(gridType)

/**
 * The order of the checks is the rule: what the list holds comes before the widget, so promotions
 * in a square widget still get the promotion grid. The size counts only on the last line, which is
 * why a LARGE SQUARE_ROWS_LIST is still a square row, while a LARGE LIST becomes
 * column-game-large.
 */
export function getGridType({
  lobbyItemType,
  widgetId,
  lobbyGridType = LobbyGridType.DEFAULT,
}: GridKind): EgsLobbyGridType {
  if (lobbyItemType === LobbyItemType.PROMOTIONS) return EgsLobbyGridType.COLUMN_PROMOTION
  if (lobbyItemType === LobbyItemType.TOP_WINNERS) return EgsLobbyGridType.COLUMN_TOP_WINNER
  if (lobbyItemType === LobbyItemType.GROUPS) return EgsLobbyGridType.COLUMN_GROUP
  if (widgetId === LobbyLayout.BIG_SMALL_ROWS_LIST) return EgsLobbyGridType.BIG_SMALL_SMALL
  if (widgetId === LobbyLayout.SQUARE_ROWS_LIST) return EgsLobbyGridType.SQUARE_ROW
  if (isJackpotWidget(widgetId)) return EgsLobbyGridType.COLUMN_JACKPOT
  return (isSquareWidget(widgetId) ? squareGrids : portraitGrids)[lobbyGridType]
}

export function getLobbyItemLayoutType(grid: GridKind, position: number): EgsLobbyItemLayoutType {
  const gridType = getGridType(grid)
  switch (gridType) {
    case EgsLobbyGridType.COLUMN_PROMOTION:
      return EgsLobbyItemLayoutType.PROMOTION
    case EgsLobbyGridType.COLUMN_GROUP:
      return EgsLobbyItemLayoutType.GROUP
    case EgsLobbyGridType.COLUMN_TOP_WINNER:
      // The only case that looks at the widget again, since winners share one grid but have two
      // sizes of card.
      return grid.widgetId === LobbyLayout.SWIPE_LIST
        ? EgsLobbyItemLayoutType.TOP_WINNER_SMALL
        : EgsLobbyItemLayoutType.TOP_WINNER_BIG
    case EgsLobbyGridType.COLUMN_JACKPOT:
      return EgsLobbyItemLayoutType.GAME_JACKPOT
    case EgsLobbyGridType.BIG_SMALL_SMALL:
      // Positions count from 0, so 0, 3 and 6 are big and the two after each of them are square.
      // No other grid depends on the position.
      return position % 3 === 0 ? EgsLobbyItemLayoutType.GAME_BIG_ROW : EgsLobbyItemLayoutType.GAME_SQUARE
    case EgsLobbyGridType.SQUARE_ROW:
      return EgsLobbyItemLayoutType.GAME_SQUARE
    // What remains are the six game columns of the two tables. A new grid type without a case of
    // its own would also land here and get a default game tile.
    default:
      return isSquareGrid(gridType) ? EgsLobbyItemLayoutType.GAME_SQUARE : EgsLobbyItemLayoutType.GAME_DEFAULT
  }
}

/** Tiles keep their keys when the next page is appended, so none is built again. */
export function getItemKey(entry: LobbyEntry, position: number): string {
  // An id must occur once in a list, as two equal keys would clash.
  if (isGame(entry) || isGroup(entry)) return entry.id
  // Promotions without an address and placeholders fall back to their position. That holds while
  // entries are added at the end, but not if one were put in front.
  return (isPromotion(entry) && entry.url) || String(position)
}

/**
 * The mark for removal applies to games alone: other entries get false, and a game gets undefined
 * when the grid has no list of ids.
 */
export function getLobbyItemProps(grid: LobbyGridProps, item: LobbyEntry, position: number): EgsLobbyItemProps {
  return {
    item,
    lobbyItemType: grid.lobbyItemType,
    widgetId: grid.widgetId,
    layoutType: getLobbyItemLayoutType(grid, position),
    jackpotAnimationDuration: grid.jackpotAnimationDuration,
    isNameVisible: grid.isItemNameVisible,
    isEditMode: grid.isEditMode,
    isRemoved: isGame(item) && grid.gameIdsToRemove?.includes(item.id),
  }
}
