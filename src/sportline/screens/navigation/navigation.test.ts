/*
 * Checks which tab is marked as the visitor moves about, and where Back leads from an event or a
 * league. The tabs are mounted with a real router on a memory history, so the marks follow true
 * navigations. The parent page is looked up after responses of the test backend have been put into
 * the line's cache, since an event that is not held there has no parent.
 */
import type { NavigationItem } from '@/core/app/stores/navigation'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { RouteName } from '@/core/routing'
import { getSportlineApiService, toHeldResponse, useSportlineCacheStorage } from '@/sportline/data'
import { flushPromises, mount } from '@vue/test-utils'
import { describe, expect, it } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import NavigationMain from './NavigationMain.vue'
import { findParentPage } from './parentPage'

useBackendInTests({ line: { frozen: true, live: 10 } })

describe('the tabs above the line', () => {
  const tab = (id: string, child?: string): NavigationItem => ({
    id,
    caption: id,
    routeName: id,
    children: child ? [{ id: `${id}-${child}`, routeName: child }] : [],
  })

  async function mountTabs() {
    const routes = ['live', 'line', 'home', 'league', 'search'].map((name) => ({
      name,
      path: `/${name}`,
      component: { render: () => null },
    }))
    const router = createRouter({ history: createMemoryHistory(), routes })
    await router.push('/home')
    // Both 'live' and 'line' own the league page, so the route alone cannot tell which tab to
    // mark.
    const navigationItems = [tab('home'), tab('live', 'league'), tab('line', 'league')]
    const tabs = mount(NavigationMain, { props: { navigationItems }, global: { plugins: [router] } })
    const active = () => tabs.findAll('[aria-current]').map((element) => element.text())
    return { router, tabs, active }
  }

  // Coming straight from home, the league goes to 'live', the first owner in the list. After
  // 'line' it stays with 'line', even with the search page in between, which belongs to no tab. A
  // later visit to 'live' takes it over.
  it.each([
    { visited: ['league'], marked: ['live'] },
    { visited: ['line', 'league'], marked: ['line'] },
    { visited: ['line', 'search', 'league'], marked: ['line'] },
    { visited: ['line', 'live', 'league'], marked: ['live'] },
    { visited: ['search'], marked: [] },
  ])('mark $marked after $visited', async ({ visited, marked }) => {
    const { router, active } = await mountTabs()
    // Each navigation is settled before the next, so the tabs see every page on the way.
    for (const name of visited) await router.push({ name }).then(flushPromises)
    expect(active()).toEqual(marked)
  })

  it('mark a tapped tab at once, and take the next tap when its navigation has failed', async () => {
    const { router, tabs, active } = await mountTabs()
    // Of three taps one is reported: home is already open, and the second tap on 'live' comes
    // while the first is pending.
    for (const id of ['home', 'live', 'live']) await tabs.get(`.tab-${id}`).trigger('click')
    expect(active()).toEqual(['live'])
    expect(tabs.emitted('item-click')).toHaveLength(1)

    // A guard that returns false aborts the navigation. The push still resolves, the mark falls
    // back to home, and the next tap is reported as the second.
    router.beforeEach(() => false)
    await router.push('/live').then(flushPromises)
    expect(active()).toEqual(['home'])
    await tabs.get('.tab-live').trigger('click')
    expect(tabs.emitted('item-click')).toHaveLength(2)
  })
})

it('leads back from a live event to its sport, from a coming one to its league, and from a league to the line', async () => {
  await useSiteConfigStore().updateSiteConfigSettings()
  const service = getSportlineApiService()
  const live = toHeldResponse(await service.loadLiveEvents({ sportFamily: 'Soccer' }))
  const coming = toHeldResponse(await service.loadComingEvents({ sportFamily: 'Soccer', filters: {} }))
  // The lookup reads nothing but this cache for an event, so both responses must be stored before
  // it is asked.
  for (const response of [live, coming]) useSportlineCacheStorage().updateDataInStorageByResponse({ response })
  const parentOf = (id?: number) => findParentPage({ name: RouteName.SPORT_EVENT_DETAILS, params: { id: String(id) } })

  expect(parentOf(live.events[0]?.id)).toEqual({
    name: RouteName.SPORTLINE_LIVE_EVENTS,
    params: { family: 'football' },
  })
  expect(parentOf(coming.events[0]?.id)).toMatchObject({
    name: RouteName.SPORT_LEAGUE,
    params: { id: String(coming.events[0]?.league.id) },
  })
  // No event with this id is held, so there is no parent. A league needs no cache: its sport is
  // read from the route's parameters.
  expect(parentOf(1)).toBeUndefined()
  expect(findParentPage({ name: RouteName.SPORT_LEAGUE, params: { sportFamily: 'tennis' } })).toEqual({
    name: RouteName.SPORTLINE_PREMATCH_EVENTS,
    params: { family: 'tennis' },
  })
})
