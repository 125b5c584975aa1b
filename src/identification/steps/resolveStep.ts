/*
 * Picks the one step to show for a customer's identification state. resolveIdentificationStep runs
 * an ordered list of checks that apply whatever the level, then hands the state to
 * stepWithoutLevel or stepWithLevel. An open form, or an expired passport of an identified
 * customer, ends at the default method unless an earlier rule names a step. The functions here
 * keep nothing between calls, so the order of the rules is the whole logic: moving one changes the
 * answer for states that fit several.
 */
import type { IdentificationMethod, IdentState } from '@/api'
import { PassportStatus, TsupisErrorCode } from '../state/enums'
import { isBlocked, isHeldBack } from '../state/phase'
import { IdentificationErrorModalPreset, IdentificationStepName as Step } from './enums'
import {
  EsiaWaitingStatusError,
  UnexpectedIdentificationLevelError,
  UnexpectedIncorrectTypeError,
  UnexpectedStageForLevelError,
  UnexpectedStageForLevelNoneError,
  UnknownIdentifiedStatusError,
  UnknownSubmittedStatusError,
} from './errors'

export interface StepConditions {
  /** Of the customer's record: they can only identify with the payment centre itself. */
  isHideSimpleIdent?: boolean
  /** The page does not stop at the information about a removed account. */
  skipInfo?: boolean
  /** The customer has seen the error of the state-services login. */
  isEsiaErrorAnswered?: boolean
}

/**
 * Null, undefined and any method without a case of its own lead to the choice of method, so this
 * never throws.
 */
export function getStepForIdentificationMethod(method: IdentificationMethod | null | undefined): Step {
  if (method === 'MANUAL') return Step.MANUAL_INPUT
  if (method === 'UPLOAD') return Step.PASSPORT_PHOTO
  return method === 'ESIA' ? Step.ESIA_LOGIN : Step.SELECT_METHOD
}

export function getDefaultIdentificationStep({ simpleIdentDefaultType, identHubConfig }: IdentState): Step {
  // The first value that is not null or undefined is final. With a simpleIdentDefaultType of ESIA
  // and a defaultMethod of UPLOAD the answer is SELECT_METHOD: the configuration is not asked a
  // second time.
  const method = simpleIdentDefaultType ?? identHubConfig?.defaultMethod
  // Nobody is sent to another company's login without having chosen it.
  return getStepForIdentificationMethod(method === 'ESIA' ? null : method)
}

/**
 * Without a level this is true even when confirmedPhoneAuth is set. The CANNOT_GAMBLE rule has a
 * twin in stepWithLevel, which sends the same customers to CHECK_NUMBER, so the two should change
 * together.
 */
export function needsPhoneCheck(state: IdentState): boolean {
  if (state.identificationLevel === 'NONE' || state.phoneIdentificationRequired === 'YES') return true
  return state.identificationStatus === 'CANNOT_GAMBLE' && !state.confirmedPhoneAuth
}

/** The first rule that fits wins. Throws for a state that fits none, and while the state services have not answered. */
export function resolveIdentificationStep(
  state: IdentState,
  { isHideSimpleIdent, skipInfo, isEsiaErrorAnswered }: StepConditions = {},
): Step | IdentificationErrorModalPreset.ESIA_LOGIN_ERROR {
  const { identificationLevel: level, esiaLoginData: esia, tsupisBindingRequestStatus: binding } = state

  // An unverified phone is left out, so that this customer still gets to the phone rules below
  // before being sent elsewhere.
  if (level === 'NONE' && state.identificationStage !== 'PHONE_NOT_VERIFIED' && isHideSimpleIdent) {
    return Step.EXTERNAL_REGISTRATION_REQUIRED
  }
  // Once answered, the same state falls through to the later rules. With level NONE and an open
  // form it then ends in stepOfOpenForm as STATUS_REJECTED_BY_TSUPIS.
  if (esia?.status === 'ERROR' && esia.loginError && !isEsiaErrorAnswered) {
    return IdentificationErrorModalPreset.ESIA_LOGIN_ERROR
  }
  if (isBlocked(state)) return Step.LOCKED_BY_TSUPIS
  if (state.tsupis2ErrorCode === TsupisErrorCode.CLIENT_REMOVED && !skipInfo) return Step.REMOVED_FROM_TSUPIS
  // Stands before the split by level, so customers who are already identified are asked for the
  // number too.
  if (state.phoneIdentificationRequired === 'YES') return Step.CHECK_NUMBER
  // The interface IAPI needs no binding, and has no way to repeat one that has failed.
  if (state.etsupisApiType !== 'IAPI') {
    // DONE says only that the request has ended. With a tsupis1CustomerError it is a failure;
    // without one neither line fits and the level decides.
    if (binding === 'DONE' && state.tsupis1CustomerError != null) return Step.BIND_USER_PHONE_ERROR
    if (binding === 'NOT_CALLED' || binding === 'PENDING') return Step.BIND_USER_PHONE
  }
  if (level === 'NONE') return stepWithoutLevel(state)
  if (level === 'SIMPLE' || level === 'FULL') return stepWithLevel(state)
  throw new UnexpectedIdentificationLevelError()
}

