/*
 * Checks how sportline page links are read, built and followed, on a Vue Router with in-memory
 * history and the stores that track it. openRouter connects the router to its store, and setUp
 * adds the redirect under test together with a sports answer that the test settles by hand. The
 * redirect tests run on fake timers, so they call make, settle the answer and move the clock with
 * pass before they read the path. The later tests need no clock and call the link, filter and meta
 * helpers directly.
 */
import { KickoffPeriod } from '@/api'
import { useRouterStore } from '@/core/app/stores/router'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { Deferred } from '@/core/async'
import { RouteName } from '@/core/routing'
import { LocaleDate } from '@/core/utils/date'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter, type RouteLocationRaw } from 'vue-router'
import { SportlineType } from '../records/enums'
import { getSportlineApiService } from '../service/SportlineApiService'
import { useSportlineSportsTreeStore } from '../sports/sportsTree.store'
import { regionElementOf, sportElementOf, sportEventDetailsOf } from '../testing/records'
import {
  eventResponse,
  leagueResponse,
  outrightEventResponse,
  regionResponse,
  sportResponse,
} from '../testing/responses'
import type { GetSportsResponse, SportsListLeagueResponse } from '../wire/types'
import { navigateIfAllowed } from './navigateIfAllowed'
import { useSportlineNavigationStore } from './navigation.store'
import { resolveSportlinePageIdentifier } from './pageIdentifier'
import { resolveSportlinePageLinkByRouteName } from './pageLinks'
import { useSportlineRedirectInfoStore } from './redirectInfo.store'
import { buildSportEventSeoMeta, buildSportEventsSeoMetaList } from './seoMeta'
import { useSportlineRedirectFromEmptyPage } from './useSportlineRedirectFromEmptyPage'

const eventPage = '/bets/soccer/england/first-league/100-north-south'
const leaguePage = '/bets/soccer/england/1-first-league'
/**
 * Vue Router ends the id at the first hyphen, so 100-north-south gives the id 100 and the urlName
 * north-south.
 */
const paths = {
  [RouteName.HOME]: '/',
  [RouteName.SPORTLINE_LIVE_EVENTS]: '/live/:family?',
  [RouteName.SPORTLINE_PREMATCH_EVENTS]: '/bets/:family?',
  [RouteName.SPORT_REGION]: '/bets/:sportFamily/:id-:urlName',
  [RouteName.SPORT_LEAGUE]: '/bets/:sportFamily/:regionUrlName/:id-:urlName',
  [RouteName.SPORT_EVENT_DETAILS]: '/bets/:sportFamily/:regionUrlName/:leagueUrlName/:id-:urlName',
}

/** Keeps the router's store up to date, as the shell does. */
async function openRouter(at: string) {
  const routes = Object.entries(paths).map(([name, path]) => ({ name, path, component: {} }))
  const router = createRouter({ history: createMemoryHistory(), routes })
  const store = useRouterStore()
  // Both hooks are registered before the first push, so the store knows the start page too. The
  // next name is set while a navigation runs and cleared once it has ended.
  router.beforeEach((to) => store.setNextRouteName(String(to.name)))
  router.afterEach(() => {
    store.setCurrentRoute(router.currentRoute.value)
    store.setNextRouteName()
  })
  await router.push(at)
  return Object.assign(router, {
    pushRedirect: (to: RouteLocationRaw) => router.push(to),
    canNavigateTo: (to: RouteLocationRaw) => router.resolve(to).fullPath !== router.currentRoute.value.fullPath,
  })
}

