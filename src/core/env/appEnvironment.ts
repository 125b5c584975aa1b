import { envValueVariants } from './constants'
import type { EnvKey } from './EnvKey'

/**
 * What is known only at run time. An entry is named after its key ("ENV_LANGUAGE"); keys with a closed set of values
 * have a flag for each value besides ("ENV_LANGUAGE_RU_RU"), "1" while it holds.
 */
export interface AppEnvironment {
  ENV_PRERENDER?: string | undefined
  /** The visitor's IP address, known only while a page is prerendered for them. */
  ENV_IP?: string | undefined
  ENV_HOSTNAME?: string | undefined
  ENV_ORIGIN?: string | undefined
  ENV_DIRECTLINK?: string | undefined
  /** Readers take "ru_RU" while it is absent. */
  ENV_LANGUAGE?: string | undefined
  ENV_THEME?: string | undefined
  ENV_IS_TABLET?: string | undefined
  ENV_STATIC_CDN_URL?: string | undefined
  ENV_ZARNCAS_ORIGIN?: string | undefined
  ENV_FEATURE_CBS_ENABLED?: string | undefined
  [entry: string]: string | undefined
}

/** The one table of the application; the start fills it before anything else runs. */
export const appEnvironment: AppEnvironment = {}

/** While a page is prerendered for search engines, timers and other background work stay off. */
export function isPrerendering(): boolean {
  return Boolean(appEnvironment.ENV_PRERENDER)
}

export function setEnvFlag(key: EnvKey, value: string, target: AppEnvironment = {}): AppEnvironment {
  const entry = `ENV_${key.toUpperCase()}`
  const variants = envValueVariants[key]
  target[entry] = value
  if (variants) {
    for (const other of variants) delete target[`${entry}_${other.toUpperCase()}`]
    target[`${entry}_${value.toUpperCase()}`] = '1'
  }
  return target
}

/** Entries fixed when the package was built; they may not change afterwards. This build has none. */
export function buildTimeEnvironment(): AppEnvironment {
  return {}
}

function parseWebAddress(address: string | null): URL | undefined {
  try {
    const url = new URL(address ?? '')
    return url.protocol === 'https:' || url.protocol === 'http:' ? url : undefined
  } catch {
    return undefined
  }
}

export interface EnvironmentStart {
  url?: URL | undefined
  userAgent?: string | undefined
  environment: AppEnvironment
}

/**
 * The prerender parameters count only in the page's own query. The route behind "#" may come from anybody's link, which
 * could otherwise stop every timer and move the application's origin.
 */
export function initEnvironment({ url, environment }: EnvironmentStart): void {
  Object.assign(environment, buildTimeEnvironment())
  if (url) {
    let site = url
    if (url.searchParams.get('pr') === '1') {
      environment.ENV_PRERENDER = '1'
      site = parseWebAddress(url.searchParams.get('prhost')) ?? url
      const visitor = url.searchParams.get('prip')
      if (visitor) environment.ENV_IP = visitor
    }
    environment.ENV_HOSTNAME = site.hostname
    environment.ENV_ORIGIN = site.origin
  }
  environment.ENV_DIRECTLINK = '1'
}
