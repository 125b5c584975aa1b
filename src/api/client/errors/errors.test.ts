/*
 * Checks what the API errors settle for themselves and what they take from their maker: code,
 * message, log level and the form in which they are written to a record. The messages are compared
 * with the bootstrap translations, the codes by their text. The last tests cover which failures
 * count as transport failures, and that a record leaks no customer data.
 */
import { ChunkLoadError, getBootstrapTranslations, LogLevel } from '@/core/errors'
import { expect, it } from 'vitest'
import {
  ApiConnectionError,
  ApiError,
  ApiErrorCode,
  ApiIpBlockedError,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
  GqlApiAccessDeniedError,
  GqlApiServiceError,
  GqlApiServiceErrorCode,
  isTransportError,
} from '.'

const texts = getBootstrapTranslations()

it('keeps the code and level of a lost connection whatever its maker says', () => {
  // The constructor sets code and level after spreading the options, so "X" and ERROR lose. The
  // message is only a default, so "m" stays.
  const error = new ApiConnectionError({ message: 'm', code: new ApiErrorCode('X'), logLevel: LogLevel.ERROR })
  expect(error).toMatchObject({ message: 'm', code: ApiErrorCode.API_CONNECTION_ERROR, logLevel: LogLevel.WARN })
})

// A missing message gets the text of the class. The empty one in the last row is not replaced
// there, so the base class falls back to its general text.
it.each([
  { error: new ApiError({}), code: 'UNEXPECTED_ERROR', text: 'DUV2_TECHNICAL_ERROR' },
  { error: new ApiServiceUnavailableError(), code: 'SERVICE_UNAVAILABLE_ERROR_503', text: 'DUV2_ERROR_503_TITLE_V2' },
  { error: new ApiRequestAbortedError(), code: 'REQUEST_ABORTED', text: 'DUV2_CONNECTION_ERROR_DESCRIPTION' },
  { error: new ApiIpBlockedError(), code: 'IP_BLOCKED', text: 'DUV2_IP_BLOCKED_ERROR' },
  { error: new ApiIpBlockedError({ message: '' }), code: 'IP_BLOCKED', text: 'DUV2_TECHNICAL_ERROR' },
])('$error.name has the code $code and the text of $text', ({ error, code, text }) => {
  expect(error.code.equals(code)).toBe(true)
  expect(error.message).toBe(texts[text])
})

// "ValidationError" wins over any `errorCode`. Otherwise the `errorCode` comes first, then the
// classification, and with neither the code is "UNEXPECTED_ERROR".
it.each([
  {
    extensions: { errorCode: 'PIN_CODE_IS_BANNED', classification: 'DataFetchingException' },
    code: 'PIN_CODE_IS_BANNED',
  },
  { extensions: { errorCode: 'ANY', classification: 'ValidationError' }, code: 'ValidationError' },
  { extensions: { classification: 'ExecutionAborted' }, code: 'ExecutionAborted' },
  { extensions: {}, code: 'UNEXPECTED_ERROR' },
])('an answer with $extensions has the code $code', ({ extensions, code }) => {
  const error = new GqlApiServiceError({ extensions, code: new ApiErrorCode('IGNORED') })
  expect(error.code.toString()).toBe(code)
  expect(error.code.is(GqlApiServiceErrorCode)).toBe(true)
  expect(error.isMutationRequest()).toBe(false)
})

// The class decides, not the code: both "ACCESS_DENIED" rows carry the same code, but only the
// error of the access-denied class counts.
it.each([
  { value: new ChunkLoadError({ chunkPath: '/a.js' }), transport: true },
  { value: new ApiConnectionError(), transport: true },
  { value: new GqlApiAccessDeniedError({ extensions: { errorCode: 'ACCESS_DENIED' } }), transport: true },
  { value: new GqlApiServiceError({ extensions: { errorCode: 'ACCESS_DENIED' } }), transport: false },
  { value: new ApiTechnicalError(), transport: false },
  { value: new ApiIpBlockedError(), transport: false },
  { value: new Error('plain'), transport: false },
  { value: undefined, transport: false },
])('$value is a transport failure: $transport', ({ value, transport }) => {
  expect(isTransportError(value)).toBe(transport)
})

it('writes neither bodies nor tokens into a record', () => {
  const request = {
    method: 'POST',
    url: 'https://zarn.example/api-1?token=secret',
    body: 'secret',
    headers: { a: 'secret' },
  }
  const response = { status: 200, body: 'secret' }
  const subRequest = { id: '1', operationName: 'doLogin', mutation: true, options: { password: 'secret' } }
  // The same word sits in the query, body, headers, operation name and input, so one search of the
  // record covers them all.
  const error = new GqlApiServiceError({
    extensions: { errorCode: 'INVALID_LOGIN_DATA' },
    request,
    response,
    operationName: '/restore?uid=secret',
    subRequest,
    batch: { operations: [subRequest] },
  })
  expect(JSON.stringify(error)).not.toContain('secret')
  expect(error.toJSON()).toMatchObject({
    request: { method: 'POST', url: 'https://zarn.example/api-1' },
    response: { status: 200 },
    operationName: 'OperationName: /restore',
  })
  // Only the record is shortened; the error itself keeps the full name.
  expect(error.getOperationName()).toBe('/restore?uid=secret')
  expect(error.isMutationRequest()).toBe(true)
})
