/*
 * Checks that an answer arriving in pieces is decoded as one text.
 */
import { expect, it } from 'vitest'
import { exchange } from './exchange'

it('reads a letter whose bytes come in two pieces', async () => {
  const bytes = new TextEncoder().encode('"Зарн"')
  const body = new ReadableStream<Uint8Array>({
    start(stream) {
      // The quote takes one byte and "З" two, so this cut falls inside the letter.
      stream.enqueue(bytes.slice(0, 2))
      stream.enqueue(bytes.slice(2))
      stream.close()
    },
  })
  const request = { address: '/line', method: 'GET', credentials: 'omit', headers: {} } as const
  const answer = await exchange(async () => new Response(body), request, 60_000, new AbortController())
  expect(answer).toEqual({ status: 200, body: '"Зарн"' })
})
