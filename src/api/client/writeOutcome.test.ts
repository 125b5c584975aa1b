/*
 * Checks what an error tells about a write: whether it was carried out, was not, or may have been.
 * The table judges each error twice, as the answer to a first try and as the answer to a repeat.
 * The last test covers the number of times the client itself has sent the request.
 */
import { expect, it } from 'vitest'
import {
  ApiConnectionError,
  ApiIpBlockedError,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
  GqlApiAccessDeniedError,
  GqlApiBatchSizeError,
  GqlApiCaptchaRequiredError,
  GqlApiG2svRequiredError,
  GqlApiHashingDisabledError,
  GqlApiResponseError,
  GqlApiServiceError,
  GqlApiServiceSuspendedError,
  GqlApiSubRequestError,
  GqlApiUnknownHashError,
  type ApiError,
} from './errors'
import { getWriteOutcome, WriteOutcome } from './writeOutcome'

const { CARRIED_OUT, NOT_CARRIED_OUT, UNKNOWN } = WriteOutcome
/**
 * The classification the table gives to errors out of the operation itself. It does not settle the
 * outcome alone: with `NO_MONEY` the write was refused, with `TECH` or no code it may have been
 * carried out.
 */
const operation = 'DataFetchingException'
/**
 * A part that is not given is left out of `extensions` altogether: `refused('BUSY')` has a code
 * and no classification, and `refused()` has neither.
 */
const refused = (errorCode?: string, classification?: string) =>
  new GqlApiServiceError({ extensions: { ...(errorCode && { errorCode }), ...(classification && { classification }) } })
const withCode = (errorCode: string) => ({ extensions: { errorCode, classification: operation } })

/**
 * Changes the error it is given and returns the same object, so each use needs a new one.
 */
function sentTimes(times: number, error: ApiError) {
  error.timesSent = times
  return error
}

// The groups follow the rule. Errors that leave the first try open stay open at a repeat. Those
// that stop a request before the operation settle the first try only, since an earlier attempt may
// have got through. A refusal by the operation, or an identifier already used, means the same both
// times.
it.each([
  { what: 'a lost connection', error: new ApiConnectionError(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'an aborted request', error: new ApiRequestAbortedError(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'HTTP 502 or 503', error: new ApiServiceUnavailableError(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'an unreadable answer', error: new ApiTechnicalError(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'no list of answers', error: new GqlApiResponseError(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'no answer among others', error: new GqlApiSubRequestError(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'a fault of the client', error: new TypeError('x'), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'a breakdown in the operation', error: refused('TECH', operation), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'a breakdown without a code', error: refused(undefined, operation), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'an error that says nothing', error: refused(), first: UNKNOWN, repeat: UNKNOWN },
  { what: 'an interrupted operation', error: refused('', 'ExecutionAborted'), first: UNKNOWN, repeat: UNKNOWN },

  { what: 'a blocked address', error: new ApiIpBlockedError(), first: NOT_CARRIED_OUT, repeat: UNKNOWN },
  {
    what: 'a batch that is too large',
    error: new GqlApiBatchSizeError({ batchMaxSize: 1 }),
    first: NOT_CARRIED_OUT,
    repeat: UNKNOWN,
  },
  { what: 'an unknown hash', error: new GqlApiUnknownHashError(), first: NOT_CARRIED_OUT, repeat: UNKNOWN },
  { what: 'hashing switched off', error: new GqlApiHashingDisabledError(), first: NOT_CARRIED_OUT, repeat: UNKNOWN },
  {
    what: 'an ended session',
    error: new GqlApiAccessDeniedError(withCode('ACCESS_DENIED')),
    first: NOT_CARRIED_OUT,
    repeat: UNKNOWN,
  },
  {
    what: 'a suspended service',
    error: new GqlApiServiceSuspendedError(withCode('SERVICE_SUSPENDED')),
    first: NOT_CARRIED_OUT,
    repeat: UNKNOWN,
  },
  {
    what: 'a captcha',
    error: new GqlApiCaptchaRequiredError(withCode('CAPTCHA_NEEDED')),
    first: NOT_CARRIED_OUT,
    repeat: UNKNOWN,
  },
  {
    what: 'a second factor',
    error: new GqlApiG2svRequiredError(withCode('G2SV_REQUIRED')),
    first: NOT_CARRIED_OUT,
    repeat: UNKNOWN,
  },
  {
    what: 'the PIN code',
    error: refused('PIN_CODE_VERIFICATION_NEEDED', operation),
    first: NOT_CARRIED_OUT,
    repeat: UNKNOWN,
  },
  { what: 'an invalid input', error: refused('', 'ValidationError'), first: NOT_CARRIED_OUT, repeat: UNKNOWN },
  { what: 'a busy gateway', error: refused('BUSY'), first: NOT_CARRIED_OUT, repeat: UNKNOWN },

  { what: 'a refusal', error: refused('NO_MONEY', operation), first: NOT_CARRIED_OUT, repeat: NOT_CARRIED_OUT },
  {
    what: 'an identifier that was used',
    error: refused('REQUEST_ALREADY_PROCESSED', operation),
    first: CARRIED_OUT,
    repeat: CARRIED_OUT,
  },
])('$what: $first at the first try, $repeat at a repeat', ({ error, first, repeat }) => {
  expect(getWriteOutcome(error)).toBe(first)
  // `isRepeat` tells what the error cannot know: that the same write was attempted before.
  expect(getWriteOutcome(error, { isRepeat: true })).toBe(repeat)
})

it("counts the client's own repeats, and knows of a write that never went out", () => {
  // Sent once, `BUSY` means that nothing was carried out. Sent twice, it speaks for the last
  // attempt only, and the first may have succeeded.
  expect(getWriteOutcome(sentTimes(2, refused('BUSY')))).toBe(UNKNOWN)
  // An aborted request is otherwise unknown, but with a count of 0 nothing has left the client.
  expect(getWriteOutcome(sentTimes(0, new ApiRequestAbortedError()))).toBe(NOT_CARRIED_OUT)
  // The count covers this request alone, so an earlier attempt still leaves the outcome open.
  expect(getWriteOutcome(sentTimes(0, new ApiRequestAbortedError()), { isRepeat: true })).toBe(UNKNOWN)
})
