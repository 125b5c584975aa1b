// What every list of prices and the event page owe the customer: no price that may be gone can be tapped, and no lost
// answer takes the others away.
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { isObject } from '@/core/guards'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  SportEventsListBuilder,
  SportEventStatus,
  useCustomerFavorites,
  useHomeModule,
  useSportEventsDetailsModule,
  useSportEventsRegionModule,
  useSportlineCybersportStore,
  useSportlineEventDetailsStore,
  useSportlineLiveStore,
  useSportlineSportsStore,
  type SportEvent,
} from './data'
import { useCustomerLeaguesModule } from './data/favourites/customerLeagues.module'
import { useCustomerSportEventsModule } from './data/favourites/customerSportEvents.module'
import { watchLoggedErrors } from './data/testing/faults'
import { useSportlineLeaguePageStore } from './league/store/leaguePage.store'

// Before any store: a timer that is begun by the real clock could not be stopped by the other, and would run on.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], shouldAdvanceTime: true }))
const connected = useBackendInTests({ line: { frozen: true, live: 40 } })
const settle = () => connected.server.settle()
const resume = () => useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
const aLeague = () => connected.server.backend.line.liveEvents[0]!.league

const openLive = () => useSportlineLiveStore().setBackgroundUpdateEnabled(true)
const openFavorites = () => useCustomerFavorites().setFavoriteEventsBackgroundUpdateEnabled(true)
const openEvent = () => useSportEventsDetailsModule().actions.setBackgroundUpdateEnabled(true)

/**
 * The loaders of the event page are given no id, so the event has to be chosen before they are
 * called.
 */
function chooseEvent(): void {
  const sportEventId = String(connected.server.backend.line.liveEvents[0]!.id)
  useSportlineEventDetailsStore().setPageIdentifier({ sportFamily: 'soccer', sportEventId })
}

interface PriceListCase {
  name: string
  load: () => Promise<unknown>
  /** What its page does when it comes on the screen. */
  open: () => void
  /** Elements with events in them. */
  shown: () => unknown
  /** What the list is refreshed by. */
  path: string
}

