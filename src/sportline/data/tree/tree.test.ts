/*
 * Checks how event answers become a tree of sports, regions, leagues and events, and what may
 * happen to tree and answers afterwards. Fixtures go through `treeOf` or a builder, and the
 * resulting tree is then filtered, or passed to `share` together with the held one. Held answers
 * are merged, sliced, joined and searched as plain lists, without a tree. Many expectations use
 * `toMatchObject`, which ignores members that are not named but does compare the length of arrays,
 * so `[{}]` stands for exactly one element.
 */
import { describe, expect, it } from 'vitest'
import { SportlineType } from '../records/enums'
import { watchLoggedErrors } from '../testing/faults'
import { sportElementOf, treeOf } from '../testing/records'
import {
  eventResponse,
  eventsResponse,
  leagueResponse,
  liveEventResponse,
  marketResponse,
  outrightEventResponse,
  regionResponse,
  runnerResponse,
  sportResponse,
} from '../testing/responses'
import type { SportEventsResponse } from '../wire/types'
import { filterSportElementsByEvents } from './filters'
import { share } from './share'
import { SportEventsListBuilder } from './SportEventsListBuilder'
import { SportEventsResponseMerger } from './SportEventsResponseMerger'
import { SportEventsResponseUtils as Utils, toHeldResponse } from './SportEventsResponseUtils'
import { SportsListBuilder } from './SportsListBuilder'
import type { SportElement } from './types'

/**
 * The league id follows from sport and region unless it is given: sport 2 in region 2 gets league
 * 202. So events in different places do not share a league by accident.
 */
function eventIn(id: number, { sport = 1, region = 1, league = 100 * sport + region }: Record<string, number> = {}) {
  const place = { sport: sportResponse({ id: sport, family: `Sport${sport}` }), region: regionResponse({ id: region }) }
  return eventResponse({ id, league: leagueResponse({ id: league, ...place }) })
}

const idsOf = (answer: SportEventsResponse | null) => answer?.events.map(({ id }) => id)
const leaguesOf = (tree: readonly SportElement[]) =>
  tree.flatMap(({ regions }) => regions.flatMap(({ leagues }) => leagues))

describe('the list tree', () => {
  // Event 3 returns to the region and league of event 1 after event 2 has interrupted them; in
  // `twoLeagues` only the league is interrupted.
  const twoRegions = [eventIn(1, { league: 1 }), eventIn(2, { region: 2, league: 2 }), eventIn(3, { league: 1 })]
  const twoLeagues = [eventIn(1, { league: 1 }), eventIn(2, { league: 2 }), eventIn(3, { league: 1 })]

  // The first number of a key counts the appearances within the parent, the second is the id.
  // Ungrouped, region 1 comes back as `2_1`, and its league starts again at `1_1` because it has a
  // new parent. Grouping by region joins events 1 and 3, but a league interrupted within its
  // region still comes twice, as `1_1` and `2_1`.
  it.each([
    { events: twoRegions, groupByRegion: false, outline: ['1_1/1_1: 1', '1_2/1_2: 2', '2_1/1_1: 3'] },
    { events: twoRegions, groupByRegion: true, outline: ['1_1/1_1: 1,3', '1_2/1_2: 2'] },
    { events: twoLeagues, groupByRegion: false, outline: ['1_1/1_1: 1', '1_1/1_2: 2', '1_1/2_1: 3'] },
    { events: twoLeagues, groupByRegion: true, outline: ['1_1/1_1: 1', '1_1/1_2: 2', '1_1/2_1: 3'] },
  ])('sorts nothing: $outline', ({ events, groupByRegion, outline }) => {
    const [sport] = new SportEventsListBuilder({ events }, null, { groupByRegion }).build()
    const lines = sport?.regions.flatMap(({ key, leagues }) =>
      leagues.map(
        (league) => `${key}/${league.key}: ${league.sportEvents.map(({ sportEvent }) => sportEvent.id).join()}`,
      ),
    )
    expect(lines).toEqual(outline)
  })

  it('counts kinds and collects market types at every level', () => {
    const total = marketResponse({ marketTypeId: 2, name: 'Total' })
    // Only the name differs from the default market, not the type id, so this must not add a third
    // market type.
    const renamed = marketResponse({ name: 'Champion' })
    const sport = sportElementOf([
      liveEventResponse(),
      eventResponse({ markets: [total] }),
      eventResponse(),
      outrightEventResponse({ markets: [renamed] }),
    ])
    const summary = {
      counters: { live: 1, prematch: 2, outright: 1, total: 4 },
      marketTypes: [{ name: 'Champion' }, { name: 'Total' }],
    }
    // All four events share the default league, so sport, region and league must show the same
    // summary.
    expect(sport).toMatchObject({
      ...summary,
      regions: [{ ...summary, leagues: [{ ...summary, outrightEvents: [{}] }] }],
    })
  })

  it('leaves out events that cannot be built, with their empty leagues, and logs them once', () => {
    const logged = watchLoggedErrors()
    const events = [
      { ...eventIn(1, { sport: 2 }), competitors: [] },
      outrightEventResponse({ id: 2, markets: [marketResponse(), marketResponse()] }),
      eventIn(3),
    ]
    // The first build does the logging; the second must drop the same two events without logging
    // them again.
    treeOf(events)
    // Event 1 was alone in its league, so one league with one event is left.
    expect(leaguesOf(treeOf(events))).toMatchObject([{ counters: { total: 1 } }])
    expect(logged).toHaveBeenCalledExactlyOnceWith(
      'Sportline: parse sportline error occurred',
      expect.objectContaining({ eventsIds: [1, 2] }),
    )
  })

  it('throws at a league that was never sent, unless the answer was normalised', () => {
    watchLoggedErrors()
    // Event 1 names league 9 by id before event 2 brings it in full. Event 3 does the same
    // afterwards, which is allowed.
    const events = [
      eventResponse({ id: 1, league: { id: 9 } }),
      eventIn(2, { league: 9 }),
      eventResponse({ id: 3, league: { id: 9 } }),
    ]
    expect(() => treeOf(events)).toThrow('League assert failed')
    // From event 2 on the order is right: event 3 finds the league that event 2 brought, and both
    // are counted.
    expect(treeOf(events.slice(1))).toMatchObject([{ counters: { total: 2 } }])

    const held = toHeldResponse({ totalCount: 3, vtag: '5', data: events })
    expect(held).toMatchObject({ totalCount: 2, vtag: '5' })
    // Event 3 can be built without event 2 only because normalising has put the full league into
    // it. The count of 2 above shows that an event whose league cannot be found is dropped.
    expect(treeOf(held.events.slice(1))).toMatchObject([{ counters: { total: 1 } }])
  })

  it('is filtered by events, counted anew and without empty levels', () => {
    // Besides the live event there is a pre-match one in the same league, one in another region
    // and one in another sport, so each level has something to lose.
    const tree = treeOf([liveEventResponse(), eventResponse(), eventIn(3, { region: 2 }), eventIn(4, { sport: 2 })])
    const live = filterSportElementsByEvents(tree, ({ sportEvent }) => sportEvent.type === SportlineType.Live)
    const counters = { live: 1, prematch: 0, total: 1 }
    expect(live).toMatchObject([{ counters, regions: [{ counters, leagues: [{ counters }] }] }])
  })
})

