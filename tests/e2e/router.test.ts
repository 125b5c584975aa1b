/*
 * Drives the real application in a browser and checks at which address its router settles after
 * links, steps back, logins, logouts and failures. The tests share one `app`, whose backend can be
 * told to answer slowly, wrongly or not at all, while requests for the code of pages are held or
 * aborted in the browser itself. Addresses are mostly polled, because navigation ends some time
 * after the tap that began it. Where order matters, a test arranges the delay or failure first and
 * only then navigates.
 */
import { chromium, type Page } from 'playwright-core'
import { expect, it, onTestFinished } from 'vitest'
import { findBrowser } from '../../tools/browser.mjs'
import { useApp } from './app'
import { holdPages } from './steps'

const app = useApp()

/**
 * Returns a function, so that `expect.poll` can read the address again and again; `pathOf(page)()`
 * reads it once, without waiting. For `…/#/about?bcode=X1` the result is `/about?bcode=X1`, and
 * without a hash it is an empty string.
 */
const pathOf = (page: Page) => () => new URL(page.url()).hash.slice(1)
/** A cross closes what lies over an ordinary page; an arrow leads back to another such page. */
const expectSign = (page: Page, sign: 'cross' | 'arrow-left') =>
  page.locator(`.top-bar use[href="#icon-${sign}"]`).waitFor({ state: 'attached' })

/**
 * Waits for the class that marks the content as ready. A test that must act during the start calls
 * `app.open` itself, as this wait would let the moment pass. Without a customer the key is left
 * out of the options altogether.
 */
async function openPage(path: string, customer?: string) {
  const page = await app.open({ path, ...(customer && { customer }) })
  await page.locator('html.app__content-ready').waitFor()
  return page
}

/** Taps a link of the page, as a text of the server may hold it. */
const follow = (page: Page, path: string) =>
  page.evaluate((address) => {
    // The link has to be in the document while it is clicked, or the click would not bubble up to
    // listeners there. `click()` runs them before it returns, so the link can go right afterwards.
    const link = document.body.appendChild(document.createElement('a'))
    link.href = address
    link.click()
    link.remove()
  }, path)

/**
 * Waits for each address before the next tap, so that each page gets its own step in the history.
 * It suits only paths that keep their address: a guest's `/profile` ends at `/login` and would
 * fail here, so such tests use `follow`.
 */
async function visit(page: Page, ...paths: string[]) {
  for (const path of paths) {
    await follow(page, path)
    await expect.poll(pathOf(page)).toBe(path)
  }
}

type Verbs = Record<'closeModal' | 'replaceModal' | 'forceBack' | 'back' | 'push', (...values: unknown[]) => unknown>

/** Calls the application's router, which every component has. */
const navigate = (page: Page, verb: keyof Verbs, ...values: unknown[]) =>
  page.evaluate(
    async ([verb, values]) => {
      // Vue leaves the application on the element it was mounted on, which gives access to the
      // router without any help from the page. Values must survive serialization on their way into
      // the browser, and the verb's result is not returned, so it need not.
      const place = document.querySelector('#app') as unknown as {
        __vue_app__: { config: { globalProperties: { $router: Verbs } } }
      }
      await place.__vue_app__.config.globalProperties.$router[verb](...values)
    },
    [verb, values] as const,
  )

it('opens a link that arrives while the settings load', async () => {
  app.backend.mishaps.add({ kind: 'slow', operation: 'getSiteConfigSettings', ms: 1_000, times: 1 })
  const page = await app.open({ path: '/live' })
  await page.evaluate(() => (location.hash = '#/about'))
  await page.getByText('О компании').first().waitFor()
  await expect.poll(pathOf(page)).toBe('/about')
})

it('opens a link that arrives while the first page loads', async () => {
  const page = await openPage('/404')
  // The resolver is taken out of the promise, so the test itself decides when the held request may
  // go on. A promise runs its executor at once, so `open` is already the real one on the next
  // line.
  let open = () => {}
  const isOpen = new Promise<void>((resolve) => (open = resolve))
  // Listening starts before the reload, as the request could otherwise pass unseen. It is awaited
  // only after the reload, since nothing would ask for the code before.
  const asked = page.waitForRequest(/\/NotFoundErrorRoutePage-/)
  await page.route(/\/NotFoundErrorRoutePage-/, (route) => isOpen.then(() => route.continue()))
  // The page's code is asked for so early that the browser counts it among what the window loads.
  await page.reload({ waitUntil: 'commit' })
  await asked
  await page.evaluate(() => (location.hash = '#/about'))
  await page.getByText('О компании').first().waitFor()
  // The code of the first page arrives only now, when "/about" is already on the screen, and must
  // not take the address back.
  open()
  await expect.poll(pathOf(page)).toBe('/about')
})

