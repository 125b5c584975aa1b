// By its file: the rest of that folder imports the logger.
import { isLocalStorageAvailable } from '@/core/storage/isLocalStorageAvailable'

/** A switch is on while its key in local storage holds any string. */
export enum DebugFlag {
  GENERAL = 'DEBUG',
  POST_MESSAGE = 'DEBUG_POST_MESSAGE',
}

export function isDebugEnabled(key: string = DebugFlag.GENERAL): boolean {
  return isLocalStorageAvailable() && Boolean(localStorage.getItem(key))
}

export function enableDebug(key: string = DebugFlag.GENERAL): void {
  if (isLocalStorageAvailable()) localStorage.setItem(key, '1')
}

export function disableDebug(key: string = DebugFlag.GENERAL): void {
  if (isLocalStorageAvailable()) localStorage.removeItem(key)
}
