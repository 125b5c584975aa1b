/*
 * Leads customers through the ways into and out of an account, against a backend played inside the
 * test, and checks whose account opens next and which password is left on the device. Small
 * helpers each bring the application to one state, and the three tables combine them into cases.
 * The cases share the server's world, the stores and the key store, so nearly every step is
 * followed by a wait until the server has settled. `changeDomain` comes at the end of each table's
 * course as the hardest question: it logs in without a customer wherever the saved data permit it.
 */
import { useI18nStore } from '@/core/app/i18n'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { restartApp } from '@/core/app/testing/endApp'
import { onPage } from '@/core/app/testing/onPage'
import { noop } from '@/core/async'
import { logger } from '@/core/logging'
import { useProfilePage } from '@/customer/profile/overview/useProfilePage'
import { useRestorePasswordModule } from '@/customer/registration/recovery/restorePassword.module'
import { useRegistrationProcess } from '@/customer/registration/process/registrationProcess.store'
import {
  deviceCustomerLoginStorage,
  getLoginTypeByLogin,
  useCasAuthStore,
  useCustomerDataStore,
  useUserStore,
} from '@/customer/session'
import { useBiometricAuthStore } from '@/customer/session/login/biometricAuth.store'
import { openSignIn } from '@/customer/session/login/testing/openSignIn'
import { useLoginForm } from '@/customer/session/login/useLoginForm'
import { getAuthData, getBaseBiometricAuthData, removeAuthData } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { setDomainUpdated } from '@/device/services/domains'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import type { Mishap } from '../../../backend/answering/mishaps'
import { singleSignOn } from '../../../backend/entrance/singleSignOn'
import { reloginAfterDomainChange } from './reloginAfterDomainChange'

const current = useBackendInTests()
const password = 'Pass-1234'
const firstCustomer = { login: '1000001', password }

beforeEach(async () => {
  for (const report of ['push', 'loginSuccess', 'registrationSuccess', 'yandexZInit'] as const) {
    vi.spyOn(useAnalytics(), report).mockReturnValue()
  }
  vi.spyOn(logger, 'sendLog').mockReturnValue()
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  // A phone whose finger sensor is there and accepts each registration, so that the cases depend
  // on the stored data and not on the sensor.
  const fingerprint = { isAvailable: async () => true, registerSecret: async () => {}, loadSecret: async () => '' }
  vi.stubGlobal('phonePlugins', { keyStore: memoryKeyStore(), fingerprint, uniqueDeviceId: Promise.resolve('phone') })
  // Cleared before and after: a password left by one test would otherwise count as saved in the
  // next.
  removeAuthData()
  onTestFinished(removeAuthData)
  useRootStore()
  useUserStore()
  await useSiteConfigStore().updateSiteConfigSettings()
  await current.server.settle()
})

/** The start that follows logs in by itself where it may. */
async function changeDomain() {
  // Without this mark `reloginAfterDomainChange` returns at once and the checks after it would
  // prove nothing. The argument declares the domain verified, so the run gets past the branch that
  // only waits for a login by hand. The mark is taken off there before the login is tried, so each
  // call has to set it anew.
  setDomainUpdated(true)
  await reloginAfterDomainChange(() => true)
  await current.server.settle()
}

/**
 * Goes through the real form. With `isKnownHere` the password is typed; without it the form gets
 * no password and is told that the login is a saved one, which needs `saveAtSso` to have run
 * before.
 */
async function signIn(username: string, { shouldSave = true, isKnownHere = true } = {}) {
  const { signInByForm, leave } = openSignIn()
  await current.server.settle()
  const loginType = getLoginTypeByLogin(username)
  const known = isKnownHere ? password : undefined
  await signInByForm({ username, loginType, password: known, isSaved: !isKnownHere, shouldSave })
  leave()
}

/** With a password that only the single sign-on server has saved. */
async function saveAtSso(username: string) {
  // Switched on first, then the site configuration and the root data are fetched again, since
  // `beforeEach` has already loaded the configuration with the earlier state. Only after that does
  // the login leave the password at the single sign-on server, and the list of saved logins is
  // read last so that it holds the new one.
  singleSignOn(current.server.backend.world).isOn = true
  await Promise.all([useSiteConfigStore().updateSiteConfigSettings(), useRootStore().fetchData()])
  await useCasAuthStore().loginCas({ username, password })
  await useCasAuthStore().getSavedLogins()
}
const enterBySso = (username: string) => signIn(username, { isKnownHere: false })
const signInBySso = (username: string) => saveAtSso(username).then(() => enterBySso(username))

