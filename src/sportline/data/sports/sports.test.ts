/*
 * Runs the sports store against a test backend, through the same calls that a page makes. Where
 * the order of answers matters, a test holds requests back and settles them itself. The cases
 * cover filters, overlapping and failed loads, a change of customer, the zero-margin tab and the
 * stored filter.
 */
import { KickoffPeriod } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useLocalStorageManager } from '@/core/storage'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { SportEventStatus, SportlineType } from '../records/enums'
import { getSportlineApiService } from '../service/SportlineApiService'
import type { GetSportsResponse } from '../wire/types'
import { useSportlineSportsStore } from './sports.store'
import { loadCustomerFilter, saveCustomerFilter } from './storedFilter'

const { ALL, CUSTOM, ONEHOUR, THREEHOURS, TODAY, TOMORROW } = KickoffPeriod
const connected = useBackendInTests({ line: { frozen: true, live: 10 } })

beforeEach(() => useSiteConfigStore().updateSiteConfigSettings())
// A stored filter outlives the store, and the next test could start with it.
afterEach(() => useLocalStorageManager().removeItem('customerDateTimeFilter'))

/**
 * The tab is selected before the first requests, as zero margin depends on the selection.
 */
async function openPage(family: string | null = null) {
  const store = useSportlineSportsStore()
  store.setSelectedSportFamily(family)
  await store.initialRequests()
  store.setBackgroundUpdateEnabled(true)
  return store
}

/** Requests for sports that the test answers itself, in the order it likes. */
function holdSportsRequests() {
  // In the order of the calls, so `held[0]` belongs to the first request made after the mock was
  // set.
  const held: { resolve: (sports: GetSportsResponse) => void; reject: (error: Error) => void }[] = []
  vi.spyOn(getSportlineApiService(), 'loadSportsList').mockImplementation(
    () => new Promise((resolve, reject) => held.push({ resolve, reject })),
  )
  return held
}

// The range from 0 counts as no filter: `rangeOfFilter` takes a bound of 0 as missing and returns
// an empty range. Live has no dates but narrows by type. Three hours become minutes from now, 0 to
// 180.
it.each([
  { filter: ALL, asked: undefined },
  { filter: { from: 0, to: 4e12 }, asked: undefined },
  { filter: SportlineType.Live, asked: { dateTime: undefined, betlines: ['inplay'] } },
  { filter: THREEHOURS, asked: { dateTime: { from: 0, to: 180 }, betlines: ['inplay', 'prematch'] } },
])('asks for the sports of the filter $filter only when it leaves something out', async ({ filter, asked }) => {
  const store = await openPage()
  // Spied on after the page has opened, so that only requests caused by the filter count.
  const load = vi.spyOn(getSportlineApiService(), 'loadSportsList')
  await store.reloadListForFilter(filter)
  expect(load.mock.calls).toEqual(asked ? [[{ ...asked, silent: false }]] : [])
  // Compares identity: without a narrowing filter the store hands out the tree's own array.
  expect(store.actualSportsList === store.fullSportsList).toBe(!asked)
  expect(store.isLoaded).toBe(true)
})

it('does not take a line that has not come for an empty one', async () => {
  const held = holdSportsRequests()
  const store = useSportlineSportsStore()
  const loading = store.initialRequests()
  await connected.server.settle()
  // The held request still counts as under way, which keeps `isLoadFailed` false although nothing
  // is loaded.
  expect(store).toMatchObject({ isZeroMarginLoaded: true, isLoaded: false, isLoadFailed: false })
  // An empty answer is still an answer: the list turns from null to an empty array, and the page
  // counts as loaded.
  held[0]?.resolve([])
  await loading
  expect(store.isLoaded).toBe(true)
})

it('keeps the answer of the filter in force, whichever comes last', async () => {
  const store = await openPage()
  // Fetched before the mock is set, since later requests would wait for the test.
  const sports = await getSportlineApiService().loadFullSportsList()
  const held = holdSportsRequests()
  // All three start before any is answered, so the filter in force is the last one, TOMORROW.
  const [first, second, third] = [TODAY, ONEHOUR, TOMORROW].map((period) => store.reloadListForFilter(period))

  // The failure of an overtaken load must not reach its caller, or the next line would throw.
  held[0]?.reject(new Error('Too late to matter'))
  await first
  // Load 1 has ended, but load 3 is the newest and still under way.
  expect(store.showLoadingIndicator).toBe(true)
  // One sport for the filter in force and the full list for the overtaken one, so the length tells
  // below whose answer was kept.
  held[2]?.resolve(sports.slice(0, 1))
  await third
  held[1]?.resolve(sports)
  await second
  expect(store.actualSportsList).toHaveLength(1)
  expect(store.showLoadingIndicator).toBe(false)
})

it('does not show the sports of the last filter after a failed load', async () => {
  const store = await openPage()
  // Loaded from the backend, so there are sports of an earlier filter that could wrongly remain.
  await store.reloadListForFilter(TODAY)
  const held = holdSportsRequests()
  const loading = store.reloadListForFilter(TOMORROW)
  held[0]?.reject(new Error('No connection'))
  await expect(loading).rejects.toThrow('No connection')
  // The list falls back to null instead of keeping the sports of TODAY, and with no load under way
  // that counts as a failure.
  expect(store).toMatchObject({ actualSportsList: null, showLoadingIndicator: false, isLoadFailed: true })
})

