import { provideAnalytics } from '@/core/composables'
import { useAnalytics } from '@/device/analytics'
import { getNativeAppConfig } from '@/device/plugins'
import { prepareApp } from '@/device/prepare'
import { createApp } from 'vue'
import { connectRooms } from './connectRooms'
import { handleRejection, installErrorHandlers } from './globalHandlers'
import { installGlobals } from './globals'
import { startApp } from './startApp'
import { startMetrics } from './startMetrics'

/** Prepares the phone, then makes the application with all that its components take for granted. */
export async function createConfiguredApp(): Promise<void> {
  await prepareApp()
  // A page without its start-up configuration must fail here, before anything is drawn.
  getNativeAppConfig()
  const { default: MainApp } = await import('@/shell/layout/MainApp.vue')
  const app = createApp(MainApp)
  // Stores report already while they are being made.
  provideAnalytics(useAnalytics())
  installGlobals(app)
  connectRooms()
  startMetrics()
  window.addEventListener('unhandledrejection', handleRejection)
  installErrorHandlers(app)
  await startApp(app)
}