const enterPin = () => useUserStore().doPinCodeLogin('135790')
const enterCode = () => useUserStore().authG2sv({ tfaCode: '11112222', tfaFailCount: 0, tfaLoginDuration: 9 })

/**
 * Stops where the registration waits for the code from the SMS. `enterSms` finishes it, and finds
 * the message under the same number: prefix 7 and suffix 9161112233 give +79161112233.
 */
async function askForSms() {
  const registration = useRegistrationProcess()
  await registration.register()
  await registration.doRegistration({
    PHONE_INPUT: { prefix: '7', suffix: '9161112233' },
    EMAIL: 'new@example.test',
    PASSWORD: password,
    BIRTH_DATE: '1990-02-01',
    TERMS_CHECKBOX: true,
    ACCEPTED_OFFER: '1',
    ACCEPTED_PDA: '1',
  })
}

const enterSms = () =>
  useRegistrationProcess().confirmPhoneNumberBySms({
    code: current.server.backend.world.outbox.latest('+79161112233')?.code,
  })

/**
 * Lets the mishap hit this one request and swallows the failure, as the cases go on from there.
 * Clearing removes all mishaps, also those added earlier, so a case that needs a lasting one has
 * to add it after this call.
 */
async function strike(mishap: Mishap, request: () => Promise<unknown>) {
  const { mishaps } = current.server.backend
  mishaps.add(mishap)
  await request().catch(noop)
  mishaps.clear()
  await current.server.settle()
}

/** The server carries it out, and the next root settings tell that somebody is in. */
async function loseAnswer(operation: string, enter: () => Promise<unknown>) {
  await strike({ kind: 'lost', operation }, enter)
  useRootStore().setAppMainContentLoaded()
  await useRootStore().fetchData(true)
}

const unsaved = { shouldSave: false }

// `isSaved` says whether the new customer's password may be on the device afterwards. It is false
// where saving was declined, where the password lies with the single sign-on server, and where the
// answer to the password was lost. In the last case the password was accepted and only the answer
// to the PIN is lost, so it stays saved.
it.each<{ way: string; enter: () => Promise<unknown>; login: string; isSaved: boolean }>([
  { way: 'a password', enter: () => signIn('1000008'), login: '1000008', isSaved: true },
  {
    way: 'a password that is not to be saved',
    enter: () => signIn('1000008', unsaved),
    login: '1000008',
    isSaved: false,
  },
  { way: 'single sign-on', enter: () => signInBySso('1000008'), login: '1000008', isSaved: false },
  { way: 'a PIN', enter: () => signIn('1000002').then(enterPin), login: '1000002', isSaved: true },
  { way: 'a PIN, unsaved', enter: () => signIn('1000002', unsaved).then(enterPin), login: '1000002', isSaved: false },
  {
    way: 'single sign-on and a PIN',
    enter: () => signInBySso('1000002').then(enterPin),
    login: '1000002',
    isSaved: false,
  },
  { way: 'a code', enter: () => signIn('1000003').then(enterCode), login: '1000003', isSaved: true },
  { way: 'a code, unsaved', enter: () => signIn('1000003', unsaved).then(enterCode), login: '1000003', isSaved: false },
  {
    way: 'single sign-on and a code',
    enter: () => signInBySso('1000003').then(enterCode),
    login: '1000003',
    isSaved: false,
  },
  { way: 'a registration', enter: () => askForSms().then(enterSms), login: '1000009', isSaved: true },
  {
    way: 'a login without an answer',
    enter: () => loseAnswer('doLogin', () => useUserStore().auth({ username: '1000008', password })),
    login: '1000008',
    isSaved: false,
  },
  {
    way: 'a PIN without an answer',
    enter: () => signIn('1000002').then(() => loseAnswer('doLoginPinCode', enterPin)),
    login: '1000002',
    isSaved: true,
  },
])(
  'opens nobody the account of the customer before, once the next is in by $way',
  async ({ enter, login, isSaved }) => {
    // The first customer leaves as much behind as possible: a saved password and a login by
    // finger. The session then ends without a logout, so nothing has cleared these data when the
    // next customer comes in.
    const biometric = useBiometricAuthStore()
    await signIn(firstCustomer.login)
    await biometric.syncState()
    await biometric.enable(firstCustomer)
    await current.server.settle()
    current.server.backend.mishaps.add({ kind: 'session-ended' })
    // As after a session that has run out while the application was closed.
    useAuthStore().setLoggedIn(false)
    await current.server.settle()

    await enter()
    await current.server.settle()
    expect(useCustomerDataStore().login).toBe(login)
    expect(deviceCustomerLoginStorage.getLogin()).toBe(login)
    // Either the pair of the new customer or nothing at all. For 1000008 with a saved password
    // that is 1000008 and Pass-1234; a leftover 1000001 fails in both cases.
    expect(await getAuthData()).toEqual(isSaved ? { login, password } : { login: '', password: '' })
    expect(await getBaseBiometricAuthData()).toBeUndefined()

    // As the switch in the settings does.
    await biometric.enable()
    // Switched on without arguments, the login by finger has only the saved login to go by. An
    // unsaved customer therefore gets none, rather than that of the customer before.
    expect((await biometric.auth())?.login).toBe(isSaved ? login : undefined)
    await changeDomain()
    expect(useCustomerDataStore().login).not.toBe(firstCustomer.login)
  },
)

