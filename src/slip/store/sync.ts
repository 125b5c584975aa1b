import { SlipEntryStatus, SlipStatus } from '@/api'
import { GqlApiServiceSuspendedError } from '@/api/client'
import { sleep } from '@/core/async'
import type { SlipWarning } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { onScopeDispose } from 'vue'
import { SlipModalWarningType } from '../enums'
import type { BatchedSlipInfo } from '../records'
import { hasEntryStatus, matchesSelection } from '../rules/entries'
import { isCombinationRefused, normalizeSlipTypeCode } from '../rules/slipType'
import { getSlipEntryId } from '../slipEntryId'
import { setSelection, warn } from './announce'
import type { SlipContext } from './context'
import type { Display } from './display'
import type { FreeBets } from './freeBets'
import type { Singles } from './singles'
import type { SlipInfoKeeper } from './slipInfo'
import { saveToLocalStorage } from './storage'

/** Drawing an answer in the panel's first frames would make it stutter. */
const ANIMATION_HEAD_START = 100

interface Needs {
  info: SlipInfoKeeper
  singles: Singles
  freeBets: FreeBets
  display: Display
}

/** Why the server does not take a runner that was just added; nothing when it does. */
function findAddingRefusal({ slipEntries: [group, ...others] }: BatchedSlipInfo): SlipWarning | undefined {
  if (!group || others.length > 0 || group.status === SlipStatus.OK) return undefined
  if (group.status !== SlipStatus.MARKETS_CHANGED) {
    return { type: SlipModalWarningType.GENERIC_WARNING, message: group.message ?? '' }
  }
  const isLimited = hasEntryStatus(group.entries, SlipEntryStatus.LIMIT)
  return isLimited ? { type: SlipModalWarningType.MARKET_STATUS_LIMIT } : undefined
}

/**
 * Asks the server about the whole slip after each change that the customer makes. Only the last question counts: it
 * stands for all changes before it, whatever became of their own answers.
 */
export function useSync(slip: SlipContext, { info, singles, freeBets, display }: Needs) {
  const { state, getters, selected } = slip
  let lastQuestion = 0
  /** A type that was asked for stays asked for until an answer has been applied. */
  let wantedCode: string | undefined

  /** Whatever is still on its way no longer counts. */
  function abandon() {
    lastQuestion += 1
    wantedCode = undefined
    state.isSyncing = false
  }
  onScopeDispose(abandon)

  /** The bet mode follows the type that the server has given the slip. */
  function matchSlipType() {
    state.betMode = getters.matchedBetMode
  }

  function takeOver(answer: BatchedSlipInfo, { isBackgroundUpdate = false } = {}) {
    const isAdding = state.slipEntryCache.length > 0
    const wasOutdated = state.isSlipInfoOutdated
    const chosenMode = state.betMode
    const isModeToBeKept = isAdding && !getters.isBetModeMatchesSlipTypes
    if (!info.apply(answer, { isBackgroundUpdate })) return
    // A refresh that follows a failed synchronisation has to finish its work.
    if (isBackgroundUpdate && !wasOutdated) return
    wantedCode = undefined
    if (!isModeToBeKept || !getters.availableBetModes.includes(chosenMode)) matchSlipType()
    if (isAdding) singles.checkMultisinglesStakeOverBalance()
    freeBets.checkIfNeedToCancelFreebet()
    saveToLocalStorage(slip)
  }

  /** Never fails: the customer is told, and chooses between another try and giving up what was added. */
  async function syncAddedSlipItems({ newSlipType }: { newSlipType?: string | undefined } = {}): Promise<void> {
    const entries = getters.allEntries
    if (entries.length === 0) return
    wantedCode = newSlipType ?? (entries.length > 1 ? wantedCode : undefined)
    const code = normalizeSlipTypeCode(wantedCode ?? getters.slipType, entries.length)
    const question = ++lastQuestion
    const isLast = () => question === lastQuestion
    state.isSyncing = true
    try {
      const answer = await info.ask(entries, code)
      if (!answer) throw new Error('Unable to get slip data')
      if (state.isLeaveEnterAnimationPlaying) await sleep(ANIMATION_HEAD_START)
      if (isLast()) await handleAnswer(answer, code)
      else noteOvertakenAnswer(answer)
    } catch (error) {
      if (isLast()) handleFailure(error)
    } finally {
      if (isLast()) state.isSyncing = false
    }
  }

  async function handleAnswer(answer: BatchedSlipInfo, askedCode: string | null): Promise<void> {
    if (askedCode !== state.singleSlipTypeCode && isCombinationRefused(answer)) {
      state.itemsAreNotAvailableForCombi = true
      return syncAddedSlipItems({ newSlipType: state.singleSlipTypeCode })
    }
    const refusal = state.slipEntryCache.length > 0 && findAddingRefusal(answer)
    if (refusal) refuseAdding(refusal)
    else takeOver(answer)
  }

  /** Unless the site filters such answers out, the total odds are withheld until the right one is there. */
  function noteOvertakenAnswer(answer: BatchedSlipInfo) {
    if (getters.isOutdatedEventsFilteringEnabled || !state.isSyncing) return
    if (!matchesSelection(answer, selected.selectedEntriesIds)) state.incorrectSyncState = true
  }

  function handleFailure(error: unknown) {
    if (error instanceof GqlApiServiceSuspendedError) {
      return refuseAdding({ type: SlipModalWarningType.GENERIC_WARNING, message: convertToBaseError(error).message })
    }
    logger.error(convertToBaseError(error))
    warn({ type: SlipModalWarningType.CONNECTION_ERROR })
  }

  function refuseAdding(warning: SlipWarning) {
    cancelSlipAdding()
    warn(warning)
  }

  /** Gives up the runners that the server has not answered for. */
  function cancelSlipAdding() {
    abandon()
    if (state.slipEntryCache.length > 0) {
      state.slipEntryCache = []
      state.itemsAreNotAvailableForCombi = false
      setSelection(slip, getters.slipEntries.map(getSlipEntryId))
      singles.updateMultiSinglesMetaInfo()
      matchSlipType()
    }
    if (getters.slipEntries.length === 0) display.actions.handleSlipClose()
  }

  /** For a change of the bet itself: until the server has spoken, nothing can be placed on the old odds and limits. */
  function syncChangedBet(newSlipType?: string): Promise<void> {
    state.isSlipInfoOutdated = true
    return syncAddedSlipItems({ newSlipType })
  }

  return {
    abandon,
    matchSlipType,
    takeOver,
    refuseAdding,
    syncChangedBet,
    actions: { syncAddedSlipItems, cancelSlipAdding },
  }
}

export type Sync = ReturnType<typeof useSync>
