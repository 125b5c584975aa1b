import { AppBusEvent, useEventsBus } from '@/core/bus'
import { localStorageManager } from '@/core/storage'
import { defineStore, storeToRefs } from 'pinia'
import { shallowRef } from 'vue'

/** While it is set, the login page starts with an empty password: the client has dropped the session by itself. */
export const CLEAR_PASSWORD_KEY = 'isClearPasswordOnLogin'

/** Whether the client treats the customer as logged in. Setting the flag tells nobody; the bus events do. */
export const useAuthStore = defineStore('auth', () => {
  const isLoggedIn = shallowRef(false)
  /** A short session for a customer who forgot their PIN. */
  const isTemporarySession = shallowRef(false)
  const bus = useEventsBus()

  bus.on(AppBusEvent.USER_LOGIN, () => setLoggedIn(true))

  function setLoggedIn(value: boolean) {
    isLoggedIn.value = value
  }

  function setIsTemporarySession(value: boolean) {
    isTemporarySession.value = value
  }

  /** Drops the session on the client only; the server has ended it already. */
  function forgotSession() {
    localStorageManager.setItem(CLEAR_PASSWORD_KEY, 'true')
    setLoggedIn(false)
    bus.emit(AppBusEvent.USER_LOGOUT, {})
  }

  return { isLoggedIn, isTemporarySession, setLoggedIn, setIsTemporarySession, forgotSession }
})

export function useIsLoggedIn() {
  const { isLoggedIn } = storeToRefs(useAuthStore())
  return { isLoggedIn }
}
