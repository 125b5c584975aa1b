import { logger } from '@/core/logging'
import { isLocalStorageAvailable } from './isLocalStorageAvailable'
import { LocalStorageManager } from './LocalStorageManager'

function findDeviceStorage(): Storage | undefined {
  try {
    return globalThis.localStorage ?? undefined
  } catch {
    return undefined
  }
}

export const localStorageManager = new LocalStorageManager({
  device: findDeviceStorage(),
  isDeviceUsable: isLocalStorageAvailable(),
  logError: (text, extra) => logger.error(text, extra),
})

export function useLocalStorageManager(): LocalStorageManager {
  return localStorageManager
}
