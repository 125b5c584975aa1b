import type { IconName, ListItemSuffixAlign, SwitchKind } from '../enums'

/** What one row can show, from left to right. */
export interface VListItemInnerProps {
  iconName?: IconName | '' | undefined
  isNew?: boolean | undefined
  /** Colours the left icon and the right part. */
  iconColored?: boolean | undefined
  iconCustomStyles?: string | undefined
  title?: string | undefined
  /** Only while nothing stands on the left. */
  isTitleCentered?: boolean | undefined
  noWrap?: boolean | undefined
  suffixAlign?: ListItemSuffixAlign | undefined
  /** The switch takes the place of everything else on the right but the button. */
  haveSwitcher?: boolean | undefined
  switchKind?: SwitchKind | undefined
  isSwitchChecked?: boolean | undefined
  isSwitchDisabled?: boolean | undefined
  /** The switch moves only when the owner moves it. */
  isSwitchReadonly?: boolean | undefined
  counter?: string | undefined
  /** Gives way to the counter. */
  suffixText?: string | undefined
  badgeLabel?: string | undefined
  /** A percentage; gives way to the badge. */
  progressValue?: number | undefined
  /** Shows the progress at 0 as well. */
  haveProgress?: boolean | undefined
  haveExpand?: boolean | undefined
  /** Gives way to the chevron. */
  iconSuffixName?: IconName | undefined
  buttonLabel?: string | undefined
  /** Makes the row a link. */
  href?: string | undefined
}

export interface VListItemProps extends VListItemInnerProps {
  noHover?: boolean | undefined
  isActive?: boolean | undefined
  isBigMargin?: boolean | undefined
}