it.each(['/about', '#/about'])(
  'keeps the way back from a link to "%s", and says by a sign where it leads',
  async (link) => {
    const page = await openPage('/live')
    await follow(page, link)
    await expect.poll(pathOf(page)).toBe('/about')
    await expectSign(page, 'cross')
    await page.getByRole('link', { name: 'приходите в гости' }).click()
    await expect.poll(pathOf(page)).toBe('/contacts')
    await expectSign(page, 'arrow-left')
    // The page already stands at this address, so the tap must add no step: a single tap on the
    // arrow below still has to lead to "/about".
    await visit(page, '/contacts')

    await page.locator('.top-bar button').first().click()
    await expect.poll(pathOf(page)).toBe('/about')
    await expectSign(page, 'cross')
    await page.locator('.top-bar button').first().click()
    await expect.poll(pathOf(page)).toBe('/live')
  },
)

it('says why a page cannot be opened, also when its address was changed by hand', async () => {
  const page = await openPage('/live')
  const answer = { errors: [{ extensions: { errorCode: 'CLOSED', message: 'Игр нет' } }] }
  // The server's own text must reach the dialog, so the answer carries one that the application
  // could not produce by itself.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getEgsGroups', answer, times: 1 })
  await page.evaluate(() => (location.hash = '#/quick-bets/cards'))
  await expect.poll(() => page.getByRole('dialog').innerText()).toContain('Игр нет')
})

it('keeps parameters of the start, and the element that the address names', async () => {
  const page = await openPage('/live')
  // Parameters before the hash belong to the start, not to the route. The expected address takes
  // over `bcode`, drops `pr` and keeps `#part2`. The next page then keeps `bcode` but not the
  // element, which belonged to "/about" alone.
  await page.goto(`${app.address}/?bcode=X1&pr=1#/about#part2`)
  await page.getByText('О компании').first().waitFor()
  await expect.poll(pathOf(page)).toBe('/about?bcode=X1#part2')
  await follow(page, '/contacts')
  await expect.poll(pathOf(page)).toBe('/contacts?bcode=X1')
})

// In the second row the guest asks for "/profile" and then for "/notifications"; only the later
// wish may be fulfilled after the login.
it.each([
  { wanted: '/profile', before: [] },
  { wanted: '/notifications', before: ['/profile'] },
])(
  'takes a customer who logs in to $wanted, which they wanted last, and never back to the login',
  async ({ wanted, before }) => {
    const page = await openPage('/live')
    for (const path of [...before, wanted]) {
      await follow(page, path)
      await expect.poll(pathOf(page)).toBe('/login')
    }
    // Requests of the context share its cookies with the page, so this session is the page's own.
    // The page has taken no part in the request, and the event on the next line tells it about the
    // login.
    await page.context().request.post(`${app.address}/backend/session`, { data: { login: '1000001' } })
    await app.dispatch(page, 'USER_LOGIN')
    await expect.poll(pathOf(page)).toBe(wanted)
    // One step back must reach "/live", so neither the login nor an earlier wish may have left a
    // step in the history.
    await page.goBack()
    await expect.poll(pathOf(page)).toBe('/live')
  },
)

// A guest on the way to the registration becomes a customer, and a customer on the way to the
// profile becomes a guest. In both rows the path was right when tapped and is wrong once its code
// arrives.
it.each([
  { change: 'begins', customer: undefined, path: '/registration', next: '1000001', opens: '/' },
  { change: 'ends', customer: '1000001', path: '/profile', next: undefined, opens: '/login' },
])(
  'leads from $path to $opens when a session $change while its code loads',
  async ({ customer, path, next, opens }) => {
    const page = await openPage('/live', customer)
    // The code stays held until `release()`, which must come after the event, or the page could
    // open before the session has changed.
    const release = await holdPages(page)
    await follow(page, path)
    if (next) await page.context().request.post(`${app.address}/backend/session`, { data: { login: next } })
    else app.backend.mishaps.add({ kind: 'session-ended' })
    await app.dispatch(page, next ? 'USER_LOGIN' : 'SYNC_STORE_STATE')
    release()
    await expect.poll(pathOf(page)).toBe(opens)
  },
)

