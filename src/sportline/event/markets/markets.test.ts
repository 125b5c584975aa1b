/*
 * Mounts the whole markets list on a page and checks what a customer sees and can do: grouping,
 * tabs, statistics, the limit, price changes and taps. Most cases go through showList, which
 * builds an event from raw answers, and then send a newer answer with its update. The last two
 * tables need no page: they call the row layout and the two-column rule directly.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { localStorageManager } from '@/core/storage'
import { useAnalytics } from '@/device/services/analytics'
import {
  BetlineEventStatus,
  share,
  SportEventDetailsBuilder,
  type MarketResponse,
  type SportEventDetails,
} from '@/sportline/data'
import {
  eventResponse,
  leagueResponse,
  marketResponse,
  runnerResponse,
  sportResponse,
} from '@/sportline/data/testing/responses'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, shallowRef } from 'vue'
import { hasRoomForTwoColumns } from './layout'
import { getMarketRows } from './marketGroups'
import MarketsList from './MarketsList.vue'
import type { MarketsListProps } from './useMarketsList'

/**
 * The type ids match those that named() gives out, so a tab is offered only while a market of its
 * type is in the answer.
 */
const marketGroups = [
  { id: 1, name: 'Main', marketTypeIds: [1] },
  { id: 2, name: 'Goals', marketTypeIds: [2] },
]

function eventWith(markets: MarketResponse[], status = BetlineEventStatus.OPEN): SportEventDetails {
  const league = leagueResponse({ sport: sportResponse({ marketGroups }) })
  return new SportEventDetailsBuilder(eventResponse({ markets, status, league })).build()
}

/** "A" and "B" are of the first tab, "G" of the second. */
const named = (...names: string[]) =>
  names.map((name, index) => marketResponse({ id: index + 1, name, marketTypeId: name === 'G' ? 2 : 1 }))

/**
 * The props in `own` come last and override the defaults, so a case names only what differs.
 */
async function showList(markets: MarketResponse[], own: MarketsListProps = {}, status = BetlineEventStatus.OPEN) {
  // Without it the list and all its rows count as in view.
  vi.stubGlobal('IntersectionObserver', undefined)
  // The stub alone would leave a property that holds undefined, which a check with `in` would
  // still find.
  Reflect.deleteProperty(window, 'IntersectionObserver')
  const sportEvent = shallowRef(share(undefined, eventWith(markets, status)))
  const mounted = mountOnPage(() =>
    h(
      MarketsList,
      { sportEvent: sportEvent.value, isLoaded: true, representationSportFamily: 'Soccer', ...own },
      { statistic: () => h('p', 'figures') },
    ),
  )
  await flushPromises()
  return {
    ...mounted,
    titles: () => mounted.texts('.sport-event-details-market-group__title'),
    // A selector or index that matches nothing is passed over without an error, so the expectation
    // after a tap has to show that it worked.
    tap: (selector: string, index = 0) => mounted.page.findAll(selector)[index]?.trigger('click'),
    update(...answer: Parameters<typeof eventWith>) {
      // Emptied before the new event is set, so that it holds only what this update redraws.
      mounted.redrawn.length = 0
      sportEvent.value = share(sportEvent.value, eventWith(...answer))
      return flushPromises()
    },
  }
}

it('groups runs of one name, which close together and stay closed', async () => {
  const { page, titles, tap, update } = await showList(named('A', 'A', 'B', 'A'))
  expect(titles()).toEqual(['A', 'B', 'A'])
  await tap('[aria-expanded]')
  // The first two markets were one run before and are now a single market; the closed state is
  // found by name, so it outlives the change.
  await update(named('A', 'B', 'A'))
  expect(page.findAll('[aria-expanded]').map((one) => one.attributes('aria-expanded'))).toEqual([
    'false',
    'true',
    'false',
  ])
  expect(localStorageManager.getItem('sport-event-group-state-soccer')).toBe('["A"]')
})

// The two markets draw three buttons each, so closing A leaves 3 of 6. Broken JSON, and valid JSON
// that is no array, both count as nothing closed.
it.each([
  { stored: '["A"]', buttons: 3 },
  { stored: '{broken', buttons: 6 },
  { stored: '"A"', buttons: 6 },
])('draws $buttons prices with the closed groups $stored', async ({ stored, buttons }) => {
  // Stored before mounting, because the list reads the names during its setup.
  localStorageManager.setItem('sport-event-group-state-soccer', stored)
  const { page } = await showList(named('A', 'B'))
  expect(page.findAll('.price-button')).toHaveLength(buttons)
})

it('opens on the first tab, keeps the chosen one through updates, and shows all when its markets go', async () => {
  const { texts, titles, tap, update } = await showList(named('A', 'G', 'A'), { isMarketGroupsTabsEnabled: true })
  expect(texts('[role=tab]')).toEqual(['WEB_ALL_MARKETS', 'Main', 'Goals'])
  // With Main chosen the G between the two A markets is filtered out before grouping, so they
  // become neighbours and form one run.
  expect(titles()).toEqual(['A'])
  await tap('[role=tab]', 2)
  await update(named('B', 'G'))
  expect(titles()).toEqual(['G'])
  // Without a G the chosen group is no longer offered. The choice falls back to all markets and
  // not to the first tab, which is chosen only when loading ends.
  await update(named('B'))
  expect(texts('[aria-selected=true]')).toEqual(['WEB_ALL_MARKETS'])
  expect(titles()).toEqual(['B'])
})

