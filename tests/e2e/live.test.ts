/*
 * Drives the live events page in a browser and holds what it draws against the line that the back
 * end keeps. The tests open the page, change the line or add a mishap to the back end, and then
 * poll until the screen agrees. Those that change the line open the page through openQuick, since
 * its short refresh interval lets the change show soon. Each describe block has its own app and
 * back end, and a mishap that should end within a test is cleared there before the page can
 * recover.
 */
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { contentOf, useApp, type OpenOptions } from './app'

const activeFilter = (page: Page) => page.locator('.sport-event-list-filter__item--active')
const filter = (page: Page, name: string) => page.locator('.sport-event-list-filter__item', { hasText: name }).first()
/**
 * Locked prices count here too, and just the cells marked as empty are left out. So this locator
 * can be waited for while nothing can be tapped yet.
 */
const prices = (page: Page) => page.locator('.price-button:not(.sport-event-list-item-market__runner--empty)')
const openPrices = (page: Page) => page.locator('.price-button[aria-disabled=false]')
const hashOf = (page: Page) => new URL(page.url()).hash

/** The page, with the lists refreshed every second. */
async function openQuick(app: ReturnType<typeof useApp>, { path = '/live', ...options }: OpenOptions = {}) {
  // The first stop is an address without prices. The options take effect there, and the route
  // below is in place before the live page starts.
  const page = await app.open({ ...options, path: '/404' })
  await page.waitForLoadState('networkidle')
  await page.route('**/api-1*', async (route) => {
    const response = await route.fetch()
    // The pattern has one group, so $11000 means group 1 followed by 1000, not group 11. For
    // example, "sportLineLiveUpdateInterval":5000 keeps its key and gets the value 1000.
    const body = (await response.text()).replace(/("(?:sportLineLive|activatedSport)UpdateInterval":)\d+/g, '$11000')
    await route.fulfill({ response, body })
  })
  // Going from one hash to another keeps the document, and the application would go on with the
  // intervals it has already read. The blank page forces a full load.
  await page.goto('about:blank')
  await page.goto(`${app.address}/#${path}`)
  await prices(page).first().waitFor()
  // The intervals have been read by now, so later requests can go straight to the back end.
  // Waiting lets handlers that are still running finish first.
  await page.unrouteAll({ behavior: 'wait' })
  return page
}

