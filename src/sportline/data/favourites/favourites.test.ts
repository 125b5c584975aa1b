/*
 * Runs the stores of favourite events and leagues against a test backend, from the taps to the
 * lists that a screen reads. Tests begin as a guest; three of the groups log in and open the
 * favourites tab before each test. Trouble is made either by adding mishaps to the backend, or by
 * holding back one answer, acting in the meantime and then releasing it. The checks read the
 * stars, the raw state and the flattened list, while `record` catches a star that changes in
 * between.
 */
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, effectScope, nextTick, shallowRef, watch } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { SportEventStatus } from '../records/enums'
import { eventsOfLeague } from '../tree/counters'
import { getBetlineApi } from '../wire/betlineApi'
import { useCustomerLeaguesModule } from './customerLeagues.module'
import { useCustomerSportEventsModule } from './customerSportEvents.module'
import { BackgroundFavoritesSource } from './enums'
import { provideFavoriteSportEvents } from './provideFavoriteSportEvents'
import { useCustomerStreamEventsStore } from './streamEvents.store'
import { useCustomerFavorites } from './useCustomerFavorites'
import { useFavoriteEventsStoreComposition } from './useFavoriteEventsStoreComposition'
import { useFavoriteLeague } from './useFavoriteLeague'

const connected = useBackendInTests({ line: { frozen: true, live: 30 } })
const backend = () => connected.server.backend
const settle = () => connected.server.settle()
const classification = 'DataFetchingException'
const refusal = (errorCode: string) => ({ errors: [{ extensions: { errorCode, message: 'No', classification } }] })

/** This customer has three favourite leagues, and four favourite events in them. */
const fan = '1000001'
const savedLeagues = ['1001', '1005', '1042']

let favorites: ReturnType<typeof useCustomerFavorites>
let events: ReturnType<typeof useCustomerSportEventsModule>
let leagues: ReturnType<typeof useCustomerLeaguesModule>

const starredEvents = () => favorites.customerOptimisticFavoriteSportEventsIds.value
const starredLeagues = () => favorites.customerOptimisticFavoriteLeaguesIds.value
/**
 * Flattens the tree to event ids and keeps duplicates, so a test can count how often an event is
 * listed. Undefined while there is no list.
 */
const listedEvents = () =>
  favorites.fullCustomerSportEventsList.value?.flatMap(({ regions }) =>
    regions.flatMap((region) => region.leagues.flatMap(eventsOfLeague).map(({ sportEvent }) => sportEvent.id)),
  )

/** A live event, with its league, that is no favourite in any way. */
function newcomer() {
  // Takes the first match, so repeated calls give the same event as long as the line and its order
  // stay the same. Some tests rely on that and call it twice.
  const event = backend().line.liveEvents.find(({ league }) => !savedLeagues.includes(String(league.id)))
  if (!event) throw new Error('The line has too few live events')
  return { id: String(event.id), league: { sportId: String(event.league.sport.id), leagueId: String(event.league.id) } }
}

async function logIn(username = fan): Promise<void> {
  await useUserStore().auth({ username, password: 'Pass-1234', loginType: 'ACCOUNT' })
  await settle()
}

async function openFavoritesTab(): Promise<void> {
  await logIn()
  // The login comes first. Each switch then starts a sync of its own, for the ids and for the
  // events, and both have ended when this returns.
  favorites.setIsBackgroundIdsUpdateAvailable(BackgroundFavoritesSource.LIVE, true)
  favorites.setFavoriteEventsBackgroundUpdateEnabled(true)
  await settle()
}

/** Every value that the star takes from now on. */
function record(isStarred: () => boolean): boolean[] {
  const seen: boolean[] = []
  // The starting value is not recorded, nor is a change that is undone before the watcher runs. An
  // empty result means that no run of the watcher found another value.
  watch(isStarred, (value) => seen.push(value))
  return seen
}

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  await useSiteConfigStore().updateSiteConfigSettings()
  favorites = useCustomerFavorites()
  events = useCustomerSportEventsModule()
  leagues = useCustomerLeaguesModule()
  await settle()
})

