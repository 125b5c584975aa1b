/*
 * Derives from the shared slip state which runners are in the slip, which kinds of bet they allow
 * and whether the customer must accept changes. Runners come from two places: the server's last
 * answer and the queue of those added since, and several getters join the two. The bet types and
 * size limits are read from the first slip of that answer. Everything is computed, so it follows
 * the state without any call, and the screen getters build on the result.
 */
import { SlipEntryStatus, SlipStatus, SlipTypeId, type SlipEntry } from '@/api'
import { useRootStore } from '@/core/app/stores/root'
import { logger } from '@/core/logging'
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { isSlipTypeList } from '../checks'
import type { SystemOption } from '../records'
import {
  getAllSlipEntries,
  getFirstSlipInfo,
  hasEntryStatus,
  hasEventTwice,
  isBlockingEntryStatus,
  uniqueById,
} from '../rules/entries'
import { combineEntryInfo } from '../rules/oddsPolicy'
import { areBankersAvailable, fitsBetMode, getBetModeOfCode } from '../rules/slipType'
import { useSlipSelectedEntriesStore } from '../selectedEntries.store'
import type { Conditions } from './conditions'
import type { SlipState } from './state'

/** What the slip holds, which bets can be made of it, and what has changed under the customer's hands. */
export function useRunnerGetters(state: SlipState, { isMultisinglesEnabled, priceChangePolicy }: Conditions) {
  const root = useRootStore()
  // storeToRefs keeps the link to the store: destructuring the store itself would yield a plain
  // array that no longer follows the selection.
  const { selectedEntriesIds } = storeToRefs(useSlipSelectedEntriesStore())

  const combiOrFirstSlip = computed(() => getFirstSlipInfo(state.batchedSlipInfo))
  const slipEntries = computed(() => getAllSlipEntries(state.batchedSlipInfo))
  const allEntries = computed(() => uniqueById([...slipEntries.value, ...state.slipEntryCache]))
  // Reads the state when it is called, inside the two computed lists below. A new stake, bet info
  // or price policy therefore rebuilds both of them.
  const combine = (entry: SlipEntry) =>
    combineEntryInfo(entry, {
      betsInfo: state.betsInfo,
      stakes: state.multiSinglesMetaInfo,
      policy: priceChangePolicy.value,
    })
  const combinedEntriesInfo = computed(() => slipEntries.value.map(combine))
  const combinedCachedEntriesInfo = computed(() => state.slipEntryCache.map(combine))

  // Both conditions are needed: one selected runner in SINGLE mode is an ordinary single with the
  // common stake, and a second one makes it several singles.
  const isMultiSinglesMode = computed(() => state.betMode === SlipTypeId.SINGLE && selectedEntriesIds.value.length > 1)
  // A plain sum of answered and queued runners: three answered and one waiting make 4. Selection
  // compares it with the size limit before adding another.
  const slipEventsCount = computed(() => slipEntries.value.length + state.slipEntryCache.length)
  // Leaves out runners whose market status blocks them, so with several singles the displayed
  // count can be lower than slipEventsCount.
  const multiSinglesUiCount = computed(
    () => allEntries.value.filter(({ marketStatus }) => !isBlockingEntryStatus(marketStatus)).length,
  )

  const slipType = computed(() => combiOrFirstSlip.value?.slipType || null)
  const offeredTypes = computed(() => combiOrFirstSlip.value?.slipTypes)
  // A malformed list is treated as an empty one, which leaves no bet modes and no system options
  // on offer. The error is logged when the value is computed, not each time it is read.
  const slipTypes = computed(() => {
    const types = offeredTypes.value ?? []
    if (isSlipTypeList(types)) return types
    logger.error('Malformed slip types')
    return []
  })

  // A limit of 0 becomes null just as a missing one does, and null means that there is no limit.
  const maxSlipSize = computed(() => combiOrFirstSlip.value?.maxSlipSize || null)
  const maxSystemSize = computed(() => combiOrFirstSlip.value?.maxSystemSize || null)
  // The limit itself still fits: with a size of 8, eight runners pass and nine do not. Only
  // answered runners are counted, not those in the queue.
  const fitsInto = (size: number | null) => size === null || slipEntries.value.length <= size
  const oneEventAddedInSlipMultipleTimes = computed(() => hasEventTwice(selectedEntriesIds.value))
  // Both obstacles rule out express and system alike: two runners of one event, seen at once from
  // the selected ids, and the flag in the state, which removing a runner resets.
  const canBeCombined = computed(() => !oneEventAddedInSlipMultipleTimes.value && !state.itemsAreNotAvailableForCombi)

  // Several singles are accepted one by one, on their cards.
  const marketsChanged = computed(
    () => !isMultiSinglesMode.value && combiOrFirstSlip.value?.status === SlipStatus.MARKETS_CHANGED,
  )
  // One answered entry outside the chosen price policy is enough. Queued entries are not looked
  // at.
  const pricesChanged = computed(
    () => !isMultiSinglesMode.value && combinedEntriesInfo.value.some((entry) => !entry.matchedPriceChangePolicy),
  )
  const mustAcceptChanges = computed(() => marketsChanged.value || pricesChanged.value)

  // The three mode flags differ in their limits. Singles and express use maxSlipSize, system uses
  // maxSystemSize, and without multisingles the single mode is open for at most one selected
  // runner.
  return {
    combiOrFirstSlip,
    slipEntries,
    allEntries,
    combinedEntriesInfo,
    combinedCachedEntriesInfo,
    slipEventsCount,
    multiSinglesUiCount,
    displayedSlipEventsCount: computed(() =>
      isMultiSinglesMode.value ? multiSinglesUiCount.value : slipEventsCount.value,
    ),
    maxSlipSize,
    oneEventAddedInSlipMultipleTimes,

    slipType,
    slipTypes,
    isMultiSinglesMode,
    matchedBetMode: computed(() => getBetModeOfCode(slipType.value, state.singleSlipTypeCode)),
    availableBetModes: computed(() => slipTypes.value.map(({ typeId }) => typeId)),
    isBetModeMatchesSlipTypes: computed(() =>
      fitsBetMode(state.betMode, slipEventsCount.value, isMultisinglesEnabled.value),
    ),
    singleModeAvailable: computed(() =>
      isMultisinglesEnabled.value ? fitsInto(maxSlipSize.value) : selectedEntriesIds.value.length <= 1,
    ),
    expressModeAvailable: computed(() => canBeCombined.value && fitsInto(maxSlipSize.value)),
    systemModeAvailable: computed(() => canBeCombined.value && fitsInto(maxSystemSize.value)),
    systemOptions: computed<SystemOption[]>(() =>
      slipTypes.value
        .filter(({ typeId }) => typeId === SlipTypeId.SYSTEM)
        .map(({ code, shortName, name }) => ({ value: code, label: shortName || name || '' })),
    ),
    bankersAvailable: computed(() => areBankersAvailable(state.betMode, slipEntries.value.length)),
    bankersLimitReached: computed(() => {
      // A missing maxBankers, or one of 0, sets no limit. With 2 allowed, the second banker makes
      // this true. Unaccepted changes make it true as well, whatever the count.
      const bankerCount = slipEntries.value.filter(({ banker }) => banker).length
      return mustAcceptChanges.value || bankerCount >= (combiOrFirstSlip.value?.maxBankers || Infinity)
    }),

    marketsChanged,
    pricesChanged,
    mustAcceptChanges,
    hasLimitError: computed(() => hasEntryStatus(slipEntries.value, SlipEntryStatus.LIMIT)),
    warningMessage: computed(() => (isMultiSinglesMode.value ? '' : (combiOrFirstSlip.value?.message ?? ''))),
    /** What the slip shows is not yet the server's word on the bet that it holds. */
    isSyncInProgress: computed(
      () => state.isSyncing || state.incorrectSyncState || state.isSlipInfoOutdated || state.slipEntryCache.length > 0,
    ),
    slipTraceLines: computed(() =>
      root.isDevIP ? (state.batchedSlipInfo?.slipEntries.map(({ trace }) => trace?.lines ?? []) ?? null) : null,
    ),
  }
}

export type RunnerGetters = ReturnType<typeof useRunnerGetters>
