/*
 * Checks the calls to the betline server from both ends: the exact URLs that go out, and what is
 * left of answers that are partly malformed. The guards and frames are tested directly with small
 * objects, while the filters are also run through the api with a stubbed fetch. The malformed
 * records are made by spreading a sound fixture and spoiling one member, so each case fails for
 * one known reason.
 */
import { ApiTechnicalError } from '@/api/client'
import { json } from '@/api/client/testing/fakeServer'
import { describe, expect, it, vi } from 'vitest'
import { watchLoggedErrors } from '../testing/faults'
import { treeOf } from '../testing/records'
import {
  eventResponse,
  leagueResponse,
  marketResponse,
  regionResponse,
  runnerResponse,
  sportResponse,
} from '../testing/responses'
import { getBetlineApi } from './betlineApi'
import { filterCorruptedEvents, filterCorruptedEventsResponse, reportCorruptedEvents } from './corruptedEvents'
import { BetlineEventsOrder, BetlineFlag, BetlineType } from './enums'
import { assertGetEventsResponse, assertGetHeadlineEventsResponse } from './frames'
import { isSportEventResponse } from './guards'
import { isStatisticsEmpty } from './statistics'

const api = getBetlineApi()
const { All, Live, Prematch } = BetlineType
/**
 * The price is a text, which fails the runner and so the market; the other members are sound.
 */
const badMarket = { ...marketResponse({ id: 11 }), runners: [{ ...runnerResponse(), price: '2' }] }

/**
 * Each fetch gets this same answer until serve is called again. The mock is returned so that a
 * test can read the URL; the typed parameter gives its recorded calls a type.
 */
function serve(answer: unknown) {
  const fetch = vi.fn(async (_url: string) => json(answer))
  vi.stubGlobal('fetch', fetch)
  return fetch
}

// The rows also fix what is left out: an undefined regionId and an empty flags list add nothing,
// while from: 0 and zeroMarginMarkets: false are sent although they are falsy.
it.each([
  [() => api.getEvents({ betlineType: Live, flags: [], regionId: undefined }), 'events/inplay?cors=1'],
  [
    () =>
      api.getEvents({
        betlineType: All,
        order: BetlineEventsOrder.SportThenKickoff,
        zeroMarginMarkets: false,
        from: 0,
        to: 60,
        leagueId: '7',
        ctag: 'c',
      }),
    'events/all?ctag=c&from=0&to=60&league_id=7&zeroMarginMarkets=false&order=SPORT_THEN_KICKOFF&cors=1',
  ],
  [
    () =>
      api.getChanges({
        betlineType: Live,
        vtag: 'v',
        ctag: 'c',
        sportFamily: 'soccer',
        flags: [BetlineFlag.RegionFullInfo, BetlineFlag.UrlNamesV2],
      }),
    'changes/inplay?ctag=c&vtag=v&family=soccer&flags=reg%2Curlv2&cors=1',
  ],
  [() => api.getSports({ betlines: [Live, Prematch] }), 'sports?betlines=inplay%2Cprematch&cors=1'],
  [() => api.getRelatedEvents({ betline: All, ctag: 'c', eventId: 5 }), 'related/all?eventId=5&ctag=c&cors=1'],
  [() => api.searchEvents({ query: 'a&b=#%' }), 'search?q=a%26b%3D%23%25&cors=1'],
  [() => api.headlineMatches({ merged: false }), 'headline-matches?merged=false&cors=1'],
  [() => api.headlineMatchesChanges({ allVtag: 'v' }), 'headline-matches/changes?allVtag=v&cors=1'],
])('sends call %# to its exact URL', async (call, url) => {
  const fetch = serve([])
  await call()
  // The whole text is compared, so the order of the parameters and their encoding count too, such
  // as %2C for a comma.
  expect(fetch.mock.calls[0]?.[0]).toBe(`https://zarn.example/api-2/betline/${url}`)
})

// Each row names the case, the members that replace those of a sound event, and whether the result
// may pass. A league with id and name fails because it is too much for a reference and too little
// for a full league.
it.each([
  ['a league by id alone', { league: { id: 1 } }, true],
  ['a league by id and name', { league: { id: 1, name: 'Cup' } }, false],
  ['a region without a family', { league: leagueResponse({ region: regionResponse({ family: null }) }) }, true],
  [
    'malformed main markets',
    { league: { ...leagueResponse(), sport: { ...sportResponse(), mainMarkets: [{}] } } },
    true,
  ],
  ['a third side', { competitors: [{ id: 1, name: 'X', homeAway: 'DRAW' }] }, false],
  ['an unknown status', { status: 'PAUSED' }, false],
  ['a price that is a text', { markets: [badMarket] }, false],
])('an event with %s passes: %s', (_, own, passes) => {
  // The own members come last and replace the sound ones whole, without merging into them.
  expect(isSportEventResponse({ ...eventResponse(), ...own }, true)).toBe(passes)
})

