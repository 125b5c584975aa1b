import { readFileSync } from 'node:fs'
import { chromium, type Browser, type Page } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, inject, vi } from 'vitest'

interface Axe {
  run: () => Promise<{ violations: { id: string; nodes: { html: string }[] }[] }>
}
const axeSource = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** For a file of browser tests: gives the function that opens one story, or all, on a phone. */
export function useGallery() {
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

  return async function openGallery(story = '', viewport = { width: 320, height: 640 }) {
    const page = await browser.newPage({ viewport, hasTouch: true, isMobile: true })
    // The development server prepares a thousand modules while other journeys run beside it.
    page.setDefaultTimeout(120_000)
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
}

/** What keeps people with weak eyes, a keyboard or a screen reader out, in either theme. */
export const findBarriers = (page: Page) =>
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
