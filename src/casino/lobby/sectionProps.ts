/*
 * Describes what a lobby section is drawn from and splits it in two: the props of its header and
 * those of the grid or carousel below. Both functions copy values under the names that the
 * receiver uses and keep no state. The skeleton flag goes to the header alone, since the grid gets
 * its placeholders as items.
 */
import type { LobbyGridType, LobbyItemType, LobbyLayout, TopWinnersPeriod } from '@/api'
import { isRowsWidget } from '../api/records'
import type { LobbyEntry } from '../cards/lobbyEntry'
import type { LobbyGridProps } from './gridLayout'

/** What a grid section and a carousel section have in common. */
export interface LobbySectionProps {
  widgetId: LobbyLayout
  /**
   * Required here but optional in the grid's props, so a section has to settle its size
   * beforehand.
   */
  gridType: LobbyGridType
  lobbyItemType: LobbyItemType
  lobbyItems: readonly LobbyEntry[]
  /** A grid section with a period shows the tabs of all periods. */
  topWinnersFilter?: TopWinnersPeriod | undefined
  actionLabel?: string | undefined
  actionHref?: string | undefined
  headerName?: string | undefined
  headerIcon?: string | undefined
  hasNext?: boolean | undefined
  isModal?: boolean | undefined
  /** The customer's favourite games. */
  isEditable?: boolean | undefined
  canDeleteItems?: boolean | undefined
  isTitleHidden?: boolean | undefined
  /** The whole section is a placeholder. */
  showSkeleton?: boolean | undefined
  isItemNameVisible?: boolean | undefined
  jackpotAnimationDuration?: number | undefined
  isSearchModal?: boolean | undefined
  isHeaderWithHorizontalMargin?: boolean | undefined
}

/**
 * The small header is not a choice of the section: it follows from the widget, for every widget
 * that counts as rows.
 */
export function getHeaderProps(section: LobbySectionProps) {
  return {
    title: section.headerName,
    iconUrl: section.headerIcon,
    actionLabel: section.actionLabel,
    actionHref: section.actionHref,
    isSearchModal: section.isSearchModal,
    isSmall: isRowsWidget(section.widgetId),
    isHeaderWithHorizontalMargin: section.isHeaderWithHorizontalMargin,
    showSkeleton: section.showSkeleton,
  }
}

/**
 * Edit mode and the ids to remove are not part of a section, so they stay unset here and an
 * editable section has to add them. A field added to both interfaces reaches the grid only once it
 * is copied here too; as most are optional, the compiler does not notice one left out.
 */
export function getLobbyGridBaseProps(section: LobbySectionProps): LobbyGridProps {
  return {
    items: section.lobbyItems,
    lobbyItemType: section.lobbyItemType,
    widgetId: section.widgetId,
    lobbyGridType: section.gridType,
    hasNext: section.hasNext,
    isModal: section.isModal,
    isItemNameVisible: section.isItemNameVisible,
    isSearchModal: section.isSearchModal,
    jackpotAnimationDuration: section.jackpotAnimationDuration,
  }
}
