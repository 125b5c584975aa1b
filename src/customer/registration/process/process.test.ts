/*
 * Runs a whole registration through its stores against a back end in memory, from loading the form
 * to the login that follows the code. Tests steer the server by replacing an answer or by holding
 * one back, and then look at the stores, the redirects and the log. Many of them start a request
 * without awaiting it and change the session or leave the page meanwhile, because late answers are
 * the main subject here. Most begin with reachCodeStage, which brings the process to the point
 * where a code has been sent.
 */
import { GqlApiCaptchaRequiredError } from '@/api/client'
import { useRootStore } from '@/core/app/stores/root'
import { useRouterStore } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { deviceCustomerLoginStorage, useCustomerDataStore, useUserStore } from '@/customer/session'
import { getAuthData } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { RegistrationStage } from '../forms/vocabulary'
import { useRegistrationModule } from '../registration.module'
import { useRegistrationPhoneValidation } from './phoneValidation.store'
import { useRegistrationProcess } from './registrationProcess.store'

const current = useBackendInTests()
const password = 'Fresh-5678'
/**
 * A complete entry that the back end accepts. The tests of refusals change one or two of these
 * values, such as an accepted version of '0' in place of '1'.
 */
const entries = {
  PHONE_INPUT: { prefix: '7', suffix: '9161112233' },
  EMAIL: 'new@example.test',
  PASSWORD: password,
  BIRTH_DATE: '1990-02-01',
  TERMS_CHECKBOX: true,
  ACCEPTED_OFFER: '1',
  ACCEPTED_PDA: '1',
}

const logError = vi.fn()
let process: ReturnType<typeof useRegistrationProcess>
let phone: ReturnType<typeof useRegistrationPhoneValidation>
let redirects: unknown[]

/**
 * Reads the outbox at the moment of the call, so after a resend it gives the newer code.
 */
const sentCode = () => ({ code: current.server.backend.world.outbox.latest('+79161112233')?.code })
const answerWith = (operation: string, answer: unknown) =>
  current.server.backend.mishaps.add({ kind: 'answer', operation, answer })
const submitted = (data: object) => ({ data: { mutations: { registration: { submit: { ts: 1, data } } } } })
const formsAnswer = (forms: object[]) => ({
  data: { queries: { registration: { getAvailableForms: { ts: 1, data: { forms } } } } },
})
const mainForm = {
  registrationType: 'SIMPLE_PHONE',
  formName: 'main',
  schemaId: 'main',
  formValidationSchema: '{"properties":{}}',
  uiFormSchema: { order: ['EMAIL'], fields: [{ id: 'EMAIL', widget: 'Email' }] },
}
/**
 * A refusal that belongs to no field and no code; its message 'No' is what the tests expect to see
 * again.
 */
const refusal = { errors: [{ extensions: { errorCode: 'TECH', message: 'No' } }] }

beforeEach(async () => {
  for (const report of ['push', 'registrationSuccess', 'yandexZInit'] as const) {
    vi.spyOn(useAnalytics(), report).mockReturnValue()
  }
  // Loggers made from here inherit everything but error from the real one. mockReset returns the
  // mock itself, so the same expression also forgets the calls of the test before.
  vi.spyOn(logger, 'createNamespace').mockReturnValue(Object.create(logger, { error: { value: logError.mockReset() } }))
  redirects = []
  // The handler reads the variable anew on each event, so it fills the list of the current test.
  useEventsBus().on(AppBusEvent.REDIRECT, ({ to }) => redirects.push(to))
  // As the router does once a login has closed the page.
  useEventsBus().on(AppBusEvent.USER_LOGIN, () => void Promise.resolve().then(openAnotherPage))
  useUserStore()
  process = useRegistrationProcess()
  phone = useRegistrationPhoneValidation()
  await current.server.settle()
})
// The countdown of a code stage would otherwise go on running after its test.
afterEach(() => phone.pauseResendSmsTimeout())

const openAnotherPage = () => useRouterStore().setCurrentRoute({ meta: {} } as never)

/**
 * Loads the form, then sends the entries. The check at the end makes a test fail here, and not
 * later for a misleading reason, when no code stage was reached.
 */
async function reachCodeStage() {
  await process.register()
  await process.doRegistration(entries)
  expect(process.registrationStage).toBe(RegistrationStage.PhoneCheck)
}

