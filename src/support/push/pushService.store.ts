import { doRegisterPushToken } from '@/api'
import { getApiClient } from '@/api/client'
import { noop } from '@/core/async'
import { useI18n } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { getUniqueDeviceID, isFirstAppLaunch } from '@/device/keystore'
import { onAppResume } from '@/device/phone'
import { reasonText } from '@/device/plugins'
import {
  getFirebasePushNotificationsPermission,
  isFirebasePushNotificationsSupported,
  openFirebasePushNotificationSettings,
  providePushHandler,
  PushNotificationPermission,
  registerFirebaseMessaging,
  requestFirebasePushNotificationsPermission,
  type PushSettingsQuestion,
} from '@/device/push'
import { defineStore } from 'pinia'
import { watch } from 'vue'
import { handlePush } from './handlePush'
import { usePushNotificationsStore } from './pushNotifications.store'

export interface PushSubscriptionOptions {
  /** Texts for customers who have refused pushes before. */
  restrictedModalOptions?: {
    message?: string
    title?: string
    buttons?: Partial<PushSettingsQuestion['buttons']>
  }
  /** Registers the device also when the server knows it. */
  forceUpdate?: boolean
}

/** The token that the server knows for the present login or for the guest. */
const registeredTokenKey = 'push-registration-id'
const { ASK, DENIED, GRANTED } = PushNotificationPermission

/** Sees to it that pushes reach this device, and that a tapped one opens its page. */
export const usePushService = defineStore('push-service', () => {
  const state = usePushNotificationsStore()
  const siteConfig = useSiteConfigStore()
  const auth = useAuthStore()
  const { $t } = useI18n()
  let check: Promise<void> | undefined

  /** Asks the phone once, until the application comes back from the background. */
  function syncConfig(): Promise<void> {
    return (check ??= askPhone())
  }

  async function askPhone(): Promise<void> {
    const isSupported = await isFirebasePushNotificationsSupported()
    state.setIsSupported(isSupported)
    if (isSupported) state.setIsAllowed((await getFirebasePushNotificationsPermission()) === GRANTED)
  }

  async function registerToken(token: string, force = false): Promise<void> {
    const deviceId = await getUniqueDeviceID()
    state.setToken(token)
    state.setDeviceUUID(deviceId)
    if (!token || !deviceId || (!force && token === localStorageManager.getItem(registeredTokenKey))) return
    // The phone may take long, and the customer have gone.
    if (!canRegister()) return
    const isSameSession = getApiClient().rememberSession()
    await doRegisterPushToken(getApiClient(), (data) => data.mutations.customer.notifications.registerV2, {
      options: { token, deviceId, deviceType: 'android' },
    })
    if (isSameSession()) localStorageManager.setItem(registeredTokenKey, token)
  }

  const canRegister = () =>
    auth.isLoggedIn || (siteConfig.pushNotificationsBlock?.isAnonymousRegistrationEnabled ?? false)

  /** It may come at any time, also after a logout. */
  function handleNewToken(token: string): void {
    if (canRegister()) void registerToken(token)
  }

  async function updateToken(force = false): Promise<void> {
    if (!canRegister()) return
    await syncConfig()
    if (!state.isSupported || !state.isAllowed) return
    try {
      await registerToken(await registerFirebaseMessaging(handlePush, handleNewToken), force)
    } catch (error) {
      // A phone without the messaging service is no fault of ours.
      if (reasonText(error) === 'MISSING_INSTANCEID_SERVICE') return
      logger.warn('[PushNotifications]: Firebase - Unable to save push notifications token', error)
    }
  }

  async function subscribe(options: PushSubscriptionOptions = {}): Promise<PushNotificationPermission> {
    await syncConfig()
    if (!state.isSupported) return DENIED
    const before = await getFirebasePushNotificationsPermission()
    await requestFirebasePushNotificationsPermission()
    const after = await getFirebasePushNotificationsPermission()
    // The phone has just put its own question; what comes of it is seen when the customer is back.
    if (before === ASK || after === ASK) return after
    if (after === DENIED) {
      const { message, title, buttons } = options.restrictedModalOptions ?? {}
      await openFirebasePushNotificationSettings({
        message: message ?? $t('DUV2_PUSH_NOTIFICATIONS_SETTINGS_MSG'),
        title: title ?? $t('DUV2_CORDOVA_SETTINGS_NOTIFICATIONS_TTL'),
        buttons: {
          accept: buttons?.accept ?? $t('DUV2_CORDOVA_SETTINGS_NOTIFICATIONS_BTN_GO'),
          cancel: buttons?.cancel ?? $t('DUV2_CORDOVA_SETTINGS_NOTIFICATIONS_BTN_CANCEL'),
        },
      })
      return DENIED
    }
    state.setIsAllowed(true)
    await updateToken(options.forceUpdate)
    return GRANTED
  }

  /** The customer may have given the permission in the phone's settings, or in answer to its question. */
  async function checkAgain(): Promise<void> {
    const wasAllowed = state.isAllowed
    check = undefined
    await syncConfig()
    if (state.isAllowed && !wasAllowed) await updateToken()
  }

  async function askForPermission(): Promise<void> {
    // On the first launch a page of its own asks, which says what pushes are good for.
    if (!(await isFirstAppLaunch())) await requestFirebasePushNotificationsPermission()
  }

  providePushHandler(handlePush)
  askForPermission().catch(noop)
  watch(
    () => auth.isLoggedIn,
    () => {
      localStorageManager.removeItem(registeredTokenKey)
      void updateToken(true)
    },
  )
  onAppResume(() => void checkAgain())

  return { syncConfig, updateToken, subscribe }
})

export function syncPushNotificationsConfig(): Promise<void> {
  return usePushService().syncConfig()
}

export function subscribePushNotifications(options?: PushSubscriptionOptions): Promise<PushNotificationPermission> {
  return usePushService().subscribe(options)
}
