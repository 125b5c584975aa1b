export enum PhoneValidationResultStatus {
  /** The phone is confirmed. */
  OK = 'OK',
  CHECK_AGREEMENTS_ERROR = 'CHECK_AGREEMENTS_ERROR',
  CHECK_NUMBER_IN_PROGRESS_ERROR = 'CHECK_NUMBER_IN_PROGRESS_ERROR',
  /** A technical or unknown error, for which a dialog has been asked. */
  CHECK_NUMBER_ERROR = 'CHECK_NUMBER_ERROR',
  WRONG_CODE_ERROR = 'WRONG_CODE_ERROR',
  WRONG_NUMBER_ERROR = 'WRONG_NUMBER_ERROR',
  /** This code can no longer be checked. */
  TOO_MANY_CODE_ATTEMPTS = 'TOO_MANY_CODE_ATTEMPTS',
  SMS_LIMIT_EXCEEDED = 'SMS_LIMIT_EXCEEDED',
  EXTERNAL_REGISTRATION_REQUIRED_ERROR = 'EXTERNAL_REGISTRATION_REQUIRED_ERROR',
}

export enum RegulatorErrorModalPreset {
  NONE = 'NONE',
  TSUPIS_TECH_ERROR = 'TSUPIS_TECH_ERROR',
  TSUPIS_DOCUMENT_EXPIRED = 'TSUPIS_DOCUMENT_EXPIRED',
  TSUPIS_UNKNOWN_ERROR = 'TSUPIS_UNKNOWN_ERROR',
  WRONG_API_USAGE = 'WRONG_API_USAGE',
}

export enum PhoneValidationStorageKey {
  /** When the resend countdown ends. */
  Timeout = 'identificationPhoneValidationTimeOut',
  /** How the last code was sent. */
  LastFormType = 'identificationPhoneValidationFormType',
}
