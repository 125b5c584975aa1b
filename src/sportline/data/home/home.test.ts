/*
 * Runs the home module against a backend set up for tests and checks what its getters hold after
 * full loads, change requests, bus events and faulty answers. A test scripts a single answer with
 * answerOnce or edits the backend's line, calls load, and reads the outcome through shownEvents
 * and the helpers built on it. A first load asks the full path and a following one the changes
 * path, so the order of loads decides which path a scripted answer must name. The topEventsEnabled
 * setting selects one merged list or separate live and prematch lists, and configure has to
 * deliver it before the load that depends on it.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { SportEventStatus } from '../records/enums'
import { watchLoggedErrors } from '../testing/faults'
import { eventResponse, eventsResponse, outrightEventResponse } from '../testing/responses'
import { useHomeModule } from './home.module'
import { useHomeTotalsStore } from './homeTotals.store'

const connected = useBackendInTests({ line: { frozen: true, live: 10 } })
const full = '/api-2/betline/headline-matches'
const changes = `${full}/changes`

const backend = () => connected.server.backend
/**
 * Empties the request log, so a second call returns only what was asked since the first. The
 * changes path begins with the full one, so the prefix keeps both.
 */
const calls = () =>
  connected.server.requests
    .splice(0)
    .flat()
    .filter((path) => path.startsWith(full))
const answerOnce = (operation: string, answer: object) =>
  backend().mishaps.add({ kind: 'answer', operation, answer, times: 1 })
const load = () => useHomeModule().actions.fetchSportEvents({ silent: true })

/**
 * Joins the three lists because the form decides which of them are filled; one test body can then
 * serve both forms.
 */
function shownEvents() {
  const { sportElements, liveSportElements, prematchSportElements } = useHomeModule().getters
  return [...sportElements, ...liveSportElements, ...prematchSportElements].flatMap(({ sportEvents }) =>
    sportEvents.map(({ sportEvent }) => sportEvent),
  )
}
const runners = () => shownEvents().flatMap(({ markets }) => markets.flatMap((market) => market.runners))
const openRunners = () => runners().filter(({ status }) => status === SportEventStatus.Open)
const priceOf = (id: number) => runners().find((runner) => runner.id === String(id))?.price
const firstRunnerId = () => Number(openRunners()[0]?.id)

async function configure(topEventsEnabled: boolean): Promise<void> {
  const siteConfig = { ts: 1, data: { sportLine: { topEventsEnabled } } }
  answerOnce('getSiteConfigSettings', { data: { queries: { system: { siteConfig } } } })
  await useSiteConfigStore().updateSiteConfigSettings()
}

let logged: ReturnType<typeof watchLoggedErrors>
// The void matters: Vitest runs a function returned from beforeEach as a clean-up, and the watcher
// is itself a mock function.
beforeEach(() => void (logged = watchLoggedErrors()))

describe.each([
  { form: 'one list', isMerged: true },
  { form: 'two lists', isMerged: false },
])('as $form', ({ isMerged }) => {
  beforeEach(async () => {
    await configure(isMerged)
    await load()
  })

  it('asks for changes by its tags, and keeps what has not changed', async () => {
    const [before, id] = [shownEvents(), firstRunnerId()]
    backend().line.setPrice(id, 7.77)
    await load()

    expect(calls()).toEqual([full, changes])
    expect(priceOf(id)).toBe(7.77)
    // includes compares by identity: exactly one event object may be new, and the others must be
    // the very objects of the first load.
    expect(shownEvents().filter((event) => !before.includes(event))).toHaveLength(1)
  })

  it('loads everything at once when a tag has become invalid', async () => {
    const invalid = { totalCount: 0, vtag: 'invalid', data: [] }
    // In the two-list form only the prematch tag is invalid while live has tag 1, so one invalid
    // tag is enough for a full reload.
    answerOnce(changes, isMerged ? { events: invalid } : { live: { ...invalid, vtag: '1' }, prematch: invalid })
    await load()

    expect(calls()).toEqual([full, changes, full])
    expect(openRunners()).not.toEqual([])
  })

  it('changes to the other form when the setting does', async () => {
    await configure(!isMerged)
    await load()
    const { getters } = useHomeModule()

    // Starting from two lists, the merged list must fill, hasLiveSportEvents turn false and the
    // live total be 0; starting from one list, the reverse.
    expect(getters.sportElements.length > 0).toBe(!isMerged)
    expect(getters.hasLiveSportEvents).toBe(isMerged)
    expect(useHomeTotalsStore().totalLiveCount).toBe(isMerged ? backend().line.liveEvents.length : 0)
  })

  it('shows at once what the slip has found out', () => {
    const [event] = shownEvents()
    const runner = firstRunnerId()
    const key = { event: Number(event?.id), market: Number(openRunners()[0]?.marketId), runner }
    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events: [{ ...key, odds: 6.66 }], source: 'slip' })
    expect(priceOf(runner)).toBe(6.66)
  })
})

