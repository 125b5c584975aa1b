import { noop } from '@/core/async'
import { getBootstrapTranslations } from '@/core/errors'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { BaseClientOptions, Fetch } from '../BaseClient'
import type { ApiError } from '../errors'
import { ApiClient } from '../graphql/ApiClient'
import { json, stubStartupConfig } from '../testing/fakeServer'
import { RestClient } from './RestClient'

beforeEach(() => {
  stubStartupConfig()
  vi.useFakeTimers()
})

/**
 * Options are spread last, so a test can replace the base URL, the method or fetch. With a fetch
 * of its own, the client no longer calls the returned mock, and counting calls on that mock would
 * prove nothing.
 */
function createClient(options: BaseClientOptions = {}) {
  const fetch = vi.fn<Fetch>().mockImplementation(async () => json('ok'))
  return { fetch, client: new RestClient({ baseUrl: '/api-2', method: 'GET', fetch, ...options }) }
}
/**
 * Both handlers go to one `then`, so the error thrown for an unexpected success is not caught by
 * the second handler and still fails the test.
 */
const getError = (answer: Promise<unknown>) =>
  answer.then(
    () => expect.unreachable('the request must fail'),
    (error: unknown) => error as ApiError,
  )
/** A request that only its abort ends. */
const hang: Fetch = (_, { signal }) =>
  new Promise((_resolve, reject) => {
    // Rejects with an AbortError as the platform's fetch does, so the client has to tell from the
    // caller's signal whether the time limit or the caller ended it.
    signal?.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError')))
  })

describe('a request', () => {
  it('encodes each value of the query once', async () => {
    const { client, fetch } = createClient()
    // Strings are encoded before the query is built: the percent sign must become %25 and not
    // %2525. Undefined and the list vanish, the empty text leaves its bare name, and null is
    // written as a word.
    const query = { q: 'a&b=1 %', limit: undefined, flag: false, list: [1], empty: '', none: null, page: 2 }
    expect(await client.request({ endpoint: '/line', query })).toBe('ok')
    expect(fetch.mock.calls[0]?.[0]).toBe(
      'https://zarn.example/api-2/line?q=a%26b%3D1%20%25&flag=false&empty&none=null&page=2',
    )
  })

  it.each([
    { method: 'GET', data: { a: 1 }, body: undefined },
    { method: 'POST', data: { a: 1, b: undefined }, body: '{"a":1}' },
    { method: 'POST', data: new URLSearchParams('a=1'), body: new URLSearchParams('a=1') },
    { method: 'POST', data: undefined, body: undefined },
  ])('with $method and $data has the body $body', async ({ method, data, body }) => {
    const { client, fetch } = createClient()
    await client.request({ endpoint: '', method, data })
    expect(fetch.mock.calls[0]?.[1].body).toEqual(body)
  })

  it('carries the present custom headers once, and only its own when asked', async () => {
    const { client, fetch } = createClient({ headers: { 'X-APP-THEME': 'dark', 'X-APP-OS': 'android' } })
    await client.request({ endpoint: '' })
    // The name differs in case from the one given at the start. Names are lower-cased before
    // merging, so the later value replaces the earlier one instead of travelling beside it.
    client.setCustomHeaders({ 'X-App-Theme': 'light' })
    await client.request({ endpoint: '', headers: { 'X-Own': '1' } })
    await client.request({ endpoint: '', headers: { 'X-Own': '1' }, notAddBaseHeaders: true })
    expect(fetch.mock.calls.map(([, { headers }]) => headers)).toEqual([
      { 'x-app-theme': 'dark', 'x-app-os': 'android' },
      { 'x-app-theme': 'light', 'x-app-os': 'android', 'x-own': '1' },
      { 'x-own': '1' },
    ])
  })
})

const { DUV2_CONNECTION_ERROR_DESCRIPTION: lost, DUV2_ERROR_503_TITLE_V2: away } = getBootstrapTranslations()

// The order of the checks decides these rows. A body with both message and errorCode counts before
// the status, so SESSION with 503 stays an ApiError, while code 502 inside a body sent with 200
// means unavailable. Only without such a body does the status 503 decide. Empty or absent messages
// fall back to the connection text.
it.each([
  { answer: json({ message: 'gone', errorCode: 'MISSING' }), name: 'ApiError', code: 'MISSING', message: 'gone' },
  { answer: json({ message: '', errorCode: 'SESSION' }, 503), name: 'ApiError', code: 'SESSION', message: lost },
  { answer: json({ message: 'no', errorCode: 'IP_BLOCKED', code: 1 }), name: 'ApiIpBlockedError', message: 'no' },
  { answer: json({ message: 'm', errorCode: 'X', code: 502 }), name: 'ApiServiceUnavailableError', message: away },
  { answer: json({ message: 'm', errorCode: '' }), name: 'ApiTechnicalError', message: 'm' },
  { answer: new Response('<html>', { status: 503 }), name: 'ApiServiceUnavailableError', message: away },
  { answer: json({ message: 'bad' }, 400), name: 'ApiError', code: 'UNEXPECTED_ERROR', message: 'bad' },
  { answer: json({ errorCode: 'BAD' }, 400), name: 'ApiError', code: 'BAD', message: lost },
  { answer: new Response('<html>', { status: 404 }), name: 'ApiConnectionError', message: lost },
  { answer: new Response('<html>'), name: 'ApiConnectionError', message: lost },
])('gives $name $code for an answer of $answer.status', async ({ answer, name, code = expect.anything(), message }) => {
  const { client } = createClient({ fetch: async () => answer })
  const guard = vi.fn<() => boolean>()
  const error = await getError(client.request({ endpoint: '/x', query: { a: 1 }, silent: true, guard }))
  expect(error).toMatchObject({ name, message, code: { code }, silent: true, operationName: '/x?a=1' })
  expect(error.toJSON().meta).toMatchObject({ request: { method: 'GET' }, response: { status: answer.status } })
  // The error is thrown while the answer is read, before the guard gets its turn, so guards never
  // have to know error bodies.
  expect(guard).not.toHaveBeenCalled()
})

