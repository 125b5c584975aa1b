import { getApiClient } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { restartApp } from '@/core/app/testing/endApp'
import { logger } from '@/core/logging'
import { deviceCustomerLoginStorage, useCustomerDataStore, useUserStore } from '@/customer/session'
import { useBiometricAuthStore } from '@/customer/session/login/biometricAuth.store'
import { isDomainUpdated, setDomainUpdated } from '@/device/services/domains'
import { removeAuthData, setAuthData } from '@/device/keystore'
import { memoryKeyStore, standInPhone } from '@/device/testing/standInPhone'
import { assert, describe, expect, it, onTestFinished, vi } from 'vitest'
import { reloginAfterDomainChange } from './reloginAfterDomainChange'

it.each([
  { when: 'the domain is the same', isUpdated: false, logins: 0 },
  { when: 'another domain is active', logins: 1 },
  { when: 'another domain has not proved to be ours', isTrusted: false, logins: 0 },
  { when: 'no password is saved', password: '', logins: 0 },
  { when: "the saved login is another customer's", lastLogin: '1000002', logins: 0 },
  { when: 'the server refuses the login', isRefused: true, logins: 1 },
])('logs in anew, $logins times, when $when', async ({ logins, ...given }) => {
  const { isUpdated = true, isTrusted = true, password = 'secret', lastLogin = 'me@mail.test', isRefused } = given
  stubOperations({ getRootSettings: () => new Promise(() => {}) })
  standInPhone({ keyStore: memoryKeyStore() })
  onTestFinished(removeAuthData)
  setAuthData({ login: 'me@mail.test', password })
  setDomainUpdated(isUpdated)
  deviceCustomerLoginStorage.setLogin(lastLogin)
  useAuthStore().setLoggedIn(true)
  vi.spyOn(logger, 'info').mockReturnValue(undefined)
  const log = vi.spyOn(logger, 'error').mockReturnValue(undefined)
  const logIn = vi.spyOn(useUserStore(), 'auth')
  if (isRefused) logIn.mockRejectedValue(new Error('Refused'))
  else logIn.mockResolvedValue()

  await reloginAfterDomainChange(() => isTrusted)
  const login = { username: 'me@mail.test', password, loginType: 'EMAIL' }
  expect(logIn.mock.calls).toEqual(Array.from({ length: logins }, () => [expect.objectContaining(login)]))
  expect(log).toHaveBeenCalledTimes(isRefused ? 1 : 0)
  // A start that fails here must not fail for ever; one without a connection has not tried yet.
  expect(isDomainUpdated()).toBe(!isTrusted)
})

describe('on a domain that has not proved to be ours', () => {
  const current = useBackendInTests()

  /** Whether the customer whose session the domain holds is in after it. */
  async function start({ isTrusted }: { isTrusted: boolean }) {
    restartApp()
    await reloginAfterDomainChange(() => isTrusted)
    await useRootStore().fetchData()
    await current.server.settle()
    return useAuthStore().isLoggedIn
  }

  it('opens nobody the session that it holds, and keeps the one that a login by hand has begun', async () => {
    const logIn = (username: string) => useUserStore().auth({ username, password: 'Pass-1234' })
    await logIn('1000001')
    setDomainUpdated(true)
    expect(await start({ isTrusted: false })).toBe(false)
    expect(isDomainUpdated()).toBe(true)

    await logIn('1000008')
    expect(await start({ isTrusted: true })).toBe(true)
  })
})