describe("a guest's marks", () => {
  it('show at once and reach the server with the login, without a flicker and without undoing a favourite', async () => {
    const { id, league } = newcomer()
    await events.actions.toggleCustomerSportEvent({ id, state: true })
    await favorites.changeFavoriteLeagueState(league)
    // This customer has league 1001 already. The server changes leagues by a toggle, so sending
    // this mark would take the league away; the check below expects 1001 still in its place.
    await favorites.changeFavoriteLeagueState({ sportId: '1', leagueId: '1001' })
    expect(connected.server.requests).toEqual([])
    expect(starredEvents()).toEqual([id])

    // Both stars are lit at this point, so any value in the record would mean that one went out
    // between the mark and the saved id.
    const flickers = record(() => starredEvents().includes(id) && starredLeagues().includes(league.leagueId))
    await logIn()
    expect(flickers).toEqual([])
    expect(events.state.favoritesIdsList).toContain(id)
    expect(leagues.state.customerLeaguesIds).toEqual([...savedLeagues, league.leagueId])
    expect(events.state.pendingToFavoritesList).toEqual([])
    expect(favorites.pendingToFavoriteLeaguesList.value).toEqual([])
  })

  it('of a league go with a second tap', async () => {
    await favorites.changeFavoriteLeagueState(newcomer().league)
    await favorites.changeFavoriteLeagueState(newcomer().league)
    expect(favorites.hasFavoritesOptimistic.value).toBe(false)
  })

  it('lead to the login page: each of an event, and the first of a league', async () => {
    const component = { render: () => null }
    const routes = [
      { path: '/', component },
      { path: '/login', name: RouteName.LOGIN, component },
    ]
    const router = createRouter({ history: createMemoryHistory(), routes })
    const leagueId = shallowRef('1001')
    const page = mount(
      defineComponent({
        setup: () => ({
          ...provideFavoriteSportEvents(),
          ...useFavoriteLeague({ sportId: shallowRef('1'), leagueId }),
        }),
        render: () => null,
      }),
      { global: { plugins: [router] } },
    ).vm
    async function pathAfter(tap: () => Promise<void>): Promise<string> {
      // Back to the start page before the tap, so that '/' in the result means that no redirect
      // took place.
      await router.push('/')
      await tap()
      return router.currentRoute.value.path
    }

    for (const id of ['1', '2'])
      expect(await pathAfter(() => page.changeFavoriteState({ id, state: true }))).toBe('/login')
    expect(page.isFavoriteEvent({ id: '1' })).toBe(true)
    expect(await pathAfter(page.toggleLeagueFavoriteState)).toBe('/login')
    // A second league on the same page: the mark is taken, as `isFavorite` shows, but the login
    // page does not open again.
    leagueId.value = '1005'
    expect(await pathAfter(page.toggleLeagueFavoriteState)).toBe('/')
    expect(page.isFavorite).toBe(true)
  })

  it('of events wait out a lost connection', async () => {
    vi.spyOn(logger, 'error').mockReturnValue()
    const { id } = newcomer()
    await events.actions.toggleCustomerSportEvent({ id, state: true })
    // What travels with it would be lost as well.
    getApiClient().setMaxBatchQueueSize(1)
    backend().mishaps.add({ kind: 'offline', operation: 'doFavoriteSportEventsAdd' })
    await logIn()
    expect(events.state.pendingToFavoritesList).toEqual([id])

    backend().mishaps.clear()
    // Forced, because the failed attempt was caught and could still renew the stamp, and a plain
    // sync would then take the ids for fresh.
    await events.actions.synchronizeEventsIds({ force: true })
    expect(events.state.favoritesIdsList).toContain(id)
  })

  it('of events go when the server refuses them, and the saved ones show', async () => {
    const warn = vi.spyOn(logger, 'warn').mockReturnValue()
    await events.actions.toggleCustomerSportEvent({ id: newcomer().id, state: true })
    backend().mishaps.add({ kind: 'answer', operation: 'doFavoriteSportEventsAdd', answer: refusal('LIMIT_EXCEEDED') })
    await logIn()
    expect(warn).toHaveBeenCalledWith('doCustomerLiveMatchesAdd limit exceeded', expect.anything())
    // The refusal drops the mark, and the ids are then loaded again: the four saved events show,
    // and not the fifth.
    expect(starredEvents()).toHaveLength(4)
    expect(starredEvents()).not.toContain(newcomer().id)
  })

  it.each([
    { what: 'no connection', mishap: { kind: 'offline' }, waits: true },
    { what: 'a service at rest', mishap: { kind: 'answer', answer: refusal('SERVICE_SUSPENDED') }, waits: true },
    { what: 'a refusal', mishap: { kind: 'answer', answer: refusal('MISSING') }, waits: false },
  ] as const)('of a league that meet $what go on waiting: $waits', async ({ mishap, waits }) => {
    await logIn()
    const { league } = newcomer()
    // Puts a mark into the state of a logged-in customer, as if it were left over from the time as
    // a guest.
    leagues.mutations.togglePendingToFavoriteLeaguesList(league)
    backend().mishaps.add({ ...mishap, operation: 'doToggleCustomerLeague', times: 1 })
    await expect(leagues.actions.syncState(true)).rejects.toMatchObject({ silent: true })
    expect(starredLeagues().includes(league.leagueId)).toBe(waits)

    // Two refreshes at once must not flip it twice.
    await Promise.all([leagues.actions.syncState(true), leagues.actions.syncState(true)])
    // A mark that waited must be sent by just one of the two syncs. Sent by both, the toggle would
    // run twice and the league would be out again.
    expect(leagues.state.customerLeaguesIds?.includes(league.leagueId)).toBe(waits)
  })
})

