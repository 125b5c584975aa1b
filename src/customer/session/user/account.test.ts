/*
 * Runs the user store and the customer data store against a test backend, with customer 1000001
 * logged in before each test. Trouble is arranged through mishaps, which refuse or slow down a
 * named operation, or through endSessionAtAnswer, which ends the session while an answer is on its
 * way. Results are read from the stores, from the backend's world, where the customers are kept,
 * and from its journal, which counts operations. Much of this concerns races: two quick choices, a
 * record older than a choice, an answer meant for the customer before.
 */
import { noop } from '@/core/async'
import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { useAnalytics } from '@/device/services/analytics'
import { getAuthData, setAuthData } from '@/device/keystore'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { beforeEach, expect, it, vi } from 'vitest'
import { useCustomerDataStore } from '../state/customerData.store'
import { endSessionAtAnswer } from '../state/testing/endSessionAtAnswer'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useUserStore } from './user.store'

const current = useBackendInTests()
const username = '1000001'
const password = 'Pass-1234'
const allConsents = { pushNotification: true, email: true, sms: true, telephone: true, siteNotification: true }
const fastBets = { enabled: true, values: [100], minValue: 10, maxValue: 1000, showMax: true }
/**
 * The mishap is added without a number of times, so a test that needs the operation to work again
 * has to call mishaps.clear() first.
 */
const refuse = (operation: string, errorCode: string) =>
  current.server.backend.mishaps.add({
    kind: 'answer',
    operation,
    answer: { errors: [{ extensions: { errorCode, message: 'No' } }] },
  })

let user: ReturnType<typeof useUserStore>

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.stubGlobal('phonePlugins', { keyStore: memoryKeyStore() })
  user = useUserStore()
  await current.server.settle()
  await user.auth({ username, password })
  // Lets the requests that follow a login finish, so that they do not mix with those a test
  // counts, slows down or refuses.
  await current.server.settle()
})

it('changes the password, also where it is saved for the next login', async () => {
  // Cyrillic letters, a space and a percent sign would come back changed if the password were
  // encoded on one side and not decoded on the other.
  const newPassword = 'Пароль 100%'
  setAuthData({ login: username, password })
  await user.changePassword({ oldPassword: password, newPassword })
  // That part of the code is loaded only now.
  await vi.waitFor(async () => expect(await getAuthData()).toEqual({ login: username, password: newPassword }), 10_000)
  // The key store shows only what the phone remembers; a second login shows that the server has
  // taken the same password.
  await user.auth({ username, password: newPassword })
  expect(useAuthStore().isLoggedIn).toBe(true)
})

it('holds the customer’s consents as long as the session', async () => {
  const customer = current.server.backend.world.customers.find(username)!
  // Both calls start at once and differ in sms. The later one must win, so the server has to end
  // with sms: true.
  await Promise.all([
    user.updateNotificationConsents({ ...allConsents, sms: false }),
    user.updateNotificationConsents(allConsents),
  ])
  expect(customer.consents).toEqual(allConsents)

  useCustomerDataStore().updateLocalCustomerData({ isEmailConfirmed: false })
  // The email consent reads as false while the address is unconfirmed, but the choice itself is
  // kept: confirming the address brings it back without another update of the consents.
  expect(user.consents).toEqual({ ...allConsents, email: false })
  useCustomerDataStore().updateLocalCustomerData({ isEmailConfirmed: true })
  expect(user.consents).toEqual(allConsents)
  // Changed at the server alone, behind the store's back, so that enabling push has something to
  // write there.
  customer.consents = { ...allConsents, pushNotification: false }
  await user.enablePushConsent()
  expect(customer.consents['pushNotification']).toBe(true)

  useAuthStore().forgotSession()
  useCustomerDataStore().setCustomerData(null)
  expect(user.consents).toEqual({ email: false })
})

it('changes no consents of the next customer by an answer that was meant for the one before', async () => {
  endSessionAtAnswer('getConsents')
  await user.enablePushConsent()
  const { journal } = current.server.backend
  // The consents were read once and the session ended at that answer, so the update that would
  // have followed must not be sent.
  expect([journal.count('getConsents'), journal.count('doUpdateNotificationConsents')]).toEqual([1, 0])
})

it('saves no choice that has waited for the one before when the session ends meanwhile', async () => {
  endSessionAtAnswer('doUpdateNotificationConsents')
  await Promise.all([
    user.updateNotificationConsents(allConsents),
    user.updateNotificationConsents({ ...allConsents, sms: false }),
  ])
  // The second choice waits for the first. The first answer ends the session, so one update is
  // counted instead of two.
  expect(current.server.backend.journal.count('doUpdateNotificationConsents')).toBe(1)
})