it.each([
  { server: 'refuses', answer: refusal, message: 'No' },
  {
    server: 'has no form',
    answer: formsAnswer([]),
    message: 'Available registration form is not found',
  },
  {
    server: 'has only a form without fields',
    answer: formsAnswer([{ ...mainForm, uiFormSchema: { order: [], fields: [] } }]),
    message: 'Available registration form is not found',
  },
  {
    server: 'has a form whose schema cannot be read',
    answer: formsAnswer([{ ...mainForm, formValidationSchema: '{' }]),
    message: expect.any(String),
  },
])('tells only the page when the server $server, and asks again', async ({ answer, message }) => {
  answerWith('getAvailableForms', answer)
  // Quiet means that the load succeeded or that its error is marked silent, so that nobody but the
  // page reports it.
  const isQuiet = await useRegistrationModule()
    .actions.fetchForms()
    .then(
      () => true,
      ({ silent }: { silent: boolean }) => silent,
    )
  expect(isQuiet).toBe(true)
  await process.register()
  expect(process).toMatchObject({ regState: 'ERROR_SERVER', registrationError: message, isFormLoaded: false })
  // With the server well again, a second attempt must clear the message and load the form, without
  // a trace of the first.
  current.server.backend.mishaps.clear()
  await process.register()
  expect(process).toMatchObject({ regState: 'FORM_READY', registrationError: '', isFormLoaded: true })
})

// A refusal that can be shown at a field goes to customErrors and leaves the form ready; any other
// sets a code and FORM_ERROR. The outdated agreement appears in both ways: it is shown at the
// checkbox if the data has one, and becomes an error of the form if not.
it.each([
  { change: { BIRTH_DATE: '2999-01-01' }, fields: ['BIRTH_DATE'], code: '' },
  { change: { ACCEPTED_PDA: '0' }, fields: ['TERMS_CHECKBOX'], code: '' },
  { change: { ACCEPTED_PDA: '0', TERMS_CHECKBOX: undefined }, fields: [], code: 'WRONG_PDA_VERSION' },
  { change: { EMAIL: 'c1@example.test' }, fields: [], code: 'DUPLICATE_EMAIL' },
])('tells of the refusal of $change, and logs no password', async ({ change, fields, code }) => {
  await process.register()
  await process.doRegistration({ ...entries, ...change })
  expect(Object.keys(process.customErrors)).toEqual(fields)
  expect(process).toMatchObject({ registrationErrorCode: code, regState: code ? 'FORM_ERROR' : 'FORM_READY' })
  expect(JSON.stringify(logError.mock.calls)).not.toContain(password)
})

it('leaves a demand for a captcha to the page', async () => {
  await process.register()
  const sent = process.doRegistration({ ...entries, EMAIL: 'robot@example.test' })
  // The error must reach the caller, which has to ask for the captcha. The form stays ready, so
  // the same entries can be sent again.
  await expect(sent).rejects.toBeInstanceOf(GqlApiCaptchaRequiredError)
  expect(process.regState).toBe('FORM_READY')
})

it('logs the newcomer in and leads on, also when the record cannot be loaded again', async () => {
  await reachCodeStage()
  vi.spyOn(logger, 'warn').mockReturnValue()
  // Set only once the code stage is reached, so that it meets the load that follows the login.
  answerWith('getUserData', refusal)
  process.saveFormFilledFields(new Map([['PASSWORD', password]]))
  await process.confirmPhoneNumberBySms(sentCode())
  expect(process.formFilledFields.size).toBe(0)

  const login = current.server.backend.world.customers.findByName(entries.EMAIL)?.login
  expect(useAuthStore().isLoggedIn).toBe(true)
  expect(process).toMatchObject({ regState: 'UNIDENTIFIED', registrationError: '' })
  // The redirect waits for the user's record and comes after the confirmation has returned, hence
  // the polling.
  await vi.waitFor(() => expect(redirects).toEqual([{ name: 'customer-identification' }]))
  expect(await getAuthData()).toEqual({ login, password })
  expect(deviceCustomerLoginStorage.getLogin()).toBe(login)

  // A page may save its fields once more while it closes. After a finished registration this must
  // be ignored, or the password would be back in the store.
  process.saveFormFilledFields(new Map([['PASSWORD', password]]))
  expect(process.formFilledFields.size).toBe(0)
  expect(phone.phoneCheckForm).toBeNull()
  // It stands in the text of the page until the next one is there.
  expect(phone.phoneValue).toEqual(entries.PHONE_INPUT)
})