describe("a customer's taps", () => {
  beforeEach(openFavoritesTab)

  it('list an event once, whether it is a favourite itself, by its league or both', async () => {
    const { id, league } = newcomer()
    const timesListed = () => listedEvents()?.filter((other) => other === id).length
    const seen = record(() => starredEvents().includes(id))
    await events.actions.toggleCustomerSportEvent({ id, state: true })
    expect(timesListed()).toBe(1)
    expect(listedEvents()?.[0]).toBe(id)
    // From here the event is listed for two reasons, its own star and its league. Taking back the
    // star leaves the league as a reason; taking back the league as well leaves none.
    await favorites.changeFavoriteLeagueState(league)
    expect(timesListed()).toBe(1)
    await events.actions.toggleCustomerSportEvent({ id, state: false })
    expect(timesListed()).toBe(1)
    await favorites.changeFavoriteLeagueState(league)
    expect(timesListed()).toBe(0)
    // The star follows the event's own mark alone: the two taps on the event give one change each,
    // and those on the league add nothing.
    expect(seen).toEqual([true, false])
  })

  it('put the star back when the server refuses', async () => {
    const { id } = newcomer()
    backend().mishaps.add({ kind: 'answer', operation: 'doFavoriteSportEventsAdd', answer: refusal('LIMIT_EXCEEDED') })
    const tap = events.actions.toggleCustomerSportEvent({ id, state: true })
    expect(starredEvents()).toContain(id)
    // The customer tapped, so the error is not silent. When it arrives, `tap` has already ended
    // the wish.
    await expect(tap).rejects.toMatchObject({ silent: false })
    expect(starredEvents()).not.toContain(id)
  })

  // Both failures come after the server has accepted the event. When the events cannot be loaded,
  // the ids are written without them; when the ids cannot be read, the change is assumed. The tap
  // rejects either way.
  it.each(['/api-2/betline/changes/all', 'getCustomerMatches'])(
    'keep the star when then %s fails',
    async (operation) => {
      const { id } = newcomer()
      backend().mishaps.add({ kind: 'offline', operation })
      await expect(events.actions.toggleCustomerSportEvent({ id, state: true })).rejects.toBeInstanceOf(Error)
      expect(starredEvents()).toContain(id)
    },
  )

  it.each([2, 3])('end as the last of %i quick ones says', async (count) => {
    const { id, league } = newcomer()
    // Each tap shows at once, so the next one reads the opposite star: the states are true, false
    // and, with three taps, true. None is awaited before the next is made.
    const taps = Array.from({ length: count }, () => [
      events.actions.toggleCustomerSportEvent({ id, state: !starredEvents().includes(id) }),
      favorites.changeFavoriteLeagueState(league),
    ])
    await Promise.all(taps.flat())
    expect(events.state.favoritesIdsList?.includes(id)).toBe(count === 3)
    expect(leagues.state.customerLeaguesIds?.includes(league.leagueId)).toBe(count === 3)
  })

  it('flip a league once when the answer is lost', async () => {
    const { league } = newcomer()
    backend().mishaps.add({ kind: 'lost', operation: 'doToggleCustomerLeague' })
    const seen = record(() => starredLeagues().includes(league.leagueId))
    await favorites.changeFavoriteLeagueState(league)
    // The toggle did its work though its answer was lost. A second one would switch the league off
    // again, so the outcome has to come from reading the ids.
    expect(connected.server.requests.flat().filter((name) => name === 'doToggleCustomerLeague')).toHaveLength(1)
    expect(leagues.state.customerLeaguesIds).toContain(league.leagueId)
    expect(seen).toEqual([true])
  })

  it('are not undone by ids that were read before them', async () => {
    const { id } = newcomer()
    // This read is answered before the tap but delivered after it. The reload of the tap started
    // later and was taken first, so `isCurrent` turns away the older ids, which lack the new
    // event.
    const held = connected.server.holdAnswer('getCustomerMatches')
    const refresh = events.actions.fetchFavoriteEventsIdsList(true)
    await held.answered
    await events.actions.toggleCustomerSportEvent({ id, state: true })
    held.release()
    await refresh
    expect(starredEvents()).toContain(id)
  })

  it('subscribe to an event, with a hint for the first time only', async () => {
    const { id } = newcomer()
    await events.actions.toggleSubscriptionSportEvent({ id, state: true })
    expect(events.state).toMatchObject({ subscriptionList: [id], isShowHintSubscriptionSuccess: true })
    // Hidden by hand instead of by the timer. The key in local storage remains, so the second
    // subscription further down shows no hint.
    events.mutations.setIsShowHintSubscriptionSucces(false)
    await events.actions.toggleSubscriptionSportEvent({ id })
    expect(events.state.subscriptionList).toEqual([])
    await events.actions.toggleSubscriptionSportEvent({ id, state: true })
    expect(events.state.isShowHintSubscriptionSuccess).toBe(false)
  })
})

