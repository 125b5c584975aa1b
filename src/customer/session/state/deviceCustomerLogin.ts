import { localStorageManager } from '@/core/storage'
import { removeAuthDataOfOthers } from '@/device/keystore'

const key = 'deviceCustomerLogin'

/** The login of the last customer on this device: a name, no secret. It tells a new phone from a customer's. */
export const deviceCustomerLoginStorage = {
  setLogin: (login: string) => localStorageManager.setItem(key, login),
  getLogin: () => localStorageManager.getItem(key),
  remove: () => localStorageManager.removeItem(key),
}

/**
 * What this device keeps of a login is always that of the last customer, or nothing. Each way into a session calls this
 * as soon as the server has accepted the login. Who wants it saved does that afterwards.
 */
export async function handDeviceOver(login: string): Promise<void> {
  deviceCustomerLoginStorage.setLogin(login)
  await removeAuthDataOfOthers(login)
}
