/*
 * Drives the deposit and withdrawal pages against a test backend and checks what becomes of a
 * payment whose course is broken: by a PIN request, a lost answer, a page left too early or a
 * session that ended. openPage gives the page, a way to leave it and a count of navigations. The
 * payments store outlives a page, which is why a withdrawal held on one visit can be sent or taken
 * back later. A mishap must be added before the request it is meant for, and settle must run
 * before the outcome is counted.
 */
import { flushPromises } from '@vue/test-utils'
import { assert, beforeEach, describe, expect, it, vi } from 'vitest'
import type { IdentState } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import type { FormValues } from '@/forms/engine/schema'
import { useIdentificationStateStore } from '@/identification'
import { paymentsOf } from '../../../backend/payments/book.ts'
import { PaymentsProcedureAction } from '../records'
import { AlreadyCarriedOutError, useCustomerDataStore, useUserStore } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { log } from '../store/listActions'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { openPage } from '../testing/openPage'
import { useDepositPage } from './useDepositPage'
import { useErrorDialogs } from './useErrorDialogs'
import { usePaymentPage } from './usePaymentPage'
import { useSuccessDialogs } from './useSuccessDialogs'
import { useWithdrawalPage } from './useWithdrawalPage'

const { settle, backend, cancels } = useCustomerAtTheTill()

/**
 * The refusal is used up by one submit, so whatever is sent after it gets the backend's ordinary
 * answer. It comes as an answer that carries an error code, unlike a lost request, which leaves
 * the outcome open.
 */
const refuseNext = (errorCode: string) =>
  backend().mishaps.add({
    kind: 'answer',
    operation: 'doSubmitWithdrawal',
    answer: { errors: [{ extensions: { errorCode, message: 'No', classification: 'DataFetchingException' } }] },
    times: 1,
  })

it('starts no payment during another one, nor after one that went through', async () => {
  const { page } = await openPage('/', () => usePaymentPage({ open: async () => {}, turnAway: noop }))
  const pay = vi.fn(async () => {})
  let finish = noop
  // The resolver is taken out of the promise, so the first payment stays pending until the test
  // calls finish.
  const first = page.whilePending(() => new Promise((resolve) => (finish = resolve)))
  await page.whilePending(pay)
  expect(pay).not.toHaveBeenCalled()

  finish()
  await first
  // Nothing is pending any more at this point, so it is the finished payment alone that must hold
  // back the next one.
  usePaymentsModule().mutations.update({ isPaymentDone: true })
  await page.whilePending(pay)
  expect(pay).not.toHaveBeenCalled()
})

it('opens its system anew for a customer who tries again', async () => {
  const { page } = await openPage('/deposits/card', useDepositPage)
  await vi.waitUntil(() => !page.isLoading.value)
  const { state, actions } = usePaymentsModule()
  // Empties the form first, so that a schema found afterwards must have been loaded by reopen.
  actions.setFormData({ formStep: null, uiFormSchema: null, formValidationSchema: null })
  await page.reopen()
  expect(page.isLoading.value).toBe(false)
  expect(state.formSchema).not.toBeNull()
})

it('sends a withdrawal that has waited for the PIN code, and only once', async () => {
  const formParams = Object.entries({ amount: '100', cupurse: '+7912***0001' }).map(([key, value]) => ({ key, value }))
  const payload = { ts: 1, paymentSystemId: 'wallet', schemaId: '', formParams }
  // Puts the withdrawal straight into the store, as if an earlier visit had been stopped by the
  // PIN request.
  usePaymentsModule().mutations.setSubmitData({ action: PaymentsProcedureAction.SUBMIT, payload })

  // The first visit must send what is held and the second must find nothing left; the single
  // submit counted at the end covers both.
  for (const _visit of ['from the PIN screens', 'later']) {
    const { page, leave } = await openPage('/withdrawals/wallet', useWithdrawalPage)
    // Loading and paying must both be over, or the page would be left while the held withdrawal is
    // still going out.
    await vi.waitFor(() => expect(page.isLoading.value || page.isPending.value).toBe(false))
    leave()
  }
  expect(backend().journal.count('doSubmitWithdrawal')).toBe(1)
})

