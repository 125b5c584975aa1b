import { noop } from '@/core/async'
import { provideAnalytics } from '@/core/composables'
import { useThemeStore } from '@/core/ui-state/theme'
import { useAnalytics } from '@/device/analytics'
import { getNativeAppConfig } from '@/device/plugins'
import { prepareApp } from '@/device/prepare'
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import { connectRooms } from './connectRooms'
import { handleRejection, installErrorHandlers } from './globalHandlers'
import { installGlobals } from './globals'
import { startApp } from './startApp'
import { startMetrics } from './startMetrics'

/** Prepares the phone and the stores, then starts the application with all that its components take for granted. */
export async function createConfiguredApp(): Promise<void> {
  await prepareApp()
  // A page without its start-up configuration must fail here, before anything is drawn.
  getNativeAppConfig()
  window.addEventListener('unhandledrejection', handleRejection)
  // The frame's code comes while the first questions to the server are on their way.
  const frame = import('@/shell/layout/MainApp.vue')
  frame.catch(noop)

  const pinia = createPinia()
  setActivePinia(pinia)
  // Stores report already while they are being made.
  provideAnalytics(useAnalytics())
  useThemeStore()
  connectRooms()
  startMetrics()

  await startApp(async () => {
    const app = createApp((await frame).default)
    installGlobals(app, pinia)
    installErrorHandlers(app)
    return app
  })
}
