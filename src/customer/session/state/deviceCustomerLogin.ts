import { localStorageManager } from '@/core/storage'

const key = 'deviceCustomerLogin'

/** The login of the last customer on this device: a name, no secret. It tells a new phone from a customer's. */
export const deviceCustomerLoginStorage = {
  setLogin: (login: string) => localStorageManager.setItem(key, login),
  getLogin: () => localStorageManager.getItem(key),
  remove: () => localStorageManager.removeItem(key),
}
