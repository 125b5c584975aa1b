import { resetRootStore } from '@/core/app/stores/modules'
import { resetEventsBus, useEventsBus } from '@/core/bus'
import { createPinia, disposePinia, getActivePinia, setActivePinia } from 'pinia'

/** Ends all stores with their refreshes, which would go on beside the next test. The set-up does so after each. */
export function endApp(): void {
  resetRootStore()
  const pinia = getActivePinia()
  if (pinia) disposePinia(pinia)
  resetEventsBus()
  // A task that is still on its way finds new stores. Ended ones would refuse it, and the run would fail for that.
  setActivePinia(createPinia())
}

/** As when the customer closes the application and opens it again: only what the device has stored is left. */
export function restartApp(): void {
  endApp()
  useEventsBus().initialize()
}
