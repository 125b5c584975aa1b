/*
 * Checks the record builders from raw response to finished record, together with the lookups and
 * guards that work on the results. Most cases override a few fields of a default response, pass it
 * through a helper such as `sportEventOf` or `sportElementOf`, and compare only the fields that
 * matter. The groups cover prices and statuses, kinds of events, sports and regions, and finally
 * the guards. Some cases replace logger or console methods, and the one that counts warnings must
 * first clear the remembered faults.
 */
import { Theme } from '@/api'
import { logger } from '@/core/logging'
import { describe, expect, it, vi } from 'vitest'
import { marketOf, runnerOf, sportElementOf, sportEventDetailsOf, sportEventOf } from '../testing/records'
import {
  eventResponse,
  leagueResponse,
  liveEventResponse,
  marketResponse,
  outrightEventResponse,
  regionResponse,
  runnerResponse,
  sportResponse,
} from '../testing/responses'
import { isSportElement } from '../tree/guards'
import { BetlineType, BetlineWidgetType, CompetitorSide, RunnerTag } from '../wire/enums'
import { forgetReportedFaults } from '../wire/reportedFaults'
import { buildMarkets } from './buildMarkets'
import { getSportBackgroundColor } from './colors'
import { isSportFamilyEquals } from './comparisons'
import { MarketTypeSign, SportEventStatus, SportlineType, SportSegmentId, SportWidgetType } from './enums'
import { getCyberSportIconProperties } from './esportIcons'
import {
  isLiveSportEventDetails,
  isMarket,
  isPrematchSportEventDetails,
  isSportEvent,
  isSportlineNavigationParameters,
} from './guards'

const { Open, Suspended, Closed } = SportEventStatus
/**
 * A sport is reached only through its event's league, so an override of the sport has to be
 * wrapped in both.
 */
const inSport = (own: Parameters<typeof sportResponse>[0]) =>
  eventResponse({ league: leagueResponse({ sport: sportResponse(own) }) })
/**
 * The id is fixed at 7 so that a family taken from the id can be recognised as "7".
 */
const regionWith = (family: string | null) =>
  sportEventDetailsOf(eventResponse({ league: leagueResponse({ region: regionResponse({ id: 7, family }) }) })).region

describe('prices', () => {
  // A lock passes downwards but never upwards: a suspended runner leaves its market open, while a
  // suspended market locks a runner that is open itself. An event whose `open` is undefined counts
  // as not open, so everything below it is suspended too.
  it.each([
    { event: true, market: true, runner: true, statuses: { event: Open, market: Open, runner: Open } },
    { event: true, market: true, runner: false, statuses: { event: Open, market: Open, runner: Suspended } },
    { event: true, market: false, runner: true, statuses: { event: Open, market: Suspended, runner: Suspended } },
    { event: false, market: true, runner: true, statuses: { event: Suspended, market: Suspended, runner: Suspended } },
    {
      event: undefined,
      market: true,
      runner: true,
      statuses: { event: Suspended, market: Suspended, runner: Suspended },
    },
  ])('open: event $event, market $market, runner $runner', ({ event, market, runner, statuses }) => {
    const markets = [marketResponse({ open: market, runners: [runnerResponse({ open: runner })] })]
    const built = sportEventOf(eventResponse({ open: event, markets }))
    expect({
      event: built.status,
      market: built.markets[0]?.status,
      runner: built.markets[0]?.runners[0]?.status,
    }).toEqual(statuses)
  })

  it('locks every price of a closed event', () => {
    // Calls `buildMarkets` directly, because the status of the event can then be given as Closed
    // instead of being derived from an `open` flag. The runners become Suspended, not Closed.
    const [market] = buildMarkets(
      [marketResponse()],
      { eventId: '1', eventStatus: Closed },
      { canUseZeroMargin: false },
    )
    expect(market?.runners.map(({ status }) => status)).toEqual([Suspended, Suspended, Suspended])
  })

  // A price text from the server wins over the number, so "2" stays "2". Without one, or with an
  // empty one, the number is shown with two decimals: 1.857 becomes "1.86".
  it.each([
    [{ price: 2 }, '2.00'],
    [{ price: 1.857 }, '1.86'],
    [{ price: 2, priceStr: '2' }, '2'],
    [{ price: 2, priceStr: '' }, '2.00'],
  ])('shows %o as %s', (runner, value) => {
    expect(runnerOf(runner).value).toBe(value)
  })

  // The order of the tags counts: home before away gives the home and away sign, but the reverse
  // falls back to the default, as does a missing list.
  it.each([
    [[RunnerTag.HOME, RunnerTag.AWAY], MarketTypeSign.HomeAway],
    [[RunnerTag.AWAY, RunnerTag.HOME], MarketTypeSign.Default],
    [[RunnerTag.UNDER, RunnerTag.OVER], MarketTypeSign.UnderOver],
    [undefined, MarketTypeSign.Default],
  ])('heads %j as %s', (selectionTypes, sign) => {
    expect(marketOf({ selectionTypes }).type.sign).toBe(sign)
  })

  // The server's flag is set on event, league and market alike, so with the setting off all three
  // must still come out false.
  it.each([true, false])('has zero margin only where the settings allow it: %s', (canUseZeroMargin) => {
    const league = leagueResponse({ hasZeroMarginEvents: true })
    const markets = [marketResponse({ hasZeroMargin: true })]
    const flag = { hasZeroMargin: canUseZeroMargin }
    expect(
      sportEventDetailsOf(eventResponse({ league, markets, hasMarketWithZeroMargin: true }), { canUseZeroMargin }),
    ).toMatchObject({
      ...flag,
      league: flag,
      markets: [flag],
    })
  })
})

