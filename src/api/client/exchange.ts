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

export interface HttpAnswer<Body = string> {
  readonly status: number
  readonly body: Body
}

/** A status, or a code that a gateway puts into the answer, perhaps as a text. */
export const isUnavailable = (status: unknown): boolean => Number(status) === 502 || Number(status) === 503

export const readText = (response: Response): Promise<string> => response.text()

/** Sends one request and reads its whole answer. At the time limit the request is aborted, and the call fails. */
export function exchange<Body>(
  fetch: Fetch,
  { address, headers: allHeaders, ...init }: HttpRequest,
  timeout: number,
  abort: AbortController,
  readBody: (response: Response) => Promise<Body>,
): Promise<HttpAnswer<Body>> {
  // The web view adds the cookies itself, and only for those servers that they belong to.
  const { cookie: _, ...headers } = allHeaders
  const send = async (): Promise<HttpAnswer<Body>> => {
    const response = await fetch(address, { ...init, headers, signal: abort.signal })
    return { status: response.status, body: await readBody(response) }
  }
  return promiseTimeout({ promise: send(), timeout, onTimeout: () => abort.abort() })
}
