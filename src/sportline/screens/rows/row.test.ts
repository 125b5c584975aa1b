/*
 * Mounts a list row on a test page and checks what it shows and what its taps send out. The
 * response sits in a shallow ref and reaches the row as a sport event, so a test can send a new
 * answer to the same row. Taps are watched in two places: on the bus, which carries the slip item,
 * and in the click callback, which hears of an opened event. Later cases add provided functions
 * and the router's current path.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useSlipSelectedEntriesStore } from '@/slip'
import { sharedComputed, type RunnerResponse, type SportEventResponse } from '@/sportline/data'
import { sportElementOf, sportEventOf } from '@/sportline/data/testing/records'
import {
  eventResponse,
  liveEventResponse,
  marketResponse,
  outrightEventResponse,
} from '@/sportline/data/testing/responses'
import { flushPromises } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import { h, nextTick, provide, shallowRef } from 'vue'
import { mountOnPage } from '../testing/mountOnPage'
import SportEventsOutrightListItem from './blocks/SportEventsOutrightListItem.vue'
import SportEventsListItem from './SportEventsListItem.vue'
import type { SportEventsListItemProps } from './SportEventsListItemProps'

const button = '.sport-event-list-item-market__runner'

/** The usual market, whose home runner is otherwise. */
function withHome(own: Partial<RunnerResponse>): Partial<SportEventResponse> {
  // `own` is spread last, so its fields win over the usual ones; the other runners keep their
  // places and prices.
  const runners = marketResponse().runners.map((runner) => (runner.c === 0 ? { ...runner, ...own } : runner))
  return { markets: [marketResponse({ runners })] }
}

/**
 * `setUp` goes to the page as a callback because `provide` works only while a component is being
 * set up. `props` are spread last and can replace the defaults.
 */
function drawRow(first = eventResponse(), props: Partial<SportEventsListItemProps> = {}, setUp = () => {}) {
  const response = shallowRef(first)
  const element = sharedComputed(() => ({ sportEvent: sportEventOf(response.value) }))
  const { sport } = sportElementOf()
  const onClick = vi.fn()
  const taps = vi.fn()
  useEventsBus().on(AppBusEvent.RUNNER_CLICK, ({ item }) => taps(item))

  const drawn = mountOnPage(
    () => h(SportEventsListItem, { sport, sportEventElement: element.value, onClick, ...props }),
    {
      setUp,
    },
  )
  const home = () => drawn.page.get(button)
  // Turns class modifiers into states: a class ending in `__runner--locked` gives `locked`, one
  // without `--` gives nothing. The tests compare the order of the classes as well.
  const homeStates = () =>
    home()
      .classes()
      .flatMap((name) => name.split('--').slice(1))
  async function receive(own: Partial<SportEventResponse>) {
    // Spread over `first`, not over the latest response, so a second call drops what the one
    // before has changed.
    response.value = { ...first, ...own }
    await nextTick()
  }
  return { ...drawn, home, homeStates, receive, taps, onClick }
}

async function select(): Promise<void> {
  // Event 100, market 10, runner 1. The text must equal what `getSlipEntryId` makes of the home
  // runner's key, or the button would not count as selected.
  useSlipSelectedEntriesStore().addToSelectedEntriesIds('100**10**1')
  await nextTick()
}