it('gets past a page that a logout has closed', async () => {
  app.backend.world.isDeveloper = true
  // Runs also when the test fails, so the flag does not stay on in the backend.
  onTestFinished(() => void (app.backend.world.isDeveloper = false))
  const page = await openPage('/live', '1000001')
  await visit(page, '/profile', '/about')
  // As long as there is no user, the function returns undefined and is tried again. Once there is
  // one, its logout is awaited before the returned object ends the wait.
  await page.waitForFunction(async () => {
    const { mainApp } = window as unknown as { mainApp: { user?: { logout: () => Promise<void> } } }
    await mainApp.user?.logout()
    return mainApp.user
  })
  // The history holds "/live", "/profile" and "/about". The first step back meets the closed
  // profile and shows the login; the second must get below it instead of being led to the login
  // again.
  await page.goBack()
  await expect.poll(pathOf(page)).toBe('/login')
  await page.goBack()
  await expect.poll(pathOf(page)).toBe('/live')
})

it('follows the last of several taps, and calls none of them a failure', async () => {
  const page = await openPage('/live')
  const countRecords = () => app.backend.journal.count('doSaveLog')
  const before = countRecords()
  // All four taps happen in one call, so no navigation can finish between them. "/profile" is
  // among them because it would lead a guest to the login.
  await page.evaluate(() => {
    for (const path of ['/about', '/profile', '/contacts', '/docs']) {
      const link = document.body.appendChild(document.createElement('a'))
      link.href = path
      link.click()
    }
  })
  await expect.poll(pathOf(page)).toBe('/docs')
  expect(await page.getByRole('dialog').count()).toBe(0)
  expect(countRecords()).toBe(before)
  // "/live" lies directly below "/docs", so the three overtaken taps have left no steps behind.
  await page.goBack()
  await expect.poll(pathOf(page)).toBe('/live')
})

it('goes one page back for two taps on the cross, however late that page comes', async () => {
  const page = await openPage('/live')
  await visit(page, '/about', '/support')
  // The reload makes the browser forget the code it has loaded, so going back to "/about" has to
  // ask for it again and the route below has something to hold.
  await page.reload()
  const cross = page.locator('.top-bar button').first()
  await cross.waitFor()
  let open = () => {}
  const isOpen = new Promise<void>((resolve) => (open = resolve))
  await page.route(/\/VCmsContent-/, (route) => isOpen.then(() => route.continue()))

  await cross.click()
  await expect.poll(pathOf(page)).toBe('/about')
  // The address is already "/about" but its content is still held, so this tap belongs to the page
  // that was left. If it counted, the customer would end at "/live".
  await cross.click()
  open()
  await page.getByRole('heading', { name: 'О компании' }).waitFor()
  expect(pathOf(page)()).toBe('/about')
})

it('gives a step back to the dialog over the page first', async () => {
  const page = await openPage('/live')
  await visit(page, '/about')
  await page.evaluate(() => {
    const { mainApp } = window as unknown as { mainApp: { dispatch: (event: string, payload: object) => void } }
    mainApp.dispatch('API_ERROR', { error: new Error('Something broke') })
  })
  await page.getByText('Something broke').waitFor()
  // The first step only closes the dialog and leaves the address alone; the second leaves the
  // page.
  await page.goBack()
  await page.getByText('Something broke').waitFor({ state: 'detached' })
  await expect.poll(pathOf(page)).toBe('/about')
  await page.goBack()
  await expect.poll(pathOf(page)).toBe('/live')
})

// Each row starts with "/live", "/about" and "/contacts" in the history. `closeModal` drops the
// upper two, `replaceModal` puts its target in their place, and both ways back drop "/contacts"
// alone. "/profile" ends at the login, as there is no customer. Where `back` is undefined, "/live"
// is on top again and the test has no step to check below it.
it.each([
  { verb: 'closeModal', target: undefined, path: '/live', back: undefined },
  { verb: 'replaceModal', target: '/docs', path: '/docs', back: '/live' },
  { verb: 'replaceModal', target: '/profile', path: '/login', back: '/live' },
  { verb: 'back', target: undefined, path: '/about', back: '/live' },
  { verb: 'forceBack', target: undefined, path: '/about', back: '/live' },
] as const)('leaves two pages over an ordinary one by $verb $target', async ({ verb, target, path, back }) => {
  const page = await openPage('/live')
  await visit(page, '/about', '/contacts')
  await navigate(page, verb, ...(target ? [target] : []))
  await expect.poll(pathOf(page)).toBe(path)
  if (!back) return
  await page.goBack()
  await expect.poll(pathOf(page)).toBe(back)
})

