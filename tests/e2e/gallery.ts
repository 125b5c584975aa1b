import { chromium, type Browser } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, inject, vi } from 'vitest'
import { loadAxe } from './barriers'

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
    await loadAxe(page)
    return { page, complaints }
  }
}