describe('a price button', () => {
  it('hands the slip the price that it shows at the tap, and opens no page', async () => {
    const { home, receive, taps, onClick } = drawRow(liveEventResponse())
    await home().trigger('click')
    // The button rounds 2.057 to 2.06, and `odds` must be that 2.06, not the exact price.
    await receive(withHome({ price: 2.057 }))
    await home().trigger('click')

    expect(home().text()).toBe('2.06')
    expect(taps).toHaveBeenCalledTimes(2)
    expect(taps).toHaveBeenLastCalledWith({
      competitors: ['North', 'South'],
      oddsType: 'Winner',
      betChoice: '1',
      event: 100,
      market: 10,
      runner: 1,
      odds: 2.06,
      betline: 'LIVE',
      zeroMargin: false,
      ts: expect.any(Number),
    })
    expect(onClick).not.toHaveBeenCalled()
  })

  it('names an outright by its name, and takes the exact price when the text is no number', async () => {
    // `Number('3/2')` is NaN, so `buildSlipListItem` falls back to the price 2.5.
    const { home, taps } = drawRow(outrightEventResponse(withHome({ price: 2.5, priceStr: '3/2' })))
    await home().trigger('click')
    const [item] = taps.mock.lastCall!
    expect(item).toMatchObject({ eventName: 'First League - Winner', betline: 'OUTRIGHT', odds: 2.5 })
    expect(item).not.toHaveProperty('competitors')
  })

  // A closed runner, market or event must each lock the button. While it is not selected,
  // `addToSlip` drops the tap; once selected, the same locked button sends its item.
  it.each([
    { closed: 'runner', own: withHome({ open: false }) },
    { closed: 'market', own: { markets: [marketResponse({ open: false })] } },
    { closed: 'event', own: { open: false } },
  ])('of a suspended $closed takes a tap only to leave the slip', async ({ own }) => {
    const { home, homeStates, receive, taps } = drawRow()
    await receive(own)
    await home().trigger('click')
    expect(homeStates()).toEqual(['locked'])
    expect(taps).not.toHaveBeenCalled()

    await select()
    await home().trigger('click')
    expect(homeStates()).toEqual(['locked', 'selected'])
    expect(taps).toHaveBeenCalledOnce()
  })

  it('without a runner keeps its place and takes no tap', async () => {
    const runners = marketResponse().runners.slice(1)
    const { home, homeStates, texts, taps } = drawRow(eventResponse({ markets: [marketResponse({ runners })] }))
    await home().trigger('click')
    expect(texts(button)).toEqual(['--', '3.40', '4.20'])
    expect(homeStates()).toEqual(['locked', 'empty'])
    expect(taps).not.toHaveBeenCalled()
  })

  // The rise alone would be shown until 3000 ms, but the fall at 2000 starts the time anew for
  // both marks: they still stand at 4999 and go at 5000. The step from 9.5 to 10 also needs a
  // comparison of numbers, as the text "10" sorts before "9.5".
  it('keeps its marks, also when selected, until three seconds after the last move', async () => {
    vi.useFakeTimers()
    const { homeStates, receive } = drawRow(eventResponse(withHome({ price: 9.5 })))
    await receive(withHome({ price: 10 }))
    await select()
    expect(homeStates()).toEqual(['selected', 'bet-up'])

    await vi.advanceTimersByTimeAsync(2000)
    await receive(withHome({ price: 9.5 }))
    await vi.advanceTimersByTimeAsync(2999)
    expect(homeStates()).toEqual(['selected', 'bet-up', 'bet-down'])
    await vi.advanceTimersByTimeAsync(1)
    expect(homeStates()).toEqual(['selected'])
  })

  it('is not marked when another runner takes its place', async () => {
    const { homeStates, receive } = drawRow()
    // `usePriceMove` compares texts and knows no runner, so the price of a new id must not reach
    // it as a move of the old one.
    await receive(withHome({ id: 9, price: 5 }))
    expect(homeStates()).toEqual([])
  })
})

describe('the place of the prices', () => {
  const more = '.sport-event-list-item-market__more-indicator'

  // The shown market is taken off the count: 25 - 1 = 24. Counted by runners, its three go
  // instead: 30 - 3 = 27. With no market to show, nothing is taken off and 25 stays 25.
  it.each([
    { event: 'with a market', own: { marketsCount: 25 }, caption: '+24' },
    { event: 'counted by runners', own: { runnersCount: 30 }, byRunners: true, caption: '+27' },
    { event: 'with its only market', own: { marketsCount: 1 }, caption: '' },
    { event: 'with other markets', own: { marketsCount: 25, markets: [] }, caption: 'JS_SPORTS_QUICKFILTERS_ALL +25' },
    { event: 'without any', own: { markets: [] }, caption: '', isLocked: true },
  ])('of an event $event', ({ own, byRunners = false, caption, isLocked = false }) => {
    const { page, texts } = drawRow(eventResponse(own), {}, () =>
      provide('getSportEventsSettings', () => ({ isUsedMoreRunnersCount: byRunners })),
    )
    expect(texts(more)).toEqual([caption])
    expect(page.find('.sport-event-list-item-market__lock-icon').exists()).toBe(isLocked)
  })
})

