/*
 * Takes the slip out of a success or an error and decides which runners and which stake remain.
 * Leaving a success goes through leaveSuccess, which either empties the slip or trims it, sets the
 * stake anew and saves it. Clearing on request takes two steps: clearBetList raises a flag in the
 * shared state and closes the slip, and sweep later empties it. Most steps check resultState
 * first, so calling them in another state changes nothing there.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { LeaveBetResultChoice, SlipResultState, TopLevelTabs } from '../enums'
import { getSlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'
import type { Display } from './display'
import type { Selection } from './selection'
import type { Stakes } from './stakes'
import type { StampKeeper } from './stamp'
import { saveToLocalStorage } from './storage'
import type { Sync } from './sync'

interface Needs {
  stamp: StampKeeper
  stakes: Stakes
  selection: Selection
  sync: Sync
  display: Display
}

/** The ways out of a bet's result, and what each of them leaves in the slip. */
export function useResult(slip: SlipContext, { stamp, stakes, selection, sync, display }: Needs) {
  const { state, getters } = slip

  function resetResultErrorState() {
    if (state.resultState !== SlipResultState.ERROR) return
    state.resultState = SlipResultState.INITIAL
    state.placeBetErrorText = ''
    state.limitsExceeded = false
  }

  function leaveSuccess(choice: LeaveBetResultChoice) {
    if (state.resultState !== SlipResultState.SUCCESS) return
    // Read before the state is reset, since the list is set to null two lines below and is still
    // needed to choose the runners that stay.
    const unaccepted = state.slipUnsettledSingles
    state.resultState = SlipResultState.INITIAL
    state.slipUnsettledSingles = null
    state.summaryInputFocused = false
    if (choice === LeaveBetResultChoice.CLEAR_ALL) return selection.clear()

    // Without a list of unaccepted singles, or outside several singles, all runners stay. If one
    // of three singles was not accepted, only that one is kept.
    if (choice === LeaveBetResultChoice.SAVE_UNACCEPTED && unaccepted && getters.isMultiSinglesMode) {
      selection.keepOnly(getters.slipEntries.filter((entry) => unaccepted.includes(getSlipEntryId(entry))))
    }
    sync.matchSlipType()
    // The stake of the placed bet is not carried over: the standard amount takes its place, or 0
    // if there is none. Saving comes last, so that the stored slip holds the reduced runners and
    // the new stake.
    stakes.safeSetStakeValue(getters.standardBetAmount ?? 0)
    saveToLocalStorage(slip)
  }

  function handleSlipResultLeave(choice: LeaveBetResultChoice) {
    useEventsBus().emit(AppBusEvent.SHOW_SPORT_EVENT_SUBSCRIPTION, { isHistoryDetail: false })
    // CLEAR_ALL only closes the slip here and leaves resultState alone. It is sweep that turns a
    // success into an empty slip.
    if (choice === LeaveBetResultChoice.CLEAR_ALL) display.actions.handleSlipClose()
    else leaveSuccess(choice)
  }

  function switchToMyBets() {
    // At most one of these two calls acts: the first needs a success, the second an error, and
    // after the first the state is INITIAL.
    leaveSuccess(LeaveBetResultChoice.CLEAR_ALL)
    resetResultErrorState()
    display.show()
    display.actions.selectTopTab(TopLevelTabs.MY_BETS)
  }

  function clearBetList() {
    // While a bet is being placed or changes are being accepted, the runners must not go, so the
    // request is dropped rather than postponed.
    if (getters.isPendingState) return
    logger.info('The betslip has been cleared')
    state.clearBetListScheduled = true
    display.actions.handleSlipClose()
  }

  /** Removes the runners that only wait to be removed: placed ones, and those of a slip that was cleared. */
  function sweep() {
    // Empties the slip after a success even when no clearing was scheduled. The flag below covers
    // the other states, and is lowered so that one request clears only once.
    leaveSuccess(LeaveBetResultChoice.CLEAR_ALL)
    if (!state.clearBetListScheduled) return
    state.clearBetListScheduled = false
    selection.clear()
  }

  /** The runners stay, even placed ones: a guest keeps the slip that the customer built. */
  function forgetResult() {
    // Has to come before the resets, which wipe out the sign that there was a success.
    if (state.resultState === SlipResultState.SUCCESS) stamp.takeBack()
    resetResultErrorState()
    state.resultState = SlipResultState.INITIAL
    state.slipUnsettledSingles = null
  }

  return {
    sweep,
    forgetResult,
    actions: { handleSlipResultLeave, resetResultErrorState, switchToMyBets, clearBetList },
  }
}

export type Result = ReturnType<typeof useResult>
