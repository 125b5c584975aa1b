import { ApiConnectionError } from '@/api/client'
import { promiseTimeout } from '@/core/async'

/** A little more than the API client gives one attempt. It makes four, which takes a minute. */
const longestAttempt = 16_000

/** For what the first screen waits for: as long as it is blank, a server that does not answer must be told of early. */
export const withinOneAttempt = <Value>(answer: Promise<Value>): Promise<Value> =>
  promiseTimeout({
    promise: answer,
    timeout: longestAttempt,
    error: (failure) => failure ?? new ApiConnectionError(),
  })
