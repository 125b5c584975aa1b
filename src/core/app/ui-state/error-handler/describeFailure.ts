import {
  ApiConnectionError,
  ApiErrorCode,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  GqlApiServiceError,
} from '@/api/client'
import { AppError, ChunkLoadError } from '@/core/errors'

export interface Failure {
  code: string
  /** The customer is not told. */
  silent: boolean
  /** A write has failed, which the customer always hears of. Without an answer it may have been carried out. */
  isMutation: boolean
}

export const accessDenied = ApiErrorCode.API_ACCESS_DENIED.code

/** Errors that are not the application's own may carry fields of these names. */
export function describeFailure(error: Error): Failure {
  const fields = error as { code?: string | number; silent?: unknown; isMutation?: unknown }
  const code = error instanceof AppError ? error.code.toString() : String(fields.code || 'UNEXPECTED')
  return {
    code,
    silent: error instanceof AppError ? error.silent && code !== accessDenied : Boolean(fields.silent),
    isMutation: error instanceof GqlApiServiceError ? error.isMutationRequest() : Boolean(fields.isMutation),
  }
}

/**
 * What the customer sees of a failure:
 * - `nothing`: the snack bar of the lost connection has dealt with it already;
 * - `unavailable`: the page that says so;
 * - `dialog`: the error's own message, and a line in the log;
 * - `log`: nothing but that line.
 */
export type Reaction = 'nothing' | 'unavailable' | 'dialog' | 'log'

const heldErrors = [ChunkLoadError, ApiConnectionError, ApiRequestAbortedError]
/** They say that client and server disagree, which no customer can put right. */
const technicalCodes = new Set(['INVALID_CODE', 'INVALID_TS', 'UNKNOWN_KEY'])

export function chooseReaction(error: Error, { code, silent, isMutation }: Failure): Reaction {
  if (!silent && !isMutation) {
    if (heldErrors.some((kind) => error instanceof kind)) return 'nothing'
    if (error instanceof ApiServiceUnavailableError) return 'unavailable'
  }
  return error.message && code && !silent && !technicalCodes.has(code) ? 'dialog' : 'log'
}
