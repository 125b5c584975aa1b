const unexpected = 'Unexpected state'

/** An error for any thrown value. */
export function toError(value: unknown, message = unexpected): Error {
  if (value instanceof Error) return value
  return new Error(message === unexpected ? `${unexpected}: ${String(value)}` : message)
}
