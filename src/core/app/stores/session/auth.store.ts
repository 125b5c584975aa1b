import { getApiClient } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { localStorageManager } from '@/core/storage'
import { defineStore, storeToRefs } from 'pinia'
import { computed, shallowRef } from 'vue'

/** While it is set, the login page starts with an empty password: the client has dropped the session by itself. */
export const CLEAR_PASSWORD_KEY = 'isClearPasswordOnLogin'

const owedLogoutKey = 'isLogoutOwed'

const stayingKey = 'staysLoggedIn'

/** Whether the client treats the customer as logged in. Setting the flag tells nobody; the bus events do. */
export const useAuthStore = defineStore('auth', () => {
  const isLoggedIn = shallowRef(false)
  /** A short session for a customer who forgot their PIN. */
  const isTemporarySession = shallowRef(false)
  /** The customer has logged out, but the server has not confirmed it and may still know them. Outlives a restart. */
  const isLogoutOwed = shallowRef(localStorageManager.getItem(owedLogoutKey) === 'true')
  /** Grows with each step of a login or logout. An answer that was asked for under another number is out of date. */
  const sessionNumber = shallowRef(0)
  /** Unlike the number above it changes only when a customer goes. */
  const endedSessions = shallowRef(0)
  const loginsUnderWay = shallowRef(0)
  /** What the server says of the session meanwhile may be true of the one before. */
  const isLoggingIn = computed(() => loginsUnderWay.value > 0)
  /** The session was opened by a login, and not found running at the start. */
  const isFreshLogin = shallowRef(false)
  const bus = useEventsBus()

  bus.on(AppBusEvent.USER_LOGIN, () => {
    isFreshLogin.value = true
    setLoggedIn(true)
  })
  bus.on([AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT], noteSessionChange)

  function noteSessionChange() {
    sessionNumber.value += 1
    getApiClient().separateReads()
  }

  function setLoggedIn(value: boolean) {
    // A temporary session is no login: the server may still know the customer before.
    if (value && isLogoutOwed.value && !isTemporarySession.value) setLogoutOwed(false)
    if (value === isLoggedIn.value) return
    noteSessionChange()
    // Not with the events that follow: by then the newcomer's own first writes are on their way.
    getApiClient().changeSession()
    if (!value) endedSessions.value += 1
    isLoggedIn.value = value
    if (!value) isFreshLogin.value = false
    if (value && !isTemporarySession.value) localStorageManager.setItem(stayingKey, 'true')
  }

  /** For each request that may log somebody in. */
  async function whileLoggingIn<Answer>(request: () => Promise<Answer>): Promise<Answer> {
    loginsUnderWay.value += 1
    try {
      return await request()
    } finally {
      loginsUnderWay.value -= 1
    }
  }

  /** From a login until the customer logs out or the session is dropped, over restarts. */
  const staysLoggedIn = () => localStorageManager.getItem(stayingKey) === 'true'

  function setLogoutOwed(value: boolean) {
    isLogoutOwed.value = value
    if (!value) return localStorageManager.removeItem(owedLogoutKey)
    localStorageManager.setItem(owedLogoutKey, 'true')
    localStorageManager.removeItem(stayingKey)
  }

  /** The server has heard the logout. Says whether everybody is to be told: not when the next login has begun since. */
  function settleLogout(): boolean {
    if (!isLogoutOwed.value || isLoggingIn.value) return false
    setLogoutOwed(false)
    return true
  }

  function setIsTemporarySession(value: boolean) {
    isTemporarySession.value = value
  }

  /** Drops the session on the client only; the server has ended it already. */
  function forgotSession() {
    localStorageManager.setItem(CLEAR_PASSWORD_KEY, 'true')
    localStorageManager.removeItem(stayingKey)
    setLoggedIn(false)
    bus.emit(AppBusEvent.USER_LOGOUT, {})
  }

  return {
    isLoggedIn,
    isTemporarySession,
    isLogoutOwed,
    isLoggingIn,
    sessionNumber,
    endedSessions,
    isFreshLogin,
    staysLoggedIn,
    whileLoggingIn,
    setLoggedIn,
    setLogoutOwed,
    settleLogout,
    setIsTemporarySession,
    forgotSession,
  }
})

export function useIsLoggedIn() {
  const { isLoggedIn } = storeToRefs(useAuthStore())
  return { isLoggedIn }
}