it('forgets a saved password when its customer no longer wants it saved', async () => {
  await signIn(firstCustomer.login)
  await current.server.settle()
  await useUserStore().logout()
  // The first login has saved the pair. The second, by the same customer, has to take the login
  // away as well as the password, while a plain logout leaves the login in place.
  await signIn(firstCustomer.login, unsaved)
  expect(await getAuthData()).toEqual({ login: '', password: '' })
})

/**
 * Uses the button of the profile page. A failed request is swallowed, because the device has to
 * forget the password even when the server was out of reach.
 */
async function logOut() {
  const { logout } = onPage(useProfilePage).used
  await current.server.settle()
  await logout().catch(noop)
}

async function restorePassword() {
  // The session has run out while the application was closed.
  current.server.backend.mishaps.add({ kind: 'session-ended' })
  // The reset runs as a guest. Afterwards the server knows New-1234 while the device may still
  // hold Pass-1234, so the saved password no longer opens the account.
  useAuthStore().setLoggedIn(false)
  const { actions } = useRestorePasswordModule()
  await actions.requestRestorePasswordSms({ formData: { phone: { prefix: '7', suffix: '9120000001' } } })
  const sms = current.server.backend.world.outbox.latest('+79120000001')?.code
  await actions.checkRestorePasswordSms({ formData: { sms } })
  await actions.doRestorePasswordByPhone({ formData: { pwd: 'New-1234' } })
}

// `keepsPassword` tells what stays stored, not what may be used: the account has to remain closed
// in both cases.
it.each<{ way: string; leave: () => Promise<unknown> | void; keepsPassword: boolean }>([
  { way: 'a logout', leave: logOut, keepsPassword: false },
  {
    way: 'a logout that the server has not heard',
    leave: () => {
      current.server.backend.mishaps.add({ kind: 'offline', operation: 'logout', times: 1 })
      return logOut()
    },
    keepsPassword: false,
  },
  {
    way: 'a logout with the login by finger on',
    leave: async () => {
      await useBiometricAuthStore().syncState()
      await useBiometricAuthStore().enable()
      await logOut()
    },
    keepsPassword: true,
  },
  {
    way: 'the end of the session',
    leave: () => {
      current.server.backend.mishaps.add({ kind: 'session-ended' })
      useAuthStore().forgotSession()
    },
    keepsPassword: true,
  },
  {
    way: 'giving this device up',
    leave: () => {
      const { customers, outbox } = current.server.backend.world
      const customer = customers.find(firstCustomer.login)!
      const hash = outbox.sendLink(customer, 'Login from a new device', (token) => token)
      return useUserStore().markDeviceUntrusted({ hash, password: 'New-1234' })
    },
    keepsPassword: true,
  },
  { way: 'a forgotten password', leave: restorePassword, keepsPassword: true },
])('opens the account to nobody without a password after $way', async ({ leave, keepsPassword }) => {
  await signIn(firstCustomer.login)
  await current.server.settle()
  await leave()
  await current.server.settle()
  // Spreading `false` adds nothing, so a kept password leaves the whole pair expected. Otherwise
  // only the password is emptied and the login 1000001 remains.
  expect(await getAuthData()).toEqual({ ...firstCustomer, ...(!keepsPassword && { password: '' }) })
  const form = onPage(useLoginForm).used
  await form.open()
  // Even with a password in the store, the form may not open in its masked state.
  expect(form.isMasked.value).toBe(false)
  await changeDomain()
  expect(useAuthStore().isLoggedIn).toBe(false)
})

const refusal = { errors: [{ extensions: { errorCode: 'NO', message: 'No' } }] }
/**
 * The server answers the logout with a refusal and so goes on holding the session open.
 */
