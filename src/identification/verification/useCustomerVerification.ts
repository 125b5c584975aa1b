import { VerificationStatus, VerificationType, VideoVerificationStatus } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useCustomerDataStore } from '@/customer/session'
import { computed } from 'vue'

/** What the customer's record says about verifying the account: whether it is demanded, offered, or done by video. */
export function useCustomerVerification() {
  const customer = useCustomerDataStore()
  const siteConfig = useSiteConfigStore()
  const { STARTED, IN_PROCESS, RETRY, FAILED } = VerificationStatus
  const { NONE, UNKNOWN, PENDING, PASSED } = VideoVerificationStatus

  const isVerificationStatusActive = computed(() =>
    [STARTED, IN_PROCESS, RETRY, FAILED].some((status) => status === customer.verificationStatus),
  )
  /** While this holds, the customer may not withdraw. */
  const isAccountVerificationRequired = computed(
    () => customer.isAdditionalVerificationNeeded || isVerificationStatusActive.value,
  )
  const hasVideoVerification = computed(
    () =>
      siteConfig.isVideoVerificationFeatureEnabled &&
      ![NONE, UNKNOWN, PENDING].some((status) => status === customer.videoVerificationStatus),
  )
  /** A video call is still to be passed, whichever kind of verification was asked for last. */
  const isVideoVerificationDue = computed(
    () =>
      hasVideoVerification.value &&
      Boolean(customer.videoVerificationStatus) &&
      customer.videoVerificationStatus !== PASSED,
  )
  const isVideoVerificationEnabled = computed(
    () =>
      hasVideoVerification.value &&
      customer.latestRequestedVerificationType === (VerificationType.VIDEO_VERIFICATION_SERVICE as string),
  )
  const isVerificationNavigationItemEnabled = computed(
    () => isAccountVerificationRequired.value || customer.showVerification || isVideoVerificationEnabled.value,
  )
  const isShowHintVideoVerificationProfile = computed(
    () => isVideoVerificationEnabled.value && customer.videoVerificationStatus !== PASSED,
  )

  return {
    isVerificationStatusActive,
    isAccountVerificationRequired,
    isVideoVerificationEnabled,
    isVideoVerificationDue,
    isVerificationNavigationItemEnabled,
    isShowHintVideoVerificationProfile,
  }
}
