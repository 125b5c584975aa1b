import { getBootstrapTranslations } from '@/core/errors'
import { isRecord } from '@/core/guards'
import {
  ApiConnectionError,
  ApiError,
  ApiErrorCode,
  ApiIpBlockedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
} from '../errors'
import { isUnavailable, type HttpAnswer } from '../exchange'

/** The data of an answer; throws the error that the answer means. */
export function readRestAnswer({ status, body }: HttpAnswer<unknown>): unknown {
  let data: unknown
  let isJson = true
  try {
    data = typeof body === 'string' ? JSON.parse(body) : body
  } catch {
    isJson = false
  }
  const { message, errorCode, code }: Record<string, unknown> = isRecord(data) ? data : {}
  const hasMessage = typeof message === 'string'
  const hasErrorCode = typeof errorCode === 'string'

  // An error body counts whatever the status says: the service also answers errors with 200.
  if (hasMessage && hasErrorCode && (code == null || typeof code === 'number')) {
    if (isUnavailable(code)) throw new ApiServiceUnavailableError()
    if (errorCode === 'IP_BLOCKED') throw new ApiIpBlockedError({ message: message || undefined })
    if (!errorCode) throw new ApiTechnicalError({ message })
    throw toApiError(errorCode, message)
  }
  if (isUnavailable(status)) throw new ApiServiceUnavailableError()
  if (status >= 200 && status < 300 && isJson) return data
  if (isJson && (hasMessage || hasErrorCode)) {
    throw toApiError(hasErrorCode ? errorCode : '', hasMessage ? message : '')
  }
  throw new ApiConnectionError()
}

const toApiError = (errorCode: string, message: string): ApiError =>
  new ApiError({
    code: errorCode ? new ApiErrorCode(errorCode) : undefined,
    message: message || getBootstrapTranslations()['DUV2_CONNECTION_ERROR_DESCRIPTION'],
  })

/** What a value is made of, without its contents: enough to see why a check refused it, and harmless in a log. */
export function describeShape(value: unknown): unknown {
  if (Array.isArray(value)) return value.length > 0 ? [describeShape(value[0])] : []
  if (!isRecord(value)) return value === null ? 'null' : typeof value
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, describeShape(member)]))
}
