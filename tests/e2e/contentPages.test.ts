/*
 * Walks through the rules, partners and Android landing pages in a browser and checks their
 * addresses, history, layout and behaviour when loading fails. Helpers shape the server's answers:
 * some hold them back until released, some change the configuration in passing, some refuse one
 * operation from the start. Tests that hold answers look at the page in between and then release
 * them, so the order of the steps is what they test. Page addresses live in the hash, which is
 * what the helper for arrivals polls.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { contentOf, useApp } from './app'

const app = useApp()

const arriveAt = (page: Page, path: string) =>
  expect.poll(() => new URL(page.url()).hash, { timeout: 10_000 }).toBe(`#${path}`)
const button = (page: Page, name: string) => page.getByRole('button', { name })
/**
 * The limit is the window's width, so this tells something only about pages opened with a width of
 * 320.
 */
const isTooWide = (page: Page) => page.evaluate(() => document.documentElement.scrollWidth > 320)
/**
 * Distance in pixels from the top of the window at which an opened rule has to come to rest.
 */
const underTabs = 108
const league = '/bets/Soccer/europe/1005-coast-cup-qualifying-round'

/** Taps a link to a page, as a text or a banner would hold it. */
const followLink = (page: Page, path: string) =>
  page.evaluate(
    (href) => document.body.appendChild(Object.assign(document.createElement('a'), { href })).click(),
    `#${path}`,
  )

/** Nothing comes from the server until it is released. */
async function holdAnswers(page: Page) {
  let release = () => {}
  // The executor runs at once, so `release` is already the real resolver when it is returned.
  const released = new Promise<void>((resolve) => (release = resolve))
  // All held requests wait for the same promise. The route stays after the release, but later
  // requests then pass without delay.
  await page.route('**/api-1*', (route) => released.then(() => route.continue()))
  return release
}

/** Starts the application anew with one setting of the site configuration changed. */
async function configure(page: Page, from: RegExp, to: string) {
  // Takes the server's real answer and changes only the text that matches, so answers without the
  // setting pass through as they are.
  await page.route('**/api-1*', async (route) => {
    // The test may end while a request is under way.
    try {
      const response = await route.fetch()
      await route.fulfill({ response, body: (await response.text()).replace(from, to) })
    } catch (error) {
      // Errors other than those of a closed page or context still fail the test.
      if (!/disposed|closed/.test(String(error))) throw error
    }
  })
  // The page has already read its configuration, so only a new start sees the changed one.
  await page.reload()
}

/** A cold start at which the server refuses one operation. */
function startWithout(operation: string, path: string) {
  // The refusal lasts until the test clears the mishaps; a test that tries again has to do so
  // first.
  const answer = {
    errors: [{ message: 'Out of order', extensions: { errorCode: 'OUT_OF_ORDER', message: 'Out of order' } }],
  }
  app.backend.mishaps.add({ kind: 'answer', operation, answer })
  return app.open({ path })
}

/** Taps the first download button; gives what the phone's browser has been asked to open. */
async function download(page: Page) {
  // The handle keeps the array alive in the page, so calls made after the tap are still found in
  // it. A plain evaluate would bring back a copy at once, while it is empty.
  const opened = await page.evaluateHandle(() => {
    const calls: string[] = []
    const { phonePlugins } = window as unknown as { phonePlugins: { browser: object } }
    Object.assign(phonePlugins.browser, { open: (url: string, target: string) => calls.push(`${target} ${url}`) })
    return calls
  })
  await page.getByRole('link', { name: 'Скачать' }).first().click()
  return opened.jsonValue()
}

it('opens a rule by its address, and keeps the place when another one is tapped', async () => {
  const page = await app.open({ path: '/rules/betting/placing/slip', width: 320 })
  // Boxes may have fractions of a pixel, hence the rounding. A missing box gives NaN, which never
  // equals the expected 108.
  const topOf = async (id: string) => Math.round((await page.locator(`#${id}`).boundingBox())?.y ?? NaN)
  await page.locator('#placing_slip .cms__content').waitFor()
  await expect.poll(() => topOf('placing_slip')).toBe(underTabs)
  expect(await isTooWide(page)).toBe(false)

  // Its text is late: until it comes, nothing moves.
  const release = await holdAnswers(page)
  // Compared at the end: tapping rules may change the address, but must not add steps to the
  // history.
  const entries = await page.evaluate(() => history.length)
  const place = await topOf('placing_minimum')
  await button(page, 'Наименьшая ставка').click()
  await arriveAt(page, '/rules/betting/placing/minimum')
  // The address has changed already while the text is still held back, so the rule must be where
  // it was before the tap.
  expect(await topOf('placing_minimum')).toBe(place)
  release()
  await expect.poll(() => topOf('placing_minimum'), { timeout: 10_000 }).toBe(underTabs)

  // Closing the first rule leaves the second one open and the address with it, since the address
  // names the rule opened last.
  await page.locator('#placing_slip').getByRole('button').click()
  await page.locator('#placing_slip .cms__content').waitFor({ state: 'hidden' })
  await arriveAt(page, '/rules/betting/placing/minimum')
  expect(await page.locator('#placing_minimum .cms__content').isVisible()).toBe(true)
  expect(await page.evaluate(() => history.length)).toBe(entries)
})

