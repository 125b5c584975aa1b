/*
 * Adds seven of the kit's types to the KitWords interface of the dialogs' state. The imports make
 * this a module, so the declaration extends that interface instead of replacing it.
 */
import type { AlertKind } from './AlertKind'
import type { ButtonKind } from './ButtonKind'
import type { IconKind } from './IconKind'
import type { IconName } from './IconName'
import type { IconSize } from './IconSize'
import type { ModalHeight } from './ModalHeight'
import type { ModalWidth } from './ModalWidth'

declare module '@/core/ui-state/dialogs/kitWords' {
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
