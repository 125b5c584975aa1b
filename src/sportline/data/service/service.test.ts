/*
 * Drives the API service, and the sports tree store that loads through it, against a test backend,
 * and checks both the answers and the requests that went out. A test changes the line or plants a
 * failure through the connected server, calls the service, and compares the outcome with the line
 * itself. Each look at the request log empties it, so a test that wants to ignore earlier loads
 * has to look once before the part it measures. Zero margin is off until the site configuration is
 * loaded, so the tests that need it call configure first.
 */
import { ApiServiceUnavailableError, getBaseRestClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useSportlineSportsTreeStore } from '../sports/sportsTree.store'
import { watchLoggedErrors } from '../testing/faults'
import { treeOf } from '../testing/records'
import { sumSportEventsCounters } from '../tree/counters'
import { isSportElement } from '../tree/guards'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import { BetlineType } from '../wire/enums'
import { getSportlineApiService as service } from './SportlineApiService'

const connected = useBackendInTests({ line: { frozen: true, live: 30 } })
const { Live, Prematch } = BetlineType

const line = () => connected.server.backend.line
const someLiveId = () => line().liveEvents[0]?.id ?? 0
/**
 * Without a tag the service answers with `events`, with one it may answer with `data`;
 * toHeldResponse lets the tests read both the same way.
 */
const loadLive = async (vTag?: string) => toHeldResponse(await service().loadLiveEvents({ vTag }))
const configure = () => useSiteConfigStore().updateSiteConfigSettings()
/** The calls to the line since the last look. */
const calls = () =>
  connected.server.requests
    .splice(0)
    .flat()
    .flatMap((path) => path.split('/api-2/betline/').slice(1))

let logged: ReturnType<typeof watchLoggedErrors>
// The void matters: Vitest takes a function returned from beforeEach for a cleanup and would call
// the spy after the test.
beforeEach(() => void (logged = watchLoggedErrors()))

describe('lists', () => {
  it("become sound trees with the server's own prices", async () => {
    const { events } = await loadLive()
    const tree = treeOf(events)
    expect(tree.every(isSportElement)).toBe(true)
    expect(sumSportEventsCounters(tree).live).toBe(line().liveEvents.length)
    const runners = events.flatMap(({ markets = [] }) => markets.flatMap((market) => market.runners))
    // Without this floor the next check would also pass for a list that holds no runners at all.
    expect(runners.length).toBeGreaterThan(30)
    expect(runners.filter(({ id, price }) => line().offer(id)?.price !== price)).toEqual([])
    expect(logged).not.toHaveBeenCalled()
  })

  it('are refreshed by their tag, and lose an event that has left', async () => {
    const { vtag, totalCount } = await loadLive()
    line().remove(someLiveId())
    expect(await loadLive(vtag)).toMatchObject({ totalCount: totalCount - 1 })
    expect(calls()).toEqual(['events/inplay', 'changes/inplay'])
  })

  it('come in full within the same load when the tag is too old', async () => {
    const { vtag } = await loadLive()
    // So many steps make the server answer the old tag with 'invalid', upon which changesFirst
    // makes the full call. The look at the log below drops the first load, leaving just the two
    // calls of the second.
    line().step(700)
    calls()
    expect((await loadLive(vtag)).totalCount).toBeGreaterThan(0)
    expect(calls()).toEqual(['changes/inplay', 'events/inplay'])
  })

  it('lose only the malformed event, though it carried its league, region and sport', async () => {
    const [first, ...others] = (await loadLive()).events.map(({ id }) => id)
    line().spoil(first ?? 0)
    expect((await loadLive()).events.map(({ id }) => id)).toEqual(others)
  })

  it('are empty and without a tag when the frame cannot be read', async () => {
    // Here `events` is an object where a list is due, so the frame check throws. The tag '5' must
    // not survive: a caller that kept it would ask for changes to a list it never got.
    vi.spyOn(getBaseRestClient(), 'request').mockResolvedValue({ vtag: '5', events: {} })
    expect(await service().loadLiveEvents()).toEqual({ totalCount: 0, events: [] })
    // The same answer fails the check for changes too. The empty result has no tag, which is not
    // 'invalid', so no full call follows.
    expect(await service().loadLiveEvents({ vTag: '4' })).toEqual({ totalCount: 0, data: [] })
    expect(logged).toHaveBeenCalledWith('apiClient getEventsChanges response corrupted', expect.any(Error))
  })

  it('of coming events end where the filter says, and related events come in the events form also to a tag', async () => {
    const to = Date.now() + 6 * 3_600_000
    const { events, vtag } = toHeldResponse(await service().loadComingEvents({ filters: { to } }))
    expect(events.length).toBeGreaterThan(0)
    expect(events.filter(({ kickoff, betline }) => kickoff > to || betline === Live)).toEqual([])
    expect((await service().loadRelatedEvents({ eventId: someLiveId(), vTag: vtag })).events.length).toBeGreaterThan(0)
  })
})

