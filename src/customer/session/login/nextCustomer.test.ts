/*
 * Checks that nothing of one customer reaches the next one on the same phone: saved logins, stored
 * passwords, fingerprint binding, time zone and the session itself. The tests run the real stores
 * against a test backend and a key store in memory. Most of them hold one answer or phone promise
 * back, change the customer or end the session meanwhile, then release it and look at what was
 * stored or sent. The order of these steps is what is tested, so each wait before a change of
 * customer matters.
 */
import { doLogin, LoginType } from '@/api'
import { getApiClient } from '@/api/client'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { restartApp } from '@/core/app/testing/endApp'
import { onPage } from '@/core/app/testing/onPage'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Deferred, noop } from '@/core/async'
import { ServerTime } from '@/core/utils/date'
import { getAuthData, readAuthDataAnew, removeAuthData, setAuthData } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { beforeEach, expect, it, vi } from 'vitest'
import { singleSignOn } from '../../../../backend/entrance/singleSignOn'
import { useCustomerDataStore } from '../state/customerData.store'
import { getLoginTypeByLogin } from '../state/phone'
import { endSessionAtAnswer } from '../state/testing/endSessionAtAnswer'
import { useUserStore } from '../user/user.store'
import { useBiometricAuthStore } from './biometricAuth.store'
import { useCasAuthStore } from './casAuth.store'
import { useLoginForm } from './useLoginForm'
import { openSignIn } from './testing/openSignIn'

const current = useBackendInTests()
const password = 'Pass-1234'
const customer = { login: '1000001', password }
const next = { login: '1000008', password }

let keyStore: ReturnType<typeof memoryKeyStore>
/**
 * While undefined, a finger is registered at once. A test that puts a Deferred here keeps the
 * registration open until it resolves it.
 */
let registerFinger: Deferred | undefined
let user: ReturnType<typeof useUserStore>
let sso: ReturnType<typeof useCasAuthStore>

/** A login or logout drops what is being asked for. */
async function logIn({ login }: { login: string }) {
  await current.server.settle()
  await user.auth({ username: login, password })
}
async function logOut() {
  await current.server.settle()
  await user.logout()
  // The second wait covers what the logout itself has set off, such as requests to delete logins.
  await current.server.settle()
}

// The order counts: the phone plugins are replaced before the login data is read anew, and single
// sign-on is switched on before the settings are fetched, because the store has no server address
// until they arrive.
beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  keyStore = memoryKeyStore()
  registerFinger = undefined
  const fingerprint = {
    isAvailable: async () => true,
    registerSecret: () => registerFinger?.promise ?? Promise.resolve(),
    loadSecret: async () => '',
  }
  vi.stubGlobal('phonePlugins', { keyStore, fingerprint, uniqueDeviceId: Promise.resolve('phone') })
  readAuthDataAnew()
  singleSignOn(current.server.backend.world).isOn = true
  user = useUserStore()
  sso = useCasAuthStore()
  await Promise.all([useSiteConfigStore().updateSiteConfigSettings(), useRootStore().fetchData()])
  await current.server.settle()
})

/** Whoever the server takes this phone for. */
async function readAccount() {
  // Asks the server again, so the result shows whose session it is and not what a store
  // remembered.
  await user.loadCustomerData()
  return useCustomerDataStore().login
}

/**
 * `entered` is spread last and decides between a typed password and the saved one. The login is
 * that of `customer` in both cases.
 */
const signIn = (page: ReturnType<typeof openSignIn>, entered: { isSaved: boolean; password: string | undefined }) =>
  page.signInByForm({ username: customer.login, loginType: LoginType.ACCOUNT, shouldSave: true, ...entered })

/**
 * Prepares the state that the tests start from: `customer` is logged in and the single sign-on
 * server holds their login. The assertion makes sure of it, or a later empty list would prove
 * nothing.
 */
async function comeBackAfterLogin() {
  await sso.getSavedLogins()
  await signIn(openSignIn(), { isSaved: false, password })
  await current.server.settle()
  expect(sso.usernames).toEqual([customer.login])
}

