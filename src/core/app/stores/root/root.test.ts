/*
 * Drives the root store through stubbed API operations: what it takes from the settings, how these
 * move the login state, the language and the bus, and how log records go out. Making the store
 * already sends a request, so the tests first wait for that answer and then count their own
 * requests. Stored addresses, environment values and spies that concern the start must be in place
 * before `createRootStore` is called.
 */
import { getApiClient, getBaseRestClient, RequestPriority } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { LogLevel, type AppError } from '@/core/errors'
import { useI18nStore } from '@/core/app/i18n'
import type { LogRecord } from '@/core/logging'
import { useQueryParameters } from '@/core/routing'
import { useAuthStore } from '@/core/app/stores/session'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { useRootStore } from '.'

const settings = {
  ctag: 'tag',
  imageCdnUrl: 'https://pictures.example',
  defaultUICurrency: 'RUB',
  ssoServerUrl: 'https://sso.example',
  isCustomerLoggedIn: true,
  isNT: true,
  formatMoneyLocale: 'ru',
  desktopScreenMinWidth: 1024,
}
const getRootSettings = vi.fn<() => Promise<object>>()
const doSaveLog = vi.fn<() => Promise<object>>()
/**
 * The fourth argument of a request holds its options, such as `silent`, `priority` and `headers`.
 */
const requestOptions = () => vi.mocked(getApiClient().requestGraphql).mock.calls.map(([, , , options]) => options)

beforeEach(() => {
  getRootSettings.mockReset().mockResolvedValue(settings)
  // Saving a log record fails unless a test says otherwise, so the tests of `log` also run through
  // its error branch.
  doSaveLog.mockReset().mockRejectedValue(new Error('offline'))
  stubOperations({ getRootSettings, doSaveLog })
})

/** The store loads by itself when it is made; the tests begin after that. */
async function createRootStore() {
  const root = useRootStore()
  // The tag is the first value taken from the answer, and nothing is awaited after it in
  // `fetchData`. Once it is seen, the login state and the language are settled too.
  await vi.waitFor(() => expect(root.cTag).toBe('tag'), { interval: 1 })
  vi.mocked(getApiClient().requestGraphql).mockClear()
  return root
}

it('takes over what the server says of the visit', async () => {
  const root = await createRootStore()
  expect(root).toMatchObject({ defaultUICurrency: 'RUB', isDevIP: true, desktopScreenMinWidth: 1024 })
  expect(useAuthStore().isLoggedIn).toBe(true)

  // For a customer the refresh keeps the language in use; the guest's answer further down brings
  // Russian back.
  useI18nStore().setLocale('en_US')
  await root.fetchData()
  expect(useI18nStore().locale).toBe('en_US')
  // Empty values are not treated alike: an empty currency leaves 'RUB' in place, while null turns
  // the address into '' and the width into 0.
  getRootSettings.mockResolvedValue({
    ...settings,
    defaultUICurrency: '',
    ssoServerUrl: null,
    desktopScreenMinWidth: null,
    isCustomerLoggedIn: false,
  })
  await root.fetchData()
  expect(root).toMatchObject({ defaultUICurrency: 'RUB', ssoServerUrl: '', desktopScreenMinWidth: 0 })
  expect(useI18nStore().locale).toBe('ru_RU')
  expect(useAuthStore().isLoggedIn).toBe(false)
})

it('tells each new session where the visitor comes from, but not with every silent refresh', async () => {
  const headers = { 'X-WM': '5' }
  vi.spyOn(useQueryParameters(), 'getHeaderParameters').mockReturnValue(headers)
  const root = await createRootStore()
  await root.fetchData()
  await root.fetchData(true)
  useEventsBus().initialize()
  useEventsBus().emit(AppBusEvent.USER_LOGOUT, {})
  // The logout itself brings a refresh, the third of the four requests. It has to end before the
  // next call, because its answer marks the new session as told; otherwise the headers would go
  // out once more.
  await flushPromises()
  await root.fetchData(true)
  const questions = vi.mocked(getApiClient().requestGraphql).mock.calls
  const settingsQuestions = questions.filter(([document]) => document.includes('getRootSettings'))
  expect(settingsQuestions.map(([, , , options]) => options?.headers)).toEqual([headers, undefined, headers, undefined])
})

it('ends the session as a refused request does when the server knows no customer any more', async () => {
  const root = await createRootStore()
  const bus = useEventsBus()
  bus.initialize()
  const heard: unknown[] = []
  // The login state is read inside the listener, since `fetchData` changes it right after the
  // event.
  bus.on(AppBusEvent.API_ERROR, ({ error }) => heard.push([(error as AppError).code.code, useAuthStore().isLoggedIn]))
  getRootSettings.mockResolvedValue({ ...settings, isCustomerLoggedIn: false })
  await root.fetchData(true)
  // The first refresh has set the state to logged out, so the second finds no session to end and
  // announces nothing.
  await root.fetchData(true)
  // Still logged in at that moment: whoever hears it would else take the news for known.
  expect(heard).toEqual([['ACCESS_DENIED', true]])
  expect(useAuthStore().isLoggedIn).toBe(false)
})

