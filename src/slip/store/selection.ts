/*
 * Adds runners to the slip and removes them, keeping the selected ids, the entries, the stakes and
 * the stored copy in step. A tap goes through toggleRunner, which removes a runner already chosen
 * or checks the limits and queues a new one for the server. Removals by id share
 * removeBetFromList, while keepOnly reduces the slip to a given set. Both end in reduceSelection,
 * which carries a typed stake over. When the last runner is removed by id, clear empties
 * everything and the slip closes.
 */
import { SlipTypeId, type SlipEntry } from '@/api'
import { logger } from '@/core/logging'
import { SlipModalWarningType } from '../enums'
import type { SlipListItem } from '../records'
import { findEntryById, toSlipEntry, withEntries, withoutEntry, withoutRunner } from '../rules/entries'
import { getOwnStake } from '../rules/singles'
import { EXPRESS_OF_TWO_CODE } from '../rules/slipType'
import { getEventIdOfSlipEntryId, getSlipEntryId, type SlipEntryId } from '../slipEntryId'
import { setSelection, warn } from './announce'
import type { SlipContext } from './context'
import type { Display } from './display'
import type { FreeBets } from './freeBets'
import type { LineLink } from './lineLink'
import type { Singles } from './singles'
import type { Stakes } from './stakes'
import type { StampKeeper } from './stamp'
import { clearLocalStorageState, saveToLocalStorage } from './storage'
import type { Sync } from './sync'

interface Needs {
  stamp: StampKeeper
  stakes: Stakes
  singles: Singles
  freeBets: FreeBets
  line: LineLink
  sync: Sync
  display: Display
}

const toLogRecord = ({ betline, event, market, runner, odds }: SlipEntry) => ({ betline, event, market, runner, odds })

