/*
 * Mounts the sport block with made-up server answers and checks it from outside: by the texts on
 * the page, the components drawn anew, the local storage and the calls to analytics. The helpers
 * build events, leagues and markets; `drawBlock` turns them into the element tree and hands back
 * refs, so that a test can play the next answer by replacing the whole list. Changes reach the
 * page only after a tick, and where taps or storage are timed, fake timers have to be on before
 * the block is mounted.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useAnalytics } from '@/device/services/analytics'
import { useSlipSelectedEntriesStore } from '@/slip'
import { RunnerTag, sharedComputed, type MarketResponse, type SportEventResponse } from '@/sportline/data'
import { sportElementOf } from '@/sportline/data/testing/records'
import {
  eventResponse,
  leagueResponse,
  liveEventResponse,
  marketResponse,
  outrightEventResponse,
  runnerResponse,
  sportResponse,
} from '@/sportline/data/testing/responses'
import { describe, expect, it, vi } from 'vitest'
import { h, nextTick, provide, shallowReactive, shallowRef } from 'vue'
import { mountOnPage } from '../../testing/mountOnPage'
import { whileActive } from '../../whileActive'
import SportEventsListSportElement from './SportEventsListSportElement.vue'

type Props = Partial<InstanceType<typeof SportEventsListSportElement>['$props']>

const { HOME, DRAW, AWAY, OVER, UNDER } = RunnerTag
const row = '.sport-event-list-item'
const price = '.sport-event-list-item-market__runner'
const label = '.sport-event-list-league-headline__market-label'
const storageKey = 'sport-element-expand-state'

/**
 * Market type 2 is an alternative of type 1, so an event that has only the two-way market still
 * fills the "Winner" column.
 */
const sport = sportResponse({
  mainMarkets: [
    { id: 1, name: 'Winner', altMarketTypeIds: [2], weight: 2 },
    { id: 5, name: 'Total', altMarketTypeIds: [], weight: 1 },
  ],
})
const eventWith = (id: number, markets: MarketResponse[], leagueId = 1) =>
  liveEventResponse({ id, markets, league: leagueResponse({ id: leagueId, sport }) })

/**
 * The order of `prices` is the order of the runners: the first gets column 0 and id 1.
 * `selectionTypes` is given apart from it, so the two can disagree.
 */
function marketOf(marketTypeId: number, selectionTypes: RunnerTag[], prices: [RunnerTag, number][]) {
  const runners = prices.map(([tag, price], c) => runnerResponse({ id: c + 1, c, tags: [tag], price }))
  return marketResponse({ id: marketTypeId, marketTypeId, cols: prices.length, selectionTypes, runners })
}
const winner = (home = 1.5) =>
  marketOf(
    1,
    [HOME, DRAW, AWAY],
    [
      [HOME, home],
      [DRAW, 3],
      [AWAY, 6],
    ],
  )
const twoWay = marketOf(
  2,
  [HOME, AWAY],
  [
    [HOME, 1.2],
    [AWAY, 4],
  ],
)
const underFirst = marketOf(
  5,
  [UNDER, OVER],
  [
    [UNDER, 1.7],
    [OVER, 2.1],
  ],
)
/**
 * Differs from `underFirst` in the order of its runners, while `selectionTypes` stays the same. A
 * label taken from `selectionTypes` would therefore stand above the wrong price here.
 */
const overFirst = marketOf(
  5,
  [UNDER, OVER],
  [
    [OVER, 2.2],
    [UNDER, 1.6],
  ],
)

/**
 * `events` is a shallow ref: a test has to assign a new list, as a change inside the old one would
 * go unnoticed. `props` can be changed key by key.
 */
function drawBlock(first: SportEventResponse[], firstProps: Props = {}, setUp = () => {}) {
  const events = shallowRef(first)
  const props = shallowReactive({ ...firstProps })
  const tree = sharedComputed(() => sportElementOf(events.value))
  let shown = tree
  const drawn = mountOnPage(() => h(SportEventsListSportElement, { sportElement: shown.value, ...props }), {
    setUp() {
      // Replaced during setup, before the first render reads `shown`. From then on the block gets
      // its tree through `whileActive`, which the test of the hidden page depends on.
      shown = whileActive(() => tree.value)
      setUp()
    },
  })
  // Empties the whole log, not just the buttons, so each call counts from the one before. Look for
  // other components in `redrawn` first.
  const redrawnButtons = () => drawn.redrawn.splice(0).filter((name) => name === 'InListRunner').length
  return { ...drawn, events, props, redrawnButtons }
}