describe('equal parts', () => {
  const events = [eventIn(1), eventIn(2), eventIn(3, { region: 2 })]
  const eventsOf = (tree: readonly SportElement[]) => leaguesOf(tree).flatMap(({ sportEvents }) => sportEvents)

  it('gives the held tree when nothing has changed', () => {
    // With nothing held, `share` freezes the new tree and gives it back; this is the tree that
    // later builds are compared with.
    const held = share(undefined, treeOf(events))
    expect(share(held, treeOf(events))).toBe(held)
    // Freezing must reach the deepest parts, since later trees will contain the same objects.
    expect(Object.isFrozen(eventsOf(held)[0]?.sportEvent.markets[0]?.runners[0])).toBe(true)
  })

  it('renews only the way to a changed price, also when an event before it has left', () => {
    const held = share(undefined, treeOf(events))
    const market = marketResponse()
    const repriced = {
      ...eventIn(2),
      markets: [{ ...market, runners: [runnerResponse({ price: 2 }), ...market.runners.slice(1)] }],
    }
    // Without event 1, event 2 moves from index 1 to 0. `share` sees that the keys differ there
    // and finds the held counterpart by its id, otherwise each runner would be compared with one
    // of another event.
    const next = share(held, treeOf([repriced, eventIn(3, { region: 2 })]))

    const [before, after] = [eventsOf(held)[1], eventsOf(next)[0]].map(
      (element) => element?.sportEvent.markets[0]?.runners,
    )
    // Only the runner with the new price is a new object; the other two are the held ones.
    expect(after?.map((runner, index) => runner === before?.[index])).toEqual([false, true, true])
    expect(after?.[0]?.value).toBe('2.00')
    // Event 3 lies in region 2, off the changed path, so its league element stays the same object.
    expect(leaguesOf(next)[1]).toBe(leaguesOf(held)[1])
  })

  // Near misses that a loose comparison would take for equal: another order, a shorter list with
  // the same start, a missing member against one that is `undefined`, a list against a record, and
  // null against an empty record. In the third pair both sides have one member and `old.b` reads
  // as `undefined` too, so only the `in` check tells them apart.
  it.each([
    [
      [{ id: 1 }, { id: 2 }],
      [{ id: 2 }, { id: 1 }],
    ],
    [[1, 2], [1]],
    [{ a: 1 }, { b: undefined }],
    [{ a: [] }, { a: {} }],
    [{ a: null }, { a: {} }],
  ])('never takes %j for %j', (held, next) => {
    // `share` changes `next` in place, so the expected value has to be copied before the call.
    const expected = structuredClone(next)
    expect(share(held, next)).toStrictEqual(expected)
  })
})