/** Puts runners into the slip and takes them out. */
export function useSelection(slip: SlipContext, { stamp, stakes, singles, freeBets, line, sync, display }: Needs) {
  const { state, getters, selected } = slip

  function toggleRunner(item: SlipListItem) {
    const id = getSlipEntryId(item)
    if (selected.selectedEntriesIds.includes(id)) return void removeRunner(id)

    // Another runner of the same event. With multisingles both may stay in the slip; without them
    // the new one takes the place of the old.
    const rival = selected.selectedEntriesIds.find((other) => getEventIdOfSlipEntryId(other) === item.event)
    const replaced = getters.isMultisinglesEnabled ? undefined : rival
    // Done before the checks, which then see the slip without the old runner: if 10 of 10 places
    // are taken, 9 remain and the new one fits. If it was the only runner, the slip is cleared and
    // closed first.
    if (replaced) removeBetFromList(replaced)

    if (getters.hasLimitError) {
      sync.refuseAdding({ type: SlipModalWarningType.MARKET_STATUS_LIMIT })
    } else if (getters.slipEventsCount >= (getters.maxSlipSize ?? Infinity)) {
      warn({ type: SlipModalWarningType.SLIP_LIMIT_REACHED })
    } else {
      // Two runners of one event cannot be combined.
      if (rival && !replaced) state.betMode = SlipTypeId.SINGLE
      addToSlip(item)
    }
  }

  function addToSlip(item: SlipListItem) {
    const id = getSlipEntryId(item)
    const entry = toSlipEntry(item)
    const { competitors, eventName, oddsType, betChoice, odds: originalOdds } = item
    // Has to be read before the entry joins the queue, which raises slipEventsCount at once.
    const countBefore = getters.slipEventsCount

    display.setDefaultSlipView()
    // Ends a restoration still under way: it checks this flag after its request and gives up, so
    // the saved slip cannot overwrite the runner just added.
    state.restoringSlipFromLS = false
    // The odds at the moment of the tap are kept as originalOdds, apart from the entry itself. The
    // map is copied, so the old one stays as it was.
    state.betsInfo = new Map(state.betsInfo).set(id, { competitors, eventName, oddsType, betChoice, originalOdds })
    // The runner waits here for the server's answer. Until the queue is empty, the slip counts as
    // being in synchronisation and the background refresh pauses.
    state.slipEntryCache = [...state.slipEntryCache, entry]
    setSelection(slip, [...selected.selectedEntriesIds, id])
    singles.presetStakesOfQueue()
    logger.info('Adding to betslip', toLogRecord(entry))
    if (countBefore === 0 && getters.showSlipOnFirstAdded) display.show()

    // The selection already holds the new id, so the check for two runners of one event includes
    // it. A mode the customer chose by hand is respected, too.
    const staysSingles =
      getters.isMultisinglesEnabled && (state.betModeWasManuallyChanged || getters.oneEventAddedInSlipMultipleTimes)
    // Only the step from one runner to two changes the mode by itself. A third runner leaves it
    // alone, so the code for an express of two is sent just in this case.
    const becomesExpress = countBefore === 1 && !staysSingles
    if (becomesExpress) state.betMode = SlipTypeId.EXPRESS
    void sync.actions.syncAddedSlipItems({ newSlipType: becomesExpress ? EXPRESS_OF_TWO_CODE : undefined })
  }

  function removeClosedRunner(id: SlipEntryId): Promise<void> {
    // The stamp is told of the remaining runners before the removal starts, as in keepOnly. A
    // removal by tap goes without this step.
    stamp.keepFor(selected.selectedEntriesIds.filter((other) => other !== id))
    return removeRunner(id)
  }

  async function removeRunner(id: SlipEntryId): Promise<void> {
    // Runs to its end before the count is read. At 0 the slip has been cleared along with its
    // stored copy, so there is nothing to save or synchronise; at 1 only a single is possible.
    removeBetFromList(id)
    if (getters.slipEventsCount === 0) return
    if (getters.slipEventsCount === 1) state.betMode = SlipTypeId.SINGLE
    // Saved before the wait, so the stored slip lacks the runner whatever becomes of the
    // synchronisation.
    saveToLocalStorage(slip)
    await sync.syncChangedBet()
  }

  function removeBetFromList(id: SlipEntryId) {
    const entry = findEntryById(id, getters.allEntries)
    if (!entry) return
    logger.info('Removing from betslip', toLogRecord(entry))
    const others = selected.selectedEntriesIds.filter((other) => other !== id)
    if (others.length === 0) {
      clear()
      display.actions.handleSlipClose()
      return
    }
    state.slipEntryCache = withoutEntry(id, state.slipEntryCache)
    state.batchedSlipInfo = withoutRunner(state.batchedSlipInfo, id)
    // The types and limits in hand were given for the larger slip, so it counts as out of date.
    // The bar on combining is lifted, since the removed runner may have been its cause.
    state.isSlipInfoOutdated = true
    state.itemsAreNotAvailableForCombi = false
    line.forgetRunner(id)
    reduceSelection(others)
    singles.checkMultisinglesStakeOverBalance()
  }

  /** All other runners leave the slip. */
  function keepOnly(entries: readonly SlipEntry[]) {
    const kept = entries.map(getSlipEntryId)
    stamp.keepFor(kept)
    // Compares with the old selection, so it must run before reduceSelection replaces it.
    for (const id of selected.selectedEntriesIds) if (!kept.includes(id)) line.forgetRunner(id)
    state.batchedSlipInfo = withEntries(state.batchedSlipInfo, entries)
    reduceSelection(kept)
  }

  /** The last of singles with stakes of their own keeps what was typed for it. The common stake is an earlier one. */
  function reduceSelection(kept: readonly SlipEntryId[]) {
    // Read before the selection shrinks: with one runner left, isMultiSinglesMode is already
    // false.
    const hadOwnStakes = getters.isMultiSinglesMode && !getters.sameStakeForSingles
    // The record is looked up only if exactly one runner remains. With stakes of 5 and 20,
    // removing the first makes 20 the common stake; with two runners left, or none, nothing is
    // carried over.
    const [last, ...others] = kept
    const record = last && others.length === 0 ? state.multiSinglesMetaInfo.get(last) : undefined
    // A field that was only touched counts as edited, too.
    const typed = record?.stakeWasEdited ? getOwnStake(record) : 0
    setSelection(slip, kept)
    singles.updateMultiSinglesMetaInfo()
    if (hadOwnStakes && typed > 0) stakes.safeSetStakeValue(typed)
  }

  function clear() {
    // Stops the synchronisation before the state is emptied. The manual choice of a mode is
    // forgotten as well, so the next second runner can make an express again.
    sync.abandon()
    line.forgetAllRunners()
    freeBets.clearFreeBet()
    state.batchedSlipInfo = null
    state.slipEntryCache = []
    state.betsInfo = new Map()
    state.multiSinglesMetaInfo = new Map()
    state.incorrectSyncState = false
    state.isSlipInfoOutdated = false
    state.itemsAreNotAvailableForCombi = false
    state.betMode = SlipTypeId.SINGLE
    state.betModeWasManuallyChanged = false
    stakes.preset(0)
    clearLocalStorageState()
    // Comes last, so that whatever reacts to the empty selection finds the rest of the slip empty,
    // too.
    setSelection(slip, [])
  }

  return { toggleRunner, removeRunner, removeClosedRunner, keepOnly, clear }
}

export type Selection = ReturnType<typeof useSelection>