const openForm = async () => {
  const opened = await openPage('/withdrawals/phone', useWithdrawalPage)
  await vi.waitFor(() => expect(opened.page.isLoading.value || opened.page.isPending.value).toBe(false))
  return opened
}

/**
 * The values of the first step. The code that completes this withdrawal goes out in a submit of
 * its own.
 */
const byPhone = { amount: '500', bank: 'harbour', phone: { prefix: '7', suffix: '9120000001' } }

describe('a withdrawal whose second step is asked for the PIN code', () => {
  beforeEach(async () => {
    const { page, leave } = await openForm()
    await page.handleSubmit(byPhone)
    // Added after the first step has gone through, so that the refusal meets the second one.
    refuseNext('PIN_CODE_VERIFICATION_NEEDED')
    await page.handleSubmit({ code: '1234' })
    leave()
    await settle()
    // Leaving for the PIN screens must not take the withdrawal back by itself. The tests below
    // rely on this, since a cancellation made here would be counted in theirs.
    expect(cancels()).toEqual([])
  })

  it('is taken back when the PIN screens are left', async () => {
    usePinCodeModule().actions.abandon()
    await settle()
    expect(cancels()).toEqual([expect.stringContaining('"paymentSystemId":"phone"')])
  })

  it('is taken back when it is refused after the PIN code', async () => {
    // Opening the form again sends the held withdrawal, and that submit meets this refusal.
    refuseNext('PAYMENT_ERROR')
    const { leave } = await openForm()
    leave()
    await settle()
    expect(cancels()).toHaveLength(1)
  })

  it('is taken back when its page cannot be opened any more', async () => {
    vi.spyOn(log, 'error').mockReturnValue()
    // Without its payment system the page cannot send what is held, so the withdrawal would stay
    // open if nobody took it back.
    backend().mishaps.add({ kind: 'malformed', operation: 'getWithdrawalsSystemInfo' })
    await openForm()
    await settle()
    expect(cancels()).toHaveLength(1)
  })

  it('is taken back at once when the identification does not answer', async () => {
    const customer = useCustomerDataStore()
    customer.setCustomerData({ ...customer.customerData!, ident: null })
    const identification = useIdentificationStateStore()
    identification.$patch({ identificationState: null, isStateAnswered: false })
    // The wait ends without an answer being stored, so the page has to decide while nothing is
    // known of the identification.
    vi.spyOn(identification, 'waitForGettingIdentificationState').mockResolvedValue()
    await openPage('/withdrawals/phone', useWithdrawalPage)
    // The page is not left in this test, so the cancellation has to come from the opening itself.
    await vi.waitFor(() => expect(cancels()).toHaveLength(1))
  })

  it('goes on after the PIN code', async () => {
    const { leave } = await openForm()
    leave()
    await settle()
    // Leaving after the held step has gone through must cancel nothing, as the 500 is by now in
    // the customer's payments.
    expect(cancels()).toEqual([])
    expect(paymentsOf(backend().world.customers.find('1000001')!).at(-1)).toMatchObject({ amount: 500 })
  })
})

it('comes back from the PIN code to a system that has no identifier of its own', async () => {
  const { page } = await openForm()
  const { state, mutations } = usePaymentsModule()
  // The identifier is taken away once the page is open, so the 'phone' expected in the way back is
  // the name from the address.
  mutations.currentPaymentSystem({ ...state.currentPaymentSystem!, paymentSystemId: '' })
  refuseNext('PIN_CODE_VERIFICATION_NEEDED')
  await page.handleSubmit(byPhone)
  expect(usePinCodeModule().state.routeFrom).toMatchObject({ params: { name: 'phone' } })
})

