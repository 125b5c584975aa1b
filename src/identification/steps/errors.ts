/*
 * Gives each way in which no step can be named, or a phone check not understood, its own exported
 * error class. Unexported classes group them by cause, and all share one base that sets the API
 * code and the message prefix. The step store singles out EsiaWaitingStatusError with instanceof
 * and asks for the state again later; it throws the others on.
 */
import { ApiErrorCode } from '@/api/client'
import { AppUnexpectedError } from '@/core/errors'

/**
 * The prefix is added here once, so subclasses pass the bare reason: "Esia waiting status" becomes
 * "Identification: Esia waiting status".
 */
class IdentificationError extends AppUnexpectedError {
  constructor(message: string) {
    super({ code: ApiErrorCode.API_UNEXPECTED_ERROR, message: `Identification: ${message}` })
  }
}

/** A field of the state holds a value that is not known. */
class IdentificationDataCorruptError extends IdentificationError {}

export class UnexpectedIncorrectTypeError extends IdentificationDataCorruptError {
  /**
   * A class field is set only after super() returns, so the base constructors do not see this name
   * yet.
   */
  override name = 'UnexpectedIncorrectTypeError'

  constructor() {
    super('Unexpected customer incorrectType')
  }
}

export class UnexpectedIdentificationLevelError extends IdentificationDataCorruptError {
  override name = 'UnexpectedIdentificationLevelError'

  constructor() {
    super('Unexpected identification level')
  }
}

/** The fields of the state do not go together. */
class IdentificationStateCombinationError extends IdentificationError {}

export class UnknownIdentifiedStatusError extends IdentificationStateCombinationError {
  override name = 'UnknownIdentifiedStatusError'

  constructor() {
    super('Unknown status for already identified customer')
  }
}

export class UnknownSubmittedStatusError extends IdentificationStateCombinationError {
  override name = 'UnknownSubmittedStatusError'

  constructor() {
    super('Unknown status for submitted form')
  }
}

export class UnexpectedStageForLevelNoneError extends IdentificationStateCombinationError {
  override name = 'UnexpectedStageForLevelNoneError'

  constructor() {
    super('Unexpected stage for level none')
  }
}

export class UnexpectedStageForLevelError extends IdentificationStateCombinationError {
  override name = 'UnexpectedStageForLevelError'

  constructor() {
    super('Unexpected stage for existed level')
  }
}

/** The state is sound, but names no step yet. */
class IdentificationFlowError extends IdentificationError {}

/**
 * The one error here that the step store treats as temporary: it keeps the shown step and reloads
 * the state after 5000 ms.
 */
export class EsiaWaitingStatusError extends IdentificationFlowError {
  override name = 'EsiaWaitingStatusError'

  constructor() {
    super('Esia waiting status')
  }
}

/** The payment centre has answered the phone check in an unknown way. */
class TsupisAuthError extends IdentificationError {}

export class UnexpectedTsupisAuthMethodError extends TsupisAuthError {
  override name = 'UnexpectedTsupisAuthMethodError'

  /**
   * A null is written out in the message as "null", so a missing method can be told from an
   * unknown one.
   */
  constructor(validatedBy: string | null) {
    super(`unexpected TsupisAuthMethod: ${validatedBy}`)
  }
}
