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
import { getApiClient } from '@/api/client'
import { useNewestAnswer } from '@/bonuses'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { useCustomerDataStore, useSessionEnd, useSessionMemory } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowReactive, shallowRef } from 'vue'
import {
  ChangeOutcome,
  periods,
  ResponsibleGamblingLimitsType,
  type LimitChange,
  type ParkedChange,
  type ResponsibleGamblingLimitName,
} from './vocabulary'

type LimitsAnswer = Pick<ChangedLimits, 'limits' | 'limitsUpdatableAt'>

/** Gives a function that sends a change and hands its answer to `take`, which throws when the answer says no. */
function useChanging() {
  const rememberSession = useSessionMemory()

  return async <Answer>(send: () => Promise<Answer>, take: (answer: Answer) => void): Promise<ChangeOutcome> => {
    const isSameSession = rememberSession()
    try {
      const answer = await send()
      if (!isSameSession()) return ChangeOutcome.NotDone
      take(answer)
      return ChangeOutcome.Done
    } catch (failure) {
      if (!isSameSession()) return ChangeOutcome.NotDone
      const error = convertToBaseError(failure)
      if (error.code.equals('PIN_CODE_VERIFICATION_NEEDED')) return ChangeOutcome.PinNeeded
      useEventsBus().emit(AppBusEvent.API_ERROR, { error })
      return ChangeOutcome.NotDone
    }
  }
}

/** The three limits of one kind. */
function useLimits(
  request: () => Promise<LimitsAnswer>,
  send: (options: SetCustomerLimitsRequest) => Promise<ChangedLimits>,
) {
  const sendChange = useChanging()
  const loads = useNewestAnswer()

  const state = shallowReactive<{
    limits: Partial<CustomerLimits> | null
    updatableAt: CustomerLimitsUpdatableAt | null
  }>({ limits: null, updatableAt: null })
  /** The periods whose change is on its way. */
  const changing = shallowReactive(new Set<ResponsibleGamblingLimitName>())

  useSessionEnd(() => {
    Object.assign(state, { limits: null, updatableAt: null })
    changing.clear()
  })

  function keep({ limits, limitsUpdatableAt }: LimitsAnswer) {
    if (limits && limitsUpdatableAt) Object.assign(state, { limits, updatableAt: limitsUpdatableAt })
  }

  async function load(): Promise<void> {
    const isNewest = loads.ask()
    const answer = await request()
    if (isNewest()) keep(answer)
  }

  async function change({ limitPeriod, limit }: LimitChange): Promise<ChangeOutcome> {
    if (changing.has(limitPeriod)) return ChangeOutcome.NotDone
    changing.add(limitPeriod)
    const outcome = await sendChange(
      () => send({ type: periods[limitPeriod].type, limit }),
      (answer) => {
        if (answer.result !== 'OK') throw new Error(`The limit was not changed: ${answer.result}`)
        // A load from before the change would bring the old limit back.
        loads.dropAsked()
        keep(answer)
      },
    )
    changing.delete(limitPeriod)
    return outcome
  }

  return { state, changing, load, change }
}

function useSelfExclusionStatus() {
  const customer = useCustomerDataStore()
  const sendChange = useChanging()
  const loads = useNewestAnswer()

  const selfExclusion = shallowRef<SelfExclusionStatus | null>(null)
  useSessionEnd(() => (selfExclusion.value = null))

  function keep(status: SelfExclusionStatus) {
    selfExclusion.value = status
    // The dialog of a refused deposit reads the customer's record.
    customer.updateLocalCustomerData({ isSelfExcluded: status.isSelfExcluded })
  }

  async function loadSelfExclusion(): Promise<void> {
    const isNewest = loads.ask()
    const answer = await getSelfExclusion(getApiClient(), (data) => data.queries.limits.getDepositLimits)
    if (isNewest() && answer.selfExclusion) keep(answer.selfExclusion)
  }

  const doSelfExclusion = () =>
    sendChange(
      () => requestSelfExclusion(getApiClient(), (data) => data.mutations.limits.doSelfExclusion),
      (answer) => {
        if (!answer.selfExclusion?.isSelfExcluded) throw new Error(`No self-exclusion has begun: ${answer.result}`)
        loads.dropAsked()
        keep(answer.selfExclusion)
      },
    )

  return { selfExclusion, loadSelfExclusion, doSelfExclusion }
}

/** What customers have set on their own play: limits of bets and deposits, and the self-exclusion. */
export const useResponsibleGamblingStore = defineStore('responsible-gambling', () => {
  const limitsByKind = {
    [ResponsibleGamblingLimitsType.BET]: useLimits(
      () => getBetLimits(getApiClient(), (data) => data.queries.limits.getBetLimits),
      (options) => setBetLimits(getApiClient(), (data) => data.mutations.limits.setBetLimits, { options }),
    ),
    [ResponsibleGamblingLimitsType.DEPOSIT]: useLimits(
      () => getDepositLimits(getApiClient(), (data) => data.queries.limits.getDepositLimits),
      (options) => setDepositLimits(getApiClient(), (data) => data.mutations.limits.setDepositLimits, { options }),
    ),
  }

  let parked: ParkedChange | undefined

  /** The slot is empty afterwards, so that no later page finds the change. */
  function takeParked(): ParkedChange | undefined {
    const taken = parked
    parked = undefined
    return taken
  }

  useEventsBus().on(AppBusEvent.PIN_CHECK_ABANDONED, takeParked)
  useSessionEnd(takeParked)

  return {
    ...useSelfExclusionStatus(),
    limitsOf: (kind: keyof typeof limitsByKind) => limitsByKind[kind],
    park: (change: ParkedChange) => void (parked = change),
    takeParked,
  }
})
