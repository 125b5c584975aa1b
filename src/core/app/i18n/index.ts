import type { Translate } from './i18n.store'

export type { TextParameters } from './fillParameters'
export { useI18n, useI18nLocale, useI18nStore, type LanguageChange, type Translate } from './i18n.store'
export { isPrimaryTranslationKey, primaryTranslationKeys } from './keys'
export { usePluralText } from './usePluralText'

declare module 'vue' {
  /** Every template has them; the shell installs them. */
  interface ComponentCustomProperties {
    $t: Translate
    $lang: string
    $locale: string
  }
}
