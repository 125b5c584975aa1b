/** A dialog of a higher priority takes the screen from the one that is shown. */
export enum DialogPriority {
  default = 1,
  notification = 2,
  error = 3,
}

export enum PresetName {
  ALERT_SUCCESS = 'ALERT_SUCCESS',
  ALERT_SUCCESS_NO_BUTTONS = 'ALERT_SUCCESS_NO_BUTTONS',
  ALERT_WARNING = 'ALERT_WARNING',
  ALERT_ERROR = 'ALERT_ERROR',
  CONFIRM = 'CONFIRM',
  CAPTCHA = 'CAPTCHA',
  CMS_MODAL = 'CMS_MODAL',
}

/** What a dialog answers with. */
export enum DialogAction {
  /** The close button, the cross, or a tap beside the dialog. */
  MODAL_CLOSE = 'modalClose',
  /** The last step after every answer that nobody refuses: the dialog leaves. */
  MODAL_CLOSED = 'modalClosed',
  CONFIRM = 'confirm',
  SECONDARY_CLICK = 'secondaryClick',
  PUSH_POSTPONE = 'pushPostpone',
  INPUT_MODAL_CONFIRM = 'inputModalConfirm',
  ADDITIONAL_BUTTON = 'additionalButton',
  MODAL_COUNTDOWN = 'modalCountDown',
}

/** What draws a dialog; the modal host maps the names to components. */
export enum DialogComponent {
  ConfirmModal = 'ConfirmModal',
  InputModal = 'InputModal',
  CountDownModal = 'CountDownModal',
  ConfirmWithdrawalModal = 'ConfirmWithdrawalModal',
  ConfirmDepositModal = 'ConfirmDepositModal',
  BonusWithdrawalModal = 'BonusWithdrawalModal',
  CaptchaModal = 'CaptchaModal',
  ConfirmModalFingerPrint = 'ConfirmModalFingerPrint',
  TfaCodesModal = 'TfaCodesModal',
  CmsContentModal = 'CmsContentModal',
}

/** A dialog that carries one is reported to the analytics when it opens. */
export enum AnalyticsModalType {
  WARNING = 'warning',
  WARNING_EGS = 'warningEGS',
}

export enum ModalProvidable {
  /** The key under which the modal host provides a `ModalProvidableContext`. */
  modalContext = 'modalContext',
}

/** For components that stand in pages and in dialogs alike. */
export interface ModalProvidableContext {
  insideModal: boolean
}

/** Where dialogs are mounted. */
export enum ModalSelector {
  BODY = 'body',
  DESKTOP_INNER_MODAL = '#desktop-modal',
}

/** The window in which a wide screen opens a route. */
export enum DesktopModalName {
  SmallDesktopModal = 'SmallDesktopModal',
  DepositDetailsDesktopModal = 'DepositDetailsDesktopModal',
  PrivacyPolicyModal = 'PrivacyPolicyModal',
  LargeDesktopModal = 'LargeDesktopModal',
  SearchDesktopModal = 'SearchDesktopModal',
  ProviderSlotDesktopModal = 'ProviderSlotDesktopModal',
  ProfileDesktopModal = 'ProfileDesktopModal',
}