it('leads one who may gamble to the deposits, at once and only once', async () => {
  await reachCodeStage()
  // Taken before the stub is set, since the stub would otherwise call itself.
  const send = fetch
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    const answer = await (await send(address, init)).text()
    // Only the body is carried over, with the one flag turned; the new response has the default
    // status 200.
    return new Response(answer.replaceAll('"canGamble":false', '"canGamble":true'))
  })
  // Held back to prove that the redirect to the deposits does not wait for this answer.
  const { answered, release } = current.server.holdAnswer('getUserData')
  await process.confirmPhoneNumberBySms(sentCode())
  await answered
  expect(redirects).toEqual([{ name: 'deposits' }])
  release()
  await current.server.settle()
  // The page change and the late record could each set off a second redirect. The tick gives
  // watchers the time to do so before the list is counted.
  openAnotherPage()
  await nextTick()
  expect(redirects).toHaveLength(1)
})

it('drops a code form that comes after the page was left, but not a finished registration', async () => {
  await process.register()
  // Not awaited, so the reset below happens while the request is under way.
  const late = process.doRegistration(entries)
  process.resetRegistrationState()
  await late
  expect(process.registrationStage).toBe(RegistrationStage.Main)
  expect(phone.phoneCheckForm).toBeNull()

  await reachCodeStage()
  // The same timing with the right code. The account exists on the server by then, so the login
  // still goes through although the page is gone; only the redirect is dropped.
  const check = process.confirmPhoneNumberBySms(sentCode())
  process.resetRegistrationState()
  await check
  await current.server.settle()
  expect(useAuthStore().isLoggedIn).toBe(true)
  // Whoever has left the page has opened something else.
  expect(redirects).toEqual([])
})

it('opens no account in the session of a customer who has come in while the phone still described itself', async () => {
  await reachCodeStage()
  // Left pending while another customer logs in, so the confirmation goes on in a session that is
  // no longer a guest's.
  const check = process.confirmPhoneNumberBySms(sentCode())
  await useUserStore().auth({ username: '1000001', password: 'Pass-1234' })
  await check
  // Loading the record again asks the server whose session this is, which the local state alone
  // would not prove.
  await useUserStore().loadCustomerData()
  expect(useCustomerDataStore().login).toBe('1000001')
})

it('keeps no refusal, failure or new code that comes after the page was left', async () => {
  await reachCodeStage()
  // Three kinds of late answer at once: a refused code, a changed number and a new code.
  const late = [
    process.confirmPhoneNumberBySms({ code: '000001' }),
    process.changePhone({ PHONE_INPUT: { prefix: '7', suffix: '9001112233' } }),
    process.resendPhoneCodeByType(),
  ]
  process.resetRegistrationState()
  // This would reject if one of the three did, so it also proves that they end without an error
  // for the caller.
  await Promise.all(late)
  expect(phone).toMatchObject({ lastReceivedValidationError: null, wrongSmsCustomError: null })
  expect(phone.customErrors).toEqual({})
  // It would hold the password.
  expect(phone.phoneCheckForm).toBeNull()

  await reachCodeStage()
  // Set after the code stage is reached, as the same operation sends the entries too. A general
  // failure takes another path than a wrong code and would otherwise show in regState.
  answerWith('doRegistration', refusal)
  const failing = process.confirmPhoneNumberBySms({ code: '000001' })
  process.resetRegistrationState()
  await failing
  expect(process.regState).toBe('ANONYM')
})

it('keeps nothing that a guest has entered when a customer has been in since', async () => {
  await reachCodeStage()
  process.saveFormFilledFields(new Map([['PASSWORD', password]]))
  // The login of a customer lies between the two guests, so the entries of the first must be gone
  // after the logout.
  await useUserStore().auth({ username: '1000001', password: 'Pass-1234' })
  await current.server.settle()
  await useUserStore().logout()
  expect(process).toMatchObject({ registrationStage: RegistrationStage.Main, formFilledFields: new Map() })
  expect(phone).toMatchObject({ phoneCheckForm: null, phoneValue: null })
})

