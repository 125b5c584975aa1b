import { localStorageManager } from '@/core/storage'
import { getPhonePlugins } from '@/device/plugins'

const key = 'statusbar-height'

/** The header bar stands below the phone's status bar. The phone may tell its height late, so the last one serves. */
export function applyStatusBarHeight(): void {
  const stored = Number.parseFloat(localStorageManager.getItem(key) ?? '')
  const reported = getPhonePlugins().statusBar?.height ?? 0
  if (reported > 0) localStorageManager.setItem(key, String(reported))

  const height = reported > 0 ? reported : stored
  if (height > 0) document.documentElement.style.setProperty('--StatusbarHeight', `${height}px`)
}
