/*
 * Tests the navigation from the marking of single entries to the stores that serve the menus, the
 * loader and the guards. For the menus, `getNavigation` plays the server: both stubbed operations
 * take their answer from it and wrap it as JSON text. The tests then load through the navigation
 * store and read the results from the menus or from the configuration itself.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { useRouterStore } from '@/core/app/stores/router'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  isNavigationConfig,
  isNavigationItem,
  markActiveNavigationItems,
  useNavigationItemsStore,
  useNavigationStore,
  useRootNavigationStore,
  type NavigationItem,
} from '.'

// Stores listen to the bus as long as it exists.
afterEach(resetEventsBus)

describe('the entry for the open page', () => {
  const live: NavigationItem = { id: 'live', routeName: 'live' }
  const sports: NavigationItem = { id: 'sports', routeName: 'sports', children: [live] }

  // Every row is tried on the route "live". A set `isActive` decides first, then the entry's own
  // route, then `navigatedFrom`, and the children last. So the last row stays inactive although
  // its child leads there.
  it.each<{ entry: string; item: NavigationItem; active: boolean }>([
    { entry: 'leads there', item: live, active: true },
    { entry: 'leads elsewhere', item: { id: 'x', routeName: 'home' }, active: false },
    { entry: 'is never active', item: { ...live, isActive: false }, active: false },
    { entry: 'is always active', item: { id: 'x', isActive: true }, active: true },
    { entry: 'has a child that leads there', item: sports, active: true },
    { entry: 'has a grandchild that leads there', item: { id: 'x', children: [sports] }, active: true },
    { entry: 'names the route', item: { id: 'x', navigatedFrom: ['home', 'live'] }, active: true },
    { entry: 'names other routes than its child', item: { ...sports, navigatedFrom: ['home'] }, active: false },
  ])('$entry: $active', ({ item, active }) => {
    const [marked] = markActiveNavigationItems([item], 'live')
    // An inactive entry comes back without `isActive` unless it brought one, so a missing value
    // counts as false.
    expect(marked?.isActive ?? false).toBe(active)
  })

  it('is marked down to the page, and nothing is marked below inactive entries', () => {
    // Its child leads to the page, but the entry's own `isActive: false` wins and the child is
    // left unmarked.
    const closed: NavigationItem = { id: 'closed', isActive: false, children: [live] }
    expect(markActiveNavigationItems([sports, closed], 'live')).toEqual([
      { ...sports, isActive: true, children: [{ ...live, isActive: true }] },
      closed,
    ])
    // Marking works on copies; the entries passed in must not change.
    expect(live).not.toHaveProperty('isActive')
  })
})

describe('the menus', () => {
  const getNavigation = vi.fn<() => Promise<unknown>>()
  let server: ReturnType<typeof stubOperations>

  beforeEach(() => {
    // Also drops lasting answers set with `mockResolvedValue`, which would otherwise reach the
    // next test.
    getNavigation.mockReset()
    const answer = async () => {
      const navigation = await getNavigation()
      // Strings go out untouched, so that a test can send text that is not valid JSON.
      return { navigation: typeof navigation === 'string' ? navigation : JSON.stringify(navigation) }
    }
    server = stubOperations({ getNavigationConfig: answer, getPromotionNavigationConfig: answer })
  })

  it('follow the server and the open page', async () => {
    const menus = useNavigationItemsStore()
    // The extra field is one that the strict guard would refuse. The store does not check single
    // entries and keeps it.
    const home = { id: 'home', routeName: 'home', aFieldOfTomorrow: 1 }
    expect(menus.tabBarItems).toEqual([])
    expect(menus.affiliateFooterNavigationItem).toBeUndefined()

    getNavigation.mockResolvedValueOnce({
      BOTTOM_NAVIGATION: [home],
      ERROR_404_NAVIGATION: [home],
      TELEGRAM_BOT_NAVIGATION: [home],
    })
    await useNavigationStore().fetchConfig()
    expect(menus).toMatchObject({ tabBarItems: [home], error404NavigationItems: [home] })

    // No second load is needed: the menus are computed from the route as well as from the
    // configuration.
    useRouterStore().setRealCurrentRouteName('home')
    expect(menus.tabBarItems).toEqual([{ ...home, isActive: true }])
    expect(menus.telegramBotNavigationItem).toEqual({ ...home, isActive: true })
  })

  it('pass over what the server has left empty', async () => {
    useRouterStore().setRealCurrentRouteName('live')
    // The null entry is filtered out of its list and the null fields are dropped, which leaves `{
    // id: 'home' }`. The null list counts as missing and is read as an empty one.
    getNavigation.mockResolvedValueOnce({
      BOTTOM_NAVIGATION: [null, { id: 'home', children: null, navigatedFrom: null, props: null }],
      ERROR_404_NAVIGATION: null,
    })
    await useNavigationStore().fetchConfig()
    const menus = useNavigationItemsStore()
    expect(menus.tabBarItems).toEqual([{ id: 'home' }])
    expect(menus.error404NavigationItems).toEqual([])
  })

  it('keep their lists while the promotions are loaded again', async () => {
    const navigation = useNavigationStore()
    const BOTTOM_NAVIGATION = [{ id: 'home' }]
    const load = async (answer: unknown) => {
      getNavigation.mockResolvedValueOnce(answer)
      await navigation.fetchPromotionsNavigationConfig(true)
      return navigation.navigationConfig
    }
    getNavigation.mockResolvedValueOnce({ BOTTOM_NAVIGATION, PROMOTION_CATEGORIES_NAVIGATION: [{ id: 'old' }] })
    await navigation.fetchConfig()

    const PROMOTION_CATEGORIES_NAVIGATION = [{ id: 'new' }]
    // Only the promotions are taken from this answer; its empty `BOTTOM_NAVIGATION` must not
    // replace the loaded one.
    expect(await load({ PROMOTION_CATEGORIES_NAVIGATION, BOTTOM_NAVIGATION: [] })).toEqual({
      BOTTOM_NAVIGATION,
      PROMOTION_CATEGORIES_NAVIGATION,
    })
    // An answer without promotions removes the earlier ones instead of keeping them.
    expect(await load({})).toEqual({ BOTTOM_NAVIGATION })
    expect(server.calls.map(({ name, silent }) => [name, silent])).toEqual([
      ['getNavigationConfig', false],
      ['getPromotionNavigationConfig', true],
      ['getPromotionNavigationConfig', true],
    ])
  })

  // The first two texts fail in `JSON.parse`. "null" can be parsed but is no record, so it fails
  // in the check after that.
  it.each(['', '{', 'null'])('stay when the server answers "%s"', async (text) => {
    const navigation = useNavigationStore()
    getNavigation.mockResolvedValueOnce({ BOTTOM_NAVIGATION: [] }).mockResolvedValue(text)
    await navigation.fetchConfig()
    await expect(navigation.fetchConfig()).rejects.toBeInstanceOf(Error)
    await expect(navigation.fetchPromotionsNavigationConfig()).rejects.toBeInstanceOf(Error)
    // The configuration is assigned only after the text has been read, so a failure leaves the old
    // one in place.
    expect(navigation.navigationConfig).toEqual({ BOTTOM_NAVIGATION: [] })
  })
})

it('shows the loader on the first visit of a page only', () => {
  const rootNavigation = useRootNavigationStore()
  const visit = () => {
    rootNavigation.setOnlyFirstRouteContentLoading('home')
    return rootNavigation.isRouteContentLoading['home']
  }
  expect(visit()).toBe(true)
  rootNavigation.setRouteContentLoaded('home')
  // Once loaded, the page's flag is false rather than missing, and `??=` does not set it again.
  expect(visit()).toBe(false)
})

it('tells entries from other values', () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'groupCollapsed').mockReturnValue()
  vi.spyOn(console, 'log').mockReturnValue()
  const item = {
    id: 'a',
    icon: { name: '', size: 'size-24' },
    iconCdn: { src: '/a.svg', width: '24' },
    parentId: null,
    props: { isDazod: true, order: 1, routeParams: '{}' },
    children: [{ id: 'b', icon: 'home', navigatedFrom: ['home'] }],
  }
  expect(isNavigationConfig({ TOP_NAVIGATION: [item], BOTTOM_NAVIGATION: [] })).toBe(true)
  expect(isNavigationConfig({ OTHER_NAVIGATION: [item] })).toBe(false)
  // Each fault is laid over the valid entry above, so it alone can be the reason for a refusal.
  const faults = [
    { id: 1 },
    { more: '' },
    { progress: Number.NaN },
    { icon: { name: 'no-icon-of-ours', size: 'size-24' } },
    { props: { list: [] } },
    { children: [{}] },
  ]
  // The filter keeps the faults that were wrongly accepted, so a failing test shows which they
  // are.
  expect(faults.filter((fault) => isNavigationItem({ ...item, ...fault }))).toEqual([])
})