it('does not undo a login that has overtaken the answer', async () => {
  const root = await createRootStore()
  const auth = useAuthStore()
  auth.setLoggedIn(false)
  // The login happens while the request is under way, after `fetchData` has remembered the state.
  // The answer "no customer" then counts as overtaken and must not reach `setLoggedIn`.
  getRootSettings.mockImplementation(async () => {
    auth.setLoggedIn(true)
    return { ...settings, isCustomerLoggedIn: false }
  })
  await root.fetchData()
  expect(auth.isLoggedIn).toBe(true)
})

it.each([
  { level: LogLevel.DEBUG, isDevIP: false, isSent: false },
  { level: LogLevel.DEBUG, isDevIP: true, isSent: true },
  { level: LogLevel.INFO, isDevIP: false, isSent: true },
])('sends a record of level $level from a developer ($isDevIP): $isSent', async ({ level, isDevIP, isSent }) => {
  const root = await createRootStore()
  // The answer at the start has set the flag to true through `isNT`, so it can be changed only
  // after that.
  root.setDevIP(isDevIP)
  await root.log({ level } as LogRecord)
  // The one request fails, and the session is still the same, so the record is not sent again.
  expect(requestOptions()).toEqual(isSent ? [{ silent: true, priority: RequestPriority.LOW }] : [])
})

it('sends a record again that was dropped because somebody came or went', async () => {
  const root = await createRootStore()
  // The session changes before the failure, so `log` sends the record again. The second attempt
  // fails with 'offline' in an unchanged session, and the repetition ends at two calls.
  doSaveLog.mockImplementationOnce(async () => {
    getApiClient().changeSession()
    throw new Error('dropped')
  })
  await root.log({ level: LogLevel.ERROR } as LogRecord)
  // `log` does not wait for its second attempt, so it may still be running when the first call
  // resolves.
  await flushPromises()
  expect(doSaveLog).toHaveBeenCalledTimes(2)
})

// Accepted are paths with a single leading slash, https addresses, and http for the local machine.
// A browser reads `//` and `/\` at the start as the beginning of a host name, so neither is a path
// on the same site. 'localhost.test.example' shows that the host must match as a whole, not just
// begin alike.
it.each([
  { address: '/other-api', isTaken: true },
  { address: 'https://test.example/api', isTaken: true },
  { address: 'http://localhost:8080/api', isTaken: true },
  { address: 'http://127.0.0.1/api', isTaken: true },
  { address: 'http://test.example/api', isTaken: false },
  { address: 'http://localhost.test.example/api', isTaken: false },
  { address: '//test.example/api', isTaken: false },
  { address: String.raw`/\test.example/api`, isTaken: false },
  { address: 'javascript:alert(1)', isTaken: false },
  { address: 'api', isTaken: false },
])('takes the stored API address $address: $isTaken', async ({ address, isTaken }) => {
  const setBaseUrl = vi.spyOn(getApiClient(), 'setBaseUrl').mockReturnValue()
  // The store restores addresses during its set-up, so this has to be stored before it is made.
  localStorage.setItem('API_1_URL', address)
  await createRootStore()
  expect(setBaseUrl.mock.calls).toEqual(isTaken ? [[address]] : [])
})

it('leaves a client alone that has the stored address already', async () => {
  const client = getBaseRestClient()
  const setBaseUrl = vi.spyOn(client, 'setBaseUrl').mockReturnValue()
  // The second key belongs to the REST client, the first one to the client that `getApiClient`
  // gives.
  localStorage.setItem('API_2_URL', client.getBaseUrl())
  const root = await createRootStore()
  expect(setBaseUrl).not.toHaveBeenCalled()

  vi.spyOn(getApiClient(), 'setBaseUrl').mockReturnValue()
  // New addresses reach the clients at once and are stored as well, so that the next start
  // restores them.
  root.updateApiSettings({ api1Url: '/1', api2Url: '/2', api3Url: '/3' })
  expect(setBaseUrl).toHaveBeenCalledWith('/2')
  for (const number of [1, 2, 3]) expect(localStorage.getItem(`API_${number}_URL`)).toBe(`/${number}`)
})

it('returns to the language that the client was built in', async () => {
  // The build's language goes before both the customer's and the guest's. It is read when the
  // first answer arrives, hence the stub before the store.
  vi.stubEnv('VITE_LOCALE', 'en_US')
  onTestFinished(() => void vi.unstubAllEnvs())
  await createRootStore()
  expect(useI18nStore().locale).toBe('en_US')
})

it('offers the languages that it is given', async () => {
  const root = await createRootStore()
  expect(root.isLanguageSwitcherAvailable).toBe(false)
  // The list is a shallow ref, so it is replaced as a whole; adding to the array in place would
  // not update the computed values. Two codes take the country's flag instead of the language:
  // 'pt_BR' gives 'br', 'hi_IN' gives 'in'. English gives 'gb'.
  root.languages = ['ru_RU', 'en_US', 'pt_BR', 'hi_IN'].map((code) => ({ code, name: `in ${code}`, prefix: '' }))
  expect(root.availableLanguages.map(({ value, selected }) => [value, selected])).toEqual([
    ['ru', true],
    ['gb', false],
    ['br', false],
    ['in', false],
  ])
  expect(root).toMatchObject({ isLanguageSwitcherAvailable: true, currentLanguageName: 'in ru_RU' })
})
