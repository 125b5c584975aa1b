import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { parseSlipEntryId, type SlipEntryId } from './slipEntryId'

/**
 * The little of the slip that the first screen needs. The line marks its prices and the tab bar shows its number from
 * here, so neither loads the slip's own store.
 */
export const useSlipSelectedEntriesStore = defineStore('slip-selected-entries', () => {
  /** The runners in the slip, those that still wait for the server's first answer included. */
  const selectedEntriesIds = shallowRef<readonly SlipEntryId[]>([])
  const selectedEventsInfo = computed(() => selectedEntriesIds.value.map(parseSlipEntryId))
  /** Tapped before the slip's code was there. The customer sees them chosen at once, like all others. */
  const waitingEntriesIds = shallowRef<readonly SlipEntryId[]>([])
  /** What the customer sees as chosen. Every price button on screen looks itself up here. */
  const selectedIdsSet = computed<ReadonlySet<SlipEntryId>>(
    () => new Set([...selectedEntriesIds.value, ...waitingEntriesIds.value]),
  )
  /** The customer's bets that are not settled yet. The slip's store keeps the number up to date. */
  const pendingBetsCount = shallowRef(0)
  /** How often the customer has asked for the slip. A request made before the slip's code is there waits here for it. */
  const openRequests = shallowRef(0)

  function setSelectedEntriesIds(ids: readonly SlipEntryId[]) {
    selectedEntriesIds.value = ids
  }

  function addToSelectedEntriesIds(id: SlipEntryId) {
    if (!selectedEntriesIds.value.includes(id)) setSelectedEntriesIds([...selectedEntriesIds.value, id])
  }

  function removeFromSelectedEntriesIds(id: SlipEntryId) {
    setSelectedEntriesIds(selectedEntriesIds.value.filter((selected) => selected !== id))
  }

  function requestOpen() {
    openRequests.value += 1
  }

  return {
    selectedEntriesIds,
    selectedEventsInfo,
    waitingEntriesIds,
    selectedIdsSet,
    pendingBetsCount,
    openRequests,
    setSelectedEntriesIds,
    addToSelectedEntriesIds,
    removeFromSelectedEntriesIds,
    requestOpen,
  }
})
