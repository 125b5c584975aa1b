import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp({ line: { frozen: true, live: 40 } })

const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 })
const favouritesTab = (page: Page) => page.locator('.sport-event-list-filter__item', { hasText: 'Избранное' })
const listedRows = (page: Page) => page.locator('.sport-events-favorites-tab .sport-event-list-item')
const firstStar = (page: Page) => page.locator('.sport-event-list-item__favorite-toggle').first()
const firstLink = (page: Page) => page.locator('a.sport-event-list-item__competitors').first().getAttribute('href')

it('keeps a starred event over a restart, and lets it go again', async () => {
  const page = await app.open({ path: '/live', customer: '1000007' })
  const href = await firstLink(page)
  await firstStar(page).tap()
  await soon(() => app.backend.journal.count('doFavoriteSportEventsAdd')).toBeGreaterThan(0)

  await page.reload()
  await favouritesTab(page).tap()
  await soon(() => listedRows(page).count()).toBe(1)
  expect(await listedRows(page).locator('a').first().getAttribute('href')).toBe(href)

  await listedRows(page).getByRole('button', { name: 'Избранное' }).tap()
  await favouritesTab(page).waitFor({ state: 'detached' })
  await soon(() => new URL(page.url()).hash).toBe('#/live')
})

it("leads a guest to the login, and sends the guest's star afterwards", async () => {
  const page = await app.open({ path: '/live' })
  const href = await firstLink(page)
  await firstStar(page).tap()
  await page.waitForURL(/#\/login/)
  await page.goBack()
  expect(await firstStar(page).getAttribute('aria-pressed')).toBe('true')

  // The application learns of this login when it returns to the foreground.
  await page.request.post(`${app.address}/backend/session`, { data: { login: '1000006' } })
  await page.evaluate(() => document.dispatchEvent(new Event('resume')))

  await favouritesTab(page).tap()
  await soon(() => listedRows(page).count()).toBe(1)
  expect(await listedRows(page).locator('a').first().getAttribute('href')).toBe(href)
})

it('says that the favourites cannot be loaded, and loads them at a tap', async () => {
  app.expectComplaint(/ERR_FAILED|ApiConnectionError/)
  const page = await app.open({ path: '/live', customer: '1000001' })
  await page.route(/favorite=true/, (route) => route.abort())
  await favouritesTab(page).tap()
  const retry = page.locator('.load-failure').getByRole('button')
  await retry.waitFor()
  await page.unrouteAll()
  await retry.tap()
  await listedRows(page).first().waitFor()
})