it('closes to the page below also when another page once stood in between', async () => {
  const page = await openPage('/live')
  await visit(page, '/about', '/')
  await page.goBack()
  await expect.poll(pathOf(page)).toBe('/about')
  // Opening "/contacts" from "/about" discards the "/" that lay ahead in the history. What remains
  // is "/live", "/about", "/contacts" and "/docs", so closing must lead to "/live" and not to the
  // home page visited in between.
  await visit(page, '/contacts', '/docs')
  await navigate(page, 'closeModal')
  await expect.poll(pathOf(page)).toBe('/live')
})

it('closes to the home page when the visit has shown only pages with a top bar', async () => {
  const page = await openPage('/about')
  await visit(page, '/contacts')
  await navigate(page, 'closeModal')
  await expect.poll(() => page.url()).toBe(`${app.address}/#/`)
})

// A start has no earlier page to return to, so the pages for failures lead home here, while the
// next test sees them lead back to "/live".
it.each([
  { address: '/nowhere', path: '/404' },
  { address: '/connection-lost', path: '/' },
  { address: '/503', path: '/' },
  { address: '/top/football', path: '/' },
  { address: '/reload-route', path: '/' },
  { address: '/dev-tools', path: '/404' },
])('opens $path when the application starts at $address', async ({ address, path }) => {
  const page = await openPage(address)
  await expect.poll(pathOf(page)).toBe(path)
})

it('goes on from a page for failures to where the customer was', async () => {
  const page = await openPage('/live')
  for (const path of ['/connection-lost', '/503']) {
    await visit(page, path)
    await page.getByRole('button', { name: /Повторить|Обновить/ }).click()
    await expect.poll(pathOf(page)).toBe('/live')
  }
})

it('builds a page anew when asked to', async () => {
  const page = await openPage('/live')
  // The id marks this very element. A page that was merely updated in place would keep it, so its
  // disappearance proves that the page was built anew.
  await page
    .locator('.main-component > *')
    .first()
    .evaluate((element) => void (element.id = 'before'))
  await follow(page, '/reload-route')
  await page.locator('#before').waitFor({ state: 'detached' })
  await expect.poll(pathOf(page)).toBe('/live')
})

it.each([
  { way: 'on the same page', isEnabled: false },
  { way: 'by a new start, where other domains can take over', isEnabled: true },
])('opens a page whose code was lost, once the customer tries again: $way', async ({ isEnabled }) => {
  app.expectComplaint(/Failed to load resource|Failed to fetch|ERR_FAILED/)
  const page = await openPage('/live')
  await page.evaluate((isEnabled) => void (window.NativeApp!.config.backup!.isEnabled = isEnabled), isEnabled)
  await page.route(/\/VCmsContent-/, (route) => route.abort())
  await follow(page, '/about')
  const retry = page.getByRole('button', { name: 'Повторить' })
  await retry.waitFor()
  // The failed page must not have changed the address while the customer is asked to try again.
  expect(pathOf(page)()).toBe('/live')
  await page.unroute(/\/VCmsContent-/)
  await retry.click()
  await expectSign(page, 'cross')
  expect(pathOf(page)()).toBe('/about')
  await page.locator('.top-bar button').first().click()
  await expect.poll(pathOf(page)).toBe('/live')
})

it('opens a page whose code was lost on a web view that remembers the failure', async () => {
  app.expectComplaint(/Failed to load resource|Failed to fetch|ERR_FAILED/)
  // The switch counts only at launch, so this test needs a browser of its own. With the feature
  // off, a module that failed to load stays failed for its address, and merely importing it again
  // cannot help.
  const browser = await chromium.launch({
    executablePath: findBrowser()!,
    args: ['--disable-blink-features=ModuleMapDoNotCacheFailedFetch'],
  })
  onTestFinished(() => browser.close())
  const page = await app.open({ path: '/404', browser })
  await page.locator('html.app__content-ready').waitFor()
  // The pattern ends in `js`, so a style sheet of the same name still loads and only the script is
  // lost.
  await page.route(/\/VCmsContent-.*js$/, (route) => route.abort())
  await follow(page, '/about')
  const retry = page.getByRole('button', { name: 'Повторить' })
  await retry.waitFor()
  await page.unrouteAll()
  await retry.click()
  await page.getByRole('heading', { name: 'О компании' }).waitFor()
  expect(pathOf(page)()).toBe('/about')
})
