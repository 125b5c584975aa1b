/*
 * Keeps the ids of the chosen runners in one shared list, with their parsed form derived from it.
 */
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { parseSlipEntryId, type SlipEntryId } from './slipEntryId'

/** Which runners the customer has put into the slip. The line marks their prices without knowing the slip. */
export const useSlipSelectedEntriesStore = defineStore('slip-selected-entries', () => {
  // A shallow ref notices only a new array, so the list is replaced and not changed in place.
  const selectedEntriesIds = shallowRef<readonly SlipEntryId[]>([])
  const selectedEventsInfo = computed(() => selectedEntriesIds.value.map(parseSlipEntryId))

  function setSelectedEntriesIds(ids: readonly SlipEntryId[]) {
    selectedEntriesIds.value = ids
  }

  function addToSelectedEntriesIds(id: SlipEntryId) {
    // An id already present is left where it is, so adding twice has no effect.
    if (!selectedEntriesIds.value.includes(id)) setSelectedEntriesIds([...selectedEntriesIds.value, id])
  }

  function removeFromSelectedEntriesIds(id: SlipEntryId) {
    setSelectedEntriesIds(selectedEntriesIds.value.filter((selected) => selected !== id))
  }

  return {
    selectedEntriesIds,
    selectedEventsInfo,
    setSelectedEntriesIds,
    addToSelectedEntriesIds,
    removeFromSelectedEntriesIds,
  }
})