it('checks frames without looking at the events', () => {
  // The missing totalCount fails this frame: null would be accepted, undefined is not.
  expect(() => assertGetEventsResponse({ events: [] })).toThrow('UnknownGetEventsResponse assertion failed')
  // The 7 is no event, yet it passes, since a frame asks only that events is an array.
  expect(() => assertGetHeadlineEventsResponse({ events: null, live: { totalCount: 1, events: [7] } })).not.toThrow()
  // A list under data belongs to the changes answer and does not pass for an events list.
  expect(() => assertGetHeadlineEventsResponse({ live: { totalCount: 1, data: [] } })).toThrow('assertion failed')
  expect(() => assertGetHeadlineEventsResponse({ live: { totalCount: null, vtag: null, events: [] } })).not.toThrow()
})

describe('one malformed record', () => {
  it('costs its event, which is logged once however often it comes', () => {
    const logged = watchLoggedErrors()
    // Two of the three events are bad, and the wrong total of 9 shows that the count is taken from
    // what is kept.
    const answer = {
      totalCount: 9,
      events: [eventResponse({ id: 1 }), { ...eventResponse({ id: 2 }), kickoff: undefined }, null],
    }
    // The first run reports the faults; the second gives the same result and must add nothing to
    // the log.
    filterCorruptedEventsResponse(answer, reportCorruptedEvents)
    expect(filterCorruptedEventsResponse(answer, reportCorruptedEvents)).toMatchObject({
      totalCount: 1,
      events: [{ id: 1 }],
    })
    // Both faults share one record. The null entry has no id to read and is listed as null.
    expect(logged).toHaveBeenCalledExactlyOnceWith('Event response error occurred and filtered', { ids: [2, null] })
  })

  // The later events name their region and sport, and in the first case a league too, by id alone.
  // The full forms come solely in the malformed first event, so dropping it with all it carries
  // would leave them unresolved.
  it.each([
    {
      fault: 'event',
      own: { kickoff: undefined },
      later: [{ id: 1 }, leagueResponse({ id: 2, region: { id: 1 }, sport: { id: 1 } })],
    },
    {
      fault: 'league',
      own: { league: { ...leagueResponse(), name: 5 } },
      later: [leagueResponse({ id: 2, region: { id: 1 }, sport: { id: 1 } })],
    },
  ])('hands on what the malformed $fault carried in full', ({ own, later }) => {
    const events = [{ ...eventResponse(), ...own }, ...later.map((league) => eventResponse({ league }))]
    // The total counts the later events and not the malformed one: 2 in the first case, 1 in the
    // second.
    expect(treeOf(filterCorruptedEvents(events, () => {}))).toMatchObject([{ counters: { total: later.length } }])
  })

  it('costs only its market, in a list and on the event page', async () => {
    const logged = watchLoggedErrors()
    const event = { ...eventResponse(), markets: [badMarket, marketResponse()] }
    serve(event)
    // Without the bad market the event equals the plain fixture. The same fault then comes again
    // through the list filter, and the log still holds one entry.
    expect(await api.getEvent({ betline: All, eventId: 100 })).toEqual(eventResponse())
    expect(filterCorruptedEvents([event], () => {})).toEqual([eventResponse()])
    expect(logged).toHaveBeenCalledOnce()
  })

  it('costs only its league in the sports list; a list without a readable sport is a failure', async () => {
    watchLoggedErrors()
    serve([
      { ...sportResponse(), regions: [{ ...regionResponse(), leagues: [{ id: 2 }, leagueResponse()] }] },
      { id: 2 },
    ])
    // The league { id: 2 } and the sport { id: 2 } are both gone, while the sound league beside
    // them stays.
    expect(await api.getSports({})).toMatchObject([{ regions: [{ leagues: [{ id: 1 }] }] }])
    serve([{ id: 2 }])
    await expect(api.getSports({})).rejects.toBeInstanceOf(ApiTechnicalError)
  })
})

// An id and a null are no records, but a zero inside table is content.
it('takes statistics without any record for empty', () => {
  expect(isStatisticsEmpty({ table: {}, id: 3, form: null })).toBe(true)
  expect(isStatisticsEmpty({ table: { wins: 0 } })).toBe(false)
})
