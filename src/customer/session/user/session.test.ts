/*
 * Follows a session through login, PIN, logout, restart and a change of customer in another tab.
 * Before each test the analytics are replaced, and the login and logout events are collected in
 * order in announced. Tests refuse or delay operations with mishaps, keep an answer back with
 * holdAnswer, or call doLogin on the client directly, which changes the session at the server but
 * not this tab's stores. The root store's fetchData then tells the tab whether the server has a
 * customer logged in, and the tests check whether the tab may follow that.
 */
import { doLogin, doModifyTimeZone } from '@/api'
import { getApiClient, type ApiError } from '@/api/client'
import { noop } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { ServerTime } from '@/core/utils/date'
import { getAuthData, removeAuthData, setAuthData } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { memoryKeyStore, standInPhone } from '@/device/testing/standInPhone'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { watch } from 'vue'
import { useCurrencyStore } from '../money/currency.store'
import { useCustomerFinanceStore } from '../money/customerFinance.store'
import { beginTemporarySession, endTemporarySession } from '../pin/temporarySession'
import { useCustomerDataStore } from '../state/customerData.store'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { restartApp } from '@/core/app/testing/endApp'
import type { Mishap } from '../../../../backend/answering/mishaps'
import { useUserStore } from './user.store'

const current = useBackendInTests()
const password = 'Pass-1234'
const refusal = (errorCode: string) => ({ errors: [{ extensions: { errorCode, message: 'No' } }] })

const reportLogin = vi.fn<(report: unknown) => void>()
let announced: string[]
let user: ReturnType<typeof useUserStore>

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  // The mock is shared by the whole module, so mockReset drops the calls and the implementation
  // that the test before has left.
  vi.spyOn(useAnalytics(), 'loginSuccess').mockImplementation(reportLogin.mockReset())
  user = useUserStore()
  announced = []
  const { USER_LOGIN, USER_LOGOUT } = AppBusEvent
  for (const event of [USER_LOGIN, USER_LOGOUT]) useEventsBus().on(event, () => announced.push(event.key))
  await current.server.settle()
})

it('brings the customer in with one request', async () => {
  sessionStorage.setItem('captchaChallengeWasShown', 'true')
  // When the login is reported, the captcha mark must still be in the session storage; it is gone
  // by the end of the login. Clearing it earlier would hide it from the report.
  reportLogin.mockImplementation(() => expect(sessionStorage).toHaveLength(1))
  await user.auth({ username: '1000001', password, loginType: 'ACCOUNT' })

  expect(reportLogin).toHaveBeenCalledWith({ loginMethod: 'Default', loginTab: 'ACCOUNT', userId: '1000001' })
  // One inner list is one request: the login and the record travel in the same batch.
  expect(current.server.requests).toEqual([['doLogin', 'getUserData']])
  expect(announced).toEqual(['USER_LOGIN'])
  expect(useAuthStore().isLoggedIn).toBe(true)
  expect(useCustomerDataStore().login).toBe('1000001')
  expect(useCustomerFinanceStore().formattedBalance).toBe('12480.50')
  expect(useCurrencyStore().currency).toBe('RUB')
  expect(localStorage.getItem('deviceCustomerLogin')).toBe('1000001')
  expect(sessionStorage).toHaveLength(0)
})

it('asks for the record again when it has overtaken the login', async () => {
  const client = getApiClient()
  // With batches of one, the login and the record go as separate requests. The login is slowed by
  // 100 ms, so the record is asked for before the server knows the customer. The size is put back
  // afterwards, because other tests rely on batching.
  client.setMaxBatchQueueSize(1)
  onTestFinished(() => client.setMaxBatchQueueSize(5))
  current.server.backend.mishaps.add({ kind: 'slow', operation: 'doLogin', ms: 100 })
  await user.auth({ username: '1000001', password })
  expect(useCustomerDataStore().login).toBe('1000001')
})