const lists: PriceListCase[] = [
  {
    name: 'live events',
    load: () => useSportlineLiveStore().initialRequests(),
    open: openLive,
    // Spread into a list because eventsIn walks by Object.values, which does not see the entries
    // of a Map.
    shown: () => [...useSportlineLiveStore().liveEventsSportsMap.values()],
    path: 'changes/inplay',
  },
  {
    name: 'coming events',
    load() {
      // They are loaded only when they are due.
      vi.setSystemTime(Date.now() + 120_000)
      // This call gives no promise to wait for, hence the resolved one below. The answers are
      // awaited by the settle that follows each load in beforeEach.
      useSportlineLiveStore().syncBackgroundRequests()
      return Promise.resolve()
    },
    open: openLive,
    shown: () => [...useSportlineLiveStore().comingEventsSportsMap.values()],
    path: 'changes/prematch',
  },
  {
    name: 'cybersport events',
    load: () => useSportlineCybersportStore().initialRequests(),
    open: () => useSportlineCybersportStore().setBackgroundUpdateEnabled(true),
    shown: () => Object.values(useSportlineCybersportStore().liveDisciplinesMap),
    path: 'changes/inplay',
  },
  {
    name: 'zero-margin events',
    load() {
      useSportlineSportsStore().setSelectedSportFamily('margin-0')
      return useSportlineSportsStore().initialRequests()
    },
    open: () => useSportlineSportsStore().setBackgroundUpdateEnabled(true),
    shown: () => useSportlineSportsStore().zeroMarginEventsList,
    path: 'changes/all',
  },
  {
    name: 'headline events',
    load: () => useHomeModule().actions.fetchSportEvents({ silent: true }),
    open: () => useHomeModule().actions.setBackgroundUpdateEnabled(true),
    shown: () => [useHomeModule().getters.sportElements, useHomeModule().getters.liveSportElements],
    path: 'headline-matches/changes',
  },
  {
    name: "a region's events",
    load: () => useSportEventsRegionModule().actions.loadRegion({ id: String(aLeague().region.id), silent: true }),
    open: () => useSportEventsRegionModule().actions.setBackgroundUpdateEnabled(true),
    shown: () => useSportEventsRegionModule().getters.sportsList,
    path: 'changes/all',
  },
  {
    name: "a league's events",
    load() {
      // Set before the requests, because the loader of league events returns without asking while
      // there is no league id.
      useSportlineLeaguePageStore().setConfigForLeagueLoading({ leagueId: String(aLeague().id) })
      return useSportlineLeaguePageStore().initialRequests()
    },
    open: () => useSportlineLeaguePageStore().setBackgroundUpdateEnabled(true),
    shown: () => useSportlineLeaguePageStore().sportElement,
    path: 'changes/all',
  },
  {
    name: 'favourite events',
    load: () => useCustomerSportEventsModule().actions.fetchFavoriteEvents({ silent: true }),
    open: openFavorites,
    // Built anew from the raw answer at each call, so that a test sees the prices of that moment.
    shown: () => new SportEventsListBuilder(useCustomerSportEventsModule().state.rawFavoriteEventsResponse).build(),
    path: 'changes/all',
  },
  {
    name: "favourite leagues' events",
    load: () => useCustomerLeaguesModule().actions.fetchFavoriteLeaguesEvents({ silent: true }),
    open: openFavorites,
    shown: () => new SportEventsListBuilder(useCustomerLeaguesModule().state.rawFavoriteLeaguesEventsResponse).build(),
    path: 'changes/all',
  },
  {
    name: 'related events',
    load() {
      const { actions } = useSportEventsDetailsModule()
      chooseEvent()
      return Promise.all([actions.fetchDetails({ silent: true }), actions.fetchRelatedEvents({ silent: true })])
    },
    open: openEvent,
    shown: () => useSportEventsDetailsModule().getters.relatedSportListElement,
    path: 'related/all',
  },
  {
    name: 'the event page',
    load() {
      const { actions } = useSportEventsDetailsModule()
      chooseEvent()
      return actions.fetchDetails({ silent: true })
    },
    open: openEvent,
    // Wrapped under the key that eventsIn looks for, so that a single event is found like one in a
    // list.
    shown: () => ({ sportEvent: useSportlineEventDetailsStore().sportEventDetails }),
    path: 'event/all',
  },
]

/**
 * Searches objects and lists of any depth, and stops on a branch at the first sportEvent, so the
 * inside of an event is not searched. For example, { a: [{ sportEvent: X }], b: 5 } gives [X]. The
 * structure must have no cycles, or the walk would not end.
 */
function eventsIn(element: unknown): SportEvent[] {
  if (!isObject(element)) return []
  const { sportEvent } = element as { sportEvent?: SportEvent }
  return sportEvent ? [sportEvent] : Object.values(element).flatMap(eventsIn)
}

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  vi.spyOn(useAnalytics(), 'yandexZInit').mockReturnValue()
  watchLoggedErrors()
  await useSiteConfigStore().updateSiteConfigSettings()
  await useUserStore().auth({ username: '1000001', password: 'Pass-1234', loginType: 'ACCOUNT' })
  await settle()
})

