import { IgnoredErrorType, InvalidCodeErrorCode, type IgnoredErrorRule } from '@/api'
import {
  ApiConnectionError,
  ApiErrorCode,
  ApiServiceUnavailableError,
  GqlApiAccessDeniedError,
} from '@/api/client/errors'
import { AppError, isWhitelistedError, LogLevel } from '@/core/errors'

/** True for errors that the error-reporting service is not told about; the rules come with the site's configuration. */
export function isReportingWhitelistedError(value: unknown, rules?: readonly IgnoredErrorRule[] | null): boolean {
  if (isWhitelistedError(value) || (value instanceof AppError && isExpected(value))) return true
  const text = value instanceof Error ? value.message : value
  if (typeof text !== 'string' || text === '') return false
  return rules?.some((rule) => matches(text, rule)) ?? false
}

function isExpected(error: AppError): boolean {
  return (
    error.logLevel === LogLevel.DEBUG ||
    error.silent ||
    error instanceof ApiConnectionError ||
    error instanceof ApiServiceUnavailableError ||
    error instanceof GqlApiAccessDeniedError ||
    error.code.equals(InvalidCodeErrorCode.INVALID_CODE) ||
    error.code.equals(ApiErrorCode.API_IP_BLOCKED_ERROR.code)
  )
}

function matches(text: string, { error, type }: IgnoredErrorRule): boolean {
  if (type === IgnoredErrorType.TEXT) return text.includes(error)
  if (type !== IgnoredErrorType.REGEXP) return false
  try {
    return new RegExp(error).test(text)
  } catch {
    // Somebody mistyped the pattern on the server. To log that here would report it, and so come back here.
    return false
  }
}