describe('calls made together', () => {
  // Each row holds a name, the calls to make and the number of requests they may cost. Calls join
  // when their keys match: an absent window equals an empty one, `silent` does not count, and the
  // order of betlines does. Zero margin has an empty key, so the caller with tag '0' gets the
  // answer to tag '1'.
  it.each<[string, () => Promise<unknown>[], number]>([
    [
      'all sports, asked for in two ways',
      () => [service().loadFullSportsList(), service().loadSportsList({ dateTime: {} })],
      1,
    ],
    ['sports of two windows', () => [60, 120].map((to) => service().loadSportsList({ dateTime: { from: 0, to } })), 2],
    [
      'sports of lines in two orders',
      () =>
        [
          [Live, Prematch],
          [Prematch, Live],
        ].map((betlines) => service().loadSportsList({ betlines })),
      2,
    ],
    ['one league', () => [true, false].map((silent) => service().loadLeagueEvents({ leagueId: 7, silent })), 1],
    ['two leagues', () => [7, 8].map((leagueId) => service().loadLeagueEvents({ leagueId })), 2],
    [
      'one league with and without a tag',
      () => [undefined, '1'].map((vTag) => service().loadLeagueEvents({ leagueId: 7, vTag })),
      2,
    ],
    ['zero margin with two tags', () => ['1', '0'].map((vTag) => service().loadZeroMarginEvents({ vTag })), 1],
    ['counters', () => [1, 2, 3].map(() => service().loadCounters()), 1],
  ])('%s', async (_, load, requests) => {
    await configure()
    // load() starts all its calls before any answer is awaited; made one after the other, they
    // would find no request under way to join.
    await Promise.all(load())
    expect(calls()).toHaveLength(requests)
  })

  it('share a failure too, after which the next call asks again', async () => {
    // The failure strikes once, so two rejections prove that both callers hung on one request. The
    // pending entry is removed before they hear of it, and the third call therefore sends its own.
    connected.server.backend.mishaps.add({ kind: 'http503', operation: '/api-2/betline/count/all', times: 1 })
    const outcomes = await Promise.allSettled([service().loadCounters(), service().loadCounters()])
    expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
    await expect(service().loadCounters()).resolves.toHaveProperty('zeroMarginMarkets')
  })
})

it('asks for no zero margin while it is switched off', async () => {
  expect(await service().loadZeroMarginEvents()).toBeNull()
  expect(calls()).toEqual([])
})

it('tells an event that is gone from a server that fails', async () => {
  const id = someLiveId()
  expect(await service().getEventDetails({ id })).toMatchObject({
    id,
    league: { sport: { marketGroups: expect.any(Array) } },
  })
  line().remove(id)
  expect(await service().getEventDetails({ id })).toBeNull()
  // The event is still gone, yet this failure has another code than 'MISSING' and must be thrown,
  // not turned into null.
  connected.server.backend.mishaps.add({ kind: 'http503', operation: '/api-2/betline/event/all', times: 1 })
  await expect(service().getEventDetails({ id })).rejects.toBeInstanceOf(ApiServiceUnavailableError)
})

describe('the sports tree', () => {
  it('is loaded again only after a failure or when it is stale, and stays the same object while nothing changes', async () => {
    const tree = useSportlineSportsTreeStore()
    const reload = (invalidateAfterInterval: number) =>
      tree.reloadFullSportsList({ silent: true, invalidateAfterInterval })
    connected.server.backend.mishaps.add({ kind: 'http503', operation: '/api-2/betline/sports', times: 1 })
    await expect(reload(600_000)).rejects.toBeInstanceOf(ApiServiceUnavailableError)
    expect(tree).toMatchObject({ isLoaded: false, fullSportsList: null })

    await reload(600_000)
    await reload(600_000)
    // Three reloads make two requests: the one that failed and the one that filled the store. The
    // third finds a list younger than its interval and sends nothing.
    expect(calls()).toEqual(['sports', 'sports'])
    const held = tree.fullSportsList
    expect(sumSportEventsCounters(held ?? []).live).toBe(line().liveEvents.length)
    // With a negative interval a list of any age is stale, so this reload does reach the server.
    await reload(-1)
    expect(calls()).toEqual(['sports'])
    expect(tree.fullSportsList).toBe(held)
  })

  it.each(['counters', 'leagues'])('knows of zero margin from the %s alone', async (source) => {
    await configure()
    const tree = useSportlineSportsTreeStore()
    // Starting from false in both runs shows that neither source profits from what the other has
    // loaded.
    expect(tree.hasZeroMargin).toBe(false)
    await (source === 'counters'
      ? tree.reloadZeroMarginCounters()
      : tree.reloadFullSportsList({ invalidateAfterInterval: 0 }))
    expect(tree.hasZeroMargin).toBe(true)
  })
})
