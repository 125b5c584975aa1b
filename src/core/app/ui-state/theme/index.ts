import type { Theme } from '@/api'

export { useTheme, useThemeStore } from './theme.store'

declare module 'vue' {
  /** Every template has it; the shell installs it. */
  interface ComponentCustomProperties {
    $theme: { readonly theme: Theme; readonly isDark: boolean; readonly isLight: boolean; readonly isAuto: boolean }
  }
}
