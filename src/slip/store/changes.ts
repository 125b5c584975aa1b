import type { SlipEntry, SlipTypeId } from '@/api'
import { findEntryById, getUnblockedEntries, mapGroups, uniqueById, withEntries } from '../rules/entries'
import { applyAcceptedPrices } from '../rules/oddsPolicy'
import { getSlipTypeCode } from '../rules/slipType'
import type { SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'
import type { FreeBets } from './freeBets'
import type { Refresh } from './refresh'
import type { Selection } from './selection'
import type { Singles } from './singles'
import type { SlipInfoKeeper } from './slipInfo'
import { saveToLocalStorage } from './storage'
import type { Sync } from './sync'

interface Needs {
  info: SlipInfoKeeper
  sync: Sync
  refresh: Refresh
  selection: Selection
  singles: Singles
  freeBets: FreeBets
}

/** Changes of the bet that keep its runners: accepted odds, bet mode, system and bankers. */
export function useChanges(slip: SlipContext, { info, sync, refresh, selection, singles, freeBets }: Needs) {
  const { state, getters } = slip

  function replaceEntries(changed: readonly SlipEntry[]) {
    state.batchedSlipInfo = withEntries(state.batchedSlipInfo, uniqueById([...getters.slipEntries, ...changed]))
  }

  function acceptPrices(entries: readonly SlipEntry[]) {
    const accepted = applyAcceptedPrices(entries, state.betsInfo)
    state.betsInfo = accepted.betsInfo
    replaceEntries(accepted.entries)
  }

  /** Blocked runners leave, and the present odds become the ones that the customer took. */
  async function acceptSlipChanges(): Promise<void> {
    const { marketsChanged, pricesChanged } = getters
    const open = getUnblockedEntries(getters.slipEntries)
    if (marketsChanged && open.length === 0) return selection.clear()
    state.isPendingChanges = true
    try {
      if (marketsChanged) selection.keepOnly(open)
      if (pricesChanged) acceptPrices(getters.slipEntries)
      await sync.syncChangedBet()
    } finally {
      state.isPendingChanges = false
    }
  }

  async function acceptSinglePriceChanges(id: SlipEntryId): Promise<void> {
    const entry = findEntryById(id, getters.slipEntries)
    if (!entry) return
    acceptPrices([entry])
    singles.checkMultisinglesStakeOverBalance()
    saveToLocalStorage(slip)
    await refresh.backgroundUpdateSlipInfo()
  }

  /** A mode that does not fit the number of runners is only noted; the summary then says what is missing. */
  async function selectBetMode(mode: SlipTypeId): Promise<void> {
    state.betMode = mode
    freeBets.checkIfNeedToCancelFreebet()
    if (!state.batchedSlipInfo || !getters.isBetModeMatchesSlipTypes) return
    // An answer that is still on its way may be about another type than the one that the slip holds.
    if (getters.matchedBetMode === mode && !state.isSyncing) return
    state.betModeWasManuallyChanged = true
    const slipType = getSlipTypeCode(mode, {
      slipTypes: getters.slipTypes,
      slipSize: getters.slipEventsCount,
      selectedSystemValue: state.selectedSystemValue,
      singleCode: state.singleSlipTypeCode,
    })
    state.batchedSlipInfo = mapGroups(state.batchedSlipInfo, (group) => ({ ...group, slipType }))
    info.setSystemValue(slipType)
    await sync.syncChangedBet(slipType)
  }

  async function toggleBanker(id: SlipEntryId): Promise<void> {
    const entry = findEntryById(id, getters.slipEntries)
    if (!entry) return
    replaceEntries([{ ...entry, banker: !entry.banker }])
    await sync.syncChangedBet()
  }

  const selectSystemValue = (code: string) => sync.syncChangedBet(code)

  return { acceptSlipChanges, acceptSinglePriceChanges, selectBetMode, selectSystemValue, toggleBanker }
}

export type Changes = ReturnType<typeof useChanges>