describe('events', () => {
  // Being live takes both the right betline and a status: "inplay" without a status stays
  // prematch, and so does a virtual event that has one. An outright name is cut at its last " - ",
  // so "Cup - Group A - Winner" gives the league "Cup - Group A" and the market "Winner"; without
  // a separator the whole name is the market's.
  it.each([
    ['a live event', liveEventResponse(), { type: SportlineType.Live, matchPhase: 'IN_PLAY', liveWidget: null }],
    [
      '"inplay" without a status',
      eventResponse({ betline: BetlineType.Live }),
      { type: SportlineType.Prematch, matchPhase: 'PRE_GAME' },
    ],
    [
      'a virtual event with a status',
      liveEventResponse({ betline: BetlineType.Virtual }),
      { type: SportlineType.Prematch },
    ],
    [
      'a long outright name',
      outrightEventResponse({ name: 'Cup - Group A - Winner' }),
      { leagueName: 'Cup - Group A', marketName: 'Winner' },
    ],
    [
      'a short outright name',
      outrightEventResponse({ name: 'Winner', markets: [] }),
      { leagueName: '', marketName: 'Winner' },
    ],
    [
      'a widget',
      liveEventResponse({ widgetId: 'w', widgetType: BetlineWidgetType.BETRADAR }),
      { liveWidget: { id: 'w', type: SportWidgetType.SPORTRADAR, sportFamily: 'Soccer', isVirtual: false } },
    ],
  ])('reads %s', (_, response, expected) => {
    expect(sportEventOf(response)).toMatchObject(expected)
  })

  it('finds host and guest by their side, whatever the order', () => {
    // The guest comes first on purpose, so that taking the sides by position would fail. Its id 0
    // has to become an empty id, and its empty logo has to disappear.
    const competitors = [
      { id: 0, name: 'Guest', homeAway: CompetitorSide.Guest, logo: '' },
      { id: 5, name: 'Host', homeAway: CompetitorSide.Host, logo: 'h.svg', logoSource: 'SCORES' },
    ]
    expect(sportEventOf(eventResponse({ competitors })).competitors).toEqual({
      host: { id: '5', name: 'Host', logo: 'h.svg', logoMeta: { source: 'scores' } },
      guest: { id: '', name: 'Guest' },
    })
  })
})

