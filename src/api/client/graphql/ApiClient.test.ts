/*
 * Runs ApiClient against a fake server under fake timers, and checks both the batches that go out
 * and what the callers get back. `createClient` ties one server to one client. A test that relies
 * on the send timer starts its calls, moves the clock on and awaits the answers only then, since
 * awaiting first would hang. A `Behaviour` decides what becomes of a batch: it may call `run` to
 * have the server carry it out, and `server.behave` can be swapped halfway through a test. The
 * table `troubles` pairs behaviours with the outcome that a caller must see, and other tests
 * borrow from it.
 */
import { noop } from '@/core/async'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ApiError } from '../errors'
import { createFakeServer, json, stubStartupConfig, type Behaviour } from '../testing/fakeServer'
import { RequestPriority, type GqlRequestOptions } from '../types'
import { ApiClient } from './ApiClient'

/**
 * Both documents open with the keyword `query`, so that word cannot tell the client that the
 * second one is a write.
 */
const read = 'query getThing($options: Thing!) { queries { things { get(input: $options) { ts data } } } }'
const write = 'query doThing($options: Thing!) { mutations { things { do(input: $options) { ts data } } } }'

function createClient(behave?: Behaviour) {
  const server = createFakeServer(behave)
  const client = new ApiClient({ baseUrl: '/api-1', fetch: server.fetch })
  // Without options the variables are `{}`, and the client still adds `ts: 0` to a read. The
  // selector picks the node, from which `readData` then takes `data`.
  const call = (document: string, options?: unknown, requestOptions?: GqlRequestOptions) =>
    client.requestGraphql<{ node: { ts: number; data: unknown } }, unknown>(
      document,
      options === undefined ? {} : { options },
      (answer) => answer.node,
      requestOptions,
    )
  // Turns the rejection into a value. The handler is attached before the clock moves, so a call
  // that fails while timers advance is not reported as an unhandled rejection.
  const getError = (...args: Parameters<typeof call>) =>
    call(...args).then(
      () => expect.unreachable('the call must fail'),
      (error: unknown) => error as ApiError,
    )
  return { server, client, call, getError }
}

/**
 * Refuses item by item inside a well-formed batch answer, so the error is found by `readItemError`
 * and not by `readBatchAnswer`.
 */
const refuse =
  (extensions: object): Behaviour =>
  (batch) =>
    json(batch.map(({ id }) => ({ id, errors: [{ message: 'refused', extensions }] })))
const fail =
  (reason: Error): Behaviour =>
  () => {
    throw reason
  }
/**
 * The server does the work, but the client sees the same error as with no network. Only the
 * operation's id can then keep a repeated write from being done twice.
 */
const answerLost: Behaviour = (_, run) => {
  run()
  throw new TypeError('Failed to fetch')
}
/**
 * The body is not JSON, so the status alone decides which error `readBatchAnswer` throws.
 */
const page =
  (status: number): Behaviour =>
  () =>
    new Response('<html>', { status })
/**
 * A single object where a list of items is expected: the whole batch fails through `toBatchError`.
 */
const record =
  (body: object, status?: number): Behaviour =>
  () =>
    json(body, status)

/**
 * `posts` and `asks` hold for the default `retry` and a call that is not silent. With `retry: 0`
 * the test expects one post and no question, whatever the row says.
 */
interface Trouble {
  behave: Behaviour
  name: string
  /** How often the operation goes out. */
  posts: number
  /** The customer is asked whether to try again. */
  asks?: boolean
}
/**
 * Four posts are the first one and the three repeats of the default `retry`: `fail` queues again
 * while attempts <= 3, and the fourth failure ends the call. One post means that the error is not
 * among the repeatable ones. An abort is not repeated by itself, yet ApiClient counts it as a lost
 * connection and asks. A `maxSize` of 0 is ignored by `setMaxBatchQueueSize`, so that batch goes
 * out unchanged until its repeats are used up.
 */
