/** The server's refusals of a registration, and of every check of a code that it has sent. */
export enum RegistrationErrorCode {
  DUPLICATE_PHONE_NUMBER = 'DUPLICATE_PHONE_NUMBER',
  REG = 'REG',
  TECH = 'TECH',
  UNDER_MIN_BIRTH_YEAR = 'UNDER_MIN_BIRTH_YEAR',
  UNKNOWN = 'UNKNOWN',
  DUPLICATE_EMAIL = 'DUPLICATE_EMAIL',
  TOO_MANY_ATTEMPTS = 'TOO_MANY_ATTEMPTS',
}
