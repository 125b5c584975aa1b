/*
 * Turns the server's navigation into the tabs and rows of the menu. The active tab's id selects
 * the current tab, from which the search block and both lists of entries are derived; each row
 * joins an entry with its address from the router and, in the primary list, a total of events. All
 * results are computed, so they follow a change of tab, navigation or totals without being called
 * again.
 */
import { isPrerendering } from '@/core/env'
import { RouteName } from '@/core/routing'
import { parseRouteParams, useNavigationItemsStore, type NavigationItem } from '@/core/app/stores/navigation'
import { useAppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useHomeTotalsStore } from '@/sportline/data'
import { resolveTarget } from '@/ui-kit/navigation/resolveTarget'
import { isTabItem, type TabItem } from '@/ui-kit/navigation/tabs'
import { computed, type Ref } from 'vue'
import { findChildren, getAllTabsEntries, getEntries } from './menuEntries'

export interface SidebarMenuItemRecord {
  id: string
  icon: NavigationItem['icon']
  label: string | undefined
  routeName: string | undefined
  props: NavigationItem['props']
  /** None when this version of the application lacks the page. */
  url: string | undefined
  /**
   * Plain digits such as "12416"; a total of 0 becomes undefined as well.
   */
  count: string | undefined
  hideChevron: boolean
}

/** What the menu lists, as the server's menus say it. */
export function useMenuItems(activeTabId: Readonly<Ref<string>>) {
  const router = useAppRouter()
  const navigation = useNavigationItemsStore()
  const siteConfig = useSiteConfigStore()
  const totals = useHomeTotalsStore()

  // The highlight needs both the server's flag and the site's setting.
  const tabItems = computed(() =>
    navigation.sidebarLeftTabNavigation
      .map(({ id, caption, props }) => ({
        id,
        label: caption,
        isPromotionsHighlighted: Boolean(props?.['isPromo'] && siteConfig.isPromotionsHighlightLinkEnabled),
      }))
      .filter((tab): tab is typeof tab & TabItem => isTabItem(tab)),
  )
  // Undefined when no tab has this id; the lists derived from it are then empty.
  const currentTab = computed(() => navigation.sidebarLeftTabNavigation.find(({ id }) => id === activeTabId.value))
  const searchBlock = computed(() => findChildren(currentTab.value, 'isSearch')[0])

  function getUrl({ routeName = '', props }: NavigationItem): string | undefined {
    // Stays empty when parsing throws, so the entry keeps a link to its page without parameters,
    // and one bad entry does not break the whole list.
    let params = {}
    try {
      params = parseRouteParams(props?.['routeParams'])
    } catch {
      // A tap on the entry reports it.
    }
    return resolveTarget(router, { name: routeName, params })?.href
  }

  function getCount({ routeName, props }: NavigationItem): number | undefined {
    if (routeName === RouteName.SPORTLINE_LIVE_EVENTS) return totals.totalLiveCount
    // An entry with parameters, such as one family of sports, shows a part of the line, for which
    // the total would be too high.
    const isWholeLine = routeName === RouteName.SPORTLINE_PREMATCH_EVENTS && !props?.['routeParams']
    return isWholeLine ? totals.totalPrematchCount : undefined
  }

  function mapNavigationItemToMenuItem(item: NavigationItem, count?: number): SidebarMenuItemRecord {
    const { id, icon, routeName, props, caption } = item
    return {
      id,
      icon,
      routeName,
      props,
      label: caption,
      url: getUrl(item),
      count: count ? String(count) : undefined,
      hideChevron: Boolean(props?.['hideChevron']),
    }
  }

  // A snapshot has no one to switch tabs, so it takes the entries of every tab instead of the
  // current one.
  const primaryMenuItems = computed(() =>
    (isPrerendering()
      ? getAllTabsEntries(navigation.sidebarLeftTabNavigation)
      : getEntries(currentTab.value, 'isPrimary')
    ).map((item) => mapNavigationItemToMenuItem(item, getCount(item))),
  )
  const genericMenuItems = computed(() =>
    getEntries(currentTab.value, 'isGeneric').map((item) => mapNavigationItemToMenuItem(item)),
  )

  return { tabItems, searchBlock, primaryMenuItems, genericMenuItems }
}
