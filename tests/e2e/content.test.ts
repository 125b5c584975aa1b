/*
 * Opens pages whose text comes from the content system and checks how they scroll, fit, fail and
 * speak. Most tests first plant a mishap in the backend, a made-up text, a delay or a lost
 * connection, and only then open or change the page, because the mishap has to be there when the
 * request arrives.
 */
import { expect, it } from 'vitest'
import { contentOf, useApp } from './app'

const app = useApp()

/** Every text of the content system is this one. */
function writeText(html: string) {
  const content = { ts: 1, data: { translations: [{ lang: 'ru_RU', html }] } }
  const answer = { data: { queries: { system: { cms: { content } } } } }
  app.backend.mishaps.add({ kind: 'answer', operation: 'getCmsContentTranslations', answer })
}

it('starts at the element that the address names when the text comes before the first screen', async () => {
  // The hundred paragraphs above push the heading off the first screen; those below leave enough
  // height to scroll it to the top.
  writeText(`${'<p>Текст</p>'.repeat(100)}<h2 id="end">Конец</h2>${'<p>Текст</p>'.repeat(100)}`)
  app.backend.mishaps.add({ kind: 'slow', operation: 'getAvailableForms', ms: 600 })
  const page = await app.open({ path: '/cms/LONG#end' })
  const heading = page.getByRole('heading', { name: 'Конец' })
  // While the heading has no box the value is undefined, which fails the comparison and makes the
  // poll try again.
  await expect.poll(async () => (await heading.boundingBox())?.y).toBeLessThan(200)
})

it('leaves the page its controls whatever place a text asks for', async () => {
  writeText('<p>Текст</p><p style="position: fixed; inset: 0; z-index: 9999; background: red">Поверх всего</p>')
  const page = await app.open({ path: '/cms/WIDE' })
  await page.getByText('Текст').waitFor()
  // Playwright does not click an element that another one covers, so a text lying over the whole
  // window would fail here.
  await page.locator('.top-bar').getByRole('button').first().click()
  await contentOf(page, 'home').waitFor()
  expect(page.url()).not.toContain('WIDE')
})

it('fits a wide picture to the screen, and lets a wide table scroll with its words whole', async () => {
  const picture = '<img width="900" height="90" src="/pictures/gift-zarn.svg">'
  const table = `<table><tr>${'<td>Коэффициент</td>'.repeat(9)}</tr></table>`
  // As on the pages of promotions and questions, which break long words.
  writeText(`<div style="overflow-wrap: anywhere">${table}${picture}</div>`)
  const page = await app.open({ path: '/cms/WIDE', width: 320 })
  const cell = await page.getByRole('cell').first().boundingBox()
  // A word broken over several lines would make the cell taller than this.
  expect(cell?.height).toBeLessThan(50)
  expect((await page.getByRole('table').boundingBox())?.width).toBeLessThan(320)
  expect((await page.locator('.main-component img').boundingBox())?.width).toBeLessThan(320)
})

it('offers to load a page again whose text the connection has lost', async () => {
  app.expectComplaint(/Failed to load resource|ERR_|ApiConnectionError/)
  const page = await app.open({ path: '/404' })
  // The start has to be over before the connection goes, so that the loss hits the text of the
  // next page alone.
  await page.locator('html.app__content-ready').waitFor()
  app.backend.mishaps.add({ kind: 'offline', operation: 'getCmsContentTranslations' })
  await page.evaluate(() => (location.hash = '#/about'))
  const retry = page.getByRole('button', { name: 'Повторить' })
  await retry.waitFor()
  expect(await page.getByText('Проверьте ваше интернет-соединение').count()).toBe(1)
  // Without this the second try would fail like the first.
  app.backend.mishaps.clear()
  await retry.click()
  await page.getByRole('link', { name: 'приходите в гости' }).waitFor()
})

it('speaks English to the customer whose account is English', async () => {
  const page = await app.open({ path: '/about', customer: '1000005' })
  await page.getByRole('heading', { name: /About/ }).first().waitFor()
  expect(await page.locator('.cms__content').textContent()).not.toMatch(/[а-я]/)
})