it('opens the rules at the tap, completes their address, and leads back to the page before them', async () => {
  const page = await app.open({ path: '/partners' })
  await button(page, 'Орбита').waitFor()
  const release = await holdAnswers(page)
  await followLink(page, '/rules?from=menu')
  await page.locator('.top-bar').getByText('Правила', { exact: true }).waitFor()
  release()
  // The missing parts are filled in and the query stays: /rules?from=menu becomes
  // /rules/betting/general/who?from=menu.
  await arriveAt(page, '/rules/betting/general/who?from=menu')
  await page.getByRole('link', { name: 'Виды спорта' }).click()
  await arriveAt(page, '/rules/sports/football/football-time')
  await page.locator('#football_football-time .cms__content').waitFor()
  expect(await page.locator('.rules-tabs [aria-current=page]').textContent()).toContain('Виды спорта')

  await followLink(page, '/rules/sports/chess')
  await arriveAt(page, '/404')
  // One step back from /404 reaches the football rule, so the unknown address has left no entry
  // that would lead to /404 again.
  await page.goBack()
  await arriveAt(page, '/rules/sports/football/football-time')
  await page.goBack()
  await arriveAt(page, '/rules/betting/general/who?from=menu')
  // The completed address has taken the place of the short one. If /rules had kept an entry, this
  // step would land there instead of on the partners.
  await page.goBack()
  await arriveAt(page, '/partners')
})

it('completes no address when the customer has gone on before the rules came', async () => {
  const page = await app.open({ path: '/partners' })
  await button(page, 'Орбита').waitFor()
  const release = await holdAnswers(page)
  await followLink(page, '/rules')
  await page.locator('.top-bar').getByText('Правила', { exact: true }).waitFor()

  // The code of the next page is still on its way when the rules come.
  let sendCode = () => {}
  const isSent = new Promise<void>((resolve) => (sendCode = resolve))
  // Holds the code of the next page, so that the customer has left the rules but the new page
  // cannot be shown yet.
  await page.route('**/assets/**', (route) => isSent.then(() => route.continue()))
  // The wait is set up before the tap, or a quick request could pass unnoticed. The wait for the
  // answer below is set up before the release for the same reason.
  const asked = page.waitForRequest('**/assets/**')
  await followLink(page, '/feedback-legacy')
  await asked
  const answered = page.waitForResponse('**/api-1*')
  release()
  // The rules are here while the code is still held: the moment at which a late completion could
  // overwrite the new address.
  await answered
  sendCode()
  await contentOf(page, 'feedback-legacy').waitFor()
  expect(page.url()).toContain('#/feedback-legacy')
})

