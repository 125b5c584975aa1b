/*
 * Mounts the app controllers over stubbed operations and checks what they ask the server for and
 * which events they emit. The shared load() lets a controller settle, declares the first screen
 * finished and waits for the parts that are imported late, so its list also holds the requests
 * made after the first screen. Further tests refuse requests or leave them unanswered, to show
 * which of them may hold up or fail the start. The last group calls the idle registration
 * directly, with a faked clock and a recorded router.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { ApiConnectionError, ApiServiceUnavailableError } from '@/api/client'
import { noop } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { RouteName } from '@/core/routing'
import { afterFirstScreen, useRootStore } from '@/core/app/stores/root'
import { useRouterStore } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { failureMarkup } from '@/core/app/ui-state/outcome'
import { useRegistrationModule } from '@/customer/registration'
import { deviceCustomerLoginStorage, useCasAuthStore } from '@/customer/session'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { routerKey } from 'vue-router'
import AuthorizedAppController from './AuthorizedAppController.vue'
import GuestAppController from './GuestAppController.vue'
import { armIdleRegistration } from './idleRegistration'
import PostponedAppController from './PostponedAppController.vue'

const push = vi.fn<(to: object) => Promise<void>>()
const fail = () => {
  throw new Error('The server is busy')
}

/**
 * The keys matter as well as the answers: the tests with refused and unanswered requests take
 * their list from here, so an operation added here is tried there too.
 */
const answers = {
  getRootSettings: () => ({ isCustomerLoggedIn: useAuthStore().isLoggedIn }),
  getBanners: () => ({ bannerGroups: [] }),
  getAvailableForms: () => ({ forms: [] }),
  getUserData: () => ({ customerData: null }),
  getUserProfileBonus: () => ({}),
  getNotifications: () => ({ items: [], next: null }),
  getBalance: () => ({ balance: 1, lastModifiedAt: 1 }),
}
/**
 * The guest's companions reach the saved logins through this store method, so a spy on the store
 * is enough to see the call.
 */
const findSavedLogins = () => vi.spyOn(useCasAuthStore(), 'getSavedLogins').mockResolvedValue()

/** Mounts the controller among stores that are there already; tells what it asks for and what the root component hears. */
async function load(
  controller: typeof GuestAppController,
  isAppInit: boolean,
  changes: Record<string, () => unknown> = {},
) {
  const { calls } = stubOperations({ ...answers, ...changes })
  // The controller finds its router by injection, so the recorded push goes in under vue-router's
  // own key.
  const screen = mount(controller, { props: { isAppInit }, global: { provide: { [routerKey as symbol]: { push } } } })
  await flushPromises()
  // The rest of the first screen's load is the frame's to tell.
  useRootStore().setAppMainContentLoaded()
  await afterFirstScreen()
  // Parts imported on demand send requests of their own, which would be missing from the list
  // without this wait.
  await vi.dynamicImportSettled()
  const asked = calls.map(({ name }) => name).filter((name) => !['getRootSettings', 'getTranslations'].includes(name))
  // emitted() keeps the events in the order in which each name first came, so the comparisons also
  // prove that "loaded" follows "load-error". The entry [[]] means one event without arguments.
  return { asked, heard: Object.entries(screen.emitted()) }
}

beforeEach(() => void push.mockReset().mockResolvedValue())

describe('the load of a guest', () => {
  it.each([
    { when: 'at the start', isAppInit: true, asked: ['getBanners', 'getAvailableForms'] },
    { when: 'after a logout', isAppInit: false, asked: ['getAvailableForms'] },
  ])('$when asks for $asked, then for the saved logins', async ({ isAppInit, asked }) => {
    stubOperations(answers)
    const getSavedLogins = findSavedLogins()
    expect(await load(GuestAppController, isAppInit)).toEqual({ asked, heard: [['loaded', [[]]]] })
    expect(getSavedLogins).toHaveBeenCalledOnce()
  })
})

describe('the load of a customer', () => {
  const always = ['getNotifications', 'getBalance']

  // The lists are compared in order: at the start the customer's record is asked for first, and
  // after a login only the last two requests remain.
  it.each([
    { when: 'at the start', isAppInit: true, asked: ['getUserData', 'getUserProfileBonus', 'getBanners', ...always] },
    { when: 'after a login', isAppInit: false, asked: always },
  ])('$when asks for $asked', async ({ isAppInit, asked }) => {
    useAuthStore().setLoggedIn(true)
    expect(await load(AuthorizedAppController, isAppInit)).toEqual({ asked, heard: [['loaded', [[]]]] })
  })

  it('fails without the record of the customer', async () => {
    useAuthStore().setLoggedIn(true)
    const { heard } = await load(AuthorizedAppController, true, { getUserData: fail })
    // reportLoad emits "loaded" in its finally block, so the failure is told first and the first
    // screen is released all the same.
    expect(heard).toEqual([
      ['load-error', [[new Error('The server is busy')]]],
      ['loaded', [[]]],
    ])
  })

  it('gives up a record that does not come after one attempt of the client', async () => {
    vi.useFakeTimers()
    useAuthStore().setLoggedIn(true)
    stubOperations({ ...answers, getUserData: () => new Promise(noop) })
    const screen = mount(AuthorizedAppController, { props: { isAppInit: true } })
    // The limit is 16 s: at 15 s nothing has been told, and the next 2 s carry the clock past it.
    // As the record itself never failed, the error is a new ApiConnectionError.
    await vi.advanceTimersByTimeAsync(15_000)
    expect(screen.emitted()).toEqual({})
    await vi.advanceTimersByTimeAsync(2_000)
    expect(screen.emitted()).toEqual({ 'load-error': [[expect.any(ApiConnectionError)]], loaded: [[]] })
  })
})

