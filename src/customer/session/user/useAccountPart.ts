/*
 * Lets customers change their own account, on top of the session that is passed in. Most methods
 * send one request and leave failures to the caller. Consents go the other way: they change on the
 * page first and are then saved in turn. Customers may change during a wait, so methods that touch
 * held data or the login afterwards take a check before it and ask that check again. What is held
 * here goes when the session ends.
 */
import {
  doChangeCustomerNickname,
  doChangePassword,
  doMarkDeviceUntrusted,
  doUpdateNotificationConsents,
  getConsents,
  resendVerificationEmail as sendVerificationEmail,
  setAdditionalPropsUser as saveCustomerSetting,
  verifyEmail,
  type ChangeNicknameRequest,
  type ChangePasswordRequest,
  type Consents,
  type CustomerConfigRequest,
  type MarkDeviceUntrustedRequest,
  type UpdateUserDataRequest,
  type VerifyEmailData,
} from '@/api'
import { getApiClient } from '@/api/client'
import { AppError, convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { CLEAR_PASSWORD_KEY, useAuthStore } from '@/core/app/stores/session'
import { computed, shallowRef } from 'vue'
import { useCustomerDataStore } from '../state/customerData.store'
import { useSavingInTurn } from '../state/saveInTurn'
import { useCustomerMemory, useSessionEnd } from '../state/sessionEnd'
import type { useSessionPart } from './useSessionPart'

type SessionPart = Pick<ReturnType<typeof useSessionPart>, 'profileData' | 'logout' | 'loadCustomerData'>

/** A repeat would find its token used up, or its letter sent a moment ago. */
const sendOnce = { retry: 0 }

/** What customers change on their own account. */
export function useAccountPart({ profileData, logout, loadCustomerData }: SessionPart) {
  const customer = useCustomerDataStore()
  // Call it before the first wait: the check it gives compares with the customer of that moment.
  const rememberCustomer = useCustomerMemory()

  // Empty until loaded. The ref is shallow, so put a new object in it; `consents` would not notice
  // a key changed in place.
  const heldConsents = shallowRef<Partial<Consents>>({})
  const confirmationLinkWasSent = shallowRef(false)
  const tooManyConfirmationLinkRequests = shallowRef(false)

  const isBonusTermsAccepted = computed(() => profileData.value?.bonusTermsAccepted ?? false)
  /** Money in bets that are not settled yet. */
  const inGameValue = computed(() => profileData.value?.waitingBetsAmount ?? 0)
  /** Nothing is sent to an address that nobody has confirmed, whatever the customer agreed to. */
  const consents = computed(() =>
    customer.isEmailConfirmed ? heldConsents.value : { ...heldConsents.value, email: false },
  )

  // These values belong to one customer, and the next one on this page must not see them.
  useSessionEnd(() => {
    heldConsents.value = {}
    confirmationLinkWasSent.value = false
    tooManyConfirmationLinkRequests.value = false
  })

  // Both passwords travel URI-encoded, so `a+b%` is sent as `a%2Bb%25`. The saved login is updated
  // without being waited for: when that fails, the password has still been changed, and the caller
  // sees a success.
  async function changePassword({ oldPassword, newPassword }: ChangePasswordRequest): Promise<void> {
    const isSameCustomer = rememberCustomer()
    await doChangePassword(getApiClient(), (data) => data.mutations.customer.changePassword, {
      options: { oldPassword: encodeURIComponent(oldPassword), newPassword: encodeURIComponent(newPassword) },
    })
    // As typed: the saved login is sent like one from the login form. By now it may be another customer's.
    import('../login/biometricAuth.store')
      .then(({ useBiometricAuthStore }) =>
        isSameCustomer() ? useBiometricAuthStore().updatePassword(newPassword) : undefined,
      )
      .catch((error: unknown) => logger.warn('[Session] The saved login has not followed the new password', error))
  }

  // Null means that the customer has changed meanwhile, which is no failure; an answer without
  // consents is one.
  async function loadConsents(silent?: boolean): Promise<Consents | null> {
    const isSameCustomer = rememberCustomer()
    // An answer read while a save is under way could bring back the choice from before it.
    // `saveConsents` is a constant declared further down, so nothing may call this during the
    // setup.
    await saveConsents.whenSaved()
    if (!isSameCustomer()) return null
    const answer = await getConsents(
      getApiClient(),
      (data) => data.queries.customer.notifications.getConsents,
      { options: {} },
      { silent },
    )
    // The request was a second wait, so the first check no longer suffices.
    if (!isSameCustomer()) return null
    if (!answer.consents) throw new AppError()
    return answer.consents
  }

  async function getNotificationConsents(silent?: boolean): Promise<void> {
    const answer = await loadConsents(silent)
    if (answer) heldConsents.value = answer
  }

  // Reads the consents when a save begins, not when it was asked for, so a later one sends the
  // latest choice. It sends `heldConsents`, not `consents`: with an unconfirmed address, a held
  // `email: true` is shown as false but still saved as true.
  const saveConsents = useSavingInTurn(() =>
    doUpdateNotificationConsents(getApiClient(), (data) => data.mutations.customer.updateNotificationConsents, {
      options: heldConsents.value as Consents,
    }),
  )

  /** The customer's choice is there at once and stays when it could not be saved; the caller may load it again. */
  function updateNotificationConsents(changes: Partial<Consents>): Promise<void> {
    heldConsents.value = { ...heldConsents.value, ...changes }
    return saveConsents()
  }

  // Loads first because a save sends the whole set, and the page may not have loaded the consents
  // yet.
  async function enablePushConsent(): Promise<void> {
    const answer = await loadConsents()
    if (answer) await updateNotificationConsents({ ...answer, pushNotification: true })
  }

  function confirmEmailByToken(token: string): Promise<VerifyEmailData> {
    return verifyEmail(getApiClient(), (data) => data.mutations.customer.verifyEmail, { options: { token } }, sendOnce)
  }

  // Resolves also when the server refuses for too many letters, so callers must look at
  // `tooManyConfirmationLinkRequests`. A later success does not reset that flag; its setter or the
  // end of the session does.
  async function resendVerificationEmail(): Promise<void> {
    try {
      await sendVerificationEmail(
        getApiClient(),
        (data) => data.mutations.customer.resendVerificationEmail,
        { options: {} },
        sendOnce,
      )
    } catch (error) {
      if (!convertToBaseError(error).code.equals('EMAIL_VERIFICATION_SENT_TOO_OFTEN')) throw error
      tooManyConfirmationLinkRequests.value = true
    }
  }

  async function markDeviceUntrusted(device: MarkDeviceUntrustedRequest): Promise<void> {
    // Taken before the request: if another session has begun by the time of the answer, the logout
    // would end that one.
    const isSameSession = getApiClient().rememberSession()
    await doMarkDeviceUntrusted(getApiClient(), (data) => data.mutations.customer.markDeviceUntrusted, {
      options: device,
    })
    // The login page must not offer the old password.
    if (device.password) localStorageManager.setItem(CLEAR_PASSWORD_KEY, 'true')
    // The server has taken the device off the account, so nothing is left to fail.
    if (isSameSession()) await logout().catch(() => useAuthStore().forgotSession())
  }

  /** Never fails; tells whether the setting is saved. */
  async function setAdditionalPropsUser(setting: CustomerConfigRequest): Promise<boolean> {
    try {
      await saveCustomerSetting(getApiClient(), (data) => data.mutations.customer.config.setConfig, {
        options: setting,
      })
      return true
    } catch (error) {
      logger.error('UserActions setAdditionalPropsUser Error:', error)
      return false
    }
  }

  async function updateNickname({ nickname }: ChangeNicknameRequest): Promise<void> {
    await doChangeCustomerNickname(getApiClient(), (data) => data.mutations.customer.changeNickname, {
      options: { nickname },
    })
  }

  /** Fails only when nothing was saved: the record can be loaded again later. */
  async function updateUserData(changes: UpdateUserDataRequest): Promise<void> {
    // Outside the `try`, so that a refused change reaches the caller.
    await customer.updateCustomerData(changes)
    try {
      await loadCustomerData(true)
    } catch (error) {
      logger.warn('[Session] The record was not loaded again after a change', error)
    }
  }

  // With a record there, only the phone is asked for; without one, the whole record is loaded.
  function updateCustomerPhone({ silent }: { silent?: boolean | undefined } = {}): Promise<void> {
    return customer.isLoaded ? customer.loadCustomerPhone({ silent }) : loadCustomerData(silent)
  }

  // `heldConsents` stays inside: pages get `consents`, where the e-mail consent depends on the
  // confirmed address.
  return {
    isBonusTermsAccepted,
    inGameValue,
    consents,
    confirmationLinkWasSent,
    tooManyConfirmationLinkRequests,
    setConfirmationLinkWasSent: (value: boolean) => void (confirmationLinkWasSent.value = value),
    setTooManyConfirmationLinkRequests: (value: boolean) => void (tooManyConfirmationLinkRequests.value = value),
    changePassword,
    getNotificationConsents,
    updateNotificationConsents,
    enablePushConsent,
    confirmEmailByToken,
    resendVerificationEmail,
    markDeviceUntrusted,
    setAdditionalPropsUser,
    updateNickname,
    updateUserData,
    updateCustomerPhone,
  }
}
