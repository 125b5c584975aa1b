import { resetRootStore } from '@/core/app/stores/modules'
import { resetEventsBus, useEventsBus } from '@/core/bus'
import { createPinia, getActivePinia, getStores, setActivePinia } from 'pinia'

/**
 * Ends all stores with their refreshes, which would go on beside the next test. The set-up does so after each. The Pinia
 * stays: a task that is still on its way makes its own one active again, and must find new stores there.
 */
export function endApp(): void {
  resetRootStore()
  const pinia = getActivePinia() ?? createPinia()
  for (const store of getStores(pinia)) store.$dispose()
  pinia.state.value = {}
  setActivePinia(pinia)
  resetEventsBus()
}

/** As when the customer closes the application and opens it again: only what the device has stored is left. */
export function restartApp(): void {
  endApp()
  useEventsBus().initialize()
}
