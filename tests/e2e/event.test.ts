/*
 * Follows the page of a single sport event through its life: prices, bets, suspension, scores,
 * statistics, related events, streams, widgets and subscriptions. The tests pick a fitting event
 * from the backend's line, change it there directly, and then make the page synchronise instead of
 * waiting for its periodic refresh. Prices with striking values serve as marks that show which
 * event and which answer is on the screen. Requests are delayed, failed or held back to check that
 * a late or missing answer neither blocks the page nor mixes two events.
 */
import type { Page, Request } from 'playwright-core'
import { expect, it } from 'vitest'
import type { LineEvent } from '../../backend/line/event'
import { Deferred } from '../../src/core/async/Deferred'
import { useApp, type OpenOptions } from './app'
import { findBarriers, loadAxe } from './barriers'

const app = useApp({ line: { frozen: true } })

/**
 * Reads again until the matcher passes, for up to 20 seconds, where the default of expect.poll is
 * one second. It suits changes that need a round trip to the backend.
 */
const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 })
const pathOf = ({ id, league }: LineEvent) =>
  `/bets/${league.sport.family.toLowerCase()}/${league.region.url}/${league.url}/${id}-event`
/** A selection stays tappable while locked, to be taken out of the slip. */
const openPrices = (page: Page) =>
  page.locator('.sport-event-details-item .price-button[aria-disabled=false][aria-pressed=false]')
/**
 * This reads whatever is in the page at that moment and gives an empty list when nothing is.
 * Callers must wait for the page first, or poll it.
 */
const names = (page: Page) => page.locator('.sport-event-details-info__competitors-name').allInnerTexts()
const namesOf = ({ competitors }: LineEvent) => competitors.map(({ name }) => name.ru)
const slide = (page: Page, id: string) => page.locator(`[data-test-el=switcher-option][data-test-attr-id=${id}]`)
/** As the phone does on a return to the foreground; the periodic refresh would take ten seconds. */
const refresh = (page: Page) => app.dispatch(page, 'SYNC_STORE_STATE', { silent: true })

function findEvent(test: (event: LineEvent) => unknown): LineEvent {
  // The first match wins, so two calls with the same test give the same event as long as the line
  // has not changed in between. Once a test has begun or ended its event, a new call may pick
  // another one, so the tests keep the event in a variable.
  const event = app.backend.line.events.find((one) => one.status === 'open' && one.markets.length > 0 && test(one))
  // Failing here names the cause. An undefined event would only surface later as a timeout on some
  // page.
  if (!event) throw new Error('The line has no such event')
  return event
}

const comingFootball = () =>
  findEvent(({ state, isOutright, league }) => state === 'coming' && !isOutright && league.sport.family === 'Soccer')

async function openEvent(event: LineEvent, options: OpenOptions = {}): Promise<Page> {
  // The options are spread last, so a path among them would replace the one of the event.
  const page = await app.open({ path: pathOf(event), ...options })
  // Waiting for a price that can be tapped means that the markets have arrived, not only the
  // headline. An event without such a price makes this time out.
  await openPrices(page).first().waitFor()
  return page
}

async function swipeHeadline(page: Page, distance: number): Promise<void> {
  await page.locator('#eventHeaderChangeBlock').evaluate((target, way) => {
    // A swipe is reduced to its two ends, with no movement between them. A distance of -31 starts
    // at 200 and ends at 169, which is a swipe to the left; a positive distance goes to the right.
    const at = (pageX: number) => [new Touch({ identifier: 1, target, pageX })]
    target.dispatchEvent(new TouchEvent('touchstart', { touches: at(200) }))
    target.dispatchEvent(new TouchEvent('touchend', { changedTouches: at(200 + way) }))
  }, distance)
}

