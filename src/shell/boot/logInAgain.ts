import { logger } from '@/core/logging'
import { deviceCustomerLoginStorage, getLoginTypeByLogin, useUserStore } from '@/customer/session'
import { getFullAuthData } from '@/device/keystore'

/** Logs the customer in with the login that the phone keeps, unless that is another customer's than the last one's. */
export async function logInAgain(): Promise<void> {
  const { login, password, cordovaDeviceUUID, appGUID } = await getFullAuthData()
  const lastLogin = deviceCustomerLoginStorage.getLogin()
  if (!login || !password || (lastLogin && lastLogin !== login)) return
  try {
    await useUserStore().auth({
      username: login,
      password,
      cordovaDeviceUUID,
      fingerprint: cordovaDeviceUUID,
      appGUID,
      loginType: getLoginTypeByLogin(login),
    })
  } catch (error) {
    logger.error('[shell] APP Init Login error', error)
  }
}
