/*
 * Walks through the betting line before matches start: choosing day, sport, region and league, the
 * favourites, the zero margin tab, and what appears when data is missing or fails. Expected values
 * are taken from the frozen line in the backend, not written down as fixed numbers. The current
 * place is read from the hash of the URL, and most journeys check that the list on the page agrees
 * with it. Faults are injected for single operations and cleared before the page is expected to
 * recover.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { contentOf, useApp } from './app'

const app = useApp({ line: { frozen: true, live: 20 } })
const sportsPath = '/api-2/betline/sports'

/**
 * The route lives in the hash: for an address ending in "#/bets/tennis" this gives "/bets/tennis".
 */
const routeOf = (page: Page) => new URL(page.url()).hash.slice(1)
/**
 * The link has to end with the family, so a longer address that merely contains it does not match.
 */
const item = (page: Page, family: string) => page.locator(`.sport-event-list-filter__item[href$="/bets/${family}"]`)
const dateTab = (page: Page, id: string) => page.locator(`.date-time-filter .tab-${id}`)
const regions = (page: Page) => page.locator('.sports-level-1-spoiler')
const failure = (page: Page) => page.locator('.load-failure')
const openPrices = (page: Page) =>
  page.locator('.zero-margin-tab .price-button[aria-disabled=false]:not([class*="--empty"])')

/** The next refresh of the line is due. */
const refresh = (page: Page) => page.clock.fastForward(10_000)

/** A tap during a fade is dropped, so it is repeated until the tab is open. */
async function chooseTab(page: Page, family: string) {
  // The click is part of the polled function, so each round taps again and then reads the route.
  // One click before the poll could be lost and never repeated.
  await expect
    .poll(async () => {
      await item(page, family).click()
      return routeOf(page)
    })
    .toBe(`/bets/${family}`)
}

it("finds an event's league by sport, day and region, and keeps the place for the way back", async () => {
  // Hour 36 of today rolls over to noon tomorrow: on 31 May it gives 1 June, 12:00. Comparing date
  // strings then ignores the time of day.
  const isTomorrow = (time: number) =>
    new Date(time).toDateString() === new Date(new Date().setHours(36)).toDateString()
  const events = app.backend.line.events.filter(({ kickoff }) => isTomorrow(kickoff))
  // The data may write the family with a capital, as in "Tennis", while the route has it in lower
  // case.
  const league = events.find((event) => event.league.sport.family.toLowerCase() === 'tennis')?.league
  if (!league) throw new Error('The line has nothing for tomorrow')

  const page = await app.open({ path: '/today' })
  await expect.poll(() => dateTab(page, 'TODAY').getAttribute('aria-selected')).toBe('true')
  await dateTab(page, 'TOMORROW').click()
  await expect.poll(() => routeOf(page)).toBe('/bets/football')
  await chooseTab(page, 'tennis')

  await page.locator(`.sports-level-1-spoiler__title[href*="/tennis/${league.region.id}-"]`).click()
  // The number beside the league must count tomorrow's events only, so it is compared with the
  // events already filtered by day.
  const row = regions(page).locator(`a.list-item__inner[href*="/${league.id}-"]`)
  await expect
    .poll(() => row.locator('.list-item__suffix').innerText())
    .toBe(String(events.filter((event) => event.league.id === league.id).length))
  await row.click()
  await contentOf(page, 'sport-league').waitFor()

  await page.goBack()
  // Back from the league finds its region still unfolded and the day still chosen, so the row is
  // there without another tap.
  await row.waitFor()
  expect(await dateTab(page, 'TOMORROW').getAttribute('aria-selected')).toBe('true')

  await page.evaluate(() => (location.hash = '/live'))
  await contentOf(page, 'sportline-live-events').waitFor()
  await page.goBack()
  // Regions are awaited first, because a count of zero would also hold on a page that has not
  // drawn its list. After the visit to another section the region is folded again.
  await regions(page).first().waitFor()
  expect(await row.count()).toBe(0)
})

it('opens the sport that was chosen last, when its tab is tapped again', async () => {
  const page = await app.open({ path: '/bets' })
  await regions(page).first().waitFor()
  await chooseTab(page, 'tennis')
  await page.locator('.tab-top-live').tap()
  await contentOf(page, 'sportline-live-events').waitFor()
  await page.locator('.tab-top-line').tap()
  await expect.poll(() => routeOf(page)).toBe('/bets/tennis')
  await regions(page).locator('[href*="/bets/tennis/"]').first().waitFor()
})

it.each([
  { path: '/bets/Soccer', endsAt: '/bets/football' },
  { path: '/bets/no-such-sport', endsAt: '/bets' },
  { path: '/bets/favorite', endsAt: '/bets' },
])('leads a guest from $path to $endsAt', async ({ path, endsAt }) => {
  const page = await app.open({ path })
  await regions(page).first().waitFor()
  await expect.poll(() => routeOf(page)).toBe(endsAt)
})

