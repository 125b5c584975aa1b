/*
 * Plays scroll events into useViewerPaging with a fake carousel, whose slide in view is moved by
 * `pass`. Each step waits for a tick, so that the watcher on the active index runs before the next
 * event.
 */
import { onPage } from '@/core/app/testing/onPage'
import { expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { useViewerPaging } from './useViewerPaging'

it('takes no slide that it glides past for a choice, and follows a swipe', async () => {
  const active = shallowRef(0)
  let inView = 0
  const content = { slideToSlide: vi.fn<(index: number) => void>(), getActiveSlideIndex: () => inView }
  const report = (index: number) => void (active.value = index)
  const { used: paging } = onPage(() =>
    useViewerPaging(shallowRef(content), shallowRef(null), () => active.value, report),
  )
  async function pass(...slides: number[]) {
    await nextTick()
    for (const activeSlide of slides) {
      inView = activeSlide
      paging.followScroll({ activeSlide })
      await nextTick()
    }
  }

  active.value = 3
  await pass(-1, 0, 1, 2)
  expect(active.value).toBe(3)
  // Reaching 3 ends the glide, so 2 counts as a swipe. It is already in view, hence no second
  // slideToSlide.
  await pass(3, -1, 2)
  expect(active.value).toBe(2)
  expect(content.slideToSlide).toHaveBeenCalledExactlyOnceWith(3, { smooth: true })

  active.value = 5
  await pass(3)
  // Until this call slide 3 is merely passed on the way to 5.
  paging.takeOver()
  await pass(3)
  expect(active.value).toBe(3)
})
