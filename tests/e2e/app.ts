import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import { createServer, type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http'
import { createServer as createSecureServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path'
import type { Duplex } from 'node:stream'
import { chromium, type Browser, type BrowserContext, type BrowserContextOptions, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, expect, inject } from 'vitest'
import { supportDesk } from '../../backend/chat/desk'
import { Backend, type BackendOptions } from '../../backend/server'
import type { StartupConfig } from '../../src/device/plugins'
import { tapAtReadingSpeed } from './readingSpeed'
import { selfMadeCertificate } from './selfMadeCertificate'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
  '.woff2': 'font/woff2',
}

/** Answers with a file of the folder; says whether there is one. */
function sendFile(path: string, response: ServerResponse, folder = 'dist'): boolean {
  const file = join(folder, normalize(path === '/' ? '/index.html' : path))
  if (!existsSync(file) || !statSync(file).isFile()) return false
  response.setHeader('content-type', types[extname(file)] ?? 'application/octet-stream')
  // Their names change with their content, so a window that starts again keeps them, as a phone does.
  if (path.startsWith('/assets/')) response.setHeader('cache-control', 'max-age=3600, immutable')
  createReadStream(file).pipe(response)
  return true
}

const pathOf = ({ url = '/' }: IncomingMessage) => decodeURIComponent(url.split('?', 1)[0] ?? '/')

async function listen(answer: RequestListener, upgrade: (...request: UpgradeRequest) => boolean, isSecure: boolean) {
  const answerUnlessDown: RequestListener = (request, response) =>
    site.isDown ? request.socket.destroy() : answer(request, response)
  const server = isSecure ? createSecureServer(selfMadeCertificate, answerUnlessDown) : createServer(answerUnlessDown)
  server.on('upgrade', (...request: UpgradeRequest) => (!site.isDown && upgrade(...request)) || request[1].destroy())
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const close = () => {
    server.closeAllConnections()
    return new Promise((resolve) => server.close(resolve))
  }
  const scheme = isSecure ? 'https' : 'http'
  const site = {
    address: `${scheme}://127.0.0.1:${(server.address() as AddressInfo).port}`,
    /** Breaks every connection. */
    isDown: false,
    close,
  }
  return site
}
type UpgradeRequest = [request: IncomingMessage, socket: Duplex, head: Buffer]

/** A folder, by default the built product, and a back end of its own on one origin, as one address. */
export function serve(backend: Backend, { isSecure = false, folder = 'dist' } = {}) {
  const answer: RequestListener = (request, response) => {
    void backend.handle(request, response, () => {
      if (!sendFile(pathOf(request), response, folder)) response.writeHead(404).end()
    })
  }
  return listen(answer, (...request) => backend.upgrade(...request), isSecure)
}

/** What a test changes about the package. */
export interface PackageState {
  /** Settings of the build that differ from `config.js`. */
  settings: Partial<StartupConfig>
  /** A new version has taken its place while the application runs: the old files are gone, and the next start has new ones. */
  isReplaced: boolean
}

/**
 * The built product alone, as out of a phone's package: its settings name the back end's address. Browsers count
 * "localhost" and "127.0.0.1" as two sites, so no cookie travels that would not do so from a phone.
 */
async function servePackage(state: PackageState, backendAddress: string, onStrayRequest: (path: string) => void) {
  const settings = readFileSync('dist/scripts/config.js', 'utf8')
  const ownSettings = settings.replace('const origin = location.origin', `const origin = '${backendAddress}'`)
  const refuse = (request: IncomingMessage) => {
    onStrayRequest(`${request.method} ${request.url}`)
    return false
  }
  const answer: RequestListener = (request, response) => {
    const path = pathOf(request)
    if (path === '/') state.isReplaced = false
    const isShell = request.headers['user-agent']?.includes('; wv)')
    const sendScript = (text: string) => response.setHeader('content-type', 'text/javascript').end(text)

    if (path === '/scripts/config.js') {
      sendScript(`${ownSettings}\nObject.assign(NativeApp.config, ${JSON.stringify(state.settings)})`)
    } else if (path === '/scripts/bridge-browser.js' && isShell) {
      // The shell has put its own bridge in its place.
      sendScript('')
    } else if (state.isReplaced || !sendFile(path, response)) {
      if (!state.isReplaced) refuse(request)
      response.writeHead(404).end()
    }
  }
  const site = await listen(answer, refuse, true)
  return Object.assign(site, { address: site.address.replace('127.0.0.1', 'localhost') })
}

interface NativeApi {
  mainApp: { dispatch: (event: string, payload: object) => void }
}

export interface OpenOptions {
  /** The route behind "#". */
  path?: string
  /** A ready-made customer who is logged in from the start. */
  customer?: string
  /** The very first start of the installation, with its onboarding pages. */
  isFirstStart?: boolean
  theme?: 'dark' | 'light'
  width?: number
  /** No motion, which is drawn much faster. */
  isPlain?: boolean
  /** From the start with a clock that the test can move: `page.clock`. */
  hasClock?: boolean
  /** Another browser than the one that all tests share. */
  browser?: Browser
}

/** The browser says this of a socket that is still being set up when a journey leaves or reloads its page. */
const complaintOfLeaving = /WebSocket is (closed before the connection|already in CLOSING)/

/**
 * For a file of browser tests: `open` gives the running application in a fresh phone-sized window.
 * A warning or an error in the console fails the test, unless the test says that it expects it.
 *
 * With `isPackaged` the page and the back end lie on two sites, as on a phone. The page's own then answers nothing
 * but its files, and any other request to it fails the test. `takePhone` puts the phone around it.
 */
export function useApp({
  isPackaged = false,
  isSecure = isPackaged,
  ...options
}: BackendOptions & { isPackaged?: boolean; isSecure?: boolean } = {}) {
  let sharedBrowser: Browser
  let backend: Backend
  let server: Awaited<ReturnType<typeof serve>>
  let site: typeof server
  const packaged: PackageState = { settings: {}, isReplaced: false }
  let contexts: BrowserContext[] = []
  let complaints: string[] = []
  let expected = [complaintOfLeaving]

  async function start() {
    backend = new Backend({ certificate: selfMadeCertificate, ...options })
    // A chat prompt comes by the clock, and on a slow machine it would cover what a journey taps.
    supportDesk(backend.world).arePromptsShown = false
    server = await serve(backend, { isSecure })
    site = isPackaged
      ? await servePackage(packaged, server.address, (request) =>
          complaints.push(`The page's own origin was asked for ${request}`),
        )
      : server
  }
  async function stop() {
    await Promise.all([site.close(), server.close()])
    await backend.close()
  }

  beforeAll(async () => {
    sharedBrowser = await chromium.connect(inject('browserAddress'))
    await start()
  })
  afterAll(async () => {
    await sharedBrowser.close()
    await stop()
  })
  beforeEach(async ({ task }) => {
    if (!task.result?.retryCount) return
    // The first try may have changed a password or paid out a bonus, and the second could not do so again.
    await stop()
    await start()
  })
  afterEach(async () => {
    await Promise.all(contexts.map((context) => context.close()))
    const unexpected = complaints.filter((text) => !expected.some((pattern) => pattern.test(text)))
    contexts = []
    complaints = []
    expected = [complaintOfLeaving]
    backend.mishaps.clear()
    backend.journal.clear()
    server.isDown = false
    Object.assign(packaged, { settings: {}, isReplaced: false })
    expect(unexpected).toEqual([])
  })

  /** The storage, the cookies and the windows of one visitor. */
  async function makeContext({
    customer,
    browser = sharedBrowser,
    ...options
  }: Pick<OpenOptions, 'customer' | 'browser'> & BrowserContextOptions): Promise<BrowserContext> {
    const context = await browser.newContext({
      viewport: { width: 412, height: 915 },
      hasTouch: true,
      isMobile: true,
      locale: 'ru-RU',
      ignoreHTTPSErrors: true,
      ...options,
    })
    contexts.push(context)
    if (customer) await context.request.post(`${server.address}/backend/session`, { data: { login: customer } })
    return context
  }

  function watchConsole(page: Page): void {
    page.on('console', (message) => {
      // There is one launch to measure, and none after a login or logout.
      const isExpected = message.text().startsWith('Failed to execute performance measure')
      if (['error', 'warning'].includes(message.type()) && !isExpected) complaints.push(message.text())
    })
    page.on('pageerror', (error) => complaints.push(String(error)))
  }

  async function open({
    path = '/',
    isFirstStart = false,
    theme,
    width = 412,
    isPlain = false,
    hasClock = false,
    ...visitor
  }: OpenOptions = {}): Promise<Page> {
    const context = await makeContext({
      viewport: { width, height: 915 },
      ...(isPlain && { reducedMotion: 'reduce' }),
      ...(theme && { colorScheme: theme }),
      ...visitor,
    })
    await context.addInitScript(keepKeys, { isFirstStart, theme })

    const page = await context.newPage()
    await tapAtReadingSpeed(page)
    if (hasClock) await page.clock.install()
    watchConsole(page)
    await page.goto(`${site.address}/#${path}`)
    return page
  }

  /** Sends an event to the running application, as the native shell does. */
  const dispatch = (page: Page, event: string, payload = {}) =>
    page.evaluate(([event, payload]) => (window as unknown as NativeApi).mainApp.dispatch(event, payload), [
      event,
      payload,
    ] as const)

  return {
    open,
    makeContext,
    watchConsole,
    dispatch,
    /** Complaints in the console that the test itself brings about. */
    expectComplaint: (pattern: RegExp) => void expected.push(pattern),
    get backend() {
      return backend
    },
    /** What a phone has installed. */
    packaged,
    get server() {
      return server
    },
    get address() {
      return site.address
    },
    get serverAddress() {
      return server.address
    },
  }
}

/** Stands in for the phone's key store: the browser form's own would make every test a first start. */
function keepKeys({ isFirstStart, theme }: { isFirstStart: boolean; theme: string | undefined }) {
  const nameOf = (key: string) => `key-store ${key}`
  const atFirst = (key: string) => (key === 'IS_FIRST_LAUNCH' && !isFirstStart ? 'false' : null)
  const keyStore = {
    get: async (key: string) => sessionStorage.getItem(nameOf(key)) ?? atFirst(key),
    set: async (key: string, value: string) => sessionStorage.setItem(nameOf(key), value),
    remove: async (key: string) => sessionStorage.removeItem(nameOf(key)),
  }
  Object.assign(window, { phonePlugins: { keyStore } })
  // A blank page or a sandboxed frame has no storage.
  if (theme && origin !== 'null') localStorage.setItem('theme', theme)
}

/** What the open page of this route has drawn, whichever subject owns it. */
export const contentOf = (page: Page, routeName: string) =>
  page.locator(`.content-wrap--${routeName} .main-component > *`).first()
