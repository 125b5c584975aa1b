import {
  type AnalyticsModalType,
  type DialogAction,
  type DialogComponent,
  DialogPriority,
  type PresetName,
} from './enums'
import type { KitWord } from './kitWords'

export interface DialogButton {
  /** A button without one does nothing when it is tapped. */
  action?: DialogAction | undefined
  label?: string | undefined
  kind?: KitWord<'ButtonKind'> | undefined
  iconName?: KitWord<'IconName'> | undefined
  iconSize?: KitWord<'IconSize'> | undefined
  isLoading?: boolean | undefined
  /** Whatever else the kit's button takes. */
  [more: string]: unknown
}

/** What callers may say about a dialog. */
export interface DialogOptions {
  priority?: DialogPriority | undefined
  modalComponent?: DialogComponent | undefined
  analyticsModalType?: AnalyticsModalType | undefined
  title?: string | undefined
  /** The text, which may hold markup. */
  confirmMessage?: string | undefined
  topBarText?: string | undefined
  buttons?: readonly DialogButton[] | undefined
  iconName?: KitWord<'IconName'> | undefined
  iconSize?: KitWord<'IconSize'> | undefined
  iconKind?: KitWord<'IconKind'> | undefined
  width?: KitWord<'ModalWidth'> | undefined
  height?: KitWord<'ModalHeight'> | undefined
  fullHeight?: boolean | undefined
  noPadding?: boolean | undefined
  captchaRequesterStrategy?: string | undefined
  /** It concerns whoever holds the phone, so it does not close with the session. */
  isForEverybody?: boolean | undefined
  /** Whatever else the component that draws the dialog reads. */
  [more: string]: unknown
}

export interface Dialog extends DialogOptions {
  id: string
  priority: DialogPriority
  buttons: readonly DialogButton[]
}

export interface DialogRequest {
  id?: string | undefined
  presetName: PresetName
  options: DialogOptions
}

/** A preset's buttons by place take what the caller says about theirs, so a caller can give a button just another label. */
function mergeButtons(
  preset: readonly DialogButton[] = [],
  given: readonly DialogButton[] | undefined,
): readonly DialogButton[] {
  if (given && preset.length === 0) return given
  return preset.map((button, place) => ({ ...button, ...given?.[place] }))
}

/** An option wins over the preset also when it is there without a value: that is how callers clear a field. */
export function buildDialog(id: string, preset: DialogOptions, options: DialogOptions): Dialog {
  return {
    ...preset,
    ...options,
    id,
    priority: options.priority ?? preset.priority ?? DialogPriority.default,
    buttons: mergeButtons(preset.buttons, options.buttons),
  }
}
