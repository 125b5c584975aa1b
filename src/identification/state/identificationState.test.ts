/*
 * Checks the identification state store against a stubbed server and a fake clock: phases and
 * dialogs, the sharing and repetition of loads, the pace of refreshes, and what a change of
 * customer clears. `start` gives each load a `Deferred` of its own in `loads`, so a test decides
 * by index when a load ends and with what. `calls` records the operations that were sent. Timers
 * fire only as a test advances the clock, so the order of answers and advances is part of what is
 * tested.
 */
import type { IdentState } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useAuthStore } from '@/core/app/stores/session'
import { Deferred, noop } from '@/core/async'
import { useCustomerDataStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useIdentificationStateStore, useIdentifiedUser } from '..'
import { IdentificationStepName } from '../steps/enums'
import { useIdentificationStepStore } from '../steps/identificationStep.store'

/**
 * Lets a test name only the fields that matter to it; the cast hides the missing ones from the
 * type check.
 */
const stateOf = (fields: Partial<IdentState>) => fields as IdentState
const newcomer = stateOf({ identificationStage: 'FORM_NOT_INITIALIZED' })
const identified = stateOf({ canGamble: true, identificationStatus: 'COMPLETE' })

/** A logged-in customer whose server answers each load only when the test says so. */
function start() {
  const loads: Deferred<{ identState: IdentState | null }>[] = []
  const { calls } = stubOperations({
    // `push` returns the new length, so the first load gives 1 - 1 = 0, the index of the
    // `Deferred` just added.
    getIdentificationState: () => loads[loads.push(new Deferred()) - 1]?.promise,
    finishApplication: () => ({ result: 'OK' }),
  })
  vi.spyOn(useCustomerDataStore(), 'isLoaded', 'get').mockReturnValue(true)
  useAuthStore().setLoggedIn(true)
  async function answer(load: number, identState: IdentState | null) {
    // An index without a load is ignored. The advance by 0 ms lets the promise callbacks run, so
    // the store has taken the answer once this function resolves.
    loads[load]?.resolve({ identState })
    await vi.advanceTimersByTimeAsync(0)
  }
  return { store: useIdentificationStateStore(), loads, calls, answer }
}

// The clock must be fake before a store starts its timer, or the timer would run in real time.
beforeEach(() => void vi.useFakeTimers())

// The rows fix the precedence: the right to gamble beats error code 90, an error code beats the
// stage and an expired passport, and a submitted form beats an expired passport, which in turn
// beats an existing identification. With no fields at all the phase is Allowed.
it.each<[Partial<IdentState>, string, string]>([
  [{ canGamble: true, tsupis2ErrorCode: '90' }, 'Complete', 'NONE'],
  [{ tsupis2ErrorCode: '90', identificationStage: 'FORM_IS_SUBMITTED' }, 'Blocked', 'CUSTOMER_BLOCKED'],
  [{ tsupis2ErrorCode: '93' }, 'RemovedAccount', 'REMOVED_ACCOUNT'],
  [{ tsupis2ErrorCode: '92', isPassportExpired: true }, 'UnregisteredWalletId', 'UNREGISTERED_WALLET_ID'],
  [{ identificationStage: 'ALREADY_IDENTIFIED', isPassportExpired: true }, 'PassportExpired', 'PASSPORT_EXPIRED'],
  [{ identificationStage: 'FORM_IS_SUBMITTED', isPassportExpired: true }, 'InProgress', 'IDENTIFICATION_IN_PROGRESS'],
  [{ identificationStage: 'ALREADY_IDENTIFIED' }, 'InProgress', 'IDENTIFICATION_IN_PROGRESS'],
  [{}, 'Allowed', 'IDENTIFICATION_NEEDED'],
])('%j is the phase %s and asks for the dialog %s', async (fields, phase, preset) => {
  const { store } = start()
  store.setIdentificationState(stateOf(fields))
  await store.showIdentificationStatusModal()
  expect(store.identificationPhase).toBe(phase)
  expect(store.identificationStatusModalPreset).toBe(preset)
})

