import { ApiError, type ApiErrorOptions } from './ApiError'
import { ApiErrorCode, GqlApiServiceErrorCode } from './ApiErrorCode'

/** What an error tells of the operation that failed. */
export interface GqlSubRequest {
  readonly id: string
  readonly operationName: string
  /** True for a write. */
  readonly mutation: boolean
  /** The operation's input; it may hold secrets and never goes into a record. */
  readonly options?: unknown
}

/** What an error tells of the operations that travelled together. */
export interface GqlBatch {
  readonly operations: readonly GqlSubRequest[]
}

/** The first error of an operation's answer; the server adds members of its own, such as `captchaType`. */
export interface GqlErrorExtensions {
  errorCode?: string
  message?: string
  classification?: string
  [more: string]: unknown
}

export interface GqlApiBatchedErrorOptions extends ApiErrorOptions {
  batch?: GqlBatch | undefined
  subRequest?: GqlSubRequest | undefined
  responseItem?: unknown
}

export class GqlApiBatchedError extends ApiError {
  override name = 'GqlApiBatchedError'
  batch: GqlBatch | undefined
  subRequest: GqlSubRequest | undefined
  responseItem: unknown

  constructor(options: GqlApiBatchedErrorOptions = {}) {
    super(options)
    this.batch = options.batch
    this.subRequest = options.subRequest
    this.responseItem = options.responseItem
  }
}

export interface GqlApiServiceErrorOptions extends GqlApiBatchedErrorOptions {
  extensions: GqlErrorExtensions
}

/** The code of an error answer. Some answers carry none, and callers compare codes, so there is always a string. */
function codeOf({ errorCode, classification }: GqlErrorExtensions): GqlApiServiceErrorCode {
  const { GQL_API_SERVICE_VALIDATION_ERROR: validation, API_UNEXPECTED_ERROR: unexpected } = GqlApiServiceErrorCode
  const text = classification === validation.code ? classification : errorCode || classification || unexpected.code
  return new GqlApiServiceErrorCode(text)
}

/** The server refused one operation. */
export class GqlApiServiceError extends GqlApiBatchedError {
  override name = 'GqlApiServiceError'
  extensions: GqlErrorExtensions

  constructor(options: GqlApiServiceErrorOptions) {
    super({ ...options, code: codeOf(options.extensions), message: options.extensions.message })
    this.extensions = options.extensions
  }

  isMutationRequest(): boolean {
    return this.subRequest?.mutation ?? false
  }
}

/** The customer is not, or no longer, allowed to do this. */
export class GqlApiAccessDeniedError extends GqlApiServiceError {
  override name = 'GqlApiAccessDeniedError'
}

export class GqlApiCaptchaRequiredError extends GqlApiServiceError {
  override name = 'GqlApiCaptchaRequiredError'
}

export class GqlApiServiceSuspendedError extends GqlApiServiceError {
  override name = 'GqlApiServiceSuspendedError'
}

/** The operation needs a two-factor code. */
export class GqlApiG2svRequiredError extends GqlApiServiceError {
  override name = 'GqlApiG2svRequiredError'
}

/** The answer to a whole batch is an error, or no list of answers. */
export class GqlApiResponseError extends GqlApiBatchedError {
  override name = 'GqlApiResponseError'
}

export class GqlApiBatchSizeError extends GqlApiResponseError {
  override name = 'GqlApiBatchSizeError'
  readonly batchMaxSize: number

  constructor({ batchMaxSize, ...options }: GqlApiBatchedErrorOptions & { batchMaxSize: number }) {
    super({ ...options, code: ApiErrorCode.API_TECHNICAL_ERROR })
    this.batchMaxSize = batchMaxSize
  }
}

export class GqlApiHashingDisabledError extends GqlApiResponseError {
  override name = 'GqlApiHashingDisabledError'

  constructor(options: GqlApiBatchedErrorOptions = {}) {
    super({ ...options, code: ApiErrorCode.API_REQUEST_HASHING_IS_DISABLED })
  }
}

export class GqlApiUnknownHashError extends GqlApiResponseError {
  override name = 'GqlApiUnknownHashError'
  readonly requestId: string | undefined

  constructor({ requestId, ...options }: GqlApiBatchedErrorOptions & { requestId?: string | undefined } = {}) {
    super({ ...options, code: ApiErrorCode.API_UNKNOWN_HASH })
    this.requestId = requestId
  }
}

/** The answer to an operation is missing, or its selector finds no node in it. */
export class GqlApiSubRequestError extends GqlApiBatchedError {
  override name = 'GqlApiSubRequestError'
}
