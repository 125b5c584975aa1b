import { ChunkLoadError } from '@/core/errors'
import { ApiConnectionError, ApiRequestAbortedError, ApiServiceUnavailableError } from './ApiError'
import { GqlApiAccessDeniedError } from './GqlApiError'

const transportErrors = [
  ChunkLoadError,
  ApiConnectionError,
  ApiServiceUnavailableError,
  ApiRequestAbortedError,
  GqlApiAccessDeniedError,
]

/** True for failures that no input of the customer has caused; screens hand them on instead of showing them inline. */
export function isTransportError(value: unknown): boolean {
  return transportErrors.some((kind) => value instanceof kind)
}