it('says why a login was refused, and not that the customer may not see their own record', async () => {
  sessionStorage.setItem('captchaChallengeWasShown', 'true')
  // The record asked for together with the login fails as well. The error passed on has to be that
  // of the login.
  await expect(user.auth({ username: '1000001', password: 'wrong' })).rejects.toMatchObject({
    code: { code: 'LOGIN_BY_ACCOUNT_FAILED' },
  })
  expect([announced, useAuthStore().isLoggedIn, localStorage.getItem('deviceCustomerLogin')]).toEqual([[], false, null])
  // The captcha mark outlives a refused login, unlike a successful one.
  expect(sessionStorage).toHaveLength(1)
})

it.each<{ trouble: string; mishap: Mishap }>([
  { trouble: 'fail', mishap: { kind: 'answer', answer: refusal('TECHNICAL_ERROR') } },
  { trouble: 'hang', mishap: { kind: 'slow', ms: 1_000 } },
])('lets the customer in when side services $trouble', async ({ mishap }) => {
  vi.spyOn(logger, 'warn').mockImplementation(() => {})
  vi.spyOn(logger, 'error').mockImplementation(() => {})
  const { server } = current
  const { journal, mishaps } = server.backend
  for (const operation of ['getUserProfileBonus', 'doChangeLanguage']) mishaps.add({ ...mishap, operation })
  // A subscriber that throws must neither stop the login nor keep the event from the others.
  useEventsBus().on(AppBusEvent.USER_LOGIN, () => {
    throw new Error('A subscriber is broken')
  })
  const unhandled = await collectUnhandled(async () => {
    await user.auth({ username: '1000005', password })
    expect([announced, useAuthStore().isLoggedIn]).toEqual([['USER_LOGIN'], true])
    // The login has resolved although the backend has carried out no request for the bonus yet, so
    // it does not wait for the side services.
    expect(journal.count('getUserProfileBonus')).toBe(0)
    await server.settle()
  })
  // They go to the application's handler, which tells the customer unless they are silent.
  expect(unhandled.filter((error) => !(error as ApiError).silent)).toEqual([])
})

it('loads the page in the customer’s language after everybody else has finished', async () => {
  const switchLanguage = vi.spyOn(useI18nStore(), 'setLanguageTag').mockResolvedValue()
  await user.auth({ username: '1000005', password })
  // The switch reloads the page, which would cut off whatever still runs after the login. It must
  // therefore come later than the end of auth.
  expect(switchLanguage).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(switchLanguage).toHaveBeenCalledWith({ languageTag: 'en_US', reload: true }))
})

it('finishes a login that waited for the PIN code', async () => {
  await expect(user.auth({ username: '1000002', password })).rejects.toMatchObject({
    code: { code: 'PIN_CODE_VERIFICATION_NEEDED' },
  })
  user.setPinCodeData({ pinCode: '', loginType: 'ACCOUNT' })
  await expect(user.doPinCodeLogin('000000')).rejects.toMatchObject({ silent: false })
  // A wrong PIN announces nothing and leaves the PIN data in place, so that the customer can try
  // again. The right one clears it.
  expect([announced, user.pinCodeData]).toEqual([[], { pinCode: '', loginType: 'ACCOUNT' }])

  await user.doPinCodeLogin('135790')
  expect([announced, user.pinCodeData]).toEqual([['USER_LOGIN'], null])
  // After a PIN the record is loaded separately, so it may not be there yet when the login
  // resolves.
  await vi.waitFor(() => expect(useCustomerDataStore().login).toBe('1000002'))
})

