import type { IconDirection, IconName, IconSize } from '../enums'

export interface VIconProps {
  name?: IconName | undefined
  size?: IconSize | undefined
  direction?: IconDirection | undefined
  title?: string | undefined
}

/** What a control shows while closed, and what while open. */
export type TwoStateIndicatorConfig = [closed: VIconProps, open: VIconProps]
