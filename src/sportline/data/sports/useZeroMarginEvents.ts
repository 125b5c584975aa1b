/*
 * Runs two loaders under one update tracker and lets the selected tab decide which of them does
 * any work. An answer with events passes through the price list into a raw tree, and the caller's
 * `prepareEventsList` then narrows that tree for display. Emptiness and availability are judged by
 * the raw tree, so a filter that hides every event does not make the tab disappear.
 */
import { useSyncState } from '@/core/app/stores/modules'
import { computed, type Ref } from 'vue'
import { isSportFamilyEquals } from '../records/comparisons'
import { CustomFilter } from '../records/enums'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { usePriceList } from '../refresh/usePriceList'
import { getSportlineApiService } from '../service/SportlineApiService'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sharedComputed } from '../tree/share'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import type { SportElement } from '../tree/types'
import { useSportlineSportsTreeStore } from './sportsTree.store'

/** The zero-margin tab. Its events are loaded while it is selected; otherwise only the counters, which say that it exists. */
export function useZeroMarginEvents(
  selectedSportFamily: Readonly<Ref<string | null>>,
  prepareEventsList: (list: readonly SportElement[]) => readonly SportElement[],
) {
  const settings = useSportlineSettingsStore()
  const tree = useSportlineSportsTreeStore()

  const updateInterval = computed(() => tree.zeroMarginUpdateInterval)
  // The loaders are hoisted, so they can be named here, but they read constants that are declared
  // further down. They must not run before the setup has reached its end.
  const lastUpdate = new LastUpdateTracker({ zeroMarginCounters: loadCounters, zeroMarginEvents: loadEvents })
  const background = useBackgroundRequests({ lastUpdate, updateInterval })
  const { response, hasFailed, load } = usePriceList({
    updateInterval,
    refresh,
    lastUpdate,
    syncName: 'zeroMarginEvents',
    separateRequests: () => getSportlineApiService().separatePriceRequests(),
  })

  const isEnabled = computed(() => settings.isZeroMarginEnabled)
  const isTabSelected = computed(() => isSportFamilyEquals(selectedSportFamily.value, CustomFilter.ZeroMargin))
  // A disabled feature counts as loaded, because `loadEvents` would never ask for the answer that
  // a page is waiting for.
  const isListLoaded = computed(() => !isEnabled.value || response.value !== null)
  const isLoaded = computed(() => isListLoaded.value || tree.isCountersLoaded)

  // Null means disabled or not answered yet, while an empty array is an answer without events.
  // `zeroMarginEventsList` turns both into an empty list.
  const rawList = sharedComputed<readonly SportElement[] | null>(() => {
    if (!isEnabled.value || !response.value) return null
    return new SportEventsListBuilder(response.value, settings.parseSportlineSettings).build()
  })
  const isListEmpty = computed(() => !rawList.value?.length)

  async function loadCounters({ silent }: SyncOptions): Promise<void> {
    if (!isEnabled.value || isTabSelected.value) return
    await tree.reloadZeroMarginCounters({ silent })
    // Reached only after a successful reload, so neither a failure nor a skipped turn is marked
    // here as an update.
    lastUpdate.update('zeroMarginCounters')
  }

  async function loadEvents({ silent }: SyncOptions): Promise<void> {
    if (!isEnabled.value || !isTabSelected.value) return
    await load((vTag) => getSportlineApiService().loadZeroMarginEvents({ vTag, silent }))
  }

  function refresh(): Promise<void> {
    return background.syncState({ silent: true })
  }

  function onInit(): void {
    useSyncState(refresh, updateInterval)
  }

  // `isReady` wants what the selected tab shows, while `isLoaded` is content with either source.
  // With the counters loaded, the tab selected and no response yet, `isLoaded` is true and
  // `isReady` is false.
  return {
    isReady: computed(() => (isTabSelected.value ? isListLoaded.value : !isEnabled.value || tree.isCountersLoaded)),
    isLoaded,
    isListLoaded,
    isCountersLoaded: computed(() => tree.isCountersLoaded),
    isLoadFailed: hasFailed,
    isZeroMarginEnabled: isEnabled,
    isZeroMarginEventsTabSelected: isTabSelected,
    rawZeroMarginEventsList: rawList,
    zeroMarginEventsList: sharedComputed(() => prepareEventsList(rawList.value ?? [])),
    isZeroMarginEventsListEmpty: isListEmpty,
    isZeroMarginEventsTabAvailable: computed(() => isEnabled.value && (tree.hasZeroMargin || !isListEmpty.value)),
    onInit,
    initialRequests: background.initialRequests,
    syncBackgroundRequests: background.syncBackgroundRequests,
    setBackgroundUpdateEnabled: background.setBackgroundUpdateEnabled,
  }
}
