/*
 * Checks favourite events and leagues from the star in the page to the record on the server. The
 * tests tap stars, then reload the page or look into the backend, because a star that merely
 * changes its look proves nothing about what was saved. Customers who already have favourites,
 * customers without them and guests are covered by different accounts. Lost and aborted requests
 * show what happens when the server and the page could disagree.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { favouriteLeaguesOf } from '../../backend/line/favourites'
import { useApp } from './app'
import { logIn } from './logIn'

const app = useApp({ line: { frozen: true, live: 40 } })

const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 })
const favouritesTab = (page: Page) => page.locator('.sport-event-list-filter__item', { hasText: 'Избранное' })
const listedRows = (page: Page) => page.locator('.sport-events-favorites-tab .sport-event-list-item')
const leagueStars = (page: Page) => page.locator('.sport-events-favorites-tab .favorite-league-indicator')
const litStars = (page: Page) => listedRows(page).getByRole('button', { name: 'Избранное', pressed: true })

it("keeps a star taken from an event and from a league over a restart, also when the league's answer is lost", async () => {
  app.expectComplaint(/Failed to load resource/)
  const page = await app.open({ path: '/live/favorite', customer: '1000002' })
  // The row is remembered by its link, because the list may change its order or length once a star
  // is taken away. Locators are evaluated anew at each use, so row and star also find the same
  // event after a reload.
  const href = await listedRows(page).locator('a').first().getAttribute('href')
  const row = listedRows(page).filter({ has: page.locator(`a[href="${href}"]`) })
  const star = row.getByRole('button', { name: 'Избранное' })
  await litStars(page).first().waitFor()
  expect(await star.getAttribute('aria-pressed')).toBe('true')

  await star.tap()
  // The removal must have reached the backend before the reload, which could otherwise cut the
  // request off.
  await soon(() => app.backend.journal.count('doFavoriteSportEventRemove')).toBe(1)
  await page.reload()
  // Some lit star must show first, as proof that the favourites have arrived. Before that, an
  // unlit star would say nothing.
  await litStars(page).first().waitFor()
  expect(await star.getAttribute('aria-pressed')).toBe('false')

  // Only its league has kept the event in the list.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doToggleCustomerLeague' })
  await leagueStars(page).first().tap()
  await row.waitFor({ state: 'detached' })
  await page.reload()
  await listedRows(page).first().waitFor()
  expect(await row.count()).toBe(0)
  // The operation is a toggle, so sending it again after the lost answer would bring the league
  // back. Exactly one call is therefore part of what is checked.
  expect(app.backend.journal.count('doToggleCustomerLeague')).toBe(1)
})

it('says that the favourites cannot be loaded, and loads them at a tap', async () => {
  app.expectComplaint(/Failed to load resource|ApiConnectionError/)
  const page = await app.open({ path: '/live', customer: '1000001' })
  // Set only after the page has opened, and only for requests with this parameter, so the list
  // without favourites is not disturbed.
  await page.route(/favorite=true/, (route) => route.abort())
  await favouritesTab(page).tap()
  const retry = page.locator('.load-failure').getByRole('button')
  await retry.waitFor()
  await page.unrouteAll()
  // The periodic refresh may be quicker than the tap, and take the button away.
  await retry.evaluateAll((buttons: HTMLElement[]) => buttons[0]?.click())
  await listedRows(page).first().waitFor()
  expect(await retry.count()).toBe(0)
})

it("saves a guest's star on the server after the login", async () => {
  // Read from the backend at each call, so polling it sees the moment when the login carries the
  // star over.
  const saved = () => [...favouriteLeaguesOf(app.backend.world.customers.find('1000008')!)]
  const page = await app.open({ path: '/bets/football' })
  const league = page.locator('.leagues-list--top a').first()
  // Takes the number in front of the last part of the address: one that ends in /12-cup gives 12.
  // Without a match the result is NaN, which the check after the login would not find.
  const leagueId = Number(/\/(\d+)-[^/]*$/.exec((await league.getAttribute('href')) ?? '')?.[1])
  expect(saved()).not.toContain(leagueId)
  // Nobody is logged in yet, so this star can only be kept on the device until the login below.
  await league.locator('.favorite-league-indicator').tap()

  await logIn(page, '1000008')
  await soon(saved).toContain(leagueId)
})

it.each([
  { path: '/bets/tennis', ends: '/bets', shown: '.sports-level-1-spoiler' },
  { path: '/live', ends: '/live/favorite', shown: '.sport-events-favorites-tab .sport-no-results' },
])('leads a guest from the favourites on $path to $ends', async ({ path, ends, shown }) => {
  const { region, id, url } = app.backend.line.liveEvents[0]!.league
  const page = await app.open({ path: `/bets/soccer/${region.url}/${id}-${url}` })
  await page.locator('.sport-event-toolbar .favorite-toggle').click()
  // A guest's tap on this star leads to the login. The test leaves it without logging in, so the
  // filter is opened by somebody who is still a guest.
  await page.waitForURL(/login/)
  await page.evaluate((hash) => (location.hash = hash), path)
  // A tap during a fade is dropped.
  await expect
    .poll(async () => {
      await favouritesTab(page).first().click()
      // The address is compared up to its very end, because '#/bets/tennis' also contains
      // '#/bets'.
      return page.url()
    })
    .toMatch(new RegExp(`#${ends}$`))
  await page.locator(shown).first().waitFor()
})
