import { promiseTimeout } from '@/core/async'
import type { Fetch } from './BaseClient'
import type { Headers } from './headers'

export interface HttpRequest {
  readonly address: string
  readonly method: string
  readonly credentials: RequestCredentials
  readonly headers: Headers
  readonly body?: BodyInit
}

export interface HttpAnswer {
  readonly status: number
  readonly body: string
}

/** A status, or a code that a gateway puts into the answer, perhaps as a text. */
export const isUnavailable = (status: unknown): boolean => Number(status) === 502 || Number(status) === 503

/** Sends one request and reads its whole answer. At the time limit the request is aborted, and the call fails. */
export function exchange(
  fetch: Fetch,
  { address, headers: allHeaders, ...init }: HttpRequest,
  timeout: number,
  abort: AbortController,
): Promise<HttpAnswer> {
  // The web view adds the cookies itself, and only for those servers that they belong to.
  const { cookie: _, ...headers } = allHeaders
  const send = async (): Promise<HttpAnswer> => {
    const response = await fetch(address, { ...init, headers, signal: abort.signal })
    return { status: response.status, body: await response.text() }
  }
  return promiseTimeout({ promise: send(), timeout, onTimeout: () => abort.abort() })
}
