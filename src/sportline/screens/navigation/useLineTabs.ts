import { useRootNavigationStore, type NavigationItem } from '@/core/app/stores/navigation'
import { useAppRouter } from '@/core/app/stores/router'
import { waitBrowserRedraw } from '@/core/utils/dom'
import { navigateIfAllowed, resolveSportlinePageLinkByRouteName, useSportlineNavigationStore } from '@/sportline/data'
import { getMenuEntryLocation } from '@/ui-kit/navigation/tabs'
import { nextTick } from 'vue'

/** Opens the page of a tab above the line. */
export function useLineTabs() {
  const router = useAppRouter()
  const rootNavigation = useRootNavigationStore()
  const lineNavigation = useSportlineNavigationStore()

  /** The first visit of a line page is heavy: the tapped tab is drawn as active before that work begins. */
  async function prepareFirstVisit(routeName: string): Promise<void> {
    if (routeName in rootNavigation.isRouteContentLoading) return
    rootNavigation.setOnlyFirstRouteContentLoading(routeName)
    await waitBrowserRedraw()
    await nextTick()
    await waitBrowserRedraw()
  }

  async function openTab(item: NavigationItem): Promise<void> {
    if (item.props?.['isSportline']) {
      const link = resolveSportlinePageLinkByRouteName(item.routeName, lineNavigation.activePageFilter)
      return navigateIfAllowed(router, link, {
        beforeNavigation: () => prepareFirstVisit(link.name),
        // Goes nowhere, but ends like a navigation, which takes the mark off the tapped tab.
        onAbort: () => void router.replace(link),
      })
    }
    await router.push(getMenuEntryLocation(item))
  }

  return { openTab }
}