it('lets no late answer replace a newer one', async () => {
  await load()
  const id = firstRunnerId()
  const late = connected.server.holdAnswer(changes)
  const earlier = load()
  // Waits until the backend has made the held answer with the old price. Without this it could
  // already contain 7.77, and the test would prove nothing.
  await late.answered

  backend().line.setPrice(id, 7.77)
  await load()
  late.release()
  await earlier
  expect(priceOf(id)).toBe(7.77)
})

it('refreshes only while the page is shown, and locks its prices on a return to the foreground', async () => {
  const { actions } = useHomeModule()
  const resume = () => useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  await load()
  resume()
  // Lets requests finish first, so an empty result means that the prices stay locked and not that
  // a refresh is still under way.
  await connected.server.settle()
  expect(openRunners()).toEqual([])

  actions.setBackgroundUpdateEnabled(true)
  resume()
  await vi.waitFor(() => expect(openRunners()).not.toEqual([]), 20_000)
})

it('shows the prices of an answer whose total is missing', async () => {
  await configure(true)
  answerOnce(full, { total: null, events: eventsResponse([eventResponse({ id: 1 })]) })
  await load()
  expect(useHomeModule().getters.totalCount).toBe(1)
})

it('leaves out a malformed event and an outright, and nothing else', async () => {
  await configure(true)
  const events = [eventResponse({ id: 1 }), outrightEventResponse({ id: 2 }), { id: 3 }, eventResponse({ id: 4 })]
  answerOnce(full, { total: 4, events: { totalCount: 4, events } })
  await load()

  expect(shownEvents().map(({ id }) => id)).toEqual(['1', '4'])
  expect(logged).toHaveBeenCalledWith(expect.stringContaining('parse'), expect.objectContaining({ eventsIds: [2] }))
})

it('leaves out the events of a malformed league, and nothing else', async () => {
  await configure(true)
  // Events 1 and 2 share league 77, once with a number for its name and once with no name; event 3
  // has the default league and stays.
  const events = [
    { ...eventResponse({ id: 1 }), league: { id: 77, name: 5 } },
    { ...eventResponse({ id: 2 }), league: { id: 77 } },
    eventResponse({ id: 3 }),
  ]
  answerOnce(full, { total: 3, events: { totalCount: 3, events } })
  await load()

  expect(shownEvents().map(({ id }) => id)).toEqual(['3'])
})

it('takes an unreadable answer for an empty list, and refuses half an answer', async () => {
  await load()
  // A string stands where a list belongs: load still resolves, with nothing shown. The next load
  // goes to the full path again, where live without prematch makes it reject.
  answerOnce(changes, { live: 'none' })
  await load()
  expect(logged).toHaveBeenCalledWith('apiClient getHeadlineMatchesChanges response corrupted', expect.any(Error))
  expect(shownEvents()).toEqual([])

  answerOnce(full, { live: eventsResponse([]) })
  await expect(load()).rejects.toThrow('Unexpected headline response')
})

it('shows the others when a promotion is malformed', async () => {
  const { getters, actions } = useHomeModule()
  const promotions = [null, { name: 'without an address' }, { actionUrl: 'a' }]
  answerOnce('getPromotions', { data: { queries: { promotions: { getPromotions: { ts: 1, data: { promotions } } } } } })
  await actions.fetchPromotions()
  expect(getters.promotions).toEqual(promotions.slice(1))
})

it('is ready without promotions, and keeps those that it has when a reload fails', async () => {
  const { getters, actions } = useHomeModule()
  const fail = () => {
    answerOnce('getPromotions', { errors: [{ message: 'Broken', extensions: { errorCode: 'BROKEN' } }] })
    return expect(actions.fetchPromotions()).rejects.toBeInstanceOf(Error)
  }
  await load()
  expect(getters.isReady).toBe(false)
  // A failed request also ends the wait: isReady turns true after the rejection, although no
  // promotions have arrived.
  await fail()
  expect(getters.isReady).toBe(true)

  await actions.fetchPromotions()
  await fail()
  expect(new Set(getters.promotions.map(({ categoryId }) => categoryId))).toEqual(new Set(['offers']))
})