it.each([
  { when: 'late', tellLate: (logout: Promise<void>) => logout },
  {
    when: 'only when it is repeated',
    // The refused logout rejects for its caller, and the next fetch of the root data is what
    // repeats it.
    tellLate: async (logout: Promise<void>) => {
      await expect(logout).rejects.toThrow('No')
      await useRootStore().fetchData(true)
    },
  },
])('keeps what the next guest has entered when the server hears of a logout $when', async ({ when, tellLate }) => {
  const user = useUserStore()
  await user.auth({ username: '1000001', password: 'Pass-1234' })
  await current.server.settle()
  const heard = vi.fn<() => void>()
  useEventsBus().on(AppBusEvent.USER_LOGOUT, heard)
  // Refused a single time, so that the repetition gets through.
  if (when !== 'late')
    current.server.backend.mishaps.add({ kind: 'answer', operation: 'logout', answer: refusal, times: 1 })
  // Keeps the logout open while the next guest fills in the form and reaches the code stage.
  const { answered, release } = current.server.holdAnswer('logout')
  const logout = user.logout()
  await answered

  await reachCodeStage()
  process.saveFormFilledFields(new Map([['EMAIL', entries.EMAIL]]))
  release()
  await tellLate(logout)
  // The checks below mean something only after this event, which is what could wipe the new
  // guest's entries.
  await vi.waitFor(() => expect(heard).toHaveBeenCalled())
  expect(process.registrationStage).toBe(RegistrationStage.PhoneCheck)
  expect(process.formFilledFields.size).toBe(1)
  await process.confirmPhoneNumberBySms(sentCode())
  expect(useAuthStore().isLoggedIn).toBe(true)
})

it('marks wrong codes until the server has had enough, and takes the next code that it sends', async () => {
  await reachCodeStage()
  // The first two codes are refused as wrong and marked. The third brings TOO_MANY_ATTEMPTS, which
  // sets the last error but marks no code, so the marked value stays '000002'.
  for (const code of ['000001', '000002', '000003']) await process.confirmPhoneNumberBySms({ code })
  expect(phone.wrongSmsCustomError?.value).toBe('000002')
  expect(phone.lastReceivedValidationError?.code).toBe('TOO_MANY_ATTEMPTS')

  await process.resendPhoneCodeByType('CALL_PASSWORD_CODE')
  expect(phone.phoneCheckType).toBe('CALL_PASSWORD_CODE')
  // The new code takes the place of the old one without adding a stage, so going back still leads
  // to the main form.
  expect(process.registrationPreviousStages).toEqual([RegistrationStage.Main])
  await process.confirmPhoneNumberBySms(sentCode())
  expect(useAuthStore().isLoggedIn).toBe(true)
})

/**
 * The hidden default carries the password, as a real code form does, which gives the check of the
 * log below something to find.
 */
const formAt = (formStep: string) => ({
  schemaId: 'next',
  formStep,
  formValidationSchema: '{}',
  uiFormSchema: { order: [], fields: [{ id: 'PASSWORD', widget: 'Hidden', defaultValue: password }] },
})

// An answer with neither a form nor a customer keeps the stage and is an error. A call step moves
// on to its own stage, and a step that the process does not know leads back to the main form.
it.each([
  { answer: 'nothing', form: null, stage: 'PhoneCheck', regState: 'FORM_ERROR' },
  { answer: 'a call', form: formAt('CALL_PASSWORD_CODE'), stage: 'PhoneCheckByCall', regState: 'FORM_READY' },
  { answer: 'an unknown step', form: formAt('SELFIE'), stage: 'Main', regState: 'FORM_READY' },
])('follows a code that is answered with $answer', async ({ form, stage, regState }) => {
  await reachCodeStage()
  answerWith('doRegistration', submitted({ form, customerData: null }))
  await process.confirmPhoneNumberBySms(sentCode())
  expect(process).toMatchObject({ registrationStage: stage, regState })
  expect(JSON.stringify(logError.mock.calls)).not.toContain(password)
})

it('goes on with the wait for a new code that an earlier run has begun', async () => {
  const now = Date.now()
  // The clock is frozen so that the stored end, 30000 ms ahead, stays exactly 30 seconds away.
  vi.spyOn(Date, 'now').mockReturnValue(now)
  localStorage.setItem('registrationSmsTimeOut', String(now + 30_000))
  // False means that no new code may be asked for yet; the call has resumed the stored wait
  // instead of starting a full one.
  expect(phone.isTimerRestarted()).toBe(false)
  await vi.waitFor(() => expect(phone.resendSmsTimeOut).toBeGreaterThan(0))
  expect(phone.resendSmsTimeOut).toBeLessThanOrEqual(30)
})