it("keeps the date filter over a logout, until another customer's login", async () => {
  // The logins below would otherwise report to the analytics service.
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  vi.spyOn(useAnalytics(), 'yandexZInit').mockReturnValue()
  const user = useUserStore()
  async function change(customer: '1000001' | '1000006' | null): Promise<void> {
    // Lets earlier requests finish first, so that none of them is answered in the middle of the
    // change.
    await connected.server.settle()
    if (customer) await user.auth({ username: customer, password: 'Pass-1234', loginType: 'ACCOUNT' })
    else await user.logout()
    await connected.server.settle()
  }

  await change('1000001')
  const store = await openPage()
  await store.reloadListForFilter(TODAY)
  // Logout, return of the same customer, and logout again. Each step repeats the first requests,
  // as a new opening of the page would.
  for (const customer of [null, '1000001', null] as const) {
    await change(customer)
    await store.initialRequests()
    expect(store.sportsListFilter).toEqual({ activeKickoffPeriod: TODAY })
  }
  await change('1000006')
  // Checked before any request: the login itself resets the filter.
  expect(store.sportsListFilter).toEqual({ activeKickoffPeriod: ALL })
  // Opening the page again must not bring TODAY back from storage.
  await store.initialRequests()
  expect(store.sportsListFilter).toEqual({ activeKickoffPeriod: ALL })
})

it('gives up a range that has ended while the page was alive', async () => {
  const store = await openPage()
  // The range ended a second ago. `initialRequests` would reuse the filter in force, and has to
  // notice that it is over.
  store.setSportsListFilter({ from: Date.now() - 2000, to: Date.now() - 1000 })
  await store.initialRequests()
  expect(store.sportsListFilter).toEqual({ activeKickoffPeriod: ALL })
})

it('loads zero-margin events only for their tab, and cuts them to the filter', async () => {
  const store = await openPage()
  await connected.server.settle()
  // The tab is offered before any of its events have been loaded.
  expect(store).toMatchObject({ isZeroMarginEventsTabAvailable: true, rawZeroMarginEventsList: null })
  store.setSelectedSportFamily('margin-0')
  // Selecting the tab does not make it ready; its events have yet to come.
  expect(store.isZeroMarginReady).toBe(false)
  store.syncBackgroundRequests()
  const status = () => store.zeroMarginEventsList[0]?.regions[0]?.leagues[0]?.sportEvents[0]?.sportEvent.status
  await vi.waitFor(() => expect(status()).toBe(SportEventStatus.Open), 4000)

  // The range lies decades ahead, so it leaves out every loaded event. The list to show is then
  // empty, but `isZeroMarginEventsListEmpty` stays false, since events were loaded.
  store.setSportsListFilter({ from: 4e12, to: 5e12 })
  expect(store).toMatchObject({ zeroMarginEventsList: [], isZeroMarginEventsListEmpty: false })
})

it('opens no zero-margin price with an answer from before the return to the foreground', async () => {
  const store = await openPage('margin-0')
  // Only then the next request is for changes.
  await connected.server.settle()
  // A function, because updates may replace the objects: each check has to walk down from the
  // current list.
  const runner = () =>
    store.zeroMarginEventsList[0]?.regions[0]?.leagues[0]?.sportEvents[0]?.sportEvent.markets[0]?.runners[0]
  const resume = () => useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  // The backend answers this request at the old price, but the answer is held back on its way to
  // the store.
  const late = connected.server.holdAnswer('/api-2/betline/changes/all')
  resume()
  await late.answered

  // Changed after the held answer was made, so 7.77 can come only from the second request.
  connected.server.backend.line.setPrice(Number(runner()?.id), 7.77)
  resume()
  const fresh = { price: 7.77, status: SportEventStatus.Open }
  await vi.waitFor(() => expect(runner()).toMatchObject(fresh), 4000)
  // The old answer arrives after the new one and must change neither the price nor the status.
  late.release()
  await connected.server.settle()
  expect(runner()).toMatchObject(fresh)
})

// The stored filter is taken only under ALL; a narrower one in force wins, as THREEHOURS does over
// TODAY. The custom range ended 2 ms after the epoch and so is long over, and "SOON" is no known
// period: both give undefined.
it.each([
  { stored: { activeKickoffPeriod: TODAY }, current: ALL, taken: { activeKickoffPeriod: TODAY } },
  { stored: { activeKickoffPeriod: TODAY }, current: THREEHOURS, taken: { activeKickoffPeriod: THREEHOURS } },
  { stored: { activeKickoffPeriod: CUSTOM, customDateFrom: 1, customDateTo: 2 }, current: ALL, taken: undefined },
  { stored: { activeKickoffPeriod: 'SOON' as KickoffPeriod }, current: ALL, taken: undefined },
])("takes a customer's stored filter $stored under $current as $taken", ({ stored, current, taken }) => {
  useAuthStore().setLoggedIn(true)
  saveCustomerFilter(stored)
  expect(loadCustomerFilter({ activeKickoffPeriod: current })).toEqual(taken)
  // The same stored filter is not handed out to someone who is not logged in.
  useAuthStore().setLoggedIn(false)
  expect(loadCustomerFilter({ activeKickoffPeriod: current })).toBeUndefined()
})
