// The stores of the identification page against the local back end: lost answers, late answers, and the next customer.
import { change, dossierOf, putInto, submitted, type situations } from '../../backend/identification/application.ts'
import { ApiConnectionError, getBaseRestClient } from '@/api/client'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { Deferred } from '@/core/async'
import { useUserStore } from '@/customer/session'
import { endSessionAtAnswer } from '@/customer/session/state/testing/endSessionAtAnswer'
import { assert, describe, expect, it, vi } from 'vitest'
import { useIdentificationManualInputStore } from './manual/identificationManualInput.store'
import { useIdentificationUploadPassportStore } from './passport/identificationUploadPassport.store'
import { useIdentificationPhoneStore } from './phone/identificationPhone.store'
import { useIdentificationStateStore } from './state/identificationState.store'
import { IdentificationStepName as Step } from './steps/enums'
import { useIdentificationStepStore } from './steps/identificationStep.store'

const current = useBackendInTests()

const countOf = (operation: string) => current.server.backend.journal.count(operation)
/**
 * Answers one call of the operation with an error and leaves later calls to the back end. The
 * message 'No' is what the tests below look for in thrown errors and in regulatorErrorText.
 */
const refuseOnce = (operation: string, errorCode: string) =>
  current.server.backend.mishaps.add({
    kind: 'answer',
    operation,
    times: 1,
    answer: { errors: [{ message: 'No', extensions: { errorCode, message: 'No' } }] },
  })

/**
 * Logs the test customer in and brings the stores to the given situation. The order matters: the
 * situation is set before the login, and the state is loaded before initStepForCurrentState
 * derives a step from it. A second call in the same test, after a logout, plays the next session.
 */
async function open(situation: keyof typeof situations) {
  const customer = current.server.backend.world.customers.find('1000006')
  assert(customer)
  putInto(customer, situation)
  const user = useUserStore()
  // A login aborts what the stores have asked for at their creation.
  await current.server.settle()
  await user.auth({ username: customer.login, password: customer.password })
  await current.server.settle()
  const identification = useIdentificationStateStore()
  await identification.initState({ force: true })
  const steps = useIdentificationStepStore()
  steps.initStepForCurrentState()
  return { customer, identification, steps, phone: useIdentificationPhoneStore() }
}

/**
 * Goes through the IAPI flow up to the code form. Requests made on the way are already in the
 * journal, so a test that counts them has to start from the number it finds.
 */
async function openCodeForm() {
  const opened = await open('phoneIapi')
  await opened.phone.onCheckNumberStepEnter()
  await opened.phone.acceptAgreements()
  return opened
}

