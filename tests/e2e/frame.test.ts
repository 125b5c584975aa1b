/*
 * Tests what surrounds the pages: the bars and the footer, scroll positions, pages kept alive,
 * focus, theme colour and the handling of failures while the application starts. Most of these
 * effects come some time after a navigation, so they are polled, while things that must already
 * hold are read once. Scrolling is tested on a page stretched by an inline height, which gives the
 * tests control over when it is tall enough. For failures at the start, the mishap is planted
 * before the page opens.
 */
import { readFileSync } from 'node:fs'
import type axeCore from 'axe-core'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { AppRouter } from '../../src/core/app/stores/router'
import { RouteName } from '../../src/core/routing/routeNames'
import { contentOf, useApp } from './app'

const app = useApp()
const home = '/?from=test'

const tab = (page: Page, name: string) => page.locator('nav.tab-bar').getByRole('link', { name })
/**
 * Rounded, because browsers may report fractions of a pixel, which would break the exact
 * comparisons.
 */
const scrollTop = (page: Page) => page.evaluate(() => Math.round(window.scrollY))

/** Opens the live page, which is tall before the line has come. */
async function openLongPage() {
  const page = await app.open({ path: '/live' })
  // The height is set on the element around the pages. An empty string takes the inline style away
  // again and leaves the page as tall as its real content.
  const setHeight = (height: string) =>
    page.locator('.main-component').evaluate((element, height) => void (element.style.minHeight = height), height)
  const scrollTo = (top: number) => page.evaluate((top) => window.scrollTo(0, top), top)
  // The page must be tall before anything scrolls, since the browser cuts a scroll position off at
  // the end of the document.
  await setHeight('4000px')
  await page.locator('html.app__content-ready').waitFor()
  return { page, setHeight, scrollTo }
}

it.each([
  { path: home, regions: ['header', 'tab bar', 'footer'] },
  { path: '/search', regions: ['top bar'] },
  { path: '/support', regions: ['top bar', 'tab bar'] },
  { path: '/bets/soccer/russia/league/:event-a-b', regions: ['top bar', 'tab bar', 'footer'] },
])('draws around $path: $regions', async ({ path, regions }) => {
  const page = await app.open({ path: path.replace(':event', String(app.backend.line.liveEvents[0]?.id)) })
  // The counts further down do not wait, so some content has to be there first. An empty page
  // would otherwise seem to have no bars.
  await page.locator('.main-component > *').first().waitFor()
  const known = { header: 'header[role=banner]', 'top bar': '.top-bar', 'tab bar': 'nav.tab-bar', footer: 'footer' }
  // The footer's code comes when a page first draws it.
  if (regions.includes('footer')) await page.locator(known.footer).waitFor()
  const shown = await Promise.all(
    Object.entries(known).map(async ([name, selector]) => ((await page.locator(selector).count()) ? [name] : [])),
  )
  // A region that is missing adds nothing, and the rest keep the order of the keys in known. The
  // regions of each case have to be listed in that same order.
  expect(shown.flat()).toEqual(regions)
})

it('returns to where a page was left, also when its content comes late, and opens a new page at its top', async () => {
  const { page, setHeight, scrollTo } = await openLongPage()
  await scrollTo(1500)
  await tab(page, 'Главная').click()
  await page.waitForURL('**/#/')
  await expect.poll(() => scrollTop(page)).toBe(0)

  await page.goBack()
  await expect.poll(() => scrollTop(page)).toBe(1500)

  await tab(page, 'Главная').click()
  await page.waitForURL('**/#/')
  // Now the page is short when the customer comes back, and 1500 cannot be reached yet. The
  // position must wait until the height returns two steps later, as it would with a list that
  // loads slowly.
  await setHeight('')
  await page.goBack()
  await page.waitForURL('**/#/live')
  await setHeight('4000px')
  await expect.poll(() => scrollTop(page)).toBe(1500)
})

it('keeps the place for the one navigation that asks for it', async () => {
  const { page, scrollTo } = await openLongPage()
  const push = (to: string, saveScrollPosition: boolean) =>
    page.evaluate(
      async ({ to, saveScrollPosition }) => {
        const { __vue_app__: application } = document.querySelector('#app') as unknown as {
          __vue_app__: { config: { globalProperties: { $router: Pick<AppRouter, 'push'> } } }
        }
        // The flag goes along with this single push as an option of the application's own router,
        // so the call has to be made inside the page. Its two values travel as one object because
        // evaluate passes a single argument.
        await application.config.globalProperties.$router.push(to, { saveScrollPosition })
      },
      { to, saveScrollPosition },
    )
  await scrollTo(700)
  await push('/bets', true)
  await contentOf(page, RouteName.SPORTLINE_PREMATCH_EVENTS).waitFor()
  // Read once and not polled: the place must already be right when the new content appears.
  expect(await scrollTop(page)).toBe(700)
  await push('/live', false)
  await contentOf(page, RouteName.SPORTLINE_LIVE_EVENTS).waitFor()
  await expect.poll(() => scrollTop(page)).toBe(0)
  await scrollTo(300)
  // The same target as in the first push, this time without the flag. It must open at its top,
  // which shows that the earlier wish was not remembered.
  await push('/bets', false)
  await expect.poll(() => scrollTop(page)).toBe(0)
})

