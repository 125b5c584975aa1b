/*
 * Works out the top bar's step from the recovery state alone. The order of the tests matters: an
 * unconfirmed phone comes before anything known about an email.
 */
import type { RestorePasswordState } from './restorePasswordState'

export enum RestorePasswordTopBarStep {
  UNKNOWN = 'UNKNOWN',
  SELECT_TYPE = 'SELECT_TYPE',
  CONFIRM_PHONE = 'CONFIRM_PHONE',
  EMAIL_INFO = 'EMAIL_INFO',
  INVALID_LINK = 'INVALID_LINK',
  ENTER_NEW_PASSWORD = 'ENTER_NEW_PASSWORD',
}

export type Progress = Pick<
  RestorePasswordState,
  'currentEmail' | 'currentPhone' | 'willVerifiedEmail' | 'verifiedEmail' | 'verifiedPhone'
>

export function getTopBarStep(progress: Progress): RestorePasswordTopBarStep {
  const { currentEmail, currentPhone, willVerifiedEmail, verifiedEmail, verifiedPhone } = progress
  // An empty string or false counts as nothing here, so a refusal without an email still gives
  // SELECT_TYPE.
  if (![currentEmail, currentPhone, willVerifiedEmail, verifiedEmail, verifiedPhone].some(Boolean)) {
    return RestorePasswordTopBarStep.SELECT_TYPE
  }
  if (currentPhone && !verifiedPhone) return RestorePasswordTopBarStep.CONFIRM_PHONE
  if (!currentPhone && verifiedPhone) return RestorePasswordTopBarStep.ENTER_NEW_PASSWORD
  if (willVerifiedEmail) {
    if (verifiedEmail) return RestorePasswordTopBarStep.ENTER_NEW_PASSWORD
    // Only false means refused; null means not checked yet.
    return verifiedEmail === false ? RestorePasswordTopBarStep.INVALID_LINK : RestorePasswordTopBarStep.EMAIL_INFO
  }
  // Reached with both phones set and no email, this gives UNKNOWN.
  return currentEmail === null ? RestorePasswordTopBarStep.UNKNOWN : RestorePasswordTopBarStep.EMAIL_INFO
}
