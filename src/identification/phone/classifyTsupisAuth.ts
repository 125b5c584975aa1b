/*
 * Reduces the answers and errors of the phone authorization to one kind each, so that callers can
 * switch on kinds instead of server codes. Errors are looked up by their code in a map, and
 * answers are told apart by what validated them. An error is not always a failure: some codes lead
 * to the same kinds as a good answer.
 */
import { PhoneVerificationErrorCode, TsupisResultCode as Code } from '@/api'
import { ApiError } from '@/api/client'
import { UnexpectedTsupisAuthMethodError } from '../steps/errors'

export enum TsupisAuthKind {
  /**
   * An error whose code the map does not list.
   */
  UNEXPECTED = 'UNEXPECTED',
  /**
   * Comes from an error code, IDENTIFICATION_REQUIRED, although the bapi variant treats it as a
   * success.
   */
  NUMBER_CONFIRMED = 'NUMBER_CONFIRMED',
  /** The number is accepted, and a code is on its way. */
  VALIDATED_BY_PHONE = 'VALIDATED_BY_PHONE',
  /** The code is accepted. */
  VALIDATED_BY_SMS = 'VALIDATED_BY_SMS',
  /**
   * Covers an incorrect code, an expired one and too many attempts alike.
   */
  WRONG_SMS_CODE = 'WRONG_SMS_CODE',
  WRONG_NUMBER = 'WRONG_NUMBER',
  TSUPIS_DISABLED = 'TSUPIS_DISABLED',
  TECH_ERROR = 'TECH_ERROR',
  EXTERNAL_REGISTRATION_REQUIRED = 'EXTERNAL_REGISTRATION_REQUIRED',
  TSUPIS_DOCUMENT_EXPIRED = 'TSUPIS_DOCUMENT_EXPIRED',
  TSUPIS_UNKNOWN_ERROR = 'TSUPIS_UNKNOWN_ERROR',
  WRONG_API_USAGE = 'WRONG_API_USAGE',
}

/**
 * Keyed by text, since codes of two enums and the bare 'TECH' share the map; the code of an
 * ApiError is turned into a string to match.
 */
const kindsOfCodes = new Map<string, TsupisAuthKind>([
  [PhoneVerificationErrorCode.PREVIOUS_REQUEST_HAS_NOT_EXPIRED, TsupisAuthKind.VALIDATED_BY_PHONE],
  [Code.WRONG_API_USAGE, TsupisAuthKind.WRONG_API_USAGE],
  [Code.IDENTIFICATION_REQUIRED, TsupisAuthKind.NUMBER_CONFIRMED],
  [Code.SMS_CODE_INCORRECT, TsupisAuthKind.WRONG_SMS_CODE],
  [Code.SMS_CODE_EXPIRED, TsupisAuthKind.WRONG_SMS_CODE],
  [Code.MAX_ATTEMPTS_REACHED, TsupisAuthKind.WRONG_SMS_CODE],
  [Code.CUSTOMER_PHONE_CHANGE_FORBIDDEN, TsupisAuthKind.WRONG_NUMBER],
  [Code.CUSTOMER_REGPHONE_EXISTS, TsupisAuthKind.WRONG_NUMBER],
  [Code.PHONE_NUMBER_BLOCKED, TsupisAuthKind.WRONG_NUMBER],
  [Code.PHONE_NUMBER_INCORRECT, TsupisAuthKind.WRONG_NUMBER],
  [Code.ACCESS_TO_DEVICE_DISABLED, TsupisAuthKind.TSUPIS_DISABLED],
  [Code.TECH_ERROR, TsupisAuthKind.TECH_ERROR],
  ['TECH', TsupisAuthKind.TECH_ERROR],
  [Code.CUSTOMER_CABIN_REGISTRATION_REQUIRED, TsupisAuthKind.EXTERNAL_REGISTRATION_REQUIRED],
  [Code.DOCUMENT_EXPIRED, TsupisAuthKind.TSUPIS_DOCUMENT_EXPIRED],
  [Code.UNKNOWN_ERROR, TsupisAuthKind.TSUPIS_UNKNOWN_ERROR],
])

export function classifyTsupisAuth(outcome: { validatedBy: string | null } | ApiError): TsupisAuthKind {
  if (outcome instanceof ApiError) return kindsOfCodes.get(outcome.code.toString()) ?? TsupisAuthKind.UNEXPECTED
  if (outcome.validatedBy === 'phone') return TsupisAuthKind.VALIDATED_BY_PHONE
  if (outcome.validatedBy === 'sms') return TsupisAuthKind.VALIDATED_BY_SMS
  // Another method, null included, has no kind of its own, and the throw rejects authorize in the
  // bapi variant.
  throw new UnexpectedTsupisAuthMethodError(outcome.validatedBy)
}
