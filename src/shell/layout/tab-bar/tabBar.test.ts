/*
 * Mounts the real tab bar over a stubbed server and a router in memory, then checks which item is
 * marked, where a tap leads and what the slip's icon shows. The tests of the bar share one menu,
 * whose items find their elements through CSS classes equal to their ids. The icon is also mounted
 * alone, where its numbers and its jump can be driven by props.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { RouteName } from '@/core/routing'
import { useNavigationStore, type NavigationItem } from '@/core/app/stores/navigation'
import { useSlipSelectedEntriesStore } from '@/slip'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import TheTabBar from './TheTabBar.vue'
import VTabBarSlipIcon from './VTabBarSlipIcon.vue'

/**
 * Several items overlap on purpose: "line" and "deposit" share a route name, and "betslip" carries
 * the deposit flag too, so the cases below show which property wins. The last two cannot be
 * opened: one names a route that the router lacks, the other leaves out the required partnerUrl.
 */
const items: NavigationItem[] = [
  { id: 'home', caption: 'Home', routeName: RouteName.HOME },
  {
    id: 'line',
    caption: 'Line',
    routeName: RouteName.PROMOTIONS,
    children: [{ id: 'a', routeName: RouteName.SPORT_LEAGUE }],
  },
  { id: 'betslip', props: { isBetSlip: true, isDeposit: true } },
  { id: 'esport', caption: 'Cybersport', props: { isESport: true } },
  { id: 'deposit', caption: 'Deposit', routeName: RouteName.PROMOTIONS, props: { isDeposit: true } },
  { id: 'unknown', caption: 'Of tomorrow', routeName: 'a-page-of-tomorrow', icon: 'an-icon-of-tomorrow' },
  { id: 'incomplete', caption: 'Without its parameter', routeName: RouteName.PARTNER_DETAILS },
]

/**
 * The order matters: the stubs must stand before the translations are requested, and the menu and
 * the address are set before mounting, so that the first render already sees them.
 */
async function open(address = '/') {
  stubOperations({
    getRootSettings: () => ({ isCustomerLoggedIn: false }),
    getTranslations: () => ({
      translations: [
        { key: 'JSPNAV_BETSLIP_IN_PLAY', value: 'In play' },
        { key: 'JS_DUV2_NAVIGATION_BESLIP', value: 'Slip' },
      ],
    }),
  })
  await useI18nStore().loadPrimaryKeys()
  useEventsBus().initialize()
  useNavigationStore().navigationConfig = { BOTTOM_NAVIGATION: items }
  const component = { template: '<i />' }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', name: RouteName.HOME, component },
      { path: '/promo', name: RouteName.PROMOTIONS, component },
      { path: '/deposits', name: RouteName.DEPOSITS, component },
      { path: '/bets/:family?', name: RouteName.SPORTLINE_PREMATCH_EVENTS, component },
      { path: '/league/:sportFamily', name: RouteName.SPORT_LEAGUE, component },
      { path: '/partner/:partnerUrl', name: RouteName.PARTNER_DETAILS, component },
    ],
  })
  await router.push(address)
  const bar = mount(TheTabBar, { global: { plugins: [router] } })
  return {
    router,
    bar,
    // A click starts a navigation that ends asynchronously, so the pending promises are flushed
    // before a test looks at the route.
    tap: async (id: string) => {
      await bar.get(`.${id}`).trigger('click')
      await flushPromises()
    },
  }
}

// Without void the hook would return the spy, and vitest calls a function returned from beforeEach
// as a clean-up.
beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())

// "/league/esport" is the route of a child of "line", yet the mark goes to "esport" alone: the
// sport outweighs the route name. "/bets/soccer" marks nothing, as no item names that route.
it.each([
  { page: '/', active: 'home' },
  { page: '/league/soccer', active: 'line' },
  { page: '/league/esport', active: 'esport' },
  { page: '/bets/ESport', active: 'esport' },
  { page: '/bets/soccer', active: undefined },
])('marks "$active" on $page', async ({ page, active }) => {
  const { bar } = await open(page)
  // Turns the marked elements back into item ids, so a second mark by mistake would show up as a
  // longer list.
  const marked = bar.findAll('[aria-current=page]').map((item) => items.find(({ id }) => item.classes(id))?.id)
  expect(marked).toEqual(active ? [active] : [])
})

