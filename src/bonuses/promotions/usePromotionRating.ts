import { doPromotionRate, type RatePromotionRequest } from '@/api'
import { getApiClient } from '@/api/client'
import { shallowRef } from 'vue'
import { PromotionLikeChange } from './records'

/** The likes of the open promotion. */
export function usePromotionRating(getOpenedActionUrl: () => string) {
  /** Off after a rating that the server has not taken, until the page opens a promotion and switches it on. */
  const isRateButtonEnabled = shallowRef(true)
  const promotionLikes = shallowRef(0)

  async function promotionRate(options: RatePromotionRequest): Promise<void> {
    const rated = getOpenedActionUrl()
    const { result } = await doPromotionRate(getApiClient(), (data) => data.mutations.promotions.rate, { options })
    if (rated === getOpenedActionUrl()) isRateButtonEnabled.value = result === 'OK'
  }

  return {
    isRateButtonEnabled,
    promotionLikes,
    promotionRate,
    setRateButtonEnabled: (isEnabled: boolean) => void (isRateButtonEnabled.value = isEnabled),
    setInitialLikes: (likes: number) => void (promotionLikes.value = likes),
    setLikes: (change: PromotionLikeChange) =>
      void (promotionLikes.value += change === PromotionLikeChange.INCREASE ? 1 : -1),
  }
}
