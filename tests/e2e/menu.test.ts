/*
 * Tests the side menu and how it works with the page beneath: the scroll lock, the browser's
 * history and the phone's Back key, focus, a swipe, and the cross or arrow on the pages it leads
 * to. openMenu opens the menu and makes the page long; scroll then turns the wheel, so a position
 * that stays at zero means that the page is held.
 */
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()

/**
 * Without the added height the page might have nothing to scroll, and a released page would look
 * like a locked one.
 */
const makeLong = (page: Page) =>
  page.locator('.content-wrap').evaluate((content) => (content.style.minHeight = '3000px'))

/** The menu slid in over a page that is long enough to scroll. */
async function openMenu(options: Parameters<typeof app.open>[0] = {}) {
  const page = await app.open({ path: '/live', ...options })
  await page.getByRole('button', { name: 'Меню' }).click()
  await makeLong(page)
  const menu = page.getByRole('dialog', { name: 'Меню' })
  await page.locator('.sidebar--visible').waitFor()
  return { page, menu }
}

/** Turns the wheel beside the menu and tells how far the page has gone. */
async function scroll(page: Page) {
  await page.mouse.move(390, 500)
  await page.mouse.wheel(0, 400)
  // The browser scrolls on its own thread; there is nothing to wait for when it does not.
  await page.waitForTimeout(200)
  return page.evaluate(() => window.scrollY)
}

it('holds the page behind while it is open, also in another theme, and lets it go', async () => {
  const { page, menu } = await openMenu({ theme: 'dark' })
  expect(await scroll(page)).toBe(0)
  // The theme is a class of the html element, and replacing it must not undo the lock.
  await menu.getByRole('button', { name: 'Тёмная тема' }).click()
  await page.locator('html.app__theme--light').waitFor()
  expect(await scroll(page)).toBe(0)

  await page.keyboard.press('Escape')
  await menu.waitFor({ state: 'detached' })
  // The lock goes a moment after the menu, and a busy browser scrolls late.
  await expect.poll(() => scroll(page)).toBeGreaterThan(0)
  expect(new URL(page.url()).hash).toBe('#/live')
})

it('opens for taps that come before its code', async () => {
  const page = await app.open({ path: '/live' })
  let open = () => {}
  const isOpen = new Promise<void>((resolve) => (open = resolve))
  // Holds back the menu's code until open() is called. The promise's executor runs at once, so
  // open is already the resolver by then.
  await page.route(/\/TheSidebarMenu-/, (route) => isOpen.then(() => route.continue()))
  await page.reload()
  // Both taps fall before the code has come; together they must give exactly one open menu.
  await page.getByRole('button', { name: 'Меню' }).dblclick()
  open()
  await expect.poll(() => page.locator('.sidebar--visible').count()).toBe(1)
})

it('leaves no page locked when one without the frame takes its place', async () => {
  const { page, menu } = await openMenu()
  await page.evaluate(() => (location.hash = '#/app-force-update'))
  await page.getByText('больше не поддерживается').waitFor()
  await page.goBack()
  await page.getByRole('banner').waitFor()
  expect(await menu.count()).toBe(0)
  // The frame was built anew, without the height set on the old one.
  await makeLong(page)
  await expect.poll(() => scroll(page)).toBeGreaterThan(0)
})

it('leads to a page and is gone; a step back closes it first and then leaves the page', async () => {
  const { page, menu } = await openMenu()
  await menu.getByRole('link', { name: 'Футбол' }).click()
  await menu.waitFor({ state: 'detached' })
  expect(new URL(page.url()).hash).toBe('#/bets/football')
  await expect.poll(() => scroll(page)).toBeGreaterThan(0)

  await page.getByRole('button', { name: 'Меню' }).click()
  // If the menu were not there yet, the step back would leave the page instead of closing it.
  await menu.waitFor()
  await page.goBack()
  await menu.waitFor({ state: 'detached' })
  expect(new URL(page.url()).hash).toBe('#/bets/football')
  await page.goBack()
  await page.waitForURL('**/#/live')
  expect(await menu.count()).toBe(0)
})

it('closes by the phone’s Back key and leaves the page where it is', async () => {
  const { page, menu } = await openMenu()
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton')))
  await menu.waitFor({ state: 'detached' })
  expect(new URL(page.url()).hash).toBe('#/live')
  // The focus returns to the button that opened the menu.
  expect(await page.evaluate(() => document.activeElement?.getAttribute('aria-label'))).toBe('Меню')
})

describe('a finger', () => {
  it.each([
    { way: '79 px to the left', x: -79, y: 0, isOpen: true },
    { way: '80 px to the left', x: -80, y: 0, isOpen: false },
    { way: '40 px to the left and 60 down', x: -40, y: 60, isOpen: true },
    { way: '120 px to the right', x: 120, y: 0, isOpen: true },
  ])('that goes $way leaves the menu open: $isOpen', async ({ x, y, isOpen }) => {
    const { page, menu } = await openMenu()
    // Playwright's own touchscreen can only tap, so the swipe is sent over the DevTools protocol,
    // which ties this test to Chromium.
    const phone = await page.context().newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', part = 0) =>
      phone.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: type === 'touchEnd' ? [] : [{ x: 150 + x * part, y: 700 + y * part }],
      })
    await touch('touchStart')
    for (const part of [0.25, 0.5, 0.75, 1]) await touch('touchMove', part)
    // With no panel in the document the list is empty and this gives 'gone', where a locator's own
    // call would wait.
    const left = () => menu.evaluateAll(([panel]) => panel?.getBoundingClientRect().x ?? 'gone')
    // Before the finger lifts, the panel follows it to the left only: -79 stays -79, 120 gives 0,
    // and the slanted move leaves it at 0.
    await expect.poll(left).toBe(y === 0 ? Math.min(x, 0) : 0)
    await touch('touchEnd')
    await expect.poll(left).toBe(isOpen ? 0 : 'gone')
  })
})

it('shows a cross on a page over the line and an arrow on a page over that, and both go one step back', async () => {
  const { page, menu } = await openMenu({ customer: '1000001' })
  await menu.getByRole('link', { name: 'Правила' }).click()
  const cross = page.getByRole('button', { name: 'Закрыть' })
  await cross.waitFor()
  expect(await menu.count()).toBe(0)

  await page.evaluate(() => {
    const link = Object.assign(document.createElement('a'), { href: '/profile', textContent: 'Профиль' })
    document.querySelector('.main-component')?.append(link)
    link.click()
  })
  await page.getByRole('button', { name: 'Назад' }).click()
  await cross.click()
  await page.waitForURL('**/#/live')
})