describe('the phone check', () => {
  it('sends one request for two taps and a lost answer', async () => {
    const { phone } = await openCodeForm()
    const before = countOf('etsupisPhoneVerificationInit')
    current.server.backend.mishaps.add({ kind: 'lost', operation: 'etsupisPhoneVerificationInit', times: 1 })
    // Both calls start before either is awaited, so the second one meets the first still under
    // way.
    const taps = [phone.retryPhoneValidation(), phone.retryPhoneValidation({ formType: 'SMS' })]
    await expect(Promise.all(taps)).rejects.toThrow(ApiConnectionError)
    // The journal grows although the caller sees a connection error: with a 'lost' mishap the
    // request arrives and only the answer is missing.
    expect(countOf('etsupisPhoneVerificationInit')).toBe(before + 1)
    // A failure has to lower the flag as well, or the form would go on waiting.
    expect(phone.isPhoneValidationPending).toBe(false)
  })

  // Each row names the situation, the operation that asks for a code, the one that checks it, and
  // the step that follows. BAPI uses processTsupisAuth for both, which is why each mishap is added
  // just before the call it is meant for and strikes once.
  it.each([
    ['phoneIapi', 'etsupisPhoneVerificationInit', 'etsupisPhoneVerificationVerify', Step.MANUAL_INPUT],
    ['phoneBapi', 'processTsupisAuth', 'processTsupisAuth', Step.BIND_USER_PHONE],
  ] as const)('keeps the code form of %s through a lost connection', async (situation, request, check, next) => {
    const { customer, phone, steps } = await open(situation)
    const { mishaps } = current.server.backend
    mishaps.add({ kind: 'offline', operation: request, times: 1 })
    await expect(phone.onCheckNumberStepEnter()).rejects.toThrow(ApiConnectionError)
    expect(steps.currentStep).toBe(Step.CONFIRM_NUMBER)

    await phone.retryPhoneValidation()
    // Not each situation asks for the agreements, so they are accepted only when the store wants
    // them.
    if (phone.isNeededToAcceptTermsOfAgreement) await phone.acceptAgreements()
    // The code is read from the back end's outbox, where the message to the customer ends up.
    const code = current.server.backend.world.outbox.latest(customer.phone)?.code ?? ''
    mishaps.add({ kind: 'offline', operation: check, times: 1 })
    await expect(phone.confirmPhoneNumber(code)).rejects.toThrow(ApiConnectionError)
    // A check that never got through says nothing about the code, so it must be neither marked as
    // wrong nor answered with an error window. The same code is then sent again and has to work.
    expect(phone).toMatchObject({ regulatorErrorModalPreset: 'NONE', wrongSmsCode: null })
    expect(steps.currentStep).toBe(Step.CONFIRM_NUMBER)
    await phone.confirmPhoneNumber(code)
    expect(steps.currentStep).toBe(next)
  })

  it('sends the code to the new number when the first request for it has failed', async () => {
    const { customer, phone } = await openCodeForm()
    refuseOnce('etsupisPhoneVerificationInit', 'TECH')
    await phone.changePhone({ prefix: '7', suffix: '9170000177' })
    await phone.retryPhoneValidation()
    // The dossier is the back end's record, so it proves which number was really sent: prefix 7
    // and suffix 9170000177 together, not the number from before the change.
    expect(dossierOf(customer).phone).toBe('+79170000177')
  })

  it('sends the code to the new number when the agreements came in between', async () => {
    const { customer, phone } = await openCodeForm()
    refuseOnce('etsupisPhoneVerificationInit', 'LEGAL_AGREEMENTS_REQUIRED')
    await phone.changePhone({ prefix: '7', suffix: '9170000177' })
    // No retry is called here: accepting the agreements has to carry on with the number from the
    // refused request.
    await phone.acceptAgreements()
    expect(phone.lastValidatedPhoneAsString).toBe('+79170000177')
    expect(dossierOf(customer).phone).toBe('+79170000177')
  })

  it('sends a masked phone as it came, and shows it with stars', async () => {
    const masked = '+7912一右雨0006'
    // Set before open logs in, so the stores meet the masked number from the start. If the
    // customer were missing, the values would go to a throwaway object and the assert in open
    // would report it.
    Object.assign(current.server.backend.world.customers.find('1000006') ?? {}, { phone: masked })
    const { customer, phone } = await open('phoneBapi')
    await phone.onCheckNumberStepEnter()
    expect(dossierOf(customer).phone).toBe(masked)
    // The three characters after +7912 are shown as three stars, while the back end must get them
    // back unchanged, as the line above checks.
    const readable = '+7912***0006'
    expect(phone).toMatchObject({ lastValidatedPhoneAsString: readable, decodedPhoneAsString: readable })
  })

  it('checks the code through the other interface when the server has switched under the code form', async () => {
    const { customer, identification, steps, phone } = await open('phoneBapi')
    await phone.onCheckNumberStepEnter()
    // The code was requested through BAPI, and the switch becomes known to the stores only with
    // the forced initState. The check must then use the verify operation of IAPI and lead to
    // MANUAL_INPUT, where BAPI would go on to BIND_USER_PHONE.
    change(customer, { etsupisApiType: 'IAPI' })
    await identification.initState({ force: true })
    await phone.confirmPhoneNumber(current.server.backend.world.outbox.latest(customer.phone)?.code ?? '')
    expect(countOf('etsupisPhoneVerificationVerify')).toBe(1)
    expect(steps.currentStep).toBe(Step.MANUAL_INPUT)
  })

  it('sends no fourth code for checking', async () => {
    const { phone } = await openCodeForm()
    for (const code of ['1', '2', '3', '4']) await phone.confirmPhoneNumber(code)
    expect(phone.isTooManyAttempts).toBe(true)
    // Four codes are entered and only three may leave the client, so the requests themselves are
    // counted. They are kept in groups, hence the flat().
    expect(current.server.requests.flat().filter((name) => name === 'etsupisPhoneVerificationVerify')).toHaveLength(3)
  })

  // Each row gives a situation, the code of the refusal and what the phone store or the step must
  // show afterwards. None of these refusals may make onCheckNumberStepEnter throw.
  it.each([
    ['phoneIapi', 'BIND_PENDING', { step: Step.CHECK_NUMBER_IN_PROGRESS }],
    ['phoneIapi', 'SMS_LIMIT_EXCEEDED', { isSmsLimitExceeded: true }],
    ['phoneIapi', 'EXPIRED_CODE', { isTooManyAttempts: true }],
    ['phoneIapi', 'WRONG_PDA_TIME', { isNeededToAcceptTermsOfAgreement: true }],
    ['phoneIapi', 'TECH', { regulatorErrorModalPreset: 'TSUPIS_TECH_ERROR', regulatorErrorText: 'No' }],
    ['phoneBapi', 'PHONE_NUMBER_BLOCKED', { step: Step.WRONG_NUMBER }],
    ['phoneBapi', 'CUSTOMER_CABIN_REGISTRATION_REQUIRED', { step: Step.EXTERNAL_REGISTRATION_REQUIRED }],
    ['phoneBapi', 'ACCESS_TO_DEVICE_DISABLED', { isPhoneValidationSuspended: true }],
    ['phoneBapi', 'PREVIOUS_REQUEST_HAS_NOT_EXPIRED', { regulatorErrorModalPreset: 'NONE' }],
    ['phoneBapi', 'INVALID_INN', { regulatorErrorModalPreset: 'TSUPIS_UNKNOWN_ERROR' }],
  ] as const)('%s, refused with %s: %j', async (situation, code, outcome) => {
    const { phone, steps } = await open(situation)
    refuseOnce(situation === 'phoneIapi' ? 'etsupisPhoneVerificationInit' : 'processTsupisAuth', code)
    await phone.onCheckNumberStepEnter()
    // The step is put beside the store's fields so that one comparison covers both. A row's own
    // step overrides CONFIRM_NUMBER, because outcome is spread last: BIND_PENDING expects
    // CHECK_NUMBER_IN_PROGRESS, while SMS_LIMIT_EXCEEDED stays at the code form.
    expect({ ...phone, step: steps.currentStep }).toMatchObject({ step: Step.CONFIRM_NUMBER, ...outcome })
  })

  it('moves no step when the page was closed meanwhile', async () => {
    const { phone, steps } = await open('phoneBapi')
    // Not awaited yet, so that the visit ends while the request is under way and its answer comes
    // too late.
    const checking = phone.onCheckNumberStepEnter()
    steps.endVisit()
    await checking
    expect(steps.currentStep).toBe(Step.LOADING_STEP)
  })

  it('leaves nothing to the next customer', async () => {
    const { phone } = await openCodeForm()
    await phone.changePhone({ prefix: '7', suffix: '9170000177' })
    await useUserStore().logout()
    await open('phoneIapi')
    // This is the store object from before the logout. A number ending in 177, or a countdown
    // still running, would be left over from the first session.
    expect(phone.lastValidatedPhoneAsString).toBe('+79120000006')
    expect(phone.phoneAsString).toBe('+79120000006')
    expect(phone.resendSmsTimeOut).toBe(0)
  })

  it('binds nothing when the server has switched to the interface that needs no binding', async () => {
    const { steps, phone } = await open('phoneIapi')
    phone.tryAgainBindNumber()
    // The situation is IAPI, so entering the binding step has to lead back to the number check
    // without an error.
    await phone.onBindNumberStepEnter()
    expect(steps.currentStep).toBe(Step.CHECK_NUMBER)
  })

  it('offers another try when the binding fails', async () => {
    const { phone, steps } = await open('phoneBapi')
    steps.goToStep({ stepName: Step.BIND_USER_PHONE })
    refuseOnce('bind', 'TECH_ERROR')
    // The refusal must do both: reach the caller as an error and move the page to the step with
    // another try.
    await expect(phone.onBindNumberStepEnter()).rejects.toThrow('No')
    expect(steps.currentStep).toBe(Step.BIND_USER_PHONE_ERROR)
  })
})