// The server gets minutes, rounded to the half hour: 3 hours are 180, -3.5 hours are -210, and
// 5.75 hours, which would be 345, go as 360. The storage keeps the offset as it was measured, and
// the one that does not fit a half hour is logged once.
it.each([
  { hours: 3, sent: 180, stored: '3' },
  { hours: 5.75, sent: 360, stored: '5.75' },
  { hours: -3.5, sent: -210, stored: '-3.5' },
])('tells the server once that the customer is $hours hours from UTC', async ({ hours, sent, stored }) => {
  const log = vi.spyOn(logger, 'error').mockImplementation(() => {})
  vi.spyOn(ServerTime, 'getCustomerTimezoneOffset').mockReturnValue(hours)
  await user.auth({ username: '1000001', password })
  await vi.waitFor(() => expect(localStorage.getItem('customerTimezoneOffset')).toBe(stored))
  expect(current.server.backend.world.customers.find('1000001')?.data['timeZone']).toBe(sent)
  expect(log).toHaveBeenCalledTimes(hours % 0.5 === 0 ? 0 : 1)

  // A second login event with the same offset sends nothing, since the stored value already
  // matches. Logging out removes that value.
  useEventsBus().emit(AppBusEvent.USER_LOGIN)
  await current.server.settle()
  expect(current.server.backend.journal.count('doModifyTimeZone')).toBe(1)
  await user.logout()
  expect(localStorage.getItem('customerTimezoneOffset')).toBeNull()
})

/**
 * Logs in and has the logout refused once. As the mishap works a single time, a logout sent again
 * later gets through.
 */
async function loseLogout() {
  await user.auth({ username: '1000001', password })
  await current.server.settle()
  current.server.backend.mishaps.add({ kind: 'answer', operation: 'logout', answer: refusal('NO'), times: 1 })
  await expect(user.logout()).rejects.toThrow('No')
}

it('does not log the customer in again when the server has missed the logout', async () => {
  await loseLogout()
  // The flag is down at once, but no logout is announced and the record stays until the server has
  // really ended the session.
  expect([announced, useAuthStore().isLoggedIn]).toEqual([['USER_LOGIN'], false])
  expect(useCustomerDataStore().isLoaded).toBe(true)

  // The server still knows the session, and would give its record to whoever tries to log in now.
  await expect(user.auth({ username: '1000004', password: 'wrong' })).rejects.toMatchObject({ silent: false })
  await current.server.settle()
  expect(useAuthStore().isLoggedIn).toBe(false)

  // The server still reports the customer as logged in. Instead of raising the flag for good, this
  // sends the owed logout again, and then the logout is announced and the customer's data is
  // dropped.
  await useRootStore().fetchData(true)
  expect(useAuthStore().isLoggedIn).toBe(false)
  await vi.waitFor(() => expect(announced).toEqual(['USER_LOGIN', 'USER_LOGOUT']))
  expect([useCustomerDataStore().isLoaded, user.profileData]).toEqual([false, null])

  await current.server.settle()
  await user.auth({ username: '1000001', password })
  expect(useAuthStore().isLoggedIn).toBe(true)
})

it('does not bring a customer back whose record comes after the end of the session', async () => {
  await user.auth({ username: '1000001', password })
  await current.server.settle()
  // Started but not awaited, so that the session ends before the answer arrives.
  const loading = user.loadUserData(true)
  useAuthStore().forgotSession()
  await loading
  expect([useCustomerDataStore().isLoaded, user.profileData]).toEqual([false, null])
})

it('ends what is held of a customer when another one has logged in beside this tab', async () => {
  const keyStore = memoryKeyStore()
  standInPhone({ keyStore })
  onTestFinished(removeAuthData)
  await user.auth({ username: '1000001', password })
  setAuthData({ login: '1000001', password })
  await current.server.settle()
  // With the entry gone from the key store, credentials found at the end could come only from a
  // copy held elsewhere, which must be emptied too.
  keyStore.held.delete('authData')
  const byTheOtherTab = { username: '1000008', password }
  await doLogin(getApiClient(), (data) => data.mutations.auth.login, { options: byTheOtherTab })

  const seenByPages: boolean[] = []
  const stop = watch(
    () => useAuthStore().isLoggedIn,
    (isLoggedIn) => seenByPages.push(isLoggedIn),
  )
  onTestFinished(stop)
  // The refresh by the clock may come at the same moment.
  useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  // Two triggers together must still give one logout and one login, not two of each.
  useEventsBus().emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: true })
  await vi.waitFor(() => expect(announced).toEqual(['USER_LOGIN', 'USER_LOGOUT', 'USER_LOGIN']))
  await current.server.settle()
  // This watcher does not run synchronously, so it would miss a flag that fell and rose within one
  // tick. Seeing false and then true proves that pages get the time to drop the customer before.
  expect(seenByPages).toEqual([false, true])
  expect(useCustomerDataStore().login).toBe('1000008')
  expect(await getAuthData()).toEqual({ login: '', password: '' })
  expect(useCustomerFinanceStore().balance).toBe(640)
  expect(user.inGameValue).toBe(0)
  expect(user.profileData).not.toBeNull()
})

