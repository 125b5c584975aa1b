/*
 * Covers the banners from the server's answer to the tap: filtering and choosing groups, filling
 * texts, checking links, stepping the carousels, and the section that shows a group. The rules
 * without a component are tested as plain functions with tables of cases. The components are
 * mounted with a small router of their own, and fake timers make their delays exact to the
 * millisecond.
 */
import type { Banner, BannerGroup, BannerRoute } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { Deferred } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useAnalytics } from '@/device/services/analytics'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { Component } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { fillMoney, toSafeLink } from './bannerContent'
import { useBannersStore } from './banners.store'
import { getSwiperSteps } from './carousel/swiperSteps'
import { chooseGroup } from './chooseGroup'
import FadeCarouselBanner from './FadeCarouselBanner.vue'
import MainBannerItem from './MainBannerItem.vue'
import MainBannerSection from './MainBannerSection.vue'

/**
 * Only the fields that these tests need are filled in, hence the casts here and in group.
 */
const banner = (headline: string, more: Partial<Banner> = {}) =>
  ({ pathType: 'INTERNAL_PATH', location: 'top', content: { headline, url: '/live' }, ...more }) as Banner
const everywhere = [{ name: 'VIRTUAL_ROUTE_ALL_PAGES', parameters: [] }]
const group = (name: string, more: Partial<BannerGroup> = {}) =>
  ({ name, weight: 1, displayRoutes: everywhere, banners: [banner(name)], ...more }) as BannerGroup
const top = { location: 'top', customLocationId: '' }
const home = { name: 'home', params: {} }

// The root settings stay pending, so no answer of theirs can arrive in the middle of a test.
beforeEach(() => void stubOperations({ getRootSettings: () => new Deferred().promise }))

async function show(component: Component, props = {}) {
  const page = { template: '<div />' }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', name: 'home', component: page },
      { path: '/live', name: 'live', component: page },
      { path: '/profile', name: 'profile', component: page, meta: { transition: 'overlay-in' } },
    ],
  })
  await router.push('/')
  // The groups' own wrapper waits for the first screen, and goes on waiting when a test has never had one.
  const stubs = { AsyncComponentWrapper: FadeCarouselBanner }
  return { router, wrapper: mount(component, { props, global: { plugins: [router], stubs } }) }
}

describe('the choice of a group', () => {
  // A star fits any family, even a missing one. An empty value fits only a missing or empty
  // family, and a name fits only itself.
  it.each([
    { values: ['*'], family: undefined, fits: true },
    { values: ['*'], family: 'Soccer', fits: true },
    { values: [''], family: undefined, fits: true },
    { values: [''], family: '', fits: true },
    { values: [''], family: 'Soccer', fits: false },
    { values: ['Soccer'], family: 'Soccer', fits: true },
    { values: ['Soccer'], family: undefined, fits: false },
  ])('for the values $values and the family $family: $fits', ({ values, family, fits }) => {
    const route: BannerRoute = { name: 'live', parameters: [{ name: 'family', availableValues: values }] }
    const groups = [group('a', { displayRoutes: [route] })]
    expect(chooseGroup(groups, top, { name: 'live', params: { family } }, 0) !== undefined).toBe(fits)
    // Parameters do not help on a page that the group does not name.
    expect(chooseGroup(groups, top, { name: 'home', params: { family } }, 0)).toBeUndefined()
  })

  it('keeps the banners of this place, and finds a custom one by its id alone', () => {
    const banners = [banner('top'), banner('list', { location: 'custom', customLocationId: 'list' })]
    const shownAt = (location: string, customLocationId: string) =>
      chooseGroup([group('a', { banners })], { location, customLocationId }, home, 0)?.banners
    expect(shownAt('top', '')).toEqual([banners[0]])
    // The first banner is found by its location and the second by its id, although its location is
    // custom.
    expect(shownAt('top', 'list')).toEqual(banners)
    expect(shownAt('custom', 'other')).toBeUndefined()
  })

  // The weights 1 and 3 add up to 4. At 0.74 the point is 2.96, within the 3 of group 1; at 0.76
  // it is 3.04, in the share of group 0. Weights that are all zero still give a group, but a zero
  // beside a positive weight is not chosen even at 0.
  it.each([
    { weights: [1, 3], random: 0.74, chosen: '1' },
    { weights: [1, 3], random: 0.76, chosen: '0' },
    { weights: [0, 0], random: 0.9, chosen: '0' },
    { weights: [0, 2], random: 0, chosen: '1' },
  ])('among the weights $weights at $random', ({ weights, random, chosen }) => {
    const groups = weights.map((weight, index) => group(String(index), { weight }))
    expect(chooseGroup(groups, top, home, random)?.name).toBe(chosen)
  })
})

