/*
 * Derives one reactive flag from the customer store, true when extra verification is demanded or a
 * verification is still open.
 */
import { VerificationStatus } from '@/api'
import { useCustomerDataStore } from '@/customer/session'
import { computed } from 'vue'

/** Must the customer show their documents before they may withdraw? */
export function useCustomerVerification() {
  const customer = useCustomerDataStore()
  const { STARTED, IN_PROCESS, RETRY, FAILED } = VerificationStatus

  // A status outside these four, or none at all, counts as not open.
  const isVerificationOpen = computed(() =>
    [STARTED, IN_PROCESS, RETRY, FAILED].some((status) => status === customer.verificationStatus),
  )
  const isAccountVerificationRequired = computed(
    () => customer.isAdditionalVerificationNeeded || isVerificationOpen.value,
  )

  return { isAccountVerificationRequired }
}
