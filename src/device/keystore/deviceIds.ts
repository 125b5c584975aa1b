import { logger } from '@/core/logging'
import { randomUuid } from '@/core/utils/text'
import { getPhonePlugins, inTime } from '@/device/plugins'
import { getAuthData, type AuthData } from './authData'
import { keyStore } from './keyStore'

let appGuid: Promise<string> | undefined

/** The id that the phone gives the device; "" when it gives none. It is part of a login, so it stays out of the log. */
export async function getUniqueDeviceID(): Promise<string> {
  try {
    const id = await inTime(getPhonePlugins().uniqueDeviceId)
    logger.info('UniqueDeviceID:')
    return id ?? ''
  } catch (error) {
    logger.warn('UniqueDeviceID:', error)
    return ''
  }
}

/** The id of this installation, made on first use. */
function getAppGuid(): Promise<string> {
  appGuid ??= readAppGuid()
  return appGuid
}

/** The saved login with the two ids by which the server knows the device. */
export async function getFullAuthData(): Promise<AuthData & { cordovaDeviceUUID: string; appGUID: string }> {
  const [authData, cordovaDeviceUUID, appGUID] = await Promise.all([getAuthData(), getUniqueDeviceID(), getAppGuid()])
  return { ...authData, cordovaDeviceUUID, appGUID }
}

async function readAppGuid(): Promise<string> {
  try {
    const stored = await keyStore.get('appGUID')
    if (stored) return stored
  } catch (error) {
    // An id made now would replace the stored one, so it serves for this run only.
    logger.warn('[KeyStore]: Failed to read the installation id', error)
    return randomUuid()
  }
  const made = randomUuid()
  keyStore.set('appGUID', made).catch((error: unknown) => logger.warn('[KeyStore]: Failed to keep the id', error))
  return made
}
