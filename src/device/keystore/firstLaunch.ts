import { logger } from '@/core/logging'
import { getPhonePlugins } from '@/device/plugins'
import { keyStore } from './keyStore'

let firstLaunch: Promise<boolean> | undefined

/** True during the whole first run of an installation. */
export function isFirstAppLaunch(): Promise<boolean> {
  firstLaunch ??= readFirstLaunch()
  return firstLaunch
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
