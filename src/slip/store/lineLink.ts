import { SlipStatus, type SlipEntry } from '@/api'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus, type RunnerChanges } from '@/core/bus'
import { onScopeDispose, watch } from 'vue'
import { isLineChange } from '../checks'
import { SlipResultState } from '../enums'
import {
  applyLineChanges,
  isClosedStatus,
  isLockedStatus,
  isPriceMoveStatus,
  splitChangedStatusEntries,
} from '../rules/entries'
import { getSlipEntryId, type SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'
import type { Singles } from './singles'

interface Needs {
  singles: Singles
  /** A runner's market has been closed for so long that it leaves the slip. */
  onExpired: (id: SlipEntryId) => void
  /** The totals of several runners are the server's to work out, and are those of the prices before. */
  onTotalsOutdated: () => void
}

/** Slip and line tell each other of changed odds and locks, so that a runner looks the same in both. */
export function useLineLink({ state, getters }: SlipContext, { singles, onExpired, onTotalsOutdated }: Needs) {
  const bus = useEventsBus()
  /** As the line was last told. */
  let lockedEntries: readonly SlipEntry[] = []
  const removalTimers = new Map<SlipEntryId, number>()
  const expired = new Set<SlipEntryId>()

  // No runner leaves a bet that is on its way, or whose result the customer is reading.
  const isBusy = () => getters.isPendingState || state.resultState !== SlipResultState.INITIAL
  watch(isBusy, removeExpired)

  function removeExpired() {
    if (isBusy()) return
    for (const id of expired) {
      stopRemovalTimer(id)
      onExpired(id)
    }
  }

  function startRemovalTimer(id: SlipEntryId) {
    if (removalTimers.has(id)) return
    const expire = () => {
      expired.add(id)
      removeExpired()
    }
    removalTimers.set(id, Timer.setTimeout(expire, getters.slipDeleteClosedEventTimeout))
  }

  function stopRemovalTimer(id: SlipEntryId) {
    Timer.clearTimeout(removalTimers.get(id) ?? 0)
    removalTimers.delete(id)
    expired.delete(id)
  }

  function forgetRunner(id: SlipEntryId) {
    stopRemovalTimer(id)
    lockedEntries = lockedEntries.filter((entry) => getSlipEntryId(entry) !== id)
  }

  function forgetAllRunners() {
    for (const id of removalTimers.keys()) stopRemovalTimer(id)
    lockedEntries = []
  }
  onScopeDispose(forgetAllRunners)

  function announceLocks() {
    const isAnyChanged = state.batchedSlipInfo?.slipEntries.some(({ status }) => status === SlipStatus.MARKETS_CHANGED)
    if (!isAnyChanged && lockedEntries.length === 0) return
    const { locked, unlocked, hasNews } = splitChangedStatusEntries(getters.slipEntries, lockedEntries)
    if (!hasNews) return
    lockedEntries = locked
    for (const entry of unlocked) stopRemovalTimer(getSlipEntryId(entry))
    // A suspension passes; it neither starts a timer nor stops one.
    for (const entry of locked) if (isClosedStatus(entry.marketStatus)) startRemovalTimer(getSlipEntryId(entry))
    singles.checkMultisinglesStakeOverBalance()
    const events = [...unlocked, ...locked].map(({ event, market, runner, marketStatus }) => ({
      event,
      market,
      runner,
      marketStatus: isLockedStatus(marketStatus) ? marketStatus : null,
    }))
    bus.emit(AppBusEvent.SPORT_EVENTS_STATUS_CHANGED, { events, source: 'slip' })
  }

  function announceOdds() {
    const events = getters.slipEntries
      .filter(({ marketStatus }) => isPriceMoveStatus(marketStatus))
      .map(({ event, market, runner, odds }) => ({ event, market, runner, odds }))
    if (events.length > 0) bus.emit(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, { events, source: 'slip' })
  }

  function updateSlipEventsFromSportline({ events, source }: RunnerChanges<unknown>) {
    if (!state.batchedSlipInfo || source === 'slip') return
    if (!events.every(isLineChange)) throw new Error('Malformed change of the line')
    state.batchedSlipInfo = applyLineChanges(state.batchedSlipInfo, events)
    if (state.batchedSlipInfo.slipEntries.some(({ entries }) => entries.length > 1)) onTotalsOutdated()
  }

  const lineEvents = [AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, AppBusEvent.SPORT_EVENTS_STATUS_CHANGED]
  bus.on(lineEvents, updateSlipEventsFromSportline)
  onScopeDispose(() => bus.off(lineEvents, updateSlipEventsFromSportline))

  return { announceLocks, announceOdds, forgetRunner, forgetAllRunners }
}

export type LineLink = ReturnType<typeof useLineLink>
