import { SlipResultState, TopLevelTabs, type SettingsTabs } from '../enums'
import type { SlipContext } from './context'
import type { PendingBets } from './pendingBets'
import type { Stakes } from './stakes'

interface Needs {
  stakes: Stakes
  pendingBets: PendingBets
  /** What waits until the panel is out of sight, so that the customer does not watch it being emptied. */
  onDisappeared: () => void
}

/** Whether the panel is shown, and which of its views. */
export function useDisplay({ state }: SlipContext, { stakes, pendingBets, onDisappeared }: Needs) {
  // Keys go into the stake for as long as it has the focus, wherever the customer means them to go.
  const leaveStakeField = stakes.actions.summaryInputBlur

  function show() {
    if (!state.isHidden) return
    state.isHidden = false
    state.isLeaveEnterAnimationPlaying = true
  }

  function handleSlipClose() {
    if (state.resultState === SlipResultState.PENDING) return
    state.fullHeight = false
    if (state.cashoutInProgress) pendingBets.handleCloseOnCashout()
    if (!state.isHidden) {
      state.isHidden = true
      state.isLeaveEnterAnimationPlaying = true
    } else if (!state.isLeaveEnterAnimationPlaying) {
      // No animation will come to an end.
      handleDisplayAnimationEnd(false)
    }
  }

  function handleDisplayAnimationEnd(isShown = false) {
    state.isLeaveEnterAnimationPlaying = false
    if (isShown) return
    state.clearBetListWarnVisible = false
    onDisappeared()
    setInitialSlipDisplayProps()
  }

  function setInitialSlipDisplayProps() {
    leaveStakeField()
    state.showSlipSettings = false
  }

  function setDefaultSlipView() {
    state.showSlipSettings = false
    state.activeTopTabId = TopLevelTabs.SLIP
  }

  function selectTopTab(tab: TopLevelTabs) {
    if (tab !== TopLevelTabs.SLIP) leaveStakeField()
    state.activeTopTabId = tab
  }

  function setSlipSettingsVisibility(isVisible: boolean) {
    if (isVisible) leaveStakeField()
    state.showSlipSettings = isVisible
  }

  return {
    show,
    setInitialSlipDisplayProps,
    setDefaultSlipView,
    actions: {
      handleSlipClose,
      handleDisplayAnimationEnd,
      selectTopTab,
      setSlipSettingsVisibility,
      selectSettingsTab: (tab: SettingsTabs) => void (state.activeSettingsTabId = tab),
      setSlipFullHeight: (isFull: boolean) => void (state.fullHeight = isFull),
      displayClearBetListWarn: () => void (state.clearBetListWarnVisible = true),
      hideClearBetListWarn: () => void (state.clearBetListWarnVisible = false),
    },
  }
}

export type Display = ReturnType<typeof useDisplay>
