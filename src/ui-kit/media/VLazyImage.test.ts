/*
 * Drives lazy pictures through their life without a browser's layout. A replaced
 * IntersectionObserver collects the callbacks of the mounted components, and see plays the
 * scrolling by calling them. The load and error events are triggered by hand.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import VImage from './VImage.vue'
import VLazyImage from './VLazyImage.vue'

/**
 * Tells the observers made in the current test whether their element is in view; beforeEach must
 * have set it, and the component must be mounted first.
 */
let see: (isIntersecting: boolean) => Promise<void>
beforeEach(() => {
  const reports: IntersectionObserverCallback[] = []
  class Observer {
    constructor(report: IntersectionObserverCallback) {
      reports.push(report)
    }
    observe() {}
    disconnect() {}
  }
  vi.stubGlobal('IntersectionObserver', Observer)
  see = async (isIntersecting) => {
    for (const report of reports) report([{ isIntersecting } as IntersectionObserverEntry], {} as never)
    // Vue redraws in a later microtask, so without this wait the expectations would read the old
    // markup.
    await nextTick()
  }
})

it('asks for a lazy picture when it is seen, and uncovers it when it has come', async () => {
  const image = mount(VLazyImage, { props: { src: '/a.png', showLoader: true } })
  await see(false)
  expect(image.find('.lazy-image__img').exists()).toBe(false)
  await see(true)
  await image.get('.lazy-image__img').trigger('error')
  // A failed picture keeps its placeholder, while its element stays and can still load afterwards.
  expect([image.emitted('error')?.length, image.find('.lazy-image__placeholder').exists()]).toEqual([1, true])
  await image.get('.lazy-image__img').trigger('load')
  await nextTick()
  expect([image.emitted('image-loaded')?.length, image.find('.lazy-image__placeholder').exists()]).toEqual([1, false])
  await image.setProps({ src: '/b.png' })
  // Once uncovered, a change of address does not bring the placeholder back.
  expect(image.find('.lazy-image__placeholder').exists()).toBe(false)
})

it('never asks for a picture that must not be shown', async () => {
  const image = mount(VImage, { props: { src: '/a.png', isLazy: true, forceHideImage: true } })
  await see(true)
  image.vm.forceShowImage()
  await nextTick()
  expect(image.find('.lazy-image__img').exists()).toBe(false)
  // The ban holds for the plain picture too, not just for the lazy one.
  await image.setProps({ isLazy: false })
  expect(image.find('img').exists()).toBe(false)
})

it('shows a lazy picture before it is seen when its owner says so', async () => {
  const image = mount(VImage, { props: { src: '/a.png', isLazy: true } })
  expect(image.emitted('lazy-image-mounted')).toHaveLength(1)
  image.vm.forceShowImage()
  await nextTick()
  expect(image.find('.lazy-image__img').exists()).toBe(true)
})
