import { useRootNavigationStore } from '@/core/app/stores/navigation'
import { coverFirstVisit } from '../coverFirstVisit'

interface SegmentLoads {
  isReady: boolean
  setSelectedFilter(filter?: string): void
  initialRequests(): Promise<void>
  syncBackgroundRequests(): void
}

/** Selects the tab and starts the loads, for which the navigation does not wait. */
export function openSegmentPage(routeName: string, store: SegmentLoads, filter: string | undefined): void {
  // At once: selected after the first loads, the tab could take the place of one that was chosen meanwhile.
  store.setSelectedFilter(filter)
  if (store.isReady) {
    store.syncBackgroundRequests()
    useRootNavigationStore().setRouteContentLoaded(routeName)
  } else coverFirstVisit(routeName, store.initialRequests())
}

export const readFilterParameter = (parameter: string | string[] | undefined) =>
  String(parameter ?? '').toLowerCase() || undefined
