import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ApiError, GqlApiServiceError } from '../errors'
import { createFakeServer, json, stubStartupConfig, type Behaviour } from '../testing/fakeServer'
import { RequestPriority, type GqlRequestOptions } from '../types'
import { ApiClient } from './ApiClient'

const read = 'query getThing($options: Thing!) { queries { things { get(input: $options) { ts data } } } }'
const write = 'query doThing($options: Thing!) { mutations { things { do(input: $options) { ts data } } } }'

function createClient(behave?: Behaviour) {
  const server = createFakeServer(behave)
  const client = new ApiClient({ baseUrl: '/api-1', fetch: server.fetch })
  const call = (document: string, options?: unknown, requestOptions?: GqlRequestOptions) =>
    client.requestGraphql<{ node: { ts: number; data: unknown } }, unknown>(
      document,
      options === undefined ? {} : { options },
      (answer) => answer.node,
      requestOptions,
    )
  const getError = (...args: Parameters<typeof call>) =>
    call(...args).then(
      () => expect.unreachable('the call must fail'),
      (error: unknown) => error as ApiError,
    )
  return { server, client, call, getError }
}

const offline: Behaviour = () => {
  throw new TypeError('Failed to fetch')
}
const answerLost: Behaviour = (_, run) => {
  run()
  throw new TypeError('Failed to fetch')
}
const refuse =
  (extensions: object): Behaviour =>
  (batch) =>
    json(batch.map(({ id }) => ({ id, errors: [{ message: 'refused', extensions }] })))

beforeEach(() => {
  stubStartupConfig()
  vi.useFakeTimers()
})

describe('batches', () => {
  it('asks once for equal calls, and in one request for what comes together', async () => {
    const { server, call } = createClient()
    const answers = Promise.all([call(read, { a: 1, b: [2] }), call(read, { b: [2], a: 1 }), call(read)])
    await vi.advanceTimersByTimeAsync(40)
    expect(await answers).toEqual([{ a: 1, b: [2], ts: 0 }, { a: 1, b: [2], ts: 0 }, { ts: 0 }])
    expect(server.requests).toHaveLength(1)
    expect(server.requests[0]).toMatchObject([
      { operationName: 'getThing', query: read, variables: { options: { a: 1, b: [2], ts: 0 } } },
      { variables: { options: { ts: 0 } } },
    ])
  })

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
})