describe('loading', () => {
  it('asks once, and calls nobody prevented before the answer', async () => {
    const { store, loads, answer } = start()
    const { isGamblePrevented } = useIdentifiedUser()
    // Neither call has an answer yet, so both must share load 0. The later call finds a state and
    // adds no load.
    const both = Promise.all([store.initState(), store.initState()])
    expect(isGamblePrevented.value).toBe(false)
    await answer(0, newcomer)
    await both
    await store.initState()
    expect(loads).toHaveLength(1)
    expect(isGamblePrevented.value).toBe(true)
  })

  it('lets forced calls wait for the running load, and then share one of their own', async () => {
    const { store, loads, answer } = start()
    void store.initState()
    const onSettled = vi.fn()
    void Promise.all([store.initState({ force: true }), store.initState({ force: true })]).then(onSettled)
    await answer(0, newcomer)
    // Load 0 began before the forced calls, so its answer does not satisfy them. They end with
    // load 1, which makes two loads for three calls.
    expect(onSettled).not.toHaveBeenCalled()
    await answer(1, identified)
    expect(onSettled).toHaveBeenCalled()
    expect(loads).toHaveLength(2)
    expect(store.canGamble).toBe(true)
  })

  it.each([false, true])('gives up on a load that hangs and ignores its answer (force: %s)', async (force) => {
    const { store, loads, answer } = start()
    void store.initState()
    void store.initState({ force })
    // The limit is ten seconds: at 9999 ms the second call still waits for load 0, and one
    // millisecond later it starts load 1.
    await vi.advanceTimersByTimeAsync(9999)
    expect(loads).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(1)
    await answer(1, identified)
    // The abandoned load answers last, and must not overwrite what load 1 brought.
    await answer(0, newcomer)
    expect(store.identificationState).toBe(identified)
  })

  it('stops waiting after five seconds, also when the load has failed', async () => {
    const { store, loads } = start()
    const onSettled = vi.fn()
    void store.waitForGettingIdentificationState().then(onSettled)
    // The failure comes at once, yet the wait lasts its full 5000 ms.
    loads[0]?.reject(new Error('Down'))
    await vi.advanceTimersByTimeAsync(4999)
    expect(onSettled).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(onSettled).toHaveBeenCalled()
  })

  it('repeats a failed first load in the background, but not for the next customer', async () => {
    const { store, calls, loads, answer } = start()
    const first = store.initState()
    loads[0]?.reject(new Error('Down'))
    await expect(first).rejects.toThrow('Down')
    // One default interval, after which the timer makes up for the failed load.
    await vi.advanceTimersByTimeAsync(15_000)
    expect(calls[1]).toMatchObject({ silent: true })
    await answer(1, identified)
    expect(store.canGamble).toBe(true)

    useAuthStore().setLoggedIn(false)
    useAuthStore().setLoggedIn(true)
    // The new customer has had no load, failed or otherwise, so a whole minute passes without a
    // refresh and the count stays at 2.
    await vi.advanceTimersByTimeAsync(60_000)
    expect(loads).toHaveLength(2)
  })

  it('asks silently for all who merely accompany a page, also after the load that they have waited for', async () => {
    const { store, calls, loads } = start()
    // The rejections are expected here; without a handler they would surface as unhandled errors.
    for (const load of [store.initState({ silent: true }), store.initState({ silent: true })]) load.catch(noop)
    loads[0]?.reject(new Error('Down'))
    // Shorter than the 15-second interval, so the second request comes from the caller that waited
    // and not from the timer.
    await vi.advanceTimersByTimeAsync(10_000)
    expect(calls).toMatchObject([{ silent: true }, { silent: true }])
  })

  it('leaves nothing to the next customer, not even a late answer', async () => {
    const { store, answer } = start()
    store.setIdentificationState(identified)
    store.setIsStatusNotificationVisible(false)
    // Starts for the first customer and is answered only after the next login, so the answer has
    // to be dropped.
    void store.initState({ force: true })
    useAuthStore().setLoggedIn(false)
    useAuthStore().setLoggedIn(true)
    await answer(0, identified)
    expect(store.identificationState).toBeNull()
    expect(store.isNotificationAvailable).toBe(true)
  })
})