it('does not take a withdrawal back when the PIN is asked after a try that may have completed it', async () => {
  const { page, leave } = await openForm()
  await page.handleSubmit(byPhone)
  // The second step gets no answer, so nobody can tell whether it was carried out. The PIN request
  // then meets a repeat of that step.
  backend().mishaps.add({ kind: 'lost', operation: 'doSubmitWithdrawal', times: 1 })
  await page.handleSubmit({ code: '1234' })
  refuseNext('PIN_CODE_VERIFICATION_NEEDED')
  await page.handleSubmit({ code: '1234' })
  expect(usePaymentsModule().state.submitData).not.toBeNull()
  leave()
  usePinCodeModule().actions.abandon()
  await settle()
  // Compare the abandoned PIN above, which does cancel: here the withdrawal may already be
  // complete, so it must be left alone.
  expect(cancels()).toEqual([])
})

it('demands no verification while a deposit is on its way', async () => {
  const { page } = await openPage('/deposits/card', useDepositPage)
  await vi.waitFor(() => expect(page.isLoading.value).toBe(false))
  const customer = useCustomerDataStore()
  // A null status is not among those that count as verified, so together with the system's demand
  // it brings up the verification.
  customer.setCustomerData({ ...customer.customerData!, verificationStatus: null })
  const { state, mutations } = usePaymentsModule()
  const system = { ...state.currentPaymentSystem!, forcedCustomerVerificationRequired: true }
  mutations.currentPaymentSystem(system)
  expect(page.showVerification.value).toBe(true)
  // Not awaited, because the verification must give way as soon as the submit begins. It would
  // otherwise replace the form that has to tell the outcome.
  const paying = page.handleSubmit({})
  expect(page.showVerification.value).toBe(false)
  await paying
  expect(page.showVerification.value).toBe(true)
})

// An answer of undefined means that the wait ended with nothing stored, and the customer gets a
// general alert. Null is an answer too, namely that no identification exists, and leads to the
// same preset as a refusal.
it.each([
  { record: 'has not come', answer: undefined, tells: 'NONE', alert: 'DUV2_ERROR_GENERAL_ALERT' },
  { record: 'is that there is none', answer: null, tells: 'IDENTIFICATION_NEEDED' },
  { record: 'says no', answer: { canGamble: false }, tells: 'IDENTIFICATION_NEEDED' },
])('turns a customer away whose identification $record, and tells: $tells $alert', async ({ answer, tells, alert }) => {
  const customer = useCustomerDataStore()
  customer.setCustomerData({ ...customer.customerData!, ident: null })
  const identification = useIdentificationStateStore()
  vi.spyOn(identification, 'waitForGettingIdentificationState').mockImplementation(async () => {
    if (answer !== undefined) identification.setIdentificationState(answer as IdentState | null)
  })
  const { countNavigations } = await openPage('/withdrawals/card', useWithdrawalPage)
  await vi.waitFor(() => expect(countNavigations()).toBe(1))
  await flushPromises()
  expect(identification.identificationStatusModalPreset).toBe(tells)
  expect(useDialogsStore().currentDialog?.dialog.confirmMessage).toBe(alert)
})

