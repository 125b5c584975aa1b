import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { SlipResultState } from '../enums'
import { readSavedSlip, writeSavedSlip, type SavedSlip } from '../rules/savedSlip'
import type { SlipContext } from './context'

const localStorageKey = 'duv2_slip'

export function saveToLocalStorage({ state, getters, selected }: SlipContext): void {
  // Placed runners must not come back with the next start, ready to be placed again.
  if (state.resultState === SlipResultState.SUCCESS) return
  // The choice of a freebet is not saved, and no stake of the customer's own money may come back in its place.
  const stakeInputValue = getters.currentFreeBet ? '0' : state.stakeInputValue
  const { batchedSlipInfo, betsInfo, betMode, multiSinglesMetaInfo } = state
  const slip = { batchedSlipInfo, betsInfo, betMode, multiSinglesMetaInfo, stakeInputValue }
  localStorageManager.setItem(localStorageKey, writeSavedSlip(slip, selected.selectedEntriesIds, getters))
}

export function readFromLocalStorage(): SavedSlip | null {
  return readSavedSlip(localStorageManager.getItem(localStorageKey))
}

export function clearLocalStorageState(): void {
  try {
    localStorageManager.removeItem(localStorageKey)
  } catch (error) {
    logger.error('clearLocalStorageState error', error)
  }
}