describe('redrawing', () => {
  // Events 1 and 2 are in league 1, 3 and 4 in league 2, and `price` is the home price of event 2
  // alone. With three prices to an event, it is the text at index 3.
  const line = (price: number) =>
    [1, 2, 3, 4].map((id) => eventWith(id, [winner(id === 2 ? price : 1.5)], id > 2 ? 2 : 1))

  it('takes one button and one row for one changed price, and nothing for an equal answer', async () => {
    const { events, redrawn, redrawnButtons, texts } = drawBlock(line(1.5))
    // Equal in content but made of new objects throughout, so a comparison by identity would
    // redraw every row.
    events.value = line(1.5)
    await nextTick()
    expect(redrawn).toEqual([])

    events.value = line(1.6)
    await nextTick()
    expect(texts(price)[3]).toBe('1.60')
    expect(redrawn.filter((name) => name === 'EventRow')).toHaveLength(1)
    expect(redrawnButtons()).toBe(1)
  })

  it('takes one button for a selection, and none for a goal', async () => {
    const { events, redrawn, redrawnButtons } = drawBlock(line(1.5))
    useSlipSelectedEntriesStore().addToSelectedEntriesIds('3**1**2')
    await nextTick()
    expect(redrawn.splice(0)).toEqual(['InListRunner'])

    // Prices are the same as before and only the score is new, so a redrawn button would mean that
    // rows pass the whole event down to their prices.
    events.value = line(1.5).map((event) => Object.assign(event, { liveStatus: { stage: '', score: '2:0' } }))
    await nextTick()
    expect(redrawn).toContain('LiveScores')
    expect(redrawnButtons()).toBe(0)
  })

  it('waits while the page is hidden', async () => {
    const { events, isShown, redrawnButtons, texts } = drawBlock(line(1.5))
    isShown.value = false
    await nextTick()
    events.value = line(1.7)
    await nextTick()
    expect(redrawnButtons()).toBe(0)

    isShown.value = true
    await nextTick()
    expect(texts(price)[3]).toBe('1.70')
  })
})

describe('labels and prices', () => {
  it('agree when the events of a league have their runners in different orders', () => {
    const { texts } = drawBlock([eventWith(1, [underFirst]), eventWith(2, [overFirst])], { showSportHeadline: false })
    const labels = texts(label)
    // Two columns make the even indexes the first label's prices and the odd ones the second's.
    // The test thus accepts either order of the labels, as long as each price stands under its
    // own.
    const pricesUnder = (name: string) => texts(price).filter((_, index) => labels[index % 2] === name)
    expect(pricesUnder('MAIN_MARKET_UNDER')).toEqual(['1.70', '1.60'])
    expect(pricesUnder('MAIN_MARKET_OVER')).toEqual(['2.10', '2.20'])
  })

  it('leave the draw empty for an event that cannot end in one', () => {
    const { texts } = drawBlock([eventWith(1, [winner()]), eventWith(2, [twoWay])])
    expect(texts(label)).toEqual(['1', 'X', '2'])
    // The first three prices are event 1's. Event 2 has labels 1 and 2, both known to the
    // headline, so its prices go to the first and third place, and X finds no runner.
    expect(texts(price).slice(3)).toEqual(['1.20', '--', '4.00'])
  })

  it('stand together on the buttons where the headline has no label for them', () => {
    // The event with two outcomes now comes first and sets the headline. It has no X, so event 2
    // cannot be aligned, and all three of its buttons name themselves, even 1 and 2.
    const { texts } = drawBlock([eventWith(1, [twoWay]), eventWith(2, [winner()])])
    expect(texts(label)).toEqual(['1', '2'])
    expect(texts(price)).toEqual(['1.20', '4.00', '1 1.50', 'X 3.00', '2 6.00'])
  })
})

