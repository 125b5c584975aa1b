/*
 * Mounts the whole menu with real stores, a router in memory and stubbed server operations, and
 * checks what a customer would see and reach. The helper open sets login and navigation first,
 * goes to the page, mounts the menu, opens it over the bus and ends its entrance; tests then read
 * rows, links and state, or tap by text. The bus is initialized before each test, since open
 * relies on it to show the menu.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useNavigationStore, type NavigationItem } from '@/core/app/stores/navigation'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useHomeTotalsStore } from '@/sportline/data'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import TheSidebarMenu from './TheSidebarMenu.vue'

/**
 * The caption doubles as id, and absent parts are left out instead of being set to undefined.
 */
const entry = (caption: string, routeName?: string, props?: NavigationItem['props']): NavigationItem => ({
  id: caption,
  caption,
  ...(routeName && { routeName }),
  ...(props && { props }),
})
/**
 * Two groups per tab, told apart by the flags that getEntries looks for.
 */
const tab = (id: string, primary: NavigationItem[], generic: NavigationItem[] = []): NavigationItem => ({
  id,
  caption: `Tab ${id}`,
  children: [
    { id: `${id}-1`, props: { isPrimary: true }, children: primary },
    { id: `${id}-2`, props: { isGeneric: true }, children: generic },
  ],
})

const clearCookies = vi.fn<() => unknown>()

/** The menu, open over the given page. The support page takes its time, and the profile refuses to open. */
async function open(tabs: NavigationItem[], { page = '/', isLoggedIn = false } = {}) {
  useAuthStore().setLoggedIn(isLoggedIn)
  useNavigationStore().navigationConfig = { SIDEBAR_LEFT_TAB_NAVIGATION: tabs }
  const component = { template: '<i />' }
  // A guard that returns false cancels the navigation, and a promise that never resolves keeps it
  // pending; in both cases the current path stays as it was.
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', name: RouteName.HOME, component },
      { path: '/live', name: RouteName.SPORTLINE_LIVE_EVENTS, component },
      { path: '/bets/:family?', name: RouteName.SPORTLINE_PREMATCH_EVENTS, component },
      { path: '/promo', name: RouteName.PROMOTIONS, component },
      { path: '/profile', name: RouteName.PROFILE, component, beforeEnter: () => false },
      { path: '/support', name: RouteName.SUPPORT, component, beforeEnter: () => new Promise<void>(() => {}) },
    ],
  })
  // The route must be settled before the menu opens, because the tab it opens with depends on the
  // page.
  await router.push(page)
  const menu = mount(TheSidebarMenu, {
    global: { plugins: [router], mocks: { $t: (key: string) => key, $locale: 'ru' } },
  })
  useEventsBus().emit(AppBusEvent.SIDE_MENU_TOGGLE, {})
  await flushPromises()
  // Without this the panel would still be entering, and isOpen, which looks for the visible state,
  // would say false.
  await menu.get('.sidebar__panel').trigger('animationend')

  // A row hidden by its inline style is still in the DOM and has to be sorted out here; links does
  // not do so.
  const rows = () => menu.findAll('li').filter((row) => (row.element as HTMLElement).style.display !== 'none')
  const isOpen = () => menu.find('.sidebar--visible').exists()
  return {
    router,
    rows: () => rows().map((row) => row.text()),
    links: () => menu.findAll('li a').map((link) => link.attributes('href')),
    isOpen,
    state: () => ({ isOpen: isOpen(), path: router.currentRoute.value.path }),
    async tap(text: string) {
      // The start of the text is enough, so a count behind the caption does no harm. When nothing
      // matches, no click happens and the expectation after it has to notice.
      const control = menu.findAll('button, a').find((one) => one.text().startsWith(text))
      await control?.trigger('click')
      await flushPromises()
    },
  }
}

beforeEach(() => {
  // The mock is shared by all tests here: calls counted and a rejection set in one must not reach
  // the next.
  clearCookies.mockReset()
  stubOperations({
    // Read at the time of the call, so it agrees with whatever login state open has set.
    getRootSettings: () => ({ isCustomerLoggedIn: useAuthStore().isLoggedIn }),
    setCoookie: () => ({ cookies: [] }),
    clearCookies,
  })
  useEventsBus().initialize()
})

// On a promotions page the first tab whose id contains "promo" wins, so "my-promo" comes before
// "promo". Without such a tab, or on another page, the first tab is taken.
it.each([
  { page: '/promo', tabs: ['sport', 'my-promo', 'promo'], shown: 'my-promo' },
  { page: '/promo', tabs: ['sport', 'casino'], shown: 'sport' },
  { page: '/live', tabs: ['sport', 'promo'], shown: 'sport' },
])('opens over $page with the tab "$shown"', async ({ page, tabs, shown }) => {
  const menu = await open(
    tabs.map((id) => tab(id, [entry(`In ${id}`)])),
    { page },
  )
  expect(menu.rows()).toEqual([`In ${shown}`])
})

it('counts the live and the coming events, where there are any', async () => {
  const line = [
    entry('Live ', RouteName.SPORTLINE_LIVE_EVENTS),
    entry('Line ', RouteName.SPORTLINE_PREMATCH_EVENTS),
    entry('Football', RouteName.SPORTLINE_PREMATCH_EVENTS, { routeParams: '{"family":"football"}' }),
  ]
  const menu = await open([tab('sport', line)])
  expect(menu.rows()).toEqual(['Live', 'Line', 'Football'])
  // A total of 0 gives no count, so "Live" stays bare, while 12416 is shown with a no-break space
  // before the last three digits. Football has parameters and thus is only a part of the line, so
  // it gets no total.
  useHomeTotalsStore().setTotals({ live: 0, prematch: 12_416 })
  await flushPromises()
  expect(menu.rows()).toEqual(['Live', 'Line 12\u00a0416', 'Football'])
  expect(menu.links()).toEqual(['/live', '/bets', '/bets/football'])
})