it('keeps a fresh login when settings that were asked for as a guest come late', async () => {
  const errors = vi.fn()
  useEventsBus().on(AppBusEvent.API_ERROR, errors)
  // Settings as the server would give them to a guest. Together with the delay of 300 ms they
  // arrive after the login has succeeded, and must not undo it.
  const guest = { data: { queries: { system: { rootSettings: { ts: 1, data: { isCustomerLoggedIn: false } } } } } }
  const { mishaps } = current.server.backend
  mishaps.add({ kind: 'answer', operation: 'getRootSettings', answer: guest, times: 1 })
  mishaps.add({ kind: 'slow', operation: 'getRootSettings', ms: 300, times: 1 })

  const login = user.auth({ username: '1000001', password })
  // Sends the login on its own, so that the settings asked for next travel in a separate request.
  await getApiClient().flush()
  const refresh = useRootStore().fetchData()
  await getApiClient().flush()
  await Promise.all([login, refresh])
  await current.server.settle()
  expect(useAuthStore().isLoggedIn).toBe(true)
  expect(errors).not.toHaveBeenCalled()
})

it.each([
  { login: '1000008', isHeldBack: false },
  { login: '1000002', isHeldBack: true },
])('does not end the login of $login with the logout of the customer before', async ({ login, isHeldBack }) => {
  await loseLogout()
  const logIn = () => user.auth({ username: login, password })
  if (isHeldBack) await logIn().catch(noop)
  // The server has accepted the new login, but this tab does not know it yet. Settings loaded in
  // between report a logged-in customer, and the owed logout must not be sent against that
  // session.
  const { answered, release } = current.server.holdAnswer('doLogin')
  const entering = isHeldBack ? user.doPinCodeLogin('135790') : logIn()
  await answered
  await useRootStore().fetchData(true)
  await current.server.settle()
  release()
  await entering
  // After a PIN the record comes later, and the one before must not stand in its place.
  expect(useCustomerDataStore().login).not.toBe('1000001')
  await current.server.settle()
  // The server itself confirms that the new session is alive; the flag of this tab alone would not
  // show a logout sent by mistake.
  expect(await useRootStore().fetchData(true)).toMatchObject({ isCustomerLoggedIn: true })
  expect(useCustomerDataStore().login).toBe(login)
})

it('begins with no figures of a customer whose logout the server has missed', async () => {
  await loseLogout()
  // Keeps the new figures back, so that the profile can be looked at while nothing but the old
  // customer's figures could fill it.
  const figures = current.server.holdAnswer('getUserProfileBonus')
  await user.auth({ username: '1000008', password })
  await figures.answered
  expect(useCustomerDataStore().login).toBe('1000008')
  expect(user.profileData).toBeNull()
  figures.release()
})