describe('the choice of a column', () => {
  const option = '.sport-event-list-markets-dropdown__list-item'
  // Only event 1 has a "Total" market, so choosing that column leaves league 2 without prices.
  const line = () => [eventWith(1, [winner(), underFirst]), eventWith(2, [winner()], 2)]
  const drawOpen = async () => {
    const drawn = drawBlock(line(), { isMarketTypesSelectionEnabled: true })
    await drawn.page.get('.sport-event-list-sport-headline__right button').trigger('click')
    await vi.waitUntil(() => drawn.page.find(option).exists())
    return drawn
  }

  it('changes labels and prices without marks, is reported once and outlives a refresh', async () => {
    const push = vi.spyOn(useAnalytics(), 'push').mockImplementation(() => {})
    const { page, texts, events } = await drawOpen()
    expect(texts(`${option}--selected`)).toEqual(['Winner'])
    await page.findAll(option)[1]!.trigger('click')
    // A refresh right after the choice, with one more event that has no markets at all.
    events.value = [...line(), eventWith(3, [], 2)]
    await nextTick()

    expect(texts('.popper__reference')).toEqual(['Total'])
    expect(texts(price)).toEqual(['1.70', '2.10'])
    // League 1 goes by its runners, which have UNDER first. League 2 has no runner to go by and
    // takes the usual order, OVER before UNDER.
    expect(texts(label)).toEqual(['UNDER', 'OVER', 'OVER', 'UNDER'].map((name) => `MAIN_MARKET_${name}`))
    expect(page.findAll('.market__more-indicator__full-columns__2')).toHaveLength(2)
    // The button that showed 1.50 now shows 1.70, but that is another market and not a price that
    // rose, so nothing may be marked as a change.
    expect(page.find('[class*="--bet-"]').exists()).toBe(false)
    expect(texts(option)).toEqual([])
    expect(push).toHaveBeenCalledExactlyOnceWith('zClickMap', { clickCounter: 'lineViewDisplay' })
  })

  it('closes when the page scrolls', async () => {
    const { texts } = await drawOpen()
    // The scroll is announced on the bus, so the test needs no element that really scrolls.
    useEventsBus().emit(AppBusEvent.LAYOUT_CONTENT_SCROLL, { scrollTop: 1, offsetHeight: 1, scrollHeight: 2 })
    await nextTick()
    expect(texts(option)).toEqual([])
  })
})

describe('opening and closing', () => {
  const headline = '.sport-event-list-sport-headline__left'
  const leagueHeadline = '.sport-event-list-league-headline'
  const stored = () => JSON.parse(localStorage.getItem(storageKey) ?? 'null')

  it('builds a closed sport at its first opening, drops a second tap and remembers the first', async () => {
    vi.useFakeTimers()
    const { page, texts } = drawBlock([eventResponse()], {
      expandKey: 'live-soccer',
      isMarketTypesSelectionEnabled: true,
    })
    expect(page.find(row).exists()).toBe(false)
    expect(texts('.sport-event-list-sport-headline__right')).toEqual(['1 SPORT_EVENTS_COUNT_ONE'])

    await page.get(headline).trigger('click')
    expect(page.get(headline).attributes('aria-expanded')).toBe('true')
    // The tap 200 ms after the first is dropped, and 50 ms later the sport is still open. The next
    // tap, 250 ms after the first, counts again.
    await vi.advanceTimersByTimeAsync(200)
    await page.get(headline).trigger('click')
    await vi.advanceTimersByTimeAsync(50)
    expect(page.find('.content--hidden').exists()).toBe(false)
    expect(stored()).toEqual({ 'live-soccer': true })

    await page.get(headline).trigger('click')
    await vi.advanceTimersByTimeAsync(1)
    // A sport closed again keeps its rows in the document, hidden. Before its first opening there
    // were none at all.
    expect(page.find(`.content--hidden ${row}`).exists()).toBe(true)
    expect(stored()).toEqual({ 'live-soccer': false })
  })

  it('reads the stored state when the key comes later than the block', async () => {
    localStorage.setItem(storageKey, '{"live-soccer":false}')
    const { page, props } = drawBlock([eventResponse()], { isDefaultExpanded: true })
    expect(page.find('.content--hidden').exists()).toBe(false)
    // Until the key is there, the default decides; the stored false must then win over it.
    props.expandKey = 'live-soccer'
    await nextTick()
    expect(page.find('.content--hidden').exists()).toBe(true)
  })

  // Text that is no JSON, and JSON that is no object of states: neither may break the block.
  it.each(['{broken', '[1]', 'null'])(
    'closes a league although the storage holds %s, but not on its star',
    async (text) => {
      vi.useFakeTimers()
      localStorage.setItem(storageKey, text)
      const toggleLeagueFavoriteState = vi.fn()
      const star = { isFavorite: shallowRef(false), isOnlyPending: shallowRef(false), toggleLeagueFavoriteState }
      const { page } = drawBlock(
        [eventWith(1, [], 42)],
        { collapseLeagueKey: 'favorite', isLeagueDefaultExpanded: true, isShowAddLeagueToFavorite: true },
        () => provide('useFavoriteLeague', () => star),
      )
      await page.get('.favorite-league-indicator').trigger('click')
      expect(toggleLeagueFavoriteState).toHaveBeenCalledOnce()
      // The star sits in the headline, so its click must not count as a tap on the headline too.
      // An untouched storage shows that the league was not toggled.
      expect(localStorage.getItem(storageKey)).toBe(text)

      await page.get(leagueHeadline).trigger('click')
      await vi.advanceTimersByTimeAsync(1)
      expect(page.find(`${leagueHeadline}--collapsed`).exists()).toBe(true)
      // The first write replaces the unusable text. The key is made of `collapseLeagueKey` and the
      // league's id, 42.
      expect(stored()).toEqual({ 'favorite-42': false })
    },
  )

  // Events 1 to 3 share a league, two of them ordinary and one an outright; league 2 has a single
  // outright. Without outrights the first counts 2 and the second is not shown at all; with them
  // they count 3 and 1, and with outrights alone 1 each.
  it.each([
    { flags: {}, counts: ['2'] },
    { flags: { isDisplayOutrightEventsEnabled: true }, counts: ['3', '1'] },
    { flags: { isDisplayOutrightEventsEnabled: true, isDisplayMainEventsEnabled: false }, counts: ['1', '1'] },
  ])('closed leagues count what they would show: $counts', ({ flags, counts }) => {
    const outrightsOnly = outrightEventResponse({ id: 4, league: leagueResponse({ id: 2 }) })
    const events = [
      liveEventResponse({ id: 1 }),
      eventResponse({ id: 2 }),
      outrightEventResponse({ id: 3 }),
      outrightsOnly,
    ]
    expect(
      drawBlock(events, { collapseLeagueKey: 'key', ...flags }).texts(`${leagueHeadline}__events-counter`),
    ).toEqual(counts)
  })
})

