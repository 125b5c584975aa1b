/*
 * Checks how long the loader waits before it shows anything, and that unmounting cancels the wait.
 * Fake timers are switched on before each mount, because the wait starts with the mount.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick, toRaw } from 'vue'
import { Timer } from '@/core/async'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import VLoaderDelayed from './VLoaderDelayed.vue'

// The loader's own delay wins over the site setting, 500 over 1000. A delay of 0 counts as none,
// and without a site setting the wait is 0 ms.
it.each([
  { delay: 500, siteSetting: 1000, visibleAfter: 500 },
  { delay: undefined, siteSetting: 1000, visibleAfter: 1000 },
  { delay: 0, siteSetting: undefined, visibleAfter: 0 },
])('with the delay $delay and the site setting $siteSetting it waits $visibleAfter ms', async (wait) => {
  vi.useFakeTimers()
  Object.assign(toRaw(useSiteConfigStore()), { appVloaderDelayMs: wait.siteSetting })
  const start = vi.spyOn(Timer, 'setTimeout')
  const loader = mount(VLoaderDelayed, { props: { delay: wait.delay, hint: 'Загрузка' } })
  expect(start).toHaveBeenCalledExactlyOnceWith(expect.any(Function), wait.visibleAfter)
  // Even a wait of 0 ms goes through a timer, so the hint is absent right after mounting.
  expect(loader.text()).toBe('')
  vi.advanceTimersByTime(wait.visibleAfter)
  await nextTick()
  expect(loader.text()).toBe('Загрузка')
})

it('leaves no timer behind when the wait ends early', () => {
  vi.useFakeTimers()
  const loader = mount(VLoaderDelayed, { props: { delay: 500 } })
  expect(vi.getTimerCount()).toBe(1)
  loader.unmount()
  expect(vi.getTimerCount()).toBe(0)
})
