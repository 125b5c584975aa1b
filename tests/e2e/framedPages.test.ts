/*
 * Opens pages that hold an `iframe` in a packaged app and looks inside them. Each widget page must
 * load its frame from the app's own server and fit the frame to the document within. The login
 * test clicks through a captcha frame, then reads the back end's journal for the customer's
 * number.
 */
import { expect, it } from 'vitest'
import { contentOf, useApp } from './app'
import { logIn } from './logIn'

const app = useApp({ isPackaged: true, line: { frozen: true } })

it.each([
  { path: '/livescore', name: 'sportradarLiveScore', theme: 'dark', widget: 'mobile%2Fru' },
  { path: '/statistics', name: 'sportradarStatistics', theme: 'light', widget: 'mobilelight%2Fru' },
] as const)('$path shows its widget in a frame as high as its page', async ({ path, name, theme, widget }) => {
  const page = await app.open({ path, theme })
  const frame = page.locator(`iframe[name="${name}"]`)
  await frame.contentFrame().locator('td').first().waitFor()
  await page.locator('.framed-widget__loader').waitFor({ state: 'detached' })
  expect(await frame.getAttribute('src')).toBe(
    `${app.serverAddress}/iframe-widgets/${name}?url=%2Flocal-board%2F${widget}`,
  )
  const content = frame.contentFrame().locator('html')
  // The attribute less the real height of the document: 610 around a page of 600 gives 10. Without
  // the attribute `Number(null)` is 0, so the poll goes on.
  const spare = async () =>
    Number(await frame.getAttribute('height')) - (await content.evaluate((html: HTMLElement) => html.offsetHeight))
  await expect.poll(spare, { timeout: 10_000 }).toBe(10)
})

it('asks for a captcha, which lies on the server', async () => {
  const page = await app.open({ path: '/login' })
  await logIn(page, '1000004')
  await page.frameLocator('iframe').getByRole('button').click()
  await contentOf(page, 'login').waitFor({ state: 'detached' })
  expect(app.backend.journal.latest.some(({ customer }) => customer === '1000004')).toBe(true)
})
