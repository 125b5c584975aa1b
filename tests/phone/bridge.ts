// The native shell's bridge, as a package has it in place of `bridge-browser.js`. It fills every plug-in.
import type {
  BrowserWindowEvent,
  BrowserWindowHandler,
  PhonePlugins,
  PushData,
  SocketHandlers,
} from '../../src/device/plugins'

/** How a plug-in behaves that is not at its best. */
interface Mood {
  /** Milliseconds until it begins. */
  after?: number
  isSilent?: boolean
  /** The reason of its refusal. */
  fails?: unknown
}

type PushEvent = 'message' | 'click' | 'background' | 'token'

export interface Start {
  /** By the name of the plug-in and its function: "messaging.getToken". */
  moods?: Record<string, Mood>
  missing?: (keyof PhonePlugins)[]
  version?: string
  /** A link that has started the application. */
  link?: string
  /** A note that has started the application by a tap. */
  note?: PushData
}

/** What the phone does to the page: a push comes, a socket or a window of the in-app browser tells something. */
export interface FromPhone {
  push(event: PushEvent, data: PushData | string): void
  link(url: string): void
  inWindow(id: number, event: BrowserWindowEvent, url: string): void
  onSocket(id: number, event: keyof SocketHandlers, data: string): void
}

declare global {
  interface Window {
    /** Calls the phone. */
    shell: (name: string, ...data: unknown[]) => Promise<unknown>
    fromPhone: FromPhone
  }
}