describe('the redirect from an empty page', () => {
  const sportsWith = (...leagues: SportsListLeagueResponse[]) => [
    { ...sportResponse(), regions: [{ ...regionResponse(), leagues }] },
  ]
  const sports = sportsWith(leagueResponse({ prematch: 1 }))
  const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

  async function setUp(at = eventPage) {
    const router = await openRouter(at)
    const answer = new Deferred<GetSportsResponse>()
    // The spy has to be in place before make is called, so that the sports arrive only when the
    // test settles the answer.
    vi.spyOn(getSportlineApiService(), 'loadFullSportsList').mockReturnValue(answer.promise)
    const redirectWasHandled = vi.fn()
    const redirect = useSportlineRedirectFromEmptyPage({
      router,
      allowedTargets: { league: true, region: true, sport: true },
      canShowRedirectedInfoTargets: { league: true },
      redirectWasHandled,
    })
    return { ...redirect, router, answer, redirectWasHandled, path: () => router.currentRoute.value.path }
  }

  beforeEach(async () => {
    vi.useFakeTimers()
    await receiveSiteConfig({})
  })

  // Each case takes away the nearest page: the league itself has a match, then only another league
  // of its region has one, then the list knows only a region with another url, and at last no
  // league is left, which leads home. Only the first expects a notice, since
  // canShowRedirectedInfoTargets names the league alone.
  it.each([
    { sports, target: leaguePage, notice: RouteName.SPORT_EVENT_DETAILS },
    {
      sports: sportsWith(leagueResponse(), leagueResponse({ id: 2, url: 'cup', prematch: 1 })),
      target: '/bets/soccer/1-england',
    },
    {
      sports: [{ ...sportResponse(), regions: [{ ...regionResponse({ url: 'spain' }), leagues: [leagueResponse()] }] }],
      target: '/bets/soccer',
    },
    { sports: sportsWith(), target: '/' },
  ])('leads once to the nearest page with events: $target', async ({ sports, target, notice = null }) => {
    const { make, answer, path, redirectWasHandled, router } = await setUp()
    make()
    answer.resolve(sports)
    // Twenty seconds is past the redirect's ten-second limit, so the single call also shows that
    // the limit does not act again after a redirect.
    await pass(20_000)
    expect(path()).toBe(target)
    expect(redirectWasHandled).toHaveBeenCalledOnce()
    expect(useSportlineRedirectInfoStore().redirectedFromRoute).toBe(notice)
    await router.push('/live')
    expect(useSportlineRedirectInfoStore().redirectedFromRoute).toBeNull()
  })

  it('leads home after ten seconds without the sports, and Back does not return to the empty page', async () => {
    const { make, answer, path, router } = await setUp('/live')
    await router.push(eventPage)
    make()
    answer.reject(new Error('No answer'))
    // The rejection does not shorten the wait: at 9,999 ms the page is unchanged, and the next
    // millisecond completes the 10,000.
    await pass(9_999)
    expect(path()).toBe(eventPage)
    await pass(1)
    expect(path()).toBe('/')
    // The history held /live and then the event page. Back reaches /live only if the redirect
    // replaced the event page instead of adding an entry after it.
    router.back()
    await pass()
    expect(path()).toBe('/live')
  })

  it.each(['cancelled', 'left'])('does nothing once it is %s', async (how) => {
    const { make, clearTimeout, answer, router, redirectWasHandled } = await setUp()
    make()
    // This is the function returned by the redirect, which hides the global one of the same name.
    if (how === 'cancelled') clearTimeout()
    else await router.push('/live')
    answer.resolve(sports)
    await pass(20_000)
    expect(redirectWasHandled).not.toHaveBeenCalled()
  })

  it.each([
    { goesTo: eventPage, endsAt: leaguePage },
    { goesTo: '/bets/soccer/1-england', endsAt: '/bets/soccer/1-england' },
  ])('waits for the navigation to $goesTo, and acts only on its own page', async ({ goesTo, endsAt }) => {
    const { make, answer, path, router } = await setUp('/live')
    answer.resolve(sports)
    // Fills the sports store in advance, so that the navigation is what remains to be waited for.
    await useSportlineSportsTreeStore().reloadFullSportsList({ invalidateAfterInterval: 0 })
    const pageCode = new Deferred<void>()
    // Holds the next navigation just before it is confirmed, so the current route is still /live
    // when make gets the event page as its argument. Once the promise has resolved, a later
    // redirect passes this guard without delay.
    router.beforeResolve(() => pageCode.promise)
    void router.push(goesTo)
    await pass()
    make({ ...router.resolve(eventPage), name: RouteName.SPORT_EVENT_DETAILS })
    await pass(20_000)
    pageCode.resolve()
    await pass()
    expect(path()).toBe(endsAt)
  })
})

