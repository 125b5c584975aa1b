/*
 * Narrows the configured navigation entries to those that one predicate lets through, and
 * publishes the results as computed lists. The sidebar list tests the top-level entries
 * themselves, while the two grouped lists test the children of each group. The predicate reads the
 * stores during the computation, so a change of reactive state there updates the menus without a
 * call from outside.
 */
import { NavigationConfigId, useNavigationItems, type NavigationItem } from '@/core/app/stores/navigation'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RouteName } from '@/core/routing'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { useCustomerVerification } from '@/identification'
import { defineStore } from 'pinia'
import { computed } from 'vue'

/** The menus of the profile and of the settings, without the entries that are not for this customer. */
export const useUserNavigationStore = defineStore('user-navigation', () => {
  const user = useUserStore()
  const customer = useCustomerDataStore()
  const siteConfig = useSiteConfigStore()
  const { getNavigationItems } = useNavigationItems()
  const { isVerificationNavigationItemEnabled } = useCustomerVerification()

  function isOffered({ routeName, props }: NavigationItem): boolean {
    // Stands before the route tests, so an entry with this flag needs the accepted terms wherever
    // it leads, and must then still pass the test of its route.
    if (props?.['isZaruVezi'] === true && !user.isBonusTermsAccepted) return false
    if (routeName === RouteName.CUSTOMER_VERIFICATION) return isVerificationNavigationItemEnabled.value
    if (routeName === RouteName.TWO_FACTOR_AUTHENTICATION) return customer.g2svFeatureStatus
    if (routeName === RouteName.CUSTOMER_SUBSCRIPTIONS) return siteConfig.isSubscriptionBlockEnabled
    return true
  }

  // A group that has no children is dropped, but one whose children are all refused stays with an
  // empty list. The group itself is not tested, and the copy leaves the configured one unchanged.
  const groupsOf = (id: NavigationConfigId) =>
    computed(() =>
      getNavigationItems(id).flatMap((group) =>
        group.children?.length ? [{ ...group, children: group.children.filter(isOffered) }] : [],
      ),
    )

  return {
    profileSidebarNavigation: computed(() =>
      getNavigationItems(NavigationConfigId.PROFILE_NAVIGATION).filter(isOffered),
    ),
    userPhoneProfileNavigation: groupsOf(NavigationConfigId.PROFILE_NAVIGATION),
    userProfileSettingsNavigation: groupsOf(NavigationConfigId.PROFILE_SETTINGS_NAVIGATION),
  }
})
