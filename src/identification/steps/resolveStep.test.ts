/*
 * Pins down which step the resolver picks for a given state, which states make it throw, and which
 * changes of state call for a new step. Rows give partial states; stateOf lays them over a base of
 * level NONE with an unsubmitted form, and the small fragments above the tables are spread
 * together to build combined cases. Rows that meet two rules at once fix the resolver's order, so
 * moving a rule there can break them.
 */
import type { EsiaLoginStatus, IdentState } from '@/api'
import { expect, it } from 'vitest'
import { isIdentificationStateChanged } from '../page/isIdentificationStateChanged'
import { IdentificationStepName as Step } from './enums'
import { resolveIdentificationStep, type StepConditions } from './resolveStep'

type Fields = Partial<IdentState>

/**
 * The cast hides what is left out: fields that a row does not name are undefined here, not null.
 */
const stateOf = (fields: Fields) =>
  ({ identificationLevel: 'NONE', identificationStage: 'FORM_NOT_SUBMITTED', ...fields }) as IdentState
/**
 * Without a second argument loginError is null, which matters: ERROR with a text gives the dialog,
 * ERROR alone a rejection step.
 */
const esia = (status: EsiaLoginStatus, loginError: string | null = null) => ({ esiaLoginData: { status, loginError } })
const sent: Fields = { identificationStage: 'FORM_IS_SUBMITTED' }
/**
 * Spread order decides: { ...known, ...sent } keeps the level SIMPLE but takes the stage
 * FORM_IS_SUBMITTED, a pair that the resolver refuses.
 */
const known: Fields = { identificationLevel: 'SIMPLE', identificationStage: 'ALREADY_IDENTIFIED' }
/**
 * Gives the binding error step, unless etsupisApiType is IAPI or skipInfo passes over it.
 */
const unbound: Fields = { tsupisBindingRequestStatus: 'DONE', tsupis1CustomerError: 'TIMEOUT' }
/**
 * An uploaded photo alone does not lead to the photo step; the row that adds the INIT status does.
 */
const photo: Fields = { form: { passport: { src: '/1', fileName: '1', status: 'uploaded' } } }
const byUpload: Fields = { identHubConfig: { defaultMethod: 'UPLOAD', orderedMethods: [] } }