it.each([
  ['phoneIapi', Step.CONFIRM_NUMBER],
  ['newcomer', Step.PASSPORT_PHOTO],
] as const)('a refresh does not throw %s out of %s', async (situation, stepName) => {
  const { steps } = await open(situation)
  steps.goToStep({ stepName })
  // open has already called this once; the second call must respect the step chosen in between.
  steps.initStepForCurrentState()
  expect(steps.currentStep).toBe(stepName)
})

describe('typed data', () => {
  // Without a birth date and an INN, so each test adds what it needs and a plain person serves as
  // an unfinished draft.
  const person = { lastName: 'Новиков', firstName: 'Остап', middleName: 'Петрович', docNr: '9204123456' }

  it('keeps the typed INN while the server asks for more, also when its record holds none', async () => {
    const { customer, identification } = await open('newcomer')
    const store = useIdentificationManualInputStore()
    const typed = { ...person, birthDate: '1990-01-31', inn: '500100732259' }
    // A ready-made answer takes the place of the back end's own: the store hears UPDATED, while
    // the record is changed by hand below.
    const answered = { ts: 1, data: { manualCustomerData: { status: 'UPDATED' } } }
    current.server.backend.mishaps.add({
      kind: 'answer',
      operation: 'confirmManualApplication',
      answer: { data: { mutations: { identification: { confirmManualApplication: answered } } } },
    })
    await store.submitManualData(typed)
    // The record now holds the names and the document number but no birth date and no INN. These
    // two can reach formDefaults only from what was typed.
    change(customer, { manualCustomerData: { ...person, status: 'UPDATED' } as never })
    await identification.initState({ force: true })
    expect(store.formDefaults).toEqual(typed)
  })

  it('keeps the names when the INN screen saves its draft', async () => {
    const { customer } = await open('newcomer')
    const store = useIdentificationManualInputStore()
    // The two drafts have no field in common, and the second must not wipe out the first. The
    // blanks around the last name are cut off, and 1990-01-31 is stored as 31.01.1990.
    await store.saveDraftData({ ...person, lastName: ' Новиков ', birthDate: '1990-01-31' })
    await store.saveDraftData({ inn: '5001' })
    expect(customer.identification.manualCustomerData).toMatchObject({
      ...person,
      birthDate: '31.01.1990',
      inn: '5001',
    })
  })

  it('sends the one blank of a customer who has no patronymic', async () => {
    const { customer } = await open('newcomer')
    // Drafts lose the blanks around a name, but here the single blank is the value itself and must
    // not shrink to an empty string.
    await useIdentificationManualInputStore().submitManualData({ ...person, middleName: ' ' })
    expect(customer.identification.manualCustomerData?.middleName).toBe(' ')
  })

  it('saves no draft of nothing, after data that turns out accepted, or after a logout', async () => {
    await open('newcomer')
    const store = useIdentificationManualInputStore()
    await store.saveDraftData({ lastName: '' })
    const sending = store.submitManualData({ ...person, birthDate: '1990-01-31', inn: '500100732259' })
    // The draft is saved while the full data is still being sent; once that data is accepted, the
    // draft has no more use.
    await Promise.all([sending, store.saveDraftData(person)])
    await useUserStore().logout()
    await store.saveDraftData(person)
    // One count covers all three cases, so a draft saved in any of them fails the test.
    expect(countOf('saveIdentificationDraftData')).toBe(0)
  })

  it('saves no draft for the next customer that has waited for the answer to the data before it', async () => {
    await open('newcomer')
    const store = useIdentificationManualInputStore()
    // The session ends with the very answer that the draft is waiting for, so the draft wakes up
    // when its customer is already gone.
    endSessionAtAnswer('confirmManualApplication')
    const sending = store.submitManualData({ ...person, birthDate: '1990-01-31', inn: '500100732259' })
    await Promise.all([sending, store.saveDraftData(person)])
    expect(countOf('saveIdentificationDraftData')).toBe(0)
  })

  it('keeps what was typed when its draft cannot be saved, and not for the next customer', async () => {
    await open('newcomer')
    const store = useIdentificationManualInputStore()
    refuseOnce('saveIdentificationDraftData', 'TECH')
    await expect(store.saveDraftData(person)).rejects.toThrow('No')
    expect(store.formDefaults).toMatchObject(person)

    await useUserStore().logout()
    // Called between two sessions: nothing of it may be sent or show up in the form after the next
    // login.
    await store.saveDraftData(person)
    await open('newcomer')
    expect(store.formDefaults.lastName).toBe('')
  })

  it('does not call the INN wrong when only the answer was lost', async () => {
    const { customer, steps } = await open('newcomer')
    change(customer, { esiaLoginData: { status: 'DATA_REQUESTED', loginError: null } })
    const store = useIdentificationManualInputStore()
    // The server gets the INN and only its reply goes missing. The page must therefore move on as
    // after an accepted INN, and the draft saved at the same time becomes needless.
    current.server.backend.mishaps.add({ kind: 'lost', operation: 'setInn', times: 1 })
    await Promise.all([store.submitInn({ inn: '500100732259' }), store.saveDraftData({ inn: '500100732259' })])
    expect(store.innValueRejectedByServer).toBeNull()
    expect(steps.currentStep).toBe(Step.STATUS_NEW)
    expect(countOf('saveIdentificationDraftData')).toBe(0)
  })

  // The rows are functions because a mishap can be added only once the test's server is there.
  // They have no readable form for the title, so %# prints the row's number.
  it.each([
    () => current.server.backend.mishaps.add({ kind: 'http503', operation: 'setInn' }),
    () => refuseOnce('setInn', 'SERVICE_SUSPENDED'),
    () => refuseOnce('setInn', 'TECH'),
  ])('does not call the INN wrong when the server is out of order (%#)', async (strike) => {
    await open('newcomer')
    const store = useIdentificationManualInputStore()
    strike()
    // The three failures carry different messages, so any text will do; what counts is the state
    // of the store afterwards.
    await expect(store.submitInn({ inn: '500100732259' })).rejects.toThrow(/./)
    expect(store).toMatchObject({ innValueRejectedByServer: null, isPending: false })
  })
})

