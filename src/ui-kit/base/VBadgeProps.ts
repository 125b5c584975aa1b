/*
 * Lists what a badge can be given: its text or number, look, position and icon.
 */
import type { BadgeKind, IconName } from '../enums'

export interface VBadgeProps {
  label?: string | number | undefined
  kind?: BadgeKind | 'bet-slip' | 'bet-slip-active' | undefined
  /** Looks like the kind "bet-slip-active". */
  isActive?: boolean | undefined
  position?: string | undefined
  iconName?: IconName | undefined
}