describe.each(lists)('the prices of $name', ({ load, open, shown, path }) => {
  // Reads the list afresh at each call, so results before and after a step can be compared. Each
  // runner carries the ids of its event and market, which the slip's message needs. The runner is
  // spread last, so its own fields would win over these two.
  const runners = () =>
    eventsIn(shown()).flatMap(({ id, markets }) =>
      markets.flatMap((market) => market.runners.map((runner) => ({ event: id, market: market.id, ...runner }))),
    )
  const openRunners = () => runners().filter(({ status }) => status === SportEventStatus.Open)
  const priceOf = (id: string) => runners().find((runner) => runner.id === id)?.price

  const patience = { timeout: 10_000 }
  const untilOpen = () => vi.waitFor(() => expect(openRunners()).not.toEqual([]), patience)

  /** A refresh whose answer is lost. */
  async function fail(): Promise<void> {
    const { mishaps } = connected.server.backend
    mishaps.add({ kind: 'http503' })
    // Some loaders may reject and others may not; the tests look only at what becomes of the
    // prices.
    await load().catch(noop)
    await settle()
    // Cleared only after everything has settled, so that requests still under way meet the failure
    // too.
    mishaps.clear()
  }

  // Every test starts with at least one open runner. Without that, finding none open after a step
  // would prove nothing.
  beforeEach(async () => {
    await load()
    await settle()
    await untilOpen()
  })

  it.each([
    { cause: 'the application comes back from the background', happen: resume },
    { cause: 'the next answer is overdue', happen: () => vi.advanceTimersByTime(100_000) },
  ])('lock when $cause, until they are renewed', async ({ happen }) => {
    happen()
    // Nothing is awaited since the cause, so the lock has to take hold at once and not with the
    // next answer.
    expect(openRunners()).toEqual([])

    await collectUnhandled(fail)
    // A failed refresh must not unlock anything; only the successful load after it may.
    expect(openRunners()).toEqual([])
    await load()
    await untilOpen()
  })

  it('stay open when one refresh is lost: the next one follows within 5 s', async () => {
    open()
    await settle()
    // Taken after the page has opened and settled, so that a refresh set off by the opening is
    // already included.
    const before = openRunners()
    const { id } = before[0]!
    await collectUnhandled(async () => {
      await fail()
      expect(openRunners()).toEqual(before)

      // A price that the list did not have before shows later that a new answer has really come
      // in.
      connected.server.backend.line.setPrice(Number(id), 77.5)
      vi.advanceTimersByTime(5_000)
      // The clock has moved but nothing was awaited, so the answer cannot be in yet: the old
      // prices stay open while the refresh is under way. The wait below then lets it arrive.
      expect(openRunners()).toEqual(before)
      await vi.waitFor(() => expect(priceOf(id)).toBe(77.5), patience)
    })
  })

  it('stay open when one refresh gets no answer at all', async () => {
    open()
    // The first refresh comes by the store's clock, the later ones an interval after the one before.
    for (let refresh = 0; refresh < 2; refresh += 1) {
      vi.advanceTimersByTime(10_000)
      await settle()
    }
    const hanging = connected.server.holdAnswer(`/betline/${path}`)
    // Infinity less one is still Infinity, so the loop goes on until hanging.answered resolves.
    // The count is then 20 and falls by one with each second of the test's clock, and the prices
    // are checked at every step.
    let secondsLeft = Infinity
    void hanging.answered.then(() => (secondsLeft = 20))
    await collectUnhandled(async () => {
      for (; secondsLeft > 0; secondsLeft -= 1) {
        vi.advanceTimersByTime(1_000)
        await settle()
        expect(openRunners()).not.toEqual([])
      }
    })
    // Let go at the end, so that the request does not stay open after the test.
    hanging.release()
  })

  it('take what the slip has found', () => {
    const [found] = openRunners()
    // The message names event, market and runner by number, while priceOf goes on using the id as
    // the list has it.
    const key = { event: Number(found?.event), market: Number(found?.market), runner: Number(found?.id) }
    useEventsBus().emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events: [{ ...key, odds: 77.5 }], source: 'slip' })
    // Checked without waiting: the message has to change the list directly, with no request in
    // between.
    expect(priceOf(found!.id)).toBe(77.5)
  })

  it('stay fresh when an answer from before the background comes late', async () => {
    const { id } = openRunners()[0]!
    const late = connected.server.holdAnswer(`/betline/${path}`)
    const earlier = load()
    // The first answer must be ready before the price changes, so that it carries the old price.
    await late.answered
    resume()
    connected.server.backend.line.setPrice(Number(id), 77.5)
    const later = load()
    await settle()
    // Released after the later load has settled, so the older answer arrives last. The price must
    // still become 77.5, and the prices must open.
    late.release()
    await Promise.all([earlier, later])
    await vi.waitFor(() => expect(priceOf(id)).toBe(77.5), patience)
    await untilOpen()
  })
})
