/*
 * Takes the cashback module through a confirmation, a refusal, a vanished campaign and a logout
 * against the test backend, and then through a whole round on a fake clock.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { useCashbackModule } from './cashback.module'

const t = useBonusesInTests()

it('is available from a confirmation until a refusal, and to nobody after the session', async () => {
  const customer = await t.logIn('1000007')
  const { state, getters, actions } = useCashbackModule()
  await actions.confirmCashback()
  // The actions resolve before their reload has finished, so the getters are read only after
  // things have settled.
  await t.settle()
  expect(getters.isCashbackAvailable).toBe(true)
  await actions.refuseCashback()
  await t.settle()
  expect(getters.isCashbackAvailable).toBe(false)

  customer.cashback = false
  await actions.getCashback()
  // The read without a campaign resolves and leaves the earlier record in place, whereas
  // confirming without one rejects.
  expect(state.cashback).not.toBeNull()
  await expect(actions.confirmCashback()).rejects.toThrow(Error)

  useAuthStore().setLoggedIn(false)
  expect(getters).toMatchObject({ actualRoundStartDate: '', cashbackCounterTimestamp: 0 })
})

it('follows the clock through a round', async () => {
  await t.logIn('1000007')
  const { getters, actions } = useCashbackModule()
  // The clock also runs on by itself, so code that waits on a timer does not hang between the
  // explicit jumps.
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const [start, end] = [Date.now() + 3_600_000, Date.now() + 7_200_000]
  const cashback = {
    actualRoundStartDate: new Date(start).toISOString(),
    actualRoundEndDate: new Date(end).toISOString(),
  }
  t.answerOnce('getCashback', 'queries.cashback.getCashback', { cashback })
  await actions.getCashback()

  expect(getters).toMatchObject({ isCashbackBeforeStart: true, cashbackCounterTimestamp: start })
  // Exactly one hour leads to the start, which already counts as inside the round; the next hour
  // leads to the end, which no longer does.
  vi.advanceTimersByTime(3_600_000)
  expect(getters).toMatchObject({ isCurrentCashback: true, cashbackCounterTimestamp: end })
  vi.advanceTimersByTime(3_600_000)
  expect(getters).toMatchObject({ isCurrentCashback: false, cashbackCounterTimestamp: 0 })
  vi.useRealTimers()
})
