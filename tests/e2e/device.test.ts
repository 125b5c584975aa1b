/*
 * Runs the application against phones of many kinds: without plug-ins, broken, silent, started by
 * a link, or no phone at all but a browser. Most tests open a page, plant a changed set of
 * plug-ins that takes effect at the next load, and reload; the others call the browser's own
 * replacements directly. Functions given to evaluate or to the init script run in the page, so
 * they see none of the test's variables and get what they need as an argument. Results come back
 * as plain values, through marks on the document or through an exposed function.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()

/** Starts the application on a phone that `fill` makes before the page's own scripts run. */
async function openOnPhone<Argument>(path: string, fill: (argument: Argument) => void, argument: Argument) {
  const page = await app.open({ path })
  // An init script acts only on later loads, hence the reload below. It runs again at each further
  // load of the page.
  await page.addInitScript(fill as (argument: unknown) => void, argument)
  await page.reload()
  return page
}

const routeOf = (page: Page) => new URL(page.url()).hash
const expectEarlyLog = () => app.expectComplaint(/^LOGGING CALLED WITH DEFAULT PARAMETERS/)

it.each([
  { phone: 'has no plug-ins', answer: 'none' },
  { phone: 'fails at once in everything', answer: 'throw' },
  { phone: 'refuses everything', answer: 'reject' },
  { phone: 'never answers', answer: 'hang' },
] as const)('opens on a phone that $phone', async ({ answer }) => {
  expectEarlyLog()
  app.expectComplaint(/Error: broken/)
  const fill = (kind: typeof answer) => {
    const answers = {
      none: undefined,
      throw: () => {
        throw new Error('broken')
      },
      reject: () => Promise.reject(new Error('broken')),
      hang: () => new Promise(() => {}),
    }
    // Reading a member succeeds and only calling it throws, rejects or hangs, as a real plug-in
    // would. `version` is no function and reads as undefined.
    const plugin = new Proxy({}, { get: (_, member) => (member === 'version' ? undefined : answers[kind]) })
    window.phonePlugins = new Proxy({}, { get: () => (kind === 'none' ? null : plugin) })
  }
  const page = await openOnPhone('/about', fill, answer)
  await page.getByText('О компании').first().waitFor()
  // Reaching the page is not enough: the notice of a failed start must not be there either.
  expect(await page.getByText('временно недоступен').count()).toBe(0)
})

it.each([
  { start: 'good', says: 'О компании' },
  { start: 'failed', says: 'временно недоступен', fails: 'getSiteConfigSettings' },
])('takes the splash screen away after a $start start', async ({ says, fails }) => {
  app.expectComplaint(/503|not started/)
  if (fails) app.backend.mishaps.add({ kind: 'http503', operation: fails })
  const fill = (className: string) => {
    // This plug-in hides nothing and leaves a mark on the root element instead, which the test can
    // read from outside.
    window.phonePlugins!.splashScreen = { hide: () => document.documentElement.setAttribute('data-splash', className) }
  }
  const page = await openOnPhone('/about', fill, 'gone')
  await page.getByText(says).first().waitFor()
  await expect.poll(() => page.locator('html').getAttribute('data-splash')).toBe('gone')
})

it('opens the page of the link that has started it, and goes on from there to those of later links', async () => {
  expectEarlyLog()
  const fill = (first: string) => {
    window.phonePlugins!.deepLinks = {
      subscribe(on) {
        // Hands over the first link before subscribing has even returned, the earliest moment
        // possible.
        on({ url: first })
        // Later links come as events of the document, so that the test can send them whenever it
        // wants.
        document.addEventListener('link', (event) => on({ url: (event as CustomEvent<string>).detail }))
      },
    }
  }
  const page = await openOnPhone('/live', fill, 'https://zarn.example/about?x=1')
  await page.getByText('О компании').first().waitFor()
  // The link wins over the address that the page was opened with. Its host is dropped, its path
  // and query are kept.
  await expect.poll(() => routeOf(page)).toBe('#/about?x=1')

  const handOver = (url: string) =>
    page.evaluate((detail) => void document.dispatchEvent(new CustomEvent('link', { detail })), url)
  // A link to a foreign host must change nothing. The valid link after it gives the application
  // time to show otherwise.
  await handOver('https://evil.example/live')
  await handOver('vezadir://rorado/contacts')
  await expect.poll(() => routeOf(page)).toBe('#/contacts')
  // One step back is the page of the first link, so the foreign link has left no entry in between.
  await page.goBack()
  await expect.poll(() => routeOf(page)).toBe('#/about?x=1')
})

it('opens the page of a link that comes while the settings load', async () => {
  expectEarlyLog()
  app.backend.mishaps.add({ kind: 'slow', operation: 'getSiteConfigSettings', ms: 1_000 })
  const fill = (url: string) => {
    // The link comes 300 ms after the subscription, while the answer with the settings is delayed
    // by a second.
    window.phonePlugins!.deepLinks = { subscribe: (on) => void setTimeout(() => on({ url }), 300) }
  }
  const page = await openOnPhone('/live', fill, 'https://zarn.example/about')
  await page.getByText('О компании').first().waitFor()
  await expect.poll(() => routeOf(page)).toBe('#/about')
})

