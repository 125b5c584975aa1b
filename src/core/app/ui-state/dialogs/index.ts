export { askAnywhere, useAsk, useConfirm, type Ask } from './ask'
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
export { usePageDialog } from './usePageDialog'