describe('a tap', () => {
  // The bar starts at "/", so leading to "/" means that the tap left the page as it was. "deposit"
  // goes to "/deposits" although its route name stands for "/promo".
  it.each([
    { id: 'line', leadsTo: '/promo' },
    { id: 'esport', leadsTo: '/bets/esport' },
    { id: 'deposit', leadsTo: '/deposits' },
    { id: 'betslip', leadsTo: '/' },
    { id: 'unknown', leadsTo: '/' },
    { id: 'incomplete', leadsTo: '/' },
  ])('on $id leads to $leadsTo', async ({ id, leadsTo }) => {
    const { router, tap } = await open()
    await tap(id)
    expect(router.currentRoute.value.path).toBe(leadsTo)
    // The slip is asked to open through a counter in its store, not through a route; the other
    // taps must leave it at 0.
    expect(useSlipSelectedEntriesStore().openRequests).toBe(id === 'betslip' ? 1 : 0)
  })

  it('on the open page scrolls it to its top', async () => {
    const { tap } = await open()
    const scrolled = vi.fn<(how: object) => void>()
    useEventsBus().on(AppBusEvent.LAYOUT_CONTENT_SCROLL_TOP, scrolled)
    await tap('home')
    expect(scrolled).toHaveBeenCalledExactlyOnceWith({ smooth: true })
  })
})

describe('the slip’s number', () => {
  it('counts the bets in play until something is chosen', async () => {
    const { bar } = await open()
    useSlipSelectedEntriesStore().pendingBetsCount = 3
    await flushPromises()
    // text() joins the number and the caption without a space: 3 pending bets read "3In play". One
    // chosen entry then replaces both the number and the words.
    expect(bar.get('.betslip').text()).toBe('3In play')
    useSlipSelectedEntriesStore().addToSelectedEntriesIds('1**2**3')
    await flushPromises()
    expect(bar.get('.betslip').text()).toBe('1Slip')
  })

  // 99 is the largest number written out, and 100 becomes "99+". A slip with entries hides the
  // pending bets, which count when slipSize is 0.
  it.each([
    { slipSize: 99, pendingBetsCount: 3, text: '99', kind: ['tab-bar-slip-icon--has-events'] },
    { slipSize: 100, pendingBetsCount: 3, text: '99+', kind: ['tab-bar-slip-icon--has-events'] },
    { slipSize: 0, pendingBetsCount: 3, text: '3', kind: ['tab-bar-slip-icon--pending-bets'] },
    { slipSize: 0, pendingBetsCount: 0, text: '0', kind: [] },
  ])('reads $text', ({ text, kind, ...props }) => {
    const icon = mount(VTabBarSlipIcon, { props })
    expect(icon.text()).toBe(text)
    expect(icon.classes()).toEqual(['tab-bar-slip-icon', ...kind])
  })

  it('jumps once for each change, and not for an emptied slip', async () => {
    const icon = mount(VTabBarSlipIcon, { props: { slipSize: 1 } })
    const isJumping = () => icon.classes('tab-bar-slip-icon--bouncing')
    await icon.setProps({ slipSize: 2 })
    expect(isJumping()).toBe(true)
    // The end of the animation is signalled by hand; it takes the class away, so that the next
    // change can start a new jump.
    await icon.trigger('animationend')
    expect(isJumping()).toBe(false)
    await icon.setProps({ slipSize: 3 })
    // No animationend comes between 3 and 0, so emptying the slip must itself leave the icon at
    // rest.
    await icon.setProps({ slipSize: 0 })
    expect(isJumping()).toBe(false)
  })
})
