import { ApiRequestAbortedError, getApiClient, GqlApiServiceError, type SessionGuard } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { localStorageManager } from '@/core/storage'
import { defineStore, storeToRefs } from 'pinia'
import { computed, shallowRef } from 'vue'

/** While it is set, the login page starts with an empty password: the client has dropped the session by itself. */
export const CLEAR_PASSWORD_KEY = 'isClearPasswordOnLogin'

const owedLogoutKey = 'isLogoutOwed'

const stayingKey = 'staysLoggedIn'

const newLoginKey = 'isNewLoginNeeded'

const openLoginKey = 'isLoginOpen'

/**
 * Whether the client treats the customer as logged in. Setting the flag tells nobody; the bus events do.
 *
 *   GUEST ──login──▶ ASKED ──accepted──▶ IN ──logout──▶ LEFT ──heard by the server──▶ GUEST
 *                      │                  └──session over──▶ DROPPED
 *                      ├──refused──▶ as before
 *                      └──page left──▶ LEFT and DROPPED at once
 *
 *             in the storage, over restarts                 in memory
 *   ASKED     isLoginOpen, also when the answer was lost    loginsUnderWay, until the request has ended
 *   IN        staysLoggedIn                                 isLoggedIn; isFreshLogin, unless found at the start
 *   LEFT      isLogoutOwed
 *   DROPPED   isNewLoginNeeded, until a login is accepted
 *
 * A login leads to ASKED from LEFT and DROPPED as well. A GUEST whom the server still knows comes IN with a refresh.
 * After a change of domain `isNewLoginNeeded` stands beside `staysLoggedIn`.
 *
 * `isClearPasswordOnLogin` comes with "session over" and with a logout in the profile, and stays until a login by
 * password. A temporary session is IN with `isTemporarySession`, and leaves the storage alone. `loginSteps` and
 * `endedSessions` only count.
 */
export const useAuthStore = defineStore('auth', () => {
  const isLoggedIn = shallowRef(false)
  /** A short session for a customer who forgot their PIN. */
  const isTemporarySession = shallowRef(false)
  /** Grows with each step of a login or logout. */
  let loginSteps = 0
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

  /**
   * The customer has logged out, but the server has not confirmed it and may still know them. Outlives a restart. Read
   * anew each time: in another tab somebody may have logged in since.
   */
  const isLogoutOwed = () => localStorageManager.getItem(owedLogoutKey) === 'true'

  /** The customer has lost or left a session that the server may still hold open: only a login leads into one again. */
  const isNewLoginNeeded = () => localStorageManager.getItem(newLoginKey) === 'true'
  const askForNewLogin = () => localStorageManager.setItem(newLoginKey, 'true')

  /** The server may have let somebody in whom no tab shows yet: a login was sent, and neither refused nor completed. */
  const isLoginOpen = () => localStorageManager.getItem(openLoginKey) === 'true'
  const openLogin = () => localStorageManager.setItem(openLoginKey, 'true')
  const closeLogin = () => localStorageManager.removeItem(openLoginKey)

  function noteSessionChange() {
    loginSteps += 1
    getApiClient().separateReads()
  }

  /**
   * For reads that the server answers by who is logged in. Call the result when the answer is there: it is false when a
   * login or a logout has gone a step further since.
   */
  function rememberLoginState(): () => boolean {
    const remembered = loginSteps
    return () => remembered === loginSteps
  }

  function setLoggedIn(value: boolean) {
    // A temporary session is no login: the server may still know the customer before.
    if (value && !isTemporarySession.value) {
      closeLogin()
      // Each refresh of a customer comes by here, although they may have logged out in another tab.
      if (!isLoggedIn.value) setLogoutOwed(false)
    }
    if (value === isLoggedIn.value) return
    noteSessionChange()
    // Not with the events that follow: by then the newcomer's own first writes are on their way.
    getApiClient().changeSession()
    if (!value) endedSessions.value += 1
    isLoggedIn.value = value
    if (!value) isFreshLogin.value = false
    if (value && !isTemporarySession.value) localStorageManager.setItem(stayingKey, 'true')
  }

  /** For whatever goes with a login. */
  async function whileLoggingIn<Answer>(request: () => Promise<Answer>): Promise<Answer> {
    loginsUnderWay.value += 1
    try {
      return await request()
    } finally {
      loginsUnderWay.value -= 1
    }
  }

  /**
   * For each request that may log somebody in. It fails when they have left meanwhile, whatever the answer. Whoever has
   * waited before it gives the guard from before the wait; `isLogin` tells an answer that has let them in from one that
   * asks for more.
   */
  async function requestLogin<Answer>(
    request: () => Promise<Answer>,
    isSameSession: SessionGuard = getApiClient().rememberSession(),
    isLogin: (answer: Answer) => boolean = () => true,
  ): Promise<Answer> {
    if (!isSameSession()) throw new ApiRequestAbortedError()
    // An earlier login whose answer was lost may have let somebody in, whatever the server says of this one.
    const wasOpen = isLoginOpen()
    openLogin()
    try {
      const answer = await whileLoggingIn(request)
      if (!isSameSession()) throw new ApiRequestAbortedError()
      // A login stays open until `setLoggedIn`: the customer may leave while their record is still on its way.
      if (isLogin(answer)) localStorageManager.removeItem(newLoginKey)
      else if (!wasOpen) closeLogin()
      return answer
    } catch (error) {
      if (error instanceof GqlApiServiceError && isSameSession() && !wasOpen) closeLogin()
      throw error
    }
  }

  /**
   * Whoever leaves the page on which they were logging in has given that up: the next one at this phone must not find
   * themselves in the account, neither by a late answer nor by their own tap on "Retry".
   */
  function giveUpLogin(): void {
    if (isLoggedIn.value && !isTemporarySession.value) return
    getApiClient().changeSession()
    if (!isLoginOpen()) return
    closeLogin()
    setLogoutOwed(true)
    askForNewLogin()
  }

  /** From a login until the customer logs out or the session is dropped, over restarts. */
  const staysLoggedIn = () => localStorageManager.getItem(stayingKey) === 'true'

  function setLogoutOwed(value: boolean) {
    if (!value) return localStorageManager.removeItem(owedLogoutKey)
    localStorageManager.setItem(owedLogoutKey, 'true')
    localStorageManager.removeItem(stayingKey)
  }

  /** The server has heard the logout. Says whether everybody is to be told: not when the next login has begun since. */
  function settleLogout(): boolean {
    if (!isLogoutOwed() || isLoggingIn.value) return false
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
    askForNewLogin()
    setLoggedIn(false)
    bus.emit(AppBusEvent.USER_LOGOUT, {})
  }

  return {
    isLoggedIn,
    isTemporarySession,
    isLogoutOwed,
    isNewLoginNeeded,
    askForNewLogin,
    isLoggingIn,
    endedSessions,
    isFreshLogin,
    rememberLoginState,
    staysLoggedIn,
    whileLoggingIn,
    requestLogin,
    giveUpLogin,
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
