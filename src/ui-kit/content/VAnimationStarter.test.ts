/*
 * Feeds made-up positions to the observer callback of the component and checks whether its
 * animated class is set. The global observer has to be replaced before mounting, since the
 * component's callback is captured when the observer is constructed.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { resetEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import VAnimationStarter from './markup/VAnimationStarter.vue'

afterEach(resetEventsBus)

// A top of -10 with nothing visible lies above the screen, so the content has been passed and
// counts as seen. Moving from 1200 to 900 brings it nearer, yet it was never in view.
it.each([
  { seen: [{ top: -10 }], animated: true },
  { seen: [{ top: 900 }], animated: false },
  { seen: [{ top: 500, ratio: 0.4 }], animated: true },
  // Scrolled back up, out through the bottom: it has been seen.
  { seen: [{ top: 500, ratio: 0.4 }, { top: 900 }], animated: true },
  { seen: [{ top: 1200 }, { top: 900 }], animated: false },
])('content seen at $seen moves: $animated', async ({ seen, animated }) => {
  let report: (entries: unknown[]) => void = () => {}
  class Observer {
    constructor(listener: typeof report) {
      report = listener
    }
    observe() {}
    disconnect() {}
  }
  vi.stubGlobal('IntersectionObserver', Observer)
  const starter = mount(VAnimationStarter)
  for (const { top, ratio = 0 } of seen as { top: number; ratio?: number }[]) {
    // All reports arrive before the tick, so the class reflects the whole sequence and not just
    // its last entry.
    report([{ boundingClientRect: { top, y: top }, isIntersecting: ratio > 0, intersectionRatio: ratio }])
  }
  await nextTick()
  expect(starter.classes('anim-starter--animated')).toBe(animated)
})

it('shows animated content where it cannot be observed', async () => {
  vi.stubGlobal('IntersectionObserver', undefined)
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  const starter = mount(VAnimationStarter)
  await nextTick()
  expect(starter.classes('anim-starter--animated')).toBe(true)
  expect(error).toHaveBeenCalledOnce()
})
