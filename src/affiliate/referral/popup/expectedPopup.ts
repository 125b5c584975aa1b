// The popup stands above the home page's prices and comes later than they do. The device remembers that it is due, so
// that its room is kept from the start and no price moves under a finger. It remembers that over a logout too, because
// the next login is mostly the same customer's.
import { localStorageManager } from '@/core/storage'

const key = 'referralPopupExpected'

export const isPopupExpected = (): boolean => localStorageManager.getItem(key) !== null

export function setPopupExpected(isExpected: boolean): void {
  if (isExpected) localStorageManager.setItem(key, '1')
  else localStorageManager.removeItem(key)
}
