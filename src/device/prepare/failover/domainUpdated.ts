import { localStorageManager } from '@/core/storage'

const key = 'LOGIN_ON_DOMAIN_CHANGED'

/** Another domain became the active one; it knows no session of ours yet. */
export function isDomainUpdated(): boolean {
  return localStorageManager.getItem(key) === '1'
}

export function setDomainUpdated(isUpdated: boolean): void {
  if (isUpdated) localStorageManager.setItem(key, '1')
  else localStorageManager.removeItem(key)
}