const missLogouts = () => current.server.backend.mishaps.add({ kind: 'answer', operation: 'logout', answer: refusal })
const logInFirst = () => useUserStore().auth({ username: firstCustomer.login, password })

/**
 * Ends with a logout, so that `enterByFinger` starts from a closed account and opens it with the
 * stored proof alone.
 */
async function setFingerUp() {
  await logInFirst()
  await useBiometricAuthStore().syncState()
  await useBiometricAuthStore().enable(firstCustomer)
  await useUserStore().logout()
}
async function enterByFinger() {
  const { login: username, ...proof } = (await useBiometricAuthStore().auth())!
  await useUserStore().authFingerprint({ username, ...proof })
}

/** Each request that opens an account, and what comes before it. */
const waysIn: { way: string; operation: string; prepare?: () => Promise<unknown>; enter: () => Promise<unknown> }[] = [
  { way: 'a password', operation: 'doLogin', enter: logInFirst },
  { way: 'a PIN', operation: 'doLoginPinCode', prepare: () => signIn('1000002', unsaved), enter: enterPin },
  { way: 'a code', operation: 'doLoginG2sv', prepare: () => signIn('1000003', unsaved), enter: enterCode },
  { way: 'a finger', operation: 'doLoginFingerprint', prepare: setFingerUp, enter: enterByFinger },
  {
    way: 'single sign-on',
    operation: 'doLoginCas',
    prepare: () => saveAtSso(firstCustomer.login),
    enter: () => enterBySso(firstCustomer.login),
  },
  { way: 'a registration', operation: 'doRegistration', prepare: askForSms, enter: enterSms },
]

/**
 * Doubles each way in: six ways give twelve cases. The preparation runs before the mishap is set,
 * so that only the answer of the named operation is lost, after the server has opened the account.
 * In the second variant the next try is plainly refused, which must not be taken as proof that
 * nobody is in.
 */
const abandoned = waysIn.flatMap(({ way, operation, prepare, enter }) =>
  ['', ', and the next try refused'].map((then) => ({
    end: `the answer to ${way} was lost${then}, and the page left`,
    async leave() {
      await prepare?.()
      await current.server.settle()
      await strike({ kind: 'lost', operation }, enter)
      if (then) await strike({ kind: 'answer', operation, answer: refusal }, enter)
      useAuthStore().giveUpLogin()
    },
  })),
)

it.each<{ end: string; leave: () => Promise<unknown> }>([
  ...abandoned,
  {
    end: 'the server has missed the logout',
    async leave() {
      await logInFirst()
      missLogouts()
      await logOut()
    },
  },
  {
    end: 'the server has missed the logout of another tab, and this one goes on',
    async leave() {
      await logInFirst()
      missLogouts()
      // Plays the other tab: the mark of an owed logout appears in the shared storage while the
      // stores of this tab still have their customer.
      localStorage.setItem('isLogoutOwed', 'true')
      await useUserStore().loadCustomerData(true)
      restartApp()
    },
  },
  {
    end: 'a service has refused the session',
    async leave() {
      await logInFirst()
      useAuthStore().forgotSession()
    },
  },
  {
    end: 'the domain has changed, and changes back',
    async leave() {
      await logInFirst()
      restartApp()
      await changeDomain()
    },
  },
])('keeps an account closed that the server still holds open when $end', async ({ leave }) => {
  await leave()
  await current.server.settle()
  // Set again because `strike` clears the mishaps. With logouts refused, the server keeps the
  // account open, and only the application itself can keep it shut.
  missLogouts()

  // The first check makes sure that the server still reports somebody as logged in; otherwise a
  // guest would prove nothing. The second demands that the application does not believe it.
  const expectGuest = async () => {
    useRootStore().setAppMainContentLoaded()
    expect(await useRootStore().fetchData(true)).toMatchObject({ isCustomerLoggedIn: true })
    await current.server.settle()
    expect(useAuthStore().isLoggedIn).toBe(false)
  }
  await expectGuest()
  // The next customer mistypes their password, and leaves the page.
  await useUserStore().auth({ username: '1000008', password: 'wrong' }).catch(noop)
  useAuthStore().giveUpLogin()
  await expectGuest()
  restartApp()
  await expectGuest()
  await changeDomain()
  await expectGuest()

  // The lock must not outlast a real login: a right password lets the next customer in, and into
  // their own account.
  await useUserStore().auth({ username: '1000008', password })
  await current.server.settle()
  expect(useCustomerDataStore().login).toBe('1000008')
})
