import { VerificationType } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import { useDeactivatedFlag } from '@/core/utils/dom'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { computed, onActivated, onBeforeUnmount, shallowRef, watch } from 'vue'
import { useCustomerVerification } from './useCustomerVerification'

export type VerificationScreen = 'service' | 'video' | 'documents'

/** Chooses the way of verification from the customer's record, and leaves the page when none is offered. */
export function useVerificationPage() {
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const user = useUserStore()
  const { isLoggedIn } = useIsLoggedIn()
  const isHidden = useDeactivatedFlag()
  const { isVideoVerificationEnabled, isVerificationStatusActive, isVerificationNavigationItemEnabled } =
    useCustomerVerification()

  const isServiceForced = shallowRef(false)
  const isLeaving = shallowRef(false)
  const doesServiceApply = computed(
    () => customer.verificationType !== VerificationType.INTERNAL && isVerificationStatusActive.value,
  )

  /** None while there is only a loader to show. */
  const screen = computed<VerificationScreen | undefined>((shown) => {
    // A new screen would start, and navigate, behind the page that the customer is reading.
    if (isHidden.value) return shown
    if (!customer.isLoaded || isLeaving.value) return undefined
    if (isServiceForced.value) return 'service'
    if (isVideoVerificationEnabled.value) return 'video'
    return doesServiceApply.value ? 'service' : 'documents'
  })

  function takeForcedType() {
    if (customer.forcedVerificationType !== VerificationType.CUSTOMER_VERIFICATION_SERVICE) return
    customer.setForcedVerificationType(null)
    isServiceForced.value = true
  }
  takeForcedType()
  onActivated(takeForcedType)

  // After a reload or a link the record comes later than the page.
  watch(
    () => customer.isLoaded,
    (isLoaded) => {
      if (!isLoaded || isServiceForced.value || isVerificationNavigationItemEnabled.value) return
      isLeaving.value = true
      router.back()
    },
    { immediate: true },
  )

  watch(
    [doesServiceApply, isVideoVerificationEnabled, () => customer.isLoaded],
    ([applies], [applied, , wasLoaded]) => {
      if (!wasLoaded) return
      // The service's own start makes it apply; that must not take its screen away.
      if (!applies || applied) isServiceForced.value = false
      if (!applied || applies || !isLoggedIn.value || isHidden.value) return
      isLeaving.value = true
      void router.replace({ name: RouteName.PROFILE })
    },
  )

  onBeforeUnmount(() => {
    if (isLoggedIn.value) void user.loadCustomerData(true)
  })

  return { screen }
}
