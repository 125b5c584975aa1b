/*
 * Tests how an event's details are built from a raw answer, and how the module loads, refreshes,
 * locks and gives up such details. The first suite hands made-up answers straight to the builder.
 * The second drives the module's actions against a test backend and reads the outcome from its
 * getters and from the raw answer in the store. An event has to be chosen there before anything is
 * loaded, through `turnTo` alone or through `open`, which also loads it. Races are staged by
 * holding one answer back while later steps run, and failures by queueing mishaps on the backend.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useSportEventsStorage } from '../changes/eventsStorage.module'
import { SportEventStatus, SportlineType } from '../records/enums'
import { getSportlineApiService } from '../service/SportlineApiService'
import { useSportlineEventStatisticStore } from '../statistics/eventStatistic.store'
import { eventResponse, marketResponse, outrightEventResponse } from '../testing/responses'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import { BetlineEventStatus } from '../wire/enums'
import { useSportEventsDetailsModule } from './eventDetails.module'
import { useSportlineEventDetailsStore } from './eventDetails.store'
import { SportEventDetailsBuilder } from './SportEventDetailsBuilder'

const { Open, Suspended, Closed } = SportEventStatus

describe('the details of an answer', () => {
  // The flag is true in all four rows, so it cannot explain the differences. A passivated event,
  // or one without a status, is closed as a whole while its prices are merely suspended.
  it.each([
    { given: BetlineEventStatus.OPEN, status: Open, price: Open },
    { given: BetlineEventStatus.SUSPENDED, status: Suspended, price: Suspended },
    { given: BetlineEventStatus.PASSIVATED, status: Closed, price: Suspended },
    { given: undefined, status: Closed, price: Suspended },
  ])('go by the status $given, not by the open flag', ({ given, status, price }) => {
    const details = new SportEventDetailsBuilder(eventResponse({ status: given, open: true })).build()
    expect(details.status).toBe(status)
    expect(details.markets[0]?.runners[0]?.status).toBe(price)
  })

  it('keep all markets of an outright', () => {
    // The ids become 0, 1 and 2, and the first market, "Champion", gives the expected
    // `marketName`. The name "A - B" reads like a pairing, yet an outright must come out without
    // competitors.
    const markets = ['Champion', 'Top 3', 'Last'].map((name, id) => marketResponse({ id, name }))
    expect(new SportEventDetailsBuilder(outrightEventResponse({ markets, name: 'A - B' })).build()).toMatchObject({
      type: SportlineType.Outright,
      markets: { length: 3 },
      competitors: [],
      leagueName: 'First League',
      marketName: 'Champion',
    })
  })
})

describe('the module', () => {
  const connected = useBackendInTests({ line: { frozen: true, live: 10 } })
  // The key under which both `holdAnswer` and the queued mishaps find the request for one event.
  const eventPath = '/api-2/betline/event/all'
  const backend = () => connected.server.backend
  const details = () => useSportEventsDetailsModule()
  const refresh = () => details().actions.fetchDetails({ silent: true })
  const shown = () => details().getters.sportEventDetails
  const runners = () => shown()?.markets.flatMap((market) => market.runners) ?? []
  // False also when there are no runners at all, so a test that expects locked prices may have to
  // check first that there are some.
  const hasOpenPrice = () => runners().some(({ status }) => status === Open)

  function selection(index = 0) {
    const found = backend().line.selections('LIVE')[index]
    if (!found) throw new Error('The line has too few open events')
    return found
  }

  function turnTo(eventId: number): number {
    // Called for its effect, since the result is dropped: the module is in use before the two
    // stores learn of the new event. Both must get the same identifier, with the numeric id turned
    // into a string.
    details()
    const identifier = { sportFamily: 'soccer', sportEventId: String(eventId) }
    useSportlineEventDetailsStore().setPageIdentifier(identifier)
    useSportlineEventStatisticStore().setPageIdentifier(identifier)
    return eventId
  }

  async function open(index = 0): Promise<number> {
    const eventId = turnTo(selection(index).event)
    await details().actions.initialRequests()
    return eventId
  }

  /** Starts a load whose first answer, as the server gives it now, arrives when the result is called. */
  async function holdBack(load: () => Promise<void>, path = eventPath) {
    // Requests still under way are finished first, so that the answer held is the one `load` asks
    // for.
    await connected.server.settle()
    const { answered, release } = connected.server.holdAnswer(path)
    const loading = load()
    // From here on the server has given its answer, and what a test then changes on the line can
    // no longer get into it.
    await answered
    // A function is handed out instead of `loading` itself: an async function waits for a promise
    // it returns, and this one cannot settle before the release. Awaiting the call therefore also
    // waits until the late answer has been dealt with.
    return () => {
      release()
      return loading
    }
  }

  beforeEach(() => useSiteConfigStore().updateSiteConfigSettings())

  it('shows a cached event with locked prices until its own answer comes', async () => {
    // The list of live events goes into the shared storage without any request for the event
    // itself, so the page has just a preview: ready to display, but not loaded.
    const response = toHeldResponse(await getSportlineApiService().loadLiveEvents())
    await useSportEventsStorage().actions.updateDataInStorageByResponse({ response })
    turnTo(selection().event)
    expect(details().getters).toMatchObject({ isReadyForDisplayContent: true, isLoaded: false })
    expect(runners()).not.toHaveLength(0)
    expect(hasOpenPrice()).toBe(false)

    await refresh()
    expect(hasOpenPrice()).toBe(true)
  })

  it('opens the prices with the first answer after a return to the foreground', async () => {
    await open()
    details().actions.setBackgroundUpdateEnabled(true)
    // Kept to compare by identity: a new answer is another object, even if its content is equal.
    const before = useSportlineEventDetailsStore().rawSportEventDetails
    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    // Checked without an await after the emit, so the lock has to be in place synchronously,
    // before a new answer could arrive.
    expect(hasOpenPrice()).toBe(false)

    await vi.waitUntil(() => useSportlineEventDetailsStore().rawSportEventDetails !== before, { timeout: 5000 })
    await connected.server.settle()
    expect(hasOpenPrice()).toBe(true)
  })

  it('keeps fresh prices open when an answer from before a lost connection comes behind them', async () => {
    await open()
    // The order matters: the first refresh is answered before the connection is lost, the second
    // one is asked and applied after it, and then the first arrives.
    const release = await holdBack(refresh)
    window.dispatchEvent(new Event('offline'))
    await refresh()
    await release()
    expect(hasOpenPrice()).toBe(true)
  })

  it('builds an answer once, and keeps the markets that it has not changed', async () => {
    await open()
    const markets = shown()?.markets
    // Spied on after `open`, so that just the builds of the refresh count. Reading the details
    // again below must not cause a second one.
    const build = vi.spyOn(SportEventDetailsBuilder.prototype, 'build')
    await refresh()
    expect(shown()?.markets).toBe(markets)
    expect(build).toHaveBeenCalledOnce()
  })

  it('suspends a missing event twice, then gives it up closed', async () => {
    backend().line.remove(await open())
    // Misses one and two leave the event suspended, the third closes it, and the fourth shows that
    // it stays closed. The raw answer is `false` by then, though the getter still gives the
    // details with their last status.
    for (const status of [Suspended, Suspended, Closed, Closed]) {
      await refresh()
      expect(shown()?.status).toBe(status)
      expect(hasOpenPrice()).toBe(false)
    }
    expect(useSportlineEventDetailsStore().rawSportEventDetails).toBe(false)
  })

  it('begins the count anew after a good answer', async () => {
    await open()
    // Each round has two misses and then a good answer. If the count ran on, the misses of the
    // second round would be numbers three and four, and the event would show as closed instead of
    // suspended.
    for (let round = 0; round < 2; round++) {
      backend().mishaps.add({
        kind: 'answer',
        operation: eventPath,
        times: 2,
        answer: { errorCode: 'MISSING', message: '' },
      })
      await refresh()
      await refresh()
      expect(shown()?.status).toBe(Suspended)
      await refresh()
      expect(hasOpenPrice()).toBe(true)
    }
  })

  it('gives up at once an event that nothing shows, and does not hold that against the next', async () => {
    // Nothing is on display for this id, so a single request is enough to give it up, unlike the
    // three misses of an event already shown. `isLoaded` is then true with null details, and must
    // be false again for the next event.
    turnTo(1)
    await details().actions.initialRequests()
    expect(details().getters).toMatchObject({ isLoaded: true, sportEventDetails: null })
    turnTo(selection().event)
    expect(details().getters.isLoaded).toBe(false)
  })

  it('takes no late answer of the event before', async () => {
    // Two answers for the first event are held, its details and its related events, and both are
    // let go after the second event has loaded. Neither may replace what the second one shows.
    await open(0)
    const arrive = await holdBack(refresh)
    const arriveRelated = await holdBack(() => details().actions.fetchRelatedEvents(), '/betline/related')
    const second = await open(5)
    await connected.server.settle()
    const related = details().getters.relatedSportListElement
    await Promise.all([arrive(), arriveRelated()])

    expect(details().getters).toMatchObject({ isLoaded: true, sportEventDetails: { id: String(second) } })
    expect(details().getters.relatedSportListElement).toBe(related)
  })

  it('does not open an ended event again for an answer that was overtaken', async () => {
    const eventId = await open()
    const arrive = await holdBack(refresh)
    // The held answer still has the event open. The refresh after this line brings the end, and
    // the older answer must not undo it.
    backend().line.end(eventId)
    await refresh()
    await arrive()
    expect(shown()?.status).toBe(Closed)
  })

  it.each(['http502', 'http503'] as const)('leaves it to the page to say that one match answers %s', async (kind) => {
    turnTo(selection().event)
    // Two failures are queued, for the first load and for the silent refresh. The failed state has
    // to outlast the sync event and the second failure, and is cleared by the third request, which
    // gets a real answer.
    backend().mishaps.add({ kind, operation: eventPath, times: 2 })
    // The global error handler takes the page away for one that is not silent.
    await expect(details().actions.fetchDetails()).rejects.toMatchObject({ silent: true })
    expect(details().getters.hasLoadFailed).toBe(true)

    useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    await expect(refresh()).rejects.toMatchObject({ silent: true })
    expect(details().getters.hasLoadFailed).toBe(true)
    await refresh()
    expect(details().getters.hasLoadFailed).toBe(false)
    expect(hasOpenPrice()).toBe(true)
  })

  it('leaves it to the page to say that an event without a guest side cannot be shown', async () => {
    const eventId = turnTo(selection().event)
    const [home] = eventResponse().competitors
    // The request itself succeeds here, with the right id but one competitor, and must still end
    // as a failed load with a silent error.
    const answer = eventResponse({ id: eventId, competitors: [home!] })
    backend().mishaps.add({ kind: 'answer', operation: eventPath, answer })
    await expect(details().actions.fetchDetails()).rejects.toMatchObject({ silent: true })
    await connected.server.settle()
    expect(details().getters.hasLoadFailed).toBe(true)
  })

  it('follows a price that the slip has found, and keeps every other runner as it is', async () => {
    await open()
    const { event, market, runner } = selection()
    const before = runners()
    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, {
      source: 'slip',
      events: [{ event, market, runner, odds: 7.77 }],
    })
    // Runners are compared by identity, so exactly one new object may appear. The odds come in as
    // the number 7.77 and are shown as the string "7.77".
    expect(runners().filter((one) => !before.includes(one))).toMatchObject([{ id: String(runner), value: '7.77' }])
  })

  // The two failures differ: an OK answer with an unusable `src` gives `false`, which
  // `isStreamAvailable` counts as a reason to keep the slide, while a denied one leaves null.
  it.each([
    { answer: { result: 'OK', src: 'https://video.example/1' }, streamUrl: 'https://video.example/1' },
    { answer: { result: 'OK', src: 'javascript:alert(1)' }, streamUrl: false },
    { answer: { result: 'DENIED', src: 'https://video.example/1' }, streamUrl: null },
  ])('has the stream URL $streamUrl after the answer $answer', async ({ answer, streamUrl }) => {
    await open()
    const data = { queries: { matchStream: { getMatchStreamUrl: { ts: 1, data: answer } } } }
    backend().mishaps.add({ kind: 'answer', operation: 'getMatchStreamUrl', answer: { data } })
    await details().actions.fetchDetailsStream()
    expect(details().getters.sportEventWidgetConfig.streamUrl).toBe(streamUrl)
  })

  it("never gives one event another's stream", async () => {
    vi.spyOn(logger, 'info').mockImplementation(() => {})
    await open(0)
    const arrive = await holdBack(() => details().actions.fetchDetailsStream(), '/api-1')
    // The second event is chosen but not loaded, so a URL found below could come just from the
    // late answer for the first.
    turnTo(selection(1).event)
    await arrive()
    expect(details().getters.sportEventWidgetConfig.streamUrl).toBeNull()
  })

  it('remembers the slide over a restart', () => {
    const key = 'sport-events-details-widget-position'
    // Written before the module is asked for in this test, as if left by an earlier session.
    // Saving an empty id removes the key rather than storing an empty string.
    localStorageManager.setItem(key, 'live-stream')
    expect(details().state.defaultSwiperSlideId).toBe('live-stream')
    details().actions.saveSwiperSlideId('')
    expect(localStorageManager.getItem(key)).toBeNull()
  })
})