// The ways differ in how far the login gets. Those that wait for a PIN or a code reject, which is
// expected here and swallowed.
it.each([
  { way: 'a login', come: () => logIn(next) },
  { way: 'a login that waits for the PIN', come: () => logIn({ login: '1000002' }).catch(noop) },
  { way: 'a login that waits for a code', come: () => logIn({ login: '1000003' }).catch(noop) },
  {
    way: 'a login whose answer was lost',
    // Goes past the user store straight to the API, so the session begins on the server while the
    // stores learn of it from the customer data.
    async come() {
      await doLogin(getApiClient(), (data) => data.mutations.auth.login, {
        options: { username: next.login, password },
      })
      await user.loadCustomerData()
    },
  },
])('$way leaves nothing of the login before', async ({ come }) => {
  await comeBackAfterLogin()
  // As after a session that has run out while the application was closed: no store has heard of its end.
  const zone = localStorage.getItem('customerTimezoneOffset')
  expect(zone).not.toBeNull()
  // The time zone was read before this call and is put back after it, so that storage looks as it
  // would if no store had cleaned up.
  useAuthStore().setLoggedIn(false)
  localStorage.setItem('customerTimezoneOffset', zone!)
  // A leftover of the customer before, which has to be gone after the next login.
  localStorage.setItem('customer-notifications-postponed-unread-counter', '7')

  await come()
  await current.server.settle()
  expect(sso.usernames).toEqual([])
  expect(await getAuthData()).toEqual({ login: '', password: '' })
  expect(localStorage.getItem('customer-notifications-postponed-unread-counter')).toBeNull()
  // The login is gone on the server too, not just hidden by the store: asking for the saved
  // password is refused.
  await expect(sso.loginCas({ username: customer.login })).rejects.toThrow(/./)
})

/** The server lets them in, but its answer is lost; the next root settings tell that somebody is in. */
async function loseLogin(logInNow: () => Promise<unknown>) {
  const { mishaps } = current.server.backend
  mishaps.add({ kind: 'lost', operation: 'doLoginCas' })
  await logInNow()
  // Cleared before the settings are fetched, so that the loss affects the login alone.
  mishaps.clear()
  await current.server.settle()
  useRootStore().setAppMainContentLoaded()
  await useRootStore().fetchData(true)
}

// The typed and the saved spelling can differ, by capitals or by a leading plus. The store must
// still see both as one login, or it would delete or hide what the newcomer has just saved.
it.each([
  { typed: 'C8@Example.test', saved: 'c8@example.test', isLost: false },
  { typed: '+79120000008', saved: '79120000008', isLost: false },
  { typed: 'c8@example.test', saved: 'c8@example.test', isLost: true },
  { typed: '+79120000008', saved: '79120000008', isLost: true },
])('leaves a newcomer the login $saved that they have just saved as $typed (answer lost: $isLost)', async (given) => {
  await comeBackAfterLogin()
  await logOut()
  const entered = { username: given.typed, password, loginType: getLoginTypeByLogin(given.typed) }
  const logInNow = () => openSignIn().signInByForm({ ...entered, isSaved: false, shouldSave: true })
  await (given.isLost ? loseLogin(logInNow) : logInNow())
  await current.server.settle()
  expect(useCustomerDataStore().login).toBe(next.login)
  expect(sso.usernames).toEqual([given.saved])

  // The session runs out while the application is closed, and the phone has lost what it had saved.
  current.server.backend.mishaps.add({ kind: 'session-ended' })
  removeAuthData()
  // The stores are obtained again after this, because `sso` and `user` belong to the application
  // before the restart.
  restartApp()
  await Promise.all([useSiteConfigStore().updateSiteConfigSettings(), useRootStore().fetchData()])
  await useCasAuthStore().getSavedLogins()
  const form = onPage(useLoginForm).used
  await form.open()
  expect(form.isMasked.value).toBe(true)
  // The stars are the mask and not a password. `read` has to turn them into `isSaved` with no
  // password, so that the server uses the one it holds.
  const read = form.read({ field: '', formData: { password: '*******' }, errors: null, customErrors: null })
  expect(read).toMatchObject({ isSaved: true, password: undefined })
  await openSignIn().signInByForm({ ...read!, shouldSave: true })
  expect(useCustomerDataStore().login).toBe(next.login)
})

