import type { KitWord } from '@/core/app/ui-state/dialogs'

export interface Snackbar {
  id: string
  title: string
  text: string
  iconName?: KitWord<'IconName'> | undefined
  kind?: KitWord<'AlertKind'> | undefined
  /** It stands as on pages without the tab bar. */
  isTabBarHidden?: boolean | undefined
  /** The button. */
  accept?: { label: string; action: () => Promise<void> } | undefined
  /** With it the bar has a close icon. */
  cancel?: { label: string; action?: (() => Promise<void>) | undefined } | undefined
  /** Runs when the bar is hidden, before it leaves the list. */
  onHide?: (() => Promise<void>) | undefined
}
