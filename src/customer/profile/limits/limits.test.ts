/*
 * Exercises the limits store, the limits page and the self-exclusion against a test server whose
 * answers can be held, replaced, refused or lost. Most tests log a customer in, start a load or a
 * change, and let something happen before the answer is dealt with: a newer change, a logout, a
 * page that is left. They then compare what the store holds with the number of requests that the
 * server counted. A change that waits for the PIN code is parked in the store and taken up by a
 * page that opens later, so the order of parking, opening and settling matters.
 */
import { getApiClient } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { AppError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useUserStore } from '@/customer/session'
import { endSessionAtAnswer } from '@/customer/session/state/testing/endSessionAtAnswer'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { noop } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { assert, describe, expect, it, vi } from 'vitest'
import { useProfileInTests } from '../testing/profileForTests'
import { useResponsibleGamblingStore } from './responsibleGambling.store'
import { useSelfExclusion } from './self-exclusion/useSelfExclusion'
import { getTimeLeft } from './timeLeft'
import { useLimitsPage } from './useLimitsPage'
import { ChangeOutcome, ResponsibleGamblingLimitsType, type LimitChange, type PendingLimitChange } from './vocabulary'

const { BET, DEPOSIT, SELF_EXCLUSION } = ResponsibleGamblingLimitsType
const { server, settle, openPage } = useProfileInTests()
/**
 * The amount travels as a string, and the store is expected to hold it as the number 1500
 * afterwards.
 */
const change: LimitChange = { limitPeriod: 'weeklyLimit', type: 'WEEKLY', limit: '1500' }
const parked: PendingLimitChange = { kind: BET, limitPeriod: 'weeklyLimit', $event: change }
/**
 * Counts requests as the server saw them, so a change that is sent twice shows even when the store
 * looks right.
 */
const count = (operation: string) => server.backend.journal.count(operation)

// Hours are not turned into days, so 25 hours stay 25. Seconds are cut: 48 hours less 60 seconds
// leave 47 hours and 59 minutes. A moment that has passed gives null.
it.each([
  { seconds: -1, left: null },
  { seconds: 30, left: { hours: 0, minutes: 0 } },
  { seconds: 90 * 60, left: { hours: 1, minutes: 30 } },
  { seconds: 25 * 3600, left: { hours: 25, minutes: 0 } },
  { seconds: 48 * 3600 - 60, left: { hours: 47, minutes: 59 } },
])('$seconds seconds are $left', ({ seconds, left }) => {
  // The end comes first and the present second, both in milliseconds: for 30 seconds they are
  // 35000 and 5000.
  expect(getTimeLeft(5000 + seconds * 1000, 5000)).toEqual(left)
})

