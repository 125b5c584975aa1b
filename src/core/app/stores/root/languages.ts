import { useI18nStore } from '@/core/app/i18n'
import { computed, shallowRef } from 'vue'

export interface Language {
  /** Language and region, such as "ru_RU". */
  code: string
  name: string
  /** Of the URLs of its pages. */
  prefix: string
}

/** A language as a selector offers it. */
export interface AvailableLanguage {
  text: string
  value: string
  selected: boolean
  prefix: string | undefined
  code: string
}

/** Short codes name flags: those of countries where the language alone does not tell which. */
const countries: Readonly<Record<string, string>> = { pt_BR: 'br', hi_IN: 'in' }

function toShortCode(code: string): string {
  const [language = ''] = code.split('_')
  return countries[code] ?? (language === 'en' ? 'gb' : language)
}

export function useLanguages() {
  const languages = shallowRef<readonly Language[]>([])
  const current = computed(() => useI18nStore().locale)

  const availableLanguages = computed(() =>
    languages.value.map(({ code, name, prefix }): AvailableLanguage => ({
      text: name,
      value: toShortCode(code),
      selected: code === current.value,
      prefix: prefix || undefined,
      code,
    })),
  )

  return {
    /** The server names none so far, so that no switcher is offered. */
    languages,
    availableLanguages,
    isLanguageSwitcherAvailable: computed(() => availableLanguages.value.length > 1),
    currentLanguageName: computed(() => languages.value.find(({ code }) => code === current.value)?.name ?? ''),
    currentLanguageShort: computed(() => ''),
  }
}