describe('sports and regions', () => {
  it('takes the URL name from the settings, and colour and icon from the family', () => {
    // The key 1 is the sport's id. The configured name reaches the URL parameters of every level
    // in lower case, while `representation` keeps the server's family.
    const event = sportEventDetailsOf(eventResponse(), { sportFamilyMapping: { 1: 'Football' } })
    const parameters = { navigationParameters: { sportFamily: 'football' } }
    expect(event).toMatchObject({
      ...parameters,
      region: parameters,
      league: { ...parameters, key: '1_1' },
      sport: { family: 'football', representation: { family: 'soccer', icon: 'soccer', emoji: '⚽' } },
    })
    // Here `event.sport.family` is "football", which has no colour, so the lookup has to use the
    // family in `representation`. Soccer has no light entry either, and the light theme gets the
    // colour from the dark table.
    expect(getSportBackgroundColor(Theme.LIGHT, event.sport)).toBe('#2D7837')
    expect(['Football', 'SOCCER', 'tennis', ''].filter((name) => isSportFamilyEquals(event.sport, name))).toEqual([
      'Football',
      'SOCCER',
    ])
  })

  it('puts cybersport into its segment, and gives an unknown family no colour', () => {
    const settings = { sportSegmentMapping: { ESport: { id: SportSegmentId.CyberSport } } }
    const { sport } = sportElementOf([inSport({ family: 'ESport' })], settings)
    expect(sport.segment.id).toBe('cyberSport')
    expect(getSportBackgroundColor(Theme.LIGHT, sport)).toBe('#3B2D58')
    // Ordinary objects inherit something under "constructor", so a plain lookup in the settings or
    // tables would find a function where there should be nothing.
    expect(sportElementOf([inSport({ family: 'constructor' })], settings).sport).toMatchObject({
      segment: { id: 'default' },
      representation: { emoji: '🏆', background: { dark: undefined } },
    })
  })

  // The general switch must be on, and then the settings by sport decide. Null sets no limit, an
  // empty object lets no sport through, and an entry may be keyed by id or by family in another
  // letter case.
  it.each([
    { useFullProgress: true, bySport: null, runs: true },
    { useFullProgress: true, bySport: {}, runs: false },
    { useFullProgress: true, bySport: { 1: { useFullProgress: true } }, runs: true },
    { useFullProgress: true, bySport: { SOCCER: { useFullProgress: true } }, runs: true },
    { useFullProgress: false, bySport: { 1: { useFullProgress: true } }, runs: false },
  ])('switch $useFullProgress, by sport $bySport: clocks run $runs', ({ useFullProgress, bySport, runs }) => {
    const { sport } = sportElementOf(undefined, { useFullProgress, sportRepresentationSettings: bySport })
    expect(sport.representation.useFullProgress).toBe(runs)
  })

  it('makes columns of the main markets; malformed ones cost only the columns, and warn once', () => {
    // Faults already reported are remembered, so without this an earlier report could swallow the
    // warning counted below.
    forgetReportedFaults()
    const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})
    // The type's own id leads its alternatives, which keep their order: 4 with 9 and 8 gives "4",
    // "9", "8". The column's id "0" is its position, not the market's id.
    const main = { id: 4, name: 'Total', altMarketTypeIds: [9, 8], weight: 0 }
    expect(sportElementOf([inSport({ mainMarkets: [main] })]).marketsColumns).toEqual([
      { id: '0', name: 'Total', marketsPriority: ['4', '9', '8'] },
    ])

    const malformed = inSport({ mainMarkets: [{ ...main, weight: Number.NaN }] })
    // Built twice from the same response, so that the single warning proves that a repeated fault
    // stays quiet. The event is still counted, although the columns are lost.
    sportElementOf([malformed])
    expect(sportElementOf([malformed])).toMatchObject({ marketsColumns: [], counters: { total: 1 } })
    expect(warn).toHaveBeenCalledOnce()
  })

  it('lets the id stand in for a missing region family', () => {
    expect(regionWith(null)).toMatchObject({ regionFamily: '7', representation: { icon: null } })
  })

  // With a null family the discipline is looked up by the region's id, "7", and gets the general
  // gamepad. An undefined name means that no icon is given at all, not even the gamepad.
  it.each([
    ['XFIRE', 'esport-crossfire'],
    ['ART', undefined],
    ['RU', undefined],
    ['sc', 'gamepad'],
    [null, 'gamepad'],
  ])('gives the discipline %s the icon %s', (family, name) => {
    expect(getCyberSportIconProperties(regionWith(family))).toEqual({ name })
  })
})

describe('guards', () => {
  const quietly = () => {
    for (const method of ['groupCollapsed', 'log'] as const) vi.spyOn(console, method).mockImplementation(() => {})
  }

  it('pass what the builders make', () => {
    // One element holds a prematch, a live and an outright event, so the guard has to accept all
    // three shapes together.
    expect(isSportElement(sportElementOf([eventResponse(), liveEventResponse(), outrightEventResponse()]))).toBe(true)
    expect(isLiveSportEventDetails(sportEventDetailsOf(liveEventResponse()))).toBe(true)
    expect(isPrematchSportEventDetails(sportEventDetailsOf())).toBe(true)
  })

  it('know the statuses of markets but not of events, and want a live widget or null', () => {
    quietly()
    // The same status 7 is let through on an event and refused on a market.
    expect(isSportEvent({ ...sportEventOf(), status: 7 })).toBe(true)
    expect(isMarket({ ...marketOf(), status: 7 })).toBe(false)
    expect(isLiveSportEventDetails({ ...sportEventDetailsOf(liveEventResponse()), liveWidget: undefined })).toBe(false)
  })

  // The family must be present but may be empty. An id may be empty as well, but otherwise "12a"
  // shows that digits followed by a letter are refused.
  it.each([
    [{ sportFamily: 'soccer', regionId: '123' }, true],
    [{ sportFamily: '', regionId: '' }, true],
    [{ sportFamily: 'soccer', sportEventId: '12a' }, false],
    [{ regionId: '1' }, false],
  ])('take %o for a page of the line: %s', (parameters, passes) => {
    quietly()
    expect(isSportlineNavigationParameters(parameters)).toBe(passes)
  })
})