describe('the store', () => {
  it.each([false, true])(
    'keeps a changed limit over a load from before it (page opened again: %s)',
    async (isOpenedAgain) => {
      await server.logIn('1000008')
      const store = useResponsibleGamblingStore()
      const held = server.holdAnswer('getBetLimits')
      const loading = store.loadBetLimits()
      // From here on the held answer is settled with the old limit in it, so it cannot know of the
      // change that follows.
      await held.answered
      await store.setBetLimits(change)
      // In the first case this is plain false, which Promise.all lets through. In the second
      // another load starts while the first is still held, and neither may bring the old amount
      // back.
      const loadingAgain = isOpenedAgain && store.loadBetLimits()
      held.release()
      await Promise.all([loading, loadingAgain])
      expect(store.betLimits?.weeklyLimit).toBe(1500)
    },
  )

  it('keeps a self-exclusion over a load from before it', async () => {
    await server.logIn('1000008')
    const store = useResponsibleGamblingStore()
    const held = server.holdAnswer('getSelfExclusion')
    const loading = store.loadSelfExclusion()
    await held.answered
    await store.doSelfExclusion()
    held.release()
    await loading
    expect(store.selfExclusion?.isSelfExcluded).toBe(true)
  })

  it('sends a change once however often it is asked for', async () => {
    await server.logIn('1000008')
    const store = useResponsibleGamblingStore()
    // Both calls are made before either is awaited, so the second finds the first under way and
    // ends as NotDone without a request.
    const outcomes = await Promise.all([store.setBetLimits(change), store.setBetLimits(change)])
    expect(outcomes).toEqual([ChangeOutcome.Done, ChangeOutcome.NotDone])
    expect(count('setBetLimits')).toBe(1)
  })

  it('takes no answer for a self-exclusion that does not say that it has begun', async () => {
    await server.logIn('1000008')
    const told = vi.fn()
    useEventsBus().on(AppBusEvent.API_ERROR, told)
    // The result says OK while the record says that nothing has begun. The record must win, and
    // the customer is told once.
    const selfExclusion = { from: null, until: null, isSelfExcluded: false }
    server.answerOnce('doSelfExclusion', 'mutations.limits.doSelfExclusion', { result: 'OK', selfExclusion })
    expect(await useResponsibleGamblingStore().doSelfExclusion()).toBe(ChangeOutcome.NotDone)
    expect(told).toHaveBeenCalledOnce()
  })

  it('makes the changes that found no connection when the customer tries again', async () => {
    await server.logIn('1000008')
    const store = useResponsibleGamblingStore()
    // The resolver plays the customer who tries again: it ends the offline state, and the waiting
    // requests can then go out.
    getApiClient().setConnectionErrorResolver(async () => server.backend.mishaps.clear())
    server.backend.mishaps.add({ kind: 'offline' })
    await Promise.all([store.setBetLimits(change), store.setDepositLimits(change), store.doSelfExclusion()])
    for (const operation of ['setBetLimits', 'setDepositLimits', 'doSelfExclusion']) expect(count(operation)).toBe(1)
  })

  it('shows a limit and a self-exclusion that were made, although their answers were lost', async () => {
    await server.logIn('1000008')
    const store = useResponsibleGamblingStore()
    // A lost answer differs from a lost request: the server has made the change, so sending it
    // again would make it twice.
    server.backend.mishaps.add({ kind: 'lost', operation: 'setBetLimits' })
    server.backend.mishaps.add({ kind: 'lost', operation: 'doSelfExclusion' })
    await Promise.all([store.setBetLimits(change), store.doSelfExclusion()])
    // Lets the work that follows a lost answer finish before the store is read.
    await settle()
    expect(store.betLimits?.weeklyLimit).toBe(1500)
    expect(store.selfExclusion?.isSelfExcluded).toBe(true)
    expect(count('setBetLimits')).toBe(1)
  })

  // Each row leaves out a part that the page needs. The load has to reject then, rather than
  // resolve with nothing to show.
  it.each([
    { load: 'loadBetLimits', operation: 'getBetLimits', answer: { limits: {}, limitsUpdatableAt: null } },
    { load: 'loadDepositLimits', operation: 'getDepositLimits', answer: { limits: null, limitsUpdatableAt: {} } },
    { load: 'loadSelfExclusion', operation: 'getSelfExclusion', answer: { selfExclusion: null } },
  ] as const)('fails with $answer, so that the page does not wait for ever', async ({ load, operation, answer }) => {
    await server.logIn('1000008')
    const path = operation === 'getBetLimits' ? 'queries.limits.getBetLimits' : 'queries.limits.getDepositLimits'
    server.answerOnce(operation, path, answer)
    await expect(useResponsibleGamblingStore()[load]()).rejects.toBeInstanceOf(AppError)
  })

  it("leaves nothing of one customer's limits, late answers or parked change for the next", async () => {
    await server.logIn('1000008')
    const store = useResponsibleGamblingStore()
    await store.loadDepositLimits()
    store.park(parked)
    const held = server.holdAnswer('getBetLimits')
    // This load may fail once its session is over. That is not what is tested here, so the
    // rejection is swallowed.
    const loading = store.loadBetLimits().catch(noop)
    await held.answered
    // The logout falls between the making of the answer and its arrival, so the answer belongs to
    // a session that has ended.
    await useUserStore().logout()
    held.release()
    await loading
    expect(store.betLimits).toBeNull()
    expect(store.depositLimits).toBeNull()
    expect(store.takeParked()).toBeUndefined()
  })

  it.each(['setBetLimits', 'doSelfExclusion', 'setDepositLimits'] as const)(
    'tells the next customer nothing of the late answer to %s, nor of its refusal',
    async (operation) => {
      await server.logIn('1000008')
      const told = vi.fn()
      useEventsBus().on(AppBusEvent.API_ERROR, told)
      const store = useResponsibleGamblingStore()
      const answer = { errors: [{ extensions: { errorCode: 'TECH', message: 'No' } }] }
      // Only setDepositLimits is refused, so the same body covers two late successes and one late
      // refusal.
      server.backend.mishaps.add({ kind: 'answer', operation: 'setDepositLimits', answer })
      endSessionAtAnswer(operation)
      // The outcome is NotDone even where the server accepted the change, because the customer who
      // asked for it is gone.
      expect(await store[operation](change)).toBe(ChangeOutcome.NotDone)
      expect(store).toMatchObject({ betLimits: null, depositLimits: null, selfExclusion: null })
      expect(told).not.toHaveBeenCalled()
    },
  )

  // The first row needs no preparation: the server itself refuses to raise the daily limit from
  // 500 to 900. Going down to 100 is no such raise, so there the refusal comes from a prepared
  // answer.
  it.each([
    { refusal: 'a limit that is raised too early', limit: '900', arrange: noop },
    {
      refusal: 'a result other than "OK"',
      limit: '100',
      arrange: () =>
        server.answerOnce('setBetLimits', 'mutations.limits.setBetLimits', {
          result: 'ERROR',
          limits: null,
          limitsUpdatableAt: null,
        }),
    },
  ])('tells of $refusal once, and keeps the old amount', async ({ limit, arrange }) => {
    await server.logIn('1000008')
    const told = vi.fn()
    useEventsBus().on(AppBusEvent.API_ERROR, told)
    const store = useResponsibleGamblingStore()
    // Without this load there would be no old amount to keep.
    await store.loadBetLimits()
    arrange()
    expect(await store.setBetLimits({ limitPeriod: 'dailyLimit', type: 'DAILY', limit })).toBe(ChangeOutcome.NotDone)
    expect(told).toHaveBeenCalledOnce()
    expect(store.betLimits?.dailyLimit).toBe(500)
    // A flag left on would show the limit as still being changed after the refusal.
    expect(store.betLimitsLoading.dailyLimit).toBe(false)
  })
})

