import { SlipStatus, type BatchBetResult, type MakeBetResult } from '@/api'
import { getApiClient, getWriteOutcome, GqlApiAccessDeniedError, WriteOutcome } from '@/api/client'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useCustomerFinanceStore, useUserStore } from '@/customer/session'
import { onScopeDispose } from 'vue'
import { sendBets } from '../api'
import { SlipMainButtonMode, SlipModalWarningType, SlipResultState } from '../enums'
import {
  isFreeBetRefusal,
  isLimitRefusal,
  isMerePriceChange,
  readRefusal,
  splitBetResults,
  type BetResultsSplit,
} from '../rules/betResults'
import { warn } from './announce'
import { createAttempt, type Attempt } from './attempt'
import type { SlipContext } from './context'
import type { FreeBets } from './freeBets'
import type { PendingBets } from './pendingBets'
import { logRefusal, reportPlacedBets, sendBetErrorGoal, type PlacementFacts } from './reports'
import type { Result } from './result'
import type { SlipInfoKeeper } from './slipInfo'
import type { StampKeeper } from './stamp'
import { clearLocalStorageState, saveToLocalStorage } from './storage'

interface Needs {
  stamp: StampKeeper
  info: SlipInfoKeeper
  freeBets: FreeBets
  pendingBets: PendingBets
  result: Result
}

/**
 * Places the bet: one request, sent unchanged until the server has decided.
 *
 *   INITIAL ──▶ PENDING ──▶ WAIT_FOR_RETRY ─┐     SUCCESS  at least one bet accepted
 *                  │             │   ▲──────┘     ERROR    refused, or no answer
 *                  └─────────────┴──────────▶     INITIAL  freebet refused, empty answer, session over
 *
 * Pressing the button again after a lost answer cannot make a second bet (`useStamp`). It may bring the answer to the
 * earlier press instead, and nothing in an answer tells which press it is for.
 */