const troubles = {
  'no network': { behave: fail(new TypeError('Failed to fetch')), name: 'ApiConnectionError', posts: 4, asks: true },
  'no answer': { behave: () => new Promise<never>(() => {}), name: 'ApiConnectionError', posts: 4, asks: true },
  'an abort': {
    behave: fail(new DOMException('Aborted', 'AbortError')),
    name: 'ApiRequestAbortedError',
    posts: 1,
    asks: true,
  },
  'a page': { behave: page(200), name: 'ApiTechnicalError', posts: 4 },
  'a page with 503': { behave: page(503), name: 'ApiServiceUnavailableError', posts: 4 },
  'a record with 502': { behave: record({ errorCode: 'OTHER' }, 502), name: 'ApiServiceUnavailableError', posts: 4 },
  'a record': { behave: record({ errorCode: 'OTHER', message: '' }), name: 'GqlApiResponseError', posts: 1 },
  'another form': { behave: () => json('?'), name: 'GqlApiResponseError', posts: 1 },
  'a blocked address': { behave: record({ errorCode: 'IP_BLOCKED' }, 503), name: 'ApiIpBlockedError', posts: 1 },
  'an unknown hash': {
    behave: record({ errorCode: 'UNKNOWN_REQUEST_HASH' }),
    name: 'GqlApiUnknownHashError',
    posts: 4,
  },
  'no hashing': {
    behave: record({ errorCode: 'REQUEST_HASHING_IS_DISABLED' }),
    name: 'GqlApiHashingDisabledError',
    posts: 4,
  },
  'a batch too large': {
    behave: record({ errorCode: 'INVALID_REQUESTS_NUMBER', maxSize: 0 }),
    name: 'GqlApiBatchSizeError',
    posts: 4,
  },
  'no item': { behave: () => json([]), name: 'GqlApiSubRequestError', posts: 1 },
  'a gateway code': { behave: refuse({ errorCode: 'INVALID_CODE', code: 500 }), name: 'ApiTechnicalError', posts: 4 },
  'a gateway code 503': {
    behave: refuse({ errorCode: 'INVALID_CODE', code: 503 }),
    name: 'ApiServiceUnavailableError',
    posts: 4,
  },
  'a refusal': { behave: refuse({ errorCode: 'LIMIT_EXCEEDED' }), name: 'GqlApiServiceError', posts: 1 },
  'invalid input': {
    behave: refuse({ errorCode: 'ACCESS_DENIED', classification: 'ValidationError' }),
    name: 'GqlApiServiceError',
    posts: 1,
  },
  'a lost session': { behave: refuse({ errorCode: 'ACCESS_DENIED' }), name: 'GqlApiAccessDeniedError', posts: 1 },
  'a second factor': { behave: refuse({ errorCode: 'G2SV_REQUIRED' }), name: 'GqlApiG2svRequiredError', posts: 1 },
  'a captcha': { behave: refuse({ errorCode: 'CAPTCHA_NEEDED' }), name: 'GqlApiCaptchaRequiredError', posts: 1 },
  'a suspension': { behave: refuse({ errorCode: 'SERVICE_SUSPENDED' }), name: 'GqlApiServiceSuspendedError', posts: 1 },
} satisfies Record<string, Trouble>

// The send timer runs on `setTimeout`, so it sends nothing until a test moves the clock.
beforeEach(() => {
  stubStartupConfig()
  vi.useFakeTimers()
})

