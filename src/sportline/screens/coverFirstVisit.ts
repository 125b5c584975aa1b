import { useRootNavigationStore } from '@/core/app/stores/navigation'

/**
 * Covers a line page on its first visit until what it is about has come or failed. Nothing else may keep a customer from
 * the prices that are there: other parts are asked for silently, and join the page when they come. A failure is left to
 * the global error handler, which tells the customer.
 */
export function coverFirstVisit(routeName: string, mainLoad: Promise<unknown>): void {
  const { setOnlyFirstRouteContentLoading, setRouteContentLoaded } = useRootNavigationStore()
  setOnlyFirstRouteContentLoading(routeName)
  void mainLoad.finally(() => setRouteContentLoaded(routeName))
}
