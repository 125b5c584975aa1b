/*
 * Finds the component that draws a dialog, by the dialog's name. The plain dialog is imported
 * directly, the others are loaded when first drawn. A name without an entry and a load that fails
 * both end at `UndrawableDialog`, so the caller gets a component in every case.
 */
import { logger } from '@/core/logging'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import { DialogComponent } from '@/core/app/ui-state/dialogs'
import ConfirmModal from '@/ui-kit/overlay/ConfirmModal.vue'
import { defineAsyncComponent, type Component } from 'vue'
import UndrawableDialog from './UndrawableDialog.vue'

/**
 * The error component is drawn once `loadChunkWithRetry` has given up and rejects.
 */
const lazy = (load: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({ loader: () => loadChunkWithRetry(load), errorComponent: UndrawableDialog })

/** The plain dialog comes with the host: it also tells that something could not be loaded. */
const views: Readonly<Partial<Record<DialogComponent, Component>>> = {
  [DialogComponent.ConfirmModal]: ConfirmModal,
  [DialogComponent.CountDownModal]: lazy(() => import('./CountDownModal.vue')),
  [DialogComponent.ConfirmWithdrawalModal]: lazy(() => import('./ConfirmWithdrawalModal.vue')),
  [DialogComponent.ConfirmDepositModal]: lazy(() => import('./ConfirmDepositModal.vue')),
  [DialogComponent.CaptchaModal]: lazy(() => import('../captcha/CaptchaModal.vue')),
  [DialogComponent.BonusWithdrawalModal]: lazy(() => import('./BonusWithdrawalModal.vue')),
  [DialogComponent.TfaCodesModal]: lazy(() => import('./TfaCodesModal.vue')),
  [DialogComponent.CmsContentModal]: lazy(() => import('./CmsContentModal.vue')),
  [DialogComponent.ConfirmModalFingerPrint]: lazy(() => import('@/ui-kit/overlay/ConfirmModalWithImage.vue')),
}

export function findDialogView(name: DialogComponent | undefined): Component {
  // A missing or empty name means the plain dialog.
  const view = views[name || DialogComponent.ConfirmModal]
  // The table is partial, so the compiler does not ask for an entry when a dialog name is added;
  // `InputModal`, for one, has none and is logged here.
  if (!view) logger.error(`Nothing draws the dialog "${name}". Name one of: ${Object.keys(views).join(', ')}.`)
  return view ?? UndrawableDialog
}
