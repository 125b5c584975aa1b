import { IdentificationLevel, IdentificationStage, IdentificationStatus, type IdentState } from '@/api'
import { IdentificationNotificationStatus as Notice, TsupisErrorCode } from '../state/enums'

const ofSubmittedForm: Partial<Record<IdentificationStatus, Notice>> = {
  NEW: Notice.FORM_IS_SUBMITTED,
  DOCUMENTS_REQUESTED: Notice.RESUBMIT_DOCUMENTS_REQUIRED,
  WAITING_CALL: Notice.CALL_REQUIRED,
  SUSPENDED: Notice.ON_REVIEW,
  REJECTED_BY_TSUPIS: Notice.REJECTED,
  REJECTED_BY_SUPPORT: Notice.REJECTED,
  APPROVED_BY_TSUPIS: Notice.APPROVED,
  APPROVED_BY_SUPPORT: Notice.APPROVED,
}

const ofIdentifiedCustomer: Partial<Record<IdentificationStatus, Notice>> = {
  CANNOT_GAMBLE: Notice.IDENTIFICATION_IS_NOT_COMPLETE,
  CAN_GAMBLE: Notice.IDENTIFICATION_IS_COMPLETE,
  COMPLETE: Notice.IDENTIFICATION_IS_COMPLETE,
}

/** Which notice the state calls for; UNKNOWN for a combination that the server should not send. */
export function getStatusNotificationForIdentificationLevel(state: IdentState | null): Notice {
  if (!state) return Notice.NONE
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_BLOCKED) return Notice.CLIENT_BLOCKED
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_REMOVED) return Notice.REMOVED_ACCOUNT

  const level = state.identificationLevel ?? IdentificationLevel.NONE
  const stage = state.identificationStage ?? IdentificationStage.PHONE_NOT_VERIFIED
  const status = state.identificationStatus
  if (stage === IdentificationStage.FORM_IS_SUBMITTED) {
    return ofSubmittedForm[status ?? IdentificationStatus.SUSPENDED] ?? Notice.UNKNOWN
  }
  if (level !== IdentificationLevel.NONE) return (status && ofIdentifiedCustomer[status]) ?? Notice.UNKNOWN

  const isBeforeSubmitting =
    stage === IdentificationStage.PHONE_NOT_VERIFIED ||
    stage === IdentificationStage.FORM_NOT_INITIALIZED ||
    stage === IdentificationStage.FORM_NOT_SUBMITTED
  return isBeforeSubmitting ? Notice.IDENTIFICATION_REQUIRED : Notice.UNKNOWN
}