describe('the live page', () => {
  const app = useApp({ line: { frozen: true, live: 40 } })

  /** Each drawn price of a live event, as the screen has it and as the back end has it. */
  async function readPrices(page: Page) {
    const shown = await page.locator('.sport-event-list-item--live').evaluateAll((rows) =>
      rows.flatMap((row) => {
        // Takes the number at the start of the last part of the link: an address ending in
        // /123-team-a gives 123. A row without such a link gives NaN.
        const eventId = Number(/\/(\d+)-[^/]*$/.exec(row.querySelector('a')?.href ?? '')?.[1])
        return [...row.querySelectorAll('.price-button[aria-label]')].map((button) => ({
          eventId,
          label: button.getAttribute('aria-label') ?? '',
          price: Number(button.querySelector('.sport-event-list-item-market__coefficient')?.textContent),
          isOpen: !button.matches('.sport-event-list-item-market__runner--locked'),
        }))
      }),
    )
    const { line } = app.backend
    return shown.map((button) => {
      // The label starts with the market and the runner, and the comma after them matters: without
      // it a runner whose name begins another's name would match both.
      const runner = line
        .find(button.eventId)
        ?.markets.flatMap(({ name, runners }) =>
          runners.filter((one) => button.label.startsWith(`${name.ru}: ${one.name.ru},`)),
        )[0]
      // The offer stays undefined when no runner fits the label, and expectTruePrices then reports
      // that button as wrong.
      return { ...button, offer: runner && line.offer(runner.id) }
    })
  }

  async function expectTruePrices(page: Page) {
    // Returns a readable line for each button that disagrees, so a failed poll shows which prices
    // were wrong. The price is compared first: a missing offer already differs there, and its
    // status is not read.
    const findWrong = async () =>
      (await readPrices(page))
        .filter(({ price, isOpen, offer }) => price !== offer?.price || isOpen !== (offer.status === 'open'))
        .map(({ label, isOpen, offer }) => `${label}, open: ${isOpen}; offered: ${offer?.price} ${offer?.status}`)
    await expect.poll(findWrong, { timeout: 30_000 }).toEqual([])
    // An empty page would have no wrong prices either. At least 11 open ones are required, so that
    // the comparison above means something.
    expect(await openPrices(page).count()).toBeGreaterThan(10)
  }

  it("shows the back end's prices after moves, a suspension and a lost connection", async () => {
    app.expectComplaint(/Failed to load resource|WebSocket/)
    const { line, mishaps } = app.backend
    const page = await openQuick(app)
    await expectTruePrices(page)

    // Kept to prove that the 30 steps really changed something on the screen. Otherwise prices
    // that stood still on both sides would pass.
    const before = await prices(page).allInnerTexts()
    line.step(30)
    await expectTruePrices(page)
    expect(await prices(page).allInnerTexts()).not.toEqual(before)

    // The event must have an open price now, or its suspension would change nothing that can be
    // seen.
    const eventId = (await readPrices(page)).find(({ isOpen }) => isOpen)?.eventId ?? 0
    line.suspend(eventId)
    await expectTruePrices(page)
    line.reopen(eventId)

    mishaps.add({ kind: 'offline' })
    // The line moves on while the page is cut off, so the prices on the screen are out of date and
    // all of them have to be locked.
    line.step(30)
    await expect.poll(() => openPrices(page).count(), { timeout: 20_000 }).toBe(0)
    // A dispatched event skips Playwright's wait for an enabled button, so the click reaches a
    // locked price. The last check of this test shows that it selected nothing.
    await prices(page).first().dispatchEvent('click')
    mishaps.clear()
    await expectTruePrices(page)
    expect(await page.locator('.price-button[aria-pressed=true], .load-failure').count()).toBe(0)
  }, 90_000)

  it('puts a tapped price into the slip, which then follows the line', async () => {
    const page = await openQuick(app, { customer: '1000001' })
    const { label = '', price, offer } = (await readPrices(page)).find(({ isOpen }) => isOpen) ?? {}
    await page.getByRole('button', { name: label }).first().tap()
    await page.locator('.price-button[aria-pressed=true]').waitFor()
    const slip = page.getByRole('dialog', { name: 'Купон' })
    // The slip is compared with two decimals, so a price of 1.5 is looked for as 1.50.
    await expect.poll(() => slip.textContent()).toContain(price?.toFixed(2))
    expect(await slip.textContent()).toContain(offer?.event.nameParts[0]?.ru)

    app.backend.line.setPrice(offer?.runner.id ?? 0, 17.77)
    await expect.poll(() => slip.textContent()).toContain('17.77')
  })

  it('locks its prices on the return to the foreground, until fresh ones have come', async () => {
    const page = await app.open({ path: '/live' })
    await openPrices(page).first().waitFor()
    // Everything happens in one evaluate call. The awaited promise lets queued microtasks run,
    // such as a pending redraw, but no network answer can get in before the buttons are counted.
    const openOnReturn = await page.evaluate(async () => {
      document.dispatchEvent(new Event('resume'))
      await Promise.resolve()
      return document.querySelectorAll('.price-button[aria-disabled=false]').length
    })
    expect(openOnReturn).toBe(0)
    await expectTruePrices(page)
  })

  it('says that the first load has failed, and loads at a tap', async () => {
    app.expectComplaint(/Failed to load resource/)
    app.backend.mishaps.add({ kind: 'offline', operation: '/api-2/betline/events/inplay' })
    const page = await app.open({ path: '/live/tennis' })
    const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' })
    // A trial tap waits until the button could be tapped, without tapping it. The connection is
    // therefore restored after the failure is on the screen, and not before.
    await retry.tap({ trial: true })
    app.backend.mishaps.clear()
    await retry.tap()
    await expect.poll(() => activeFilter(page).innerText()).toBe('Теннис')
  })

  it('ends with the marked tab and the list in agreement after a storm of taps, and remembers the tab', async () => {
    const page = await app.open({ path: '/live' })
    await prices(page).first().waitFor()
    const entries = await page.evaluate(() => history.length)
    // Five rounds over three tabs, 100 ms apart, so that a new choice can come while the list of
    // an earlier one is still loading. The last tap, number 14, picks index 2, all matches.
    for (let tap = 0; tap < 15; tap++) {
      await filter(page, ['Футбол', 'Хоккей', 'Все матчи'][tap % 3] ?? '').dispatchEvent('click')
      await page.waitForTimeout(100)
    }
    const headlines = page.locator('.sport-event-list-sport-headline__label:visible')
    await expect
      .poll(async () => {
        // The tap is repeated at each poll until tennis is the one sport left. The headline of the
        // nearest events belongs to no sport and is filtered out.
        await filter(page, 'Теннис').dispatchEvent('click')
        return (await headlines.allInnerTexts()).filter((text) => text !== 'Ближайшие события')
      })
      .toEqual(['Теннис'])
    expect(await activeFilter(page).innerText()).toBe('Теннис')
    // Changing tabs must replace the history entry. Had each tap added one, the customer would
    // have to go back through all of them.
    expect(await page.evaluate(() => history.length)).toBe(entries)

    await page.locator('.tab-top-cybersport').tap()
    await contentOf(page, 'sportline-cybersport').locator('.price-button').first().waitFor()
    await page.locator('.tab-top-live').tap()
    await expect.poll(() => hashOf(page)).toBe('#/live/tennis')
    await expect.poll(() => headlines.first().innerText()).toBe('Теннис')
  })

  it.each([
    { path: '/live/FAVORITE', ends: '#/live' },
    { path: '/cybersport/no-such-game', ends: '#/cybersport' },
  ])('leaves the empty tab $path for all events', async ({ path, ends }) => {
    const page = await app.open({ path })
    await expect.poll(() => hashOf(page)).toBe(ends)
    await prices(page).first().waitFor()
  })

  it('stays on a tab whose coming events could not be loaded, and loads them at a tap', async () => {
    app.expectComplaint(/Failed to load resource/)
    // Just the coming events fail; the live ones still load. An empty answer would send the
    // customer to all events, as in the test above, but a failed one must not.
    app.backend.mishaps.add({ kind: 'offline', operation: '/api-2/betline/events/prematch' })
    const page = await app.open({ path: '/live/boxing' })
    const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' })
    await retry.tap({ trial: true })
    expect(hashOf(page)).toBe('#/live/boxing')
    app.backend.mishaps.clear()
    await retry.tap()
    await openPrices(page).first().waitFor()
    expect(await activeFilter(page).innerText()).toBe('Бокс')
  })

  it("opens a customer's favourites by their address, and leaves them when the last has ended", async () => {
    const { line, world } = app.backend
    const page = await openQuick(app, { path: '/live/favorite', customer: '1000001' })
    expect(await activeFilter(page).innerText()).toBe('Избранное')
    const leagues = world.customers.find('1000001')?.favouriteLeagues ?? []
    // Removes each live event of the customer's favourite leagues. Were one left, the tab would
    // still have something to show and the address would stay.
    for (const { id, league } of line.liveEvents) if (leagues.includes(league.id)) line.remove(id)
    await expect.poll(() => hashOf(page)).toBe('#/live')
  })

  it('opens the streams by their address, also when their list comes after the events', async () => {
    // The delay of two seconds brings the list of streams in after the events. Until then the tab
    // must not be taken for an empty one and left.
    app.backend.mishaps.add({ kind: 'slow', operation: 'getCustomerMatchStreamEvents', ms: 2000 })
    const page = await app.open({ path: '/live/stream' })
    await filter(page, 'Трансляции').waitFor()
    expect(hashOf(page)).toBe('#/live/stream')
    const rows = page.locator('.sport-event-list-item:visible')
    await rows.first().waitFor()
    // Counts rows without the icon. The wait for a first row above keeps this from passing on an
    // empty list.
    expect(await rows.filter({ hasNot: page.locator('.sport-event-list-item-event-meta__icon') }).count()).toBe(0)
  })

  it('knows no page for a sport that does not exist', async () => {
    const page = await app.open({ path: '/live/no-such-sport' })
    await expect.poll(() => contentOf(page, 'not-found').count()).toBe(1)
  })
})