describe('held answers', () => {
  // By region the events lie in 2, 1, 2, 1; only event 3 is in sport 2.
  const held = eventsResponse(
    [eventIn(1, { region: 2 }), eventIn(2), eventIn(3, { region: 2, sport: 2 }), eventIn(4)],
    { vtag: 'old' },
  )
  const reloaded = { totalCount: 1, vtag: 'new', data: [eventIn(9)] }
  const merger = new SportEventsResponseMerger(held)

  it('take a reloaded region or sport in the place of its first event', () => {
    // Events 2 and 4 leave with region 1, and event 9 takes the place of event 2, the first of
    // them.
    expect(idsOf(merger.replaceRegionByResponse(reloaded, 1))).toEqual([1, 9, 3])
    // No held event is in region 7, so the reloaded events go to the front and nothing is removed.
    expect(idsOf(merger.replaceRegionByResponse(reloaded, 7))).toEqual([9, 1, 2, 3, 4])
    // The fixture's family is `Sport2`, yet `sport2` finds it. The tag comes from the reloaded
    // answer, while the total is counted anew over the merged list.
    expect(merger.replaceSportByResponse(reloaded, 'sport2')).toMatchObject({
      vtag: 'new',
      totalCount: 4,
      events: [{}, {}, { id: 9 }, {}],
    })
    // A null answer leaves the held events as they were. It also shows that the calls above have
    // not changed them.
    expect(idsOf(merger.replaceSportByResponse(null, 'sport2'))).toEqual([1, 2, 3, 4])
    expect(idsOf(new SportEventsResponseMerger().replaceSportByResponse(reloaded, 'sport2'))).toEqual([9])
  })

  it.each([
    [{ sports: 2, eventsInSport: 3 }, [1, 2, 3, 5, 7]],
    [{ regions: 1, eventsInRegion: 2 }, [1, 3]],
    [{ sports: 0, eventsInSport: null }, [1, 2, 3, 4, 5, 6, 7]],
  ])('are sliced to %j', (limits, ids) => {
    // Sports run 1, 1, 2, 3, 1, 1, 2 and regions alternate between 1 and 2. With two sports of
    // three events, sport 3 loses event 4 and sport 1 loses event 6, its fourth. With one region
    // of two events, region 1 keeps events 1 and 3, though they belong to different sports. Zero
    // and null set no limit.
    const events = [1, 1, 2, 3, 1, 1, 2].map((sport, index) => eventIn(index + 1, { sport, region: 1 + (index % 2) }))
    expect(idsOf(Utils.sliceEvents(eventsResponse(events), limits))).toEqual(ids)
  })

  it('are joined, cut and searched', () => {
    const live = eventsResponse([liveEventResponse({ id: 5 })], { vtag: '' })
    const joined = Utils.concatResponses([held, null, live])
    expect(joined).toMatchObject({ vtag: 'old', totalCount: 5 })
    expect(idsOf(Utils.filterEventsResponseByTypes(joined, [SportlineType.Live]))).toEqual([5])
    expect(idsOf(Utils.excludeResponses(joined, held))).toEqual([5])
    // League 202 is that of event 3, in sport 2 and region 2. The ids are given as text and must
    // still match the numeric ones.
    expect(Utils.isSomeIdsInList(held, { leaguesIds: ['202'] })).toBe(true)
    expect(Utils.isSomeIdsInList(held, { eventsIds: ['5'] })).toBe(false)
  })
})

it('sums the sports list over the leagues that pass the filters, and keeps a region without any', () => {
  const regions = [
    {
      ...regionResponse(),
      leagues: [leagueResponse({ inplay: 1, prematch: 2 }), leagueResponse({ id: 2, inplay: 3, outright: 1 })],
    },
    { ...regionResponse({ id: 2 }), leagues: [leagueResponse({ id: 3, outright: 5 })] },
  ]
  // League 3 has no live events and is filtered out, so its 5 outrights must not reach the sums.
  const builder = new SportsListBuilder([{ ...sportResponse(), regions }], {
    responseFilters: { league: [({ inplay }) => Boolean(inplay)] },
  })
  // Live is 1 + 3, and the total 4 + 2 + 1. Region 2 stays with an empty list of leagues.
  expect(builder.getSports()).toMatchObject([
    { leaguesCount: 2, counters: { live: 4, prematch: 2, outright: 1, total: 7 }, regions: [{}, { leagues: [] }] },
  ])
})
