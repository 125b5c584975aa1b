import { loadInBackground, noop, sleep } from '@/core/async'
import { getEnv, isPrerendering } from '@/core/env'
import { logger } from '@/core/logging'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { afterFirstScreen, useRootStore, useStorageManagerStore } from '@/core/app/stores/root'
import type { AppRouter } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { useGlobalErrorHandler } from '@/core/app/ui-state/error-handler'
import { provideRouteOpener } from '@/device/links'
import { isPushWaiting } from '@/device/push'
import { openWebSiteWhenBlocked, usePhoneAppStore } from '@/device/services/store'
import { customerParts, guestParts } from '@/shell/layout/visitorParts'
import { createAppRouter } from '@/shell/router/createAppRouter'
import { loadIcons } from '@/ui-kit/icons'
import type { App } from 'vue'
import type { RouterMatcher } from 'vue-router'
import { loadInitialData } from './loadInitialData'
import { loadPushService } from './loadPushService'
import { mountApp } from './mountApp'
import { reloginAfterDomainChange } from './reloginAfterDomainChange'
import { startErrorReporting } from './startErrorReporting'
import { linkWebFonts } from './webFonts'

/** From the first request to the first page. */
export async function startApp(routeTable: RouterMatcher, makeApp: () => App): Promise<void> {
  const root = useRootStore()
  useStorageManagerStore().waitForSession(root.awaitFirstAnswer())
  logger.init({
    appName: '@frontend/web',
    appVersion: getEnv('version') ?? '',
    remoteSaveAction: root.log,
    isConsoleOutputAllowed: () => root.isDevIP,
  })

  try {
    await reloginAfterDomainChange()
    const initialData = loadInitialData()
    // Awaited later; until then its failure is nobody's.
    initialData.catch(noop)
    linkWebFonts()
    // The questions leave in several batches, and between them the client lets others work.
    await sleep(0)
    // While the answers are on their way. The web view's first number format takes longer than drawing many prices.
    Intl.NumberFormat()
    const app = makeApp()
    await initialData
    if (useAuthStore().isLoggedIn) customerParts.preload()
    else guestParts.preload()
    // A session can end without a connection.
    void afterFirstScreen().then(guestParts.preload)

    usePhoneAppStore()
    const router = createAppRouter(routeTable)
    // Installing the router starts the first navigation.
    app.use(router)
    void startErrorReporting()
    answerBusEvents(router)
    void offerDebugging(router)
    void loadIcons()

    await router.isReady()
    provideRouteOpener((path, replace) => (replace ? router.replace(path) : router.push(path)))
    useEventsBus().initialize()
    void startPushes()
    void startCompanions(router)
    mountApp(app)
  } catch (error) {
    logger.error('Start App Error', error)
    openWebSiteWhenBlocked(error)
    throw error
  }
}

function answerBusEvents(router: AppRouter) {
  const bus = useEventsBus()
  const { handleError } = useGlobalErrorHandler(router)
  bus.on(AppBusEvent.REDIRECT, ({ to, replace }) => void (replace ? router.replace(to) : router.push(to)))
  bus.on(AppBusEvent.API_ERROR, ({ error }) => handleError(error))
}

/** The push that has started the application opens its page without delay; others can wait for the first screen. */
async function startPushes() {
  if (!isPushWaiting()) await afterFirstScreen()
  const service = await loadInBackground(loadPushService)
  await service.updateToken()
}

async function startCompanions(router: AppRouter) {
  await afterFirstScreen()
  const companions = await loadInBackground(() => import('./startCompanions'))
  companions.startCompanions(router)
}

/** The server knows the addresses of developers; nobody else loads this. */
async function offerDebugging(router: AppRouter) {
  if (isPrerendering() || !useRootStore().isDevIP) return
  const { installDebuggingApi } = await loadInBackground(() => import('./debuggingApi'))
  installDebuggingApi(router)
}
