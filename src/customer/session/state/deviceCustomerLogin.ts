import { localStorageManager } from '@/core/storage'
import { removeAuthDataOfOthers } from '@/device/keystore'
import { OUTSIDE_DEPOSIT_KEY } from '@/device/links'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

const key = 'deviceCustomerLogin'
/** The account's number. The login may be a phone number or an address, which no record can be held against. */
const accountKey = 'deviceCustomerAccount'

/** The login of the last customer on this device: a name, no secret. It tells a new phone from a customer's. */
export const deviceCustomerLoginStorage = {
  setLogin: (login: string) => localStorageManager.setItem(key, login),
  getLogin: () => localStorageManager.getItem(key),
  remove: () => localStorageManager.removeItem(key),
}

/** The same login, for those who must hear at once that somebody else has come in. */
export const useDeviceCustomerStore = defineStore('device-customer', () => ({
  login: shallowRef(deviceCustomerLoginStorage.getLogin()),
  /** The name of a login that nobody has answered. It may have come through all the same. */
  unansweredLogin: shallowRef<string>(),
}))

/**
 * What stores write down of one customer. Most take it away with the session, but not when that runs out while the
 * application is closed. The date filter and the mark of a deposit at the bank stay until somebody else comes.
 */
const keysOfCustomer = [
  'customerDateTimeFilter',
  'customerTimezoneOffset',
  'customer-notifications-postponed-unread-counter',
  OUTSIDE_DEPOSIT_KEY,
]

function noteCustomer(login: string): void {
  const isAnother = deviceCustomerLoginStorage.getLogin() !== login
  if (isAnother) for (const name of keysOfCustomer) localStorageManager.removeItem(name)
  deviceCustomerLoginStorage.setLogin(login)
  useDeviceCustomerStore().$patch({ login, unansweredLogin: undefined })
}

/**
 * What this device or the single sign-on server keeps of a login is always that of the last customer, or nothing. Each
 * way into a session calls this as soon as the server has accepted the login. Who wants it saved does that afterwards.
 */
export async function handDeviceOver(login: string): Promise<void> {
  noteCustomer(login)
  // The next record tells it.
  localStorageManager.removeItem(accountKey)
  await removeAuthDataOfOthers(login)
}

/**
 * Each record of a customer comes by here. After a login or a registration whose answer was lost, it is the first to say
 * who is in, perhaps only after a restart.
 */
export function confirmDeviceCustomer(account: string): void {
  const known = localStorageManager.getItem(accountKey)
  if (known === account) return
  if (known) {
    // What they have saved bears the name that they have typed.
    const login = useDeviceCustomerStore().unansweredLogin ?? account
    noteCustomer(login)
    void removeAuthDataOfOthers(login)
  }
  localStorageManager.setItem(accountKey, account)
}
