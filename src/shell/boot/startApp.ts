import { getEnv } from '@/core/env'
import { logger } from '@/core/logging'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useRootStore } from '@/core/stores/root'
import { useGlobalErrorHandler } from '@/core/ui-state/error-handler'
import { useThemeStore } from '@/core/ui-state/theme'
import { setRouteOpener } from '@/device/links'
import { openWebSiteWhenBlocked, usePhoneAppStore } from '@/device/store'
import { createAppRouter } from '@/shell/router/createAppRouter'
import { usePushService } from '@/support'
import { loadIcons } from '@/ui-kit/icons'
import type { App } from 'vue'
import { loadInitialData } from './loadInitialData'
import { reloginAfterDomainChange } from './reloginAfterDomainChange'
import { linkWebFonts } from './webFonts'

/** From the first request to the first page. */
export async function startApp(app: App): Promise<void> {
  const root = useRootStore()
  logger.init({
    appName: '@frontend/web',
    appVersion: getEnv('version') ?? '',
    remoteSaveAction: root.log,
    isConsoleOutputAllowed: () => root.isDevIP,
  })

  try {
    await reloginAfterDomainChange()
    const initialData = loadInitialData()
    linkWebFonts()
    await initialData

    useThemeStore()
    usePhoneAppStore()
    const router = createAppRouter()
    // Installing the router starts the first navigation.
    app.use(router)

    const bus = useEventsBus()
    bus.on(AppBusEvent.REDIRECT, ({ to, replace }) => void (replace ? router.replace(to) : router.push(to)))
    const { handleError } = useGlobalErrorHandler(router)
    bus.on(AppBusEvent.API_ERROR, ({ error }) => handleError(error))
    void loadIcons()

    await router.isReady()
    setRouteOpener((path) => router.push(path))
    bus.initialize()
    void usePushService().updateToken()
    app.mount('#app')
  } catch (error) {
    logger.error('Start App Error', error)
    openWebSiteWhenBlocked(error)
    throw error
  }
}