describe.each([
  { visitor: 'a guest', controller: GuestAppController, isLoggedIn: false },
  { visitor: 'a customer', controller: AuthorizedAppController, isLoggedIn: true },
])('the load of $visitor', ({ controller, isLoggedIn }) => {
  // Root settings and the customer's record keep their good answers; the operations left over must
  // not be able to stop the start.
  const necessary = ['getRootSettings', 'getUserData']
  const others = Object.keys(answers).filter((name) => !necessary.includes(name))

  it.each([
    { trouble: 'refused', answer: fail },
    { trouble: 'never answered', answer: () => new Promise(noop) },
  ])('gets on when all others are $trouble, and troubles nobody with them', async ({ answer }) => {
    useAuthStore().setLoggedIn(isLoggedIn)
    const { calls } = stubOperations({ ...answers, ...Object.fromEntries(others.map((name) => [name, answer])) })
    const global = { provide: { [routerKey as symbol]: { push } } }
    // They go to the application's handler, which only logs what is silent.
    await collectUnhandled(async () => {
      const screen = mount(controller, { props: { isAppInit: true }, global })
      // Banners that never answer hold the load back for 1 s, which is also how long a poll waits
      // by default, hence the longer timeout.
      await expect.poll(() => screen.emitted(), { timeout: 3_000 }).toEqual({ loaded: [[]] })
    })
    // A request from this group that is not marked silent would show up here by name.
    expect(calls.filter(({ name, silent }) => others.includes(name) && !silent)).toEqual([])
  })
})

it('knows the words for a service that is down before a dialog reads them', async () => {
  vi.useFakeTimers()
  stubOperations({
    // Each key is returned as its own text, so the markup shows which key was read.
    getTranslations: ({ keys }: { keys: string[] }) => ({ translations: keys.map((key) => ({ key, value: key })) }),
  })
  mount(PostponedAppController)
  await vi.advanceTimersByTimeAsync(1_000)
  expect(failureMarkup(new ApiServiceUnavailableError())).toBe('DUV2_SECTION_UNAVAILABLE')
})

describe('a guest who does nothing', () => {
  interface Case {
    case: string
    settings?: { idleTimeToRedirect?: number; idleRedirectCount?: number }
    query?: string
    count?: number
    meanwhile?: () => void
    leavesAfter: number | null
  }
  // The count is compared with "greater than": with a limit of 2, a stored 2 still leads to the
  // registration and a stored 3 does not. A parameter behind the "#" counts like one before it,
  // but an empty value does not, so "?wm=" keeps the usual 30 s.
  it.each<Case>([
    { case: 'for the first time', leavesAfter: 30 },
    { case: 'once more than the limit says', count: 2, settings: { idleRedirectCount: 2 }, leavesAfter: 30 },
    { case: 'too often', count: 3, settings: { idleRedirectCount: 2 }, leavesAfter: null },
    { case: 'while it is switched off', settings: { idleTimeToRedirect: 0 }, leavesAfter: null },
    { case: 'after an advertisement', query: '?wm=7', leavesAfter: 5 },
    { case: 'after an advertisement for a page', query: '#/live?wm=7', leavesAfter: 5 },
    { case: 'after an advertisement without a name', query: '?wm=', leavesAfter: 30 },
    {
      case: 'on the login page',
      meanwhile: () => useRouterStore().setCurrentRoute({ name: RouteName.LOGIN, meta: {} } as never),
      leavesAfter: null,
    },
    {
      case: 'with the registration open',
      meanwhile: () => useRegistrationModule().mutations.setStartTimeRegistration(1),
      leavesAfter: null,
    },
    { case: 'and becomes a customer', meanwhile: () => deviceCustomerLoginStorage.setLogin('7'), leavesAfter: null },
  ])('$case: registration after $leavesAfter s', ({ settings, query = '', count = 0, meanwhile, leavesAfter }) => {
    stubOperations(answers)
    // Its own timers run on the true clock.
    const siteConfig = useSiteConfigStore()
    vi.useFakeTimers()
    // The settings of the case are spread last and so replace these defaults.
    vi.spyOn(siteConfig, 'idleRegistrationProps', 'get').mockReturnValue({
      idleTimeToRedirect: 30,
      idleRedirectCount: 0,
      marketingLinkParam: 'wm',
      marketingLinkIdleRedirect: 5,
      ...settings,
    })
    // Changes the query and the hash that the timer reads, without loading a page.
    window.history.replaceState(null, '', `/${query}`)
    localStorage.setItem('idleRedirectCount', String(count))

    armIdleRegistration({ push })
    // Runs after the timer is set, so these cases prove that the conditions are checked again when
    // it ends.
    meanwhile?.()
    // Stops 1 ms short of the redirect, at 29,999 ms for 30 s. Cases that expect none run for 60
    // s, beyond both waiting times.
    vi.advanceTimersByTime((leavesAfter ?? 60) * 1000 - 1)
    expect(push).not.toHaveBeenCalled()
    vi.advanceTimersByTime(1)
    expect(push.mock.calls).toEqual(leavesAfter ? [[{ name: RouteName.REGISTRATION }]] : [])
    // The stored count grows only when the guest is really taken to the registration.
    expect(localStorage.getItem('idleRedirectCount')).toBe(String(leavesAfter ? count + 1 : count))
  })
})