it("puts no late phone number into the next customer's record", async () => {
  const customer = useCustomerDataStore()
  // The record of the next customer is a copy with another phone number, so a late answer for the
  // customer before would show as a changed phone.
  const next = { ...customer.customerData!, phone: '+79120000009' }
  endSessionAtAnswer('getUserDataPhone', () => customer.setupCustomerData(next))
  await user.updateCustomerPhone()
  expect(customer.customerData?.phone).toBe(next.phone)
})

it('remembers that the customer asked for too many letters, and passes other refusals on', async () => {
  refuse('resendVerificationEmail', 'TECH')
  await expect(user.resendVerificationEmail()).rejects.toThrow('No')
  expect(user.tooManyConfirmationLinkRequests).toBe(false)
  // Without this the TECH refusal would still be in the list beside the new one for the same
  // operation.
  current.server.backend.mishaps.clear()
  refuse('resendVerificationEmail', 'EMAIL_VERIFICATION_SENT_TOO_OFTEN')
  await user.resendVerificationEmail()
  expect(user.tooManyConfirmationLinkRequests).toBe(true)
})

it('takes saved personal data for saved when the record cannot be loaded again', async () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})
  // Only the loading after the save is refused. The update must still resolve, because the city
  // has reached the server, and the failed loading ends as a warning in the log.
  refuse('getUserData', 'TECH')
  await user.updateUserData({ city: 'Tomsk' })
  expect(current.server.backend.world.customers.find(username)!.data['city']).toBe('Tomsk')
  expect(warn).toHaveBeenCalled()
})

it('tells whether a setting was saved', async () => {
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  const hideBalance = () => user.setAdditionalPropsUser({ config: 'HIDE_BALANCE', value: { value: true } })
  expect(await hideBalance()).toBe(true)
  refuse('setAdditionalPropsUser', 'TECH')
  expect(await hideBalance()).toBe(false)
  expect(error).toHaveBeenCalledWith('UserActions setAdditionalPropsUser Error:', expect.anything())
})

it('ends the session of a device that was given up, also when the logout fails', async () => {
  refuse('logout', 'TECH')
  const { customers, outbox } = current.server.backend.world
  // The last argument makes the text of the letter from the token. Returning the bare token lets
  // the result serve as the hash.
  const hash = outbox.sendLink(customers.find(username)!, 'Login from a new device', (token) => token)
  await user.markDeviceUntrusted({ hash, password: 'New-1234' })
  expect([useAuthStore().isLoggedIn, useCustomerDataStore().isLoaded]).toEqual([false, false])
  expect(localStorage.getItem('isClearPasswordOnLogin')).toBe('true')
})

it('puts a refused choice of the customer back', async () => {
  const customer = useCustomerDataStore()
  // UNDEFINED is held as DENY_CHANGES, which is then the value that the refused choice below has
  // to fall back to.
  await customer.savePriceChangePolicy('UNDEFINED')
  expect(customer.priceChangePolicy).toBe('DENY_CHANGES')
  refuse('doSavePriceChangePolicy', 'TECH')
  refuse('doSaveShowMaxFastBet', 'TECH')
  await customer.savePriceChangePolicy('ALLOW_CHANGES')
  expect(customer.priceChangePolicy).toBe('DENY_CHANGES')

  // Both refused choices are put back, but they report differently: the policy's promise resolves,
  // while the switch rejects and leaves the error to its caller.
  await expect(customer.saveShowMaxFastBet(fastBets)).rejects.toThrow('No')
  expect(customer.fastBets?.showMax).toBe(false)
  expect(await customer.saveFastBetValues(fastBets)).toMatchObject({ result: 'OK' })
  expect(customer.fastBets?.values).toEqual(fastBets.values)
})

