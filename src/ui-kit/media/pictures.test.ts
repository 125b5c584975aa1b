/*
 * Checks the picture components and the headline banner together: when a picture is asked for,
 * what a tap reports and where it leads, and which pictures are drawn. Visibility comes from a
 * replaced IntersectionObserver that the tests call through see. The banner tests go through
 * mountBanner, whose router is real except for push, so navigation is counted and not carried out.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { noop } from '@/core/async'
import { provideAnalytics } from '@/core/app/composables'
import { logger } from '@/core/logging'
import VHeadlineBanner from './VHeadlineBanner.vue'
import VImage from './VImage.vue'
import VImagePreviewPhone from './VImagePreviewPhone.vue'
import VLazyImage from './VLazyImage.vue'

/**
 * Reports to the observers created so far in the test, then waits for Vue to redraw. A component
 * mounted after the call hears nothing of it.
 */
let see: (isIntersecting: boolean) => Promise<void>
beforeEach(() => {
  // A fresh list for each test, so components mounted by an earlier one are not called again.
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
    await nextTick()
  }
})

it('asks for a lazy picture when it is seen, and uncovers it when it has come', async () => {
  const image = mount(VLazyImage, { props: { src: '/a.png', showLoader: true } })
  // A report that says "not in view" must not start the loading; observers can send one.
  await see(false)
  expect(image.find('.lazy-image__img').exists()).toBe(false)
  await see(true)
  await image.get('.lazy-image__img').trigger('error')
  // The failure is passed on to the owner, yet the placeholder keeps covering the place until a
  // load succeeds.
  expect([image.emitted('error')?.length, image.find('.lazy-image__placeholder').exists()]).toEqual([1, true])
  await image.get('.lazy-image__img').trigger('load')
  await nextTick()
  expect([image.emitted('image-loaded')?.length, image.find('.lazy-image__placeholder').exists()]).toEqual([1, false])
  await image.setProps({ src: '/b.png' })
  expect(image.find('.lazy-image__placeholder').exists()).toBe(false)
})

it('never asks for a picture that must not be shown', async () => {
  const image = mount(VImage, { props: { src: '/a.png', isLazy: true, forceHideImage: true } })
  await see(true)
  // The ban on showing wins over both ways in: being seen and being forced.
  image.vm.forceShowImage()
  await nextTick()
  expect(image.find('.lazy-image__img').exists()).toBe(false)
  await image.setProps({ isLazy: false })
  expect(image.find('img').exists()).toBe(false)
})

it('shows a lazy picture before it is seen when its owner says so', async () => {
  const image = mount(VImage, { props: { src: '/a.png', isLazy: true } })
  expect(image.emitted('lazy-image-mounted')).toHaveLength(1)
  // No call of see comes before this, so the picture can appear through the owner's call alone.
  image.vm.forceShowImage()
  await nextTick()
  expect(image.find('.lazy-image__img').exists()).toBe(true)
})

it('names the picture over the screen, and goes by its cross and by the Escape key', async () => {
  const preview = mount(VImagePreviewPhone, { props: { src: '/a.png' } })
  const dialog = document.querySelector('[role=dialog]')!
  expect(dialog.textContent?.trim()).toBe('...')
  await preview.setProps({ name: '<b>паспорт</b>.png', allowDelete: true })
  expect(dialog.textContent).toContain('<b>паспорт</b>.png')
  // Relies on the cross coming before the delete button in the markup; allowDelete has to be set
  // by then.
  const [cross, bin] = dialog.querySelectorAll('button')
  cross!.click()
  bin!.click()
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  expect([preview.emitted('close')?.length, preview.emitted('delete')?.length]).toEqual([2, 1])
})

type BannerProps = InstanceType<typeof VHeadlineBanner>['$props']

/**
 * Mounts a banner that leads to an inside page, with given props laid over these defaults. The
 * catch-all route lets any path resolve, and push is replaced so that a test can count the calls.
 */
function mountBanner(props: BannerProps) {
  const component = { template: '<i />' }
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/:page*', component }] })
  const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
  const banner = mount(VHeadlineBanner, {
    props: { url: '/promos', isInternalLink: true, mainImage: { src: '/a.png' }, ...props },
    global: { plugins: [router] },
  })
  return { banner, push }
}

