import { getApiClient } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, onScopeDispose, toRefs, watch } from 'vue'
import { useWaitingWarnings } from './store/announce'
import { useChanges } from './store/changes'
import { createSlipContext } from './store/context'
import { useDisplay } from './store/display'
import { useFreeBets } from './store/freeBets'
import { useLineLink } from './store/lineLink'
import { usePendingBets } from './store/pendingBets'
import { usePlacement } from './store/placement'
import { useRefresh } from './store/refresh'
import { restoreSlipInfoFromLocalStorage } from './store/restore'
import { useResult } from './store/result'
import { useSelection } from './store/selection'
import { useSettings } from './store/settings'
import { useSingles } from './store/singles'
import { useSlipInfo } from './store/slipInfo'
import { useStakes } from './store/stakes'
import { useStamp } from './store/stamp'
import { saveToLocalStorage } from './store/storage'
import { useSync } from './store/sync'
import { useTaps } from './store/taps'

/**
 * The bet slip. Each duty has a file in `store/` and uses only those that are made before it; its `actions` are what
 * screens may call. Load this file lazily: the first screen knows only the store of the selected entries.
 */
export const useSlipStore = defineStore('slip', () => {
  const { context: slip, getterRefs } = createSlipContext()
  const { state, selected } = slip

  const warnings = useWaitingWarnings()
  const stamp = useStamp(slip)
  const settings = useSettings(slip)
  const pendingBets = usePendingBets(slip)
  const stakes = useStakes(slip)
  const singles = useSingles(slip)
  const freeBets = useFreeBets(slip, stakes)
  const display = useDisplay(slip, { stakes, pendingBets, onDisappeared: cleanUp })
  const line = useLineLink(slip, {
    singles,
    onExpired: (id) => void selection.removeClosedRunner(id),
    onTotalsOutdated: () => void refresh.backgroundUpdateSlipInfo(),
  })
  const info = useSlipInfo(slip, { stakes, singles, freeBets, line })
  const sync = useSync(slip, { info, singles, freeBets, display })
  const refresh = useRefresh(slip, { info, sync })
  const selection = useSelection(slip, { stamp, stakes, singles, freeBets, line, sync, display })
  const changes = useChanges(slip, { info, sync, refresh, selection, singles, freeBets })
  const result = useResult(slip, { stamp, stakes, selection, sync, display })
  const placement = usePlacement(slip, { stamp, info, freeBets, pendingBets, result })
  const taps = useTaps(slip, { stakes, selection, changes, sync, placement, result, display })

  function cleanUp() {
    result.sweep()
    result.actions.resetResultErrorState()
  }

  function handleUserLogin() {
    placement.dropAttempt()
    void pendingBets.actions.loadPendingBets(true)
  }

  function handleUserLogout() {
    placement.dropAttempt()
    pendingBets.clearPendingBets()
    state.cashoutInProgress = false
    // It is the guests' choice, and the customer's own has gone through it.
    state.localSameStakeForSingles = false
    result.forgetResult()
    beginAmountsAnew()
    display.setInitialSlipDisplayProps()
    display.setDefaultSlipView()
  }

  /** Timers stand still in the background, and the customer may press "Place bet" before their next turn. */
  function handleReturn() {
    // A refresh from before the sleep may get its answer late, and with the old odds.
    getApiClient().separateReads()
    void refresh.backgroundUpdateSlipInfo()
    pendingBets.refreshBeforeTimer()
  }

  function beginAmountsAnew() {
    info.forgetAmounts()
    void refresh.backgroundUpdateSlipInfo()
  }
  watch(() => slip.getters.currency, beginAmountsAnew, { flush: 'sync' })

  // No answer of the server may follow the last stake, or the late record that tells whose it is. Until the saved slip is
  // restored, an empty one would replace it.
  watch(
    [
      () => state.stakeInputValue,
      () => slip.getters.currentFreeBet,
      () => state.multiSinglesMetaInfo,
      () => slip.getters.owner,
    ],
    () => {
      if (state.batchedSlipInfo) saveToLocalStorage(slip)
    },
  )

  const bus = useEventsBus()
  bus.on(AppBusEvent.USER_LOGIN, handleUserLogin)
  bus.on(AppBusEvent.SYNC_STORE_STATE, handleReturn)
  onScopeDispose(() => {
    bus.off(AppBusEvent.USER_LOGIN, handleUserLogin)
    bus.off(AppBusEvent.SYNC_STORE_STATE, handleReturn)
  })
  useSessionEnd(handleUserLogout)

  void pendingBets.actions.loadPendingBets(true)
  void restoreSlipInfoFromLocalStorage(slip, { info, sync, selection, stakes, freeBets })
  watch(
    () => selected.openRequests,
    (requests) => {
      if (requests > 0) taps.openSlipContextRelatively()
    },
    { immediate: true, flush: 'sync' },
  )

  return {
    ...toRefs(state),
    ...getterRefs,
    pendingBetsCount: computed(() => selected.pendingBetsCount),
    ...warnings,
    ...taps,
    ...settings,
    ...pendingBets.actions,
    ...stakes.actions,
    ...singles.actions,
    ...freeBets.actions,
    ...display.actions,
    ...sync.actions,
    ...refresh.actions,
    ...result.actions,
  }
})