it('loses to a group that lacks a part only that group', async () => {
  const groups = [
    null,
    { ...group('no banners'), banners: null },
    { ...group('an empty banner'), banners: [null] },
    { ...group('no routes'), displayRoutes: null },
    { ...group('no parameters'), displayRoutes: [{ name: 'home', parameters: null }] },
    {
      ...group('no values'),
      displayRoutes: [{ name: 'home', parameters: [{ name: 'family', availableValues: null }] }],
    },
    group('whole'),
  ]
  // The faulty groups differ in the part they lack, so a missing check for one part shows up by
  // that group's name.
  stubOperations({ getBanners: () => ({ bannerGroups: groups }) })
  const store = useBannersStore()
  await store.loadBanners()
  expect(store.bannerGroups.map(({ name }) => name)).toEqual(['whole'])
})

it('fills in every amount, dollars too', () => {
  // In a plain replacement string "$&" would stand for the matched text, and each amount would
  // read {money}5.
  expect(fillMoney('{money} {money}', '$&5')).toBe('$&5 $&5')
  expect(fillMoney('{money}', undefined)).toBe('{money}')
  expect(fillMoney('', '$5')).toBeUndefined()
})

// The URL parser trims the leading space, drops the line break and lowers the case, so the fourth
// link is recognised as javascript: and refused.
it.each([
  ['/promo', true],
  ['https://news.example/', true],
  ['tel:+78000000000', true],
  [' Java\nScript:alert(1)', false],
  ['intent://scan', false],
])('the link %j is followed: %s', (url, isFollowed) => {
  expect(toSafeLink(url)).toBe(isFollowed ? url : undefined)
})

// With five banners, a width of 1100 moves by two forward at position 3 and back at position 0.
// From 1280 on those places are 2 and 4, and a narrow screen moves by one throughout.
it.each([
  { width: 412, active: 3, steps: { forward: 1, back: 1 } },
  { width: 1100, active: 3, steps: { forward: 2, back: 1 } },
  { width: 1100, active: 0, steps: { forward: 1, back: 2 } },
  { width: 1280, active: 2, steps: { forward: 2, back: 1 } },
  { width: 1280, active: 4, steps: { forward: 1, back: 2 } },
])('a strip of five, $width px wide, steps from $active by $steps', ({ width, active, steps }) => {
  expect(getSwiperSteps(active, 5, width)).toEqual(steps)
})

