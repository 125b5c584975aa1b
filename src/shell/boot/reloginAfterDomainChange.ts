import { logger } from '@/core/logging'
import { getLoginTypeByLogin, useUserStore } from '@/customer/session'
import { isActiveDomainVerified, isDomainUpdated, setDomainUpdated } from '@/device/domains'
import { getFullAuthData } from '@/device/keystore'

/** Another domain has no session of ours: the customer is logged in there again with the saved login. */
export async function reloginAfterDomainChange(isTrusted = isActiveDomainVerified): Promise<void> {
  // A password goes to no domain that has not proved to be ours. After a start without a connection the next one may.
  if (!isDomainUpdated() || !isTrusted()) return
  // First of all, so that a start that fails here does not fail for ever.
  setDomainUpdated(false)
  const { login, password, cordovaDeviceUUID, appGUID } = await getFullAuthData()
  if (!login || !password) return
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