// In the first case the connection is down and the logout waits for the resolver; in the second
// the server refuses it and it stays owed. By the time it could be sent again, another customer is
// logged in.
it.each([
  { logout: 'waits for the customer to try again', mishap: { kind: 'offline', operation: 'logout' } },
  { logout: 'is owed', mishap: { kind: 'answer', operation: 'logout', answer: refusal('NO') } },
] as const)('does not end the login of another tab by a logout that $logout', async ({ mishap }) => {
  await user.auth({ username: '1000001', password })
  await current.server.settle()
  const { mishaps, journal } = current.server.backend
  mishaps.add(mishap)
  const logInBesideThisTab = async () => {
    mishaps.clear()
    await doLogin(getApiClient(), (data) => data.mutations.auth.login, { options: { username: '1000008', password } })
    // A direct call of doLogin does not touch the storage, so the mark that a login in another tab
    // would remove is removed by hand.
    localStorage.removeItem('isLogoutOwed')
  }
  getApiClient().setConnectionErrorResolver(logInBesideThisTab)
  await user.logout().catch(noop)
  if (mishap.kind === 'answer') await logInBesideThisTab()
  expect(await useRootStore().fetchData(true)).toMatchObject({ isCustomerLoggedIn: true })
  await current.server.settle()
  // The refused attempt is not counted, so zero means in both cases that the server has carried
  // out no logout.
  expect(journal.count('logout')).toBe(0)
  expect(useAuthStore().isLoggedIn).toBe(true)
})

it('takes up no session again that a service has refused, before somebody logs in', async () => {
  await user.auth({ username: '1000001', password })
  await current.server.settle()
  useAuthStore().forgotSession()
  // The server reports a live session, and the result tells whether this tab has taken it up.
  const isFound = async () => {
    expect(await useRootStore().fetchData(true)).toMatchObject({ isCustomerLoggedIn: true })
    return useAuthStore().isLoggedIn
  }
  expect(await isFound()).toBe(false)
  // The refusal has to outlast a restart, so it cannot be held in memory alone.
  restartApp()
  expect(await isFound()).toBe(false)

  // Beside this tab, where the same code runs over the same storage.
  await doLogin(getApiClient(), (data) => data.mutations.auth.login, { options: { username: '1000001', password } })
  localStorage.removeItem('isNewLoginNeeded')
  expect(await isFound()).toBe(true)
})

it('honours after a restart a logout that the server has missed', async () => {
  await loseLogout()

  // The next customer at this phone has forgotten their PIN.
  beginTemporarySession()
  endTemporarySession()
  // A temporary session that has come and gone must not wipe out the debt, or the restart below
  // would log the customer in again.
  expect(useAuthStore().staysLoggedIn()).toBe(false)

  restartApp()
  await useRootStore().fetchData()
  expect(useAuthStore().isLoggedIn).toBe(false)
  await current.server.settle()
  // The loading before found the old session and sent the owed logout. Now the server reports a
  // guest and the debt is settled.
  expect(await useRootStore().fetchData()).toMatchObject({ isCustomerLoggedIn: false })
  expect(useAuthStore().isLogoutOwed()).toBe(false)
})

it.each([
  { change: 'login', run: () => user.auth({ username: '1000003', password }).catch(() => {}) },
  { change: 'logout', run: () => user.logout() },
])('does not send a write that waited before a $change', async ({ run }) => {
  await user.auth({ username: '1000001', password })
  await current.server.settle()
  // Not awaited, so the write is still queued when the session changes. Sent later, it would set
  // the time zone of whoever is logged in by then.
  const write = doModifyTimeZone(getApiClient(), (data) => data.mutations.customer.modifyTimeZone, {
    options: { timeZone: 60 },
  })
  await Promise.all([expect(write).rejects.toMatchObject({ name: 'ApiRequestAbortedError' }), run()])
})

it('shows the next customer nothing of the balance before', async () => {
  await user.auth({ username: '1000001', password })
  await current.server.settle()
  await user.logout()
  await current.server.settle()
  // This customer needs a PIN, and their record comes after the login. In that gap the 12480.50 of
  // customer 1000001 could still be on show.
  await expect(user.auth({ username: '1000002', password })).rejects.toMatchObject({ silent: false })
  await user.doPinCodeLogin('135790')
  expect(useCustomerFinanceStore().balance).not.toBe(12_480.5)
})
