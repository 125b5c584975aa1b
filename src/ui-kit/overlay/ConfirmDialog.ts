import type { DialogAction } from '@/core/app/ui-state/dialogs'
import type { AlertKind, ButtonKind, IconKind, IconName, IconSize, ModalHeight, ModalWidth } from '../enums'
import type { DialogButton } from './ModalWindowProps'

/** What a confirm dialog shows; every field that is left out takes the default of the modal frame. */
export interface ConfirmDialog {
  iconName?: IconName | undefined
  iconSize?: IconSize | undefined
  iconKind?: IconKind | undefined
  title?: string | undefined
  /** May hold markup, like the title of the top bar. */
  confirmMessage?: string | undefined
  topBarText?: string | undefined
  buttons?: readonly DialogButton[] | undefined
  width?: ModalWidth | undefined
  height?: ModalHeight | undefined
  fullHeight?: boolean | undefined
  isCloseAllowed?: boolean | undefined
  isFullHeightCentered?: boolean | undefined
  isInnerModal?: boolean | undefined
  isCentered?: boolean | undefined
  isOverlayCloseAllowed?: boolean | undefined
  isProfileLayout?: boolean | undefined
  customBackground?: string | undefined
}

/** The answer of a dialog. */
export interface ModalButtonClickAction {
  action: DialogAction
  value?: unknown
}

declare module '@/core/app/ui-state/dialogs/kitWords' {
  interface KitWords {
    AlertKind: AlertKind
    ButtonKind: ButtonKind
    IconKind: IconKind
    IconName: IconName
    IconSize: IconSize
    ModalHeight: ModalHeight
    ModalWidth: ModalWidth
  }
}
