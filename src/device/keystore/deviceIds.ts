import { logger } from '@/core/logging'
import { randomUuid } from '@/core/utils/text'
import { getPhonePlugins, inTime } from '@/device/plugins'
import { keyStore } from './keyStore'

let appGuid: Promise<string> | undefined
let firstLaunch: Promise<boolean> | undefined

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
export function getAppGuid(): Promise<string> {
  appGuid ??= readAppGuid()
  return appGuid
}

/** True during the whole first run of an installation. */
export function isFirstAppLaunch(): Promise<boolean> {
  firstLaunch ??= readFirstLaunch()
  return firstLaunch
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

async function readFirstLaunch(): Promise<boolean> {
  // Where the answer can't be kept, every start would count as the first one.
  if (!getPhonePlugins().keyStore) return false
  try {
    if ((await keyStore.get('IS_FIRST_LAUNCH')) !== null) return false
    await keyStore.set('IS_FIRST_LAUNCH', 'false')
    return true
  } catch (error) {
    logger.warn('[KeyStore]: Failed to tell the first launch', error)
    return false
  }
}