describe('handing the application in', () => {
  const person = { lastName: 'Новиков', firstName: 'Остап', middleName: 'Петрович', docNr: '9204123456' }
  // The keys are the names of the server operations, so one name both picks the way and aims the
  // mishap. The stores are fetched inside the functions, when a test is running.
  const ways = {
    confirmManualApplication: () =>
      useIdentificationManualInputStore().submitManualData({ ...person, birthDate: '1990-01-31', inn: '500100732259' }),
    submitDocuments: () => useIdentificationUploadPassportStore().submitDocuments(),
  }

  async function prepare(wasRejected: boolean) {
    const { customer, identification } = await open('newcomer')
    // The photo is put straight into the dossier, which spares these tests an upload.
    dossierOf(customer).photo = { id: '1', type: 'image/png', bytes: Buffer.from('1') }
    // The status is written after the spread, so it replaces the one in submitted and leaves the
    // rest of an application handed in before.
    if (wasRejected) change(customer, { ...submitted, identificationStatus: 'REJECTED_BY_SUPPORT' })
    // open loaded the state before these changes, so it has to be read again.
    await identification.initState({ force: true })
    return { customer, identification }
  }

  describe.each([
    { operation: 'confirmManualApplication', wasRejected: false },
    { operation: 'submitDocuments', wasRejected: false },
    { operation: 'submitDocuments', wasRejected: true },
  ] as const)('by $operation (rejected before: $wasRejected)', ({ operation, wasRejected }) => {
    it('is no failure when every answer was lost', async () => {
      const { identification } = await prepare(wasRejected)
      // No times here, unlike the other mishaps: repeated tries lose their answers too, and only
      // the application's state can show that it has arrived.
      current.server.backend.mishaps.add({ kind: 'lost', operation })
      await ways[operation]()
      expect(identification.identificationState).toMatchObject(submitted)
    })

    it('is no failure when it is refused because an earlier try has arrived', async () => {
      const { customer, identification } = await prepare(wasRejected)
      // The back end already holds the application, as if an earlier try had got through, before
      // the store sends its own.
      change(customer, submitted)
      await ways[operation]()
      expect(identification.identificationState).toMatchObject(submitted)
    })

    it('fails when the server has refused it', async () => {
      await prepare(wasRejected)
      // The counterpart of the two tests above: the application has not arrived, so the refusal
      // has to reach the caller.
      refuseOnce(operation, 'TECH')
      await expect(ways[operation]()).rejects.toThrow('No')
    })
  })
})

