import { provideAnalytics } from '@/core/app/composables'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { useAnalytics } from '@/device/services/analytics'
import { getNativeAppConfig } from '@/device/plugins'
import { prepareApp } from '@/device/prepare'
import MainApp from '@/shell/layout/MainApp.vue'
import { createRouteTable } from '@/shell/router/createRouteTable'
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { connectRooms } from './connectRooms'
import { handleRejection, installErrorHandlers } from './globalHandlers'
import { installGlobals } from './globals'
import { preloadFirstPage } from './preloadFirstPage'
import { startApp } from './startApp'

/** Prepares the phone and the stores, then starts the application with all that its components take for granted. */
export async function createConfiguredApp(): Promise<void> {
  const preparation = prepareApp()
  // While the phone answers.
  const routeTable = createRouteTable()
  preloadFirstPage(routeTable)
  await preparation
  // A page without its start-up configuration must fail here, before anything is drawn.
  getNativeAppConfig()
  window.addEventListener('unhandledrejection', handleRejection)

  const pinia = createPinia()
  setActivePinia(pinia)
  // Stores report already while they are being made.
  provideAnalytics(useAnalytics())
  useThemeStore()
  connectRooms()

  await startApp(routeTable, () => {
    const app = createApp(MainApp)
    installGlobals(app, pinia)
    installErrorHandlers(app)
    return app
  })
}
