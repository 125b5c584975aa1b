import { useServerCookies } from '@/core/app/composables/useServerCookies'
import { localStorageManager } from '@/core/storage'
import { noop } from '@/core/async'
import { defineStore } from 'pinia'
import { useInitAppConfigStore } from './initAppConfig.store'
import { ThemeStorageKey } from './ThemeStorageKey'

/** Counts of the offer to log in by fingerprint: without them the customer would be asked anew. */
const keysThatStay = ['BiometricAuthModalsCount', 'BiometricAuthLoginsCount']

/** Settings of this device that the server sees too: local storage, with a copy in memory and one in server cookies. */
export const useStorageManagerStore = defineStore('storage-manager', () => {
  const { themeConfig } = useInitAppConfigStore()
  const values = new Map<string, string>()
  let session: Promise<unknown> = Promise.resolve()
  if (themeConfig.current !== undefined) values.set(ThemeStorageKey.THEME, themeConfig.current)
  if (themeConfig.first !== undefined) values.set(ThemeStorageKey.FIRST_THEME, themeConfig.first)

  async function get(key: string): Promise<string> {
    const value = values.get(key) ?? localStorageManager.getItem(key) ?? ''
    values.set(key, value)
    return value
  }

  /** Fails when the server cannot be told; the device has kept the value by then. */
  async function set(key: string, value: string): Promise<void> {
    if (values.get(key) === value) return
    values.set(key, value)
    localStorageManager.setItem(key, value)
    await session
    await useServerCookies().set({ name: key, value })
  }

  /**
   * The first answer brings a newcomer's session, which holds who has sent them. A cookie that is stored meanwhile would
   * open a second session, and the one whose answer comes last stays: a partner or a friend could lose their reward.
   */
  function waitForSession(firstAnswer: Promise<unknown>): void {
    session = firstAnswer.catch(noop)
  }

  return {
    get,
    set,
    waitForSession,
    getTheme: async () => (await get(ThemeStorageKey.THEME)).toUpperCase(),
    setTheme: (theme: string) => set(ThemeStorageKey.THEME, theme),
    getFirstTheme: async () => (await get(ThemeStorageKey.FIRST_THEME)).toUpperCase(),
    setFirstTheme: (theme: string) => set(ThemeStorageKey.FIRST_THEME, theme),
    getIsAutoTheme: async () => (await get(ThemeStorageKey.IS_AUTO_THEME)) === 'true',
    setIsAutoTheme: (isAuto: boolean) => set(ThemeStorageKey.IS_AUTO_THEME, String(isAuto)),

    /** The running application goes on with what it holds in memory. */
    clearCache: () => localStorageManager.clear(keysThatStay),
  }
})
