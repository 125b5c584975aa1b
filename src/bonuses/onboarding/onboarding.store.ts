import { getOnboarding as requestOnboarding, type Onboarding } from '@/api'
import { getApiClient } from '@/api/client'
import { defineStore } from 'pinia'
import { computed, shallowReactive } from 'vue'

export enum OnboardingId {
  BONUSES = 'bonuses',
  EGS_LOYALTY_PROGRAM = 'egs-loyalty-program',
  ZARUVEZI = 'zaruvezi',
}

interface OnboardingRequest {
  onboardingId?: string
  withSlides?: boolean
  silent?: boolean
}

/** Short series of slides that explain a page. They are the same for everybody, so they outlast a session. */
export const useOnboardingStore = defineStore('onboarding', () => {
  const onboardingItems = shallowReactive(new Map<string, Onboarding>())

  /** All items unless one is named. Slides that are held are never taken away. */
  async function getOnboarding({ onboardingId, withSlides = false, silent = false }: OnboardingRequest) {
    const { items } = await requestOnboarding(
      getApiClient(),
      (data) => data.queries.onboarding.getItems,
      { options: { withSlides, ...(onboardingId && { id: onboardingId }) } },
      { silent },
    )
    for (const item of items) {
      if (!onboardingItems.get(item.id)?.slides?.length) onboardingItems.set(item.id, item)
    }
  }

  return { onboardingItems, onboardingLength: computed(() => onboardingItems.size), getOnboarding }
})
