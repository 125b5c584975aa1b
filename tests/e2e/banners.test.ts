/*
 * Checks in a browser that the banner carousel keeps its place on the page and answers to touch.
 * Each test puts a prepared answer for the banners into the backend before it opens the page,
 * which asks for them on its own. Two tests then reload to watch the start once more, and the
 * third drags and taps.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()

/** Three banners on every page, which move only when they are pushed. */
function publishBanners() {
  const banners = ['First', 'Second', 'Third'].map((headline, id) => ({
    id,
    pathType: 'INTERNAL_PATH',
    location: 'top',
    content: { headline, url: '/rules', bgColor: '#0B5A33' },
  }))
  const bannerGroups = [{ weight: 1, displayRoutes: [{ name: 'VIRTUAL_ROUTE_ALL_PAGES', parameters: [] }], banners }]
  const answer = { data: { queries: { banners: { getBanners: { ts: 1, data: { bannerGroups } } } } } }
  // Set without `times`, so the reload in the tests gets these banners as well.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getBanners', answer })
}

const shown = (page: Page) => page.locator('.fade-carousel-slide--active').innerText()

it('holds the room of the banners while their code is on its way', async () => {
  publishBanners()
  const page = await app.open({ path: '/live' })
  await page.locator('.fade-carousel').waitFor()
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/FadeCarouselBanner*', (route) => released.then(() => route.continue()))
  await page.reload()

  await page.locator('.banner-section:empty').waitFor()
  // The first measurement has to be taken while the script is still held; after `release()` both
  // would see the finished carousel.
  const topOfPage = async () => (await page.locator('.main-component').boundingBox())?.y
  const before = await topOfPage()
  release()
  await page.locator('.fade-carousel').waitFor()
  expect(await topOfPage()).toBe(before)
})

it('shows no page before its banners have their room', async () => {
  publishBanners()
  const page = await app.open({ path: '/live' })
  await page.locator('.fade-carousel').waitFor()
  await page.reload()

  // The result is wrapped in an object because `waitForFunction` polls until it gets something
  // truthy: a bare `false` would be asked again until the section had come, and the test would
  // pass regardless.
  const hasRoom = await page.waitForFunction(
    () =>
      document.querySelector('.app__content-ready') && {
        value: document.querySelector('.banner-section') !== null,
      },
  )
  expect(await hasRoom.jsonValue()).toEqual({ value: true })
})

it('moves with a drag, which opens nothing; the next tap does', async () => {
  publishBanners()
  const page = await app.open({ path: '/live' })
  const carousel = page.locator('.fade-carousel')
  await carousel.hover({ position: { x: 300, y: 100 } })
  await page.mouse.down()
  await carousel.hover({ position: { x: 280, y: 100 } })
  // Let go outside of it.
  await page.mouse.move(0, 700)
  await page.mouse.up()
  await expect.poll(() => shown(page)).toBe('Second')
  expect(page.url()).not.toContain('/rules')

  await carousel.tap()
  await expect.poll(() => page.url()).toContain('/rules')
})
