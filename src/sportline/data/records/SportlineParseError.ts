/*
 * Errors for data that the line cannot use. The base class fixes the code and the message prefix,
 * and the parse error adds the response and the build options that led to it.
 */
import { ApiErrorCode } from '@/api/client'
import { AppUnexpectedError, type AppErrorOptions } from '@/core/errors'
import type { SportEventResponse } from '../wire/types'
import type { BuildSportOptions } from './options'

/** The base of the line's own errors. */
export class SportlineError extends AppUnexpectedError {
  constructor(defaultReason: string, { message, ...options }: AppErrorOptions = {}) {
    // Code and message follow the spread, so the options cannot replace them. "Competitors info
    // corrupted" becomes "Sportline: Competitors info corrupted"; a blank message gives way to the
    // default reason.
    super({ ...options, code: ApiErrorCode.API_UNEXPECTED_ERROR, message: `Sportline: ${message || defaultReason}` })
  }
}

interface ParseErrorOptions extends AppErrorOptions {
  response: SportEventResponse
  buildOptions?: BuildSportOptions
}

/** An event that is well formed and still cannot become a record. */
export class SportlineParseError extends SportlineError {
  override name = 'SportlineParseError'
  readonly response: SportEventResponse
  readonly buildOptions: BuildSportOptions | undefined

  constructor({ response, buildOptions, ...options }: ParseErrorOptions) {
    super('Unexpected parse sport event response error', options)
    this.response = response
    this.buildOptions = buildOptions
  }
}
