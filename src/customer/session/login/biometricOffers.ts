import { localStorageManager } from '@/core/storage'

export enum BiometricAuthStorageKey {
  /** How often the login by finger has been offered. */
  MODALS_COUNT = 'BiometricAuthModalsCount',
  /** The logins since the last offer. */
  LOGINS_COUNT = 'BiometricAuthLoginsCount',
}

/** The site's limits for offers. A negative number is no limit. */
export interface ReminderSettings {
  faceTouchIDReminderCount: number
  faceTouchIDReminderFrequency: number
}

const read = (key: BiometricAuthStorageKey) => Number.parseInt(localStorageManager.getItem(key) ?? '', 10) || 0

function write(offers: number, logins: number): void {
  localStorageManager.setItem(BiometricAuthStorageKey.MODALS_COUNT, String(offers))
  localStorageManager.setItem(BiometricAuthStorageKey.LOGINS_COUNT, String(logins))
}

/** Counts a login, and the offer if one is due. The first two logins get one whatever the settings say. */
export function takeOffer(settings: ReminderSettings): { isLast: boolean } | undefined {
  const { faceTouchIDReminderCount: most, faceTouchIDReminderFrequency: loginsBetween } = settings
  const offers = read(BiometricAuthStorageKey.MODALS_COUNT)
  const logins = read(BiometricAuthStorageKey.LOGINS_COUNT)
  const isDue = offers <= 1 || ((most < 0 || offers < most) && logins >= loginsBetween)
  if (!isDue) {
    write(offers, logins + 1)
    return undefined
  }
  write(offers + 1, 0)
  return { isLast: most >= 0 && offers >= most - 1 }
}

export function arrangeLastOffer(settings: ReminderSettings): void {
  write(settings.faceTouchIDReminderCount - 1, settings.faceTouchIDReminderFrequency + 1)
}

export function forgetOffers(): void {
  for (const key of Object.values(BiometricAuthStorageKey)) localStorageManager.removeItem(key)
}
