import { chromium, type Browser } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { Backend } from '../../backend/server'
import { serve } from './app'
import { loadAxe } from './barriers'

/** For a file of browser tests: gives the function that opens one story, or all, on a phone. */
export function useGallery() {
  let backend: Backend
  let server: Awaited<ReturnType<typeof serve>>
  let browser: Browser
  beforeAll(async () => {
    backend = new Backend()
    server = await serve(backend, { folder: '.cache/gallery' })
    browser = await chromium.connect(inject('browserAddress'))
  })
  afterAll(async () => {
    await browser.close()
    await server.close()
    await backend.close()
  })

  return async function openGallery(story = '', viewport = { width: 320, height: 640 }) {
    // Every step of a loader's motion would draw all controls again.
    const page = await browser.newPage({ viewport, hasTouch: true, isMobile: true, reducedMotion: 'reduce' })
    const complaints: string[] = []
    page.on('console', (message) => {
      if (['error', 'warning'].includes(message.type())) complaints.push(message.text())
    })
    page.on('pageerror', (error) => complaints.push(String(error)))
    await page.goto(`${server.address}/gallery.html?story=${story}`)
    await page.locator('html[data-ready]').waitFor()
    await loadAxe(page)
    return { page, complaints }
  }
}