it('scrolls to the top by a tap on the open page, and leaves room for the bars above and below', async () => {
  const { page, scrollTo } = await openLongPage()
  await scrollTo(900)
  await tab(page, 'Live').click()
  await expect.poll(() => scrollTop(page)).toBe(0)

  // The list grows bit by bit, and takes the button along.
  const button = page.getByRole('button', { name: 'Наверх' })
  const bar = await page.locator('.tab-bar').boundingBox()
  const findEnd = async () => {
    // Focusing an element that has the focus already does nothing. Taking the focus away first
    // makes the browser scroll the button into view at each try, also after the list has pushed it
    // further down.
    await button.blur()
    await button.focus()
    const { y, height } = (await button.boundingBox())!
    return y + height
  }
  // The lower edge of the button may touch the upper edge of the tab bar but not pass it. With a
  // bar that starts at 700, the button has to end at 700 or above.
  await expect.poll(findEnd).toBeLessThanOrEqual(bar!.y)
})

it('keeps the main pages alive and builds the others anew', async () => {
  const page = await app.open({ path: home })
  // What a page has been told stays with the element that it has drawn.
  const mark = (route: string) => contentOf(page, route).evaluate((element) => void (element.dataset['seen'] = 'yes'))
  // An element built anew has no such attribute, so the answer is false without any waiting for a
  // mark.
  const isMarked = async (route: string) => (await contentOf(page, route).getAttribute('data-seen')) === 'yes'
  await mark(RouteName.HOME)
  // The layout chooses the pages 200 ms after it was made; a younger timer of that length ends later.
  await page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 200)))

  await tab(page, 'Поддержка').click()
  await mark(RouteName.SUPPORT)
  await page.goBack()
  expect(await isMarked(RouteName.HOME)).toBe(true)
  await tab(page, 'Поддержка').click()
  // The support page was marked too, but leaving it threw its element away. The home page above
  // kept its own, and with it the mark.
  expect(await isMarked(RouteName.SUPPORT)).toBe(false)
})

it('keeps the place under the header free when the header grows', async () => {
  const page = await app.open({ path: home, customer: '1000001' })
  const contentTop = () => page.locator('.content-wrap').evaluate((element) => element.getBoundingClientRect().top)
  await expect.poll(contentTop).toBe(48)
  await page.evaluate(() => document.documentElement.style.setProperty('--StatusbarHeight', '24px'))
  // The content begins 48 pixels down, and the status bar adds its 24, which makes 72. A fixed
  // distance would leave the content partly under the header.
  await expect.poll(contentTop).toBe(72)
})

it('asks a customer whose record has lost the connection, and goes on with the answer', async () => {
  app.expectComplaint(/Failed to load resource|ERR_|ApiConnectionError/)
  // Only the customer's record is cut off, so the rest of the application can start. The banner is
  // therefore expected even while the question is open.
  app.backend.mishaps.add({ kind: 'offline', operation: 'getUserData' })
  const page = await app.open({ path: home, customer: '1000001' })
  const question = page.getByText('Ошибка соединения')
  await question.waitFor()
  await page.getByRole('banner').waitFor()

  app.backend.mishaps.clear()
  await page.getByRole('button', { name: 'Повторить' }).click()
  await question.waitFor({ state: 'detached' })
  await contentOf(page, RouteName.HOME).waitFor()
  expect(await page.getByRole('button', { name: 'Обновить' }).count()).toBe(0)
})

it.each([
  { operation: 'getUserData', customer: '1000001', effect: 'gives way to the notice' },
  { operation: 'getAvailableForms', effect: 'stays' },
  { operation: 'getNotifications', customer: '1000001', effect: 'stays' },
])('$effect when $operation fails during the first load', async ({ operation, customer, effect }) => {
  const stays = effect === 'stays'
  // The backend does answer, but with an error, unlike the lost connection above. What follows
  // depends on the operation: a failing customer record replaces the whole application by a
  // notice, the others leave it in place.
  app.backend.mishaps.add({ kind: 'answer', operation, answer: { errors: [{ message: 'No' }] } })
  // The spread leaves the key out for a guest, instead of passing a customer that is undefined.
  const page = await app.open({ path: home, ...(customer && { customer }) })
  await (stays ? contentOf(page, RouteName.HOME) : page.getByText('Сайт БК Зарн временно недоступен')).waitFor()
  // The notice or the page has been waited for just before, so an immediate count is enough to
  // tell whether the frame was drawn.
  expect(await page.locator('.tab-bar').count()).toBe(stays ? 1 : 0)
})

