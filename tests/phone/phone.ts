// The phone around the application: the key store, the finger, the in-app browser, notes and links. The built files lie
// in its package, and the back end is another site.
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { vi } from 'vitest'
import { WebSocket, type RawData } from 'ws'
import type { BrowserWindowEvent, PushData, SocketHandlers } from '../../src/device/plugins'
import type { useApp } from '../e2e/app'
import { tapAtReadingSpeed } from '../e2e/readingSpeed'
import { fillPlugins, type Start } from './bridge'

type App = ReturnType<typeof useApp>
type PhoneFunction = (...data: never[]) => unknown

interface PhoneOptions {
  /** A ready-made customer who is logged in from the start. */
  customer?: string
  /** The very first start of the installation. */
  isFirstStart?: boolean
  /** In place of the phone's own functions, by the name of the plug-in and its function: "captcha.verify". */
  functions?: Record<string, PhoneFunction>
}

/** One grey point. */
const picture = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNcuHDhfwAGhALkb0nGZQAAAABJRU5ErkJggg=='

const userAgent =
  'Mozilla/5.0 (Linux; Android 13; Phone; wv) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/120.0.0.0 Mobile Safari/537.36'

/**
 * A phone with an installation of the application. `start` runs it, and a second time ends it before, as the system
 * does: what the phone and the web view keep is still there.
 */
