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
  load.mockRejectedValueOnce(failure).mockRejectedValueOnce(failure).mockResolvedValueOnce({ default: 'page' })
  expect(await loadChunkWithRetry(load)).toBe('page')
  expect(resolver.mock.calls).toEqual([
    [failure, false],
    [failure, false],
  ])
  expect(logger.error).toHaveBeenCalledTimes(2)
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
