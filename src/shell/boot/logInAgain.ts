import { sleep } from '@/core/async'
import { logger } from '@/core/logging'
import { deviceCustomerLoginStorage, getLoginTypeByLogin, useUserStore } from '@/customer/session'
import { getFullAuthData } from '@/device/keystore'

/** In milliseconds. Until then the page is black; a login that hangs may still end behind the first page. */
const longestWait = 5_000

/** Logs the customer in with the login that the phone keeps, unless that is another customer's than the last one's. */
export async function logInAgain(): Promise<void> {
  const { login, password, cordovaDeviceUUID, appGUID } = await getFullAuthData()
  const lastLogin = deviceCustomerLoginStorage.getLogin()
  if (!login || !password || (lastLogin && lastLogin !== login)) return
  const answer = useUserStore()
    .auth({
      username: login,
      password,
      cordovaDeviceUUID,
      fingerprint: cordovaDeviceUUID,
      appGUID,
      loginType: getLoginTypeByLogin(login),
    })
    .catch((error: unknown) => logger.error('[shell] APP Init Login error', error))
  // Only from here on: a login drops all other requests as it begins, and the start is about to send its own.
  await Promise.race([answer, sleep(longestWait)])
}