/** Everything that the page's databases hold, as text: bytes one by one, keys by what they may do. */
const readDatabases = (page: Page) =>
  page.evaluate(async () => {
    // Turns a database request into a promise. It is declared in here because the page cannot see
    // the functions of the test.
    const answerOf = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.addEventListener('success', () => resolve(request.result))
        request.addEventListener('error', () => reject(request.error))
      })
    const contents: string[] = []
    const note = (value: unknown): unknown => {
      // A key has no members of its own to list, so JSON would show it as an empty object. This
      // notes the one property that matters.
      if (value instanceof CryptoKey) return { extractable: value.extractable }
      // Each byte becomes one character, so a secret stored as plain bytes would be readable in
      // the result and be found.
      if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) return new TextDecoder('latin1').decode(value)
      if (typeof value !== 'object' || value === null) return value
      return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, note(member)]))
    }
    for (const { name = '' } of await indexedDB.databases()) {
      const database = await answerOf(indexedDB.open(name))
      for (const store of database.objectStoreNames) {
        const values = await answerOf(database.transaction(store).objectStore(store).getAll())
        contents.push(`${name}/${store}: ${JSON.stringify(values.map(note))}`)
      }
      // A connection left open could block a later upgrade or deletion of the database.
      database.close()
    }
    return contents.join('\n')
  })

it('keeps secrets over a restart in a browser too, in no form that could be read', async () => {
  const fill = () => {
    // Without the phone's store the application has to bring its own. This runs at the second
    // start too, so that one gets no phone store either.
    delete window.phonePlugins!.keyStore
  }
  const page = await openOnPhone('/about', fill, undefined)
  const secret = JSON.stringify({ login: '1000001', password: 'Pass-1234' })
  await page.evaluate((secret) => window.phonePlugins!.keyStore!.set('authData', secret), secret)
  await page.reload()
  expect(await page.evaluate(() => window.phonePlugins!.keyStore!.get('authData'))).toBe(secret)

  const kept = await readDatabases(page)
  // Shows that a key has really been kept and cannot be exported. With an empty dump the check
  // below would pass and prove nothing.
  expect(kept).toContain('{"extractable":false}')
  expect(kept).not.toMatch(/1000001|Pass-1234/)
  // The origins hold the local storage, which the reading of the databases does not cover.
  const { origins } = await page.context().storageState()
  expect(JSON.stringify(origins)).not.toContain('Pass-1234')
})

it('takes the file that is chosen in a browser', async () => {
  const page = await app.open({ path: '/about' })
  const choosing = page.waitForEvent('filechooser')
  // Not awaited yet: it settles only after the file has been set, which happens further down.
  const chosen = page.evaluate(async () => {
    const { choose, read } = window.phonePlugins!.files!
    // The address of the file serves to read it and is left out of the comparison, which expects
    // only name, type and content.
    const { uri, ...file } = (await choose('image/*'))!
    return { ...file, content: await (await read(uri)).text() }
  })
  const chooser = await choosing
  expect(await chooser.element().getAttribute('accept')).toBe('image/*')
  await chooser.setFiles({ name: 'passport.png', mimeType: 'image/png', buffer: Buffer.from('picture') })
  expect(await chosen).toEqual({ name: 'passport.png', mediaType: 'image/png', content: 'picture' })
})

it.each([
  { clipboard: 'that is open', isRefused: false },
  { clipboard: 'that refuses the page', isRefused: true },
])('copies a text to a clipboard $clipboard', async ({ isRefused }) => {
  const page = await app.open({ path: '/about' })
  await page.getByText('О компании').first().waitFor()
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // Only writing is refused. Reading still works, so the check below sees whether the text has
  // reached the clipboard in some other way.
  if (isRefused) await page.evaluate(() => (navigator.clipboard.writeText = () => Promise.reject(new Error('refused'))))
  await page.evaluate(() => window.phonePlugins!.clipboard!.copy('RESERVE-CODE'))
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('RESERVE-CODE')
})

/** Opens a page as payments do, and notes what its owner hears of it. */
async function openInAppBrowser(page: Page, url: string) {
  const heard: string[] = []
  // Carries the events from the page to an array in the test, which goes on filling after this
  // function has returned. A name can be exposed only once per page, so call this once for each.
  await page.exposeFunction('hear', (event: string) => void heard.push(event))
  await page.evaluate((url) => {
    const { hear } = window as unknown as { hear: (event: string) => void }
    const browser = window.phonePlugins!.browser!.open(url, '_blank', { addressBar: false })
    for (const event of ['loadstart', 'loadstop', 'loaderror', 'exit'] as const) {
      // Events without an address, such as exit, would end in a space, hence the trim.
      browser.on(event, ({ url }) => hear(`${event} ${url ?? ''}`.trim()))
    }
    // The object cannot leave the page, so it is kept on the window for later calls.
    Object.assign(window, { inAppBrowser: browser })
  }, url)
  return heard
}

