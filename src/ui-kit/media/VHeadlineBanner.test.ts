/*
 * Checks what a tap on a headline banner does, which pictures it draws and when its animation
 * rests. mountBanner supplies a router whose push is a spy, so a test sees the wish to navigate
 * without any navigation. Browser services such as the idle callback, the intersection observer
 * and the phone's browser plugin are replaced by stubs that the tests control.
 */
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { noop } from '@/core/async'
import { provideAnalytics } from '@/core/app/composables'
import { logger } from '@/core/logging'
import VHeadlineBanner from './VHeadlineBanner.vue'
import VImage from './VImage.vue'

type BannerProps = InstanceType<typeof VHeadlineBanner>['$props']

function mountBanner(props: BannerProps) {
  const component = { template: '<i />' }
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/:page*', component }] })
  const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
  // The given props come last, so a case can override the internal address and the main image set
  // here.
  const banner = mount(VHeadlineBanner, {
    props: { url: '/promos', isInternalLink: true, mainImage: { src: '/a.png' }, ...props },
    global: { plugins: [router] },
  })
  return { banner, push }
}

// Reporting and navigating are separate. A div container reports but never navigates, even with
// the redirect disabled, while a link with the redirect disabled does neither. With a button text
// the root is a div that ignores taps, and only the link inside reports and navigates.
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
    // Takes the root itself when it matches the selector, otherwise the first match inside it.
    const element = banner.element.matches(tapped) ? banner.element : banner.get(tapped).element
    const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
    element.dispatchEvent(tap)
    // The default is prevented in every case, also where nothing is reported, so the browser never
    // follows the link on its own.
    expect(tap.defaultPrevented).toBe(true)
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
      // The plugin throws on opening; the banner has to turn that into one logged warning and
      // leave the router alone.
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
  // Puts the silent analytics back once the test ends, so the spy does not collect calls from
  // later tests.
  onTestFinished(() => provideAnalytics({ push: noop, clickMap: noop }))
  // Runs idle work at once, so a deferred report is already made when the calls are compared.
  vi.stubGlobal('requestIdleCallback', (run: () => void) => run())
  const { banner } = mountBanner({ buttonText: 'Играть' })
  banner.element.click()
  banner.get('a').element.click()
  // Only the first click, beside the button, is a misclick; the one on the link adds no entry.
  expect(clickMap.mock.calls).toEqual([[{ promo: 'misclick' }]])
})

// Without any background the main image serves as one, and only then does the aspect ratio of 2
// reach the style, unless fixHeightImg is set. A background colour or image turns the main picture
// into 'image' and leaves the ratio empty.
it.each<{ banner: BannerProps; pictures: string[]; ratio: string }>([
  { banner: { aspectRatio: 2 }, pictures: ['background'], ratio: '2 / 1' },
  { banner: { aspectRatio: 2, fixHeightImg: true }, pictures: ['background'], ratio: '' },
  { banner: { aspectRatio: 2, backgroundColor: 'red' }, pictures: ['image'], ratio: '' },
  { banner: { aspectRatio: 2, backgroundImage: { src: '/b.png' } }, pictures: ['background', 'image'], ratio: '' },
])('draws the pictures $pictures of a banner with $banner', ({ banner: props, pictures, ratio }) => {
  const { banner } = mountBanner(props)
  // Reads the picture's role from the class name: the word after the first double underscore.
  const drawn = banner.findAllComponents(VImage).map((image) => /__(\w+)/.exec(image.classes().join(' '))?.[1])
  expect([drawn, banner.element.style.aspectRatio]).toEqual([pictures, ratio])
})

it('stands still while nobody sees it', async () => {
  // Holds the observer's callback once the banner has created its observer, which lets the test
  // announce visibility by hand.
  let see: (entries: object[]) => void = () => {}
  class Observer {
    constructor(report: typeof see) {
      see = report
    }
    observe() {}
    disconnect() {}
  }
  vi.stubGlobal('IntersectionObserver', Observer)
  const { banner } = mountBanner({ animation: 'MOVE_HORIZONTALLY' })
  // The banner counts as hidden until the observer first reports, so the animation does not start
  // on a guess.
  expect(banner.classes()).toEqual(
    expect.arrayContaining(['headline-bn--animation-move-horizontally', 'headline-bn--hidden']),
  )
  see([{ isIntersecting: true }])
  await nextTick()
  expect(banner.classes()).not.toContain('headline-bn--hidden')
})