describe('batches', () => {
  it('asks once for equal calls, and in one request for what comes together', async () => {
    const { server, call } = createClient()
    // The first two differ only in the order of their keys. Their stable JSON is the same, so they
    // share one operation, and three calls make two items.
    const answers = Promise.all([call(read, { a: 1, b: [2] }), call(read, { b: [2], a: 1 }), call(read)])
    // The timer wakes after 5 ms, finds 15 of the 20 ms of gathering left and sends at 20, so 40
    // ms cover one round.
    await vi.advanceTimersByTimeAsync(40)
    expect(await answers).toEqual([{ a: 1, b: [2], ts: 0 }, { a: 1, b: [2], ts: 0 }, { ts: 0 }])
    expect(server.requests).toHaveLength(1)
    expect(server.requests[0]).toMatchObject([
      { operationName: 'getThing', query: read, variables: { options: { a: 1, b: [2], ts: 0 } } },
      { variables: { options: { ts: 0 } } },
    ])
  })

  // The rows expect that two writes do not share a batch while a read may ride with the first,
  // that a higher priority goes to the front although it was queued later, and that a sixth
  // operation exceeds the initial limit of five.
  it.each([
    {
      calls: [
        [write, 'w1'],
        [read, 'r'],
        [write, 'w2'],
      ],
      batches: [['w1', 'r'], ['w2']],
    },
    {
      calls: [
        [write, 'w', RequestPriority.LOW],
        [read, 'r', RequestPriority.HIGH],
      ],
      batches: [['r', 'w']],
    },
    {
      calls: [1, 2, 3, 4, 5, 6].map((n) => [read, `${n}`]),
      batches: [['1', '2', '3', '4', '5'], ['6']],
    },
  ] as { calls: [string, string, RequestPriority?][]; batches: string[][] }[])(
    'sends $calls.length operations as $batches',
    async ({ calls, batches }) => {
      const { server, call } = createClient()
      const answers = calls.map(([document, id, priority]) => call(document, {}, { id, priority }))
      await vi.advanceTimersByTimeAsync(40)
      await Promise.all(answers)
      expect(server.requests.map((batch) => batch.map(({ id }) => id))).toEqual(batches)
    },
  )

  it('sends what nobody waits for apart, so that it holds up nobody', async () => {
    const { server, call } = createClient((batch, run) =>
      batch.some(({ id }) => id === 'hangs') ? new Promise<never>(noop) : run(),
    )
    // This promise does not settle, so it must not be awaited. If 'awaited' shared its request,
    // the `await answer` below would hang too.
    void call(read, { n: 1 }, { id: 'hangs', silent: true })
    const answer = call(read, { n: 2 }, { id: 'awaited' })
    void call(read, { n: 3 }, { silent: true })
    await vi.advanceTimersByTimeAsync(40)
    expect(await answer).toEqual({ n: 2, ts: 0 })
    expect(server.requests).toHaveLength(2)
  })

  it('leaves at once when flushed, without waiting for answers', async () => {
    const { server, client, call } = createClient(troubles['no answer'].behave)
    for (let n = 1; n <= 6; n += 1) void call(read, { n })
    // The clock stands still here: `flush` must get all six out without the send timer, and
    // without answers, which do not come.
    await client.flush()
    expect(server.requests.map(({ length }) => length)).toEqual([5, 1])
  })

  it('sends each fragment once, however often the document holds it', async () => {
    const { server, call } = createClient()
    const inner = 'fragment Inner on I { id }'
    const outer = 'fragment Outer on O { inner { ...Inner } }'
    // `Inner` is spread twice and also defined twice. The expected query holds it once, with the
    // line breaks folded into single spaces.
    const answer = call(`query getThing {
      queries { a { ...Outer ...Inner } } }
      ${outer} ${inner}${inner}`)
    await vi.advanceTimersByTimeAsync(40)
    await answer
    expect(server.requests[0]?.[0]?.query).toBe(
      `query getThing { queries { a { ...Outer ...Inner } } } ${outer} ${inner}`,
    )
  })
})

