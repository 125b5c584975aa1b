import { getNativeAppConfig } from '@/device/plugins'

/** The origin of the application's server at this moment; another domain may take over at any time. */
export function getAppOrigin(): string {
  return getNativeAppConfig().appOrigin
}

export const isServerPath = (address: string): boolean => /^\/(?![/\\])/.test(address)

/**
 * A URL as the server has written it. One that begins with "/" lies on the server: the page itself may come out of a
 * package, where nothing else is. Never for files of the bundle, which are imported.
 */
export function toServerAddress(address: string): string {
  return isServerPath(address) ? getAppOrigin() + address : address
}

/** URL of the GraphQL API. */
export function getApi1Url(origin?: string): string {
  return (origin || getAppOrigin()) + getNativeAppConfig().api1PublicUrl
}

/** URL of the REST API. */
export function getApi2Url(origin?: string): string {
  return (origin || getAppOrigin()) + getNativeAppConfig().api2PublicUrl
}

export interface AppOriginContext {
  getOrigin(): string
  getHost(): string
  getCookies(): string
  getUserAgent(): string
  getUrl(): URL
  isHttps(): boolean
}

/** Reads the origin once; fails when it is no absolute URL. */
export function getAppOriginContext(): AppOriginContext {
  const origin = getAppOrigin()
  const url = new URL(origin)
  return {
    getOrigin: () => url.origin,
    getHost: () => url.host,
    getCookies: () => document.cookie,
    getUserAgent: () => navigator.userAgent,
    getUrl: () => url,
    isHttps: () => origin.startsWith('https'),
  }
}
