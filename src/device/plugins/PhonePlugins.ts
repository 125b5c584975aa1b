/**
 * What the phone offers to the page. Each member may be missing at any time, and each may fail with a reason of its
 * own: a string, or an object with `code` and `message`.
 * On a phone the native shell fills the window global; in a browser `www/scripts/bridge-browser.js` does. The shell does
 * so in the application's own window alone: frames hold the pages of strangers.
 */
export interface PhonePlugins {
  device?: { version?: string }
  uniqueDeviceId?: string | Promise<string>
  appVersion?: { version?: string }
  http?: {
    setRequestTimeout(seconds: number): void
    get(url: string): Promise<{ status: number; body: string }>
  }
  webSocket?: {
    /** The page's scripts cannot see the cookies of another origin; the plug-in sends these with the handshake. */
    connect(url: string, on: SocketHandlers, options?: { cookies: string }): PhoneSocket
  }
  keyStore?: {
    get(key: string): Promise<string | null>
    set(key: string, value: string): Promise<void>
    remove(key: string): Promise<void>
  }
  fingerprint?: {
    isAvailable(): Promise<boolean>
    registerSecret(
      options: PromptTexts & { secret: string; confirmationRequired: false; invalidateOnEnrollment: true },
    ): Promise<void>
    /** Its reason says "invalidated" or "not found" when the secret is gone, as after another finger was enrolled. */
    loadSecret(options: PromptTexts & { confirmationRequired: false }): Promise<string>
  }
  /** Gives the URL of the picture's file. */
  camera?: {
    getPicture(options: { quality: 50; format: 'jpeg'; pictureOnly: true; correctOrientation: true }): Promise<string>
  }
  files?: {
    choose(accept?: string): Promise<{ uri: string; name: string; mediaType: string } | null>
    read(uri: string): Promise<Blob>
    /** Gives the URL of the stored file. */
    download(options: {
      url: string
      target: string
      onProgress(loaded: number, total?: number): void
    }): Promise<string>
  }
  progressDialog?: {
    open(options: { theme: 'dark' | 'light'; style: 'horizontal'; title: string; message: string }): void
    setPercent(percent: number): void
    close(): void
  }
  clipboard?: { copy(text: string): Promise<void> }
  cookies?: { get(origin: string): Promise<string> }
  browser?: { open(url: string, target: '_blank' | '_system', options?: { addressBar: boolean }): BrowserWindow }
  statusBar?: { height?: number; setDarkContent(on: boolean): void }
  navigationBar?: { setColour(hex: string, darkButtons: boolean): void }
  /** Fails when the package cannot be launched. */
  appLauncher?: { canLaunch(packageName: string): Promise<void> }
  packageInstaller?: { install(fileAddress: string, packageId: string): Promise<void> }
  smsRetriever?: {
    startWatch(
      on: (event: { type: string; message?: string }) => void,
      onError: (reason: unknown) => void,
    ): Promise<void>
  }
  settings?: { open(page: 'main' | 'notifications'): Promise<void> }
  theme?: { isDark(): Promise<boolean> }
  deepLinks?: { subscribe(on: (event: { url: string }) => void): void }
  splashScreen?: { hide(): void }
  messaging?: {
    isSupported(): Promise<boolean>
    getPermission(): Promise<'ask' | 'denied' | 'granted'>
    requestPermission(options: { forceShow: true }): Promise<string>
    getToken(): Promise<string>
    on(event: 'message' | 'click' | 'background' | 'token', handler: (data: PushData | string) => void): void
  }
  attribution?: {
    start(options: { developerKey: string; isDebug: boolean }): Promise<void>
    getDeviceId(): Promise<string>
    sendEvent(name: string, values: object): Promise<void>
  }
  identityVerification?: { launch(options: IdentityOptions): Promise<void> }
  errorReporting?: { init(options: object): void }
  captcha?: { verify(siteKey: string): Promise<unknown> }
}

export interface PromptTexts {
  title: string
  subtitle: string
  cancelButtonTitle: string
}

export interface SocketHandlers {
  open(): void
  message(data: string): void
  close(event: { code?: number; reason?: string }): void
  error(reason: unknown): void
}

export interface PhoneSocket {
  send(text: string): void
  close(code?: number, reason?: string): void
}

export type BrowserWindowEvent = 'loadstart' | 'loadstop' | 'loaderror' | 'exit'
export type BrowserWindowHandler = (event: { url?: string }) => void

export interface BrowserWindow {
  on(event: BrowserWindowEvent, handler: BrowserWindowHandler): void
  off(event: BrowserWindowEvent, handler: BrowserWindowHandler): void
  runScript(code: string): Promise<unknown>
  /**
   * Sends the named form of a document from this window. Only the browser form has it: under the page's content
   * security policy it can't run scripts, and a foreign document must not come into the page's own origin.
   */
  submitForm?(html: string, formName: string): void
  close(): void
}

/** The data fields of a push, with what the messaging service adds to them. */
export interface PushData {
  [field: string]: unknown
  /** Milliseconds since 1970. */
  sentTime?: number
  /** Seconds. */
  ttl?: number | string
}

export interface IdentityOptions {
  token: string
  language: string
  email: string
  newAccessToken: () => Promise<string>
  isProdMode: boolean
  url: string
}

declare global {
  interface Window {
    phonePlugins?: PhonePlugins
  }
}

/** Read anew for each use: the native shell may add a member after the page has started. */
export function getPhonePlugins(): PhonePlugins {
  return window.phonePlugins ?? {}
}