describe('a live page of 1,000 events', () => {
  const app = useApp({ line: { frozen: true, live: 1000 } })

  it('stays under 4,000 elements, and changes one button for one changed price', async () => {
    const { line } = app.backend
    const page = await openQuick(app)
    // The handle points to a set that lives in the page and goes on filling after this call.
    // Observing starts once the page is drawn, so the first drawing is not counted.
    const changed = await page.evaluateHandle(() => {
      const buttons = new Set<Element>()
      new MutationObserver((records) => {
        for (const { target } of records) {
          // A change of text is reported on the text node, which has no closest method, so the
          // search starts from its parent. The set counts a button once, however many records it
          // causes.
          const button = (target instanceof Element ? target : target.parentElement)?.closest('.price-button')
          if (button) buttons.add(button)
        }
      }).observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true })
      return buttons
    })
    const links = await page.locator('.sport-event-list-item__competitors').evaluateAll((all) => all.map(String))
    // Not all of the 1,000 events have rows in the document, so the selection must come from one
    // that is drawn. An anchor turned into a string is its address.
    const selection = line.selections('LIVE').find(({ event }) => links.some((link) => link.includes(`/${event}-`)))
    line.setPrice(selection?.runner ?? 0, 77.77)
    await page.getByText('77.77').waitFor()
    expect(await changed.evaluate(({ size }) => size)).toBe(1)

    // Top, middle and bottom of the page. The pause gives the list time to exchange its rows
    // before the elements are counted.
    for (const share of [0, 0.5, 1]) {
      await page.evaluate((part) => scrollTo(0, document.documentElement.scrollHeight * part), share)
      await page.waitForTimeout(300)
      expect(await page.locator('*').count()).toBeLessThan(4000)
    }
  }, 60_000)
})
