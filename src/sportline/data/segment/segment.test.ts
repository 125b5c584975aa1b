/*
 * Drives the live and the cybersport store against a test backend and checks what a page would
 * see: the number of requests, which objects are replaced, when prices are locked, and which tabs
 * exist. Most store tests open a store, change the line on the server, move the clock on and then
 * call `syncBackgroundRequests` by hand. Since the answers come asynchronously, results are polled
 * for. The last test needs no store and checks the order of runs in `oneAtATime`.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useSportlineNavigationStore } from '../links/navigation.store'
import { SportEventStatus } from '../records/enums'
import { getSportlineApiService } from '../service/SportlineApiService'
import { sportResponse } from '../testing/responses'
import type { RegionElement } from '../tree/types'
import { useSportlineCybersportStore } from './cybersport.store'
import { useSportlineLiveStore } from './live.store'
import { oneAtATime } from './oneAtATime'

vi.setConfig({ testTimeout: 30_000 })
/**
 * Well below the test's own limit, so that a poll that fails can report its last value before the
 * whole test is cut off.
 */
const patience = { timeout: 10_000 }

// More than are built in one task.
const connected = useBackendInTests({ line: { frozen: true, live: 150 } })

/**
 * Hands out the event records themselves and no copies, so that tests can compare them by
 * identity.
 */
const eventsOf = (regions: readonly RegionElement[]) =>
  regions
    .flatMap(({ leagues }) => leagues.flatMap(({ sportEvents }) => sportEvents))
    .map(({ sportEvent }) => sportEvent)
const runnersOf = (regions: readonly RegionElement[]) =>
  eventsOf(regions).flatMap(({ markets }) => markets.flatMap(({ runners }) => runners))
const liveRegions = () => [...useSportlineLiveStore().liveEventsSportsMap.values()].flatMap(({ regions }) => regions)
const liveRunners = () => runnersOf(liveRegions())
/**
 * Locked prices show as an absence of open runners, which is why the tests on locking count these.
 */
const openRunners = () => liveRunners().filter(({ status }) => status === SportEventStatus.Open)

/** Lets the lists grow old without running a timer. */
const age = (milliseconds: number) => vi.setSystemTime(Date.now() + milliseconds)

interface PageStore {
  initialRequests(): Promise<void>
  setBackgroundUpdateEnabled(isEnabled: boolean): void
}

/**
 * `initialRequests` resolves with the live events alone. The coming events and the sports list are
 * requested after it, and the wait for the server is meant for them.
 */
async function open<Store extends PageStore>(store: Store): Promise<Store> {
  await store.initialRequests()
  store.setBackgroundUpdateEnabled(true)
  await connected.server.settle()
  return store
}

beforeEach(() => useSiteConfigStore().updateSiteConfigSettings())
// `age` moves the date and leaves it there, so without this the next test would begin in the
// future.
afterEach(() => void vi.useRealTimers())