it('follows an event from before kick-off to its post-match statistics, with a bet placed from its page', async () => {
  const { line, bets, world } = app.backend
  const event = comingFootball()
  // findEvent promises a market but not a runner in it, hence the fallback, which also satisfies
  // the type checker.
  const runner = event.markets[0]?.runners[0]?.id ?? 0
  const customer = world.customers.find('1000001')
  // Set before the page opens, so that the first answer already carries it and the button can be
  // found by its text.
  line.setPrice(runner, 2.34)
  const page = await openEvent(event, { customer: '1000001' })
  expect(await names(page)).toEqual(namesOf(event))
  expect(await page.locator('.sport-events-status-panel').innerText()).toMatch(/\d\d:\d\d/)

  await openPrices(page).filter({ hasText: '2.34' }).first().tap()
  await page.locator('[data-test-el=bet-slip-button_summary][data-test-attr-mode=READY_TO_PLACE_BET]').tap()
  await page.getByText('Ставка принята').waitFor()
  const legs = customer && bets.of(customer).flatMap((bet) => bet.legs)
  // Bets of this customer on other runners are filtered out. If the customer were not found, legs
  // would be undefined and the comparison would fail rather than pass by accident.
  expect(legs?.filter((leg) => leg.runner.id === runner).map(({ odds }) => odds)).toEqual([2.34])

  line.begin(event.id)
  await refresh(page)
  const score = () => page.locator('.sport-event-details-info__competitors-score--final').allInnerTexts()
  await soon(score).toEqual(['0', '0'])

  line.suspend(event.id)
  await refresh(page)
  await page.getByText('Приём ставок ненадолго приостановлен').first().waitFor()
  // The count does not wait, so it is read only after the notice of the suspension is visible.
  expect(await openPrices(page).count()).toBe(0)

  line.end(event.id, [2, 1])
  await refresh(page)
  await page.getByText('Ставки на это событие больше не принимаются').waitFor()
  // In the list and below it.
  await soon(() => page.locator('.post-match-statistic .sport-event-statistic').count()).toBe(2)
  expect(await score()).toEqual(['2', '1'])
  expect(await openPrices(page).count()).toBe(0)

  // With the event gone from the line, the reload has only the address to go by, and the
  // statistics must still come up. The complaint about status 400 is announced before the reload,
  // because the reload causes it.
  line.remove(event.id)
  app.expectComplaint(/status of 400/)
  await page.reload()
  await page
    .locator('.post-match-statistic__headline')
    .getByText(namesOf(event)[0] ?? '')
    .first()
    .waitFor()
  expect(page.url()).toContain(String(event.id))
})

it('shows new prices although one answer never comes', async () => {
  const event = comingFootball()
  const page = await openEvent(event)
  // Ten minutes is longer than the test can wait, so this answer counts as lost. It hits one
  // request only, and the next refresh is answered normally.
  app.backend.mishaps.add({ kind: 'slow', ms: 600_000, operation: '/api-2/betline/event/all', times: 1 })
  // The wait is set up before the refresh that sends the request. Set up afterwards, it could miss
  // a request that has already left.
  const lost = page.waitForRequest(/betline\/event\/all/)
  await refresh(page)
  await lost
  // The price changes only after the stuck request has left, so the page has to send another one
  // to learn of it.
  app.backend.line.setPrice(event.markets[0]?.runners[0]?.id ?? 0, 3.45)
  await refresh(page)
  await expect.poll(() => openPrices(page).filter({ hasText: '3.45' }).count(), { timeout: 8_000 }).toBeGreaterThan(0)
})

it('keeps a place of the right height for markets far below the screen', async () => {
  const page = await openEvent(comingFootball())
  await page.locator('.markets-tabs').getByText('Все', { exact: true }).tap()
  const group = page.locator('.sport-event-details-market-group').last()
  const height = () => group.evaluate((box) => box.getBoundingClientRect().height)
  // The last group is far below the screen and still empty, yet its box already has a height. That
  // height is compared after the scroll, when the price buttons are really drawn. A difference
  // would make the page jump under the finger.
  expect(await group.innerText()).toBe('')
  const before = await height()
  await group.scrollIntoViewIfNeeded()
  await group.locator('.price-button').first().waitFor()
  expect(await height()).toBe(before)
})

it('lists a live event among its related ones, readable in both themes', async () => {
  const page = await openEvent(findEvent(({ state, league }) => state === 'live' && league.sport.family === 'Soccer'))
  await page.getByRole('button', { name: 'Похожие события' }).tap()
  await page.locator('.related-event-list [aria-current=page]').waitFor()
  await loadAxe(page)
  expect(await findBarriers(page)).toEqual([])
})

