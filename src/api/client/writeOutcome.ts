import {
  ApiError,
  ApiIpBlockedError,
  GqlApiAccessDeniedError,
  GqlApiBatchSizeError,
  GqlApiCaptchaRequiredError,
  GqlApiG2svRequiredError,
  GqlApiHashingDisabledError,
  GqlApiServiceError,
  GqlApiServiceSuspendedError,
  GqlApiUnknownHashError,
} from './errors'

/** What became of a write that has failed. */
export enum WriteOutcome {
  /** The server holds an earlier attempt as done. */
  CARRIED_OUT = 'CARRIED_OUT',
  NOT_CARRIED_OUT = 'NOT_CARRIED_OUT',
  /** Nobody knows. It must be called neither done nor failed. */
  UNKNOWN = 'UNKNOWN',
}

const errorsAtTheDoor = [
  ApiIpBlockedError,
  GqlApiAccessDeniedError,
  GqlApiBatchSizeError,
  GqlApiCaptchaRequiredError,
  GqlApiG2svRequiredError,
  GqlApiHashingDisabledError,
  GqlApiServiceSuspendedError,
  GqlApiUnknownHashError,
]
const codesAtTheDoor = new Set([
  'InvalidSyntax',
  'OperationNotSupported',
  'ValidationError',
  'PIN_CODE_IS_BANNED',
  'PIN_CODE_VERIFICATION_NEEDED',
])
/** The operation itself has refused: it had looked for an earlier attempt before. A busy gateway has not. */
const refusedByOperation = 'DataFetchingException'
/** Something broke inside the server, perhaps after the money had moved. */
const codesOfBreakdowns = new Set(['ExecutionAborted', 'TECH', 'UNEXPECTED_ERROR', refusedByOperation])
/** The identifier belongs to a write with other content, and the server keeps only those that were carried out. */
const usedIdentifierCode = 'REQUEST_ALREADY_PROCESSED'

/**
 * The one rule that tells whether a failed write was carried out.
 *
 * A request that is turned away at the door was not carried out, but that says nothing about an earlier one with the
 * same identifier. The client's own repeats are counted in the error; `isRepeat` tells of those that the caller made.
 */
export function getWriteOutcome(failure: unknown, { isRepeat = false } = {}): WriteOutcome {
  const { CARRIED_OUT, NOT_CARRIED_OUT, UNKNOWN } = WriteOutcome
  if (!(failure instanceof ApiError)) return UNKNOWN
  const code = failure.code.toString()
  if (code === usedIdentifierCode) return CARRIED_OUT

  const mayHaveArrivedEarlier = isRepeat || failure.timesSent > 1
  const isAtTheDoor = codesAtTheDoor.has(code) || errorsAtTheDoor.some((kind) => failure instanceof kind)
  if (isAtTheDoor || failure.timesSent === 0) return mayHaveArrivedEarlier ? UNKNOWN : NOT_CARRIED_OUT

  if (!(failure instanceof GqlApiServiceError) || codesOfBreakdowns.has(code)) return UNKNOWN
  const isFinal = !mayHaveArrivedEarlier || failure.extensions.classification === refusedByOperation
  return isFinal ? NOT_CARRIED_OUT : UNKNOWN
}

/** The operation has looked at the request itself and said no. One that was turned away before is worth another try. */
export const isRefusal = (failure: unknown): boolean =>
  getWriteOutcome(failure, { isRepeat: true }) === WriteOutcome.NOT_CARRIED_OUT
