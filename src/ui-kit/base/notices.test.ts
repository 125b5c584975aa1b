/*
 * Mounts three small components and checks what they draw from their props, their slots and the
 * reports of an `IntersectionObserver`. The progress and notice tests read the markup right after
 * mounting. The lazy ones must replace the global observer before mounting and wait a tick before
 * reading, because Vue redraws asynchronously.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { logger } from '@/core/logging'
import type { ProgressHeight } from '../enums'
import VJumbotron from './VJumbotron.vue'
import VLazyRender from './VLazyRender.vue'
import VLinearProgress from './VLinearProgress.vue'

// The width is the share of `value` in `of` as a whole percentage, held between 0 and 100: 1 of 3
// gives 33%, 5 of 2 gives 100%, -5 of 2 gives 0%. With `of` at zero, 40 is expected to read as
// 40%. The done mark appears at 3 of 3, but neither in a tiny bar nor at 5 of 2.
it.each<{ props: { value: number; of: number; height?: ProgressHeight }; width: string; isDone: boolean }>([
  { props: { value: 1, of: 3 }, width: '33%', isDone: false },
  { props: { value: 3, of: 3 }, width: '100%', isDone: true },
  { props: { value: 3, of: 3, height: 'tiny' }, width: '100%', isDone: false },
  { props: { value: 40, of: 0 }, width: '40%', isDone: false },
  { props: { value: 5, of: 2 }, width: '100%', isDone: false },
  { props: { value: -5, of: 2 }, width: '0%', isDone: false },
])('progress of $props fills $width of the track', ({ props, width, isDone }) => {
  const progress = mount(VLinearProgress, { props })
  expect(progress.get<HTMLElement>('.linear-progress__bar').element.style.width).toBe(width)
  expect(progress.find('.linear-progress__done').exists()).toBe(isDone)
})

it('draws only the parts of a notice that have something to show', () => {
  // The footer slot is passed but renders nothing except Vue's comment node, so its presence alone
  // must not bring up the footer.
  const notice = mount(VJumbotron, { props: { heading: 'Пусто' }, slots: { footer: '<b v-if="false" />' } })
  expect([...notice.element.children].map(({ className }) => className)).toEqual(['jumbotron__heading'])
})

/** Stands in for the web view's observer; the test says what is in view. */
function fakeObserver() {
  let report: IntersectionObserverCallback = () => {}
  const disconnect = vi.fn()
  class Observer {
    constructor(callback: IntersectionObserverCallback) {
      report = callback
    }
    observe() {}
    disconnect = disconnect
  }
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
  // Watching ends with the first sight, so a later report cannot take the content away again.
  expect(disconnect).toHaveBeenCalledOnce()
  expect(lazy.emitted('appear')).toHaveLength(1)
})

it('shows its content at once where nothing can be observed', async () => {
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  vi.stubGlobal('IntersectionObserver', () => {
    throw new Error('out of memory')
  })
  const lazy = mount(VLazyRender, { slots: { default: 'Турнирная таблица' } })
  await nextTick()
  expect(lazy.text()).toBe('Турнирная таблица')
  expect(error).toHaveBeenCalledOnce()
})
