import { enableFingerprintLogin } from '@/api'
import { getApiClient } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, DialogComponent, PresetName, useDialogs, type DialogOptions } from '@/core/app/ui-state/dialogs'
import {
  clearBiometricAuthToken,
  deleteOldFingerScan,
  getAuthData,
  getBaseBiometricAuthData,
  hasOldFingerScan,
  isSecretWithdrawn,
  loadBiometricAuthData,
  saveBiometricAuthData,
  setAuthData,
  syncBiometricAuthState,
  updateAuthPassword,
  type AuthData,
  type BiometricDevice,
} from '@/device/keystore'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useCustomerMemory } from '../state/sessionEnd'
import { arrangeLastOffer, forgetOffers, takeOffer } from './biometricOffers'

/** What the phone releases when it has recognised the finger. */
export type BiometricLogin = AuthData & BiometricDevice

function bindDevice({ login, password }: AuthData, device: BiometricDevice) {
  return enableFingerprintLogin(getApiClient(), (data) => data.mutations.customer.enableFingerprintLogin, {
    options: { username: login, password, ...device },
  })
}

/** The login by finger or face. The flags are as fresh as the last `syncState`. */
export const useBiometricAuthStore = defineStore('biometric-auth', () => {
  const { $t } = useI18n()
  const { showDialog } = useDialogs()
  const rememberCustomer = useCustomerMemory()
  const siteConfig = useSiteConfigStore()

  const hasSensor = shallowRef(false)
  const isEnabled = shallowRef(false)
  const hasAuthData = shallowRef(false)
  const isSupported = computed(
    () => hasSensor.value && Boolean(siteConfig.mobileAppNativeBlock?.mobileLoginFingerprintEnabled),
  )

  const promptTexts = (title: string) => ({
    title,
    subtitle: $t('JS_FINGERPRINT_PRESS_TO_SCANER'),
    cancelButtonTitle: $t('JSP_MOBILE_CANCEL'),
  })

  const askCustomer = (options: DialogOptions) =>
    showDialog({
      id: 'BiometricQuestion',
      presetName: PresetName.CONFIRM,
      options: { modalComponent: DialogComponent.ConfirmModalFingerPrint, ...options },
    })

  async function getCredentials(given?: AuthData): Promise<AuthData | undefined> {
    if (!isSupported.value) return undefined
    const { login, password } = given ?? (await getAuthData())
    return login && password ? { login, password } : undefined
  }

  async function syncState(): Promise<void> {
    const phone = await syncBiometricAuthState()
    hasSensor.value = phone.isSupported
    isEnabled.value = phone.isEnabled
    hasAuthData.value = (await getCredentials()) !== undefined
  }

  /** Null when it is not set up. Rejects when the phone's prompt fails or is cancelled, and is off if that is for good. */
  async function auth(): Promise<BiometricLogin | null> {
    await syncState()
    if (!isSupported.value || !isEnabled.value) return null
    try {
      const released = await loadBiometricAuthData(promptTexts($t('JS_FINGERPRINT_AUTHORIZATION')))
      if (!released) reset()
      return released
    } catch (reason) {
      if (isSecretWithdrawn(reason)) reset()
      throw reason
    }
  }

  /** The saved login stays. */
  function reset(): void {
    isEnabled.value = false
    forgetOffers()
    void clearBiometricAuthToken()
  }

  function disable(): void {
    reset()
    arrangeLastOffer(siteConfig)
  }

  /** The phone asks for the finger as long as it takes, and the session may end under it. */
  async function setUp(credentials: AuthData, isSameCustomer: () => boolean): Promise<void> {
    const texts = promptTexts($t('JS_FINGERPRINT_PRESS'))
    const device = await saveBiometricAuthData({ ...texts, secret: credentials.password })
    try {
      if (!device.deviceUUID) throw new Error('The phone has no id that the server could know it by.')
      if (isSameCustomer()) await bindDevice(credentials, device)
      if (!isSameCustomer()) throw new Error('The customer has gone. Nothing is kept of them for the next one.')
    } catch (error) {
      // A secret left behind would count as a finished set-up at the next login.
      await clearBiometricAuthToken()
      throw error
    }
    // The finger releases the saved login, also for a customer who did not tick "save".
    setAuthData(credentials)
  }

  /** Never fails: a dialog tells how it went, unless the session has ended. */
  async function enable(given?: AuthData): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const credentials = await getCredentials(given)
    if (!credentials) return
    try {
      await setUp(credentials, isSameCustomer)
    } catch {
      if (!isSameCustomer()) return
      showDialog({ presetName: PresetName.ALERT_WARNING, options: { title: $t('JS_FINGERPRINT_ERROR') } })
      return
    }
    forgetOffers()
    isEnabled.value = true
    hasAuthData.value = true
    showDialog({ presetName: PresetName.ALERT_SUCCESS, options: { title: $t('JS_FINGERPRINT_SUCCESS_ENABLED') } })
  }

  /** Offers the set-up after a login by form, when an offer is due. */
  async function showModal(given: AuthData): Promise<void> {
    const isSameCustomer = rememberCustomer()
    if (await updateBiometricApi()) return
    const credentials = await getCredentials(given)
    const offer = credentials && isSameCustomer() && !isEnabled.value && takeOffer(siteConfig)
    if (!offer) return
    askCustomer({
      title: $t('JS_FINGERPRINT_ENABLE_ENTER'),
      confirmMessage: $t('DUV2_FINGERPRINT_YOU_CAN_USE'),
      isCloseAllowed: true,
      buttons: [
        { label: $t('JS_ENABLE') },
        { label: offer.isLast ? $t('DUV2_DONT_SHOW_AGAIN') : $t('DUV2_FINGERPRINT_MODAL_NOT_NOW') },
      ],
    }).subscribe({ [DialogAction.CONFIRM]: () => void enable(credentials) })
  }

  async function updatePassword(newPassword: string): Promise<void> {
    const isSameCustomer = rememberCustomer()
    await updateAuthPassword(newPassword)
    await syncState()
    const [credentials, device] = await Promise.all([getCredentials(), getBaseBiometricAuthData()])
    if (isSameCustomer() && isEnabled.value && credentials && device) await bindDevice(credentials, device)
  }

  /** Asks a customer whose finger was set up by an older version to do it again; says whether it has asked. */
  async function updateBiometricApi(): Promise<boolean> {
    await syncState()
    if (!isSupported.value || !(await hasOldFingerScan())) return false
    if (!hasAuthData.value) {
      await deleteOldFingerScan()
      return false
    }
    askCustomer({
      title: $t('DUV2_FACE_ID_UPDATE_REQUIRED_TTL'),
      confirmMessage: $t('DUV2_FACE_ID_UPDATE_REQUIRED_DESC'),
      isCloseAllowed: false,
      buttons: [
        { label: $t('DUV2_FACE_ID_UPDATE_REQUIRED_BTN_PR') },
        { label: $t('DUV2_FACE_ID_UPDATE_REQUIRED_BTN_SCND') },
      ],
    }).subscribe({
      [DialogAction.CONFIRM]: () => void deleteOldFingerScan().then(() => enable()),
      [DialogAction.MODAL_CLOSE]: () => void deleteOldFingerScan(),
    })
    return true
  }

  return {
    isEnabled,
    isSupported,
    hasAuthData,
    syncState,
    auth,
    reset,
    enable,
    disable,
    showModal,
    updatePassword,
    updateBiometricApi,
  }
})