describe('the list of favourites', () => {
  beforeEach(openFavoritesTab)

  it('takes a price that the slip has found', async () => {
    const { id } = newcomer()
    await events.actions.toggleCustomerSportEvent({ id, state: true })
    const selection = backend()
      .line.selections('LIVE')
      .find(({ event }) => String(event) === id)
    if (!selection) throw new Error('The event has no open price')
    // Nothing is awaited before the check, so the price has to be in the list by the time `emit`
    // returns.
    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, {
      events: [{ ...selection, odds: 77.5 }],
      source: 'slip',
    })
    expect(JSON.stringify(favorites.fullCustomerSportEventsList.value)).toContain('"price":77.5')
  })

  const hasOpenPrice = () =>
    favorites.fullCustomerSportEventsList.value
      ?.flatMap(({ regions }) => regions.flatMap((region) => region.leagues.flatMap(eventsOfLeague)))
      .some(({ sportEvent }) => sportEvent.status === SportEventStatus.Open)

  it('locks its prices on the return to the foreground, until fresh ones have come', async () => {
    expect(hasOpenPrice()).toBe(true)
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    // Checked before anything is awaited: the lock must not wait for the fresh prices.
    expect(hasOpenPrice()).toBe(false)
    await settle()
    expect(hasOpenPrice()).toBe(true)
  })

  it('stays open when an answer from before the return comes last', async () => {
    // Holds a load that began before the return. The fresh load overtakes it, and the late answer
    // must not leave the list locked.
    const late = connected.server.holdAnswer('favorite=true')
    const earlier = events.actions.fetchFavoriteEvents()
    await late.answered
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    await events.actions.fetchFavoriteEvents()
    late.release()
    await earlier
    expect(events.state.rawFavoriteEventsResponse?.events.some(({ open }) => open)).toBe(true)
  })

  it('shows all regions again when the chosen one has lost its last favourite', async () => {
    const tab = useFavoriteEventsStoreComposition({
      backgroundFavoritesId: BackgroundFavoritesSource.LIVE,
      prepareEventsList: (list) => list,
    })
    effectScope().run(tab.onInit)
    const families = () =>
      new Set(
        tab.favoriteEventsListForDisplay.value.flatMap(({ regions }) =>
          regions.map(({ region }) => region.regionFamily),
        ),
      )
    const [family = null, ...others] = families()
    // The filter can only be seen to work if there is more than one family to begin with.
    expect(others).not.toEqual([])
    tab.setFavoriteSelectedRegionFamily(family)
    expect(families()).toEqual(new Set([family]))

    // Logging out empties the favourites, so the chosen family has none left; null stands for no
    // choice.
    await useUserStore().logout()
    await nextTick()
    expect(tab.favoriteSelectedRegionFamily.value).toBeNull()
  })
})

