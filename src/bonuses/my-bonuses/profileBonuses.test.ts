/*
 * Runs the bonuses store against a test backend and checks its lists after a collection, a
 * refusal, a partial load and a log-out. Before each test a customer logs in and both lists are
 * loaded, so bonuses such as 910 are there to act on. Some tests hold an answer back or replace
 * it, to fix the order in which loads and changes meet.
 */
import { BonusCampaignType } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { beforeEach, expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { useProfileBonusesStore } from './profileBonuses.store'
import { useBonusActions } from './useBonusActions'
import { useBonusRefresh } from './useBonusRefresh'

const t = useBonusesInTests()
let customer: Awaited<ReturnType<typeof t.logIn>>
let bonuses: ReturnType<typeof useProfileBonusesStore>
const find = (id: number) => [...bonuses.sportBonuses, ...bonuses.egsBonuses].find(({ bonusId }) => bonusId === id)

beforeEach(async () => {
  customer = await t.logIn('1000007')
  bonuses = useProfileBonusesStore()
  await bonuses.fetchBonuses()
})

it.each([
  { kind: 'sport', id: 910, amount: 1500 },
  { kind: 'casino', id: 915, amount: 840 },
])('collects a $kind bonus once, and no older list brings it back', async ({ id, amount }) => {
  const bonus = find(id)!
  const held = t.holdAnswer('getCustomerBonuses')
  // This load is answered while the bonus still exists, but its answer reaches the store only
  // after `collectBonus`. Removing a bonus drops the loads begun before it, so this one may no
  // longer write its list.
  const older = bonuses.fetchBonuses()
  await held.answered
  await bonuses.collectBonus({ bonus })
  held.release()
  await older
  expect(find(id)).toBeUndefined()

  // The old object can still be sent after the bonus has left the list. That must fail and credit
  // nothing more: for 910 the balance stays at 2075 + 1500 = 3575.
  await expect(bonuses.collectBonus({ bonus })).rejects.toThrow(Error)
  expect(customer.balance).toBe(2075 + amount)
})

it('tells how much was credited, also when the list has held an older amount', async () => {
  const { used } = onPage(() => useBonusActions(useBonusRefresh(() => BonusCampaignType.SPORT)))
  const collecting = used.collect({ ...find(910)!, transferAmount: 100 })
  const dialogs = useDialogsStore()
  await vi.waitUntil(() => dialogs.currentDialog)
  dialogs.callAction(dialogs.currentDialog!.dialog.id, DialogAction.CONFIRM)
  await collecting
  // The card held 100, but the sum shown is the one the server names as withdrawn.
  expect(used.withdrawnAmount.value).toMatch(/^1\s500\s₽$/)
})

it('keeps a bonus of which nothing was withdrawn', async () => {
  t.answerOnce('doWithdrawSportBonus', 'mutations.bonuses.withdrawSportBonus', { withdrawnAmount: 0 })
  // The transfer rejects before `collectBonus` gets to remove anything, so the bonus stays.
  await expect(bonuses.collectBonus({ bonus: find(910)! })).rejects.toThrow(Error)
  expect(find(910)).toBeDefined()
})

it('replaces only the list that was asked for', async () => {
  // The server has no sport bonuses left either, so 910 survives only because a load of one type
  // leaves the other list alone.
  customer.bonuses = []
  await bonuses.fetchBonuses(BonusCampaignType.EGS)
  expect(bonuses).toMatchObject({ egsBonuses: [], bonusCampaignType: BonusCampaignType.EGS })
  expect(find(910)).toBeDefined()
})

it('takes a list that the server leaves out for an empty one', async () => {
  t.answerOnce('getCustomerBonuses', 'queries.bonuses.getCustomerBonuses', { sport: null, egs: null })
  await bonuses.fetchBonuses()
  expect(bonuses).toMatchObject({ sportBonuses: [], egsBonuses: [] })
})

it('changes nothing for a preview, and takes the freebets with a refusal', async () => {
  const options = { bonusId: 908, campaignType: BonusCampaignType.SPORT }
  const freebets = t.backend.bets.freebetsOf(customer)
  expect(await bonuses.refuseBonus({ ...options, preview: true })).toMatchObject({ freebetAmount: 500 })
  expect(freebets.size).toBe(3)
  await bonuses.refuseBonus({ ...options, preview: false })
  expect(freebets.size).toBe(0)
})

it('shows the next customer a loader and nothing of the last one', async () => {
  const held = t.holdAnswer('getCustomerBonuses')
  const late = bonuses.fetchBonuses()
  await held.answered
  // Logging out resets the store while the load is still out. The late answer may then neither
  // fill the lists nor end `loading`.
  useAuthStore().setLoggedIn(false)
  held.release()
  await late
  expect(bonuses).toMatchObject({ loading: true, sportBonuses: [], egsBonuses: [] })
})