describe('a change that waits for the PIN code', () => {
  // The first page to open uses up the parked change, even when it is of the other kind: the
  // deposit page drops a bet limit instead of leaving it for the bet page.
  it.each([
    { what: 'its own page opens', kind: BET, meanwhile: noop, sent: 1 },
    { what: 'the other page opens', kind: DEPOSIT, meanwhile: noop, sent: 0 },
    { what: 'the check is abandoned', kind: BET, meanwhile: () => usePinCodeModule().actions.abandon(), sent: 0 },
  ] as const)('goes out $sent times when $what, and never later', async ({ kind, meanwhile, sent }) => {
    await server.logIn('1000008')
    useResponsibleGamblingStore().park(parked)
    meanwhile()
    // The bet page opens in the second round whatever came first, and that visit must add nothing
    // to the count.
    for (const opened of [kind, BET] as const) {
      const { leave } = openPage(() => useLimitsPage(opened))
      await settle()
      leave()
    }
    // Both operations are added up, so a bet limit sent as a deposit limit would show as well.
    expect(count('setBetLimits') + count('setDepositLimits')).toBe(sent)
  })

  it('is gone when its page is left before the limits have come', async () => {
    await server.logIn('1000008')
    useResponsibleGamblingStore().park(parked)
    // Left without settling, so the limits are still on their way when the page goes.
    openPage(() => useLimitsPage(BET)).leave()
    await settle()
    // The second visit shows that the change was dropped and not merely put off.
    openPage(() => useLimitsPage(BET))
    await settle()
    expect(count('setBetLimits')).toBe(0)
  })

  it.each([
    { isLeft: false, route: RouteName.PIN_CODE_PROFILE, step: 'VERIFY' },
    { isLeft: true, route: undefined, step: null },
  ])('opens the PIN screen only from a page that stands (left: $isLeft)', async ({ isLeft, route, step }) => {
    const customer = await server.logIn('1000008')
    // A PIN code on the account is what makes the change stop for a check.
    customer.pinCode = { code: '135790', askedAtLogin: false }
    const { page, leave, routeName } = openPage(() => useLimitsPage(BET))
    await settle()
    // Not awaited yet, so that the page can be left while the change is still being handled.
    const sending = page.handleLimit('weeklyLimit', change)
    if (isLeft) leave()
    await sending
    expect(routeName()).toBe(route)
    expect(usePinCodeModule().state.step).toBe(step)
  })
})