describe('a list of 1,000 events', { timeout: 60_000 }, () => {
  function drawLongList(eventsInLeague: number) {
    const observed = new Set<Element>()
    let report: (reports: object[]) => void = () => {}
    // Stands in for the browser's observer, so that the test itself says which boxes are near the
    // screen. `report` is the callback of the observer created last, while `observed` collects the
    // boxes of all of them in the order they were added.
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(callback: typeof report) {
          report = callback
        }
        observe = (box: Element) => observed.add(box)
        unobserve = (box: Element) => observed.delete(box)
        disconnect = () => observed.clear()
      },
    )
    // Fills the leagues one after another: with 8 in each, indexes 0 to 7 make league 1, index 8
    // opens league 2, and there are 125 in all.
    const drawn = drawBlock(
      Array.from({ length: 1000 }, (_, index) =>
        eventWith(index + 1, [winner()], 1 + Math.floor(index / eventsInLeague)),
      ),
    )
    async function tell(boxes: Element[], isIntersecting: boolean, height = 0) {
      report(boxes.map((target) => ({ target, isIntersecting, boundingClientRect: { height } })))
      await nextTick()
    }
    return { ...drawn, observed, tell, rows: () => document.querySelectorAll(row).length }
  }

  it.each([1, 8, 1000])('stays under 4,000 elements with %i in a league', async (eventsInLeague) => {
    const { observed, tell, rows } = drawLongList(eventsInLeague)
    expect(rows()).toBe(6)
    // More rows follow without any report from the observer, hence the polling.
    await expect.poll(rows).toBe(12)
    // Three screens of the list's end: first its leagues, then their rows.
    await tell([...observed].slice(-Math.ceil(32 / eventsInLeague)), true)
    // Rows drawn by the first report bring new boxes, which stand at the end of the set, so
    // `observed` has to be read again here.
    await tell([...observed].slice(-32), true)
    // The 12 rows from the start and the 32 just reported.
    expect(rows()).toBe(44)
    expect(document.querySelectorAll('*').length).toBeLessThan(4000)
  })

  it('empties a league that has gone far, at the height it had, but not because the page is hidden', async () => {
    const { observed, tell, isShown } = drawLongList(8)
    const last = [...observed].at(-1) as HTMLElement
    await tell([last], true)
    isShown.value = false
    await nextTick()
    // A hidden page has no layout, so its boxes are reported as out of sight with height 0. Taking
    // that at its word would empty the league and leave a box without height.
    await tell([last], false)
    isShown.value = true
    await nextTick()
    expect(last.childElementCount).toBe(2)
    expect(observed).toContain(last)

    await tell([last], false, 745)
    expect(last.childElementCount).toBe(0)
    // The emptied box keeps the reported height, so what stands below it does not jump.
    expect(last.style.height).toBe('745px')
  })
})