describe('the fade carousel', () => {
  async function showThree() {
    // The clock is replaced before mounting, so that the carousel's own timers already run on it.
    vi.useFakeTimers()
    const bannerGroup = group('a', { autoplayDelay: 5000, banners: ['1', '2', '3'].map((name) => banner(name)) })
    const { wrapper } = await show(FadeCarouselBanner, { bannerGroup, bannerType: 'main-banner', aspectRatio: 1 })
    async function shownAfter(ms: number) {
      await vi.advanceTimersByTimeAsync(ms)
      return wrapper.get('.fade-carousel-slide--active').text()
    }
    return { wrapper, shownAfter }
  }

  it('goes round, and loads the images of each banner three seconds before its turn', async () => {
    const { wrapper, shownAfter } = await showThree()
    const heldBack = () => wrapper.findAllComponents(MainBannerItem).map((item) => item.props('isSlideHidden'))
    await shownAfter(1999)
    // The delay is 5000, so the second banner's images are due at 2000: one millisecond earlier
    // they are still held back.
    expect(heldBack()).toEqual([false, true, true])
    expect(await shownAfter(1)).toBe('1')
    expect(heldBack()).toEqual([false, false, true])
    expect(await shownAfter(3000)).toBe('2')
    // Now 15 seconds have passed: the third banner came at 10 and the first again at 15. Images
    // once released stay released.
    expect(await shownAfter(10_000)).toBe('1')
    expect(heldBack()).toEqual([false, false, false])
  })

  it('rests under a mouse and in a hidden window, but not after a tap', async () => {
    const { wrapper, shownAfter } = await showThree()
    await wrapper.trigger('pointerenter', { pointerType: 'touch' })
    // A touch counts as no hover, so the step at 5000 still happens.
    expect(await shownAfter(5000)).toBe('2')
    await wrapper.trigger('pointerenter', { pointerType: 'mouse' })
    expect(await shownAfter(5000)).toBe('2')
    await wrapper.trigger('pointerleave')
    useEventsBus().initialize()
    useEventsBus().emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: false })
    expect(await shownAfter(5000)).toBe('2')
    useEventsBus().emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: true })
    // The pause does not count towards the delay: a full 5000 after the window returns brings the
    // next banner.
    expect(await shownAfter(5000)).toBe('3')
  })

  it('starts at the first banner of a group that lacks the present position', async () => {
    const { wrapper, shownAfter } = await showThree()
    await shownAfter(0)
    await wrapper.get('.points__half').trigger('click')
    // From the first banner this half steps back, which wraps round to the third.
    expect(await shownAfter(0)).toBe('3')
    // Position 2 does not exist in a group of one, so the carousel has to return to 0. A single
    // banner also needs no points.
    await wrapper.setProps({ bannerGroup: group('alone') })
    expect(await shownAfter(0)).toBe('alone')
    expect(wrapper.find('.points').exists()).toBe(false)
  })
})

describe('the section', () => {
  // The group shows on the page of its own name, so the text of the section tells which page it
  // follows.
  const on = (name: string) => group(name, { displayRoutes: [{ name, parameters: [] }] })

  it('follows the page, but waits for one that slides in, and reports taps', async () => {
    useBannersStore().bannerGroups = [on('home'), on('live'), on('profile')]
    const { wrapper, router } = await show(MainBannerSection, { bannerCategory: 'super-live' })
    expect(wrapper.text()).toBe('home')
    vi.useFakeTimers()

    const push = vi.spyOn(useAnalytics(), 'push')
    await wrapper.get('a').trigger('click')
    await flushPromises()
    // The live page has no transition, so its group appears without any time passing.
    expect(wrapper.text()).toBe('live')
    // The whole list is compared, so an extra report or another order fails too.
    expect(push.mock.calls).toEqual([
      ['zClickMap', { clickCounter: { promo: 'banners' } }],
      ['zSuperLiveBanner', { superLiveBanner: 'click' }],
      ['zOpenPromoPage', { promoPage: { banners: '/live' } }],
    ])

    await router.push('/profile')
    // The profile page slides in as an overlay, and the section keeps the former group for 310
    // milliseconds.
    await vi.advanceTimersByTimeAsync(309)
    expect(wrapper.text()).toBe('live')
    await vi.advanceTimersByTimeAsync(1)
    expect(wrapper.text()).toBe('profile')
  })

  it('takes no room until the server has a group for it', async () => {
    const { wrapper } = await show(MainBannerSection)
    expect(wrapper.find('.banner-section').exists()).toBe(false)
    // The groups arrive after mounting, so the section must react to the store and not just read
    // it once.
    useBannersStore().bannerGroups = [on('home')]
    await flushPromises()
    expect(wrapper.find('.banner-section').exists()).toBe(true)
  })
})
