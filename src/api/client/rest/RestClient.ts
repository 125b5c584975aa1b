import { buildQueryString } from '@/core/async'
import { toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { BaseClient } from '../BaseClient'
import { ApiConnectionError, ApiError, ApiRequestAbortedError, ApiTechnicalError } from '../errors'
import { withoutQuery } from '../errors/ApiError'
import { exchange, type HttpRequest } from '../exchange'
import { mergeHeaders, type Headers } from '../headers'
import { describeShape, readRestAnswer } from './answer'

export interface RestRequestOptions<Answer> {
  /** The path behind the client's base URL, or an absolute URL for clients without one. */
  endpoint: string
  method?: string | undefined
  /** Texts, booleans, finite numbers and null; what else stands here is left out. */
  query?: Readonly<Record<string, unknown>> | undefined
  data?: unknown
  headers?: Headers | undefined
  /** Only the headers of this request go out. */
  notAddBaseHeaders?: boolean | undefined
  guard?: ((answer: unknown) => answer is Answer) | ((answer: unknown) => boolean) | undefined
  /** Knows the service's own error answers, which need no line in the log. */
  guardError?: ((answer: unknown) => boolean) | undefined
  silent?: boolean | undefined
  /** In milliseconds. Requests with files have more time than others. */
  requestTimeout?: number | undefined
  abortController?: AbortController | undefined
  /** Names the call for the reader; it is not sent. */
  id?: string | undefined
}

const defaultTimeout = 15_000
/** A photo of 4 MB takes 20 s over a mobile connection of medium strength, and some send several at once. */
const uploadTimeout = 180_000

const encode = (query: Readonly<Record<string, unknown>>): string =>
  buildQueryString(
    Object.fromEntries(
      Object.entries(query).map(([name, value]) => [
        name,
        typeof value === 'string' ? encodeURIComponent(value) : value,
      ]),
    ),
  )

/** Form data brings its own content type; anything else travels as JSON. */
const toBody = (data: unknown): BodyInit =>
  data instanceof FormData || data instanceof URLSearchParams ? data : JSON.stringify(data)

const untilAborted = (signal: AbortSignal | undefined): Promise<never> =>
  new Promise((_, reject) => {
    signal?.addEventListener('abort', () => reject(new ApiRequestAbortedError()), { once: true })
  })

/** Web requests with JSON answers. */
export class RestClient extends BaseClient {
  async request<Answer = unknown>(options: RestRequestOptions<Answer>): Promise<Answer> {
    const query = encode(options.query ?? {})
    const endpoint = options.endpoint + (query && `?${query}`)
    const method = options.method ?? this.getDefaultMethod() ?? 'GET'
    const signal = options.abortController?.signal
    const { silent = false } = options
    for (;;) {
      const { session } = BaseClient
      const request = this.createRequest(endpoint, method, options)
      try {
        return await this.attempt(request, options)
      } catch (reason) {
        const error = reason as ApiError
        error.silent = silent
        error.setOperationName(endpoint)
        const resolver = this.connectionErrorResolver
        if (!(error instanceof ApiConnectionError) || silent || !resolver) throw error
        this.debug.log(`Connection error Rest client: ${options.endpoint}`)
        try {
          await this.waitForCustomer(Promise.race([resolver(error), untilAborted(signal)]), method !== 'GET')
        } catch {
          if (!signal?.aborted) throw error
        }
        // What one customer sent must not arrive in the session of the next.
        if (method !== 'GET' && session !== BaseClient.session) throw error
      }
    }
  }

  private createRequest<Answer>(endpoint: string, method: string, options: RestRequestOptions<Answer>): HttpRequest {
    const base = options.notAddBaseHeaders ? [] : [this.getHeaders(), this.getCustomHeader()]
    return {
      address: this.getAddress(endpoint),
      method,
      credentials: this.getCredentials(),
      headers: mergeHeaders(...base, options.headers),
      ...(method !== 'GET' && options.data !== undefined && { body: toBody(options.data) }),
    }
  }

  /** Each attempt has an abort handle of its own: one that the time limit has used up would end the next at once. */
  private async attempt<Answer>(request: HttpRequest, options: RestRequestOptions<Answer>): Promise<Answer> {
    const signal = options.abortController?.signal
    const abort = new AbortController()
    const follow = (): void => abort.abort()
    signal?.addEventListener('abort', follow)
    if (signal?.aborted) follow()
    let status: number | undefined
    try {
      const timeout = options.requestTimeout ?? (request.body instanceof FormData ? uploadTimeout : defaultTimeout)
      const answer = await exchange(this.fetch, request, timeout, abort)
      status = answer.status
      return this.check(readRestAnswer(answer), request, options)
    } catch (reason) {
      const Kind = signal?.aborted ? ApiRequestAbortedError : ApiConnectionError
      const error = reason instanceof ApiError ? reason : new Kind({ originalError: toError(reason) })
      error.setExchange({ method: request.method, url: request.address }, { status })
      throw error
    } finally {
      signal?.removeEventListener('abort', follow)
    }
  }

  private check<Answer>(answer: unknown, { address }: HttpRequest, options: RestRequestOptions<Answer>): Answer {
    if (!options.guard || options.guard(answer)) return answer as Answer
    if (!options.guardError?.(answer)) {
      const shape = JSON.stringify(describeShape(answer))
      logger.error(`Response guard failed: url=${withoutQuery(address)}; response=${shape}`)
    }
    throw new ApiTechnicalError()
  }
}