it('opens the deposit once from the balance, and the notices from the bell', async () => {
  const page = await app.open({ path: home, customer: '1000001' })
  const banner = page.getByRole('banner')
  const entries = () => page.evaluate(() => window.history.length)
  const before = await entries()
  await banner.getByRole('button', { name: 'Пополнить' }).click()
  await page.waitForURL('**/#/deposits/**')
  // One step must add one entry. If the deposit page redirected by pushing a second address, the
  // length would grow by 2, and Back would lead into the redirect again.
  expect(await entries()).toBe(before + 1)

  await page.goBack()
  await banner.getByRole('button', { name: 'Уведомления' }).click()
  await page.waitForURL('**/#/notifications')
})

it('tells the phone which colour its own bars take, and search engines each fact once', async () => {
  const page = await app.open({ path: home, theme: 'dark' })
  const color = page.locator('meta[name=theme-color]')
  // The colour below is read once, so the theme and the content must have settled first.
  await page.locator('html.app__content-ready.app__theme--dark[lang=ru]').waitFor()
  expect(await color.getAttribute('content')).toBe('rgba(34, 38, 42, 1)')
  await tab(page, 'Поддержка').click()
  // The support page has no header but a top bar, and the colour has to change with it. It is
  // polled because the change follows the navigation.
  await expect.poll(() => color.getAttribute('content')).toBe('rgba(11, 13, 14, 1)')
  expect(await page.locator('meta[name=description]').count()).toBe(1)
})

it.each([{ visitor: 'a guest' }, { visitor: 'a customer', customer: '1000001' }])(
  'has bars that $visitor can use without seeing them',
  async ({ customer }) => {
    const page = await app.open({ path: home, width: 320, ...(customer && { customer }) })
    await page.getByRole('banner').waitFor()
    // Evaluating the source defines axe as a global of the page. The path is relative, so the
    // tests have to be started from the root of the project.
    await page.evaluate(readFileSync('node_modules/axe-core/axe.min.js', 'utf8'))
    const faults = await page.evaluate(async () => {
      const { axe } = globalThis as unknown as { axe: typeof axeCore }
      const { violations } = await axe.run({ include: ['header', '.tab-bar', 'footer'] })
      // One line for each faulty element, with the rule and its markup, so a failed comparison
      // with the empty list already tells what to look at.
      return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
    })
    expect(faults).toEqual([])
  },
)

it('puts the focus on the heading of a new page, unless somebody uses a field or a filter there', async () => {
  const page = await app.open({ path: home })
  // The heading matches only while it has the focus and only by its full text. The waits below ask
  // for attached instead of visible, because the heading need not be seen to be read out.
  const heading = (text: string) => page.locator('h1:focus', { hasText: new RegExp(`^${text}$`) })
  await page.locator('.page-heading').waitFor({ state: 'attached' })

  await tab(page, 'Live').click()
  await heading('Live').waitFor({ state: 'attached' })
  const filter = page.locator('.sport-event-list-filter__item').nth(3)
  await filter.click()
  await page.waitForURL('**/#/live/*')
  // The check is that nothing happens, which cannot be polled. The pause gives a mistaken move of
  // the focus time to take place.
  await page.waitForTimeout(200)
  expect(await filter.evaluate((element) => element === document.activeElement)).toBe(true)

  await page.getByRole('button', { name: 'Меню' }).click()
  await page.getByRole('dialog', { name: 'Меню' }).getByRole('link', { name: 'Линия' }).first().click()
  // An open dialog holds the focus, so the heading can be expected to get it only after the menu
  // has gone.
  await page.getByRole('dialog', { name: 'Меню' }).waitFor({ state: 'detached' })
  await heading('Линия').waitFor({ state: 'attached' })

  for (const [path, title] of [
    ['/support', 'Служба поддержки'],
    ['/404', 'Страница не найдена'],
  ] as const) {
    await page.evaluate((path) => (location.hash = path), path)
    await heading(title).waitFor({ state: 'attached' })
  }
  // The exception to the rule: the search page puts the focus into its input, so that the customer
  // can type at once.
  await page.evaluate(() => (location.hash = '/search'))
  await page.locator('.content-wrap--search input:focus').waitFor()
})
