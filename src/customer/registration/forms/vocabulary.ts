/** What the registration page shows. */
export enum RegistrationStage {
  Main = 'Main',
  PhoneCheck = 'PhoneCheck',
  PhoneCheckByCall = 'PhoneCheckByCall',
  Success = 'Success',
  ChangePassword = 'ChangePassword',
  ChangePasswordSuccess = 'ChangePasswordSuccess',
  ChangePhone = 'ChangePhone',
}

/** The `formStep` of a server form: the customer's data, or the code from an SMS or a call. */
export enum RegistrationFormStep {
  Initial = 'INITIAL',
  Sms = 'SMS',
  CallPasswordCode = 'CALL_PASSWORD_CODE',
}

export enum RegistrationResultState {
  ANONYM = 'ANONYM',
  AUTHORIZED = 'AUTHORIZED',
  FORM_READY = 'FORM_READY',
  ERROR_SERVER = 'ERROR_SERVER',
  FORM_ERROR = 'FORM_ERROR',
  ERROR_FORM_VALIDATION = 'ERROR_FORM_VALIDATION',
  // Only a full registration ends in these two.
  IDENTIFIED = 'IDENTIFIED',
  UNIDENTIFIED = 'UNIDENTIFIED',
}

/** Ids of form fields; with a slash, the path under which an error of the phone field is shown. */
export enum RegistrationFieldPath {
  CAPTCHA_TOKEN = 'CAPTCHA_ANSWER',
  CAPTCHA_TYPE = 'CAPTCHA_TYPE',
  PHONE_INPUT_PREFIX = 'PHONE_INPUT/prefix',
  PHONE_INPUT_SUFFIX = 'PHONE_INPUT/suffix',
  PHONE_INPUT_COUNTRY = 'PHONE_INPUT/countryCode',
}

export enum RegistrationFieldName {
  PHONE = 'phone',
  EMAIL = 'email',
  PASSWORD = 'password',
  BONUS_CODE = 'bonusCode',
  SMS_CODE = 'code',
  STEP = 'step',
  MODAL = 'modal',
  STEP_MODIFIER = 'resendSmsStepModifier',
  PREFIX = 'prefix',
}

/** The consents that only registration draws: the bookmaker's terms alone, or with those of the payment centre. */
export enum RegistrationFormWidget {
  TermsAcceptionCheckbox = 'TermsAcceptionCheckbox',
  Tsupis1TermsAcceptCheckbox = 'Tsupis1TermsAcceptCheckbox',
}
