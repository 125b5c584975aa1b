import type { LoginInput } from '@/api'
import { ApiConnectionError, ApiRequestAbortedError, getApiClient } from '@/api/client'
import { CLEAR_PASSWORD_KEY } from '@/core/app/stores/session'
import { noop, promiseTimeout } from '@/core/async'
import { localStorageManager } from '@/core/storage'
import { removeAuthData, setAuthData } from '@/device/keystore'
import { isHeldBack } from '../user/logIn'
import { useUserStore } from '../user/user.store'
import { useBiometricAuthStore } from './biometricAuth.store'
import { useCasAuthStore } from './casAuth.store'
import { codeOf, INVALID_LOGIN_DATA, isWrongLogin } from './loginErrors'
import { ACTIVE_TAB_KEY, type EnteredLogin } from './useLoginForm'

/** What goes with every login besides name and password: the device, the tab and the captcha. */
export type LoginContext = Omit<LoginInput, 'username' | 'password'>

/** In milliseconds. Without a ticket the password itself serves, so a silent server must not keep the customer. */
const longestWaitForTicket = 3_000

/** Saves the password there, or has the saved one confirmed; either gives a ticket. */
async function saveCasLogin({ username, password, isSaved }: EnteredLogin): Promise<void> {
  const sso = useCasAuthStore()
  await sso.loginCas(isSaved || !password ? { username } : { username, password })
  void sso.getSavedLogins()
}

/** Says whether there is a ticket. Else the password itself serves, unless only the single sign-on server knows it. */
async function getTicket(entered: EnteredLogin): Promise<boolean> {
  const { password, isSaved, shouldSave } = entered
  if (password === undefined) return saveCasLogin(entered).then(() => true)
  if (!(shouldSave || isSaved) || !useCasAuthStore().isCookiesOk) return false
  return promiseTimeout({ promise: saveCasLogin(entered), timeout: longestWaitForTicket }).then(
    () => true,
    () => false,
  )
}

export async function sendEnteredLogin(entered: EnteredLogin, context: LoginContext): Promise<void> {
  const { username, password = '' } = entered
  const user = useUserStore()
  const isSameSession = getApiClient().rememberSession()
  const hasTicket = await getTicket(entered)
  // It may take long. Whoever has come in since, or is about to, must not find themselves in another customer's account.
  if (!isSameSession()) throw new ApiRequestAbortedError()
  return hasTicket
    ? user.authCas({ username, ...context, ssoLoginTicket: useCasAuthStore().ticket, savePassword: null })
    : user.auth({ username, password, ...context })
}

function keepOnPhone({ username, password, shouldSave }: EnteredLogin): void {
  if (password === undefined) return
  if (shouldSave) setAuthData({ login: username, password })
  else removeAuthData()
}

function forgetAtSso({ username }: EnteredLogin): void {
  const sso = useCasAuthStore()
  if (sso.isCookiesOk) void sso.deleteSavedLogins({ username })
}

/** Waits for nothing: the login page is gone by now, and a change of the language may reload the application. */
export function rememberLogin(entered: EnteredLogin): void {
  const { username, password, loginType, shouldSave } = entered
  keepOnPhone(entered)
  localStorageManager.removeItem(CLEAR_PASSWORD_KEY)
  localStorageManager.setItem(ACTIVE_TAB_KEY, loginType)
  if (password !== undefined) void useBiometricAuthStore().showModal({ login: username, password })
  if (!shouldSave) forgetAtSso(entered)
}

/** Waits for nothing either: the next page asks for the code. */
export function updateSavedLoginAfterFailure(entered: EnteredLogin, error: unknown, isGivenUp: boolean): void {
  // A lost connection says nothing about the password.
  if (error instanceof ApiConnectionError) return
  // The ticket of a login that was given up has saved its password.
  const isToForget = !entered.shouldSave || (isGivenUp && !entered.isSaved)
  if (isToForget || isWrongLogin(error) || codeOf(error) === INVALID_LOGIN_DATA) forgetAtSso(entered)
  if (isGivenUp || !isHeldBack(error)) return
  // The password was right, and the page that asks for the code or the PIN will not know it.
  keepOnPhone(entered)
  if (entered.shouldSave && useCasAuthStore().isCookiesOk) saveCasLogin(entered).catch(noop)
}
