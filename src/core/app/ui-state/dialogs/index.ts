export type { Dialog, DialogButton, DialogOptions, DialogRequest } from './dialog'
export {
  useDialogs,
  useDialogsStore,
  type DialogHandle,
  type DialogQueueEntry,
  type DialogResolvers,
} from './dialogs.store'
export {
  AnalyticsModalType,
  DesktopModalName,
  DialogAction,
  DialogComponent,
  DialogPriority,
  ModalProvidable,
  ModalSelector,
  PresetName,
  type ModalProvidableContext,
} from './enums'
export type { KitWord } from './kitWords'
export { useTooltipStore, type TooltipMessage } from './tooltip.store'
export { useCopyToClipboard } from './useCopyToClipboard'
export { usePageConfirm } from './usePageConfirm'
export { usePageDialog } from './usePageDialog'