describe('the end of a session', () => {
  beforeEach(openFavoritesTab)

  it.each([
    { late: 'getCustomerMatches', load: () => events.actions.fetchFavoriteEventsIdsList(true) },
    { late: 'getCustomerLeagues', load: () => leagues.actions.fetchCustomerLeaguesIds(true) },
    { late: 'favorite=true', load: () => events.actions.fetchFavoriteEvents() },
    { late: 'favoriteLeagues=true', load: () => leagues.actions.fetchFavoriteLeaguesEvents() },
  ])('empties everything, also when the answer to $late comes after it', async ({ late, load }) => {
    // Makes sure that there are streams to empty, or the check for an empty list would prove
    // nothing.
    expect(useCustomerStreamEventsStore().customerMatchStreamEvents).not.toEqual([])
    const held = connected.server.holdAnswer(late)
    const loading = load()
    await held.answered
    // The session ends after the answer was made and before it is delivered. The customer check
    // then fails, and the lists that were just emptied must stay so.
    useAuthStore().setLoggedIn(false)
    held.release()
    await loading
    expect(events.state).toMatchObject({ favoritesIdsList: [], rawFavoriteEventsResponse: null })
    expect(leagues.state).toMatchObject({ customerLeaguesIds: [], rawFavoriteLeaguesEventsResponse: null })
    expect(useCustomerStreamEventsStore().customerMatchStreamEvents).toEqual([])
    expect(favorites.isFavoritesLoaded.value).toBe(true)
  })

  it('stops a tap on a league that has not been sent yet', async () => {
    // The tap reads the league ids before it sends its toggle, and is caught here waiting for
    // them.
    const held = connected.server.holdAnswer('getCustomerLeagues')
    const tap = favorites.changeFavoriteLeagueState(newcomer().league)
    await held.answered
    useAuthStore().setLoggedIn(false)
    expect(starredLeagues()).toEqual([])
    held.release()
    await tap
    // Sends whatever is queued, so a count of zero means that the toggle was dropped and is not
    // just late.
    await getApiClient().flush()
    expect(backend().journal.count('doToggleCustomerLeague')).toBe(0)
  })

  it('shows the next customer no failure of the one before', async () => {
    vi.spyOn(logger, 'error').mockReturnValue()
    backend().mishaps.add({ kind: 'http503', operation: '/api-2/betline/changes/all' })
    await favorites.reloadFavorites()
    backend().mishaps.clear()
    await useUserStore().logout()
    await settle()
    // Starts after the logout. A failure flag left over from the first customer would be recorded
    // when it is cleared, and a new failure when it is set.
    const failures = record(() => favorites.hasFavoritesFailed.value)
    await logIn('1000005')
    expect(failures).toEqual([])
  })

  it("is followed at once by the next customer's own favourites", async () => {
    await useUserStore().logout()
    await settle()
    await logIn('1000005')
    expect(starredLeagues()).toEqual(['1007', '1124'])
    expect(starredEvents()).toHaveLength(2)
    expect(listedEvents()).toEqual(expect.arrayContaining([...starredEvents()]))
  })
})

it("asks for a customer's events only when it knows whose", async () => {
  await logIn()
  const customer = useCustomerDataStore()
  const { customerData } = customer
  // Logged in but without a record: this is the state that the wait in `loadEvents` is for. The
  // `settle` below gives a request sent too early the time to reach the spy.
  customer.setCustomerData(null)
  const load = vi.spyOn(getBetlineApi(), 'getEvents')
  const loaded = events.actions.fetchFavoriteEvents()
  await settle()
  customer.setCustomerData(customerData)
  await loaded
  // Exactly one call is expected. Its login is '1000001-' followed by the current time, which is
  // why only the start is matched.
  expect(load.mock.calls).toMatchObject([[{ login: expect.stringMatching(`^${fan}-`) }]])
})
