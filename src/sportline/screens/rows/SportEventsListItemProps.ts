import type { League, Region, Sport, SportEventElement } from '@/sportline/data'
import type { ColumnLabel } from './columns/columnLabels'

export interface EventRowProps {
  sport?: Sport | undefined
  sportEventElement: SportEventElement
  /** What the headline above says of the price columns; the row sees to it that each price stands under its own label. */
  headlineLabels?: readonly ColumnLabel[] | undefined
  /** The kick-off is a countdown. */
  isComing?: boolean | undefined
  /** "More" is hidden, not removed, while there is nothing more. */
  isMoreIconAlwaysInDom?: boolean | undefined
  isShownLiveIndicator?: boolean | undefined
  /** The event whose page is open; its row is no link. */
  activeEventId?: string | undefined
  canAddToFavorite?: boolean | undefined
}

export interface SportEventsListItemProps extends EventRowProps {
  // Lists hand these over; the phone's row has no logos and no extended view.
  league?: League | undefined
  region?: Region | undefined
  pressed?: boolean | undefined
  canShowLogos?: boolean | undefined
  isExtendedSportEventViewAllowed?: boolean | undefined
}
