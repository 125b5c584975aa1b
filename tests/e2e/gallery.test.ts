import { readFileSync } from 'node:fs'
import { chromium, type Browser, type Page } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, expect, inject, it, vi } from 'vitest'

interface Axe {
  run: () => Promise<{ violations: { id: string; nodes: { html: string }[] }[] }>
}
const axeSource = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

let server: ViteDevServer
let browser: Browser
beforeAll(async () => {
  // The gallery is no part of the product. Its server leaves out the back end wherever it finds itself in a test.
  vi.stubEnv('VITEST', undefined)
  server = await createServer({ server: { port: 0, hmr: false, watch: null }, logLevel: 'error' })
  vi.unstubAllEnvs()
  await server.listen()
  browser = await chromium.connect(inject('browserAddress'))
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

async function openGallery(story = '') {
  const page = await browser.newPage({ viewport: { width: 320, height: 640 }, hasTouch: true, isMobile: true })
  const complaints: string[] = []
  page.on('console', (message) => {
    if (['error', 'warning'].includes(message.type())) complaints.push(message.text())
  })
  page.on('pageerror', (error) => complaints.push(String(error)))
  await page.goto(new URL(`/gallery.html?story=${story}`, server.resolvedUrls?.local[0]).href)
  await page.locator('html[data-ready]').waitFor()
  await page.evaluate(axeSource)
  return { page, complaints }
}

/** What keeps people with weak eyes, a keyboard or a screen reader out, in either theme. */
const findBarriers = (page: Page) =>
  page.evaluate(async () => {
    const found: string[] = []
    for (const theme of ['dark', 'light']) {
      document.documentElement.classList.toggle('app__theme--light', theme === 'light')
      // Colours that change slowly would be measured on their way.
      const transitions = document.getAnimations().filter((one) => one instanceof CSSTransition)
      await Promise.allSettled(transitions.map(({ finished }) => finished))
      const { violations } = await (globalThis as unknown as { axe: Axe }).axe.run()
      found.push(...violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${theme}, ${id}: ${html}`)))
    }
    return found
  })

it('shows every control without barriers, complaints or a wider page than the smallest phone', async () => {
  const { page, complaints } = await openGallery()
  expect(await findBarriers(page)).toEqual([])
  expect(complaints).toEqual([])
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320)
}, 90_000)

it('takes a whole form from its first fault to the refusal of the server', async () => {
  const { page, complaints } = await openGallery('VForm')
  const nickname = page.getByLabel('Псевдоним')
  const email = page.getByLabel('Электронная почта')
  // With the browser's own validation, Enter would never reach the form from here.
  await email.fill('ab c')
  await email.press('Enter')
  await page.getByText('Проверьте поле «электронная почта»').waitFor()
  await expect.poll(() => page.locator(':focus').getAttribute('name')).toBe('nickname')

  await nickname.fill('Сурок')
  await email.fill('a@example.com')
  await page.getByLabel('Телефон', { exact: true }).fill('9123456789')
  await page.getByLabel('Мне есть 18 лет').press('Space')
  await email.press('Enter')
  await page.getByText('такой псевдоним уже занят').waitFor()
  expect(await findBarriers(page)).toEqual([])
  await nickname.pressSequentially('2')
  await page.getByText('такой псевдоним уже занят').waitFor({ state: 'detached' })
  expect(complaints).toEqual([])
}, 90_000)

it('opens every dialog without barriers or complaints', async () => {
  const { page, complaints } = await openGallery('modals')
  const names = await page.locator('.story-case').first().getByRole('button').allTextContents()
  expect(names).toContain('question')
  for (const name of names) {
    // The dialog before covers the buttons, and not all of them can be closed from outside.
    await page.getByRole('button', { name, exact: true, includeHidden: true }).dispatchEvent('click')
    const dialog = page.locator(name === 'tooltip' ? '.tooltip' : '.modal').first()
    await dialog.waitFor()
    expect({ name, barriers: await findBarriers(page) }).toEqual({ name, barriers: [] })
  }
  expect(complaints).toEqual([])
}, 90_000)
