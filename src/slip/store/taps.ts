import { LeaveBetResultChoice, SlipMainButtonMode, SlipResultState, TopLevelTabs } from '../enums'
import type { SlipListItem } from '../records'
import { getSlipEntryId } from '../slipEntryId'
import type { Changes } from './changes'
import type { SlipContext } from './context'
import type { Display } from './display'
import type { Placement } from './placement'
import type { Result } from './result'
import type { Selection } from './selection'
import type { Stakes } from './stakes'
import type { Sync } from './sync'

interface Needs {
  stakes: Stakes
  selection: Selection
  changes: Changes
  sync: Sync
  placement: Placement
  result: Result
  display: Display
}

/** The taps whose meaning depends on the state that the slip is in. */
export function useTaps({ state, getters, selected }: SlipContext, needs: Needs) {
  const { stakes, selection, changes, sync, placement, result, display } = needs

  function handleRunnerClick(item: SlipListItem) {
    if (getters.isPendingState) return
    const isSelected = () => selected.selectedEntriesIds.includes(getSlipEntryId(item))
    const wasSelected = isSelected()
    result.sweep()
    // The tap meant to take it out, and it has just left with the others.
    if (wasSelected && !isSelected()) return
    selection.toggleRunner(item)
  }

  /** Login, deposit and identification lead to other pages, which is the panel's business. */
  async function handleMainButtonClick(): Promise<void> {
    if (getters.placeBetButtonDisabled) return
    switch (getters.mainButtonMode) {
      case SlipMainButtonMode.READY_TO_PLACE_BET:
        return placement.placeBet()
      case SlipMainButtonMode.MUST_ACCEPT_CHANGES:
        return changes.acceptSlipChanges()
      case SlipMainButtonMode.INCORRECT_RANGE:
        return stakes.fixStakeRange()
      case SlipMainButtonMode.NOT_ENOUGH_EVENTS:
        return display.actions.handleSlipClose()
      case SlipMainButtonMode.PLACE_BET_ERROR:
        return result.actions.resetResultErrorState()
      case SlipMainButtonMode.BET_SUCCESSFULLY_PLACED:
        return result.actions.handleSlipResultLeave(LeaveBetResultChoice.CLEAR_ALL)
      default:
        return
    }
  }

  const hasBetsOnly = () => getters.slipEventsCount === 0 && !state.restoringSlipFromLS && selected.pendingBetsCount > 0

  function openSlipContextRelatively() {
    if (hasBetsOnly()) display.actions.selectTopTab(TopLevelTabs.MY_BETS)
    else if (!getters.isSyncInProgress) sync.matchSlipType()
    display.show()
  }

  /** A layer covers these controls while a bet is on its way or placed, but a keyboard still reaches them. */
  function whileEditable<Argument>(edit: (argument: Argument) => Promise<void>) {
    return async (argument: Argument): Promise<void> => {
      if (!getters.isPendingState && state.resultState !== SlipResultState.SUCCESS) await edit(argument)
    }
  }

  return {
    handleRunnerClick,
    handleMainButtonClick,
    openSlipContextRelatively,
    removeBetClick: whileEditable(selection.removeRunner),
    selectBetMode: whileEditable(changes.selectBetMode),
    selectSystemValue: whileEditable(changes.selectSystemValue),
    toggleBanker: whileEditable(changes.toggleBanker),
    acceptSinglePriceChanges: whileEditable(changes.acceptSinglePriceChanges),
  }
}
