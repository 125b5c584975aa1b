import { Timer } from '@/core/async'
import { computed, watch } from 'vue'
import { noteFailedRefresh } from '../api'
import { SlipResultState } from '../enums'
import type { SlipContext } from './context'
import type { SlipInfoKeeper } from './slipInfo'
import type { Sync } from './sync'

/**
 * Keeps odds and statuses current in the background. Nobody switches it on or off: it runs whenever no reason to pause
 * is left, so no way out of a placement or a synchronisation can leave the customer with stale prices.
 */
export function useRefresh({ state, getters }: SlipContext, { info, sync }: { info: SlipInfoKeeper; sync: Sync }) {
  const isRunning = computed(() => {
    const reasonsToPause = [
      getters.slipEntries.length === 0,
      state.slipEntryCache.length > 0,
      state.isSyncing,
      getters.isPendingState,
      state.resultState === SlipResultState.SUCCESS,
    ]
    return !reasonsToPause.includes(true)
  })

  /** Refreshes are numbered. An answer is too old when a later one has been applied, or a pause has begun since. */
  let lastRefresh = 0
  let outdatedUpTo = 0

  // A scroll only lets refreshes pass: were the interval to start anew each time, it might never come round.
  async function backgroundUpdateSlipInfo(): Promise<void> {
    if (!isRunning.value || state.isSlipUpdatesLocked) return
    const refresh = ++lastRefresh
    const answer = await info.ask(getters.slipEntries, getters.slipType, { silent: true }).catch(noteFailedRefresh)
    if (!answer || refresh <= outdatedUpTo || state.isSlipUpdatesLocked) return
    outdatedUpTo = refresh
    sync.takeOver(answer, { isBackgroundUpdate: true })
  }

  watch(
    isRunning,
    (shouldRun, _, onPause) => {
      if (!shouldRun) return
      const timer = Timer.setInterval(() => void backgroundUpdateSlipInfo(), getters.slipEventsUpdateInterval)
      onPause(() => {
        Timer.clearInterval(timer)
        outdatedUpTo = lastRefresh
      })
    },
    { flush: 'sync' },
  )

  return {
    backgroundUpdateSlipInfo,
    actions: { setUpdateLockStatus: (isLocked: boolean) => void (state.isSlipUpdatesLocked = isLocked) },
  }
}

export type Refresh = ReturnType<typeof useRefresh>
