/*
 * Answers environment values by key from three sources: the run-time table, a look at the window,
 * and constants fixed in the build.
 */
import { version } from '../../../package.json'
import { appEnvironment } from './appEnvironment'
import { EnvKey } from './EnvKey'

const buildValues = {
  [EnvKey.PRODUCT]: 'rorado',
  [EnvKey.RENDERING]: 'csr',
  version,
  [EnvKey.PLATFORM]: 'cordova',
  [EnvKey.MODERNITY]: 'legacy',
  [EnvKey.ENV]: 'prod',
  [EnvKey.SKIN]: 'default',
  [EnvKey.OS]: 'android',
  [EnvKey.LAYOUT]: 'phone',
  [EnvKey.BROWSER]: 'chrome',
} as const

type BuildKey = keyof typeof buildValues

/**
 * Only the outermost page is its own `top`. A failing comparison, for instance where no `window`
 * exists, counts as not framed.
 */
export function isInFrame(): boolean {
  try {
    return window.self !== window.top
  } catch {
    return false
  }
}

/** Fails for keys that this build gives no value. */
export function getEnv(key: BuildKey): string
export function getEnv(key: EnvKey | 'version'): string | undefined
export function getEnv(key: EnvKey | 'version'): string | undefined {
  switch (key) {
    case EnvKey.THEME:
      return appEnvironment.ENV_THEME
    case EnvKey.DIRECT_LINK:
      return appEnvironment.ENV_DIRECTLINK
    case EnvKey.IN_FRAME:
      return isInFrame() ? '1' : undefined
    default:
      // A key that lives only in the run-time table needs a case of its own above, or it ends here
      // with an error instead of `undefined`.
      if (!Object.hasOwn(buildValues, key)) throw new Error(`Undefined env variable: ${key}`)
      return buildValues[key as BuildKey]
  }
}