it('brings the sport of the URL into view when the application starts on it', async () => {
  const page = await app.open({ path: '/bets/boxing' })
  await regions(page).first().waitFor()
  // The left edge of the tab must lie below 412 - 68 = 344. Polling goes on while the tab has no
  // box or is still being scrolled.
  await expect.poll(async () => (await item(page, 'boxing').boundingBox())?.x).toBeLessThan(412 - 68)
})

it('shows the marked sport after a storm of taps, and after Back', async () => {
  const page = await app.open({ path: '/bets/football' })
  await regions(page).first().waitFor()
  // These clicks do not wait for the route, so some may be dropped. The two settled choices after
  // them fix the last steps of the history as football, then tennis, and Back must show football.
  for (const family of ['tennis', 'basketball', 'margin-0', 'football', 'basketball']) await item(page, family).click()
  await chooseTab(page, 'football')
  await chooseTab(page, 'tennis')
  await regions(page).locator('[href*="/bets/tennis/"]').first().waitFor()
  await page.goBack()
  await regions(page).locator('[href*="/bets/football/"]').first().waitFor()
  expect(await item(page, 'football').getAttribute('aria-current')).toBe('true')
})

it('says so when the line cannot be loaded, at first and for a filter, and tries again on request', async () => {
  app.expectComplaint(/503|400|Busy|betline/)
  app.backend.mishaps.add({ kind: 'http503', operation: sportsPath })
  const page = await app.open({ path: '/bets', hasClock: true })
  await failure(page).waitFor()
  app.backend.mishaps.clear()
  await failure(page).locator('button').click()
  await regions(page).first().waitFor()

  // Now the server does answer, but with an error in the body. The page must treat that as a
  // failure too, and show neither old regions nor a loader beside it.
  app.backend.mishaps.add({ kind: 'answer', operation: sportsPath, answer: { errorCode: 'BUSY', message: 'Busy' } })
  await dateTab(page, 'TOMORROW').click()
  await failure(page).waitFor()
  expect(await regions(page).count()).toBe(0)
  expect(await page.locator('.prematch .loader-mask').count()).toBe(0)
  app.backend.mishaps.clear()
  // It fills the page by itself.
  await refresh(page)
  await regions(page).first().waitFor({ state: 'attached' })
})

it('moves on when the tab of zero margin has run empty', async () => {
  const page = await app.open({ path: '/bets/margin-0', hasClock: true })
  await openPrices(page).first().waitFor()

  // The length is noted before the tab runs empty. If the page pushed a new entry on moving on,
  // the length would grow by one, and Back would lead to the empty tab.
  const steps = await page.evaluate(() => history.length)
  const answer = { totalCount: 0, vtag: '1', enabled: true, data: [] }
  app.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/changes/all', answer })
  await refresh(page)
  await regions(page).first().waitFor()
  expect(routeOf(page)).toBe('/bets')
  expect(await page.evaluate(() => history.length)).toBe(steps)
})

it.each([
  { line: 'has no tennis', keeps: (family: string) => family !== 'Tennis', buttons: 1 },
  { line: 'is empty', keeps: () => false, buttons: 0 },
])('offers to reset the filters $buttons times when the line $line', async ({ keeps, buttons }) => {
  // The page waits on a route of its own while the changed answers are prepared, so the sport
  // opened afterwards meets them.
  const page = await app.open({ path: '/403' })
  await contentOf(page, 'forbidden').waitFor()
  // The real answer is fetched and only thinned out, so the remaining sports keep their true
  // shape. With "has no tennis" one filter can be reset; with an empty line there is nothing to
  // reset to.
  await page.route(`**${sportsPath}*`, async (route) => {
    const response = await route.fetch()
    const sports = (await response.json()) as { family: string }[]
    await route.fulfill({ response, json: sports.filter(({ family }) => keeps(family)) })
  })
  const counters = { totalCount: 0, zeroMarginTotalCount: 0 }
  if (buttons === 0)
    app.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/count/all', answer: counters })
  await page.evaluate(() => (location.hash = '/bets/tennis'))
  await page.locator('.sport-no-results').waitFor()
  expect(await page.locator('.sport-no-results button').count()).toBe(buttons)
  // Waits for handlers that are still running, which could otherwise fail when the page closes
  // under them.
  await page.unrouteAll({ behavior: 'wait' })
})

it('leads on to a sport from favourites that are empty without any filter', async () => {
  const page = await app.open({ path: '/bets/favorite', customer: '1000008' })
  await page.locator('.sport-no-results button').click()
  await regions(page).first().waitFor()
  expect(routeOf(page)).toBe('/bets')
})

it('shows a starred league among the favourites, and moves on when the last star is gone', async () => {
  const page = await app.open({ path: '/bets/football', customer: '1000006' })
  await page.locator('.leagues-list--top .favorite-league-indicator').first().click()
  await item(page, 'favorite').waitFor()
  // Starring a league adds the favourites tab but must not move the customer there.
  expect(routeOf(page)).toBe('/bets/football')

  await chooseTab(page, 'favorite')
  await page.locator('.sport-events-favorites-tab .favorite-league-indicator').first().click()
  await regions(page).first().waitFor()
  expect(routeOf(page)).toBe('/bets')
})
