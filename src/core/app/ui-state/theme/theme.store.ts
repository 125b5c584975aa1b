import { Theme } from '@/api'
import { setApiCustomHeaders, themeHeaderName } from '@/api/client'
import { getAnalytics } from '@/core/app/composables/analytics'
import { useInitAppConfigStore, useStorageManagerStore } from '@/core/app/stores/root'
import { changeNavbarColor, changeStatusBarColor, getAutoTheme } from '@/device/phone'
import { defineStore, storeToRefs } from 'pinia'
import { computed, shallowRef } from 'vue'

/** What the screens know how to draw; the server knows more themes. */
type DrawnTheme = 'DARK' | 'LIGHT'

const isDrawnTheme = (theme: string): theme is DrawnTheme => theme === Theme.DARK || theme === Theme.LIGHT

/** The colours of the screens, as the customer or the phone has chosen them. */
export const useThemeStore = defineStore('theme', () => {
  const storage = useStorageManagerStore()
  const { themeConfig } = useInitAppConfigStore()

  const theme = shallowRef<DrawnTheme>(Theme.DARK)
  /** The one that a new installation has seen first, for an experiment of the analytics. */
  const firstTheme = shallowRef<string>(Theme.DARK)
  const isAuto = shallowRef(false)
  const isDark = computed(() => theme.value === Theme.DARK)
  const isLight = computed(() => theme.value === Theme.LIGHT)
  let phoneTheme: Promise<DrawnTheme> | undefined
  let hasDarkPictureOnTop = false

  function colourStatusBar() {
    changeStatusBarColor(isLight.value && !hasDarkPictureOnTop)
  }

  /** Colours the phone's bars before it stores the theme, which takes a request and may fail. */
  async function applyTheme(next: DrawnTheme) {
    theme.value = next
    setApiCustomHeaders({ [themeHeaderName]: next })
    colourStatusBar()
    changeNavbarColor(isLight.value ? '#FFFFFF' : '#22262A', isLight.value)
    await storage.setTheme(next)
  }

  function setAuto(next: boolean) {
    isAuto.value = next
    void storage.setIsAutoTheme(next)
  }

  async function followPhone() {
    const next = await (phoneTheme ??= getAutoTheme())
    setAuto(true)
    await applyTheme(next)
  }

  async function rememberFirstTheme(first: DrawnTheme) {
    firstTheme.value = first
    const name = first.toLowerCase()
    getAnalytics().push('zABTestNewUsers', { ab_test_light_mode: { [name]: { visit: name } } })
    await storage.setFirstTheme(first)
  }

  async function initTheme() {
    const [storedTheme, storedFirstTheme, isAutoStored] = await Promise.all([
      storage.getTheme(),
      storage.getFirstTheme(),
      storage.getIsAutoTheme(),
    ])
    if (storedFirstTheme) firstTheme.value = storedFirstTheme
    if (isAutoStored) return followPhone()
    if (isDrawnTheme(storedTheme)) return applyTheme(storedTheme)

    const byDefault = isDrawnTheme(themeConfig.default) ? themeConfig.default : Theme.DARK
    await Promise.all([applyTheme(byDefault), storedFirstTheme ? undefined : rememberFirstTheme(byDefault)])
  }

  /** The phone's setting may have changed while the application was in the background. */
  async function recalculateTheme() {
    phoneTheme = undefined
    await initTheme()
  }

  async function changeTheme(choice: DrawnTheme | 'AUTO') {
    if (choice === Theme.AUTO) return followPhone()
    setAuto(false)
    await applyTheme(choice)
  }

  function toggleTheme() {
    const next = isDark.value ? Theme.LIGHT : Theme.DARK
    getAnalytics().clickMap({ changeMode: next === Theme.LIGHT ? 'light-dark' : 'dark-light' })
    void changeTheme(next)
  }

  /** For pages whose top bar lies over a dark image, also in the light theme. */
  function setCustomStatusbarColor(flag = false) {
    hasDarkPictureOnTop = flag
    colourStatusBar()
  }

  void initTheme()

  return {
    theme,
    firstTheme,
    isAuto,
    isDark,
    isLight,
    changeTheme,
    toggleTheme,
    recalculateTheme,
    setCustomStatusbarColor,
  }
})

export function useTheme() {
  const { isLight, isDark, theme, isAuto } = storeToRefs(useThemeStore())
  return { isLight, isDark, theme, isAuto }
}
