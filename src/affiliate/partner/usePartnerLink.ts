/*
 * Builds the partner's link from the configured base address and the customer's login, and builds
 * it again when either changes.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useCustomerDataStore } from '@/customer/session'
import { computed } from 'vue'
import { buildAffiliateLink } from './formats'

export function usePartnerLink() {
  const siteConfig = useSiteConfigStore()
  const customer = useCustomerDataStore()
  return computed(() => buildAffiliateLink({ base: siteConfig.linkCdnUrl, login: customer.login }))
}
