import type { Translate } from './i18n.store'

export { useI18n, useI18nLocale, useI18nStore, type Translate } from './i18n.store'
export { primaryTranslationKeys } from './keys'
export { usePluralText } from './usePluralText'

declare module 'vue' {
  /** Every template has them; the shell installs them. */
  interface ComponentCustomProperties {
    $t: Translate
    $lang: string
    $locale: string
  }
}
