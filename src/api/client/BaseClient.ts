import { Deferred } from '@/core/async'
import { getBootstrapTranslations } from '@/core/errors'
import { DebugLogger } from '@/core/logging'
import { getAppOriginContext, toServerAddress } from './addresses'
import type { ApiError } from './errors'
import { mergeHeaders, type Headers } from './headers'

/** Waits until it is worth trying again; fails when the customer gives up. */
export type ConnectionErrorResolver = (error: ApiError) => Promise<unknown>

export type Fetch = (address: string, init: RequestInit) => Promise<Response>

export interface BaseClientOptions {
  /** A function is called for every request, until `setBaseUrl` gives a string. */
  baseUrl?: string | (() => string) | undefined
  origin?: string | undefined
  method?: string | undefined
  headers?: Headers | undefined
  credentials?: RequestCredentials | undefined
  /** What sends the requests; the web view's own unless given. */
  fetch?: Fetch | undefined
}

const withoutTrailingSlashes = (address: string): string => address.replace(/\/+$/, '')

declare const ofSession: unique symbol

/**
 * Says after a wait whether a write may still go out. The type keeps other guards from taking its place: they do not know
 * of a guest in whose place somebody has come, or is about to.
 */
export type SessionGuard = (() => boolean) & { readonly [ofSession]: true }

/** What the clients of the back end have in common: URL, headers, and what to do when the connection is lost. */
export class BaseClient {
  /** Changes whenever somebody comes or goes. A write belongs to the session in which it was asked. */
  protected static session = 0
  private static sessionEnd = new Deferred()

  protected readonly debug = DebugLogger.create({ namespace: 'base-client' })
  readonly bootstrapTranslations = getBootstrapTranslations()
  protected readonly fetch: Fetch
  protected connectionErrorResolver: ConnectionErrorResolver | undefined
  private baseUrl: string | (() => string)
  private readonly origin: string
  private readonly method: string | undefined
  private readonly credentials: RequestCredentials
  private readonly headers: Headers
  private customHeaders: Headers = {}
  private readonly cookies: string
  private readonly rememberedHeaders = new WeakMap<Headers, Headers>()
  private readonly noExtraHeaders: Headers = {}

  constructor(options: BaseClientOptions = {}) {
    const context = getAppOriginContext()
    this.baseUrl = options.baseUrl ?? ''
    const isWholeAddress = this.getBaseUrl().startsWith('http')
    this.origin = isWholeAddress ? '' : (options.origin ?? context.getOrigin())
    this.method = options.method
    this.headers = options.headers ?? {}
    this.credentials = options.credentials ?? 'include'
    this.cookies = context.getCookies()
    this.fetch = options.fetch ?? ((address, init) => fetch(address, init))
  }

  /** For whoever waits before a write: call the result after the wait. It is false when somebody has come or gone since. */
  rememberSession(): SessionGuard {
    const { session } = BaseClient
    return (() => session === BaseClient.session) as SessionGuard
  }

  /** Somebody comes or goes. What was to be written before is not sent any more, however long it has waited. */
  changeSession(): void {
    const { sessionEnd } = BaseClient
    BaseClient.session += 1
    BaseClient.sessionEnd = new Deferred()
    sessionEnd.resolve()
  }

  /** Ends with the customer's answer; a write also with the session in which it was asked. */
  protected async waitForCustomer(question: Promise<unknown>, isWrite: boolean): Promise<void> {
    await (isWrite ? Promise.race([question, BaseClient.sessionEnd.promise]) : question)
  }

  setConnectionErrorResolver(resolver: ConnectionErrorResolver): void {
    this.connectionErrorResolver = resolver
  }

  getCredentials(): RequestCredentials {
    return this.credentials
  }

  getBaseUrl(): string {
    return typeof this.baseUrl === 'string' ? this.baseUrl : this.baseUrl()
  }

  setBaseUrl(url: string): void {
    this.baseUrl = withoutTrailingSlashes(url)
  }

  getOrigin(): string {
    return this.origin
  }

  /** The URL of a request. A path alone belongs to the application's server, which is not where the page comes from. */
  protected getAddress(endpoint = ''): string {
    const address = this.getOrigin() + this.getBaseUrl() + endpoint
    return toServerAddress(address)
  }

  getCustomHeaders(): Headers {
    return this.customHeaders
  }

  getCustomHeader(): Headers {
    return this.customHeaders
  }

  setCustomHeaders(headers: Headers): void {
    this.customHeaders = { ...this.customHeaders, ...headers }
  }

  /** Remembered for each record that is passed in: whoever needs the present custom headers passes a fresh one. */
  getHeaders(extra: Headers = this.noExtraHeaders): Headers {
    const remembered = this.rememberedHeaders.get(extra)
    if (remembered) return remembered
    const cookie = this.cookies ? { cookie: this.cookies } : {}
    const headers = mergeHeaders(this.headers, this.customHeaders, extra, cookie)
    this.rememberedHeaders.set(extra, headers)
    return headers
  }

  getDefaultMethod(): string | undefined {
    return this.method
  }

  setHeaders(headers: Headers): void {
    Object.assign(this.headers, headers)
  }
}
