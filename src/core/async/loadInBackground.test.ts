/*
 * Drives the retry loop on a faked clock with a load that fails until told otherwise. The pause is
 * module state, which a successful load resets, so each test ends in success.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { loadInBackground } from '.'

const load = vi.fn<() => Promise<string>>()

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(logger, 'warn').mockReturnValue()
  load.mockReset().mockRejectedValue(new TypeError('Failed to fetch dynamically imported module'))
})

it('loads again until the code comes, ever more seldom, and tells the log once', async () => {
  const loaded = loadInBackground(load)
  await vi.advanceTimersByTimeAsync(30_000)
  // Tries come at 0, 10 and 30 seconds, as the pause doubles.
  expect(load).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(60 * 60_000)
  // Pauses stop growing at 120 seconds, which makes 34 tries by now.
  expect(load.mock.calls.length).toBeLessThan(40)
  expect(logger.warn).toHaveBeenCalledOnce()
  load.mockResolvedValue('code')
  await vi.advanceTimersByTimeAsync(120_000)
  expect(await loaded).toBe('code')
})

it('tries for all at one time, and at once when the connection is back', async () => {
  const first = loadInBackground(load)
  await vi.advanceTimersByTimeAsync(5_000)
  const second = loadInBackground(load)
  // Lets the second load fail and join the wait of the first.
  await vi.advanceTimersByTimeAsync(0)
  expect(vi.getTimerCount()).toBe(1)
  load.mockResolvedValue('code')
  window.dispatchEvent(new Event('online'))
  expect(await Promise.all([first, second])).toEqual(['code', 'code'])
  expect(vi.getTimerCount()).toBe(0)
})