export function usePlacement(slip: SlipContext, { stamp, info, freeBets, pendingBets, result }: Needs) {
  const { state, getters, selected } = slip
  const customer = useCustomerDataStore()
  let running: Attempt | undefined
  let repeatTimer = 0

  /** What a press means. Not the odds: they move all the time, and the bet would silently not be placed. */
  const describeBet = () =>
    [getters.slipType, getters.stakeValue, getters.multiSinglesTotalPrice, ...selected.selectedEntriesIds].join()

  async function placeBet(): Promise<void> {
    // After a login by PIN the record is late. Its name keeps this customer's open bets apart from another's.
    const isSameSession = getApiClient().rememberSession()
    const pressed = describeBet()
    if (!customer.isLoaded) await useUserStore().loadCustomerData()
    if (!isSameSession() || describeBet() !== pressed) return
    if (getters.mainButtonMode !== SlipMainButtonMode.READY_TO_PLACE_BET || getters.placeBetButtonDisabled) return
    if (!state.batchedSlipInfo) return
    running = createAttempt(slip, stamp.take())
    state.resultState = SlipResultState.PENDING
    saveToLocalStorage(slip)
    await send(running)
  }

  /** Nothing more is sent, and an answer that still comes is not shown. */
  function dropAttempt() {
    if (!running) return
    running = undefined
    Timer.clearTimeout(repeatTimer)
    state.resultState = SlipResultState.INITIAL
  }
  onScopeDispose(dropAttempt)

  async function send(attempt: Attempt): Promise<void> {
    let answer: BatchBetResult | null
    try {
      answer = await sendBets(attempt.request)
    } catch (error) {
      if (running === attempt) handleFailure(attempt, error)
      return
    }
    if (running !== attempt) return
    if (answer?.duration && answer.duration > 0) return repeatLater(attempt, answer.duration)

    running = undefined
    if (answer) return handleResults(attempt, answer.results ?? [])
    state.resultState = SlipResultState.INITIAL
    lookForTheBet()
  }

  function repeatLater(attempt: Attempt, duration: number) {
    state.resultState = SlipResultState.WAIT_FOR_RETRY
    logger.info('Place bet accept-in-progress', { duration, errorCode: 'betting.accept-in-progress' })
    repeatTimer = Timer.setTimeout(() => void send(attempt), duration)
  }

  /** The outcome is not known: a bet that did get through shows among the customer's bets. */
  function lookForTheBet() {
    void pendingBets.actions.loadPendingBets(true)
  }

  function handleFailure(attempt: Attempt, error: unknown) {
    // While the server made the bet wait, it had heard of it.
    const isRepeat = attempt.isRepeat || state.resultState === SlipResultState.WAIT_FOR_RETRY
    const isOutcomeUnknown = getWriteOutcome(error, { isRepeat }) !== WriteOutcome.NOT_CARRIED_OUT
    dropAttempt()
    if (!isOutcomeUnknown) stamp.giveUp()
    logger.error('Place bet error', error)
    // The handler of all uncaught errors ends the session.
    if (error instanceof GqlApiAccessDeniedError) throw error
    state.isOutcomeUnknown = isOutcomeUnknown
    state.placeBetErrorText = convertToBaseError(error).message
    state.resultState = SlipResultState.ERROR
    if (isOutcomeUnknown) lookForTheBet()
  }

  function handleResults(attempt: Attempt, results: readonly MakeBetResult[]) {
    stamp.giveUp()
    state.isOutcomeUnknown = false
    const split = splitBetResults(results, attempt.selection)
    state.totalEntriesInSlip = attempt.openCount
    state.totalBetsAccepted = split.acceptedBets.length
    // The money may have gone elsewhere without a word to this phone, which would offer the same bet for ever.
    if (!results.every(({ accepted }) => accepted)) void useCustomerFinanceStore().loadData(true)
    if (split.acceptedBets.length > 0) return handleSuccess(attempt, split)
    const [refused] = results
    if (refused && results.length === 1) return handleRefusal(refused)
    state.resultState = SlipResultState.ERROR
    if (split.updatedSlipInfo) info.apply(split.updatedSlipInfo)
  }

  // The state first: a fault in anything that follows must not hide that the bet is placed.
  function handleSuccess({ request, facts, isRepeat }: Attempt, split: BetResultsSplit) {
    state.resultState = SlipResultState.SUCCESS
    state.slipUnsettledSingles = split.unsettledBetsIds.length > 0 ? split.unsettledBetsIds : null
    clearLocalStorageState()
    if (isRepeat) {
      void showHeldBets(split.acceptedBets, facts)
    } else {
      void pendingBets.actions.loadPendingBets(true)
      if (split.updatedSlipInfo) info.apply(split.updatedSlipInfo)
      for (const { freeBetId } of request.entries) if (freeBetId) freeBets.spend(freeBetId)
      reportPlacedBets(split.acceptedBets, facts)
    }
    useEventsBus().emit(AppBusEvent.NEW_BET_HAS_BEEN_PLACED, {})
  }

  /** "Bet accepted" would be read as another bet. The server's list shows what it has really taken. */
  async function showHeldBets(accepted: readonly MakeBetResult[], facts: PlacementFacts): Promise<void> {
    result.actions.switchToMyBets()
    try {
      await pendingBets.actions.loadPendingBets(true)
    } finally {
      reportPlacedBets(accepted, facts, state.pendingBets)
    }
  }

  function handleRefusal(refused: MakeBetResult) {
    const refusal = readRefusal(refused)
    const group = refused.slipInfo
    logRefusal(refusal)
    if (isFreeBetRefusal(refusal)) {
      state.resultState = SlipResultState.INITIAL
      if (group) info.apply({ slipEntries: [group] })
      // It leads to the terms of the freebet that was refused, so that one goes afterwards.
      warn({ type: SlipModalWarningType.FREEBET_VALIDATION_ERROR })
      if (group?.freeBets) freeBets.dropUnlessOffered(group.freeBets)
      return
    }
    state.limitsExceeded = isLimitRefusal(refusal)
    state.placeBetErrorText = refusal.errorMessage ?? ''
    state.resultState = SlipResultState.ERROR
    if (!group) return
    // Whether a moved price has to be accepted is for the customer's policy to say.
    const isPriceChange = isMerePriceChange(group)
    if (isPriceChange) sendBetErrorGoal(refusal)
    const status = isPriceChange ? SlipStatus.OK : group.status
    info.apply({ slipEntries: [{ ...group, status, trace: getters.combiOrFirstSlip?.trace ?? null }] })
  }

  return { placeBet, dropAttempt }
}

export type Placement = ReturnType<typeof usePlacement>
