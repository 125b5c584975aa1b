/*
 * Tells whether a promotion's bonus can be refused and carries the refusal out. The question comes
 * first; only after a yes are analytics told and the bonus refused, with the reload of the
 * customer's promotions handed along.
 */
import { BonusCampaignType, PromotionType } from '@/api'
import { useAnalytics } from '@/device/services/analytics'
import { computed, shallowReadonly, shallowRef } from 'vue'
import { usePromotionsStore } from '../../promotions/promotions.store'
import type { PromotionRecord } from '../../promotions/records'
import { useRefusal } from '../../shared/useRefusal'

/**
 * A promotion type that is not listed here offers no refusal, whatever refuseAvailable says.
 */
const campaignTypes = new Map<PromotionRecord['promotionType'], BonusCampaignType>([
  [PromotionType.SBC, BonusCampaignType.SPORT],
  [PromotionType.CBC, BonusCampaignType.EGS],
])

/** Refuses the bonus that a promotion has given. */
export function useBonusRefusal(getPromotion: () => PromotionRecord) {
  const refusal = useRefusal()

  const isRefusing = shallowRef(false)
  const bonus = computed(() => {
    const { sportBonus, promotionType } = getPromotion()
    const campaignType = campaignTypes.get(promotionType)
    return campaignType && sportBonus?.refuseAvailable ? { bonusId: sportBonus.bonusId, campaignType } : undefined
  })

  async function refuse(): Promise<void> {
    // Read once, so that the question and the refusal concern the same bonus even if the promotion
    // changes in between.
    const refused = bonus.value
    if (!refused || isRefusing.value) return
    isRefusing.value = true
    try {
      if (!(await refusal.ask(refused))) return
      useAnalytics().push('zCampaignRejection', { campaignRejection: true })
      await refusal.refuse(refused, usePromotionsStore().reloadCustomerPromotions)
    } finally {
      // Also reached when the customer declines, so the button can be used again.
      isRefusing.value = false
    }
  }

  return { canRefuse: computed(() => bonus.value !== undefined), isRefusing: shallowReadonly(isRefusing), refuse }
}