it('never mixes two events on the way to a related one and back', async () => {
  const first = comingFootball()
  // The league is compared by identity. Both events must share it, or the second would not be
  // offered among the related events of the first.
  const second = findEvent((one) => one !== first && one.league === first.league && !one.isOutright)
  const mark = (event: LineEvent, price: number) =>
    app.backend.line.setPrice(event.markets[0]?.runners[0]?.id ?? 0, price)
  mark(first, 11.11)
  mark(second, 22.22)
  const page = await openEvent(first)
  // The price is polled, but the names are read once, right after it. Prices of one event under
  // the names of the other therefore fail instead of being waited out.
  const expectOnly = async (event: LineEvent, price: string) => {
    await soon(() => openPrices(page).first().innerText()).toContain(price)
    expect(await names(page)).toEqual(namesOf(event))
  }
  async function goToSecond() {
    await page.getByRole('button', { name: 'Похожие события' }).tap()
    await page.locator(`.related-event-list a[href*="/${second.id}-"]`).tap()
  }

  await goToSecond()
  await expectOnly(second, '22.22')
  await page.goBack()
  await expectOnly(first, '11.11')
  expect(page.url()).toContain(`/${first.id}-`)

  // Now the second event's answer comes when the customer is back at the first.
  const late = new Deferred()
  // The event is recognised by the query, not by the path, so requests for the first event pass
  // untouched while those for the second are held.
  const isOfSecond = ({ pathname, searchParams }: URL) =>
    pathname.includes('/betline/event/') && searchParams.get('eventId') === String(second.id)
  // The request is held, not faked. Once the promise resolves it goes on to the backend, and the
  // page gets a genuine answer, only too late.
  await page.route(isOfSecond, (route) => late.promise.then(() => route.continue()))
  // The names show before the request leaves; going back sooner would leave no answer to come late.
  await Promise.all([page.waitForRequest((request) => isOfSecond(new URL(request.url()))), goToSecond()])
  await soon(() => names(page)).toEqual(namesOf(second))
  // The headline may already show the second event, but its markets are still held back. Prices at
  // this point could only be those of the first event.
  expect(await openPrices(page).count()).toBe(0)
  await page.goBack()
  await expectOnly(first, '11.11')
  // An answer that the page reads piece by piece may be reported as failed although all of it came.
  const isLate = (request: Request) => isOfSecond(new URL(request.url()))
  // These listeners and the one for the response are in place before the request is released.
  // Otherwise a quick answer could end before anybody listens, and the test would wait in vain.
  const end = Promise.race([page.waitForEvent('requestfinished', isLate), page.waitForEvent('requestfailed', isLate)])
  const answer = page.waitForResponse((response) => isLate(response.request()))
  late.resolve()
  expect((await answer).status()).toBe(200)
  await end
  // One animation frame gives the page the chance to draw what the late answer may have changed.
  // Without it the last check could pass simply by being too early.
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await expectOnly(first, '11.11')
})

it.each([
  { kind: 'http502', from: 'a link' },
  { kind: 'http503', from: 'a list' },
] as const)('offers to try again when its match answers $kind, opened from $from', async ({ kind, from }) => {
  app.expectComplaint(/50[23]/)
  app.backend.mishaps.add({ kind, operation: '/api-2/betline/event/all' })
  const page = await app.open({ path: from === 'a list' ? '/live' : pathOf(comingFootball()) })
  // Coming from a list, the application is already running and knows the event from there; from a
  // link it starts on the event's page. The list itself has to load in spite of the mishap for
  // this tap to work.
  if (from === 'a list') await page.locator('.sport-event-list-item__title').first().tap()
  const retry = page.locator('.load-failure button')
  await retry.waitFor()
  await page.locator('.tab-bar').waitFor()
  app.backend.mishaps.clear()
  // The next load may be quicker than the tap, and take the button away.
  await retry.evaluateAll((buttons: HTMLElement[]) => buttons[0]?.click())
  await openPrices(page).first().waitFor()
  expect(await retry.count()).toBe(0)
})

it('leads away from an event that nobody knows, and to the not-found page for a malformed id', async () => {
  const event = comingFootball()
  app.expectComplaint(/status of 400/)
  // The path holds the league's url but not its id. The id in the address further down therefore
  // shows that the application has led on to the league's page.
  const page = await app.open({ path: pathOf(event).replace(String(event.id), '1') })
  await page.locator('.content-wrap--sport-league').waitFor({ state: 'attached' })
  expect(page.url()).toContain(`/${event.league.id}-`)
  // Here the id is not a number at all, and the outcome differs: an unknown number leads to the
  // league, while '1a' ends at the not-found page.
  await page.goto(`${app.address}/#${pathOf(event).replace(String(event.id), '1a')}`)
  await page.locator('.content-wrap--not-found').waitFor({ state: 'attached' })
})

