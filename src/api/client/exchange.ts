import { giveWay, promiseTimeout } from '@/core/async'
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

/** An HTTP status, or a code that a gateway puts into the answer, perhaps as a string. */
export const isUnavailable = (status: unknown): boolean => Number(status) === 502 || Number(status) === 503

/** The live list alone may have two million bytes. A slow phone decodes this many before a finger feels it. */
const bytesPerStep = 200_000

/**
 * `response.text()` decodes the whole answer in the task that goes on to parse it, and a tap waits for both. Here a
 * long answer is decoded in steps, put together and then parsed.
 */
async function readText(response: Response): Promise<string> {
  if (!response.body) return response.text()
  const reader = response.body.getReader()
  const decoder = new TextDecoder()
  const parts: string[] = []
  let bytes = 0
  for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
    for (let start = 0; start < piece.value.length; start += bytesPerStep) {
      if (bytes > bytesPerStep) await giveWay()
      const part = piece.value.subarray(start, start + bytesPerStep)
      parts.push(decoder.decode(part, { stream: true }))
      bytes += part.length
    }
  }
  parts.push(decoder.decode())
  const text = parts.join('')
  if (bytes > bytesPerStep) await giveWay()
  return text
}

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
    // A browser lets nobody ask for what it may soon have in its cache: one lost answer would hold up all refreshes.
    const response = await fetch(address, { ...init, headers, signal: abort.signal, cache: 'no-store' })
    return { status: response.status, body: await readText(response) }
  }
  return promiseTimeout({ promise: send(), timeout, onTimeout: () => abort.abort() })
}