// Each row names the element tapped, how often the banner emits click and how often the router is
// called. With a button text, a tap beside the link does neither; a div container reports but does
// not navigate.
it.each<{ banner: BannerProps; tapped: string; reports: number; goes: number }>([
  { banner: {}, tapped: 'a', reports: 1, goes: 1 },
  { banner: { isRedirectDisabled: true }, tapped: 'a', reports: 0, goes: 0 },
  { banner: { isDivContainer: true }, tapped: 'div', reports: 1, goes: 0 },
  { banner: { isDivContainer: true, isRedirectDisabled: true }, tapped: 'div', reports: 1, goes: 0 },
  { banner: { buttonText: 'Играть' }, tapped: 'div', reports: 0, goes: 0 },
  { banner: { buttonText: 'Играть' }, tapped: 'a', reports: 1, goes: 1 },
])(
  'a tap on the $tapped of a banner with $banner is reported $reports times',
  ({ banner: props, tapped, ...result }) => {
    const { banner, push } = mountBanner(props)
    // The banner's own element comes first when it matches the tag; otherwise the tap goes to a
    // match inside it.
    const element = banner.element.matches(tapped) ? banner.element : banner.get(tapped).element
    // It must bubble to reach handlers further out, and must be cancelable, or defaultPrevented
    // would stay false whatever the banner did.
    const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
    element.dispatchEvent(tap)
    expect(tap.defaultPrevented).toBe(true)
    // Each report carries the banner's address; emitted gives undefined for an event that never
    // came, hence the empty list.
    expect([banner.emitted('click') ?? [], push.mock.calls.length]).toEqual([
      Array.from({ length: result.reports }, () => ['/promos']),
      result.goes,
    ])
  },
)

it('outlives an outside address that the phone cannot open', () => {
  const warn = vi.spyOn(logger, 'warn').mockReturnValue()
  vi.stubGlobal('phonePlugins', {
    browser: {
      // Opening fails at once; the banner is expected to log one warning instead of letting the
      // error out, and not to turn to the router.
      open: () => {
        throw new Error('no browser')
      },
    },
  })
  const { banner, push } = mountBanner({ url: 'https://partner.test/', isInternalLink: false })
  banner.element.click()
  expect([push.mock.calls.length, warn.mock.calls.length]).toEqual([0, 1])
})

it('counts taps beside its button', async () => {
  const clickMap = vi.fn()
  provideAnalytics({ push: noop, clickMap })
  // Hands over functions that do nothing once the test ends, even if an expectation has failed.
  onTestFinished(() => provideAnalytics({ push: noop, clickMap: noop }))
  // Idle work runs immediately, so the calls can be read without waiting.
  vi.stubGlobal('requestIdleCallback', (run: () => void) => run())
  const { banner } = mountBanner({ buttonText: 'Играть' })
  banner.element.click()
  banner.get('a').element.click()
  // Two taps, one entry: the tap on the link itself is not counted as a miss.
  expect(clickMap.mock.calls).toEqual([[{ promo: 'misclick' }]])
})

it.each<{ banner: BannerProps; pictures: string[]; ratio: string }>([
  { banner: { aspectRatio: 2 }, pictures: ['background'], ratio: '2 / 1' },
  { banner: { aspectRatio: 2, fixHeightImg: true }, pictures: ['background'], ratio: '' },
  { banner: { aspectRatio: 2, backgroundColor: 'red' }, pictures: ['image'], ratio: '' },
  { banner: { aspectRatio: 2, backgroundImage: { src: '/b.png' } }, pictures: ['background', 'image'], ratio: '' },
])('draws the pictures $pictures of a banner with $banner', ({ banner: props, pictures, ratio }) => {
  const { banner } = mountBanner(props)
  // Takes the word after the first double underscore in the classes, so "block__image" gives
  // "image". The list follows the order in which the pictures are drawn.
  const drawn = banner.findAllComponents(VImage).map((image) => /__(\w+)/.exec(image.classes().join(' '))?.[1])
  // An aspectRatio of 2 becomes "2 / 1" on the element just in the first row; a fixed height, a
  // background colour or a separate background picture leaves the style empty.
  expect([drawn, banner.element.style.aspectRatio]).toEqual([pictures, ratio])
})

it('stands still while nobody sees it', async () => {
  const { banner } = mountBanner({ animation: 'MOVE_HORIZONTALLY' })
  // Before any report the banner counts as unseen. Other classes may be present as well.
  expect(banner.classes()).toEqual(
    expect.arrayContaining(['headline-bn--animation-move-horizontally', 'headline-bn--hidden']),
  )
  await see(true)
  expect(banner.classes()).not.toContain('headline-bn--hidden')
})
