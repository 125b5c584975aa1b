/**
 * Names the steps of the identification page, the upload states of a passport photo, and the
 * dialog that may take a step's place. The resolver answers with a step or a dialog preset, and
 * the step store tells them apart by comparing with ESIA_LOGIN_ERROR, so the string values of the
 * two enums must not coincide.
 */
export enum IdentificationStepName {
  CHECK_NUMBER = 'check-number-step',
  CHECK_NUMBER_IN_PROGRESS = 'check-number-in-progress-step',
  CHANGE_PHONE_NUMBER = 'change-phone-number-step',
  CONFIRM_NUMBER = 'confirm-number-step',
  BIND_USER_PHONE = 'bind-user-phone-step',
  BIND_USER_PHONE_ERROR = 'bind-user-phone-step-error',
  LOADING_STEP = 'loading-step',
  INN_INPUT = 'inn-input-step',
  STATUS_APPROVED_BY_SUPPORT = 'status-approved-by-support-step',
  STATUS_DOCUMENTS_REQUESTED = 'status-documents-requested-step',
  STATUS_NEW = 'status-new-step',
  STATUS_REJECTED_BY_SUPPORT = 'status-rejected-by-support-step',
  STATUS_REJECTED_BY_TSUPIS = 'status-rejected-by-tsupis-step',
  STATUS_UPDATE_DATA_IN_EXTERNAL_REGISTER = 'status-update-data-in-external-register-step',
  STATUS_REQUEST_IS_PROCESSED = 'status-request-is-processed-step',
  STATUS_SUSPENDED = 'status-suspended-step',
  STATUS_WAITING_CALL = 'status-waiting-call-step',
  MANUAL_INPUT = 'manual-input-step',
  PASSPORT_PHOTO = 'passport-photo-step',
  SELECT_METHOD = 'select-method-step',
  WRONG_NUMBER = 'wrong-number-step',
  ESIA_LOGIN = 'esia-login-step',
  EXTERNAL_REGISTRATION_REQUIRED = 'external-registration-required-step',
  LOCKED_BY_TSUPIS = 'locked-by-tsupis-step',
  REMOVED_FROM_TSUPIS = 'removed-from-tsupis-step',
}

export enum PassportUploadStatus {
  NOT_SUBMITTED = 'not_submitted',
  LOADING = 'loading',
  UPLOADED = 'uploaded',
  CANCELING = 'canceled',
}

/** A dialog that the state asks for in place of a step. */
export enum IdentificationErrorModalPreset {
  /**
   * Stands for no dialog; the step store starts with it.
   */
  NONE = 'NONE',
  ESIA_LOGIN_ERROR = 'ESIA_LOGIN_ERROR',
}
