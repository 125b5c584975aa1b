import { useRouterStore } from '@/core/app/stores/router'
import { markActiveNavigationItems } from './markActiveNavigationItems'
import { useNavigationStore } from './navigation.store'
import type { NavigationConfigId } from './NavigationConfigId'
import type { NavigationItem } from './NavigationItem'

/** The entries of a menu, marked for the page that is open. Read them in a template or a computed value. */
export function useNavigationItems() {
  function getNavigationItems(configId: NavigationConfigId): readonly NavigationItem[] {
    const items = useNavigationStore().navigationConfig[configId] ?? []
    const { realCurrentRouteName } = useRouterStore()
    return realCurrentRouteName ? markActiveNavigationItems(items, realCurrentRouteName) : items
  }

  return { getNavigationItems }
}
