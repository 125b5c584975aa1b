/*
 * Turns a lobby section, or the skeleton that stands in for it, into the props that a grid or a
 * carousel is drawn from. Each setting is taken from the section first, then from the skeleton
 * where it has one, then from a default. Type, widget and number of rows are settled first,
 * because the count of placeholders depends on all three.
 */
import { LobbyGridType, LobbyItemType, LobbyLayout, TopWinnersPeriod, type EgsSkeletonConfig } from '@/api'
import {
  isEgsSwiperWidget,
  isFavoriteGamesItem,
  isJackpotWidget,
  isTopWinnersItem,
  type LobbySection,
} from '../api/records'
import type { LobbyEntry } from '../cards/lobbyEntry'
import type { LobbySectionProps } from './sectionProps'
import type { SwiperOptions } from './slideLayout'

/** A section that stands in while the lobby loads. */
export type EgsLobbySkeletonItem = EgsSkeletonConfig

/**
 * The big-and-small list is settled before the swiper test, and any other list without a swiper
 * gets 12 whatever it holds. In a swiper a row has 10 groups, 6 games, or 3 of the wider cards:
 * jackpots, winners and promotions.
 */
function countPlaceholdersInRow(typeId: LobbyItemType, widgetId: LobbyLayout): number {
  const isGames = typeId === LobbyItemType.GAMES_CATEGORY
  if (isGames && widgetId === LobbyLayout.BIG_SMALL_ROWS_LIST) return 6
  if (!isEgsSwiperWidget(widgetId)) return 12
  if (typeId === LobbyItemType.GROUPS) return 10
  return isGames && !isJackpotWidget(widgetId) ? 6 : 3
}

/** Nothing while placeholders stand in for the entries. */
function entriesOf(section: LobbySection): readonly LobbyEntry[] | undefined {
  switch (section.typeId) {
    case LobbyItemType.GAMES_CATEGORY:
      return section.games
    case LobbyItemType.TOP_WINNERS:
      // Winners can be loading while their section is already there. Undefined then brings in
      // placeholders, although the section's own showSkeleton prop stays false.
      return section.showSkeleton ? undefined : section.winners
    case LobbyItemType.PROMOTIONS:
      return section.promotions
    case LobbyItemType.GROUPS:
      return section.groups
    default:
      throw new Error('Unknown LobbyItemType')
  }
}

function periodOf(section: LobbySection | undefined, typeId: LobbyItemType): TopWinnersPeriod | undefined {
  // A winners section without a filter gets no period. The month is for the skeleton of winners,
  // before the section has come.
  if (isTopWinnersItem(section)) return section.filter ?? undefined
  return typeId === LobbyItemType.TOP_WINNERS ? TopWinnersPeriod.MONTH : undefined
}

/** How a section is drawn: as it says itself, else as the skeleton says, else as a plain list of games. */
export function describeSection(section?: LobbySection, skeleton?: EgsLobbySkeletonItem) {
  const options = section?.widgetOptions
  const typeId = section?.typeId ?? skeleton?.typeId ?? LobbyItemType.GAMES_CATEGORY
  const widgetId = section?.widgetId ?? skeleton?.widgetId ?? LobbyLayout.LIST
  // A 0 gets past the ?? operators and would leave the skeleton without a single card, so it is
  // raised to 1.
  const rowsNumber = Math.max(1, options?.swiperRowsNumber ?? skeleton?.swiperRowsNumber ?? 1)
  // Groups in a swiper of two rows give 10 * 2 = 20 entries, all undefined.
  const placeholders = () => Array.from<LobbyEntry>({ length: countPlaceholdersInRow(typeId, widgetId) * rowsNumber })

  // Placeholders replace missing entries only: a section that has loaded with an empty list stays
  // empty.
  const common: LobbySectionProps = {
    lobbyItems: (section && entriesOf(section)) ?? placeholders(),
    lobbyItemType: typeId,
    widgetId,
    gridType: options?.gridType ?? skeleton?.gridType ?? LobbyGridType.DEFAULT,
    actionLabel: section?.allButtonText ?? '',
    headerName: section?.name ?? '',
    hasNext: Boolean(section && 'next' in section && section.next),
    showSkeleton: !section,
    topWinnersFilter: periodOf(section, typeId),
    isEditable: isFavoriteGamesItem(section),
  }
  const swiper: SwiperOptions = {
    rowsNumber,
    isSwiperAuto: options?.isSwiperAuto ?? false,
    isSwiperBlock: options?.isSwiperBlock ?? skeleton?.isSwiperBlock ?? false,
  }
  // An undefined swiper tells the caller that this widget is not a carousel.
  return { common, swiper: isEgsSwiperWidget(widgetId) ? swiper : undefined }
}
