export interface PromiseTimeoutOptions<Value> {
  promise: PromiseLike<Value>
  /** Milliseconds. */
  timeout: number
  /** The message of a timeout, or a function that makes the error from the promise's failure; a timeout has none. */
  error?: string | ((failure?: unknown) => unknown)
  onTimeout?: () => void
}

const timeIsUp = Symbol('time is up')

// The plain timer in both functions: requests must also time out while a page is prerendered.

/** Settles like the promise, or fails when the time is up. */
export async function promiseTimeout<Value>(options: PromiseTimeoutOptions<Value>): Promise<Value> {
  const { promise, timeout, error, onTimeout } = options
  let timer = 0
  const limit = new Promise<typeof timeIsUp>((resolve) => {
    timer = window.setTimeout(() => resolve(timeIsUp), timeout)
  })
  const outcome = await Promise.race([promise, limit])
    .catch((failure: unknown) => {
      throw typeof error === 'function' ? error(failure) : failure
    })
    .finally(() => window.clearTimeout(timer))
  if (outcome !== timeIsUp) return outcome

  const failure = typeof error === 'function' ? error() : new Error(error || `Timeout of ${timeout} exceeded`)
  onTimeout?.()
  throw failure
}

export function sleep(ms: number): Promise<void> {
  return new Promise((resolve) => {
    window.setTimeout(resolve, ms)
  })
}
