/*
 * Offers every menu as a computed value, tied to the id of its list in the navigation
 * configuration. The values follow both the configuration and the open route, and hold no data of
 * their own.
 */
import { defineStore } from 'pinia'
import { computed } from 'vue'
import { NavigationConfigId } from './NavigationConfigId'
import { useNavigationItems } from './useNavigationItems'

/** The menus of the frame and of the pages that every visitor can open. */
export const useNavigationItemsStore = defineStore('navigation-items', () => {
  const { getNavigationItems } = useNavigationItems()
  // Marking makes new copies on each call; the computed value hands out the same array until the
  // configuration or the route changes.
  const list = (id: NavigationConfigId) => computed(() => getNavigationItems(id))
  // For menus that show a single entry: further entries are ignored, and an empty list gives
  // `undefined`.
  const firstOf = (id: NavigationConfigId) => computed(() => getNavigationItems(id)[0])

  return {
    topNavigationItems: list(NavigationConfigId.TOP_NAVIGATION),
    tabBarItems: list(NavigationConfigId.BOTTOM_NAVIGATION),
    sidebarLeftTabNavigation: list(NavigationConfigId.SIDEBAR_LEFT_TAB_NAVIGATION),
    promotionCategoriesNavigationItems: list(NavigationConfigId.PROMOTION_CATEGORIES_NAVIGATION),
    bootstrapNavigationItems: list(NavigationConfigId.BOOTSTRAP_NAVIGATION),
    genericInfoNavigationItems: list(NavigationConfigId.GENERIC_INFO_NAVIGATION),
    affiliateNavigation: list(NavigationConfigId.AFFILIATE_PROGRAM_NAVIGATION),
    error404NavigationItems: list(NavigationConfigId.ERROR_404_NAVIGATION),
    affiliateFooterNavigationItem: firstOf(NavigationConfigId.AFFILIATE_PROGRAM_FOOTER_NAVIGATION),
    telegramBotNavigationItem: firstOf(NavigationConfigId.TELEGRAM_BOT_NAVIGATION),
    showcaseItems: list(NavigationConfigId.TOP_SHOWCASE_NAVIGATION),
  }
})