it.each([
  { asks: 'the PIN', login: '1000002' },
  { asks: 'a code', login: '1000003' },
  { asks: 'nothing more', login: '1000008' },
])('saves no login whose page was left before the server asked for $asks', async ({ login }) => {
  await sso.getSavedLogins()
  // The login that the phone already holds. It must survive an attempt that was given up.
  setAuthData(customer)
  const page = openSignIn()
  const answer = current.server.holdAnswer('doLoginCas')
  const entered = { username: login, password, loginType: LoginType.ACCOUNT }
  const signing = page.signInByForm({ ...entered, isSaved: false, shouldSave: true })
  // The server has handled the login by now, but the page has not heard of it. Leaving earlier
  // could mean that nothing was sent at all.
  await answer.answered
  page.leave()
  useAuthStore().giveUpLogin()
  answer.release()
  await signing
  await current.server.settle()
  expect(await getAuthData()).toEqual(customer)
  expect(localStorage.getItem('deviceCustomerLogin')).toBeNull()
  // With no last customer the store filters nobody out, so an empty list here does not come from
  // hiding a login.
  await sso.getSavedLogins()
  expect(sso.usernames).toEqual([])
})

it('tells the server where the next customer is, after a session that ran out while the application was closed', async () => {
  localStorage.setItem('deviceCustomerLogin', customer.login)
  // The stored offset equals the current one. Comparing the two would suggest that there is
  // nothing to send, though this server account has not been told.
  localStorage.setItem('customerTimezoneOffset', String(ServerTime.getCustomerTimezoneOffset()))
  await logIn(next)
  await current.server.settle()
  expect(current.server.backend.journal.count('doModifyTimeZone')).toBe(1)
})

it('offers no login of somebody else that the single sign-on server could not delete', async () => {
  await comeBackAfterLogin()
  await logOut()
  // The store swallows a failed deletion, so the old login stays in its list and on the server.
  current.server.backend.mishaps.add({ kind: 'offline', operation: '/sso/rest/auth/saved-passwords/delete' })
  await logIn(next)
  await current.server.settle()
  expect(sso.usernames).toEqual([])
  // Fetching brings the old login back from the server, and the filter by the last customer must
  // still hide it.
  await sso.getSavedLogins()
  expect(sso.usernames).toEqual([])
})

// In the first case the saved password brings a ticket after the next customer is in; in the
// second the request fails just as late.
it.each([
  { answer: 'a ticket', isSaved: true, password: undefined, isAnswered: true },
  { answer: 'no ticket', isSaved: false, password, isAnswered: false },
])('leaves the next customer in their own account when $answer comes late for the one before', async (late) => {
  await comeBackAfterLogin()
  await logOut()
  // Kept before the stub takes its place, otherwise the stub would call itself.
  const { fetch } = globalThis
  const asked = new Deferred()
  const answered = new Deferred()
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    // Holds back the ticket request alone, so the login of the next customer goes through
    // meanwhile.
    if (!address.endsWith('/rest/auth/login/')) return fetch(address, init)
    asked.resolve()
    await answered.promise
    if (!late.isAnswered) throw new TypeError('Failed to fetch')
    return fetch(address, init)
  })

  const page = openSignIn()
  const signing = signIn(page, late)
  // The page is left once the request is on its way, for otherwise no late answer would exist.
  await asked.promise
  page.leave()
  await logIn(next)
  answered.resolve()
  await signing
  expect(await readAccount()).toBe(next.login)
})