describe('on a phone with a login by finger, which keeps the password', () => {
  const current = useBackendInTests()
  const credentials = { login: '1000001', password: 'Pass-1234' }

  /** Whether the start that follows brings the customer in by itself. */
  async function changeDomain() {
    await current.server.settle()
    const count = () => current.server.backend.journal.count('doLogin')
    const before = count()
    setDomainUpdated(true)
    await reloginAfterDomainChange(() => true)
    await current.server.settle()
    return count() > before
  }

  it('brings nobody back who has logged out, until the finger has let them in again', async () => {
    const fingerprint = { isAvailable: async () => true, registerSecret: async () => {}, loadSecret: async () => '' }
    vi.stubGlobal('phonePlugins', { keyStore: memoryKeyStore(), fingerprint, uniqueDeviceId: Promise.resolve('phone') })
    onTestFinished(removeAuthData)
    const user = useUserStore()
    const biometric = useBiometricAuthStore()
    await useSiteConfigStore().updateSiteConfigSettings()
    await current.server.settle()
    await user.auth({ username: credentials.login, password: credentials.password })
    await biometric.syncState()
    await biometric.enable(credentials)
    expect(await changeDomain()).toBe(true)

    current.server.backend.mishaps.add({ kind: 'lost', operation: 'logout' })
    await user.logout().catch(() => {})
    current.server.backend.mishaps.clear()
    expect(await changeDomain()).toBe(false)
    expect(useAuthStore().isLoggedIn).toBe(false)

    const released = await biometric.auth()
    assert(released)
    const { login: username, ...proof } = released
    await user.authFingerprint({ username, ...proof })
    expect(await changeDomain()).toBe(true)

    // The server has ended the session, and the login page asks for the password again.
    current.server.backend.mishaps.add({ kind: 'session-ended' })
    useAuthStore().forgotSession()
    expect(await changeDomain()).toBe(false)
  })
})

describe('when the login takes long', () => {
  const current = useBackendInTests()
  const credentials = { login: '1000001', password: 'Pass-1234' }
  const refusal = { errors: [{ extensions: { errorCode: 'NO', message: 'No' } }] }
  const refuse = () => current.server.backend.mishaps.add({ kind: 'answer', operation: 'doLogin', answer: refusal })
  const enterAnother = () => useUserStore().auth({ username: '1000008', password: credentials.password })

  /** From here on only the test lets time pass. */
  async function beginStart(uniqueDeviceId = Promise.resolve('phone')) {
    vi.stubGlobal('phonePlugins', { keyStore: memoryKeyStore(), uniqueDeviceId })
    onTestFinished(removeAuthData)
    setAuthData(credentials)
    localStorage.setItem('staysLoggedIn', 'true')
    setDomainUpdated(true)
    useRootStore()
    useUserStore()
    await current.server.settle()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const started = reloginAfterDomainChange(() => true)
    await vi.dynamicImportSettled()
    await vi.advanceTimersByTimeAsync(0)
    return { started }
  }

  it.each([
    { end: 'accepted', customer: credentials.login, failures: 0 },
    { end: 'refused', prepare: refuse, customer: '', failures: 1 },
    { end: 'overtaken by a login by hand', meanwhile: enterAnother, customer: '1000008', failures: 1 },
  ])('goes on after five seconds, and the login is $end later', async ({ prepare, meanwhile, customer, failures }) => {
    const log = vi.spyOn(logger, 'error').mockReturnValue(undefined)
    prepare?.()
    const login = current.server.holdAnswer('doLogin')
    const { started } = await beginStart()
    await getApiClient().flush()
    await login.answered
    await vi.advanceTimersByTimeAsync(5_000)
    await started
    vi.useRealTimers()
    await useRootStore().fetchData()
    expect(useAuthStore().isLoggedIn).toBe(false)

    await meanwhile?.()
    login.release()
    await current.server.settle()
    expect(useCustomerDataStore().login).toBe(customer)
    expect(useAuthStore().isLoggedIn).toBe(customer !== '')
    expect(log).toHaveBeenCalledTimes(failures)
  })

  it('counts them from the login itself, which drops all other requests as it begins', async () => {
    vi.spyOn(logger, 'warn').mockReturnValue(undefined)
    const { started } = await beginStart(new Promise(() => {}))
    await vi.advanceTimersByTimeAsync(5_000)
    vi.useRealTimers()
    await getApiClient().flush()
    await started
    expect(useAuthStore().isLoggedIn).toBe(true)
  })
})
