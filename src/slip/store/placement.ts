import { SlipStatus, type BatchBetResult, type MakeBetResult } from '@/api'
import { GqlApiAccessDeniedError } from '@/api/client'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { onScopeDispose } from 'vue'
import { isAnswerLost, sendBets } from '../api'
import { SlipModalWarningType, SlipResultState } from '../enums'
import {
  isFreeBetRefusal,
  isLimitRefusal,
  isMerePriceChange,
  readRefusal,
  splitBetResults,
  type BetResultsSplit,
} from '../rules/betResults'
import { warn } from './announce'
import { createAttempt, describeBets, type Attempt } from './attempt'
import type { SlipContext } from './context'
import type { FreeBets } from './freeBets'
import type { PendingBets } from './pendingBets'
import { logRefusal, reportPlacedBets, sendBetErrorGoal, type PlacementFacts } from './reports'
import type { Result } from './result'
import type { SlipInfoKeeper } from './slipInfo'
import { clearLocalStorageState, saveToLocalStorage } from './storage'

interface Needs {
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
 * The server carries out one placement for each time stamp. So the stamp is given up only when the server has said what
 * became of it; until then, pressing the button again cannot make a second bet. It may bring the answer to an
 * earlier press instead, and nothing in an answer tells which press it is for.
 */
export function usePlacement(slip: SlipContext, { info, freeBets, pendingBets, result }: Needs) {
  const { state, getters } = slip
  let running: Attempt | undefined
  let repeatTimer = 0
  let lastTimeStamp = 0
  /** A stamp that is kept although the server has said that it holds no bet under it. */
  let refusedTimeStamp: number | undefined
  /** An earlier press with the present stamp may have got through. */
  let isRepeat = false
  /** What every press with the present stamp has asked for; unknown once they differ, and after a restart. */
  let betsOfStamp: string | undefined

  async function placeBet(): Promise<void> {
    if (state.resultState !== SlipResultState.INITIAL || !state.batchedSlipInfo) return
    isRepeat = state.lastBetTimeStamp !== null && state.lastBetTimeStamp !== refusedTimeStamp
    refusedTimeStamp = undefined
    // The phone's clock may stand or be set back; a stamp that was used before would name the earlier bet.
    state.lastBetTimeStamp ??= Math.max(Date.now(), lastTimeStamp + 1)
    lastTimeStamp = state.lastBetTimeStamp
    running = createAttempt(slip, state.lastBetTimeStamp)
    const bets = describeBets(running.request)
    betsOfStamp = !isRepeat || bets === betsOfStamp ? bets : undefined
    state.resultState = SlipResultState.PENDING
    saveToLocalStorage(slip)
    await send(running)
  }

  /** Nothing more is sent, and an answer that still comes is not shown. The time stamp stays. */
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
      if (running === attempt) handleFailure(error)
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

  function handleFailure(error: unknown) {
    dropAttempt()
    logger.error('Place bet error', error)
    // The handler of all uncaught errors ends the session.
    if (error instanceof GqlApiAccessDeniedError) throw error
    state.placeBetErrorText = convertToBaseError(error).message
    state.resultState = SlipResultState.ERROR
    // An error that turns this request away says nothing about the one before it.
    if (isAnswerLost(error) || isRepeat) lookForTheBet()
    else giveUpTimeStamp()
  }

  function giveUpTimeStamp() {
    state.lastBetTimeStamp = null
    saveToLocalStorage(slip)
  }

  function handleResults(attempt: Attempt, results: readonly MakeBetResult[]) {
    const split = splitBetResults(results, attempt.selection)
    state.totalEntriesInSlip = attempt.openCount
    state.totalBetsAccepted = split.acceptedBets.length
    if (split.acceptedBets.length > 0) return handleSuccess(attempt, split)
    const [refused] = results
    if (refused && results.length === 1) return handleRefusal(refused)
    state.resultState = SlipResultState.ERROR
    giveUpTimeStamp()
    if (split.updatedSlipInfo) info.apply(split.updatedSlipInfo)
  }

  // The state first: a fault in anything that follows must not hide that the bet is placed.
  function handleSuccess({ request, facts }: Attempt, split: BetResultsSplit) {
    state.resultState = SlipResultState.SUCCESS
    state.lastBetTimeStamp = null
    state.slipUnsettledSingles = split.unsettledBetsIds.length > 0 ? split.unsettledBetsIds : null
    clearLocalStorageState()
    if (betsOfStamp === undefined) {
      void showHeldBets(split.acceptedBets, facts)
    } else {
      void pendingBets.actions.loadPendingBets()
      if (split.updatedSlipInfo) info.apply(split.updatedSlipInfo)
      for (const { freeBetId } of request.entries) if (freeBetId) freeBets.spend(freeBetId)
      reportPlacedBets(split.acceptedBets, facts)
    }
    useEventsBus().emit(AppBusEvent.NEW_BET_HAS_BEEN_PLACED, {})
  }

  /** "Bet accepted" would be read as the bet in the slip. The server's list shows the one that it has really taken. */
  async function showHeldBets(accepted: readonly MakeBetResult[], facts: PlacementFacts): Promise<void> {
    result.actions.switchToMyBets()
    try {
      await pendingBets.actions.loadPendingBets()
    } finally {
      reportPlacedBets(accepted, facts, state.pendingBets)
    }
  }

  function handleRefusal(refused: MakeBetResult) {
    const refusal = readRefusal(refused)
    const group = refused.slipInfo
    logRefusal(refusal)
    if (isFreeBetRefusal(refusal)) {
      refusedTimeStamp = lastTimeStamp
      state.resultState = SlipResultState.INITIAL
      if (group) info.apply({ slipEntries: [group] })
      return warn({ type: SlipModalWarningType.FREEBET_VALIDATION_ERROR })
    }
    state.limitsExceeded = isLimitRefusal(refusal)
    state.placeBetErrorText = refusal.errorMessage ?? ''
    state.resultState = SlipResultState.ERROR
    giveUpTimeStamp()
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
