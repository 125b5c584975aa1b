/*
 * Tests how the slip and the line tell each other about runners over the events bus, and how the
 * cache and the catalogue behave. In one direction, changes emitted with the source `slip` must
 * reach held answers; in the other, answers fed to the storage must raise events with the source
 * `line`. The cache is filled through the same `feed`, as in the application. The clock is faked,
 * so a record's age is set by hand.
 */
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
} from '@/core/app/stores/modules'
import { useRootStore } from '@/core/app/stores/root'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { getSlipEntryId, useSlipSelectedEntriesStore } from '@/slip'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { eventResponse, eventsResponse, leagueResponse, marketResponse, runnerResponse } from '../testing/responses'
import type { RunnerResponse, SportEventResponse, SportEventsResponse } from '../wire/types'
import { applyStatusChanges, type RunnerOddsChange, type RunnerStatusChange } from './applyChanges'
import { useSportlineCacheStorage } from './cacheStorage.store'
import { useSportEventsStorage } from './eventsStorage.module'
import { useSportlineGlobalEvents } from './globalEvents.store'
import {
  SportlineApplyOddsChangesError,
  subscribeToSportEventsChanges,
  UpdateResponsesOnOddsChanges,
  UpdateResponsesOnStatusChanges,
  useSportlineEventsChangesListeners,
  type ResponseHolder,
} from './holders'

const { SPORT_EVENTS_RUNNERS_CHANGED: oddsChanged, SPORT_EVENTS_STATUS_CHANGED: statusChanged } = AppBusEvent
/**
 * Fits the first runner that the default `eventResponse()` contains.
 */
const key = { event: 100, market: 10, runner: 1 }
/**
 * The event's single market has just this one runner here, not the three of the default response.
 */
const withRunner = (runner: Partial<RunnerResponse>) =>
  eventResponse({ markets: [marketResponse({ runners: [runnerResponse(runner)] })] })
const runnersOf = (event?: SportEventResponse | null) => event?.markets?.[0]?.runners
/**
 * Goes through the storage module, so one call both fills the cache and lets the line look for
 * changes.
 */
const feed = (...events: SportEventResponse[]) =>
  useSportEventsStorage().actions.updateDataInStorageByResponse({ response: eventsResponse(events) })

beforeEach(async () => {
  vi.useFakeTimers()
  useEventsBus().initialize()
  await receiveSiteConfig({})
})

