/*
 * Checks that content waits until it comes into view, and that it is drawn anyway when observing
 * fails. The fake observer keeps the component's callback, so a test can report visibility by hand
 * through `see`.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { logger } from '@/core/logging'
import VLazyRender from './VLazyRender.vue'

/** Stands in for the web view's observer; the test says what is in view. */
function fakeObserver() {
  // Does nothing until the component has created its observer.
  let report: IntersectionObserverCallback = () => {}
  const disconnect = vi.fn()
  class Observer {
    constructor(callback: IntersectionObserverCallback) {
      report = callback
    }
    observe() {}
    disconnect = disconnect
  }
  // The stub must be in place before the component is mounted, or `report` would never be set.
  vi.stubGlobal('IntersectionObserver', Observer)
  const see = (isIntersecting: boolean) => report([{ isIntersecting } as IntersectionObserverEntry], {} as never)
  return { see, disconnect }
}

it('draws its content once it comes into view, and says so once', async () => {
  const { see, disconnect } = fakeObserver()
  const lazy = mount(VLazyRender, { slots: { default: 'Турнирная таблица' } })
  see(false)
  await nextTick()
  expect(lazy.text()).toBe('')
  see(true)
  await nextTick()
  expect(lazy.text()).toBe('Турнирная таблица')
  // After the first sight there is nothing left to watch for.
  expect(disconnect).toHaveBeenCalledOnce()
  expect(lazy.emitted('appear')).toHaveLength(1)
})

it('shows its content at once where nothing can be observed', async () => {
  // Keeps the expected error out of the output and counts it.
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  vi.stubGlobal('IntersectionObserver', () => {
    throw new Error('out of memory')
  })
  const lazy = mount(VLazyRender, { slots: { default: 'Турнирная таблица' } })
  await nextTick()
  expect(lazy.text()).toBe('Турнирная таблица')
  expect(error).toHaveBeenCalledOnce()
})
