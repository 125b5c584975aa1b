import { SlipStatus, SlipTypeId } from '@/api'
import { ApiError } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { logger } from '@/core/logging'
import type { BatchedSlipInfo } from '../records'
import { getAllSlipEntries, getUnblockedEntries, mapGroups } from '../rules/entries'
import type { SavedSlip } from '../rules/savedSlip'
import { getSlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'
import type { FreeBets } from './freeBets'
import type { Selection } from './selection'
import type { SlipInfoKeeper } from './slipInfo'
import type { Stakes } from './stakes'
import { clearLocalStorageState, readFromLocalStorage } from './storage'
import type { Sync } from './sync'

interface Needs {
  info: SlipInfoKeeper
  sync: Sync
  selection: Selection
  stakes: Stakes
  freeBets: FreeBets
}

/** Builds the saved slip again, of those of its runners that can still be bet on. A tap on a price overtakes it. */
export async function restoreSlipInfoFromLocalStorage(slip: SlipContext, needs: Needs): Promise<void> {
  const { state } = slip
  const saved = readFromLocalStorage()
  if (!saved) return clearLocalStorageState()
  state.restoringSlipFromLS = true
  state.singleSlipTypeCode = saved.singleCode ?? state.singleSlipTypeCode
  try {
    const [answer] = await Promise.all([needs.info.ask(saved.entries, saved.slipType), waitForSiteConfig()])
    if (!state.restoringSlipFromLS) return
    if (answer && canBeRestored(slip, saved, answer)) rebuild(slip, needs, saved, answer)
    else clearLocalStorageState()
  } catch (error) {
    logger.error(`restoreSlipInfoFromLocalStorage error: ${String(error)}`)
    // A start without connection or service says nothing against the slip: it waits for the next one.
    if (state.restoringSlipFromLS && !(error instanceof ApiError)) clearLocalStorageState()
  } finally {
    state.restoringSlipFromLS = false
  }
}

/** Without it several singles would count as not allowed, and the slip would be thrown away. */
async function waitForSiteConfig(): Promise<void> {
  const siteConfig = useSiteConfigStore()
  if (!siteConfig.slipBlock) await siteConfig.updateSiteConfigSettings({ silent: true })
}

function canBeRestored({ getters }: SlipContext, saved: SavedSlip, answer: BatchedSlipInfo): boolean {
  const { length: usable } = getUnblockedEntries(getAllSlipEntries(answer))
  const areSeveralSingles = saved.betMode === SlipTypeId.SINGLE && usable > 1
  return usable > 0 && (getters.isMultisinglesEnabled || !areSeveralSingles)
}

function rebuild({ state, getters, selected }: SlipContext, needs: Needs, saved: SavedSlip, answer: BatchedSlipInfo) {
  const { info, sync, selection, stakes, freeBets } = needs
  state.betMode = saved.betMode
  state.betsInfo = saved.betsInfo
  // Whoever logs in takes a guest's stakes along, but never another customer's.
  const areOwnStakes = saved.currency === getters.currency && ['', getters.owner].includes(saved.owner)
  if (areOwnStakes) {
    state.multiSinglesMetaInfo = saved.multiSinglesMetaInfo
    state.stakeInputValue = saved.stakeInputValue
  }
  state.batchedSlipInfo = mapGroups(answer, (group) => ({ ...group, status: SlipStatus.OK }))
  info.setSystemValue(saved.slipType)
  // Those that have closed since then leave like any others.
  selected.setSelectedEntriesIds(saved.entries.map(getSlipEntryId))
  selection.keepOnly(getUnblockedEntries(getAllSlipEntries(answer)))
  freeBets.collectOffered()
  if (areOwnStakes) stakes.safeSetStakeValue(getters.stakeValue)
  else stakes.fitStakeToLimits()
  void sync.syncChangedBet()
}
