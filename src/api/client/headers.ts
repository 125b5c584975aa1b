import { EnvKey, getEnv } from '@/core/env'
import { isDebugEnabled } from '@/core/logging'
import { getNativeAppConfig } from '@/device/plugins'

export type Headers = Record<string, string>

export const themeHeaderName = 'X-APP-THEME'

/** The headers that every request starts from. Given ones replace the build's, but never those of the installed package. */
export function getAppHeaders(headers: Headers = {}): Headers {
  const { apkVersion, appBuildId, appStore } = getNativeAppConfig()
  return {
    'X-APP-PLATFORM': getEnv(EnvKey.PLATFORM),
    'X-APP-RENDERING': getEnv(EnvKey.RENDERING),
    'X-APP-MODERNITY': getEnv(EnvKey.MODERNITY),
    'X-APP-ENV': getEnv(EnvKey.ENV),
    'X-APP-SKIN': getEnv(EnvKey.SKIN),
    'X-APP-LAYOUT': getEnv(EnvKey.LAYOUT),
    'X-APP-OS': getEnv(EnvKey.OS),
    'X-APP-BROWSER': getEnv(EnvKey.BROWSER),
    'X-APP-VERSION': getEnv('version'),
    ...headers,
    'X-APP-APK-VERSION': apkVersion,
    'X-APP-BUILD-ID': appBuildId,
    'X-APP-STORE': appStore,
    ...(isDebugEnabled() && { 'X-APP-DEBUG': '1' }),
  }
}

/** One record of all headers with lower-case names; later sources win, and what then has no name or value is left out. */
export function mergeHeaders(...sources: readonly (Headers | undefined)[]): Headers {
  const merged = sources
    .flatMap((source = {}) => Object.entries(source))
    .map(([name, value]) => [name.toLowerCase(), value])
  return Object.fromEntries(
    Object.entries(Object.fromEntries(merged) as Headers).filter(([name, value]) => name && value),
  )
}