it('reads the page from a route, and no id from a list', async () => {
  const router = await openRouter(leaguePage)
  expect(resolveSportlinePageIdentifier(router.currentRoute.value)).toEqual({
    sportFamily: 'soccer',
    regionUrlName: 'england',
    leagueUrlName: 'first-league',
    leagueId: '1',
  })
  // An array parameter gives an empty id, and below leading zeros are dropped: 001001 becomes
  // 1001.
  expect(resolveSportlinePageIdentifier({ name: RouteName.SPORT_REGION, params: { id: ['1'] } }).regionId).toBe('')
  const { SPORT_EVENT_DETAILS: name } = RouteName
  expect(resolveSportlinePageIdentifier({ name, params: { id: '001001' } }).sportEventId).toBe('1001')
})

it('navigates only to somewhere else', async () => {
  const router = await openRouter('/live')
  const options = { beforeNavigation: vi.fn(), onAbort: vi.fn() }
  await navigateIfAllowed(router, '/live', options)
  await navigateIfAllowed(router, '/bets', options)
  expect(options.onAbort).toHaveBeenCalledOnce()
  expect(options.beforeNavigation).toHaveBeenCalledOnce()
  expect(router.currentRoute.value.path).toBe('/bets')
})

it.each([
  [true, { family: 'soccer' }],
  [false, {}],
])('remembers the tabs of pages where they reset them: %s', async (familyFilterResetEnabled, params) => {
  await receiveSiteConfig({ sportLine: { familyFilterResetEnabled } })
  const navigation = useSportlineNavigationStore()
  navigation.setActivePageFilter({ live: 'Soccer' })
  // Setting the sports tab must not erase the live one: with the setting on, the link still
  // carries Soccer, in lower case.
  navigation.setActivePageFilter({ sports: 'tennis' })
  const name = RouteName.SPORTLINE_LIVE_EVENTS
  expect(resolveSportlinePageLinkByRouteName(name, navigation.activePageFilter)).toEqual({ name, params })
})

it('carries only the kick-off part of a filter to the next page', () => {
  const navigation = useSportlineNavigationStore()
  navigation.setSportlineNavigationBetweenPagesFilter({
    activeKickoffPeriod: KickoffPeriod.CUSTOM,
    customDateFrom: 0,
    customDateTo: 5,
    sportlineType: SportlineType.Prematch,
  })
  // The type is not carried over and the start of 0 is dropped too, while the end of 5 stays. A
  // filter with nothing to carry gives null, which also replaces the one before.
  expect(navigation.sportlineNavigationBetweenPagesFilter).toEqual({ activeKickoffPeriod: 'CUSTOM', customDateTo: 5 })
  navigation.setSportlineNavigationBetweenPagesFilter({ sportlineType: SportlineType.Prematch })
  expect(navigation.sportlineNavigationBetweenPagesFilter).toBeNull()
})

it('describes the matches of a list for search engines, and an outright without sides', async () => {
  vi.spyOn(LocaleDate.prototype, 'toFullLocaleDate').mockReturnValue('15 June 2030')
  const { resolve } = await openRouter('/')
  const router = {
    getHref: (to: RouteLocationRaw) => ({ relative: '', absolute: `https://zarn.example${resolve(to).href}` }),
  }
  // toMatchObject also compares the length of arrays, so two events in and one entry out means
  // that the outright is left out of the list.
  expect(
    buildSportEventsSeoMetaList(sportElementOf([eventResponse(), outrightEventResponse()]), { router }),
  ).toMatchObject([
    {
      home: 'North',
      logoAway: '',
      league: 'First League',
      startDateISO: '2030-06-15T18:00:00.000Z',
      url: `https://zarn.example${eventPage}`,
    },
  ])
  expect(buildSportEventsSeoMetaList(regionElementOf(), { router })).toEqual([])

  const outright = sportEventDetailsOf(outrightEventResponse())
  // Described alone, an outright does get its meta data, only without the home property.
  expect(buildSportEventSeoMeta({ ...outright, sportEvent: outright, url: '' })).not.toHaveProperty('home')
})