/** Runs in the page before all scripts, so it can use nothing from outside. */
export function fillPlugins({ moods = {}, missing = [], version = '6.69.3', link, note }: Start): void {
  // Frames hold the pages of strangers.
  if (window.top !== window) return
  const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

  async function inMood<T>(name: string, work: () => T | Promise<T>): Promise<T> {
    const { after, isSilent, fails } = moods[name] ?? {}
    if (isSilent) return new Promise(() => {})
    if (after) await wait(after)
    if (fails !== undefined) throw fails
    return work()
  }
  /** A function of a plug-in that the phone itself carries out. */
  const ask =
    <T>(name: string) =>
    (...data: unknown[]) =>
      inMood(name, () => window.shell(name, ...data) as Promise<T>)
  const tell = (name: string, ...data: unknown[]) => void window.shell(name, ...data)

  const pushHandlers: [PushEvent, (data: PushData | string) => void][] = []
  const linkHandlers: ((event: { url: string }) => void)[] = []
  const windows: Record<BrowserWindowEvent, Set<BrowserWindowHandler>>[] = []
  const sockets: SocketHandlers[] = []
  window.fromPhone = {
    push: (event, data) => pushHandlers.forEach(([name, handler]) => name === event && handler(data)),
    link: (url) => linkHandlers.forEach((handler) => handler({ url })),
    inWindow: (id, event, url) => [...windows[id]![event]].forEach((handler) => handler({ url })),
    onSocket(id, event, data) {
      const on = sockets[id]!
      if (event === 'open') on.open()
      else if (event === 'message') on.message(data)
      else if (event === 'close') on.close({ code: Number(data) })
      else on.error(data)
    },
  }

  const plugins: Required<PhonePlugins> = {
    device: { version: '13' },
    uniqueDeviceId: inMood('uniqueDeviceId', () => 'phone-1'),
    appVersion: { version },
    http: { setRequestTimeout() {}, get: ask('http.get') },
    webSocket: {
      connect(url, on, options) {
        const id = sockets.push(on) - 1
        tell('webSocket.connect', id, url, options?.cookies ?? '')
        return {
          send: (text) => tell('webSocket.send', id, text),
          close: (code) => tell('webSocket.close', id, code),
        }
      },
    },
    keyStore: { get: ask('keyStore.get'), set: ask('keyStore.set'), remove: ask('keyStore.remove') },
    fingerprint: {
      isAvailable: ask('fingerprint.isAvailable'),
      registerSecret: ask('fingerprint.registerSecret'),
      loadSecret: ask('fingerprint.loadSecret'),
    },
    camera: { getPicture: ask('camera.getPicture') },
    files: {
      choose: ask('files.choose'),
      read: (uri) =>
        inMood('files.read', async () => {
          const { type, base64 } = (await window.shell('files.read', uri)) as { type: string; base64: string }
          return new Blob([Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))], { type })
        }),
      download: ({ url, target, onProgress }) =>
        inMood('files.download', async () => {
          for (const loaded of [100, 200, 300]) {
            await wait(30)
            onProgress(loaded, 300)
          }
          return (await window.shell('files.download', { url, target })) as string
        }),
    },
    progressDialog: {
      open: (options) => tell('progressDialog.open', options),
      setPercent: (percent) => tell('progressDialog.setPercent', percent),
      close: () => tell('progressDialog.close'),
    },
    clipboard: { copy: ask('clipboard.copy') },
    cookies: { get: ask('cookies.get') },
    browser: {
      open(url, target) {
        const { fails } = moods[`browser.open ${target}`] ?? {}
        if (fails !== undefined) throw fails
        const handlers = {
          loadstart: new Set<BrowserWindowHandler>(),
          loadstop: new Set<BrowserWindowHandler>(),
          loaderror: new Set<BrowserWindowHandler>(),
          exit: new Set<BrowserWindowHandler>(),
        }
        const id = windows.push(handlers) - 1
        tell('browser.open', id, url, target)
        return {
          on: (event, handler) => void handlers[event].add(handler),
          off: (event, handler) => void handlers[event].delete(handler),
          runScript: (code) => window.shell('browser.runScript', id, code),
          close: () => tell('browser.close', id),
        }
      },
    },
    statusBar: { height: 24, setDarkContent() {} },
    navigationBar: { setColour() {} },
    appLauncher: { canLaunch: ask('appLauncher.canLaunch') },
    packageInstaller: { install: ask('packageInstaller.install') },
    smsRetriever: { startWatch: async () => {} },
    settings: { open: ask('settings.open') },
    theme: { isDark: async () => true },
    deepLinks: {
      subscribe(on) {
        linkHandlers.push(on)
        if (link) on({ url: link })
      },
    },
    splashScreen: { hide: () => tell('splashScreen.hide') },
    messaging: {
      isSupported: () => inMood('messaging.isSupported', () => true),
      getPermission: ask('messaging.getPermission'),
      requestPermission: ask('messaging.requestPermission'),
      getToken: ask('messaging.getToken'),
      on(event, handler) {
        pushHandlers.push([event, handler])
        // Handed over a turn after somebody listens for it.
        if (note && event === 'background') setTimeout(() => handler(note))
      },
    },
    attribution: {
      start: ask('attribution.start'),
      getDeviceId: ask('attribution.getDeviceId'),
      sendEvent: ask('attribution.sendEvent'),
    },
    identityVerification: { launch: ({ token, url }) => ask<void>('identityVerification.launch')({ token, url }) },
    errorReporting: { init() {} },
    captcha: { verify: ask('captcha.verify') },
  }
  for (const name of missing) delete (plugins as PhonePlugins)[name]
  window.phonePlugins = plugins

  function File(this: object, name: string, localURL: string, type: string, lastModified: number, size: number) {
    Object.assign(this, { name, localURL, type, lastModified, size, start: 0, end: size })
  }
  // The shell's own file plug-in takes the place of the browser's constructor, once the page has kept that.
  document.addEventListener('readystatechange', () => Object.assign(window, { File }), { once: true })

  // Whoever listens for it after it was fired is called as well.
  const addListener = document.addEventListener.bind(document)
  let isReady = false
  document.addEventListener = (type: string, listener: EventListener, options?: AddEventListenerOptions) => {
    if (type === 'deviceready' && isReady) setTimeout(() => listener(new Event(type)))
    else addListener(type, listener, options)
  }
  addListener('DOMContentLoaded', () => {
    isReady = true
    document.dispatchEvent(new Event('deviceready'))
  })
}
