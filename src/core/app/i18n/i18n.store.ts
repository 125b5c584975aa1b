import { doChangeLanguage, getTranslations } from '@/api'
import { getApiClient, setApiCustomHeaders } from '@/api/client'
import { getAnalytics } from '@/core/app/composables/analytics'
import { appEnvironment, EnvKey, getEnvConstants, setEnvFlag } from '@/core/env'
import { provideErrorTranslations } from '@/core/errors'
import { localStorageManager } from '@/core/storage'
import { useSyncState } from '@/core/app/stores/modules'
import { monthNames } from '@/core/utils/date'
import { defineStore, storeToRefs } from 'pinia'
import { computed, onScopeDispose, shallowRef } from 'vue'
import { fillParameters, type TextParameters } from './fillParameters'
import { primaryTranslationKeys } from './keys'
import { TextCells, type RequestTranslations } from './textCells'

/**
 * The text of a key, as it is now. A template or a computed value that reads it follows the text, which may arrive
 * later; a text that was read once, while a component is being set up, does not.
 */
export type Translate = (key: string, parameters?: TextParameters) => string

export interface LanguageChange {
  /** With a hyphen or an underscore. */
  languageTag: string
  /** Starts the application anew in the new language. */
  reload?: boolean
  /** Where the customer has chosen the language, for the analytics. */
  textMetrics?: string | undefined
}

const localeKey = 'lang'

const months = [
  'JANUARY',
  'FEBRUARY',
  'MARCH',
  'APRIL',
  'MAY',
  'JUNE',
  'JULY',
  'AUGUST',
  'SEPTEMBER',
  'OCTOBER',
  'NOVEMBER',
  'DECEMBER',
]

const requestTranslations: RequestTranslations = async (keys, silent) => {
  const { translations } = await getTranslations(
    getApiClient(),
    (data) => data.queries.system.getTranslationBundleByKeys,
    { options: { keys: [...keys], mobile: true } },
    { silent },
  )
  return translations
}

const requestLanguageChange = (languageTag: string) =>
  doChangeLanguage(getApiClient(), (data) => data.mutations.system.changeLanguage, { options: { languageTag } })

/** All translations, and the customer's language. */
export const useI18nStore = defineStore('i18n', () => {
  const texts = new TextCells(requestTranslations)

  const locale = shallowRef(
    localStorageManager.getItem(localeKey) || appEnvironment.ENV_LANGUAGE || getEnvConstants().LANGUAGE_RU_RU,
  )
  const lang = computed(() => locale.value.replace(/_.*/s, ''))
  setEnvFlag(EnvKey.LANGUAGE, locale.value, appEnvironment)

  /** What URLs of pages in this language begin with. */
  const currentUrlPrefix = shallowRef('')
  const replacedUrlPrefix = shallowRef('')
  const isSelectorVisible = shallowRef(false)
  let languageSelectorPlace = ''

  const translate: Translate = (key, parameters) => {
    const text = texts.getCell(key).value
    return parameters ? fillParameters(text, parameters) : text
  }

  const loadPrimaryKeys = (silent = false) => texts.loadTranslations(primaryTranslationKeys, silent)

  async function refresh(silent: boolean) {
    await Promise.all([loadPrimaryKeys(silent), texts.retryFailedKeys()])
  }

  function setLocale(next: string) {
    if (next !== locale.value) texts.askAgain()
    setEnvFlag(EnvKey.LANGUAGE, next, appEnvironment)
    locale.value = next
    setApiCustomHeaders({ 'x-app-language': next })
    localStorageManager.setItem(localeKey, next)
  }

  function setUrlPrefixes({ currentPrefix, replacedPrefix }: { currentPrefix: string; replacedPrefix: string }) {
    currentUrlPrefix.value = currentPrefix
    replacedUrlPrefix.value = replacedPrefix
  }

  async function setLanguageTag({ languageTag, reload = false, textMetrics }: LanguageChange) {
    if (!languageTag || languageTag.replace('-', '_') === locale.value) return
    const isSameSession = getApiClient().rememberSession()
    const { currentLanguageTag, urlLocale } = await requestLanguageChange(languageTag)
    // The next customer has a language of their own, and their page must not start anew under their hands.
    if (!isSameSession()) return
    if (currentLanguageTag) {
      setLocale(currentLanguageTag)
      currentUrlPrefix.value = urlLocale ?? ''
    }
    if (textMetrics) getAnalytics().clickMap({ language: { [languageSelectorPlace]: textMetrics.toLowerCase() } })
    if (reload) window.location.reload()
  }

  monthNames.full = months.map((month) => texts.getCell(`DUV2_MONTH_${month}_GENITIVE`))
  monthNames.short = months.map((month) => texts.getCell(`DUV2_MONTH_${month}_SHORT`))
  provideErrorTranslations(translate)
  useSyncState(refresh, 'i18n')
  onScopeDispose(() => texts.stop())

  return {
    locale,
    lang,
    currentUrlPrefix,
    replacedUrlPrefix,
    isSelectorVisible,

    getTranslationFunction: () => translate,
    loadPrimaryKeys,
    setLocale,
    setLanguageTag,
    setUrlPrefixes,
    setLanguageSelectorPlace: (place: string) => void (languageSelectorPlace = place),
    toggleSelector: () => void (isSelectorVisible.value = !isSelectorVisible.value),
  }
})

export function useI18n(): { $t: Translate } {
  return { $t: useI18nStore().getTranslationFunction() }
}

export function useI18nLocale() {
  const { locale, lang } = storeToRefs(useI18nStore())
  return { locale, lang }
}