// What is held in the end is the latest choice that the server accepted. With the first saved and
// the second refused that is ALLOW_CHANGES; with both refused it is DENY_CHANGES, set before the
// race.
it.each([
  { first: 'saved', second: 'saved', held: 'ALLOW_INCREASE' },
  { first: 'refused', second: 'saved', held: 'ALLOW_INCREASE' },
  { first: 'saved', second: 'refused', held: 'ALLOW_CHANGES' },
  { first: 'refused', second: 'refused', held: 'DENY_CHANGES' },
])(
  'of two quick choices, the first $first late and the second $second, keeps $held',
  async ({ first, second, held }) => {
    const customer = useCustomerDataStore()
    const { mishaps, world } = current.server.backend
    const operation = 'doSavePriceChangePolicy'
    await customer.savePriceChangePolicy('DENY_CHANGES')

    mishaps.add({ kind: 'slow', operation, ms: 100, times: 1 })
    if (first === 'refused') refuse(operation, 'TECH')
    const choices = [customer.savePriceChangePolicy('ALLOW_CHANGES')]
    // A mishap with times: 1 leaves the list when it is used. Its absence shows that the first
    // request has reached the backend, so changing the mishaps now affects the second choice and
    // not the first.
    await vi.waitFor(() => expect(mishaps.all.some(({ kind }) => kind === 'slow')).toBe(false))
    mishaps.clear()
    if (second === 'refused') refuse(operation, 'TECH')
    choices.push(customer.savePriceChangePolicy('ALLOW_INCREASE'))
    // This record is older than both choices.
    await user.loadCustomerData()
    await Promise.all(choices)

    expect(world.customers.find(username)!.data['priceChangePolicy']).toBe(held)
    expect(customer.priceChangePolicy).toBe(held)
  },
)

it('shows the MAX amount as it was switched last, also when the first request is late', async () => {
  const customer = useCustomerDataStore()
  current.server.backend.mishaps.add({ kind: 'slow', operation: 'doSaveShowMaxFastBet', ms: 100, times: 1 })
  const choices = [false, true].map((showMax) => customer.saveShowMaxFastBet({ ...fastBets, showMax }))
  await Promise.all(choices)
  // Loads the record again, so that the expectation covers what the server has stored and not
  // merely what the store assumed.
  await user.loadCustomerData()
  expect(customer.fastBets?.showMax).toBe(true)
})

it('keeps a choice that is still being saved when an older record comes', async () => {
  const customer = useCustomerDataStore()
  const { mishaps } = current.server.backend
  mishaps.add({ kind: 'slow', operation: 'doSavePriceChangePolicy', ms: 100, times: 1 })
  const saving = customer.savePriceChangePolicy('ALLOW_CHANGES')
  // An empty list means that the save has arrived and is being delayed for 100 ms, which is the
  // time in which the record must be loaded.
  await vi.waitFor(() => expect(mishaps.all).toEqual([]))
  await user.loadCustomerData()
  expect(customer.priceChangePolicy).toBe('ALLOW_CHANGES')
  await saving
})

it('keeps a choice that was made while an older record was on its way', async () => {
  const customer = useCustomerDataStore()
  await customer.savePriceChangePolicy('ALLOW_CHANGES')
  const { fetch } = globalThis
  // The real answer is fetched first and still says ALLOW_CHANGES. DENY_CHANGES is saved before
  // that answer is handed over, so the store receives a record older than its latest choice.
  vi.stubGlobal('fetch', async (address: string, init?: { body?: string }) => {
    const answer = await fetch(address, init)
    if (init?.body?.includes('query getUserData')) await customer.savePriceChangePolicy('DENY_CHANGES')
    return answer
  })
  await user.loadCustomerData()
  expect(customer.priceChangePolicy).toBe('DENY_CHANGES')
})

type CustomerStore = ReturnType<typeof useCustomerDataStore>

it.each<{ what: string; save: (customer: CustomerStore) => Promise<unknown> }>([
  { what: 'refused policy', save: (customer) => customer.savePriceChangePolicy('DENY_CHANGES') },
  { what: 'refused switch', save: (customer) => customer.saveShowMaxFastBet(fastBets).catch(noop) },
  { what: 'saved amount', save: (customer) => customer.saveFastBetValues(fastBets) },
])("leaves the next customer's record as it is when the answer to a $what comes late", async ({ save }) => {
  const customer = useCustomerDataStore()
  // Differs from the choices below in both fields they touch: ALLOW_CHANGES against DENY_CHANGES,
  // and the amount 5 against 100. A late rollback or a late store of either would therefore show.
  const next = {
    ...customer.customerData!,
    priceChangePolicy: 'ALLOW_CHANGES' as const,
    fastBets: { ...fastBets, values: [5] },
  }
  refuse('doSavePriceChangePolicy', 'TECH')
  refuse('doSaveShowMaxFastBet', 'TECH')
  // The cases send different operations, hence the shared beginning of their names. The next
  // customer's record is put in place as the answer comes.
  endSessionAtAnswer('doSave', () => customer.setupCustomerData(next))
  await save(customer)
  expect(customer.customerData).toEqual(next)
})