describe('what the slip finds', () => {
  // A plain object plays the store. The getter reads `held` anew each time, so a second change
  // builds on the result of the first.
  function hold(first: SportEventsResponse) {
    const store = { held: first }
    useSportlineEventsChangesListeners({
      getResponse: () => store.held,
      setResponse: (next) => (store.held = next),
    }).onInit()
    return store
  }

  it('changes the one price in a held list, cut to two decimals, and leaves the other events alone', () => {
    const other = eventResponse({ id: 101 })
    const store = hold(eventsResponse([eventResponse(), other]))
    // Rounding would give 1.86. The number itself stays whole, and just its text is cut.
    useEventsBus().emit(oddsChanged, { events: [{ ...key, odds: 1.857 }], source: 'slip' })
    expect(runnersOf(store.held.events[0])).toMatchObject([
      { price: 1.857, priceStr: '1.85' },
      { price: 3.4 },
      { price: 4.2 },
    ])
    // The same object is demanded, not an equal one. `applyChanges` alone would copy this event
    // too, so the listeners must leave out events that no change concerns.
    expect(store.held.events[1]).toBe(other)
  })

  it.each([
    { why: 'the line announces', change: key, source: 'line' as const },
    { why: 'concerns another market', change: { ...key, market: 11 }, source: 'slip' as const },
  ])('does not replace an answer for what $why', ({ change, source }) => {
    // Each case differs from a fitting change in one point: the first in its source, the second in
    // its market. Identity shows that the answer was not even copied.
    const answer = eventsResponse([eventResponse()])
    const store = hold(answer)
    useEventsBus().emit(oddsChanged, { events: [{ ...change, odds: 9 }], source })
    useEventsBus().emit(statusChanged, { events: [{ ...change, marketStatus: 'CLOSED' }], source })
    expect(store.held).toBe(answer)
  })

  // The default market has three runners. A change with a runner touches the first, and the one
  // without a runner closes all three.
  it.each<[RunnerStatusChange, boolean[]]>([
    [{ ...key, marketStatus: 'MISSING' }, [false, true, true]],
    [{ ...key, marketStatus: null }, [true, true, true]],
    [{ event: 100, market: 10, marketStatus: 'SUSPENDED' }, [false, false, false]],
  ])('applies %j', (change, open) => {
    expect(runnersOf(applyStatusChanges(eventResponse(), [change]))?.map((runner) => runner.open)).toEqual(open)
  })

  it('raises a failure as a silent error', () => {
    const setResponse = () => {
      throw new Error('Full')
    }
    // The held event has to fit the change, or `setResponse` would not be reached and nothing
    // would fail.
    useSportlineEventsChangesListeners({ getResponse: () => eventResponse(), setResponse }).onInit()
    // Emitting is wrapped in a function because each `expect` below runs it again. The listener's
    // error comes out of `emit` itself, so the bus doesn't swallow it.
    const emit = () => useEventsBus().emit(oddsChanged, { events: [{ ...key, odds: 2 }], source: 'slip' })
    expect(emit).toThrow(SportlineApplyOddsChangesError)
    expect(emit).toThrow(
      expect.objectContaining({ silent: true, message: 'Sportline: Unexpected apply odds changes error' }),
    )
  })

  it('reaches a class-style module through its decorated mutations', () => {
    class State extends BaseModuleState {
      event: SportEventResponse | null = eventResponse()
    }
    // Both functions work on `this`, the mutations object, so they are written as methods; arrow
    // functions would not get it.
    const details: ResponseHolder<SportEventResponse, Mutations> = {
      getResponse(this: Mutations) {
        return this.state.event
      },
      setResponse(event) {
        this.update({ event })
      },
    }
    class Mutations extends BaseModuleMutations<State> {
      /**
       * The body is empty on purpose: the decorator applies the changes to the answer that
       * `details` names.
       */
      @UpdateResponsesOnStatusChanges([details])
      applyEventsStatusChanges(_changes: readonly RunnerStatusChange[]): void {}

      @UpdateResponsesOnOddsChanges([details])
      applyRunnersOddsChanges(_changes: readonly RunnerOddsChange[]): void {}
    }
    const classes = { state: State, getters: BaseModuleGetters<State>, mutations: Mutations }
    const page = useStoreModule(() =>
      createStoreModule({ ...classes, actions: BaseModuleActions<State, BaseModuleGetters<State>, Mutations> }, 'page'),
    )
    // Connects the two decorated mutations to the bus, and so has to come before the first emit.
    subscribeToSportEventsChanges(page.mutations)

    useEventsBus().emit(oddsChanged, { events: [{ ...key, odds: 3 }], source: 'slip' })
    useEventsBus().emit(statusChanged, { events: [{ ...key, marketStatus: 'CLOSED' }], source: 'slip' })
    // The price comes from the first event and the closed state from the second, so the second
    // change must have kept what the first one wrote.
    expect(runnersOf(page.state.event)?.[0]).toMatchObject({ priceStr: '3.00', open: false })
    // The state must stay frozen after an update, so a mutation has to hand over a new event
    // instead of writing into the held one.
    expect(Object.isFrozen(page.state.event)).toBe(true)
  })
})

describe('what the line finds', () => {
  function listen() {
    const heard: unknown[] = []
    // Both kinds go into one list, so the tests also see their order.
    useEventsBus().on([statusChanged, oddsChanged], (payload) => heard.push(payload))
    // As after a restart: the slip had its runner before any store of the line existed.
    useSlipSelectedEntriesStore().setSelectedEntriesIds([getSlipEntryId(key)])
    useSportlineGlobalEvents().onInit()
    return heard
  }

  it('is announced for the runners of the slip: the lock first, and once when two stores bring it', async () => {
    const heard = listen()
    await feed(eventResponse())
    // The first answer has nothing earlier to be compared with, so it announces nothing.
    expect(heard).toEqual([])
    const changed = withRunner({ price: 2, open: false })
    // Two equal answers at the same time stand for two stores asking alike. One status and one
    // price event may come of them, not two of each.
    await Promise.all([feed(changed), feed(changed)])
    // The runner is open again at the same price of 2, so just the null status follows.
    await feed(withRunner({ price: 2 }))
    expect(heard).toEqual([
      { source: 'line', events: [{ ...key, marketStatus: 'SUSPENDED' }] },
      { source: 'line', events: [{ ...key, odds: 2 }] },
      { source: 'line', events: [{ ...key, marketStatus: null }] },
    ])
  })

  it('says nothing of a runner that an answer lacks, or that has left the slip', async () => {
    const heard = listen()
    // The runner is there, gone, and back at its old price. Its absence is neither a change of
    // status nor a reason to announce it on its return.
    for (const event of [eventResponse(), eventResponse({ markets: [] }), eventResponse()]) await feed(event)
    // With an empty selection the runner is no longer watched, so the new price that follows stays
    // silent.
    useEventsBus().emit(AppBusEvent.SLIP_SELECTION_CHANGE, { selected: [] })
    await feed(withRunner({ price: 2 }))
    expect(heard).toEqual([])
  })
})