export async function takePhone(app: App, { customer, isFirstStart = false, functions = {} }: PhoneOptions = {}) {
  const context = await app.makeContext({ userAgent, ...(customer && { customer }) })
  const keys = new Map<string, string>(isFirstStart ? [] : [['IS_FIRST_LAUNCH', 'false']])
  const calls: { name: string; data: unknown[] }[] = []
  const windows = new Map<number, Page>()
  const sockets = new Map<number, WebSocket>()
  const state = {
    /** What the sensor says to the next finger: "ok", or the reason of a refusal. Without a sensor there is none. */
    finger: undefined as string | undefined,
    /** The key of a secret is void as soon as another finger is added. */
    fingerCount: 1,
    pushes: 'granted' as 'ask' | 'denied' | 'granted',
  }
  let secret: { text: string; fingerCount: number } | undefined
  let page: Page | undefined

  const current = () => {
    if (!page) throw new Error('The application has not been started on this phone.')
    return page
  }
  /** The page may have been left while the phone was about to tell it something. */
  const tellWindow = (id: number, event: BrowserWindowEvent, url = '') =>
    current()
      .evaluate(([id, event, url]) => window.fromPhone.inWindow(id, event, url), [id, event, url] as const)
      .catch(() => {})
  const tellSocket = (id: number, event: keyof SocketHandlers, data = '') =>
    void current()
      .evaluate(([id, event, data]) => window.fromPhone.onSocket(id, event, data), [id, event, data] as const)
      .catch(() => {})

  async function openWindow(id: number, url: string) {
    const opened = await context.newPage()
    windows.set(id, opened)
    const isOfPage = (request: { isNavigationRequest(): boolean; frame(): unknown }) =>
      request.isNavigationRequest() && request.frame() === opened.mainFrame()
    opened.on('request', (request) => void (isOfPage(request) && tellWindow(id, 'loadstart', request.url())))
    opened.on('requestfailed', (request) => {
      // A page that another one has overtaken is no failure.
      if (isOfPage(request) && !request.failure()?.errorText.includes('ABORTED')) {
        void tellWindow(id, 'loaderror', request.url())
      }
    })
    opened.on('load', () => void tellWindow(id, 'loadstop', opened.url()))
    opened.on('close', () => {
      windows.delete(id)
      void tellWindow(id, 'exit')
    })
    // A web view tells of an address that only another application can open, and then fails to load it.
    const protocol = await context.newCDPSession(opened)
    await protocol.send('Page.enable')
    protocol.on('Page.frameRequestedNavigation', ({ url }) => {
      if (/^(https?|about|data|blob|javascript):/.test(url)) return
      void tellWindow(id, 'loadstart', url).then(() => tellWindow(id, 'loaderror', url))
    })
    if (url === 'about:blank') await tellWindow(id, 'loadstart', url).then(() => tellWindow(id, 'loadstop', url))
    else await opened.goto(url).catch(() => {})
  }

  function connect(id: number, url: string, cookie: string) {
    const socket = new WebSocket(url, { headers: { cookie }, rejectUnauthorized: false })
    sockets.set(id, socket)
    socket.on('open', () => tellSocket(id, 'open'))
    socket.on('message', (data: RawData) => tellSocket(id, 'message', (data as Buffer).toString()))
    socket.on('error', (error) => tellSocket(id, 'error', error.message))
    socket.on('close', (code) => {
      sockets.delete(id)
      tellSocket(id, 'close', String(code))
    })
  }

  function touchSensor() {
    if (state.finger !== 'ok') throw new Error(state.finger)
  }

  const own: Record<string, PhoneFunction> = {
    'http.get': async (url: string) => {
      const answer = await context.request.get(url, { timeout: 9_000 })
      return { status: answer.status(), body: await answer.text() }
    },
    'webSocket.connect': connect,
    'webSocket.send': (id: number, text: string) => sockets.get(id)?.send(text),
    'webSocket.close': (id: number, code?: number) => sockets.get(id)?.close(code),
    'keyStore.get': (key: string) => keys.get(key) ?? null,
    'keyStore.set': (key: string, value: string) => void keys.set(key, value),
    'keyStore.remove': (key: string) => void keys.delete(key),
    'fingerprint.isAvailable': () => state.finger !== undefined,
    'fingerprint.registerSecret': (options: { secret: string }) => {
      touchSensor()
      secret = { text: options.secret, fingerCount: state.fingerCount }
    },
    'fingerprint.loadSecret': () => {
      if (!secret) throw new Error('Secret not found')
      if (secret.fingerCount !== state.fingerCount) {
        secret = undefined
        throw new Error('Key permanently invalidated')
      }
      touchSensor()
      return secret.text
    },
    'camera.getPicture': () => 'file:///storage/emulated/0/photo.jpg',
    'files.choose': () => ({ uri: 'content://documents/7', name: 'passport.png', mediaType: 'image/png' }),
    'files.read': () => ({ type: 'image/png', base64: picture }),
    'files.download': ({ target }: { target: string }) => `file:///storage/emulated/0/${target}`,
    'cookies.get': async (origin: string) =>
      (await context.cookies(origin)).map(({ name, value }) => `${name}=${value}`).join('; '),
    'browser.open': (id: number, url: string, target: string) => {
      if (target === '_blank') void openWindow(id, url)
    },
    'browser.runScript': (id: number, code: string) => windows.get(id)?.evaluate(code),
    'browser.close': async (id: number) => {
      const closed = windows.get(id)
      if (!closed) return
      const protocol = await context.newCDPSession(closed)
      // The browser forgets to close a page that is just going over to another one.
      while (!closed.isClosed()) {
        await protocol.send('Page.close').catch(() => {})
        await sleep(100)
      }
    },
    'appLauncher.canLaunch': () => Promise.reject(new Error('Not installed')),
    'messaging.getPermission': () => state.pushes,
    'messaging.requestPermission': () => {
      // Android puts its own question once, and shows nothing after a refusal.
      if (state.pushes === 'ask') state.pushes = 'granted'
      return state.pushes === 'granted' ? 'OK' : 'DENIED'
    },
    'messaging.getToken': () => 'push-token-1',
    'attribution.getDeviceId': () => 'attribution-1',
  }

  const closeSockets = () => sockets.forEach((socket) => socket.terminate())
  context.on('close', closeSockets)

  async function start({ path = '', ...how }: Start & { path?: string } = {}): Promise<Page> {
    await page?.close()
    closeSockets()
    page = await context.newPage()
    await tapAtReadingSpeed(page)
    await page.exposeBinding('shell', (_source, name: string, ...data: unknown[]) => {
      calls.push({ name, data })
      return (functions[name] ?? own[name])?.(...(data as never[]))
    })
    await page.addInitScript(fillPlugins, how)
    app.watchConsole(page)
    await page.goto(`${app.address}/${path && `#${path}`}`)
    return page
  }

  return Object.assign(state, {
    start,
    /** What the phone keeps in its key store. */
    keys,
    /** What the application has asked of the phone by this function, each time with its arguments. */
    callsOf: (name: string) => calls.filter((call) => call.name === name).map(({ data }) => data),
    /** The latest window of the in-app browser, as soon as it is open. */
    window: () => vi.waitUntil(() => [...windows.values()].at(-1), { timeout: 10_000 }),
    /** A note arrives; as "click" or "background" it has been tapped. */
    push: (event: 'message' | 'click' | 'background', note: PushData) =>
      current().evaluate(([event, note]) => window.fromPhone.push(event, note), [event, note] as const),
    newPushToken: (token: string) => current().evaluate((token) => window.fromPhone.push('token', token), token),
    /** Another application opens a link of ours. */
    link: (url: string) => current().evaluate((url) => window.fromPhone.link(url), url),
    /** An event that the shell sends to the document: "backbutton", "pause", "resume". */
    event: (name: string) => current().evaluate((name) => void document.dispatchEvent(new Event(name)), name),
    route: () => new URL(current().url()).hash.slice(1),
  })
}