describe('a cancelled photo', () => {
  const file = new File(['1'], 'passport.png')
  const answer = { result: 'OK', fileName: 'passport.png', resultFileName: 'passport.png' }

  async function startUpload() {
    await open('newcomer')
    // The upload stays open until a test resolves this, so the test decides what happens before
    // the answer comes.
    const arrival = new Deferred<typeof answer>()
    const deletionsAtUpload: number[] = []
    // Each upload notes how many deletions the server had seen when it began, which makes the
    // order of the two operations visible.
    vi.spyOn(getBaseRestClient(), 'request').mockImplementation(() => {
      deletionsAtUpload.push(countOf('deleteDocuments'))
      return arrival.promise
    })
    const store = useIdentificationUploadPassportStore()
    const first = store.submitIdentificationPassportPhoto(file)
    // The request does not go out at once; a cancellation before this point would find no upload
    // under way.
    await vi.waitFor(() => expect(deletionsAtUpload).toHaveLength(1))
    return { store, first, arrival, deletionsAtUpload }
  }

  it('is deleted once though it has arrived, and before the next one goes up', async () => {
    const { store, first, arrival, deletionsAtUpload } = await startUpload()
    store.abortSubmitIdentificationPassportPhoto()
    const second = store.submitIdentificationPassportPhoto(file)
    arrival.resolve(answer)
    // A cancelled upload ends with undefined instead of an error, even though its answer came and
    // was good.
    expect(await first).toBeUndefined()
    expect(await second).toEqual(answer)
    // The first upload began with no deletion behind it, the second only after one. [0, 0] would
    // mean that the new photo went up first and could be deleted with the old one.
    expect(deletionsAtUpload).toEqual([0, 1])
    expect(countOf('deleteDocuments')).toBe(1)
  })

  it('deletes and sends nothing in the next session', async () => {
    const { store, first, arrival, deletionsAtUpload } = await startUpload()
    // All three are called while the first upload is still open, and they are awaited only after
    // the next login.
    const waiting = [
      store.submitIdentificationPassportPhoto(file),
      store.deletePassportPhoto(),
      store.submitDocuments(),
    ]
    await useUserStore().logout()
    await open('newcomer')
    // The answer for the old session arrives when the new one is already running, which is the
    // moment when the waiting calls could slip through.
    arrival.resolve(answer)
    await Promise.all([first, ...waiting])
    // The one entry is the upload from startUpload; a second would be the waiting photo, sent in
    // the wrong session.
    expect(deletionsAtUpload).toHaveLength(1)
    expect(countOf('deleteDocuments')).toBe(0)
    expect(countOf('submitDocuments')).toBe(0)
  })
})
