import { ApiErrorCode } from '@/api/client'
import { AppUnexpectedError, type AppErrorOptions } from '@/core/errors'

class IdentificationError extends AppUnexpectedError {
  constructor(options: AppErrorOptions, defaultMessage: string) {
    super({
      ...options,
      code: ApiErrorCode.API_UNEXPECTED_ERROR,
      message: `Identification: ${options.message ?? defaultMessage}`,
    })
  }
}

/** A field of the state holds a value that is not known. */
class IdentificationDataCorruptError extends IdentificationError {
  override name = 'IdentificationDataCorruptError'

  constructor(options: AppErrorOptions = {}) {
    super(options, 'Unknown data corrupt error')
  }
}

export class UnexpectedIncorrectTypeError extends IdentificationDataCorruptError {
  override name = 'UnexpectedIncorrectTypeError'

  constructor() {
    super({ message: 'Unexpected customer incorrectType' })
  }
}

export class UnexpectedIdentificationLevelError extends IdentificationDataCorruptError {
  override name = 'UnexpectedIdentificationLevelError'

  constructor() {
    super({ message: 'Unexpected identification level' })
  }
}

/** The fields of the state do not go together. */
class IdentificationStateCombinationError extends IdentificationError {
  override name = 'IdentificationStateCombinationError'

  constructor(options: AppErrorOptions = {}) {
    super(options, 'Unknown unexpected state combination error')
  }
}

export class UnknownIdentifiedStatusError extends IdentificationStateCombinationError {
  override name = 'UnknownIdentifiedStatusError'

  constructor() {
    super({ message: 'Unknown status for already identified customer' })
  }
}

export class UnknownSubmittedStatusError extends IdentificationStateCombinationError {
  override name = 'UnknownSubmittedStatusError'

  constructor() {
    super({ message: 'Unknown status for submitted form' })
  }
}

export class UnexpectedStageForLevelNoneError extends IdentificationStateCombinationError {
  override name = 'UnexpectedStageForLevelNoneError'

  constructor() {
    super({ message: 'Unexpected stage for level none' })
  }
}

export class UnexpectedStageForLevelError extends IdentificationStateCombinationError {
  override name = 'UnexpectedStageForLevelError'

  constructor() {
    super({ message: 'Unexpected stage for existed level' })
  }
}

/** The state is sound, but names no step yet. */
class IdentificationFlowError extends IdentificationError {
  override name = 'IdentificationFlowError'

  constructor(options: AppErrorOptions = {}) {
    super(options, 'Unknown flow error')
  }
}

export class EsiaWaitingStatusError extends IdentificationFlowError {
  override name = 'EsiaWaitingStatusError'

  constructor() {
    super({ message: 'Esia waiting status' })
  }
}

/** The payment centre has answered the phone check in an unknown way. */
class TsupisAuthError extends IdentificationError {
  override name = 'TsupisAuthError'

  constructor(options: AppErrorOptions = {}) {
    super(options, 'Unknown unexpected tsupis auth error')
  }
}

export class UnexpectedTsupisAuthMethodError extends TsupisAuthError {
  override name = 'UnexpectedTsupisAuthMethodError'

  constructor(validatedBy: string | null) {
    super({ message: `unexpected TsupisAuthMethod: ${validatedBy}` })
  }
}