it('swipes through stream and tracker, loads the tracker once, and pins the stream while scrolling', async () => {
  // The event needs both a stream and this widget type. Without either of them the headline would
  // lack a slide that the swipes below count on.
  const event = findEvent(({ state, league }) => state === 'live' && league.stream && league.widgetType === 'BETRADAR')
  const page = await openEvent(event)
  const loads: string[] = []
  // The captured name is recorded, so a request for iframe-widgets/liveStream adds 'liveStream',
  // and other requests add nothing. The listener starts after the page has opened and sees only
  // what the swipes cause.
  page.on('request', (request) => loads.push(...(/iframe-widgets\/(\w+)/.exec(request.url())?.slice(1) ?? [])))
  const shows = (name: string) => page.frameLocator(`[name=${name}]`).getByText(event.name.ru).waitFor()
  await slide(page, 'live-stream').waitFor()

  await swipeHeadline(page, -30)
  // A swipe of 30 pixels is still too short and leaves the first slide chosen, while 31 is enough
  // to move on. The pair pins the threshold between the two values.
  expect(await slide(page, 'info').getAttribute('aria-pressed')).toBe('true')
  await swipeHeadline(page, -31)
  await shows('liveStream')
  await swipeHeadline(page, -31)
  await page.locator('[name=sportradarLiveMatchTracker]').waitFor()
  expect(await page.locator('[name=liveStream]').count()).toBe(0)

  // Only the tracker's own frame can say that it has failed.
  await page.evaluate(() => {
    const message = { isSendWithPostMessageBus: true, eventName: 'sir-widget-load-error', initiator: '', clientId: '' }
    window.postMessage(message, '*')
  })
  // One swipe away from the tracker and one back: its frame must still be there, and must not be
  // requested again.
  await swipeHeadline(page, -31)
  await swipeHeadline(page, 31)
  await page.locator('[name=sportradarLiveMatchTracker]').waitFor()
  await slide(page, 'live-stream').tap()
  await shows('liveStream')
  // The stream is listed twice because leaving its slide removes its frame, so the return loads it
  // anew. The tracker is listed once although it was shown twice.
  expect(loads).toEqual(['liveStream', 'sportradarLiveMatchTracker', 'liveStream'])

  await page.evaluate(() => window.scrollTo(0, 400))
  const pinned = page.locator('.stream__fixed')
  // The left edge is 412 - 179 = 233, which puts the right edge of the small stream at 412. The
  // box is polled because it gets there only after the scroll.
  await soon(() => pinned.boundingBox()).toEqual({ x: 412 - 179, y: 96, width: 179, height: 110 })
  await soon(() => page.locator('.sport-event-details-top-bar__name').innerText()).toBe(namesOf(event).join(' • '))
  await pinned.getByRole('button').tap()
  await pinned.waitFor({ state: 'detached' })
})

it.each([
  { widgetType: 'LSPORTS', frame: 'lsports' },
  { widgetType: 'BETGENIUS', frame: 'betgenius' },
])('shows the $widgetType widget of its event', async ({ widgetType, frame }) => {
  const event = findEvent(({ league, isOutright }) => league.widgetType === widgetType && !isOutright)
  app.backend.line.begin(event.id)
  const page = await openEvent(event)
  await slide(page, 'live-widget').tap()
  await page.frameLocator(`[name=${frame}]`).getByText(event.name.ru).waitFor()
  // A frame that is not laid out has no box, and its height is undefined. The comparison then
  // fails and is tried again.
  const height = async () => (await page.locator(`[name=${frame}]`).boundingBox())?.height
  await expect.poll(height, { timeout: 20_000 }).toBeGreaterThan(200)
})

it('subscribes to an event by the bell, which still knows it after a restart', async () => {
  const page = await openEvent(comingFootball(), { customer: '1000001' })
  // Such a script runs before the page's own code at later loads, not in the page that is already
  // open, hence the reload after it. It runs at the second reload as well, so the plugin is there
  // after the restart too.
  await page.addInitScript(() => {
    const messaging = {
      isSupported: async () => true,
      getPermission: async () => 'granted',
      getToken: async () => 'token',
      on() {},
    }
    // The plugin is added to the phone's existing plugins. If there were none at that moment, it
    // would land in a throwaway object and the page would not see it.
    Object.assign(window.phonePlugins ?? {}, { messaging })
  })
  await page.reload()
  const bell = page.locator('.sport-subscription button')
  expect(await bell.getAttribute('aria-pressed')).toBe('false')
  await bell.tap()
  await soon(() => bell.getAttribute('aria-pressed')).toBe('true')

  await page.reload()
  await soon(() => bell.getAttribute('aria-pressed')).toBe('true')
  await bell.tap()
  await soon(() => bell.getAttribute('aria-pressed')).toBe('false')
})
