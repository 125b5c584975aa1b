/** The customer's standing with the payment centre, as the rest of the application sees it. */
export enum IdentificationPhase {
  /** Identification may be started or continued. */
  Allowed = 'Allowed',
  /** The customer may gamble. */
  Complete = 'Complete',
  /** An application is submitted, or an identification exists and waits for the server. */
  InProgress = 'InProgress',
  UnregisteredWalletId = 'UnregisteredWalletId',
  Blocked = 'Blocked',
  RemovedAccount = 'RemovedAccount',
  PassportExpired = 'PassportExpired',
}

/** Which dialog tells the customer why they cannot go on. */
export enum IdentificationStatusModalPreset {
  NONE = 'NONE',
  IDENTIFICATION_IN_PROGRESS = 'IDENTIFICATION_IN_PROGRESS',
  UNREGISTERED_WALLET_ID = 'UNREGISTERED_WALLET_ID',
  IDENTIFICATION_NEEDED = 'IDENTIFICATION_NEEDED',
  CUSTOMER_BLOCKED = 'CUSTOMER_BLOCKED',
  REMOVED_ACCOUNT = 'REMOVED_ACCOUNT',
  PASSPORT_EXPIRED = 'PASSPORT_EXPIRED',
}

/** Result codes of the payment centre (TSUPIS). No `enum`, so that they compare with the server's plain strings. */
export const TsupisErrorCode = {
  AUTHORIZED: '0',
  QIWI_ACCESS_DISABLED: '81',
  NOT_AUTHORIZED: '82',
  INCORRECT_SMS_CODE: '83',
  OUTDATED_SMS_CODE: '84',
  INCORRECT_PHONE_NUMBER: '85',
  TOO_MANY_INCORRECT_ATTEMPTS: '86',
  TRY_ATTEMPT_LATER: '87',
  CAN_NOT_GAMBLE: '88',
  NEED_REPEAT_AUTH: '89',
  CLIENT_BLOCKED: '90',
  WRONG_ID: '91',
  UNREGISTERED_WALLET_ID: '92',
  CLIENT_REMOVED: '93',
  INCORRECT_IDENTIFY_DATA: '95',
  DID_NOT_PASS_VERIFICATION: '96',
  TOO_MANY_PURSES: '97',
  DOCUMENT_EXPIRED: '102',
  INVALID_CITIZENSHIP: '106',
  CANNOT_FIND_INN: '107',
  BUSY_EXTERNAL_RESOURCE: '108',
  ERROR: '300',
} as const

/** The two forms of the status panel: a hint on the profile page, or the whole status page. */
export enum IdentificationNotificationType {
  SIMPLE = 'simple',
  FULL = 'full',
}

export enum IdentificationNotificationStatus {
  NONE = 'NONE',
  CLIENT_BLOCKED = 'CLIENT_BLOCKED',
  IDENTIFICATION_REQUIRED = 'IDENTIFICATION_REQUIRED',
  FORM_IS_SUBMITTED = 'FORM_IS_SUBMITTED',
  RESUBMIT_DOCUMENTS_REQUIRED = 'RESUBMIT_DOCUMENTS_REQUIRED',
  CALL_REQUIRED = 'CALL_REQUIRED',
  ON_REVIEW = 'ON_REVIEW',
  REJECTED = 'REJECTED',
  APPROVED = 'APPROVED',
  IDENTIFICATION_IS_NOT_COMPLETE = 'IDENTIFICATION_IS_NOT_COMPLETE',
  IDENTIFICATION_IS_COMPLETE = 'IDENTIFICATION_IS_COMPLETE',
  REMOVED_ACCOUNT = 'REMOVED_ACCOUNT',
  UNKNOWN = 'UNKNOWN',
}

export enum IdentificationLoadPageParameter {
  /** The identification page does not stop at the information about a removed account. */
  SkipInfo = 'skipInfo',
}

/** What `form.passport.status` says once the server holds a photo. */
export enum PassportStatus {
  UPLOADED = 'uploaded',
}
