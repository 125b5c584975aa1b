/*
 * Checks the router's decisions without mounting a page: who may open a route, which record an
 * address belongs to, what props a record hands to its views, and how the answer of a step before
 * a page is understood. Access and steps are tested by calling their functions directly with
 * minimal route objects. Addresses go through the real route table, placed in a router with a
 * history in memory, and are resolved without navigating.
 */
import { RouteName } from '@/core/routing'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter, type RouteLocationNormalized } from 'vue-router'
import { createRouteTable } from './createRouteTable'
import { redirectByAccess } from './guards/access'
import { askStep } from './guards/prefetch'
import { RouteAccess, type RouteRecord } from './record'
import { toVueRoute } from './routeKinds'
import { featureRoutes, mainRoutes } from './table'

const { ANONYMOUS, AUTHORIZED, FORBIDDEN } = RouteAccess
/**
 * The wanted address travels in the history state with its query, so that the login page can lead
 * back to exactly "/page?a=1".
 */
const login = { name: RouteName.LOGIN, state: { toRoute: '/page?a=1' } }

it.each([
  { access: undefined, guest: undefined, customer: undefined },
  { access: ANONYMOUS, guest: undefined, customer: { name: RouteName.HOME } },
  { access: AUTHORIZED, guest: login, customer: undefined },
  {
    access: FORBIDDEN,
    guest: { name: RouteName.ERROR_FORBIDDEN_403 },
    customer: { name: RouteName.ERROR_FORBIDDEN_403 },
  },
])('sends guests and customers from a page for $access', ({ access, guest, customer }) => {
  const to = { name: 'page', fullPath: '/page?a=1', meta: { access } }
  // No wanted route is given here, which is why a customer on a page for guests ends at home; the
  // next test gives one and gets that address instead.
  const redirect = (isLoggedIn: boolean) => redirectByAccess(to, { isLoggedIn, isStepToModal: false })
  expect(redirect(false)).toEqual(guest)
  expect(redirect(true)).toEqual(customer)
})

it('leads a customer from the login page on to the page that they wanted as a guest', () => {
  const to = { name: 'page', fullPath: '/login', meta: { access: ANONYMOUS } }
  expect(redirectByAccess(to, { isLoggedIn: true, isStepToModal: false, wantedRoute: '/deposits' })).toBe('/deposits')
})

it('lets the router pass a closed page on its way to another', () => {
  const to = { name: 'page', fullPath: '/page', meta: { access: AUTHORIZED } }
  // The same guest would be sent to the login page by the table above; isStepToModal alone
  // suspends the check.
  expect(redirectByAccess(to, { isLoggedIn: false, isStepToModal: true })).toBeUndefined()
})

/**
 * Builds the table with the given addresses in place of the server's and returns a lookup. Names
 * missing from paths yield no configuration, so their records keep their own addresses.
 */
function resolveAddresses(paths: Readonly<Record<string, string>> = {}) {
  const matcher = createRouteTable((name) => (Object.hasOwn(paths, name) ? { path: paths[name] ?? '' } : undefined))
  const router = createRouter({ history: createMemoryHistory(), routes: [], matcher })
  return (address: string) => {
    const { name, params } = router.resolve(address)
    // The catch-all record is named by a symbol, whose description can be compared with a string.
    // resolve() does not follow redirects, so an unknown address shows this record and not the 404
    // page it leads to.
    return { name: typeof name === 'symbol' ? name.description : name, params }
  }
}

it.each([
  { address: '/', name: 'home', params: {} },
  { address: '/rules', name: 'rules', params: {} },
  { address: '/login/restore', name: 'restore-password', params: {} },
  { address: '/bets/soccer', name: 'sportline-prematch-events', params: { family: 'soccer' } },
  {
    address: '/bets/soccer/12-spain',
    name: 'sport-region',
    params: { sportFamily: 'soccer', id: '12', urlName: 'spain' },
  },
  {
    address: '/bets/soccer/spain/123-premier-league',
    name: 'sport-league',
    params: { id: '123', urlName: 'premier-league' },
  },
  { address: '/quick-bets/slots/play', name: 'quick-bets', params: { categoryUrl: 'play' } },
  { address: '/quick-bets/slots/play/nard', name: 'quick-bets-details', params: { gameUrl: 'nard' } },
  { address: '/affiliate-bonus-codes/how-to-use-bonus-codes', name: 'how-to-use-bonus-codes', params: {} },
  { address: '/no/such/page', name: 'not-found-routes', params: {} },
])('opens $name at $address', ({ address, name, params }) => {
  // A partial match: parameters left out of a case, such as sportFamily of the league or pathMatch
  // of the unknown page, do not fail it.
  expect(resolveAddresses()(address)).toMatchObject({ name, params })
})