// The expected value is typed as a string because the resolver may also answer with a dialog
// preset, as in the ESIA_LOGIN_ERROR row.
it.each<[Fields, string, StepConditions?]>([
  // Of two rules that fit, the earlier one wins.
  [esia('ERROR', 'No'), Step.EXTERNAL_REGISTRATION_REQUIRED, { isHideSimpleIdent: true }],
  [{ identificationStage: 'PHONE_NOT_VERIFIED' }, Step.CHECK_NUMBER, { isHideSimpleIdent: true }],
  [{ ...esia('ERROR', 'No'), tsupis2ErrorCode: '90' }, 'ESIA_LOGIN_ERROR'],
  [{ ...esia('ERROR', 'No'), tsupis2ErrorCode: '90' }, Step.LOCKED_BY_TSUPIS, { isEsiaErrorAnswered: true }],
  [{ tsupis2ErrorCode: '93', phoneIdentificationRequired: 'YES' }, Step.REMOVED_FROM_TSUPIS],
  [{ tsupis2ErrorCode: '93', phoneIdentificationRequired: 'YES', ...unbound }, Step.CHECK_NUMBER, { skipInfo: true }],
  [{ ...unbound, esiaResultPending: true }, Step.BIND_USER_PHONE_ERROR],
  [{ tsupisBindingRequestStatus: 'PENDING', esiaResultPending: true }, Step.BIND_USER_PHONE],
  [{ tsupisBindingRequestStatus: 'PENDING', etsupisApiType: 'IAPI' }, Step.SELECT_METHOD],
  [{ ...unbound, etsupisApiType: 'IAPI' }, Step.SELECT_METHOD],
  [{ ...sent, esiaResultPending: true }, Step.STATUS_SUSPENDED],
  [{ identificationStage: 'EXISTING_IDENT_BINDING_PENDING' }, Step.STATUS_REQUEST_IS_PROCESSED],
  [{ identificationStage: 'PHONE_NOT_VERIFIED', confirmedPhoneAuth: true }, Step.STATUS_SUSPENDED],
  // An open form.
  [byUpload, Step.PASSPORT_PHOTO],
  [{ ...byUpload, simpleIdentDefaultType: 'ESIA' }, Step.SELECT_METHOD],
  [photo, Step.SELECT_METHOD],
  [{ ...photo, ...esia('INIT') }, Step.PASSPORT_PHOTO],
  [esia('ERROR'), Step.STATUS_REJECTED_BY_TSUPIS],
  [{ ...photo, ...esia('DATA_REQUESTED') }, Step.INN_INPUT],
  // A submitted one.
  [{ ...sent, identificationStatus: 'NEW' }, Step.STATUS_NEW],
  [{ ...sent, identificationStatus: 'DOCUMENTS_REQUESTED' }, Step.STATUS_DOCUMENTS_REQUESTED],
  [{ ...sent, identificationStatus: 'WAITING_CALL' }, Step.STATUS_WAITING_CALL],
  [{ ...sent, identificationStatus: 'APPROVED_BY_SUPPORT' }, Step.STATUS_SUSPENDED],
  [{ ...sent, identificationStatus: 'REJECTED_BY_SUPPORT' }, Step.STATUS_REJECTED_BY_SUPPORT],
  [
    { ...sent, identificationStatus: 'REJECTED_BY_SUPPORT', gambleStatus: 'DECLINED_BY_REGULATOR' },
    Step.STATUS_REJECTED_BY_TSUPIS,
  ],
  // An identified customer.
  [{ ...known, blocked: true, incorrectType: 'LOCKED', identificationStatus: 'COMPLETE' }, Step.LOCKED_BY_TSUPIS],
  [{ ...known, blocked: true, incorrectType: 'SUSPEND' }, Step.STATUS_UPDATE_DATA_IN_EXTERNAL_REGISTER],
  [{ ...known, identificationStatus: 'CANNOT_GAMBLE' }, Step.CHECK_NUMBER],
  [{ ...known, ...byUpload, identificationStatus: 'COMPLETE', isPassportExpired: true }, Step.PASSPORT_PHOTO],
  [{ ...known, identificationStatus: 'CAN_GAMBLE' }, Step.STATUS_APPROVED_BY_SUPPORT],
])('%j gives %s', (fields, step, conditions) => {
  expect(resolveIdentificationStep(stateOf(fields), conditions)).toBe(step)
})

// WAITING in the last row is no corrupt state: the step store catches that error and asks again.
it.each<[Fields, string]>([
  [{ identificationLevel: null }, 'Unexpected identification level'],
  [{ identificationStage: 'ALREADY_IDENTIFIED' }, 'Unexpected stage for level none'],
  [{ ...sent, identificationStatus: 'COMPLETE' }, 'Unknown status for submitted form'],
  [{ ...known, ...sent }, 'Unexpected stage for existed level'],
  [{ ...known, blocked: true }, 'Unexpected customer incorrectType'],
  [{ ...known, identificationStatus: 'NEW' }, 'Unknown status for already identified customer'],
  [esia('WAITING'), 'Esia waiting status'],
])('%j names no step: %s', (fields, message) => {
  // Given a string, toThrow looks for it within the message, so the error's class is not checked.
  expect(() => resolveIdentificationStep(stateOf(fields))).toThrow(`Identification: ${message}`)
})

it.each<[Fields, Fields, boolean]>([
  [{ tsupis2ErrorCode: '92' }, { tsupis2ErrorCode: null }, false],
  [{ tsupis2ErrorCode: '92' }, { tsupis2ErrorCode: '82' }, false],
  [{ tsupis2ErrorCode: '92' }, { tsupis2ErrorCode: '90' }, true],
  [{}, photo, false],
  [esia('ERROR', 'One'), esia('ERROR', 'Other'), true],
])('from %j to %j asks for a new step: %s', (before, now, isChanged) => {
  // The function takes the new state first, the reverse of the columns. Code 92 giving way to 82
  // asks for no new step, while 92 giving way to 90 does.
  expect(isIdentificationStateChanged(stateOf(now), stateOf(before))).toBe(isChanged)
})