describe('taps on a row', () => {
  const address = '/bets/soccer/england/first-league/100-north-south'
  const link = '.sport-event-list-item__competitors'

  function provideFavorites(change: unknown) {
    // The event counts as a favourite already, so a tap on the star asks for `state: false`.
    provide('isFavoriteEvent', () => true)
    provide('canFavoriteEvent', () => true)
    provide('changeFavoriteState', change)
  }

  // With Ctrl, a tap on the scoreboard changes no route and calls no callback; the indicator opens
  // the event all the same.
  it.each([
    { target: '.sport-event-list-item-scoreboard', ctrlKey: false, opens: true },
    { target: '.sport-event-list-item-scoreboard', ctrlKey: true, opens: false },
    { target: '.market__more-indicator__full', ctrlKey: true, opens: true },
  ])('$target, Ctrl $ctrlKey: opens the event $opens', async ({ target, ctrlKey, opens }) => {
    const { page, router, onClick } = drawRow(eventResponse({ markets: [], marketsCount: 3 }))
    // Or the test's browser would follow the link.
    page.element.addEventListener('click', (event: Event) => event.preventDefault())
    await page.get(target).trigger('click', { ctrlKey })
    await flushPromises()
    expect(router.currentRoute.value.path).toBe(opens ? address : '/')
    expect(onClick).toHaveBeenCalledTimes(opens ? 1 : 0)
  })

  it('reach an event that has no URL name', () => {
    const { page } = drawRow(eventResponse({ url: '' }))
    expect(page.get(link).attributes('href')).toBe('/bets/soccer/england/first-league/100--')
  })

  it('lead nowhere on the event that is open', async () => {
    // The id equals the active one, so `useEventLink` gives no `href` and pushes no route, yet
    // `onOpen` still runs and the callback hears the tap.
    const { page, router, onClick } = drawRow(eventResponse(), { activeEventId: '100' })
    await page.get(link).trigger('click')
    await flushPromises()
    expect(page.get(link).attributes('href')).toBeUndefined()
    expect(router.currentRoute.value.path).toBe('/')
    expect(onClick).toHaveBeenCalledOnce()
  })

  it('change the favourite on the star, also inside the link of an outright', async () => {
    const change = vi.fn()
    const sportEventElement = { sportEvent: sportEventOf(outrightEventResponse()) }
    const { page, router } = mountOnPage(
      () => [
        h(SportEventsListItem, { sportEventElement, canAddToFavorite: true }),
        h(SportEventsOutrightListItem, { sportEventElement, canAddOutrightsToFavorite: true }),
      ],
      { setUp: () => provideFavorites(change) },
    )
    // One star in each component, hence two calls. The route must stay as it is; the later tap on
    // the outright's text shows that its link does work.
    for (const star of page.findAll('.favorite-toggle')) await star.trigger('click')
    await flushPromises()
    expect(change.mock.calls).toEqual([[{ id: '100', state: false }], [{ id: '100', state: false }]])
    expect(router.currentRoute.value.path).toBe('/')

    await page.get('.sport-events-outright-item__info').trigger('click')
    await flushPromises()
    expect(router.currentRoute.value.path).toBe(address)
  })
})

it('says what its page has not provided', () => {
  // Vue warns on the console about missing injections; the mock keeps that out of the test output.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const draw = () => h(SportEventsListItem, { sportEventElement: { sportEvent: sportEventOf() } })
  expect(() => mountOnPage(draw, { isBare: true })).toThrow(
    '"GetSelectMarketTypeSettingsMethod" action is not provided',
  )
})
