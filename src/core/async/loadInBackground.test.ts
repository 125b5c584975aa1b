import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { loadInBackground } from '.'

it('loads again until the connection is back, and tells the log once', async () => {
  vi.useFakeTimers()
  const warn = vi.spyOn(logger, 'warn').mockReturnValue()
  const offline = new TypeError('Failed to fetch dynamically imported module')
  const load = vi.fn<() => Promise<string>>().mockResolvedValue('code')
  load.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
  const loaded = loadInBackground(load)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await loaded).toBe('code')
  expect(load).toHaveBeenCalledTimes(3)
  expect(warn).toHaveBeenCalledOnce()
})