describe('a page that the customer has left', () => {
  it.each([
    { path: '/deposits/card', usePage: useDepositPage },
    { path: '/withdrawals/card', usePage: useWithdrawalPage },
  ])('does not lead them away from where they are ($path)', async ({ path, usePage }) => {
    const customer = backend().world.customers.find('1000001')
    assert(customer)
    customer.identification = { ...customer.identification, canGamble: false }
    // This visit is the control: the customer who stays is led away once. Without it a count of 0
    // for the one who leaves would prove nothing.
    const staying = await openPage<unknown>(path, usePage)
    await settle()
    await vi.waitFor(() => expect(staying.countNavigations()).toBe(1))

    const leaving = await openPage<unknown>(path, usePage)
    // Leaves while the opening is still waiting for its answers, so the refusal arrives when the
    // page is gone.
    leaving.leave()
    await settle()
    expect(leaving.countNavigations()).toBe(0)
  })

  it('does not lead them to the PIN screens', async () => {
    const { page, leave, countNavigations } = await openPage('/withdrawals/wallet', useWithdrawalPage)
    await vi.waitFor(() => expect(page.isLoading.value).toBe(false))
    // Both mishaps are meant for the same submit: the PIN request comes back, but 50 ms late,
    // which leaves time to go away.
    backend().mishaps.add({ kind: 'slow', operation: 'doSubmitWithdrawal', ms: 50, times: 1 })
    refuseNext('PIN_CODE_VERIFICATION_NEEDED')
    const late = page.handleSubmit({ amount: '100', cupurse: '+7912***0001' })
    await flushPromises()
    // Sends what the client has gathered, so that the page is left with the request under way and
    // not before it has gone out.
    await getApiClient().flush()
    leave()
    await late
    expect(countNavigations()).toBe(0)
  })

  it('does not take back a withdrawal whose last step is on its way', async () => {
    const customer = backend().world.customers.find('1000001')
    assert(customer)
    const { page, leave } = await openPage('/withdrawals/phone', useWithdrawalPage)
    await settle()
    await vi.waitFor(() => expect(page.isLoading.value).toBe(false))
    await page.handleSubmit(byPhone)
    // Shows that there is something to take back after the first step; otherwise the missing
    // cancellation below would say nothing.
    expect(usePaymentsModule().state.cancel).not.toBeNull()

    backend().mishaps.add({ kind: 'slow', operation: 'doSubmitWithdrawal', ms: 50, times: 1 })
    const last = page.handleSubmit({ code: '1234' })
    await flushPromises()
    await getApiClient().flush()
    leave()
    await last
    await settle()
    // The late answer still counts: the payment waits to be paid out, and the two submits are one
    // for each step.
    expect(paymentsOf(customer).at(-1)).toMatchObject({ amount: 500, status: 'PAY_WAITING' })
    expect(backend().journal.count('doSubmitWithdrawal')).toBe(2)
  })
})

it.each([
  {
    path: '/deposits/card',
    usePage: useDepositPage,
    forms: [{ amount: '500', card: 'demo-card-1' }, { cvc: '123' }],
  },
  { path: '/withdrawals/wallet', usePage: useWithdrawalPage, forms: [{ amount: '500', cupurse: '+7912***0001' }] },
])('pays once when the session took the news off the screen unread ($path)', async ({ path, usePage, forms }) => {
  async function submit(values: readonly FormValues[]) {
    // The success dialog is set up together with the form, as the test is about news that was
    // shown but not read.
    const { page, leave } = await openPage(path, () => {
      useSuccessDialogs(usePage === useDepositPage)
      return usePage()
    })
    await settle()
    for (const form of values) await page.handleSubmit(form)
    return leave
  }
  // This list is the backend's own and grows with each payment, so its length is noted before the
  // first submit.
  const payments = paymentsOf(backend().world.customers.find('1000001')!)
  const before = payments.length
  const leave = await submit(forms)
  await settle()
  expect(payments).toHaveLength(before + 1)
  // The session ends while the success message is still open, so it goes away without the customer
  // having closed it.
  useAuthStore().forgotSession()
  leave()
  await useUserStore().auth({ username: '1000001', password: 'Pass-1234' })
  await settle()

  // One step is enough for the repeat. It must be stopped there with AlreadyCarriedOutError,
  // before a second payment is entered.
  await submit(forms.slice(0, 1))
  expect(usePaymentsModule().state.paymentError).toBeInstanceOf(AlreadyCarriedOutError)
  expect(payments).toHaveLength(before + 1)
})

it.each([
  { what: 'went through', useTeller: () => useSuccessDialogs(false), end: { isPaymentDone: true } },
  { what: 'had been sent before', useTeller: useErrorDialogs, end: { paymentError: new AlreadyCarriedOutError() } },
])('says that a payment $what also when its form leaves the page under the dialog', async ({ useTeller, end }) => {
  const dialogs = useDialogsStore()
  const { leave, countNavigations } = await openPage<unknown>('/withdrawals/wallet', useTeller)
  usePaymentsModule().mutations.update(end)
  await flushPromises()
  // Leaves while the dialog is open. It must survive this, since the customer has not yet learnt
  // the outcome.
  leave()
  assert(dialogs.currentDialog)

  dialogs.callAction(dialogs.currentDialog.dialog.id, DialogAction.MODAL_CLOSE)
  await flushPromises()
  // Closing the dialog would normally lead on from the form, but the customer is elsewhere by now
  // and must stay there.
  expect(countNavigations()).toBe(0)
})
