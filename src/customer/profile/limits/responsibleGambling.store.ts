/*
 * Keeps a customer's bet limits, deposit limits and self-exclusion status, and sends changes to
 * them. Loads and changes both end in a `keep` function, which replaces the held values; a load
 * that has been overtaken is discarded. A change goes through `useChanging`, which turns success,
 * refusal and the demand for a PIN code into a `ChangeOutcome`, so that pages need not catch
 * errors of a change. The store also has one slot for a change that waits for the PIN code: it is
 * filled with `park` and emptied with `takeParked`.
 */
import {
  doSelfExclusion as requestSelfExclusion,
  getBetLimits,
  getDepositLimits,
  getSelfExclusion,
  setBetLimits,
  setDepositLimits,
  type ChangedLimits,
  type CustomerLimits,
  type CustomerLimitsUpdatableAt,
  type SelfExclusionStatus,
  type SetCustomerLimitsRequest,
} from '@/api'
import { freshRead, getApiClient, getWriteOutcome, WriteOutcome, type GqlRequestOptions } from '@/api/client'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { AppError, convertToBaseError } from '@/core/errors'
import { useCustomerDataStore, useCustomerMemory, useSessionEnd, useSessionRequestOrder } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { ChangeOutcome, type LimitChange, type ParkedChange } from './vocabulary'

type LimitsAnswer = Pick<ChangedLimits, 'limits' | 'limitsUpdatableAt'>

/**
 * Gives a function that sends a change and hands its answer to `take`, which throws when the answer says no. Only a
 * refusal proves that nothing has changed, so after any other failure `reload` looks at what the server holds.
 */
function useChanging(reload: (silent: boolean) => Promise<void>) {
  const rememberCustomer = useCustomerMemory()

  return async <Answer>(send: () => Promise<Answer>, take: (answer: Answer) => void): Promise<ChangeOutcome> => {
    // Taken before the request starts, so that the checks after it compare with the customer who
    // asked for the change.
    const isSameCustomer = rememberCustomer()
    try {
      const answer = await send()
      // The answer belongs to a customer who is gone, so it must not reach the values of the
      // present one.
      if (!isSameCustomer()) return ChangeOutcome.NotDone
      take(answer)
      return ChangeOutcome.Done
    } catch (failure) {
      if (!isSameCustomer()) return ChangeOutcome.NotDone
      const error = convertToBaseError(failure)
      // This is a step of the normal course, so it is neither reported on the bus nor followed by
      // a reload; the caller parks the change and opens the PIN code screen.
      if (error.code.equals('PIN_CODE_VERIFICATION_NEEDED')) return ChangeOutcome.PinNeeded
      // Not awaited, and its own failure is swallowed: the customer hears of the failed change,
      // not of the look at the server after it.
      if (getWriteOutcome(error) !== WriteOutcome.NOT_CARRIED_OUT) reload(true).catch(noop)
      useEventsBus().emit(AppBusEvent.API_ERROR, { error })
      return ChangeOutcome.NotDone
    }
  }
}

/**
 * Shared as the starting value by both kinds of limits, so it must never be mutated; each update
 * builds a new object instead.
 */
const nothingLoading = { dailyLimit: false, weeklyLimit: false, monthlyLimit: false }

/** The three limits of one kind. */
function useLimits(
  request: (requestOptions: GqlRequestOptions) => Promise<LimitsAnswer>,
  send: (options: SetCustomerLimitsRequest) => Promise<ChangedLimits>,
) {
  // `load` is hoisted and touches the constants below only when it is called, so it can be passed
  // on before they exist.
  const sendChange = useChanging(load)
  const loads = useSessionRequestOrder()

  const limits = shallowRef<Partial<CustomerLimits> | null>(null)
  const updatableAt = shallowRef<CustomerLimitsUpdatableAt | null>(null)
  /** True for the periods whose change is on its way. */
  const loading = shallowRef(nothingLoading)

  useSessionEnd(() => {
    limits.value = null
    updatableAt.value = null
    loading.value = nothingLoading
  })

  function keep(answer: LimitsAnswer) {
    // Amounts and moments are replaced together or not at all. A successful change whose answer
    // lacks one of them leaves the held pair as it was.
    if (!answer.limits || !answer.limitsUpdatableAt) return
    limits.value = answer.limits
    updatableAt.value = answer.limitsUpdatableAt
  }

  async function load(silent = false): Promise<void> {
    const isNewest = loads.begin()
    const answer = await request(freshRead(silent))
    // An overtaken load ends without an error, even when its answer is incomplete.
    if (!isNewest()) return
    if (!answer.limits || !answer.limitsUpdatableAt) throw new AppError()
    keep(answer)
  }

  async function change({ limitPeriod, type, limit }: LimitChange): Promise<ChangeOutcome> {
    // A second change of the same period is turned away while the first is on its way; other
    // periods can change meanwhile.
    if (loading.value[limitPeriod]) return ChangeOutcome.NotDone
    loading.value = { ...loading.value, [limitPeriod]: true }
    const outcome = await sendChange(
      () => send({ type, limit }),
      (answer) => {
        // The error lands in the catch of `useChanging`, so a refusal inside an answer is treated
        // like a failed request.
        if (answer.result !== 'OK') throw new Error(`The limit was not changed: ${answer.result}`)
        // A load from before the change would bring the old limit back.
        loads.dropAll()
        keep(answer)
      },
    )
    // Reads the flags anew after the wait. If the weekly change began while the daily one was
    // running, the daily flag falls and the weekly one stays true.
    loading.value = { ...loading.value, [limitPeriod]: false }
    return outcome
  }

  return { limits, updatableAt, loading, load, change }
}