it('takes the addresses of the server, as far as they can be used', () => {
  const warn = vi.spyOn(logger, 'warn').mockReturnValue(undefined)
  // "partners" moves, and its old address then falls through to the catch-all. "/login/:(" opens a
  // group that never ends and "help" lacks the leading slash, so both patterns throw and are
  // replaced by the table's own: hence two warnings.
  const nameAt = resolveAddresses({ partners: '/friends', search: '', login: '/login/:(', support: 'help' })
  expect(nameAt('/friends').name).toBe('partners')
  expect(nameAt('/partners').name).toBe('not-found-routes')
  for (const name of ['search', 'login', 'support']) expect(nameAt(`/${name}`).name).toBe(name)
  expect(warn).toHaveBeenCalledTimes(2)
})

/**
 * The assertion holds for names in the table; another name would hand undefined to toVueRoute.
 */
const recordOf = (name: string) => [...mainRoutes, ...featureRoutes.flat()].find((record) => record.name === name)!

it.each([
  { name: RouteName.PROFILE, topBar: { title: "{{$t('JSPACC_ACC_TLT')}}" } },
  {
    name: RouteName.CMS_LEGAL_DOCUMENTS,
    topBar: { title: "{{$t('DUV2_ROUTING_TITLE_DOCUMENTS')}}" },
    page: { cmsKey: 'ZARN_DOCS_DUV2' },
  },
  { name: RouteName.CMS, topBar: {}, page: true },
  { name: RouteName.DEPOSITSOK, topBar: { title: "{{$t('DUV2_DEPOSIT_FUNDS')}}" } },
  { name: RouteName.DEPOSITSOK2, topBar: {}, page: { closeWindow: true } },
  { name: RouteName.RESTORE_PIN, topBar: { caption: "{{$t('DUV2_PIN_RESTORE_TITLE')}}" } },
  { name: RouteName.HOME, topBar: undefined },
])('hands $name and its bar what the table says', ({ name, topBar, page = {} }) => {
  // The props are keyed by view. Where a case expects no bar, as for home, the topBar key is left
  // out altogether, and a page without settings gets an empty object.
  expect(toVueRoute(recordOf(name)).props).toEqual({ default: page, ...(topBar && { topBar }) })
})

// toThrow looks for a part of the message, so the expected text may stop in the middle of the
// printed configuration.
it.each([
  { field: { leftSideBar: 'Menu' }, error: 'Navigation allowed only for DESKTOP layout. Config={"kind":"default"' },
  { field: { title: 'Home' }, error: 'Title allowed only for DESKTOP layout. Config={"kind":"default"' },
])('refuses an ordinary page with $field', ({ field, error }) => {
  const record: RouteRecord = { kind: 'default', name: RouteName.HOME, path: '/', ...field }
  expect(() => toVueRoute(record)).toThrow(error)
})

const home = { name: RouteName.HOME, replace: true }
const elsewhere = { path: '/elsewhere' }
const failing = async () => {
  throw new Error('Broken')
}

// "first" is the outcome when the application has just started, "later" when another page is open.
// A silent step shows the difference: at the start there is no page to stay on, so it leads home,
// while later it answers false and the navigation stops.
it.each<{ step: string; run: (next: PrefetchNext) => Promise<void>; first: unknown; later: unknown }>([
  { step: 'lets the page open', run: async (next) => next(), first: undefined, later: undefined },
  { step: 'redirects', run: async (next) => next(elsewhere), first: elsewhere, later: elsewhere },
  { step: 'ends without a word', run: async () => {}, first: home, later: false },
  { step: 'fails', run: failing, first: 'Broken', later: 'Broken' },
  {
    step: 'fails behind its answer',
    // The answer is given before the failure, and it stands: the redirect is followed in both
    // cases, whereas a step that fails without an answer rejects.
    run: (next) => {
      next(elsewhere)
      return failing()
    },
    first: elsewhere,
    later: elsewhere,
  },
])('goes on when a step before a page $step', async ({ run, first, later }) => {
  vi.spyOn(logger, 'warn').mockReturnValue(undefined)
  class Step extends AbstractPrefetch {
    /**
     * Only the fourth argument matters to these steps, so the others are skipped in the tuple.
     */
    prefetch = (...[, , , next]: [unknown, unknown, unknown, PrefetchNext]) => run(next)
  }
  const routeOf = (name?: string) => ({ name }) as RouteLocationNormalized
  // A rejection becomes its message, which lets the table compare failures and answers alike.
  // Without an argument the previous route has no name, as at vue-router's start location.
  const ask = (from?: string) =>
    askStep(new Step(), {} as AppRouter, routeOf('page'), routeOf(from)).catch((error: Error) => error.message)
  expect(await ask()).toEqual(first)
  expect(await ask('home')).toEqual(later)
})