it.each([
  { what: 'limits', useFailure: () => useLimitsPage(BET).failure, waiting: parked, operation: 'getBetLimits' },
  {
    what: 'self-exclusion',
    useFailure: () => useSelfExclusion().failure,
    waiting: { kind: SELF_EXCLUSION } as const,
    operation: 'getSelfExclusion',
  },
])('keeps the $what when a refresh fails, and tells of it when a change is lost with it', async (row) => {
  await server.logIn('1000008')
  // Visits the page once, with the given operation refused if there is one, and returns the
  // failure that the page ended with. The ref outlives the page, so it can be read after leaving.
  async function openWithout(operation?: string) {
    if (operation) server.refuse(operation)
    const { page: failure, leave } = openPage(row.useFailure)
    await settle()
    leave()
    return failure.value
  }
  // This visit succeeds and fills the store, which makes the later loads refreshes of something
  // that can still be shown.
  await openWithout()
  // Gathers rejections that nobody handles, which Vitest would otherwise report as errors of the
  // run.
  await collectUnhandled(async () => {
    expect(await openWithout(row.operation)).toBeUndefined()
    // The parked change is the only difference from the visit before. It cannot go out when the
    // load fails, so this time the failure must be shown.
    useResponsibleGamblingStore().park(row.waiting)
    expect(await openWithout(row.operation)).toBeDefined()
  })
})

// A self-exclusion has no amount or period, so its kind is all that is parked. A waiting limit
// must not be mistaken for it.
it.each([
  { what: 'its page stays', kind: SELF_EXCLUSION, isLeft: false, sent: 1 },
  { what: 'its page is left', kind: SELF_EXCLUSION, isLeft: true, sent: 0 },
  { what: 'it was a limit that waited', kind: BET, isLeft: false, sent: 0 },
] as const)('excludes $sent times after the PIN code when $what', async ({ kind, isLeft, sent }) => {
  await server.logIn('1000001')
  useResponsibleGamblingStore().park(kind === BET ? parked : { kind })
  const { leave } = openPage(useSelfExclusion)
  // The page goes before its load has settled, and the parked self-exclusion must go with it.
  if (isLeft) leave()
  await settle()
  expect(count('doSelfExclusion')).toBe(sent)
})

it('sends one self-exclusion however often the countdown reports zero, and cannot be closed meanwhile', async () => {
  await useSiteConfigStore().updateSiteConfigSettings()
  await server.logIn('1000001')
  const dialogs = useDialogsStore()
  // The spy only counts: the real method still runs, so the finished dialog at the end comes from
  // a real answer.
  const send = vi.spyOn(useResponsibleGamblingStore(), 'doSelfExclusion')
  const { page } = openPage(useSelfExclusion)
  await settle()
  page.startCountdown()
  const id = dialogs.currentDialog?.dialog.id
  // Fails here when no countdown was opened, and narrows the id for the calls below.
  assert(id)
  // The loop never yields, so all five reports arrive before the first request can be answered.
  for (let second = 0; second < 5; second++) dialogs.callAction(id, DialogAction.MODAL_COUNTDOWN)
  // The same id means that the countdown's own dialog stays in place and is locked, rather than
  // being replaced, while the request runs.
  expect(dialogs.currentDialog?.dialog).toMatchObject({ id, buttons: [], isCloseAllowed: false })

  await settle()
  expect(send).toHaveBeenCalledOnce()
  expect(dialogs.currentDialog?.dialog.title).toBe('DUV2_OPERATION_FINISHED')
})
