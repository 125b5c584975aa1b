// What all line pages share: a page waits only for what it is about, and keeps what it has when a refresh is lost.
import type { League } from '../../backend/line/catalogue'
import type { LineEvent } from '../../backend/line/event'
import { useRootNavigationStore } from '@/core/app/stores/navigation'
import type { AppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { Deferred } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import type { AppError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { mount } from '@vue/test-utils'
import { getActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { watchLoggedErrors } from './data/testing/faults'
import SportEventDetailsPrefetch from './event/route/SportEventDetailsPrefetch'
import SportEventDetailsRoutePage from './event/route/SportEventDetailsRoutePage.vue'
import LeagueRoutePage from './league/route/LeagueRoutePage.vue'
import SportLeaguePrefetch from './league/route/SportLeaguePrefetch'
import CybersportPrefetch from './screens/cybersport/route/CybersportPrefetch'
import CybersportRoutePage from './screens/cybersport/route/CybersportRoutePage.vue'
import HomePrefetch from './screens/home/route/HomePrefetch'
import HomeRoutePage from './screens/home/route/HomeRoutePage.vue'
import LiveListPrefetch from './screens/live/route/LiveListPrefetch'
import LiveListRoutePage from './screens/live/route/LiveListRoutePage.vue'
import RegionPrefetch from './screens/region/route/RegionPrefetch'
import RegionRoutePage from './screens/region/route/RegionRoutePage.vue'
import SportsPrefetch from './screens/sports/route/SportsPrefetch'
import SportsRoutePage from './screens/sports/route/SportsRoutePage.vue'

const connected = useBackendInTests({ line: { frozen: true, live: 20 } })

/**
 * The family is put in lower case for the address: 'SOCCER' gives '/bets/soccer'.
 */
const sportPath = ({ sport }: League) => `/bets/${sport.family.toLowerCase()}`

/** `about` is the part of the line that the page waits for. */
const pages = [
  {
    name: RouteName.HOME,
    path: '/',
    address: () => '/',
    component: HomeRoutePage,
    Prefetch: HomePrefetch,
    about: 'headline-matches',
  },
  {
    name: RouteName.SPORTLINE_LIVE_EVENTS,
    path: '/live/:family?',
    address: () => '/live',
    component: LiveListRoutePage,
    Prefetch: LiveListPrefetch,
    about: 'events/inplay',
  },
  {
    name: RouteName.SPORTLINE_CYBERSPORT,
    path: '/cybersport/:region?',
    address: () => '/cybersport',
    component: CybersportRoutePage,
    Prefetch: CybersportPrefetch,
    about: 'events/inplay',
  },
  {
    name: RouteName.SPORTLINE_PREMATCH_EVENTS,
    path: '/bets/:family?',
    address: () => '/bets',
    component: SportsRoutePage,
    Prefetch: SportsPrefetch,
    about: 'sports',
  },
  {
    name: RouteName.SPORT_REGION,
    path: '/bets/:sportFamily/:id-:urlName',
    // The id goes before the name, as the route's ":id-:urlName" wants it: region 7 with the url
    // "spain" gives "/bets/soccer/7-spain".
    address: ({ league }: LineEvent) => `${sportPath(league)}/${league.region.id}-${league.region.url}`,
    component: RegionRoutePage,
    Prefetch: RegionPrefetch,
    about: 'events/all',
  },
  {
    name: RouteName.SPORT_LEAGUE,
    path: '/bets/:sportFamily/:regionUrlName/:id-:urlName',
    address: ({ league }: LineEvent) => `${sportPath(league)}/${league.region.url}/${league.id}-${league.url}`,
    component: LeagueRoutePage,
    Prefetch: SportLeaguePrefetch,
    about: 'events/all',
  },
  {
    name: RouteName.SPORT_EVENT_DETAILS,
    path: '/bets/:sportFamily/:regionUrlName/:leagueUrlName/:id-:urlName',
    // Here the league appears by its url alone, without its id. The word "event" merely fills the
    // place of :urlName.
    address: ({ id, league }: LineEvent) => `${sportPath(league)}/${league.region.url}/${league.url}/${id}-event`,
    component: SportEventDetailsRoutePage,
    Prefetch: SportEventDetailsPrefetch,
    about: 'event/all',
  },
]
type Page = (typeof pages)[number]

/**
 * Reports an element as visible the moment it is observed, within the call itself. Content that is
 * rendered only when scrolled into view therefore appears without any scrolling.
 */
class SeeingObserver {
  constructor(private readonly report: IntersectionObserverCallback) {}
  observe(target: Element) {
    const entry = { isIntersecting: true, target, boundingClientRect: target.getBoundingClientRect() }
    this.report([entry as IntersectionObserverEntry], this as unknown as IntersectionObserver)
  }
  unobserve() {}
  disconnect() {}
}

/** What becomes of a request to this path. All operations go by one. */
let mishapOf: (path: string) => 'fails' | 'hangs' | undefined
let end: Deferred
let asked: string[]

/**
 * A request with a body is read as a list of operations, and each gets an error under its own id;
 * one without a body gets a single error object. Both come with status 200, which Response.json
 * sets by default, so the failure has to be recognised by the content.
 */
function refuse(body: string | undefined): Response {
  const refusal = { errorCode: 'BROKEN', message: 'Broken' }
  const operations = body && (JSON.parse(body) as { id: string }[])
  return Response.json(operations ? operations.map(({ id }) => ({ id, errors: [{ extensions: refusal }] })) : refusal)
}

beforeEach(async () => {
  vi.stubGlobal('IntersectionObserver', SeeingObserver)
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  watchLoggedErrors()
  await useSiteConfigStore().updateSiteConfigSettings()
  await settle()
  await useUserStore().auth({ username: '1000001', password: 'Pass-1234', loginType: 'ACCOUNT' })
  await settle()

  mishapOf = () => undefined
  end = new Deferred()
  asked = []
  // Kept before the stub takes its place, as the stub would otherwise call itself. The stub comes
  // after the settings and the sign-in, so their requests meet no mishap and are not recorded.
  const send = fetch
  vi.stubGlobal('fetch', async (address: string, options: RequestInit & { body?: string }) => {
    const { pathname } = new URL(address)
    // Noted before the mishap is looked up, so requests that fail or hang are in the list too.
    asked.push(pathname)
    const mishap = mishapOf(pathname)
    if (mishap === 'fails') return refuse(options.body)
    // A held request is only delayed: once end is resolved it goes on to the backend and gets a
    // real answer.
    if (mishap === 'hangs') await end.promise
    return send(address, options)
  })
})

/** The held answers come, and nothing goes wrong any more. */
async function endMishap() {
  // Lifted before the held requests are let go, so that whatever their answers set off goes
  // through as well.
  mishapOf = () => undefined
  end.resolve()
  await settle()
}
// Needed also when a test breaks off before its own endMishap, so that no request stays held.
afterEach(endMishap)

/** A whole page asks for so much that a full machine needs longer than one wait. */
const settle = () => vi.waitFor(() => connected.server.settle(), 20_000)

/** Goes to the page as the application does. A navigation that does not arrive was overtaken by another. */
async function visit(page: Page, { arrives = true } = {}) {
  // Every other route name gets an empty page, so that links and navigations by name can be
  // resolved.
  const others = Object.values(RouteName)
    .filter((name) => !pages.some((one) => one.name === name))
    .map((name) => ({ name, path: `/other/${name}`, component: { render: () => null } }))
  const router = createRouter({ history: createMemoryHistory(), routes: [...others, ...pages] })
  Object.assign(router, { getName: () => router.currentRoute.value.name })
  // The start is a page outside the tested ones, and the guard is added only afterwards, so the
  // prefetch runs for the visit alone.
  await router.push({ name: RouteName.LOGIN })
  mount(RouterView, {
    attachTo: document.body,
    global: { plugins: [router, getActivePinia()!], mocks: { $locale: 'ru', $t: (key: string) => key } },
  })
  router.beforeEach(async (to, from) => {
    // The navigation waits until the prefetch calls next. What next is given is ignored, because
    // the guard answers with arrives: when that is false, the prefetch has done its work but the
    // page never opens.
    await new Promise((next) => new page.Prefetch().prefetch(router as unknown as AppRouter, to, from, next))
    return arrives
  })

  // The first live event supplies the address, so the league and the region visited have at least
  // this event. Pages with a fixed address ignore the argument.
  await router.push(page.address(connected.server.backend.line.liveEvents[0]!))
}

async function refreshAll() {
  useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  await settle()
}

const patience = { timeout: 15_000 }
const count = (selector: string) => document.querySelectorAll(selector).length
/**
 * Either kind counts, so a page that shows no price buttons can still be found filled.
 */
const content = '.price-button, .sports-level-1-spoiler'
/**
 * A locked button drops out of this count but stays in the count of content, which lets a test
 * tell locked prices from vanished ones.
 */
const openPrice = '.price-button[aria-disabled=false]'

describe.each(pages)('the page $name', (page) => {
  // The whole path must be equal, so a longer path that begins with it is not spared from the
  // mishap.
  const isAbout = (path: string) => path === `/api-2/betline/${page.about}`

  it.each(['fails', 'hangs'] as const)('opens while everything else %s', async (mishap) => {
    // Set before the visit, so the requests of the prefetch meet the mishap as well.
    mishapOf = (path) => (isAbout(path) ? undefined : mishap)
    const failures = await collectUnhandled(async () => {
      await visit(page)
      await vi.waitFor(() => expect(count(content)).toBeGreaterThan(0), patience)
      // Also holds for a page whose flag was never set.
      expect(useRootNavigationStore().isRouteContentLoading[page.name]).not.toBe(true)
      // Ended within collectUnhandled, so that rejections which come only with the late answers
      // are collected too.
      await endMishap()
    })
    // Silent errors are allowed; any other that nobody handled fails the test.
    expect(failures.filter((error) => !(error as AppError).silent)).toEqual([])
  })

  it('keeps its content when a refresh is lost, with its prices locked until the next one', async () => {
    await visit(page)
    await vi.waitFor(() => expect(count(content)).toBeGreaterThan(0), patience)
    await settle()
    const before = count(content)
    // A page may have no open price from the start. The last check then expects none again: false
    // before means the count must still be 0.
    const hadOpenPrices = count(openPrice) > 0

    mishapOf = () => 'fails'
    await collectUnhandled(async () => {
      await refreshAll()
      await vi.waitFor(() => expect(count(openPrice)).toBe(0), patience)
      // The content may grow during the failed refresh, but it must not shrink.
      expect(count(content)).toBeGreaterThanOrEqual(before)
      await endMishap()
    })
    await refreshAll()
    await vi.waitFor(() => expect(count(openPrice) > 0).toBe(hadOpenPrices), patience)
  })

  it('asks for nothing more when it was left before it had opened', async () => {
    await visit(page, { arrives: false })
    await settle()
    // Emptied only after the visit has settled: what the prefetch asked for is allowed, and only
    // requests from here on count.
    asked = []
    await refreshAll()
    expect(asked.filter((path) => path.startsWith('/api-2/betline'))).toEqual([])
  })
})
