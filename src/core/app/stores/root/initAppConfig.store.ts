import { Theme } from '@/api'
import { localStorageManager } from '@/core/storage'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { ThemeStorageKey } from './ThemeStorageKey'

export interface ThemeConfig {
  /** For an installation without a theme of its own. */
  default: Theme
  /** As stored, in upper case: it need not name a theme. */
  first: string | undefined
  current: string | undefined
  isAuto: boolean
}

/** What is known of the theme when the application starts; it stays as it was at that moment. */
export const useInitAppConfigStore = defineStore('init-app-config', () => {
  const read = (key: ThemeStorageKey) => localStorageManager.getItem(key)
  const themeConfig: Readonly<ThemeConfig> = Object.freeze({
    default: useSiteConfigStore().themes.find(({ isDefault }) => isDefault)?.id ?? Theme.DARK,
    first: read(ThemeStorageKey.FIRST_THEME)?.toUpperCase(),
    current: read(ThemeStorageKey.THEME)?.toUpperCase(),
    isAuto: read(ThemeStorageKey.IS_AUTO_THEME) === 'true',
  })

  return { themeConfig }
})