it('starts although the rules do not come, and completes their address at the next visit', async () => {
  app.expectComplaint(/Out of order|OUT_OF_ORDER/)
  const page = await startWithout('getRules', '/rules/sports')
  await page.getByText('Out of order').waitFor()
  // The short address stays as it was, since without the tree there is nothing to complete it
  // from.
  expect(page.url()).toMatch(/#\/rules\/sports$/)

  app.backend.mishaps.clear()
  await page.reload()
  await arriveAt(page, '/rules/sports/football/football-time')
  await page.locator('#football_football-time .cms__content').waitFor()
})

it('shows the one page of rules when the server has no tree', async () => {
  // A successful answer with an empty list, unlike a refusal: the page falls back to one text and
  // leaves the address alone.
  const answer = { data: { queries: { rules: { getRules: { ts: 1, data: { rules: [] } } } } } }
  app.backend.mishaps.add({ kind: 'answer', operation: 'getRules', answer })
  const page = await app.open({ path: '/rules/any/thing' })
  await page.locator('.cms__content--SPORT_BETTING_RULES_DUV2').waitFor()
  await page.locator('.top-bar').getByText('Правила приёма ставок').waitFor()
  expect(page.url()).toContain('#/rules/any/thing')
})

it('opens a partner by its address; its button and a fake partner lead to the league', async () => {
  const page = await app.open({ path: '/partner/orbita', width: 320, theme: 'dark' })
  await page.getByText('Клуб с видом на небо').waitFor()
  expect(await isTooWide(page)).toBe(false)
  await button(page, 'Кубок в музее клуба').click()
  // The tapped picture has to slide to 16 pixels from the left edge, so the poll waits for the
  // movement to end.
  await expect.poll(async () => (await page.getByAltText('Кубок в музее клуба').boundingBox())?.x).toBe(16)
  expect(await page.locator('.partners-preview[aria-current=true]').getAttribute('aria-label')).toContain('Кубок')
  await button(page, 'К матчам').click()
  await arriveAt(page, league)

  await followLink(page, '/partners')
  await button(page, 'Ледяной мыс').click()
  await page.getByText('Лёд здесь заливают из моря').waitFor()
  await button(page, 'Назад').click()
  await arriveAt(page, '/partners')

  await followLink(page, '/partner/nobody')
  await arriveAt(page, '/404')
  // Back from /404 is the list of partners, as the unknown partner's address has no entry of its
  // own.
  await page.goBack()
  // This partner has no page to open: the tap in the list goes straight to the league.
  await button(page, 'Кубок морей').click()
  await arriveAt(page, league)
})

it('offers to repeat a failed load of a partner, and does not take it for an unknown one', async () => {
  app.expectComplaint(/Out of order|OUT_OF_ORDER/)
  const page = await startWithout('getPartners', '/partner/orbita')
  await page.locator('.main-component').getByText('Out of order').waitFor()
  // A failed load must not end at /404, which is for partners that the loaded list does not hold.
  expect(page.url()).toContain('#/partner/orbita')

  app.backend.mishaps.clear()
  const failure = page.getByRole('dialog', { name: 'Внимание' })
  await failure.waitFor()
  await page.keyboard.press('Escape')
  await failure.waitFor({ state: 'detached' })
  await button(page, 'Повторить').click()
  await page.getByText('Клуб с видом на небо').waitFor()
})

it('opens the landing page by its address, reveals what is scrolled to, and fetches the package', async () => {
  const page = await app.open({ path: '/android', width: 320, theme: 'light' })
  const step = page.locator('.landing-android-fourth__item').first()
  const opacity = () => step.evaluate((element) => getComputedStyle(element).opacity)
  await page.locator('.anim-starter--animated .landing-android-banner').waitFor()
  // The first word is the target and the rest the address, to which the page has added the
  // language.
  expect(await download(page)).toEqual(['_system https://files.example/zarn-demo.apk?l=ru'])
  // The step is below the visible part and still transparent; it may appear only once it is
  // scrolled to.
  expect(await opacity()).toBe('0')
  await step.scrollIntoViewIfNeeded()
  await expect.poll(opacity, { timeout: 10_000 }).toBe('1')
  expect(await isTooWide(page)).toBe(false)

  const hero = page.locator('.landing-android-banner__banner-hero:visible')
  // 719 and 720 are the two sides of the border between the layouts. The locator is resolved anew
  // at each read, so it finds whichever picture is visible at that width.
  await page.setViewportSize({ width: 719, height: 915 })
  expect(await hero.getAttribute('class')).toContain('--mobile')
  await page.setViewportSize({ width: 720, height: 915 })
  expect(await hero.getAttribute('class')).toContain('--desktop')

  await page.locator('.landing-android-header a').click()
  await contentOf(page, 'home').waitFor()
})

it('offers another try when the text with the download button is refused', async () => {
  const page = await startWithout('getCmsContentTranslations', '/android')
  const retry = page.locator('.load-failure button')
  await retry.waitFor()
  app.backend.mishaps.clear()
  await retry.click()
  await page.locator('.landing-android-banner').waitFor()
  expect(await retry.count()).toBe(0)
})

it('fetches the package from the server when no address is configured', async () => {
  const page = await app.open({ path: '/android' })
  await configure(page, /"mobileAppAndroidDownloadUrl":"[^"]*"/, '"mobileAppAndroidDownloadUrl":null')
  // With null in the configuration the address is made from the application's own server and /app.
  expect(await download(page)).toEqual([`_system ${app.address}/app?l=ru`])
  await arriveAt(page, '/android')
})

it('has no landing page when it is switched off', async () => {
  const page = await app.open({ path: '/android' })
  await configure(page, /"isLandingAndroidEnabled":true/, '"isLandingAndroidEnabled":false')
  await arriveAt(page, '/404')
  expect(await page.locator('.landing-android-banner').count()).toBe(0)
})

it.each(['/about', '/faq/account/forgot-password', '/promo/all/coast-cup-race'])(
  'keeps what editors have made for wide screens readable on %s: tables scroll, the rest fits',
  async (path) => {
    const page = await app.open({ path, width: 320 })
    const text = page.locator('.dynamic-content', { has: page.locator('p') }).first()
    await text.waitFor()
    const [table, rest] = await text.evaluate((element) => {
      // The hard spaces keep each cell on one line, so five cells are far wider than the screen of
      // 320.
      const cells = '<td>каждому&nbsp;участнику</td>'.repeat(5)
      element.insertAdjacentHTML('beforeend', `<table><tr>${cells}</tr></table><div>${'слово'.repeat(40)}</div>`)
      // The last two children are the table and the block that have just been added.
      const [table, block] = [...element.children].slice(-2) as [HTMLElement, HTMLElement]
      block.style.width = '900px'
      // The difference is the width that does not fit. The table has to keep its own and scroll,
      // over 300 pixels here, while the text around it must have none, in spite of the block of
      // 900 pixels.
      return [table, element].map((part) => part.scrollWidth - part.clientWidth)
    })
    expect(table).toBeGreaterThan(300)
    expect(rest).toBe(0)
  },
)
