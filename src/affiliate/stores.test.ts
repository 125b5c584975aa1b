// Both stores with the application's own client and a local back end.
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { partnerOf } from '../../backend/affiliate/partners.ts'
import { useAffiliateModule } from './partner/affiliate.module'
import { useOperationHistory } from './operations/useOperationHistory'
import { isPopupExpected } from './referral/popup/expectedPopup'
import { useReferralProgramStore } from './referral/referralProgram.store'

const current = useBackendInTests()
const backend = () => current.server.backend
const partner = () => backend().world.customers.find('1000002')!
const refusal = { errors: [{ extensions: { errorCode: 'NO', message: 'Нельзя' } }] }

// The spies come before the login, so its analytics events go nowhere. `settle` then lets the
// requests of the login come to rest before a test begins.
beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  partner().pinCode = null
  await useUserStore().auth({ username: '1000002', password: 'Pass-1234' })
  await current.server.settle()
})

describe('a new bonus code', () => {
  beforeEach(() => useAffiliateModule().actions.getBonusCodes())

  it('is refused with the words of the server when the partner has it already', async () => {
    const { state, actions } = useAffiliateModule()
    // The partner has 'MARMOT' already. A refusal resolves to false and leaves its text in the
    // state; the next creation that succeeds empties it.
    expect(await actions.createBonusCode('MARMOT')).toBe(false)
    expect(state).toMatchObject({ addBonusCodeError: 'Такой код уже есть', lastAddedBonusCode: 'MARMOT' })
    expect(await actions.createBonusCode('WHISTLE ')).toBe(true)
    expect(state.addBonusCodeError).toBe('')
  })

  it('counts as created when the refusal is that of a repeat', async () => {
    const { state, actions } = useAffiliateModule()
    // Put in behind the store's back, after the list was loaded: so it looks when an earlier
    // request reached the server but its answer was lost. The refusal then means that the code
    // exists, and the creation counts as a success.
    partnerOf(backend().world, partner()).codes.push('WHISTLE')
    expect(await actions.createBonusCode('WHISTLE')).toBe(true)
    expect(state.addBonusCodeError).toBe('')
  })
})

it('keeps the lists of the newest filter when an older answer comes last', async () => {
  const { state, actions } = useAffiliateModule()
  const ask = (range: string) =>
    Promise.all([
      actions.getOperationsHistory({ range }),
      actions.fetchAffiliateCustomers({ range, isDepositedOnly: false, bonusCode: '' }),
    ])
  // Only one answer is held: the call for '7' gets its own through while that for '30' waits.
  const held = current.server.holdAnswer('getAffiliatedCustomers')
  const older = ask('30')
  // Waits until the server has answered '30'; otherwise the newer call could be the one that is
  // held.
  await held.answered
  await ask('7')
  held.release()
  await older
  expect(state.operationsHistory?.range).toBe('7')
  expect(state.affiliatedCustomersFilter?.range).toBe('7')
})

it('keeps the registrations when their reload fails', async () => {
  vi.spyOn(logger, 'error').mockReturnValue()
  const { state, actions } = useAffiliateModule()
  await actions.fetchAffiliateCustomers({ range: '30', isDepositedOnly: false, bonusCode: '' })
  backend().mishaps.add({ kind: 'answer', operation: 'getAffiliatedCustomers', answer: refusal })
  // The failure does not reject: the action settles, the loading flag falls, and the held filter
  // stays that of the list. `useFilteredLoad` needs this filter to put the controls back.
  await actions.fetchAffiliateCustomers({ range: '1', isDepositedOnly: true, bonusCode: '' })
  expect(state.affiliatedCustomers).toHaveLength(8)
  expect(state).toMatchObject({ affiliatedCustomersFilter: { range: '30' }, isAffiliatedCustomersLoading: false })
})

it("shows the next customer nothing of this one's, not even what was still on its way", async () => {
  const { state, actions } = useAffiliateModule()
  const referral = useReferralProgramStore()
  partner().invitedBy = '1000001'
  // `allSettled`, since a request that fails when the session ends must not fail the test.
  const loadAll = () =>
    Promise.allSettled([
      actions.getProfileGeneralStats({}),
      actions.getOperationsHistory({}),
      actions.getBonusCodes(),
      actions.fetchAffiliateCustomers({ range: '30', isDepositedOnly: false, bonusCode: '' }),
      referral.getRefDetails(),
      referral.getAvailability(),
      referral.setProgramReferral(),
      referral.setRewards('FRIEND1'),
    ])
  await loadAll()
  await current.server.settle()
  // The stores must be full first, or finding them empty afterwards would prove nothing.
  expect(referral.programDetails?.referrals).toHaveLength(11)
  expect(isPopupExpected()).toBe(true)
  expect(useCustomerDataStore().login).toBe('1000002')

  const held = current.server.holdAnswer('getAffiliatedCustomers')
  const late = loadAll()
  await held.answered
  // The answer exists on the server but has not reached the store when the session ends; released
  // after that, it must be dropped.
  useAuthStore().forgotSession()
  held.release()
  await late
  expect(state).toMatchObject({ stats: null, operationsHistory: null, bonusCodes: [], affiliatedCustomers: [] })
  expect(referral.$state).toEqual({ programDetails: null, availability: null, programReferral: null, rewards: null })
  // The mark lies on the device, and the end of the session does not clear it.
  expect(isPopupExpected()).toBe(true)
})

it('tells the server of an invitation once, and of a refused one never', async () => {
  const referral = useReferralProgramStore()
  // A difference is counted, because the application asks for the root settings at its start too.
  const before = backend().journal.count('getRootSettings')
  await referral.setRewards('FRIEND1')
  await referral.setRewards('FRIEND1')
  await expect(referral.setRewards('NOBODY')).rejects.toThrow('Такого приглашения нет')
  // The store does not wait for the request that carries the code, so it is left to finish before
  // the count.
  await current.server.settle()
  expect(referral.rewards).toBeNull()
  // The second call repeats the latest code and is skipped, and 'NOBODY' was refused, so one
  // request is left.
  expect(backend().journal.count('getRootSettings') - before).toBe(1)
})

it('says nothing of an old failure once a list has come', async () => {
  backend().mishaps.add({ kind: 'answer', operation: 'getGeneralStats', times: 1, answer: refusal })
  let history!: ReturnType<typeof useOperationHistory>
  // The first load fails once, and its rejection is gathered here instead of failing the test.
  await collectUnhandled(async () => {
    history = onPage(useOperationHistory, {}).used
    await current.server.settle()
  })
  expect(history.failure.value).toBeDefined()
  await history.onFilter('1')
  expect(history.failure.value).toBeUndefined()
})
