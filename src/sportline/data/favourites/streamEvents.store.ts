import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { isSameIdsList } from './lists'

/** The ids of the events that the customer may watch. The module of favourite events fills it. */
export const useCustomerStreamEventsStore = defineStore('sportline-customer-stream-events', () => {
  const settings = useSportlineSettingsStore()
  const held = shallowRef<readonly string[]>([])
  const customerMatchStreamEvents = computed(() => (settings.isLiveStreamEnabled ? held.value : []))
  const streamIds = computed(() => new Set(customerMatchStreamEvents.value))

  function setCustomerMatchStreamEvents(ids: readonly string[]): void {
    // The list comes with every refresh, and whole pages are filtered by it.
    if (!isSameIdsList(held.value, ids)) held.value = ids
  }

  function isStreamAvailable({ id }: { id: string }): boolean {
    return streamIds.value.has(id)
  }

  return { customerMatchStreamEvents, streamIds, setCustomerMatchStreamEvents, isStreamAvailable }
})
