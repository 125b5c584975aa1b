import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { useFirstLoad, type FirstLoadOptions } from './useFirstLoad'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function open(options?: FirstLoadOptions) {
  const load = vi.fn<(silent: boolean) => Promise<void>>().mockRejectedValue(new Error('lost'))
  const errorHandler = vi.fn()
  function setup() {
    useFirstLoad(load, options)
    return () => null
  }
  return { load, errorHandler, page: mount({ setup }, { global: { config: { errorHandler } } }) }
}

it('tells of the first failure, and repeats silently until a run succeeds', async () => {
  const { load, errorHandler } = open()
  await vi.advanceTimersByTimeAsync(10_000)
  load.mockResolvedValue()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load.mock.calls.flat()).toEqual([false, true, true])
  expect(errorHandler).toHaveBeenCalledOnce()
})

it('counts as failed until a run succeeds, and a retry takes the place of the waiting repeat', async () => {
  const load = vi.fn<(silent: boolean) => Promise<void>>().mockRejectedValue(new Error('lost'))
  const scope = effectScope()
  const { failure, retry } = scope.run(() => useFirstLoad(load, { isFailureDropped: true }))!
  await vi.advanceTimersByTimeAsync(15_000)
  expect(failure.value).toBeTruthy()

  load.mockResolvedValue()
  await retry()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(failure.value).toBeUndefined()
  expect(load.mock.calls.flat()).toEqual([false, true, false])
  scope.stop()
})

it.each([0, 5_000])('does not repeat for a page that closes after %i ms', async (time) => {
  const { load, page } = open()
  if (time) await vi.advanceTimersByTimeAsync(time)
  page.unmount()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledOnce()
})

it('loads only while its condition holds, and can keep a failure to itself', async () => {
  const isDue = shallowRef(false)
  const { load, errorHandler } = open({ when: () => isDue.value, isFailureDropped: true })
  isDue.value = true
  await vi.advanceTimersByTimeAsync(5_000)
  isDue.value = false
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledOnce()
  expect(errorHandler).not.toHaveBeenCalled()
})
