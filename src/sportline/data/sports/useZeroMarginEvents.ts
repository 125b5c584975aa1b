import { useSyncState } from '@/core/app/stores/modules'
import { RequestOrder } from '@/core/async'
import { computed, shallowRef, type Ref } from 'vue'
import { useSportEventsStorage } from '../changes/eventsStorage.module'
import { useSportlineEventsChangesListeners } from '../changes/holders'
import { isSportFamilyEquals } from '../records/comparisons'
import { CustomFilter } from '../records/enums'
import { LastUpdateTracker, type SyncOptions } from '../refresh/LastUpdateTracker'
import { useBackgroundRequests } from '../refresh/useBackgroundRequests'
import { usePriceExpiry, withLockedPrices } from '../refresh/usePriceExpiry'
import { getSportlineApiService } from '../service/SportlineApiService'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { sharedComputed } from '../tree/share'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import type { SportElement } from '../tree/types'
import type { SportEventsResponse } from '../wire/types'
import { useSportlineSportsTreeStore } from './sportsTree.store'

/** The zero-margin tab. Its events are loaded while it is selected; otherwise only the counters, which say that it exists. */
export function useZeroMarginEvents(
  selectedSportFamily: Readonly<Ref<string | null>>,
  prepareEventsList: (list: readonly SportElement[]) => readonly SportElement[],
) {
  const settings = useSportlineSettingsStore()
  const tree = useSportlineSportsTreeStore()
  const response = shallowRef<SportEventsResponse | null>(null)

  const updateInterval = computed(() => tree.zeroMarginUpdateInterval)
  const lastUpdate = new LastUpdateTracker({ zeroMarginCounters: loadCounters, zeroMarginEvents: loadEvents })
  const background = useBackgroundRequests({ lastUpdate, updateInterval })
  const { isExpired, hasFailed, renewPrices } = usePriceExpiry(updateInterval, () => {
    lastUpdate.invalidate('zeroMarginEvents')
    getSportlineApiService().separatePriceRequests()
  })
  const order = new RequestOrder()

  const isEnabled = computed(() => settings.isZeroMarginEnabled)
  const isTabSelected = computed(() => isSportFamilyEquals(selectedSportFamily.value, CustomFilter.ZeroMargin))
  const isListLoaded = computed(() => !isEnabled.value || response.value !== null)
  const isLoaded = computed(() => isListLoaded.value || tree.isCountersLoaded)

  const rawList = sharedComputed<readonly SportElement[] | null>(() => {
    if (!isEnabled.value || !response.value) return null
    const shown = isExpired.value ? withLockedPrices(response.value) : response.value
    return new SportEventsListBuilder(shown, settings.parseSportlineSettings).build()
  })
  const isListEmpty = computed(() => !rawList.value?.length)

  async function loadCounters({ silent }: SyncOptions): Promise<void> {
    if (!isEnabled.value || isTabSelected.value) return
    await tree.reloadZeroMarginCounters({ silent })
    lastUpdate.update('zeroMarginCounters')
  }

  async function loadEvents({ silent }: SyncOptions): Promise<void> {
    if (!isEnabled.value || !isTabSelected.value) return
    await renewPrices(async () => {
      const request = getSportlineApiService().loadZeroMarginEvents({ vTag: response.value?.vtag, silent })
      const answer = await order.newestOnly(request)
      if (answer === undefined) return false
      response.value = answer && toHeldResponse(answer)
      lastUpdate.update('zeroMarginEvents')
      return void useSportEventsStorage().actions.updateDataInStorageByResponse({ response: response.value })
    })
  }

  function onInit(): void {
    useSportlineEventsChangesListeners({
      getResponse: () => response.value,
      setResponse: (changed: SportEventsResponse) => (response.value = changed),
    }).onInit()
    useSyncState(() => background.syncState({ silent: true }), updateInterval)
  }

  return {
    isReady: computed(() => (isTabSelected.value ? isListLoaded.value : !isEnabled.value || tree.isCountersLoaded)),
    isLoaded,
    isListLoaded,
    isCountersLoaded: computed(() => tree.isCountersLoaded),
    isLoadFailed: computed(() => hasFailed.value),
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
