import type { DialogAction } from '@/core/app/ui-state/dialogs'
import type { VButtonProps } from '../base/VButtonProps'
import type { IconKind, IconName, IconSize, ModalHeight, ModalWidth, OverlayType } from '../enums'

export interface DialogButton extends VButtonProps {
  /** May hold markup. */
  label?: string | undefined
  /** What a tap on it answers; a button without one can be tapped all the same. */
  action?: DialogAction | undefined
}

export interface ModalWindowProps {
  icon?: IconName | undefined
  iconKind?: IconKind | undefined
  iconSize?: IconSize | undefined
  header?: string | undefined
  /** May hold markup, like the title of the top bar. */
  content?: string | undefined
  topBarText?: string | undefined
  buttons?: readonly DialogButton[] | undefined
  isCloseAllowed?: boolean | undefined
  /** An arrow at the left closes, instead of a cross. */
  isCloseAsBack?: boolean | undefined
  /** A card in the middle instead of a sheet at the lower edge. */
  isAlert?: boolean | undefined
  /** Leaves out the blank title of cards and full-height windows. */
  isTopBarHidden?: boolean | undefined
  /** The body scrolls in a container of its own, which can report its bottom. */
  isScrollBarEnabled?: boolean | undefined
  useScrollListener?: boolean | undefined
  /** A new key takes the scroll container back to the top. */
  modalKey?: string | undefined
  /** The content itself takes care of its height. */
  hasNoScroll?: boolean | undefined
  isFullHeight?: boolean | undefined
  isFullHeightCentered?: boolean | undefined
  /** Without corners, over a blurred page. */
  isFullScreen?: boolean | undefined
  /** Another modal stands over this one. */
  hasInnerModal?: boolean | undefined
  /** This modal stands inside another one. */
  isInnerModal?: boolean | undefined
  isProfileLayout?: boolean | undefined
}

export interface DefaultModalProps extends ModalWindowProps {
  isOverlayCloseAllowed?: boolean | undefined
  isOverlayVisible?: boolean | undefined
  overlayType?: OverlayType | undefined
  width?: ModalWidth | undefined
  height?: ModalHeight | undefined
  hasMinHeight?: boolean | undefined
  /** A card stands in the middle of the height; otherwise near the top. */
  isCentered?: boolean | undefined
  /** Makes the window the mount point of an inner modal. */
  innerModalContainerId?: string | undefined
  hasInnerModalFullHeight?: boolean | undefined
  /** Any value of the style `background`. */
  customBackground?: string | undefined
}
