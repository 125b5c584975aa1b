import { IdentificationLevel, IdentificationStage, IdentificationStatus, type IdentState } from '@/api'
import { IdentificationNotificationStatus as Notice, IdentificationPhase, TsupisErrorCode } from '../state/enums'
import { getIdentificationPhase, isBlocked, isHeldBack, isUnderReview } from '../state/phase'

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

/** Which notice the state calls for; UNKNOWN for a combination that the server should not send. */
export function getStatusNotificationForIdentificationLevel(state: IdentState | null): Notice {
  if (!state) return Notice.NONE
  if (isBlocked(state)) return Notice.CLIENT_BLOCKED
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_REMOVED) return Notice.REMOVED_ACCOUNT

  const level = state.identificationLevel ?? IdentificationLevel.NONE
  const stage = state.identificationStage ?? IdentificationStage.PHONE_NOT_VERIFIED
  const status = state.identificationStatus
  if (stage === IdentificationStage.FORM_IS_SUBMITTED && !state.esiaResultPending) {
    return ofSubmittedForm[status ?? IdentificationStatus.SUSPENDED] ?? Notice.UNKNOWN
  }
  if (level === IdentificationLevel.NONE) {
    if (stage === IdentificationStage.ALREADY_IDENTIFIED) return Notice.UNKNOWN
    return isUnderReview(state) ? Notice.ON_REVIEW : Notice.IDENTIFICATION_REQUIRED
  }
  if (getIdentificationPhase(state) === IdentificationPhase.PassportExpired) return Notice.IDENTIFICATION_REQUIRED
  if (isHeldBack(state)) return isUnderReview(state) ? Notice.ON_REVIEW : Notice.IDENTIFICATION_IS_NOT_COMPLETE
  const isComplete = status === IdentificationStatus.CAN_GAMBLE || status === IdentificationStatus.COMPLETE
  return isComplete ? Notice.IDENTIFICATION_IS_COMPLETE : Notice.UNKNOWN
}