it('logs a refused answer by its form, never by its contents, unless the answer is a known refusal', async () => {
  vi.spyOn(console, 'warn').mockImplementation(noop)
  const log = vi.spyOn(console, 'error').mockImplementation(noop)
  const { client } = createClient({ fetch: async () => json({ list: [{ name: 'Maria' }], sum: 5 }) })
  const request = { endpoint: '/x', query: { q: 'Lenina 5' }, guard: () => false }
  // An answer that guardError recognises fails with the same error but writes no log line; the
  // second request, without guardError, must write exactly one.
  expect(await getError(client.request({ ...request, guardError: () => true }))).toMatchObject({
    name: 'ApiTechnicalError',
  })
  expect(log).not.toHaveBeenCalled()
  await getError(client.request(request))
  expect(log.mock.calls.join()).toBe(
    'Response guard failed: url=https://zarn.example/api-2/x; response={"list":[{"name":"string"}],"sum":"number"}',
  )
})

it.each([
  { what: 'files', data: new FormData(), seconds: 180 },
  { what: 'anything else', data: { a: 1 }, seconds: 15 },
])('gives $what $seconds s to arrive', async ({ data, seconds }) => {
  const { client } = createClient({ fetch: hang })
  const ended = vi.fn()
  // No resolver is set here, so the first time-out is final and the promise settles at the limit:
  // still pending at 14,999 ms, ended at 15,000 ms.
  void getError(client.request({ endpoint: '/x', method: 'POST', data })).then(ended)
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1)
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(ended).toHaveBeenCalledOnce()
})

describe('a lost connection', () => {
  it('is tried anew after the time limit, also when the caller holds an abort handle', async () => {
    const { client, fetch } = createClient()
    fetch.mockImplementationOnce(hang)
    client.setConnectionErrorResolver(() => Promise.resolve())
    // The time limit aborts a handle made for that attempt, not the caller's. The failure
    // therefore counts as a lost connection, the resolver is asked, and the second attempt starts
    // with a fresh handle.
    const answer = client.request({ endpoint: '/x', requestTimeout: 500, abortController: new AbortController() })
    await vi.advanceTimersByTimeAsync(500)
    expect(await answer).toBe('ok')
    expect(fetch).toHaveBeenCalledTimes(2)
  })

  it.each([
    { when: 'while it is under way', send: hang, asked: 0 },
    { when: 'while the customer is asked', send: () => Promise.reject(new TypeError('Failed to fetch')), asked: 1 },
  ])('ends at once when the caller gives up $when', async ({ send, asked }) => {
    const { client } = createClient({ fetch: send })
    const resolver = vi.fn<() => Promise<void>>().mockReturnValue(new Promise(noop))
    client.setConnectionErrorResolver(resolver)
    const abortController = new AbortController()
    const failure = getError(client.request({ endpoint: '/x', abortController }))
    // Gives the first attempt time to fail and reach the resolver, which never settles; from there
    // only the abort can end the wait. The loop then makes one more attempt, which sees the
    // aborted signal and reports the abort.
    await vi.advanceTimersByTimeAsync(100)
    abortController.abort()
    expect(await failure).toMatchObject({ name: 'ApiRequestAbortedError', operationName: '/x' })
    expect(resolver).toHaveBeenCalledTimes(asked)
  })

  it.each([
    { silent: true, asked: 0 },
    { silent: false, asked: 1 },
  ])('fails with its own error when nobody tries again (silent $silent)', async ({ silent, asked }) => {
    const { client } = createClient({ fetch: () => Promise.reject(new TypeError('Failed to fetch')) })
    // The resolver's own rejection must not reach the caller, who gets the connection error that
    // led to the question. Silent requests fail without asking.
    const resolver = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('closed'))
    client.setConnectionErrorResolver(resolver)
    expect(await getError(client.request({ endpoint: '/x', silent }))).toMatchObject({ name: 'ApiConnectionError' })
    expect(resolver).toHaveBeenCalledTimes(asked)
  })

  it.each([
    { method: 'POST', sent: 1 },
    { method: 'GET', sent: 2 },
  ])('in the next session a $method is sent $sent times in all', async ({ method, sent }) => {
    const { client, fetch } = createClient()
    fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    // The session number stands on BaseClient and is shared, so clearing the queue of another
    // client also counts here. The POST then fails instead of being repeated, while a GET may go
    // out again.
    client.setConnectionErrorResolver(async () => new ApiClient().clearQueue())
    await client.request({ endpoint: '/document', method, data: {} }).catch(noop)
    expect(fetch).toHaveBeenCalledTimes(sent)
  })
})
