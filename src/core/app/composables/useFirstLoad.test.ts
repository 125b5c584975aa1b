/*
 * Checks `useFirstLoad` within a mounted component, with a load that fails until a test lets it
 * succeed. `open` returns the load, the application's error handler and the composable's result,
 * so that a test can compare what the page sees with what the application hears.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { useFirstLoad, type FirstLoadOptions } from './useFirstLoad'

function open(options?: FirstLoadOptions) {
  const load = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('lost'))
  const errorHandler = vi.fn()
  let loading!: ReturnType<typeof useFirstLoad>
  function setup() {
    loading = useFirstLoad(load, options)
    return () => null
  }
  // Vue passes a rejection from the watcher's callback to this handler, so it counts the failures
  // that were not dropped.
  mount({ setup }, { global: { config: { errorHandler } } })
  return { load, errorHandler, loading }
}

it('tells of a failure, and waits for the retry', async () => {
  vi.useFakeTimers()
  const { load, errorHandler, loading } = open()
  // A minute passes without a second call: only `retry` loads again.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledOnce()
  expect(errorHandler).toHaveBeenCalledOnce()
  expect(loading.failure.value).toBeTruthy()

  load.mockResolvedValue()
  await loading.retry()
  expect(loading).toMatchObject({ isLoaded: { value: true }, failure: { value: undefined } })
})

it('loads only while its condition holds, and can keep a failure to itself', async () => {
  const isDue = shallowRef(false)
  const { load, errorHandler, loading } = open({ when: () => isDue.value, isFailureDropped: true })
  expect(load).not.toHaveBeenCalled()
  isDue.value = true
  await vi.waitFor(() => expect(loading.failure.value).toBeTruthy())
  // The watcher runs `stop`, which forgets the failure, before `nextTick` resolves.
  isDue.value = false
  await nextTick()
  expect(loading.failure.value).toBeUndefined()
  expect(errorHandler).not.toHaveBeenCalled()
})
