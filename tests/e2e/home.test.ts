/*
 * Checks how the home page and the region page fill with events, prices and promotions, and how
 * they get over failed loads. A test adds a mishap to the back end before the load that it shall
 * meet, and clears it to let the next one through. Dispatching `resume` makes the app refresh at
 * once instead of at its next period. What depends on a load is polled or waited for, and only
 * then is the absence of something else checked.
 */
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { contentOf, useApp } from './app'

const app = useApp({ line: { frozen: true, live: 20 } })
/** At a bare "/" a guest is offered the login first. */
const home = '/?home'
const patiently = { timeout: 20_000 }

const hashOf = (page: Page) => new URL(page.url()).hash
/**
 * A closed price keeps its button with `aria-disabled="true"`, so the class alone would count it
 * too.
 */
const openPrices = (page: Page) => page.locator('.price-button[aria-disabled="false"]')
const resume = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('resume')))
const goTo = (page: Page, path: string) => page.evaluate((hash) => (window.location.hash = hash), path)

/** The first open price of the event that the page shows first, as the back end knows it. */
async function firstSelection(page: Page) {
  // The id is the number that opens the last part of the address: "/live/football/12-cup/345-a-b"
  // gives 345. Without a link the result is `NaN`, which equals no event, so the error below is
  // thrown. Only live selections are searched, hence the first event shown must be a live one.
  const href = await page.locator('.sport-event-list-item__competitors').first().getAttribute('href')
  const eventId = Number(/\/(\d+)-[^/]*$/.exec(href ?? '')?.[1])
  const selection = app.backend.line.selections('LIVE').find(({ event }) => event === eventId)
  if (!selection) throw new Error(`The event of ${href} has no open price`)
  return selection
}

/** Live and pre-match events apart, with the promotions between them. */
const twoLists = {
  data: { queries: { system: { siteConfig: { ts: 1, data: { sportLine: { topEventsEnabled: false } } } } } },
}
/**
 * An empty list is an answer like any other, not a failure: the page learns that no promotions
 * will come.
 */
const noPromotions = { data: { queries: { promotions: { getPromotions: { ts: 1, data: { promotions: [] } } } } } }

describe('the home page', () => {
  it("shows the back end's prices, and takes one into the slip", async () => {
    const page = await app.open({ path: home })
    const { runner } = await firstSelection(page)
    // An unusual price, by which the button can be found. The page learns of it only through the
    // refresh that follows.
    app.backend.line.setPrice(runner, 7.77)
    await resume(page)

    const price = openPrices(page).filter({ hasText: '7.77' }).first()
    await price.tap()
    await expect.poll(() => price.getAttribute('aria-pressed'), patiently).toBe('true')
  })

  it('offers no price after a return to the foreground until the line answers, and asks for it by itself', async () => {
    app.expectComplaint(/503|headline/)
    const page = await app.open({ path: home })
    await openPrices(page).first().waitFor()

    // Hits only the request for changes, so the events that are already loaded stay on the page.
    app.backend.mishaps.add({ kind: 'http503', operation: '/api-2/betline/headline-matches/changes' })
    await resume(page)
    await expect.poll(() => openPrices(page).count(), patiently).toBe(0)
    // Zero open prices would also be true of an empty page. The buttons must still be there,
    // closed.
    expect(await page.locator('.price-button').count()).toBeGreaterThan(0)

    // The failure notice belongs to a page without events. Here the app asks again on its own once
    // the mishap is gone.
    expect(await page.locator('.load-failure').count()).toBe(0)
    app.backend.mishaps.clear()
    await openPrices(page).first().waitFor()
  })

  it('says that its first load has failed, and loads at a tap', async () => {
    app.expectComplaint(/Broken|40\d|50\d/)
    const answer = { errorCode: 'BROKEN', message: 'Broken' }
    app.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/headline-matches', answer })
    const page = await app.open({ path: home })
    const retry = page.locator('.load-failure button')
    await retry.waitFor()
    app.backend.mishaps.clear()
    // The periodic refresh may be quicker than the tap, and take the button away.
    await retry.evaluateAll((buttons: HTMLElement[]) => buttons[0]?.click())
    await openPrices(page).first().waitFor()
    expect(await retry.count()).toBe(0)
  })

  it('marks the events that have a stream', async () => {
    const page = await app.open({ path: home })
    await expect
      .poll(() => page.locator('.sport-event-list-item-event-meta__icon').count(), patiently)
      .toBeGreaterThan(0)
  })

  it('opens five sports, and remembers which one was closed', async () => {
    const page = await app.open({ path: home })
    const headings = page.locator('.sport-element-heading > [aria-expanded]')
    // Six headings are read to see the limit: five open ones and a sixth that is closed.
    const states = () =>
      headings.evaluateAll((all) => all.slice(0, 6).map((heading) => heading.ariaExpanded === 'true'))
    await expect.poll(states, patiently).toEqual([true, true, true, true, true, false])

    await headings.nth(1).tap()
    await page.reload()
    // The closed sport stays closed over the reload, and the sixth does not open in its place.
    await expect.poll(states, patiently).toEqual([true, false, true, true, true, false])
  })

  it('leads to a promotion, and by a shortcut to the favourites of a customer who has some', async () => {
    const guest = await app.open({ path: home })
    await guest.locator('.showcase-navigation__item--zero-margin').waitFor()
    // The item awaited above shows that the navigation is filled, so the missing shortcut is not
    // merely late.
    expect(await guest.locator('.showcase-navigation__item--favorite-events').count()).toBe(0)
    await guest.getByRole('link', { name: /Первый шаг/ }).tap()
    await expect.poll(() => hashOf(guest), patiently).toBe('#/promo/offers/first-step')

    const customer = await app.open({ customer: '1000001' })
    await customer.locator('.showcase-navigation__item--favorite-events').tap()
    await expect.poll(() => hashOf(customer), patiently).toBe('#/bets/favorite')
  })

  it('puts the promotions between live and pre-match events when these make two lists', async () => {
    const page = await app.open({ customer: '1000001' })
    await openPrices(page).first().waitFor()
    // Added after the first load, so that the setting changes under a running page at the refresh.
    app.backend.mishaps.add({ kind: 'answer', operation: 'getSiteConfigSettings', answer: twoLists })
    await resume(page)

    await expect
      .poll(() => page.locator('.home-heading__title').allTextContents(), patiently)
      .toEqual(['Live', 'Акции', 'Линия'])
    await page.locator('.home-heading__button--secondary').tap()
    await expect.poll(() => hashOf(page), patiently).toBe('#/live/favorite')
  })

  // The delay decides the place. Promotions that come after 300 ms still stand between the lists;
  // after 2,500 ms the prices are already shown, and they go below so as to push nothing down.
  it.each([
    { promotions: 'come in time', answer: undefined, ms: 300, headings: ['Live', 'Акции', 'Линия'] },
    { promotions: 'come late', answer: undefined, ms: 2_500, headings: ['Live', 'Линия', 'Акции'] },
    { promotions: 'are none', answer: noPromotions, ms: 0, headings: ['Live', 'Линия'] },
  ])('never moves a price when the promotions $promotions', async ({ answer, ms, headings }) => {
    const { mishaps } = app.backend
    mishaps.add({ kind: 'answer', operation: 'getSiteConfigSettings', answer: twoLists })
    mishaps.add({ kind: 'slow', operation: 'getPromotions', ms })
    // Joins the slow mishap on the same operation: the one sets the time of the answer, the other
    // its content.
    if (answer) mishaps.add({ kind: 'answer', operation: 'getPromotions', answer })
    const page = await app.open({ path: home, isPlain: true })

    const tops = await page.evaluate(async () => {
      const seen = new Set<number>()
      // Looks once in each frame, also after a `continue`, since the wait stands in the loop's
      // update. The end is open until the second block is first visible, and then lies 4 seconds
      // ahead: a first sight at 900 ms watches until 4,900 ms, long enough for the late
      // promotions.
      for (let end = Infinity; performance.now() < end; await new Promise(requestAnimationFrame)) {
        const block = document.querySelectorAll('.sport-events-block')[1]
        if (!block?.checkVisibility()) continue
        if (seen.size === 0) end = performance.now() + 4_000
        // Rounded, so that fractions of a pixel do not count as a move. A set keeps each position
        // once, and one entry in the end means that the block stayed put.
        seen.add(Math.round(block.getBoundingClientRect().top))
      }
      return [...seen]
    })
    expect(tops).toHaveLength(1)
    expect(await page.locator('.home-heading__title').allTextContents()).toEqual(headings)
  })
})

