import type { Fetch } from './BaseClient'

export interface HttpAnswer {
  readonly status: number
  readonly body: string
}

/** Sends one request and reads its whole answer. At the time limit the request is aborted, and the call fails. */
export async function exchange(
  fetch: Fetch,
  address: string,
  init: RequestInit,
  timeout: number,
  abort: AbortController,
): Promise<HttpAnswer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new Error(`Timeout of ${timeout} exceeded`))
      abort.abort()
    }, timeout)
  })
  const answer = async () => {
    const response = await fetch(address, { ...init, signal: abort.signal })
    return { status: response.status, body: await response.text() }
  }
  try {
    return await Promise.race([answer(), limit])
  } finally {
    clearTimeout(timer)
  }
}