function useSelfExclusionStatus() {
  const customer = useCustomerDataStore()
  const sendChange = useChanging(loadSelfExclusion)
  const loads = useSessionRequestOrder()

  const selfExclusion = shallowRef<SelfExclusionStatus | null>(null)
  useSessionEnd(() => (selfExclusion.value = null))

  function keep(status: SelfExclusionStatus) {
    selfExclusion.value = status
    // The dialog of a refused deposit reads the customer's record.
    customer.updateLocalCustomerData({ isSelfExcluded: status.isSelfExcluded })
  }

  async function loadSelfExclusion(silent = false): Promise<void> {
    const isNewest = loads.begin()
    // The status is read through the deposit limits query; the deposit limits held by this store
    // are not touched by it.
    const answer = await getSelfExclusion(
      getApiClient(),
      (data) => data.queries.limits.getDepositLimits,
      {},
      freshRead(silent),
    )
    if (!isNewest()) return
    if (!answer.selfExclusion) throw new AppError()
    keep(answer.selfExclusion)
  }

  const doSelfExclusion = () =>
    sendChange(
      () => requestSelfExclusion(getApiClient(), (data) => data.mutations.limits.doSelfExclusion, {}),
      (answer) => {
        // The status decides here, not `result`, which only goes into the message. An answer
        // without a status counts as a failure too.
        if (!answer.selfExclusion?.isSelfExcluded) throw new Error(`No self-exclusion has begun: ${answer.result}`)
        loads.dropAll()
        keep(answer.selfExclusion)
      },
    )

  return { selfExclusion, loadSelfExclusion, doSelfExclusion }
}

/** What customers have set on their own play: limits of bets and deposits, and the self-exclusion. */
export const useResponsibleGamblingStore = defineStore('responsible-gambling', () => {
  // Bets and deposits have separate values and flags, so a running change of the daily bet limit
  // does not block the daily deposit limit.
  const bets = useLimits(
    (requestOptions) => getBetLimits(getApiClient(), (data) => data.queries.limits.getBetLimits, {}, requestOptions),
    (options) => setBetLimits(getApiClient(), (data) => data.mutations.limits.setBetLimits, { options }),
  )
  const deposits = useLimits(
    (requestOptions) =>
      getDepositLimits(getApiClient(), (data) => data.queries.limits.getDepositLimits, {}, requestOptions),
    (options) => setDepositLimits(getApiClient(), (data) => data.mutations.limits.setDepositLimits, { options }),
  )

  // A plain variable, not a ref: nothing re-renders when it changes. There is one slot for all
  // kinds, so a later change replaces the one that waited.
  let parked: ParkedChange | undefined

  /** The slot is empty afterwards, so that no later page finds the change. */
  function takeParked(): ParkedChange | undefined {
    const taken = parked
    parked = undefined
    return taken
  }

  useEventsBus().on(AppBusEvent.PIN_CHECK_ABANDONED, takeParked)
  // Without this, the next customer to open the page could carry out the change of the one before.
  useSessionEnd(takeParked)

  return {
    ...useSelfExclusionStatus(),
    betLimits: bets.limits,
    betLimitsLoading: bets.loading,
    betLimitsUpdatableAt: bets.updatableAt,
    loadBetLimits: bets.load,
    setBetLimits: bets.change,
    depositLimits: deposits.limits,
    depositLimitsLoading: deposits.loading,
    depositLimitsUpdatableAt: deposits.updatableAt,
    loadDepositLimits: deposits.load,
    setDepositLimits: deposits.change,
    park: (change: ParkedChange) => void (parked = change),
    takeParked,
  }
})
