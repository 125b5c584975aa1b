import { AffiliatePartnerStatus } from '@/api'
import { GqlApiServiceError } from '@/api/client'
import { useFirstLoad } from '@/core/app/composables'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { useCustomerDataStore } from '@/customer/session'
import { computed, watch } from 'vue'
import { useAffiliateModule } from '../partner/affiliate.module'
import { isAffiliateStats } from '../partner/guards'
import { AffiliateDateRange } from '../partner/periods'

/** The partner's account has moved to another site. */
const PROFILE_MIGRATED_ERROR = 'NOT_AFFILIATE_PARTNER'

/** Follows the partner status: loads for a partner, and sends a closed or moved one away. */
export function useAffiliateProfile() {
  const router = useAppRouter()
  const isStanding = useIsStanding()
  const customer = useCustomerDataStore()
  const { state, actions } = useAffiliateModule()

  const isActivated = computed(() => customer.affiliatePartnerStatus === AffiliatePartnerStatus.YES)
  const isClosed = computed(() => customer.affiliatePartnerStatus === AffiliatePartnerStatus.CLOSED)
  /** After a cold start the record comes later than the page, and until then everybody's status reads "NO". */
  const isActivationOffered = computed(() => customer.isLoaded && !isActivated.value && !isClosed.value)

  async function load() {
    try {
      await Promise.all([
        actions.getProfileGeneralStats({ page: 0, range: AffiliateDateRange.ThirtyDays }),
        actions.getBonusCodes(),
      ])
    } catch (error) {
      if (!(error instanceof GqlApiServiceError && error.extensions.errorCode === PROFILE_MIGRATED_ERROR)) throw error
      if (isStanding()) await router.replace({ name: RouteName.AFFILIATE_PROFILE_MIGRATED })
    }
  }

  const { failure, retry } = useFirstLoad(load, { when: () => isActivated.value, isFailureDropped: true })
  watch(isClosed, (closed) => closed && router.replace({ name: RouteName.HOME }), { immediate: true })
  watch(() => state.stats, isAffiliateStats)

  return { isActivationOffered, failure, retry }
}