it('shows the statistics in place of the markets, and reports for how long', async () => {
  const push = vi.spyOn(useAnalytics(), 'push').mockImplementation(() => {})
  const now = vi.spyOn(Date, 'now').mockReturnValue(1000)
  const { texts, titles, tap } = await showList(named('A'), { hasStatistic: true })
  await tap('[role=tab]', 0)
  expect(texts('p')).toEqual(['figures'])
  expect(titles()).toEqual([])
  // The statistics appeared at 1000, so 2200 milliseconds have passed; rounded up to whole seconds
  // that is 3. The report goes out on the tap that brings the markets back.
  now.mockReturnValue(3200)
  await tap('[role=tab]', 1)
  expect(push.mock.calls).toEqual([['zStatisticsButton', { statisticsButtonZazoze24: { timeOnStatisticsSection: 3 } }]])
})

it('keeps groups beyond the limit behind a button', async () => {
  // Three groups against a limit of 2 leave one hidden. The tap lifts the limit altogether, so the
  // button has nothing left to offer and goes.
  const { page, titles, tap } = await showList(named('A', 'B', 'G'), { isListItem: true, defaultMarketsLimit: 2 })
  expect(titles()).toEqual(['A', 'B'])
  await tap('.sport-event-details__show-more-markets')
  expect(titles()).toHaveLength(3)
  expect(page.find('.sport-event-details__show-more-markets').exists()).toBe(false)
})

// The place in the array becomes the column, so passing the runners in another order swaps their
// cells while their ids stay.
it('redraws and marks one button for one changed price, also when the runners swap places', async () => {
  const market = (...runners: [id: number, price: number][]) => [
    marketResponse({
      cols: 2,
      runners: runners.map(([id, price], c) => runnerResponse({ id, name: `${id}`, price, c })),
    }),
  ]
  const { page, redrawn, update } = await showList(market([1, 1.5], [2, 3]))
  const marked = () => page.findAll('[class*=--bet-]').map((button) => button.attributes('aria-label'))
  await update(market([1, 1.6], [2, 3]))
  expect(redrawn.filter((name) => name === 'InGroupRunner')).toHaveLength(1)
  // No price changes in this step. The mark that runner 1 got from the update before must move
  // with it, and runner 2 must not get one for its new place.
  await update(market([2, 3], [1, 1.6]))
  expect(marked()).toEqual(['Winner: 1, 1.60'])
})

it('hands a tap to the slip only while the event is open', async () => {
  const { tap, update } = await showList(named('A'))
  const heard = vi.fn<(click: unknown) => void>()
  useEventsBus().on(AppBusEvent.RUNNER_CLICK, heard)
  await tap('.price-button', 1)
  await update(named('A'), BetlineEventStatus.SUSPENDED)
  await tap('.price-button', 1)
  // The expected list holds one call, so a second one from the tap on the suspended event would
  // fail here.
  expect(heard.mock.calls).toMatchObject([[{ item: { event: 100, market: 1, runner: 2, odds: 3.4, oddsType: 'A' } }]])
})

it('takes no tap for half a second after the prices have opened and moved', async () => {
  const { page, update } = await showList(named('A'), {}, BetlineEventStatus.SUSPENDED)
  const takesTaps = () => !page.find('.sport-event-details__markets-cover').exists()
  // Faked before the update, so that the half second starts on the clock that the test moves.
  vi.useFakeTimers()
  await update(named('A'))
  expect(takesTaps()).toBe(false)
  await vi.advanceTimersByTimeAsync(500)
  expect(takesTaps()).toBe(true)
  vi.useRealTimers()
})

// Each name is also its place, row before column. Row 1 has no runner and is left out rather than
// drawn empty; the rows are sorted although row 2 comes first.
it.each([
  { grid: 'a gap and a skipped row', cols: 2, places: ['2:1', '0:0'], rows: ['0:0 -', '- 2:1'] },
  { grid: 'a runner beyond the columns', cols: 1, places: ['0:2'], rows: ['- - 0:2'] },
  { grid: 'no column count', cols: 0, places: ['0:3', '0:1'], rows: ['0:1 0:3'] },
])('lays out a market with $grid', ({ cols, places, rows }) => {
  // Reads single characters, so rows and columns in these names must stay below 10.
  const runners = places.map((name, id) => runnerResponse({ id, name, r: Number(name[0]), c: Number(name[2]) }))
  const laidOut = eventWith([marketResponse({ cols, runners })]).markets.flatMap(getMarketRows)
  expect(laidOut.map((row) => row.runners.map((runner) => runner?.name ?? '-').join(' '))).toEqual(rows)
})

// Each case spoils one condition of a tablet that fits. The holder of 799 comes with columns of
// 700, so that the least width of 800 refuses it and not the columns; columns of 901 exceed the
// holder of 900.
it.each([
  { own: {}, fits: true },
  { own: { documentWidth: 1250 }, fits: false },
  { own: { isPortrait: true }, fits: false },
  { own: { holderWidth: 799, columnsWidth: 700 }, fits: false },
  { own: { columnsWidth: 901 }, fits: false },
])('has room for two columns on a tablet with $own: $fits', ({ own, fits }) => {
  const tablet = { documentWidth: 1280, isPortrait: false, holderWidth: 900, columnsWidth: 880 }
  expect(hasRoomForTwoColumns({ ...tablet, ...own })).toBe(fits)
})