it('tells in a browser which own pages the window of a payment comes to, until the customer closes it', async () => {
  // Its own pages are the application's, and may.
  app.expectComplaint(/can escape its sandboxing/)
  const page = await app.open({ path: '/about' })
  await page.getByText('О компании').first().waitFor()
  const end = `${app.address}/depositok?id=7`
  await page.route(end, (route) => route.fulfill({ contentType: 'text/html', body: 'Paid' }))
  let sent: string | null = null
  await page.route('https://provider.example/**', async (route) => {
    sent = route.request().postData()
    await route.fulfill({ contentType: 'text/html', body: `<a href="${end}">Back to the shop</a>` })
  })
  const heard = await openInAppBrowser(page, 'about:blank')
  await expect.poll(() => heard).toEqual(['loadstart about:blank', 'loadstop about:blank'])

  await page.evaluate(() => {
    const { inAppBrowser } = window as unknown as { inAppBrowser: { submitForm(html: string, name: string): void } }
    // A field named submit hides the form's own method of that name, so calling form.submit()
    // directly would fail on this form.
    inAppBrowser.submitForm(
      `<script>window.parent.wasReached = true</script>
       <form name="paymentsRedirectForm" method="post" action="https://provider.example/pay">
         <input name="submit" value="&quot;100&quot;">
       </form>`,
      'paymentsRedirectForm',
    )
  })
  await page.frameLocator('iframe[name^=in-app-browser]').getByText('Back to the shop').click()
  // The value is decoded from HTML once and encoded once for sending: &quot;100&quot; becomes
  // "100" and then %22100%22.
  expect(sent).toBe('submit=%22100%22')
  // The first two events belong to the blank page. The provider's page has added none, so only
  // addresses of the application's own are told.
  await expect.poll(() => heard.slice(2)).toEqual([`loadstart ${end}`, `loadstop ${end}`])

  await page.getByRole('button', { name: 'Close' }).click()
  expect(heard.slice(4)).toEqual(['exit'])
  expect(await page.locator('iframe').count()).toBe(0)
})

it('opens outside links of a page in a tab that cannot reach back', async () => {
  const page = await app.open({ path: '/about' })
  await page.getByText('О компании').first().waitFor()
  // The route is set on the context because the new tab is another page, which a route of this
  // page would not cover.
  await page
    .context()
    .route('https://outside.example/**', (route) => route.fulfill({ contentType: 'text/html', body: 'Outside' }))
  const opening = page.context().waitForEvent('page')
  await page.evaluate(() => {
    const link = document.body.appendChild(document.createElement('a'))
    // The link has neither target nor rel, so both the new tab and its missing opener are the
    // application's doing.
    link.href = 'https://outside.example/'
    link.click()
  })
  const outside = await opening
  await outside.getByText('Outside').waitFor()
  expect(await outside.evaluate(() => window.opener as unknown)).toBeNull()
  await expect.poll(() => routeOf(page)).toBe('#/about')
})

it('lets a hostile page in a frame reach neither the phone nor the application', async () => {
  app.expectComplaint(/Unsafe attempt to initiate navigation/)
  const page = await app.open({ path: '/about' })
  await page.getByText('О компании').first().waitFor()
  await page.route('https://evil.example/**', (route) => route.fulfill({ contentType: 'text/html', body: 'Evil' }))
  await openInAppBrowser(page, 'https://evil.example/')
  await page.frameLocator('iframe').getByText('Evil').waitFor()
  const frame = page.frame({ url: 'https://evil.example/' })!
  const outcomes = await frame.evaluate(() => {
    const application = window.parent as unknown as typeof globalThis & Record<string, never>
    // Each attempt is wrapped in a function, so that one error does not keep the others from being
    // tried.
    const attempts: Record<string, () => unknown> = {
      phone: () => application['phonePlugins'],
      settings: () => application['NativeApp'],
      native: () => application['mainApp'],
      document: () => application.document,
      storage: () => application.localStorage,
      address: () => application.location.href,
      navigation: () => (application.location.href = 'https://evil.example/login'),
    }
    return Object.entries(attempts).map(([name, attempt]) => {
      try {
        // An attempt that succeeds returns its name and value, which then stand out in the failed
        // comparison.
        return `${name}: ${String(attempt())}`
      } catch (error) {
        return (error as Error).name
      }
    })
  })
  // The set shrinks equal outcomes to one, so a single attempt that gets through or fails
  // differently breaks the equality.
  expect(new Set(outcomes)).toEqual(new Set(['SecurityError']))
  await expect.poll(() => routeOf(page)).toBe('#/about')
})
