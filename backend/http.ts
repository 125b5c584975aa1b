import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http'
import { Content } from './answer.ts'
import { isRecord, type Language } from './demo.ts'

/** A request as its route reads it. */
export interface Received {
  readonly headers: IncomingHttpHeaders
  /** Refuses bodies above this many bytes; a megabyte unless told otherwise. */
  body(maxSize?: number): Promise<Buffer>
}

export class BodyTooLarge extends Error {
  override readonly name = 'BodyTooLarge'
}

export function readBody(request: IncomingMessage, maxSize: number): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const parts: Buffer[] = []
    let size = 0
    request.on('data', (part: Buffer) => {
      size += part.length
      if (size <= maxSize) parts.push(part)
    })
    // Read to its end in any case: a client that is cut off while it sends never sees why.
    request.on('end', () => {
      if (size <= maxSize) resolve(Buffer.concat(parts))
      else reject(new BodyTooLarge(`More than ${maxSize} bytes came.`))
    })
    request.on('error', reject)
  })
}

/** The record in a JSON text; nothing for every other text. */
export function parseRecord(text: string): Record<string, unknown> | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return isRecord(value) ? value : undefined
  } catch {
    return undefined
  }
}

export function json(value: unknown, status = 200): Content {
  return new Content('application/json; charset=utf-8', JSON.stringify(value), status)
}

export function send(request: IncomingMessage, response: ServerResponse, content: Content): void {
  const { type, body, status, isPrivate } = content
  // The client has given up waiting.
  if (response.destroyed) return
  response.statusCode = status
  response.setHeader('content-type', type)
  response.setHeader('cache-control', type.startsWith('image/') && !isPrivate ? 'max-age=600' : 'no-store')
  response.setHeader('x-content-type-options', 'nosniff')
  response.end(typeof body === 'string' ? withOrigin(body, request) : body)
}

/** The back end's own address, which only the request knows. */
export function originOf({ headers, socket }: IncomingMessage): string {
  const scheme = 'encrypted' in socket ? 'https' : 'http'
  const address = `${scheme}://${headers.host ?? ''}`
  return URL.canParse(address) ? new URL(address).origin : ''
}

export function withOrigin(text: string, request: IncomingMessage): string {
  return text.replaceAll('{origin}', originOf(request))
}

/**
 * A packaged client's page has another origin than the back end. Any may ask: on a developer's machine the session
 * cookie does not travel with the requests of other sites, so they see a guest's view. It does so over https, which only
 * tests speak.
 */
export function allowOtherOrigin({ headers }: IncomingMessage, response: ServerResponse): void {
  if (!headers.origin) return
  response.setHeader('access-control-allow-origin', headers.origin)
  response.setHeader('access-control-allow-credentials', 'true')
  response.setHeader('access-control-allow-methods', 'GET, POST, DELETE')
  response.setHeader('access-control-allow-headers', headers['access-control-request-headers'] ?? '')
  response.setHeader('vary', 'origin')
}

export function languageOf({ headers }: IncomingMessage): Language {
  return String(headers['x-app-language']).startsWith('en') ? 'en' : 'ru'
}

/**
 * Breaks the connection in the middle of the answer. Before its first byte a browser would quietly send
 * the request again over a new connection, and the client would never notice the loss.
 */
export function breakOff(response: ServerResponse): void {
  response.writeHead(200, { 'content-type': 'application/json', 'content-length': 1000 })
  response.write('[', () => response.destroy())
}

/** The parts of a multipart body; none when it is something else. */
export async function readForm(call: Received, maxSize: number): Promise<FormData> {
  const body = new Uint8Array(await call.body(maxSize))
  const response = new Response(body, { headers: { 'content-type': call.headers['content-type'] ?? '' } })
  return response.formData().catch(() => new FormData())
}
