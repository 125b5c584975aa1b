/** How a page wants its leagues drawn. Sport block and region part hand them down unchanged. */
export interface DisplayFlags {
  /** Kick-offs are countdowns. */
  isComing?: boolean | undefined
  /** Leagues have their headlines. */
  isShowingLeagueInfo?: boolean | undefined
  isColumnNamesDisplayEnabled?: boolean | undefined
  isShowAddLeagueToFavorite?: boolean | undefined
  isDisplayMainEventsEnabled?: boolean | undefined
  isDisplayOutrightEventsEnabled?: boolean | undefined
  isDisplayOutrightHeadlineEnabled?: boolean | undefined
  canAddToFavorite?: boolean | undefined
  canAddOutrightsToFavorite?: boolean | undefined
  isExtendedSportEventViewAllowed?: boolean | undefined
  isMoreIconAlwaysInDom?: boolean | undefined
  /** The event whose page is open; its row is no link. */
  activeEventId?: string | undefined
}

export interface LeagueCollapseProps {
  /** With it leagues can be closed; each stores its state under this key and its own id. */
  collapseLeagueKey?: string | null | undefined
  isLeagueDefaultExpanded?: boolean | undefined
}

export const displayDefaults = {
  isShowingLeagueInfo: true,
  isColumnNamesDisplayEnabled: true,
  isDisplayMainEventsEnabled: true,
  isDisplayOutrightHeadlineEnabled: true,
  isExtendedSportEventViewAllowed: true,
}

export function pickDisplayFlags(props: Readonly<DisplayFlags>): Required<DisplayFlags> {
  return {
    isComing: props.isComing,
    isShowingLeagueInfo: props.isShowingLeagueInfo,
    isColumnNamesDisplayEnabled: props.isColumnNamesDisplayEnabled,
    isShowAddLeagueToFavorite: props.isShowAddLeagueToFavorite,
    isDisplayMainEventsEnabled: props.isDisplayMainEventsEnabled,
    isDisplayOutrightEventsEnabled: props.isDisplayOutrightEventsEnabled,
    isDisplayOutrightHeadlineEnabled: props.isDisplayOutrightHeadlineEnabled,
    canAddToFavorite: props.canAddToFavorite,
    canAddOutrightsToFavorite: props.canAddOutrightsToFavorite,
    isExtendedSportEventViewAllowed: props.isExtendedSportEventViewAllowed,
    isMoreIconAlwaysInDom: props.isMoreIconAlwaysInDom,
    activeEventId: props.activeEventId,
  }
}