function stepWithoutLevel(state: IdentState): Step {
  // Wins over the stage, so while the result is pending even an unknown stage gives the suspended
  // screen and no error.
  if (state.esiaResultPending) return Step.STATUS_SUSPENDED
  switch (state.identificationStage) {
    case 'EXISTING_IDENT_BINDING_PENDING':
      return Step.STATUS_REQUEST_IS_PROCESSED
    case 'PHONE_NOT_VERIFIED':
      // The phone may be confirmed while the stage still says otherwise. Asking for the number
      // again would not help, so the customer waits.
      return state.confirmedPhoneAuth ? Step.STATUS_SUSPENDED : Step.CHECK_NUMBER
    case 'FORM_NOT_INITIALIZED':
    case 'FORM_NOT_SUBMITTED':
      return stepOfOpenForm(state)
    case 'FORM_IS_SUBMITTED':
      return stepOfSubmittedForm(state)
    default:
      throw new UnexpectedStageForLevelNoneError()
  }
}

function stepOfOpenForm(state: IdentState): Step {
  const esia = state.esiaLoginData
  // Without login data the manual entry and the passport below are not looked at.
  if (!esia) return getDefaultIdentificationStep(state)
  if (esia.status === 'ERROR') return Step.STATUS_REJECTED_BY_TSUPIS
  if (esia.status === 'DATA_REQUESTED') return Step.INN_INPUT
  if (esia.status === 'WAITING') throw new EsiaWaitingStatusError()
  // From here on, work already begun is resumed. Manual data comes before an uploaded passport
  // when both are present.
  if (state.manualCustomerData?.status === 'UPDATED') return Step.MANUAL_INPUT
  if (state.form?.passport?.status === PassportStatus.UPLOADED) return Step.PASSPORT_PHOTO
  return getDefaultIdentificationStep(state)
}

function stepOfSubmittedForm({ identificationStatus, gambleStatus }: IdentState): Step {
  switch (identificationStatus) {
    case 'NEW':
      return Step.STATUS_NEW
    case 'DOCUMENTS_REQUESTED':
      return Step.STATUS_DOCUMENTS_REQUESTED
    case 'WAITING_CALL':
      return Step.STATUS_WAITING_CALL
    case 'APPROVED_BY_TSUPIS':
    case 'APPROVED_BY_SUPPORT':
    case 'SUSPENDED':
      return Step.STATUS_SUSPENDED
    case 'REJECTED_BY_SUPPORT':
      // A refusal by support counts as one by TSUPIS when gambleStatus names the regulator.
      return gambleStatus === 'DECLINED_BY_REGULATOR' ? Step.STATUS_REJECTED_BY_TSUPIS : Step.STATUS_REJECTED_BY_SUPPORT
    case 'REJECTED_BY_TSUPIS':
      return Step.STATUS_REJECTED_BY_TSUPIS
    default:
      throw new UnknownSubmittedStatusError()
  }
}

/**
 * Expects level SIMPLE or FULL, which the caller has checked, and accepts no stage but
 * ALREADY_IDENTIFIED.
 */
function stepWithLevel(state: IdentState): Step {
  const { identificationStatus: status, incorrectType } = state
  if (state.identificationStage !== 'ALREADY_IDENTIFIED') throw new UnexpectedStageForLevelError()
  // For a blocked record incorrectType alone decides; the identification status is not read.
  if (state.blocked) {
    if (incorrectType === 'NEW') return Step.STATUS_NEW
    if (incorrectType === 'SUSPEND') return Step.STATUS_UPDATE_DATA_IN_EXTERNAL_REGISTER
    throw new UnexpectedIncorrectTypeError()
  }
  // Checked before the rules below, because the last line would otherwise report an unknown status
  // as approved.
  if (status !== 'CANNOT_GAMBLE' && status !== 'CAN_GAMBLE' && status !== 'COMPLETE') {
    throw new UnknownIdentifiedStatusError()
  }
  // With a confirmed phone CANNOT_GAMBLE goes on like the other two statuses, and may still end as
  // approved.
  if (status === 'CANNOT_GAMBLE' && !state.confirmedPhoneAuth) return Step.CHECK_NUMBER
  if (state.isPassportExpired) return getDefaultIdentificationStep(state)
  return isHeldBack(state) ? Step.STATUS_SUSPENDED : Step.STATUS_APPROVED_BY_SUPPORT
}