describe('failures', () => {
  async function getOutcome(trouble: keyof typeof troubles, document: string, requestOptions: GqlRequestOptions) {
    vi.spyOn(console, 'warn').mockImplementation(noop)
    const { server, client, getError } = createClient(troubles[trouble].behave)
    // A resolver that rejects stands for a customer who declines. ApiClient then throws the
    // original error, so no second round adds to the posts.
    const resolver = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('closed'))
    client.setConnectionErrorResolver(resolver)
    const failure = getError(document, {}, requestOptions)
    // Long enough for the slowest row: four posts without an answer, each given the default
    // timeout of 15 seconds, take 60 seconds.
    await vi.advanceTimersByTimeAsync(70_000)
    const error = await failure
    // Each repeat must carry the id of the first post, for that is how the server recognises it.
    expect(new Set(server.requests.map(([item]) => item?.id)).size).toBe(1)
    // `retries` counts all sends, the first included: it is 4 for 'no network' and 1 for 'a
    // refusal'.
    expect(error.getSerializable().meta).toMatchObject({ retries: server.requests.length })
    return { error, posts: server.requests.length, asks: resolver.mock.calls.length > 0 }
  }

  it.each(Object.keys(troubles) as (keyof typeof troubles)[])('end as they should: %s', async (kind) => {
    const { name, posts, asks = false }: Trouble = troubles[kind]
    for (const silent of [false, true]) {
      for (const document of [read, write]) {
        // While `retry` is above 0, `fail` leaves `isMutation` false even for a write. A silent
        // call gets its error without the resolver being asked.
        expect(await getOutcome(kind, document, { silent })).toMatchObject({
          posts,
          asks: asks && !silent,
          error: { name, silent, isMutation: false },
        })
        // Nobody repeats this one, so of a write the customer must hear.
        expect(await getOutcome(kind, document, { silent, retry: 0 })).toMatchObject({
          posts: 1,
          asks: false,
          error: { name, silent, isMutation: document === write },
        })
      }
    }
  })

  it('breaks no neighbour in the batch', async () => {
    const { call, getError } = createClient((batch) =>
      json(
        batch.map(({ id }) => {
          if (id === 'bad') return { id, errors: [{ extensions: { errorCode: 'ACCESS_DENIED' } }] }
          // For the null, `matchItems` finds an item neither by name nor by place, so only this
          // operation fails, with GqlApiSubRequestError.
          return id === 'strange' ? null : { id, data: { node: { ts: 1, data: id } } }
        }),
      ),
    )
    const others = Promise.all([call(read, {}, { id: 'first' }), call(read, {}, { id: 'last' })])
    const errors = Promise.all([getError(read, {}, { id: 'bad' }), getError(read, {}, { id: 'strange' })])
    await vi.advanceTimersByTimeAsync(40)
    expect(await others).toEqual(['first', 'last'])
    expect((await errors).map(({ name }) => name)).toEqual(['GqlApiAccessDeniedError', 'GqlApiSubRequestError'])
  })

  it('gives each of those who share a call an error of their own', async () => {
    const { server, getError } = createClient(troubles['a refusal'].behave)
    // Silence is no part of the key, so the three join one operation. The first caller gets the
    // error itself and the others get clones, each with its own `silent`.
    const failures = Promise.all([getError(read), getError(read, {}, { silent: true }), getError(read)])
    await vi.advanceTimersByTimeAsync(40)
    const errors = await failures
    expect(server.requests).toHaveLength(1)
    expect(new Set(errors).size).toBe(3)
    expect(errors.map((error) => error.silent)).toEqual([false, true, false])
  })

  it('learns the size of a batch from the server', async () => {
    const { server, call } = createClient((batch, run) =>
      batch.length > 2 ? json({ errorCode: 'INVALID_REQUESTS_NUMBER', message: 'too many', maxSize: 2 }) : run(),
    )
    const answers = Promise.all([1, 2, 3, 4].map((n) => call(read, { n })))
    // Time for two rounds: four operations are refused together, the limit drops from 5 to 2, and
    // they go out again in pairs.
    await vi.advanceTimersByTimeAsync(100)
    expect(await answers).toMatchObject([{ n: 1 }, { n: 2 }, { n: 3 }, { n: 4 }])
    expect(server.requests.map(({ length }) => length)).toEqual([4, 2, 2])
  })
})

describe('a lost connection', () => {
  it('sends the same operation again when the customer tries again', async () => {
    const { server, client, call } = createClient(answerLost)
    client.setConnectionErrorResolver(async () => {
      server.behave = (_, run) => run()
    })
    const form = { stake: 10 }
    const answer = call(write, form)
    // `createCall` has already turned the options into text, so a later change of the form must
    // not reach the server, not even with a repeat.
    form.stake = 9999
    await vi.advanceTimersByTimeAsync(200)
    expect(await answer).toEqual({ stake: 10 })
    // Four posts whose answers are lost, then one after the customer tries again. It keeps the id,
    // so the server answers it without carrying the write out a second time.
    expect(server.requests).toHaveLength(5)
    expect(server.carriedOut).toHaveLength(1)
  })

  it('carries 1,000 writes out once each, whatever answers get lost', async () => {
    // A fixed sequence that looks random: a third of the requests and a third of the answers get lost.
    let seed = 1
    // From seed 1 the first values are about 0.000008, 0.13 and 0.76: two lost requests, then one
    // that is answered. The products stay below 2^53, so the arithmetic is exact and each run is
    // the same.
    const random = () => (seed = (seed * 16_807) % 2_147_483_647) / 2_147_483_647
    const { server, client, call } = createClient((batch, run) => {
      const luck = random()
      return luck < 0.33 ? fail(new TypeError('lost'))(batch, run) : luck < 0.66 ? answerLost(batch, run) : run()
    })
    // About 19 in 100 writes fail four times in a row (0.66 to the fourth power) and get through
    // only because the customer tries again.
    client.setConnectionErrorResolver(() => Promise.resolve())
    const stakes = Array.from({ length: 1000 }, (_, stake) => stake)
    const answers = Promise.all(stakes.map((stake) => call(write, { stake })))
    await vi.advanceTimersByTimeAsync(5000)
    expect(await answers).toEqual(stakes.map((stake) => ({ stake })))
    // Writes that needed repeats are carried out later, so the order is restored before comparing.
    // A missing or doubled stake would still show.
    const done = server.carriedOut.map(({ variables }) => (variables.options as { stake: number }).stake)
    expect(done.sort((a, b) => a - b)).toEqual(stakes)
    // Without losses 1,000 requests would do, so this proves that the repeats really took place.
    expect(server.requests.length).toBeGreaterThan(2000)
  })
})