describe('the region page', () => {
  function regionWithOutrights() {
    const { line } = app.backend
    const region = line.find(line.selections('OUTRIGHT')[0]?.event ?? 0)?.league.region
    return `/bets/football/${region?.id}-region`
  }

  it('shows events, and each outright once below them', async () => {
    const page = await app.open({ path: regionWithOutrights() })
    await openPrices(page).first().waitFor()
    const outrights = page.locator('.sport-events-outright-item')
    await page.locator('.sport-event-outright__headline').scrollIntoViewIfNeeded()
    await outrights.first().waitFor()

    const addresses = await outrights.evaluateAll((all) => all.map((link) => link.getAttribute('href')))
    // A set drops repeats and keeps the order, so a list of a, b, a would be compared with a, b
    // and fail.
    expect(addresses).toEqual([...new Set(addresses)])
  })

  it('leaves an empty region for its sport, so that Back skips it and the next region opens', async () => {
    const page = await app.open({ path: home })
    await openPrices(page).first().waitFor()
    await goTo(page, '/bets/football/999999-nowhere')
    await expect.poll(() => hashOf(page), patiently).toBe('#/bets/football')
    // One step back reaches the home page only if the empty region was replaced in the history.
    // Otherwise Back would return to it and be sent on to the sport again.
    await page.goBack()
    await contentOf(page, 'home').waitFor()

    // A region with events must open right after the empty one, untouched by its redirect.
    await goTo(page, regionWithOutrights())
    await page.locator('.sport-event-region .price-button').first().waitFor()
    expect(hashOf(page)).toBe(`#${regionWithOutrights()}`)
  })

  it('stays when its load fails, and fills with the next refresh', async () => {
    app.expectComplaint(/Broken|40\d|50\d/)
    const answer = { errorCode: 'BROKEN', message: 'Broken' }
    app.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/events/all', answer })
    const page = await app.open({ path: regionWithOutrights() })
    await page.locator('.load-failure').waitFor()
    // A failed load is not an empty region: leaving for the sport would take away the address that
    // the refresh needs.
    expect(hashOf(page)).toBe(`#${regionWithOutrights()}`)

    app.backend.mishaps.clear()
    await resume(page)
    await page.locator('.sport-event-region .price-button').first().waitFor()
  })

  // Letters within the id make the address unknown, while a date at its end sends the customer
  // home.
  it.each([
    { path: '/bets/football/1a-russia', route: 'not-found' },
    { path: '/bets/football/1-russia-31-12-2019', route: 'home' },
  ])('sends $path to $route', async ({ path, route }) => {
    const page = await app.open({ path, customer: '1000001' })
    await expect.poll(() => contentOf(page, route).count(), patiently).toBe(1)
  })
})