describe('the live store', () => {
  it('loads each list once, although the page asks for what is due meanwhile', async () => {
    const store = useSportlineLiveStore()
    const loaded = store.initialRequests()
    // Comes before the first load has ended, when every list still looks due. A second request for
    // one of them would push the count below above three: live events, coming events and sports
    // list.
    store.setBackgroundUpdateEnabled(true)
    await loaded
    expect(connected.server.requests.flat().filter((name) => name.startsWith('/api-2/betline'))).toHaveLength(3)
    expect(store.totalCount).toBe(connected.server.backend.line.liveEvents.length)
    expect(store.compiledComingSports).toEqual([])
  })

  it('replaces one runner and its event for one changed price, while the match clocks run on', async () => {
    const store = await open(useSportlineLiveStore())
    // Compared by identity: a runner outside this set is a newly made object, even when its id is
    // an old one.
    const before = new Set(liveRunners())
    const eventsBefore = new Set(eventsOf(liveRegions()))
    connected.server.backend.line.setPrice(Number(openRunners().at(-1)?.id), 77)
    age(6000)
    store.syncBackgroundRequests()
    await expect
      .poll(() => liveRunners().filter((runner) => !before.has(runner)), patience)
      .toMatchObject([{ price: 77 }])
    // The event around the changed runner must be a new object as well, while all others keep
    // their identity and need no new rendering.
    expect(eventsOf(liveRegions()).filter((event) => !eventsBefore.has(event))).toHaveLength(1)
  })

  it('reloads only the selected sport, in its place, until the whole list is due', async () => {
    const store = await open(useSportlineLiveStore())
    const load = vi.spyOn(getSportlineApiService(), 'loadLiveEvents')
    const sports = [...store.liveEventsSportsMap.keys()]
    const [runner] = runnersOf(store.liveEventsSportsMap.get('tennis')?.regions ?? [])
    connected.server.backend.line.setPrice(Number(runner?.id), 77)
    store.setSelectedFilter('tennis')

    // After this step only tennis is due. The second step makes the whole list some ten seconds
    // old, and then the request names no sport, hence `['tennis', undefined]`.
    age(5001)
    store.syncBackgroundRequests()
    await expect.poll(() => liveRunners().find(({ id }) => id === runner?.id)?.price, patience).toBe(77)
    // Merging the answer for one sport must not move that sport to another place among the tabs.
    expect([...store.liveEventsSportsMap.keys()]).toEqual(sports)
    // Lets the first reload finish, so that the next step of the clock counts from its end.
    await connected.server.settle()
    age(5001)
    store.syncBackgroundRequests()
    await expect
      .poll(() => load.mock.calls.map(([request]) => request?.sportFamily), patience)
      .toEqual(['tennis', undefined])
  })

  it('keeps its prices locked when the answer was asked for before the return to the foreground', async () => {
    const store = await open(useSportlineLiveStore())
    const service = getSportlineApiService()
    // A real answer is fetched before the service is mocked. From then on each request stays open
    // until the test resolves it through `answers`, in the order of the requests.
    const answer = await service.loadLiveEvents()
    const answers: (() => void)[] = []
    vi.spyOn(service, 'loadLiveEvents').mockImplementation(
      () => new Promise((resolve) => answers.push(() => resolve(answer))),
    )
    age(6000)
    store.syncBackgroundRequests()
    // Stands for the return to the foreground. The prices must lock at once, before any answer has
    // come.
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    expect(openRunners()).toEqual([])

    // This request was sent before the return, so its prices may be outdated although the answer
    // arrives after it. Only the answer to the second request may unlock the runners.
    answers[0]?.()
    await expect.poll(() => answers.length, patience).toBe(2)
    expect(openRunners()).toEqual([])
    answers[1]?.()
    await expect.poll(() => openRunners().length, patience).toBeGreaterThan(0)
  })

  it.each(['is lost', 'lacks the sport'])('has a tab for each sport in play when the sports list %s', async (fate) => {
    const tennis = { ...sportResponse({ id: 2, name: 'Теннис', family: 'Tennis' }), regions: [] }
    // Either the request for the sports list fails, or it succeeds with tennis alone and without
    // any leagues. In both cases the tabs must still match the sports of the live events.
    const answer = fate === 'is lost' ? { errorCode: 'BROKEN', message: 'Broken' } : [tennis]
    connected.server.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/sports', answer })
    await collectUnhandled(async () => {
      await open(useSportlineLiveStore())
    })
    const { sportElementsForFilter, liveEventsSportsMap } = useSportlineLiveStore()
    const tabs = sportElementsForFilter.map(({ sport }) => sport.navigationParameters.urlName)
    expect(new Set(tabs)).toEqual(new Set(liveEventsSportsMap.keys()))
    // The comparison of sets above would overlook a sport with two tabs; the length does not.
    expect(tabs.length).toBe(liveEventsSportsMap.size)
    expect(sportElementsForFilter.map(({ counters }) => counters.live)).toEqual(
      tabs.map((tab) => liveEventsSportsMap.get(tab)?.counters.live),
    )
  })

  it('records the chosen tab, and keeps the record when the page is left', () => {
    const store = useSportlineLiveStore()
    store.setSelectedFilter('stream')
    // The tab was chosen in lower case and is held in the spelling of the fixed tab.
    expect(store.selectedFilter).toBe('Stream')
    store.setSelectedFilter('tennis')
    store.resetSelectedFilter()
    expect(store.selectedFilter).toBe('AllEvents')
    // The reset changes the selection but not the navigation record, so the last choice is still
    // there.
    expect(useSportlineNavigationStore().activePageFilter).toEqual({ live: 'tennis' })
  })
})

it('lists cybersport by discipline, and reloads only the selected one', async () => {
  const store = await open(useSportlineCybersportStore())
  const { totalCount } = store
  const [discipline] = Object.values(store.liveDisciplinesMap)
  if (!discipline) throw new Error('The line has no live cybersport')
  const load = vi.spyOn(getSportlineApiService(), 'loadLiveEvents')
  expect(store.compiledComingDisciplinesList.map(({ counters }) => counters.prematch <= 3)).not.toContain(false)

  // The discipline is looked up by its URL name in lower case, so the choice has to be passed in
  // that form.
  store.setSelectedFilter(discipline.region.navigationParameters.urlName.toLowerCase())
  connected.server.backend.line.remove(Number(discipline.leagues[0]?.sportEvents[0]?.sportEvent.id))
  age(5001)
  store.syncBackgroundRequests()
  await expect.poll(() => store.totalCount, patience).toBe(totalCount - 1)
  // The match covers the length of the list too: exactly one request, and for this region.
  expect(load.mock.calls).toMatchObject([[{ regionId: discipline.region.id }]])
})

it('carries out only the last of the wishes that come during a run, also after its failure', async () => {
  const carriedOut: string[] = []
  const run = oneAtATime(async (wish: string) => {
    carriedOut.push(wish)
    if (wish === 'first') throw new Error('No connection')
  })
  // The first wish starts at once and fails. The second waits, and the third takes its place
  // before it can start, so both share the outcome of the third run.
  const outcomes = await Promise.allSettled(['first', 'second', 'third'].map(run))
  expect(carriedOut).toEqual(['first', 'third'])
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'fulfilled'])
})
