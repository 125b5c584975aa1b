/*
 * Checks how the application starts: what it requests and loads, what a guest and a customer see,
 * and where it ends when the network, the server, a script or the session fails. The tests steer a
 * start from two sides, through the back end's mishaps and through route handlers on the page.
 * Where a start has to be watched or disturbed from its first request, the test opens the page
 * once, sets up its handlers and then loads the page again.
 */
import { readdirSync } from 'node:fs'
import { basename } from 'node:path'
import type { Page, Request } from 'playwright-core'
import { expect, it, onTestFinished } from 'vitest'
import { RouteName } from '../../src/core/routing/routeNames'
import { contentOf, useApp } from './app'

const app = useApp()

interface DebuggingApi {
  isDevIP: true
  metaInfo: { title: string }
  routeName: Record<string, string>
  user: { isLoggedIn: () => boolean }
  router: { push: (name: string) => Promise<unknown> }
  errors: { apiAccessDeniedError: () => void }
}

/**
 * Matches by the beginning of the path, so `/api-1` and `/api-2/time` count, while scripts under
 * `/assets/` do not.
 */
const isApiCall = (request: Request) => new URL(request.url()).pathname.startsWith('/api-')
/** The operations of a batch, or the path of another request. */
const namesOf = (request: Request) =>
  [...(request.postData() ?? '').matchAll(/"(?:query|mutation) (\w+)/g)].map(([, name = '']) => name)
/**
 * A POST gives one entry for each named operation in its body, so a batch of three counts as
 * three; a POST that names none adds nothing.
 */
const describeCall = (request: Request) =>
  request.method() === 'POST' ? namesOf(request) : [new URL(request.url()).pathname]
/**
 * The array comes back at once and goes on filling while the page sends requests, so it has to be
 * polled or read late. Calls from before the listener was attached are not in it.
 */
const countCalls = (page: Page) => {
  const calls: string[] = []
  page.on('request', (request) => isApiCall(request) && calls.push(...describeCall(request)))
  return calls
}

it('opens as a guest, with the menu that the server sends', async () => {
  const page = await app.open({ path: '/live' })
  await page.getByRole('banner').waitFor()
  expect(await page.locator('nav.tab-bar').getByRole('link').count()).toBeGreaterThan(3)
  expect(await page.title()).not.toBe('')
})

it('opens as a customer', async () => {
  const page = await app.open({ customer: '1000001', path: '/profile' })
  await contentOf(page, RouteName.PROFILE).waitFor()
  expect(new URL(page.url()).hash).toBe('#/profile')
})

it('asks for all that the start needs at once, and for nothing of a page before', async () => {
  const page = await app.open({ path: '/live', theme: 'dark' })
  await page.getByRole('banner').waitFor()
  const address = page.url()
  // What accompanies the first page asks a little later, and would be taken for calls of the next start.
  await page.goto('about:blank')

  // The Promise constructor runs its function immediately, so `answer` is the real resolver before
  // the first request can arrive.
  let answer = () => {}
  const answers = new Promise<void>((resolve) => (answer = resolve))
  // Every API call is held until `answer()` runs, so the list can contain only calls that needed
  // no earlier answer. `fallback` then passes the request to handlers registered before this one,
  // which `continue` would skip.
  await page.route(/\/api-/, async (route) => {
    await answers
    await route.fallback()
  })
  const calls = countCalls(page)
  await page.goto(address)
  const initial = [
    '/api-2/time',
    'getApiSettings',
    'getNavigationConfig',
    'getRootSettings',
    'getRoutingConfigs',
    'getSiteConfigSettings',
    'getTranslations',
  ]
  // Sorting a copy keeps the order of sending out of the comparison, while a doubled or additional
  // name among the recorded calls still makes the lists differ.
  await expect.poll(() => [...calls].sort()).toEqual(initial)
  // Has to stand before `answer()`: while the answers are held back, nothing may be mounted yet.
  expect(await page.locator('#app > *').count()).toBe(0)
  answer()
  await page.getByRole('banner').waitFor()
})

it("starts also when the code of the frame comes behind the server's answers", async () => {
  const page = await app.open({ path: '/live' })
  await page.getByRole('banner').waitFor()
  // The wait begins before the reload, or the response could pass unnoticed. Awaiting it here
  // would block the test, because only the reload sends the request.
  const hasMenus = page.waitForResponse((response) => namesOf(response.request()).includes('getNavigationConfig'))
  // The lookahead exempts the entry script: `/assets/index-ab12.js` passes at once, while
  // `/assets/Other-ab12.js` waits for the menus. The request for the menus has to go out while the
  // other scripts are held, or both sides would wait for each other.
  await page.route(/\/assets\/(?!index-)[^/]+\.js$/, async (route) => {
    await hasMenus
    await route.continue()
  })
  await page.reload()
  await expect.poll(() => page.locator('nav.tab-bar').getByRole('link').count()).toBeGreaterThan(3)
})

it('loads no code of pages that are not open', async () => {
  const routeFiles = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((path) => /\/route\/\w+\.(vue|ts)$/.test(path))
    .map((path) => basename(path).replace(/\.\w+$/, ''))
    // No page, but what stands in the place of one.
    .filter((name) => name !== 'VEmpty')
  const page = await app.open({ path: '/about' })
  await page.getByText('О компании').first().waitFor()
  const loaded = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  // Takes the name before the hyphen and the eight characters of the hash, so
  // `/assets/VCmsContent-Ab3x9ZkQ.js` gives `VCmsContent`. Addresses of another form give
  // undefined, which equals no route file.
  const scripts = loaded.map((address) => /([^/]+)-[\w-]{8}\.js$/.exec(address)?.[1])
  // Filters the route files by the loaded scripts and not the reverse, so shared chunks that
  // belong to no route do not disturb the list.
  expect(routeFiles.filter((name) => scripts.includes(name)).sort()).toEqual([
    'DefaultTopBarRouteComponent',
    'VCmsContent',
  ])
})

it('says within seconds that there is no connection, and starts once there is one', async () => {
  app.expectComplaint(/Failed to load resource|ERR_|ApiConnectionError|Start App Error/)
  app.backend.mishaps.add({ kind: 'offline' })
  const page = await app.open({ path: '/live' })
  await page.getByText('Ошибка соединения').waitFor({ timeout: 10_000 })
  // Attached is enough: the icon has to be in the document, whether or not the `use` element has a
  // visible box of its own.
  await page.locator('use[href="#icon-connection-lost"]').waitFor({ state: 'attached' })

  app.backend.mishaps.clear()
  await page.getByRole('button', { name: 'Обновить' }).click()
  await page.getByRole('banner').waitFor()
  await page.locator('nav.tab-bar').waitFor()
  expect(await page.getByText('Ошибка соединения').count()).toBe(0)
})

it('brings all code that a gap right after the first screen has kept away', async () => {
  app.expectComplaint(/Failed to load resource/)
  const page = await app.open({ customer: '1000001', path: '/live' })
  await page.getByRole('banner').waitFor()
  const missing = new Set<string>()
  let isOnline = false
  // Each request is judged on its own: it passes before the first screen is there, is aborted
  // after that, and passes again once `isOnline` is true. An address leaves the set when a later
  // attempt goes through, so an empty set means that every refused script has been asked for
  // again.
  await page.route('**/assets/*.js', async (route) => {
    const address = route.request().url()
    const hasFirstScreen = await page
      .evaluate(() => document.documentElement.classList.contains('app__content-ready'))
      // The old page is on its way out.
      .catch(() => false)
    if (isOnline || !hasFirstScreen) {
      missing.delete(address)
      return route.continue()
    }
    missing.add(address)
    return route.abort()
  })
  await page.reload()
  // Shows that the gap has really hit something; otherwise the empty set expected below would
  // prove nothing.
  await expect.poll(() => missing.size).toBeGreaterThan(5)
  // Keeps the gap open a little longer, so that attempts made in the meantime fail as well.
  await page.waitForTimeout(2000)
  isOnline = true
  await expect.poll(() => [...missing], { timeout: 20_000 }).toEqual([])
  // Handlers may still be running at the end of the test, and `ignoreErrors` keeps their late
  // failures out of its result.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

// The third case also takes away `SimpleApp`, and the text expected then is the one of the first
// case, not that of the second.
it.each([
  { missing: 'the settings of the build', file: /scripts\/config\.js/, says: 'Не удалось запустить' },
  { missing: 'the first page', file: /\/VCmsContent-/, says: 'временно недоступен' },
  { missing: 'the page and the one for failures', file: /\/(VCmsContent|SimpleApp)-/, says: 'Не удалось запустить' },
])('ends on a page with a way out when $missing cannot be loaded', async ({ file, says }) => {
  app.expectComplaint(/./)
  const page = await app.open({ path: '/live' })
  await page.getByRole('banner').waitFor()
  await page.route(file, (route) => route.abort())
  // The new query forces a full load. With the same address and only another hash, the browser
  // would keep the running document and its loaded scripts, and the blocked file would not be
  // missed.
  await page.goto(`${app.address}/?again#/about`)
  await page.getByText(says).waitFor()

  // Lifted before the button is pressed, so that the new attempt can load the file.
  await page.unroute(file)
  await page.getByRole('button', { name: /Повторить|Обновить/ }).click()
  await page.getByText('О компании').first().waitFor()
  expect(await page.getByText(says).count()).toBe(0)
})

it.each(['/live', '/profile'])(
  'begins as a guest, who is told, when the session ends under the start at %s',
  async (path) => {
    const page = await app.open({ customer: '1000001', path: '/about' })
    await page.getByText('О компании').first().waitFor()
    await page.route(/\/api-1/, async (route) => {
      // The settings have named the customer by then.
      if (namesOf(route.request()).includes('getUserData')) app.backend.mishaps.add({ kind: 'session-ended' })
      // Comes after the mishap is set, so that `getUserData` itself already meets the ended
      // session.
      await route.fallback()
    })
    await page.goto(`${app.address}/?again#${path}`)
    await page.getByText('Сеанс завершён').waitFor()
    await page.getByRole('banner').getByText('Войти').waitFor()
    expect(await page.getByText('временно недоступен').count()).toBe(0)
  },
)

it.each([
  { kind: 'http503', operation: 'getSiteConfigSettings' },
  { kind: 'malformed', operation: 'getNavigationConfig' },
] as const)('leaves the server in peace behind the page for a failed start ($kind)', async (mishap) => {
  app.expectComplaint(/503|not started/)
  app.backend.mishaps.add(mishap)
  const page = await app.open({ path: '/live', hasClock: true })
  await page.getByText('временно недоступен').waitFor()
  const calls = countCalls(page)
  // Moves the page's clock forward by two minutes and fires the timers due on the way, so a retry
  // on a timer would show up here without a real wait.
  await page.clock.runFor('02:00')
  expect(calls.filter((name) => name !== 'doSaveLog')).toEqual([])
})

it('shows the pages of the first start in place of the page that was asked for', async () => {
  const page = await app.open({ path: '/about', isFirstStart: true })
  await page.getByText('Бонус для новых игроков').waitFor()
  await page.getByRole('button', { name: 'Далее' }).click()
  await page.getByText('Выберите тему').waitFor()
  await page.getByRole('button', { name: 'Далее' }).click()
  await expect.poll(() => new URL(page.url()).hash).toBe('#/flow-login')

  // Another query makes this a second full start, and now the requested page has to open without
  // the introductory ones.
  await page.goto(`${app.address}/?later#/about`)
  await page.getByText('О компании').first().waitFor()
})

it('gives titles their texts when these arrive late', async () => {
  const answer = {
    data: { queries: { system: { getTranslationBundleByKeys: { ts: 1, data: { translations: [] } } } } },
  }
  // The request succeeds but brings an empty list, so the page opens with a title that has no text
  // yet and shows underscores.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getTranslations', answer })
  const page = await app.open({ path: '/about' })
  await page.getByRole('heading', { name: '_____' }).waitFor()
  app.backend.mishaps.clear()
  // Sent only after the mishap is gone, so that the real texts can arrive; the title has to change
  // on the open page, without a reload.
  await app.dispatch(page, 'SYNC_STORE_STATE')
  await expect.poll(() => page.getByRole('banner').getByRole('heading').textContent()).toBe('О компании')
})

it('lets developers look into the application, and nobody else', async () => {
  // `getOwnPropertyNames` also lists members that are not enumerable, which `Object.keys` would
  // leave out.
  const readMembers = (page: Page) =>
    page.evaluate(() => Object.getOwnPropertyNames((window as unknown as { mainApp: object }).mainApp).sort())
  const common = ['dispatch', 'translate']
  const stranger = await app.open({ path: '/about' })
  await stranger.getByText('О компании').first().waitFor()
  expect(await readMembers(stranger)).toEqual(common)

  app.backend.world.isDeveloper = true
  // Runs after a failure too, so the flag does not outlive this test.
  onTestFinished(() => void (app.backend.world.isDeveloper = false))
  const page = await app.open({ path: '/about', customer: '1000001' })
  await page.waitForFunction(() => (window as { mainApp?: Partial<DebuggingApi> }).mainApp?.isDevIP)
  await page.getByText('О компании').first().waitFor()
  const found = await page.evaluate(async () => {
    const { mainApp } = window as unknown as { mainApp: DebuggingApi }
    // Running the action inside `then` turns a synchronous throw into a rejection, whose message
    // is returned. An action that succeeds gives its own result instead, and the comparison below
    // fails.
    const refusal = (action: () => unknown) =>
      Promise.resolve()
        .then(action)
        .catch((error: Error) => error.message)
    // The order matches the five expectations below. The second entry is `false` if the map of
    // names is not frozen, and the home route's name if it is.
    return [
      mainApp.metaInfo.title,
      Object.isFrozen(mainApp.routeName) && mainApp.routeName['HOME'],
      mainApp.user.isLoggedIn(),
      await refusal(() => (mainApp.metaInfo = { title: '' })),
      await mainApp.router.push('no-such-page').catch(() => 'refused'),
    ]
  })
  expect(found).toEqual([
    expect.stringContaining('Зарн'),
    'home',
    true,
    'Cannot redefine readonly property "metaInfo".',
    'refused',
  ])
  await page.evaluate(() => (window as unknown as { mainApp: DebuggingApi }).mainApp.errors.apiAccessDeniedError())
  await page.getByText('Сеанс завершён').waitFor()
})