it.each([
  {
    what: 'a login by finger',
    async begin() {
      const released = { login: customer.login, password, deviceUUID: 'phone', token: 'token' }
      // The finger releases the first customer's login at once, so what remains to wait for is the
      // device id.
      vi.spyOn(useBiometricAuthStore(), 'auth').mockResolvedValue(released as never)
      await openSignIn().signInByFinger()
    },
  },
  { what: 'a login by form', begin: () => signIn(openSignIn(), { isSaved: false, password }) },
])('sends nothing of $what that still waits for the phone when the next customer logs in', async ({ begin }) => {
  const deviceId = new Deferred<string>()
  // The device id stays pending until the test resolves it, which stops the first login before it
  // sends anything.
  vi.stubGlobal('phonePlugins', { keyStore, uniqueDeviceId: deviceId.promise })
  const begun = begin().catch(noop)
  await current.server.settle()
  // Their login is slow, and they are not in yet.
  const answer = current.server.holdAnswer('doLogin')
  const login = user.auth({ username: next.login, password })
  await answer.answered
  // The id arrives while the second login is still unanswered. The first one has to give up
  // although nobody is logged in yet.
  deviceId.resolve('phone')
  await begun
  answer.release()
  await login
  expect(useCustomerDataStore().login).toBe(next.login)
  const { journal } = current.server.backend
  // Matches any operation with "login" in its name, in any case, so `doLoginCas` would show up as
  // well. The single `doLogin` left is that of the next customer.
  const sent = journal.latest.map(({ operation }) => operation).filter((name) => /login/i.test(name))
  expect(sent).toEqual(['doLogin'])
})

it('logs nobody out who has come in before the server has taken a device off another account', async () => {
  const { customers, outbox } = current.server.backend.world
  const hash = outbox.sendLink(customers.find(customer.login)!, 'Login from a new device', (token) => token)
  // The answer is held so that another login can happen between the request and its result.
  const answer = current.server.holdAnswer('doMarkDeviceUntrusted')
  const declined = user.markDeviceUntrusted({ hash, password: '' })
  await answer.answered
  // Somebody logs in beside this tab.
  await doLogin(getApiClient(), (data) => data.mutations.auth.login, { options: { username: next.login, password } })
  await user.loadCustomerData()
  answer.release()
  await declined
  // The late result must neither end the session in the store nor, as the next line asks, the one
  // on the server.
  expect(useAuthStore().isLoggedIn).toBe(true)
  expect(await readAccount()).toBe(next.login)
})

it('keeps no finger that was set up while the session ended', async () => {
  await logIn(customer)
  const biometric = useBiometricAuthStore()
  await biometric.syncState()
  // Keeps `enable` waiting on the phone while the customer changes.
  registerFinger = new Deferred()
  const settingUp = biometric.enable(customer)
  await logOut()
  await logIn(next)
  // The phone now holds the next customer's login, which a late end of `enable` could overwrite.
  setAuthData(next)
  registerFinger.resolve()
  await settingUp
  expect(await getAuthData()).toEqual(next)
  expect(keyStore.held.has('biometricAuthToken')).toBe(false)
  // Not even in vain: the server would hear the password of one customer in the session of the other.
  const { latest } = current.server.backend.journal
  expect(latest.map(({ operation }) => operation)).not.toContain('enableFingerprintLogin')
  expect(useDialogsStore().currentDialog).toBeUndefined()
})

it('binds no finger with a new password whose session has ended meanwhile', async () => {
  await logIn(customer)
  const biometric = useBiometricAuthStore()
  await biometric.syncState()
  // Finished before the password changes, so that there is a binding to update.
  await biometric.enable(customer)
  // Refused ones too: the server would have heard the password.
  const { journal } = current.server.backend
  // Empties the journal of what enabling has sent, so the check below sees what came after.
  journal.clear()

  const deviceId = new Deferred<string>()
  // Holds `updatePassword` at the device id, so that the session can end before it goes on.
  Object.assign(window.phonePlugins!, { uniqueDeviceId: deviceId.promise })
  const updating = biometric.updatePassword('New-1234')
  useAuthStore().forgotSession()
  deviceId.resolve('phone')
  await updating.catch(noop)
  expect(journal.latest.map(({ operation }) => operation)).not.toContain('enableFingerprintLogin')
})

it('saves no new password behind the login of the next customer', async () => {
  await logIn(customer)
  await current.server.settle()
  // The session ends just as the answer to the password change arrives, and the next customer's
  // login is stored at that moment.
  endSessionAtAnswer('doChangePassword', () => setAuthData(next))
  await user.changePassword({ oldPassword: password, newPassword: 'New-1234' })
  // Waits for modules that are still being imported, because code that continues after such an
  // import could yet write to the key store.
  await vi.dynamicImportSettled()
  expect(await getAuthData()).toEqual(next)
})
