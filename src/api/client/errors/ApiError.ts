import { AppError, getBootstrapTranslations, LogLevel, type AppErrorOptions, type SerializedError } from '@/core/errors'
import { ApiErrorCode } from './ApiErrorCode'

/** What is known of the HTTP request behind an error. */
export interface ApiErrorRequest {
  method?: string | undefined
  url?: string | undefined
  operationNames?: readonly string[] | undefined
}

/** What is known of the HTTP answer behind an error. */
export interface ApiErrorResponse {
  status?: number | undefined
}

export interface ApiErrorOptions extends AppErrorOptions {
  request?: ApiErrorRequest | undefined
  response?: ApiErrorResponse | undefined
  operationName?: string | undefined
}

export const withoutQuery = (address: string): string => address.replace(/[?#].*$/s, '')

/** A failed exchange with the back end. */
export class ApiError extends AppError {
  override name = 'ApiError'
  request: ApiErrorRequest | undefined
  response: ApiErrorResponse | undefined
  operationName: string | undefined
  /** Set where a write failed that nobody will repeat, so that the customer hears of it. */
  isMutation = false
  /** How often the operation went out under its identifier, the client's own repeats included. */
  timesSent = 1

  constructor(options: ApiErrorOptions = {}) {
    super({ ...options, code: options.code ?? ApiErrorCode.API_UNEXPECTED_ERROR })
    this.request = options.request
    this.response = options.response
    this.operationName = options.operationName
  }

  setOperationName(name: string): void {
    this.operationName = name
  }

  getOperationName(): string | undefined {
    return this.operationName
  }

  /** Notes the exchange behind the error, for the log too. */
  setExchange(request: ApiErrorRequest, response: ApiErrorResponse): void {
    this.request = request
    this.response = response
    this.addLogMetaData('request', request)
    this.addLogMetaData('response', response)
  }

  override getSerializable(): SerializedError {
    return {
      ...super.getSerializable(),
      request: this.request,
      response: this.response,
      // A REST request is named by its URL, and the query may tell what the customer typed.
      operationName: `OperationName: ${withoutQuery(this.operationName ?? '')}`,
    }
  }
}

/** The options with a default message; a given but empty message is left to the base class. */
const withMessage = (options: ApiErrorOptions, key: string): ApiErrorOptions => ({
  ...options,
  message: options.message ?? getBootstrapTranslations()[key],
})

/** The request did not go out, or no answer came in time. */
export class ApiConnectionError extends ApiError {
  override name = 'ApiConnectionError'
  constructor(options: ApiErrorOptions = {}) {
    super({
      ...withMessage(options, 'DUV2_CONNECTION_ERROR_DESCRIPTION'),
      code: ApiErrorCode.API_CONNECTION_ERROR,
      logLevel: LogLevel.WARN,
    })
  }
}

export class ApiRequestAbortedError extends ApiError {
  override name = 'ApiRequestAbortedError'
  constructor(options: ApiErrorOptions = {}) {
    super({
      ...withMessage(options, 'DUV2_CONNECTION_ERROR_DESCRIPTION'),
      code: ApiErrorCode.API_REQUEST_ABORTED_ERROR,
    })
  }
}

export class ApiServiceUnavailableError extends ApiError {
  override name = 'ApiServiceUnavailableError'
  constructor(options: ApiErrorOptions = {}) {
    super({
      ...withMessage(options, 'DUV2_ERROR_503_TITLE_V2'),
      code: ApiErrorCode.API_SERVICE_UNAVAILABLE_ERROR_503,
    })
  }
}

/** An answer that cannot be used. */
export class ApiTechnicalError extends ApiError {
  override name = 'ApiTechnicalError'
  constructor(options: ApiErrorOptions = {}) {
    super({ ...options, code: ApiErrorCode.API_TECHNICAL_ERROR })
  }
}

export class ApiIpBlockedError extends ApiError {
  override name = 'ApiIpBlockedError'
  constructor(options: ApiErrorOptions = {}) {
    super({ ...withMessage(options, 'DUV2_IP_BLOCKED_ERROR'), code: ApiErrorCode.API_IP_BLOCKED_ERROR })
  }
}
