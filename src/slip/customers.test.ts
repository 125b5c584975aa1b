/*
 * Checks what of a slip survives a change of customer: the runners stay, while stakes, freebets
 * and settings belong to whoever chose them. The tests fill the slip through `t`, switch the
 * session by a logout or by lowering the flag alone, and then look at the store, the saved slip or
 * the requests sent. Several hold an answer or leave a call unawaited, so that the session changes
 * in the middle of it.
 */
import { SlipTypeId } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { expect, it } from 'vitest'
import { getSlipEntryId } from './slipEntryId'
import { useSlipInTests } from './testing/slipForTests'

const t = useSlipInTests()
const logOut = () => t.finish(useUserStore().signOut())
/** The site's settings tell of it, which drops no request. */
async function endSession() {
  t.backend.world.sessions.end()
  useAuthStore().setLoggedIn(false)
}
const stakes = () => t.slip.betEvents.map(({ betValue }) => betValue)

/**
 * Types 200 both in the common field and for each single, since the two are kept apart and either
 * could leak to the next customer.
 */
async function typeStakes() {
  const items = [t.price(0), t.price(1)]
  await t.tap(...items)
  t.slip.summaryInputChange('200')
  await t.finish(t.slip.selectBetMode(SlipTypeId.SINGLE))
  for (const item of items) t.slip.updateStakeValueInMultiSingles({ id: getSlipEntryId(item), value: '200' })
}

it.each([
  { ends: 'logs out', end: logOut },
  { ends: 'is logged out by the server', end: endSession },
])('a customer who $ends leaves the runners, and none of the stakes', async ({ end }) => {
  await t.logIn()
  await typeStakes()
  await end()
  await t.settle()
  expect(t.slip).toMatchObject({ stakeInputValue: '20', slipEventsCount: 2 })
  expect(stakes()).toEqual(['20', '20'])
  // The quotes make this match the typed text alone, and not the same digits within a longer
  // number.
  expect(JSON.stringify(t.savedSlip)).not.toContain('"200"')
})

// A typed 200 suits a customer with roubles and is kept. For one with euros the same figure would
// be a far larger stake, so it gives way to 0.5.
it.each([
  { login: '1000001', currency: 'RUB', expected: '200' },
  { login: '1000005', currency: 'EUR', expected: '0.5' },
])('what a guest has typed stays $expected for a customer with $currency', async ({ login, expected }) => {
  await typeStakes()
  await t.logIn(login)
  await t.settle()
  expect(t.slip.stakeInputValue).toBe(expected)
  expect(stakes()).toEqual([expected, expected])
})

it.each([
  { login: '1000001', expected: '200' },
  { login: '1000007', expected: '20' },
  { login: undefined, expected: '20' },
])('a saved slip keeps its stakes for its owner: $login finds $expected', async ({ login, expected }) => {
  await t.logIn()
  await typeStakes()
  t.backend.line.setPrice(t.price(0).runner, 2.2)
  await t.pass(3000)
  // Copied before the logout, which clears the stakes, and put back just before the restart, so
  // the slip is read by its owner, by another customer or by a guest.
  const saved = localStorage.getItem('duv2_slip') ?? ''
  await logOut()
  if (login) await t.logIn(login)
  localStorage.setItem('duv2_slip', saved)
  t.restart()
  await t.settle()
  expect(stakes()).toEqual([expected, expected])
})

it('a stake that was typed before the record of the login came is saved as that of its customer', async () => {
  await t.logIn()
  const customer = useCustomerDataStore()
  const record = customer.customerData!
  // The customer is logged in but has no record yet, so the slip cannot know its owner while 200
  // is typed. The owner has to be filled in once the record comes.
  customer.setCustomerData(null)
  await t.tap(t.price(0))
  t.slip.summaryInputChange('200')
  await t.settle()
  customer.setupCustomerData(record)
  await t.settle()
  expect(t.savedSlip).toMatchObject({ owner: '1000001', stakeInputValue: '200' })
})

it('an answer with freebets that comes after the end of the session is asked for anew', async () => {
  const { customer } = await t.logIn()
  t.backend.world.bets.giveFreebet(customer, { amount: 100 })
  const release = t.holdAnswer('getBatchSlipInfo')
  await t.tap(t.price(0))
  await endSession()
  // The late answer was composed for the customer who had the freebet. It must not be used, yet
  // the slip must still finish syncing for the guest.
  await release()
  expect(t.slip).toMatchObject({ showFreeBet: false, slipEventsCount: 1, isSyncInProgress: false })
})

it('a chosen freebet is not offered to the next customer', async () => {
  const { customer } = await t.logIn()
  const { id } = t.backend.world.bets.giveFreebet(customer, { amount: 100 })
  await t.tap(t.price(0))
  t.slip.setFreeBetSwitchChecked(true)
  t.slip.setSelectedFreeBet(String(id))
  expect(t.slip.freeBetOptions).toHaveLength(1)
  await endSession()
  await t.logIn('1000008')
  await t.settle()
  expect(t.slip).toMatchObject({ freeBetOptions: [], freeBetSwitchChecked: false, currentFreeBet: null })
})

it('a login drops no runner that has just been tapped', async () => {
  const release = t.holdAnswer('getBatchSlipInfo')
  // Not awaited: the login falls between the tap and the answer to it.
  t.slip.handleRunnerClick(t.price(0))
  await t.logIn()
  await release()
  await t.pass(100)
  expect(t.slip).toMatchObject({ slipEventsCount: 1, isSyncInProgress: false })
  expect(t.warnings).toEqual([])
})

it('leaves no standard bet in the field of the next customer', async () => {
  await t.logIn()
  await t.finish(t.slip.saveBetSlipConfiguration({ useStandardBet: true, standardBetAmount: 350 }))
  t.slip.onStandardBetFocus()
  await logOut()
  await t.logIn('1000007')
  await t.finish(t.slip.saveBetSlipConfiguration({ useStandardBet: true }))
  // Empties the list of sent requests, so the check below sees only what the blur sends.
  t.takeSent('saveBetSlipConfiguration')
  t.slip.onStandardBetFocus()
  await t.finish(t.slip.onStandardBetBlur())
  // Had 350 stayed in the field, leaving it would save that amount for the new customer.
  expect(t.takeSent('saveBetSlipConfiguration')).toEqual([])
})

it("saves the next customer's settings without those that were still being saved for the one before", async () => {
  await t.logIn()
  const customer = useCustomerDataStore()
  const next = { ...customer.customerData!, customerLogin: '1000007' }
  // Left running on purpose, so that the customer changes while this save is still on its way.
  const left = t.slip.saveBetSlipConfiguration({ sameStakeForSingleByDefault: true })
  useAuthStore().setLoggedIn(false)
  customer.setupCustomerData(next)
  await t.finish(Promise.all([left, t.slip.saveBetSlipConfiguration({ useStandardBet: true })]))
  const chosen = { sameStakeForSingleByDefault: false, useStandardBet: true }
  // Exactly one request is expected, and the setting chosen by the customer before is false in it.
  expect(t.takeSent('saveBetSlipConfiguration')).toMatchObject([chosen])
})