describe('a tap', () => {
  it.each([
    { to: 'a page', item: entry('Go', RouteName.SPORTLINE_LIVE_EVENTS), path: '/live' },
    { to: 'a page that refuses to open', item: entry('Go', RouteName.PROFILE), path: '/' },
    { to: 'a page that is slow to open', item: entry('Go', RouteName.SUPPORT), path: '/' },
  ])('on an entry for $to closes the menu', async ({ item, path }) => {
    const menu = await open([tab('sport', [item])])
    await menu.tap('Go')
    // The menu closes even if the navigation is refused or never ends; only the first case changes
    // the path.
    expect(menu.state()).toEqual({ isOpen: false, path })
  })

  it('goes without parameters that cannot be read, and nowhere when the page is unknown', async () => {
    const report = vi.spyOn(logger, 'error').mockReturnValue()
    vi.spyOn(logger, 'warn').mockReturnValue()
    // Not valid JSON, hence the SyntaxError expected in the report below.
    const broken = entry('Broken', RouteName.SPORTLINE_PREMATCH_EVENTS, { routeParams: '{family' })
    const menu = await open([tab('sport', [entry('Unknown', 'page-of-tomorrow'), broken])])
    await menu.tap('Unknown')
    expect(menu.state()).toEqual({ isOpen: true, path: '/' })
    // The broken entry is already listed by now, so this also proves that drawing it reports
    // nothing; only the tap does.
    expect(report).not.toHaveBeenCalled()

    await menu.tap('Broken')
    // The family is optional in the path, so the page still opens without it.
    expect(menu.state()).toEqual({ isOpen: false, path: '/bets' })
    expect(report).toHaveBeenCalledWith(
      'TheSidebarMenu: unexpected value as routeParams',
      expect.any(SyntaxError),
      expect.objectContaining({ id: 'Broken', routeParams: '{family' }),
    )
  })
})

describe('the lower entries', () => {
  // None of these has a route: the flag in props says what a tap does.
  const tools = [
    entry('Theme', undefined, { isThemeSwitcher: true }),
    entry('Cache', undefined, { isCacheCleaner: true }),
    entry('Diagnostics', undefined, { isDiagnostics: true }),
  ]

  it.each([
    { isLoggedIn: false, shown: ['Theme'] },
    { isLoggedIn: true, shown: ['Theme', 'Cache', 'Diagnostics'] },
  ])('are $shown while logged in is $isLoggedIn', async ({ isLoggedIn, shown }) => {
    const menu = await open([tab('sport', [], tools)], { isLoggedIn })
    expect(menu.rows()).toEqual(shown)
  })

  it('switch the theme and leave the menu open, if the theme can be switched', async () => {
    // Replaces the store's getter, so the answer can change between the two menus of this test.
    const canSwitch = vi.spyOn(useSiteConfigStore(), 'isThemeSwitcherEnabled', 'get').mockReturnValue(true)
    const menu = await open([tab('sport', [], tools)])
    await menu.tap('Theme')
    expect(menu.isOpen()).toBe(true)
    expect(localStorage.getItem('theme')).toBe('LIGHT')

    canSwitch.mockReturnValue(false)
    const plain = await open([tab('sport', [], tools)])
    await plain.tap('Theme')
    expect(plain.isOpen()).toBe(false)
    // Still the value from the first tap: a second switch would have changed it.
    expect(localStorage.getItem('theme')).toBe('LIGHT')
  })

  it('clear what this device keeps, after a question and whatever the server says', async () => {
    // The server's refusal must stop neither the clearing of the storage nor the success dialog.
    clearCookies.mockRejectedValue(new Error('offline'))
    vi.spyOn(logger, 'info').mockReturnValue()
    const kept = { BiometricAuthModalsCount: '2', BiometricAuthLoginsCount: '3' }
    const menu = await open([tab('sport', [], tools)], { isLoggedIn: true })
    const dialogs = useDialogsStore()
    const answer = async (action: DialogAction) => {
      // Each answer starts from the same three keys, so the second result owes nothing to the
      // first.
      localStorage.clear()
      Object.entries({ ...kept, slip: '[]' }).forEach(([key, value]) => localStorage.setItem(key, value))
      await menu.tap('Cache')
      // Answers the question that the tap has opened; what is returned is the storage after that.
      dialogs.callAction(dialogs.currentDialog?.dialog.id ?? '', action)
      await flushPromises()
      return Object.fromEntries(Object.entries(localStorage))
    }
    expect(await answer(DialogAction.MODAL_CLOSE)).toEqual({ ...kept, slip: '[]' })
    expect(clearCookies).not.toHaveBeenCalled()
    expect(dialogs.currentDialog).toBeUndefined()

    // Only "slip" goes; the two biometric counters outlive the clearing.
    expect(await answer(DialogAction.CONFIRM)).toEqual(kept)
    expect(clearCookies).toHaveBeenCalledOnce()
    expect(dialogs.currentDialog?.dialog.iconKind).toBe('success')
    expect(menu.isOpen()).toBe(true)
  })
})
