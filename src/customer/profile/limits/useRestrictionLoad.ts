import { usePageLoad } from '@/customer/session'
import { computed, shallowRef } from 'vue'
import { useResponsibleGamblingStore } from './responsibleGambling.store'
import type { ParkedChange } from './vocabulary'

/**
 * Loads what a page of limits or the self-exclusion shows, and hands over the change that has waited for the PIN code.
 * What is held from before stays when that fails, unless a change is lost with it: it would look like its outcome.
 */
export function useRestrictionLoad(
  load: (isSameVisit: () => boolean, parked: ParkedChange | undefined) => Promise<void>,
  isHeld: () => boolean,
) {
  const store = useResponsibleGamblingStore()
  const hadParked = shallowRef(false)

  const { isLoading, failure, reload } = usePageLoad((isSameVisit) => {
    // Taken first: when the load fails or the page is left, the change is gone.
    const parked = store.takeParked()
    hadParked.value = parked !== undefined
    return load(isSameVisit, parked)
  })

  return {
    isLoading,
    failure: computed(() => (isHeld() && !hadParked.value ? undefined : failure.value)),
    reload,
  }
}
