/*
 * Loads the slides of one onboarding, follows which of them is shown and moves on or closes at the
 * button. A load fetches slides only when the store holds none for the id, closes the page if
 * there are still none, and otherwise records the customer's setting for that onboarding. Leaving
 * the loyalty onboarding reports how far the customer got.
 */
import { CustomerConfigKey } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { noop } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { usePageLoad, useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { computed, shallowRef } from 'vue'
import { useOwnRouteParam } from '../shared/useOwnRouteParam'
import { OnboardingId, useOnboardingStore } from './onboarding.store'

/** The customer's settings that keep an onboarding from opening by itself again. */
const seenSettings = new Map<string, CustomerConfigKey>([
  [OnboardingId.BONUSES, CustomerConfigKey.HIDE_ON_BOARDING_PAGE],
  [OnboardingId.EGS_LOYALTY_PROGRAM, CustomerConfigKey.HIDE_EGS_LOYALTY_ON_BOARDING_PAGE],
  [OnboardingId.ZARUVEZI, CustomerConfigKey.HIDE_ON_BOARDING_ON_ZARN_SHOP_PAGE],
])

/** The slides of the onboarding that the address names. Without any the page closes itself. */
export function useOnboardingSlides(slideToNextSlide: () => void) {
  const router = useAppRouter()
  const store = useOnboardingStore()

  const id = useOwnRouteParam(RouteName.ONBOARDING, 'id')
  const onboardingSlides = computed(() => store.onboardingItems.get(id.value)?.slides ?? [])
  const activeSlide = shallowRef(0)
  // With three slides this holds at index 2. With none it compares 0 to -1 and stays false.
  const isLastSlide = computed(() => activeSlide.value === onboardingSlides.value.length - 1)

  function close() {
    // A second, impatient tap must not step over the page before.
    if (!router.isPopStateDetected()) router.back()
  }

  const { failure, reload } = usePageLoad(
    async (isSameVisit) => {
      activeSlide.value = 0
      if (onboardingSlides.value.length === 0) await store.getOnboarding({ onboardingId: id.value, withSlides: true })
      // The customer may have left during the request; closing now would step back from some other
      // page.
      if (!isSameVisit()) return
      if (onboardingSlides.value.length === 0) return close()

      const config = seenSettings.get(id.value)
      // Only 'false', in any letter case, stores false; a missing `autoShow` stores true.
      const value = String(router.getQuery('autoShow')).toLowerCase() !== 'false'
      if (config) await useUserStore().setAdditionalPropsUser({ config, value: { value } })
    },
    () => id.value,
  )

  useWhileShown(noop, () => {
    if (id.value !== (OnboardingId.EGS_LOYALTY_PROGRAM as string)) return
    // Counted from one: leaving at index 2 reports 3.
    const onboarding = { closeOnboarding: activeSlide.value + 1 }
    useAnalytics().push('zLoyaltyProgramOnboarding', { loyaltyProgram: { onboarding } })
  })

  function onScroll(event: { activeSlide: number }) {
    // A negative index is ignored, so the last valid slide stays active.
    if (event.activeSlide >= 0) activeSlide.value = event.activeSlide
  }

  return {
    id,
    onboardingSlides,
    isLastSlide,
    failure,
    reload,
    onScroll,
    handleClickSwiperButton: () => (isLastSlide.value ? close() : slideToNextSlide()),
  }
}
