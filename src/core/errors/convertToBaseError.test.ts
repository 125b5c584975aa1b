/*
 * Checks both paths of convertToBaseError: an AppError keeps its identity and has its message
 * translated in place, while any other value is wrapped in a new error with the caught one as its
 * cause.
 */
import { expect, it } from 'vitest'
import { AppError, getBootstrapTranslations, provideErrorTranslations, useErrorsConverter } from '.'

const { convertToBaseError } = useErrorsConverter()
const builtIn = getBootstrapTranslations()

it('translates a key on the same object', () => {
  const texts: Record<string, string> = { SESSION: 'Session ended', DUV2_TECHNICAL_ERROR: 'Sorry', LATE: '_____' }
  provideErrorTranslations((key) => texts[key])
  const convert = (message: string) => {
    const error = new AppError({ message })
    expect(convertToBaseError(error, 'ignored')).toBe(error)
    return error.message
  }
  // "BTR_LATE" finds only underscores and "BTR_UNKNOWN" finds nothing, so both fall back to the
  // technical error text. "SESSION" lacks the prefix and stays as it is, although the finder knows
  // that key.
  expect(['BTR_SESSION', 'BTR_LATE', 'BTR_UNKNOWN', 'SESSION'].map(convert)).toEqual([
    'Session ended',
    'Sorry',
    'Sorry',
    'SESSION',
  ])
})

// An empty message counts as none. A given message also becomes the cause's message for the string
// "x", but a caught TypeError stays the cause and keeps "odd".
it.each([
  { caught: 'x', message: undefined, shown: builtIn['DUV2_TECHNICAL_ERROR'], cause: 'Unexpected state: x' },
  { caught: 'x', message: '', shown: builtIn['DUV2_TECHNICAL_ERROR'], cause: 'Unexpected state: x' },
  { caught: 'x', message: 'No bonus', shown: 'No bonus', cause: 'No bonus' },
  { caught: new TypeError('odd'), message: 'No bonus', shown: 'No bonus', cause: 'odd' },
])('makes an error of $caught with the message $message', ({ caught, message, shown, cause }) => {
  const error = convertToBaseError(caught, message)
  expect(error).toMatchObject({ name: 'AppUnexpectedError', message: shown, silent: false })
  expect(error.code.equals('UNEXPECTED_ERROR')).toBe(true)
  expect(error.originalError?.message).toBe(cause)
})
