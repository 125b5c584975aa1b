import { localStorageManager } from '@/core/storage'

const key = 'deviceCustomerLogin'

/** The login of the last customer on this device: a name that the login page offers again, no secret. */
export const deviceCustomerLoginStorage = {
  setLogin: (login: string) => localStorageManager.setItem(key, login),
  getLogin: () => localStorageManager.getItem(key),
  remove: () => localStorageManager.removeItem(key),
}
