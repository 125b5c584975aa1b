import type { ButtonHeight, ButtonKind, ButtonType, IconDirection, IconName, IconSize, Tag } from '../enums'
import type { VIconProps } from '../icons/VIconProps'

/** What a button can be told; callers may build the record and spread it into the button. */
export interface VButtonProps {
  label?: string | undefined
  kind?: ButtonKind | undefined
  height?: ButtonHeight | undefined
  /** Stands before the label; without a label the button is as wide as high. */
  iconName?: IconName | undefined
  iconSize?: IconSize | undefined
  iconDirection?: IconDirection | undefined
  iconRight?: boolean | undefined
  /** The icon as one record; its fields win over the three above. */
  icon?: VIconProps | undefined
  /** A chevron after everything else, turned to `iconDirection`. */
  chevron?: boolean | undefined
  rounded?: boolean | undefined
  fullWidth?: boolean | undefined
  isUppercase?: boolean | undefined
  noTextTransform?: boolean | undefined
  disabled?: boolean | undefined
  /** A spinner takes the icon's place; no taps until it has gone. */
  isLoading?: boolean | undefined
  tag?: Tag | undefined
  type?: ButtonType | undefined
  href?: string | undefined
  target?: string | undefined
  /** The control that a label element belongs to. */
  for?: string | undefined
  role?: string | undefined
  isAutofocus?: boolean | undefined
  /** Gives way a little when pressed. */
  hasAnimation?: boolean | undefined
}
