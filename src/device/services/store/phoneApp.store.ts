import { loadInBackground } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useI18n } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { afterFirstScreen } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { defineStore } from 'pinia'
import { computed, getCurrentScope, watch } from 'vue'
import { neighbours } from './neighbours'
import { openWebSiteWhenBlocked } from './openWebSiteWhenBlocked'
import { startServices } from './startServices'

/** The application on the phone. Creating it starts what accompanies the application as long as the page lives. */
export const usePhoneAppStore = defineStore('native-app', () => {
  const siteConfig = useSiteConfigStore()
  const auth = useAuthStore()

  const isFlowLoginEnabled = computed(
    () => !auth.isLoggedIn && Boolean(siteConfig.mobileAppNativeBlock?.flowLoginEnabled),
  )
  /** The pages of the first start that apply, in their order. */
  const onboardingRoutes = computed(() => {
    const push = neighbours.value.readPushState()
    const isPushOffered = push.isSupported && !push.isAllowed
    const pages: [route: string, applies: boolean][] = [
      [RouteName.START_SCREEN_BONUS, siteConfig.isStartScreenBonusEnabled],
      [RouteName.THEME_SELECT_PAGE, Boolean(siteConfig.mobileAppNativeBlock?.autoThemeEnabled)],
      [
        RouteName.PUSH_NOTIFICATIONS_ONBOARDING,
        isPushOffered && Boolean(siteConfig.pushNotificationsBlock?.isStartOnboardingEnabled),
      ],
      [RouteName.FLOW_LOGIN, isFlowLoginEnabled.value],
    ]
    return pages.filter(([, applies]) => applies).map(([route]) => route)
  })

  startServices([
    serveNativeShell,
    followVisibility,
    announceLogins,
    markLogin,
    updateBiometricLogin,
    () => useEventsBus().on(AppBusEvent.API_ERROR, ({ error }) => openWebSiteWhenBlocked(error)),
  ])
  void startCompanions()

  return { isFlowLoginEnabled, onboardingRoutes }
})

/** They last as long as the store. */
async function startCompanions(): Promise<void> {
  const scope = getCurrentScope()
  await afterFirstScreen()
  const { companions } = await loadInBackground(() => import('./companions'))
  scope?.run(() => startServices(companions))
}

/** The native shell reaches the application by these two. */
function serveNativeShell(): void {
  const page = window as { mainApp?: object }
  page.mainApp ??= {}
  const bus = useEventsBus()
  Object.assign(page.mainApp, {
    dispatch: (event: string | AppBusEvent, payload: unknown) =>
      bus.emit(new AppBusEvent<unknown>(String(event)), payload),
    translate: useI18n().$t,
  })
}

function followVisibility(): void {
  const bus = useEventsBus()
  const theme = useThemeStore()
  document.addEventListener('resume', () => {
    console.info('App resume event fired')
    bus.emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: true })
    bus.emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    void theme.recalculateTheme()
  })
  document.addEventListener('pause', () => {
    console.info('App pause event fired')
    bus.emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: false })
  })
}

function announceLogins(): void {
  const bus = useEventsBus()
  bus.on(AppBusEvent.USER_LOGIN, () => bus.emit(AppBusEvent.NATIVE_SYNC_APP_UPDATE_SETTINGS, {}))
}

/** The native shell tells by this element whether somebody is logged in. */
function markLogin(): void {
  const marker = document.createElement('div')
  marker.className = 'native-app-logged-in'
  marker.hidden = true
  const auth = useAuthStore()
  watch(
    () => auth.isLoggedIn,
    (isLoggedIn) => (isLoggedIn ? document.body.append(marker) : marker.remove()),
    { immediate: true },
  )
}

function updateBiometricLogin(): void {
  if (!useAuthStore().isLoggedIn) return
  neighbours.value
    .updateBiometricApi()
    .catch((error: unknown) => logger.warn('[Phone] Failed to renew the login by finger', error))
}