it('does not repeat a write that the server has forgotten, and says so', async () => {
  const { server, client, getError } = createClient(answerLost)
  client.setConnectionErrorResolver(async () => {
    server.behave = (_, run) => run()
    // The repeat keeps the `createdAt` of the first call. Ten minutes on, `giveUpWrites` finds it
    // too old and ends it before it is sent, which is why two posts remain the total.
    vi.setSystemTime(Date.now() + 10 * 60_000)
  })
  const failure = getError(write, { stake: 1 }, { retry: 1 })
  await vi.advanceTimersByTimeAsync(200)
  expect(await failure).toMatchObject({ name: 'ApiConnectionError', isMutation: true })
  expect(server.requests).toHaveLength(2)
})

// A node without `data`, a node that is no record, and an error code that cannot be turned into a
// property key, so that looking it up throws. `answer` catches all three.
it.each([
  { data: { node: {} } },
  { data: { node: 'ERROR' } },
  { errors: [{ extensions: { errorCode: { toString: 1 } } }] },
])('fails a call that is answered with %j', async (item) => {
  const { getError } = createClient((batch) => json(batch.map(({ id }) => ({ id, ...item }))))
  const failure = getError(read)
  await vi.advanceTimersByTimeAsync(40)
  expect(await failure).toMatchObject({ name: 'GqlApiSubRequestError' })
})

describe('the end of a session', () => {
  it('fails what waits and what is under way at once, and starts afresh', async () => {
    const { server, client, call, getError } = createClient(troubles['no answer'].behave)
    const resolver = vi.fn<() => Promise<void>>()
    client.setConnectionErrorResolver(resolver)
    const sent = getError(write, { stake: 1 })
    await vi.advanceTimersByTimeAsync(40)
    const waiting = getError(read)
    client.clearQueue()
    server.behave = (_, run) => run()
    // `clearQueue` has emptied `open`, so this equal read starts an operation of its own and does
    // not join the one that was ended.
    const next = call(read)
    expect(await Promise.all([sent, waiting])).toMatchObject([
      { name: 'ApiRequestAbortedError', operationName: 'doThing', isMutation: false },
      { name: 'ApiRequestAbortedError', operationName: 'getThing' },
    ])
    await vi.advanceTimersByTimeAsync(40)
    expect(await next).toEqual({ ts: 0 })
    // `abandon` sets `retry` to 0, so ApiClient passes the abort on without asking, although it
    // counts aborts as lost connections.
    expect(resolver).not.toHaveBeenCalled()
    expect(server.carriedOut.map(({ operationName }) => operationName)).toEqual(['getThing'])
  })

  it('keeps a write that waits for the connection out of the next session; a read goes on', async () => {
    const { server, client, call, getError } = createClient(troubles['no network'].behave)
    // The promise's executor runs at once, so `retry` is its `resolve` long before it is called
    // below.
    let retry = noop
    const customer = new Promise<void>((resolve) => {
      retry = resolve
    })
    client.setConnectionErrorResolver(() => customer)
    const failure = getError(write, { stake: 1 })
    const answer = call(read)
    await vi.advanceTimersByTimeAsync(200)
    // Both calls have used up their posts and wait in ApiClient's loop, outside the queue, so
    // `clearQueue` cannot end them directly. After the retry, the session kept in the call stops
    // the write; `isLeftBehind` lets a read pass.
    client.clearQueue()
    server.behave = (_, run) => run()
    retry()
    await vi.advanceTimersByTimeAsync(40)
    expect(await failure).toMatchObject({ name: 'ApiRequestAbortedError' })
    expect(await answer).toEqual({ ts: 0 })
    expect(server.carriedOut).toHaveLength(1)
  })
})
