import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent } from 'vue'
import { useFirstLoad } from './useFirstLoad'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function openPage(load: (silent: boolean) => Promise<void>) {
  const errorHandler = vi.fn<(error: unknown) => void>()
  const Page = defineComponent(() => {
    const { isLoaded } = useFirstLoad(load)
    return () => (isLoaded.value ? 'loaded' : 'waiting')
  })
  return { page: mount(Page, { global: { config: { errorHandler } } }), errorHandler }
}

it('reports the first failure, and then tries silently until it succeeds', async () => {
  const offline = new Error('offline')
  const load = vi.fn<(silent: boolean) => Promise<void>>().mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
  const { page, errorHandler } = openPage(load)
  await vi.advanceTimersByTimeAsync(19_999)
  expect(page.text()).toBe('waiting')

  await vi.advanceTimersByTimeAsync(60_000)
  expect(page.text()).toBe('loaded')
  expect(load.mock.calls).toEqual([[false], [true], [true]])
  expect(errorHandler).toHaveBeenCalledOnce()
})

it.each([
  { when: 'while the request is under way', after: 500 },
  { when: 'between two attempts', after: 5_000 },
])('gives up when the page is left $when', async ({ after }) => {
  const load = vi.fn<() => Promise<void>>(() => new Promise((_, reject) => setTimeout(reject, 1_000, new Error('lost'))))
  const { page } = openPage(load)
  await vi.advanceTimersByTimeAsync(after)
  page.unmount()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledOnce()
})
