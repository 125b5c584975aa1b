/*
 * Checks the loop that loads a chunk, asks the customer and tries again, mostly by the order of
 * resolver calls. Two failures drive it: one without an address, which cannot lead to a question
 * to the server, and one that names a file, for which a stubbed `fetch` answers. `load` and the
 * resolver outlive a test, so the hooks set both back.
 */
import { ChunkLoadError } from '@/core/errors'
import { logger } from '@/core/logging'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { loadChunkWithRetry, provideChunkErrorResolver } from '.'

const failure = new TypeError('Failed to fetch dynamically imported module')
const load = vi.fn<() => Promise<{ default: string }>>()

beforeEach(() => {
  vi.spyOn(logger, 'error').mockReturnValue()
  load.mockReset().mockRejectedValue(failure)
})
afterEach(() => provideChunkErrorResolver(undefined))

it('loads again as often as the customer asks for it', async () => {
  const resolver = vi.fn<() => Promise<void>>().mockResolvedValue()
  provideChunkErrorResolver(resolver)
  // The `once` answers are used up before the rejection from `beforeEach`: two failures, then the
  // page. That makes two questions to the customer and two log entries.
  load.mockRejectedValueOnce(failure).mockRejectedValueOnce(failure).mockResolvedValueOnce({ default: 'page' })
  expect(await loadChunkWithRetry(load)).toBe('page')
  expect(resolver.mock.calls).toEqual([
    [failure, false],
    [failure, false],
  ])
  expect(logger.error).toHaveBeenCalledTimes(2)
})

const address = 'https://a.test/assets/page-1.js'
/**
 * The address after the colon is what the loader reads out of the message; without it `fetch`
 * would not be called.
 */
const lost = new TypeError(`Failed to fetch dynamically imported module: ${address}`)

/** The customer always wants to try again, until the application starts anew. Gives what happened, in order. */
async function retryWhile({ answers }: { answers: (number | 'lost' | 'loads')[] }) {
  const events: string[] = []
  provideChunkErrorResolver(async (_, needsRestart) => {
    events.push(needsRestart ? 'restart' : 'ask')
    if (needsRestart) throw new Error('Reload')
  })
  vi.stubGlobal('fetch', async () => {
    const answer = answers.shift()
    // The file comes back while the server is asked about it, so the next round of the loop
    // succeeds and ends.
    if (answer === 'loads') load.mockResolvedValue({ default: 'page' })
    if (answer === 'lost') throw new TypeError('Failed to fetch')
    return new Response('', { status: typeof answer === 'number' ? answer : 200 })
  })
  load.mockRejectedValue(lost)
  // A restart rejects, which ends the loop with an error; here the order of events is what counts.
  await loadChunkWithRetry(load).catch(() => {})
  return events
}

// With [200, 200] the first answer marks the file as there. The import fails again, the second
// answer confirms it, and the restart comes without another question. With 'lost' as second answer
// that proof is missing, so the customer is asked.
it.each([
  { what: 'comes after all', answers: ['loads'], events: ['ask'] },
  { what: 'is there, but cannot be imported', answers: [200, 200], events: ['ask', 'restart'] },
  { what: 'is there, but out of reach the next moment', answers: [200, 'lost', 'loads'], events: ['ask', 'ask'] },
  { what: 'is out of reach', answers: ['lost', 503, 'loads'], events: ['ask', 'ask', 'ask'] },
  { what: 'is gone with an older version', answers: [404], events: ['ask', 'restart'] },
] as const)('after "Retry" for a file that $what: $events', async ({ answers, events }) => {
  expect(await retryWhile({ answers: [...answers] })).toEqual(events)
})

it('starts anew once for each file that is gone', async () => {
  expect(await retryWhile({ answers: [404] })).toEqual(['ask', 'restart'])
  // The first call has left the address in `sessionStorage`, so this 404 brings no restart but a
  // second question.
  expect(await retryWhile({ answers: [404, 'loads'] })).toEqual(['ask', 'ask'])
})

it.each([
  { customer: 'gives up', resolver: () => Promise.reject(new Error('Snackbar canceled')) },
  { customer: 'cannot be asked yet', resolver: undefined },
])('fails when the customer $customer', async ({ resolver }) => {
  provideChunkErrorResolver(resolver)
  const error: unknown = await loadChunkWithRetry(load).catch((reason: unknown) => reason)
  expect(error).toBeInstanceOf(ChunkLoadError)
  expect(error).toMatchObject({ message: failure.message, originalError: failure, chunkPath: '' })
  expect(load).toHaveBeenCalledTimes(1)
})