describe('the cache', () => {
  it('fills an entry that was asked for early, and leads from an event to its league and sport', async () => {
    const cache = useSportlineCacheStorage()
    // Held from before the answer: the same entry must be filled later, without being asked for
    // again.
    const entry = cache.getSportEventCache('100')
    expect(entry.value).toBeNull()
    await feed(eventResponse())
    expect(entry.value?.sportEvent).not.toHaveProperty('markets')
    expect(cache.getLeagueCacheByKey(entry.value?.leagueKey ?? '').value?.league.name).toBe('First League')
    // Looking up by key and by id must end at one entry, not at two with equal contents.
    expect(cache.getSportCacheByKey(entry.value?.sportKey ?? '')).toBe(cache.getSportCache(1))
  })

  it('replaces markets always, and other records only when they have changed', async () => {
    const cache = useSportlineCacheStorage()
    await feed(eventResponse())
    const [event, region] = [cache.getSportEventCache(100).value, cache.getRegionCache(1).value]
    // The price and the league change while the event's compared members stay equal. So the league
    // and the markets are replaced, and the event and the region keep their objects.
    await feed({ ...withRunner({ price: 2 }), league: leagueResponse({ top: true }) })
    expect(cache.getSportEventCache(100).value).toBe(event)
    expect(cache.getRegionCache(1).value).toBe(region)
    expect(cache.getLeagueCache(1).value?.league.top).toBe(true)
    expect(cache.getMarketCache(100).value?.markets.markets[0]?.runners[0]?.price).toBe(2)

    // `lastUpdated` is one of the compared members, so this alone replaces the event's record.
    await feed(eventResponse({ lastUpdated: 2 }))
    expect(cache.getSportEventCache(100).value).not.toBe(event)
  })

  it('drops what no answer has brought for more than an hour', async () => {
    const cache = useSportlineCacheStorage()
    const entry = cache.getMarketCache(100)
    await feed(eventResponse())
    // Exactly an hour, which is still within the limit. Event 101 is then fed in the same league,
    // which gives the league a new hour but not event 100.
    vi.setSystemTime(Date.now() + 3_600_000)
    await feed(eventResponse({ id: 101 }))
    expect(entry.value).not.toBeNull()
    // Now 3,600,001 ms have passed since event 100 was seen.
    vi.setSystemTime(Date.now() + 1)
    // Even an update that brings nothing clears out old records.
    await useSportEventsStorage().actions.updateDataInStorageByResponse({ response: false })
    expect(entry.value).toBeNull()
    expect(cache.getLeagueCache(1).value).not.toBeNull()
  })
})

describe('the catalogue', () => {
  // The defaults describe a click that opens the catalogue, so each case below has to name just
  // what it changes.
  async function click({ isDevIP = true, ctrlKey = true, sportlineCatalogUrl = 'https://catalogue.example/' }) {
    await receiveSiteConfig({ sportLine: { sportlineCatalogUrl } })
    useRootStore().setDevIP(isDevIP)
    useSportlineGlobalEvents().onInit()
    // No real window is opened, and the addresses are read from the recorded calls.
    const open = vi.spyOn(window, 'open').mockReturnValue(null)
    useEventsBus().emit(AppBusEvent.CATALOG_CLICK, {
      event: new MouseEvent('click', { ctrlKey }),
      payload: { sportId: 1, leagueId: 25 },
    })
    return open.mock.calls.map(([url]) => url)
  }

  it.each([
    [{}, ['https://catalogue.example/?league=25&sport=1']],
    [{ isDevIP: false }, []],
    [{ ctrlKey: false }, []],
  ])("opens for a developer's click with Ctrl only: %j", async (setting, opened) => {
    expect(await click(setting)).toEqual(opened)
  })

  it.each(['', 'javascript:alert(1)//'])('is not configured by "%s"', async (sportlineCatalogUrl) => {
    // The error is thrown while the click is emitted. Because `click` is async, it arrives here as
    // a rejected promise.
    await expect(click({ sportlineCatalogUrl })).rejects.toThrow('is not configured')
  })
})
