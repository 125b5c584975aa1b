/*
 * Turns the raw answer to a batch into items, and items into data or typed errors.
 * `readBatchAnswer` comes first and throws when the batch fails as a whole; `matchItems` then
 * gives each operation its item, `readItemError` looks for a refusal in it, and `readData` unwraps
 * the node that the caller's selector picked. The kind of error matters beyond its name, since the
 * client decides by it whether to repeat.
 */
import { isRecord } from '@/core/guards'
import {
  ApiIpBlockedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
  GqlApiAccessDeniedError,
  GqlApiBatchSizeError,
  GqlApiCaptchaRequiredError,
  GqlApiErrorCode,
  GqlApiG2svRequiredError,
  GqlApiHashingDisabledError,
  GqlApiResponseError,
  GqlApiServiceError,
  GqlApiServiceSuspendedError,
  GqlApiUnknownHashError,
  type ApiError,
  type GqlApiBatchedErrorOptions,
  type GqlBatch,
  type GqlErrorExtensions,
  type GqlSubRequest,
} from '../errors'
import { isUnavailable, type HttpAnswer } from '../exchange'

/** One operation's share of a batch's answer. */
export interface AnswerItem {
  /**
   * All three are `unknown` because nothing has checked them yet; the readers below do so where
   * they use them.
   */
  id?: unknown
  data?: unknown
  errors?: unknown
}

/** The items of a batch's answer; throws the error that all its operations fail with. */
export function readBatchAnswer({ status, body }: HttpAnswer, batch: GqlBatch): readonly unknown[] {
  let answer: unknown
  try {
    answer = JSON.parse(body)
  } catch {
    throw isUnavailable(status) ? new ApiServiceUnavailableError() : new ApiTechnicalError()
  }
  if (Array.isArray(answer)) return answer
  throw toBatchError(isRecord(answer) ? answer : {}, status, batch)
}

function toBatchError(answer: Record<string, unknown>, status: number, batch: GqlBatch): ApiError {
  const { errorCode, message, requestId, maxSize } = answer
  // An empty message counts as none.
  const options = { batch, message: typeof message === 'string' && message ? message : undefined }
  // The error code is read before the status: a blocked address with status 503 must not become
  // ApiServiceUnavailableError, which the client would repeat.
  if (errorCode === 'IP_BLOCKED') return new ApiIpBlockedError(options)
  if (errorCode === 'REQUEST_HASHING_IS_DISABLED') return new GqlApiHashingDisabledError(options)
  if (errorCode === 'UNKNOWN_REQUEST_HASH') {
    return new GqlApiUnknownHashError({ ...options, requestId: typeof requestId === 'string' ? requestId : undefined })
  }
  if (errorCode === 'INVALID_REQUESTS_NUMBER' && typeof maxSize === 'number') {
    return new GqlApiBatchSizeError({ ...options, batchMaxSize: maxSize })
  }
  if (isUnavailable(status)) return new ApiServiceUnavailableError(options)
  const { API_TECHNICAL_ERROR, API_UNEXPECTED_ERROR } = GqlApiErrorCode
  return new GqlApiResponseError({ ...options, code: errorCode ? API_TECHNICAL_ERROR : API_UNEXPECTED_ERROR })
}

/** Finds an operation's item: by its name, or by its place where the server gives no names. */
export function matchItems(
  operations: readonly GqlSubRequest[],
  items: readonly unknown[],
): (operation: GqlSubRequest) => AnswerItem | undefined {
  const records = items.map((item): AnswerItem | undefined => (isRecord(item) ? item : undefined))
  // Where two items bear the same id, the later one wins.
  const named = new Map(records.map((item) => [item?.id, item]))
  return (operation) => {
    const inPlace = records[operations.indexOf(operation)]
    // An item in the operation's place counts only if it has no id. One that names another
    // operation is left alone, so answers in a different order are not mixed up.
    return named.get(operation.id) ?? (inPlace?.id == null ? inPlace : undefined)
  }
}

const serviceErrors: Record<string, typeof GqlApiServiceError> = {
  G2SV_REQUIRED: GqlApiG2svRequiredError,
  INVALID_CAPTCHA: GqlApiCaptchaRequiredError,
  CAPTCHA_NEEDED: GqlApiCaptchaRequiredError,
  SERVICE_SUSPENDED: GqlApiServiceSuspendedError,
  ACCESS_DENIED: GqlApiAccessDeniedError,
}

/** The error that an operation's item tells, if it tells one. */
export function readItemError({ errors }: AnswerItem, options: GqlApiBatchedErrorOptions): ApiError | undefined {
  if (!Array.isArray(errors) || errors.length === 0) return undefined
  const first: unknown = errors[0]
  const extensions: GqlErrorExtensions = isRecord(first) && isRecord(first['extensions']) ? first['extensions'] : {}
  const { errorCode = '', classification, code, message } = extensions
  // This goes before the code: ACCESS_DENIED with this classification is invalid input and not a
  // lost session.
  if (classification === 'ValidationError') return new GqlApiServiceError({ ...options, extensions })
  if (errorCode === 'INVALID_CODE') {
    const Kind = isUnavailable(code) ? ApiServiceUnavailableError : ApiTechnicalError
    return new Kind({ ...options, message: message || undefined })
  }
  // `hasOwn` keeps a code such as 'constructor' from finding an inherited property. A code without
  // an entry gives the general GqlApiServiceError.
  const Kind = Object.hasOwn(serviceErrors, errorCode) ? serviceErrors[errorCode] : undefined
  return new (Kind ?? GqlApiServiceError)({ ...options, extensions })
}

/** The `data` of an operation's node. It may be null, but a node without it is no answer. */
export function readData(node: unknown): unknown {
  if (!isRecord(node) || node['data'] === undefined) throw new Error('The answer carries no data')
  return node['data']
}