it('refreshes silently at the pace of the step, and never makes the first load', async () => {
  const { store, calls, loads, answer } = start()
  // A full interval passes without a request, because there is neither a state to refresh nor a
  // failed load to repeat.
  await vi.advanceTimersByTimeAsync(15_000)
  expect(loads).toHaveLength(0)

  store.setIdentificationState(newcomer)
  store.setBackgroundUpdateEnabled(false)
  // Four default intervals with refreshing switched off. The single entry in `calls` further down
  // proves that none of them sent anything.
  await vi.advanceTimersByTimeAsync(60_000)
  // Switches refreshing on again as well, with the first refresh 3000 ms from here.
  store.setCustomUpdateInterval(3000)
  await vi.advanceTimersByTimeAsync(3000)
  expect(calls).toMatchObject([{ name: 'getIdentificationState', silent: true }])

  await answer(0, identified)
  // The customer is now complete, so the pace is 60 seconds although the custom 3000 is still set.
  await vi.advanceTimersByTimeAsync(59_999)
  expect(loads).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  await answer(1, null)
  expect(loads).toHaveLength(2)
  // The refresh answered null, and the earlier record stays in place.
  expect(store.identificationState).toBe(identified)
})

// Ten refreshes in 30 seconds mean one every 3 seconds, and two mean the default of 15. Once the
// page is left, the quick pace of its step no longer applies.
it.each([
  { stepName: IdentificationStepName.CHECK_NUMBER_IN_PROGRESS, isLeft: false, refreshes: 10 },
  { stepName: IdentificationStepName.SELECT_METHOD, isLeft: false, refreshes: 2 },
  { stepName: IdentificationStepName.CHECK_NUMBER_IN_PROGRESS, isLeft: true, refreshes: 2 },
])('refreshes $refreshes times in 30 s on $stepName (page left: $isLeft)', async ({ stepName, isLeft, refreshes }) => {
  const { store, loads, answer } = start()
  store.setIdentificationState(newcomer)
  const steps = useIdentificationStepStore()
  steps.goToStep({ stepName })
  if (isLeft) steps.endVisit()
  for (let second = 0; second < 30; second++) {
    await vi.advanceTimersByTimeAsync(1000)
    // Answers the newest load each second, so that no open load holds up the next refresh. Before
    // the first one the index is -1, and nothing happens.
    await answer(loads.length - 1, newcomer)
  }
  expect(loads).toHaveLength(refreshes)
})

it('finishes an approved identification, and no other', async () => {
  const { store, calls, answer } = start()
  const push = vi.spyOn(useAnalytics(), 'push')
  store.setIdentificationState(stateOf({ identificationStatus: 'CAN_GAMBLE' }))
  // Not awaited, because it ends only after load 0, which is answered two lines below.
  void store.finishCustomerIdentification()
  await vi.advanceTimersByTimeAsync(0)
  await answer(0, identified)
  // The status is COMPLETE by now, so this call must add neither a request nor a goal.
  await store.finishCustomerIdentification()
  expect(calls.map(({ name }) => name)).toEqual(['finishApplication', 'getIdentificationState'])
  expect(push.mock.calls).toEqual([['zIdentSuccess', { identificationPassing: { success: 1 } }]])
})

it('reports a failed identification once for each login', () => {
  const { store } = start()
  const push = vi.spyOn(useAnalytics(), 'push')
  // Each round shows the notification twice but may push once, so the total equals the round: 1,
  // then 2.
  for (const logins of [1, 2]) {
    useAuthStore().setLoggedIn(true)
    store.setIdentificationState(stateOf({ identificationStatus: 'WAITING_CALL' }))
    store.showIdentificationNotification({ forceShowOneTime: false })
    store.showIdentificationNotification({ forceShowOneTime: true })
    expect(push).toHaveBeenCalledTimes(logins)
    // Ending the session clears the flag that held back a second report.
    useAuthStore().setLoggedIn(false)
  }
  expect(push).toHaveBeenLastCalledWith('zIdentFail', { identificationPassing: { fail: 'WAITING_CALL' } })
})
