/*
 * Searches for events by name in a real browser, with a line that stands still so that the
 * expected events do not change meanwhile. The names come from the backend's own line, and the
 * tests also cover the focus of the field and a search that fails and then recovers.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp({ line: { frozen: true } })

it('finds a live, a coming and an outright event by its name, and opens the last', async () => {
  const { line } = app.backend
  const page = await app.open({ path: '/live' })
  await page.locator('.sport-event-navigation__search').tap()
  const field = page.getByRole('search').locator('input')
  await expect.poll(() => field.evaluate((input) => input === document.activeElement), { timeout: 20_000 }).toBe(true)

  let link = page.locator('.search-item__link')
  for (const kind of ['LIVE', 'PREMATCH', 'OUTRIGHT'] as const) {
    const event = line.find(line.selections(kind).at(-1)?.event ?? 0)
    await field.fill(event?.name.ru ?? '')
    // The hyphen ends the id, so event 12 does not also match a link to event 123.
    link = page.locator(`.search-item__link[href*="/${event?.id}-"]`)
    await link.locator(kind === 'LIVE' ? '.search-item__score' : '.search-item__date').waitFor()
  }

  const href = await link.getAttribute('href')
  await link.tap()
  await field.waitFor({ state: 'detached' })
  // The link has a slash before its hash, which goes before the comparison: "/#/a" becomes "#/a".
  expect(new URL(page.url()).hash).toBe(href?.replace(/^\//, ''))
})

it('has the focus in its field when the application starts on it', async () => {
  const page = await app.open({ path: '/search' })
  await expect.poll(() => page.getByRole('search').locator('input:focus').count(), { timeout: 20_000 }).toBe(1)
})

it('says that nothing was found when the server fails, and searches again afterwards', async () => {
  app.expectComplaint(/503/)
  // No `times` is given here, and the failure is lifted by `clear()` before the second search.
  app.backend.mishaps.add({ kind: 'http503', operation: '/api-2/betline/search' })
  const page = await app.open({ path: '/search' })
  await page.getByRole('button', { name: 'Орбита' }).tap()
  await page.getByText('Ничего не нашлось').waitFor()

  app.backend.mishaps.clear()
  await page.getByRole('button', { name: 'Орбита' }).tap()
  expect(await page.locator('.search-item .highlighted-text').first().textContent()).toBe('Орбита')
})
