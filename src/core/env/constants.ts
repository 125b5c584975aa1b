/*
 * Holds the fixed environment values twice: as named constants for readers, and as lists by key
 * for `setEnvFlag`. That function deletes the flag of each listed value before it sets the new
 * one, so a value absent from its list keeps its flag when another replaces it. The compiler does
 * not compare the two tables.
 */
import { EnvKey } from './EnvKey'

/**
 * `as const` keeps each value as its own literal type; without it the fields of `EnvConstants`
 * would widen to `string`.
 */
const constants = {
  THEME_DARK: 'dark',
  THEME_LIGHT: 'light',
  LANGUAGE_RU_RU: 'ru_RU',
  LANGUAGE_EN_US: 'en_US',
  LANGUAGE_RU_KZ: 'ru_KZ',
  LANGUAGE_RU_UA: 'ru_UA',
  LANGUAGE_EN_IN: 'en_IN',
  LANGUAGE_PT_PT: 'pt_PT',
  LANGUAGE_PT_BR: 'pt_BR',
  LANGUAGE_DE_DE: 'de_DE',
  LANGUAGE_HI_IN: 'hi_IN',
  LANGUAGE_FR_FR: 'fr_FR',
  LANGUAGE_ES_ES: 'es_ES',
  LANGUAGE_TR_TR: 'tr_TR',
  LANGUAGE_BE_BY: 'be_BY',
  OS_ANDROID: 'android',
  OS_IOS: 'ios',
  OS_MACOS: 'macos',
  OS_WINDOWS: 'windows',
  OS_LINUX: 'linux',
  OS_OTHER: 'other',
  BROWSER_CHROME: 'chrome',
  BROWSER_SAFARI: 'safari',
  BROWSER_FIREFOX: 'firefox',
  BROWSER_YANDEX: 'yandex',
  BROWSER_OPERA: 'opera',
  BROWSER_EDGE: 'edge',
  BROWSER_NO: 'no',
  LAYOUT_PHONE: 'phone',
  LAYOUT_TABLET: 'tablet',
  LAYOUT_DESKTOP: 'desktop',
  RENDERING_PRERENDER: 'prerender',
} as const

export type EnvConstants = Readonly<typeof constants>

/**
 * Each call gives a new frozen copy, so compare values and not the objects. A shallow freeze is
 * enough because all values are strings.
 */
export function getEnvConstants(): EnvConstants {
  return Object.freeze({ ...constants })
}

/** The values of the keys that have a closed set; every other key takes any string. */
export const envValueVariants: Readonly<Partial<Record<EnvKey, readonly string[]>>> = Object.freeze({
  [EnvKey.OS]: Object.freeze(['android', 'ios', 'windows', 'macos', 'linux', 'other']),
  [EnvKey.LAYOUT]: Object.freeze(['phone', 'desktop', 'tablet']),
  [EnvKey.BROWSER]: Object.freeze(['chrome', 'safari', 'firefox', 'yandex', 'opera', 'no']),
  [EnvKey.THEME]: Object.freeze(['dark', 'light']),
  [EnvKey.LANGUAGE]: Object.freeze([
    'ru_RU',
    'ru_KZ',
    'ru_UA',
    'en_US',
    'en_IN',
    'pt_PT',
    'pt_BR',
    'de_DE',
    'hi_IN',
    'fr_FR',
    'es_ES',
    'tr_TR',
    'be_BY',
  ]),
})
