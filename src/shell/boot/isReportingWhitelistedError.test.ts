import { expect, it } from 'vitest'
import { IgnoredErrorType, type IgnoredErrorRule } from '@/api'
import { ApiConnectionError, ApiIpBlockedError, ApiTechnicalError, GqlApiServiceError } from '@/api/client'
import { AppUnexpectedError, LogLevel } from '@/core/errors'
import { isReportingWhitelistedError } from './isReportingWhitelistedError'

it.each<{ name: string; error: unknown; ignored: boolean }>([
  { name: 'a warning', error: new AppUnexpectedError({ logLevel: LogLevel.WARN }), ignored: false },
  { name: 'a silent one', error: new AppUnexpectedError({ silent: true }), ignored: true },
  { name: 'one for developers', error: new AppUnexpectedError({ logLevel: LogLevel.DEBUG }), ignored: true },
  { name: 'a lost connection', error: new ApiConnectionError(), ignored: true },
  { name: 'a blocked address', error: new ApiIpBlockedError(), ignored: true },
  { name: 'a technical one', error: new ApiTechnicalError(), ignored: false },
  {
    name: 'an invalid code',
    error: new GqlApiServiceError({ extensions: { errorCode: 'INVALID_CODE' } }),
    ignored: true,
  },
  { name: 'a cancelled navigation', error: { _isRouter: true, type: 8 }, ignored: true },
  { name: 'nothing', error: undefined, ignored: false },
])('without rules $name is ignored: $ignored', ({ error, ignored }) => {
  expect(isReportingWhitelistedError(error)).toBe(ignored)
})

const rules: IgnoredErrorRule[] = [
  { error: '(', type: IgnoredErrorType.REGEXP },
  { error: 'Network', type: IgnoredErrorType.TEXT },
  { error: '^Timeout', type: IgnoredErrorType.REGEXP },
]

it.each([
  [new Error('Network request failed'), true],
  [new Error('network request failed'), false],
  ['No Network', true],
  [new Error('Timeout: 15000'), true],
  [new Error('After a Timeout'), false],
  [new Error(''), false],
  [{ message: 'Network' }, false],
])('by the rules %s is ignored: %s', (error, ignored) => {
  expect(isReportingWhitelistedError(error, rules)).toBe(ignored)
})

it('lets no rule match an error without a message', () => {
  expect(isReportingWhitelistedError(new Error(''), [{ error: '', type: IgnoredErrorType.TEXT }])).toBe(false)
})
