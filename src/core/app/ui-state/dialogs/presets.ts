/*
 * Keeps one table of ready-made dialog options and gives out translated copies of it. The table
 * holds bare translation keys, and getDialogPresets runs them through the function it is handed,
 * so a caller gets texts in whatever language that function speaks at the time of the call. The
 * table is never written to.
 */
import type { DialogButton, DialogOptions } from './dialog'
import { AnalyticsModalType, DialogAction, DialogComponent, DialogPriority, PresetName } from './enums'

/**
 * Several presets share this object, and CMS_MODAL spreads it to change the label alone, so it
 * must not be altered in place.
 */
const close: DialogButton = { action: DialogAction.MODAL_CLOSE, label: 'JSP_PCL_FBOT_CLOSE' }
const confirm: DialogButton = { action: DialogAction.CONFIRM, label: 'LIVECHAT_MODAL_CLOSE_BTN' }
/**
 * Answers with the same action as the cross or a tap beside the dialog, so a caller that listens
 * for CONFIRM alone takes all three as a no.
 */
const cancel: DialogButton = { action: DialogAction.MODAL_CLOSE, kind: 'transparent', label: 'JSPACC_SETT_CANCEL' }

/** The titles and the labels of the buttons are translation keys. */
const presets: Readonly<Record<PresetName, DialogOptions>> = {
  [PresetName.ALERT_SUCCESS]: {
    priority: DialogPriority.notification,
    modalComponent: DialogComponent.ConfirmModal,
    iconName: 'check-outline',
    iconKind: 'success',
    width: 'small',
    buttons: [close],
  },
  [PresetName.ALERT_SUCCESS_NO_BUTTONS]: {
    priority: DialogPriority.notification,
    modalComponent: DialogComponent.ConfirmModal,
    iconName: 'check-outline',
    iconKind: 'success',
    width: 'small',
  },
  [PresetName.ALERT_WARNING]: {
    priority: DialogPriority.error,
    modalComponent: DialogComponent.ConfirmModal,
    iconName: 'attention-outline',
    iconKind: 'default',
    width: 'small',
    analyticsModalType: AnalyticsModalType.WARNING,
    buttons: [close],
  },
  [PresetName.ALERT_ERROR]: {
    priority: DialogPriority.error,
    modalComponent: DialogComponent.ConfirmModal,
    iconName: 'attention-outline',
    iconKind: 'default',
    width: 'small',
    title: 'JS_CAPTION_ATTENTION',
    analyticsModalType: AnalyticsModalType.WARNING,
    buttons: [close],
  },
  [PresetName.CONFIRM]: {
    priority: DialogPriority.default,
    modalComponent: DialogComponent.ConfirmModal,
    iconName: 'attention-outline',
    iconKind: 'alert',
    buttons: [confirm, cancel],
  },
  [PresetName.CAPTCHA]: {
    priority: DialogPriority.default,
    modalComponent: DialogComponent.CaptchaModal,
    captchaRequesterStrategy: 'DEFAULT',
  },
  [PresetName.CMS_MODAL]: {
    priority: DialogPriority.default,
    modalComponent: DialogComponent.CmsContentModal,
    iconName: 'attention-outline',
    width: 'small',
    fullHeight: true,
    noPadding: true,
    buttons: [{ ...close, label: 'DUV2_CLOSE_CUSTOMER_NOTIFICATION' }],
  },
}

/**
 * Copies the preset, its list of buttons and each button, because a label translated in place
 * would reach the next call as a text instead of a key. A preset without a title or buttons gets
 * no such field: ALERT_SUCCESS_NO_BUTTONS comes out with neither.
 */
const translatePreset = (preset: DialogOptions, translate: (key: string) => string): DialogOptions => ({
  ...preset,
  ...(preset.title && { title: translate(preset.title) }),
  ...(preset.buttons && {
    buttons: preset.buttons.map((button) => ({ ...button, label: translate(button.label ?? '') })),
  }),
})

export function getDialogPresets(translate: (key: string) => string): Readonly<Record<PresetName, DialogOptions>> {
  // An enum of strings has no reverse entries, so these are exactly the keys of the table.
  const names = Object.values(PresetName)
  return Object.fromEntries(names.map((name) => [name, translatePreset(presets[name], translate)])) as typeof presets
}
