import type { IconKind, IconName, IconSize } from '../enums'

/** A notice that owners build and pass whole. */
export interface VJumbotronProps {
  icon?: IconName | undefined
  iconSize?: IconSize | undefined
  heading?: string | undefined
  /** May hold markup. */
  text?: string | undefined
  isModal?: boolean | undefined
  iconKind?: IconKind | '' | undefined
}
