/*
 * Asks the server twice to refuse a bonus: a preview gives the cost that the dialog shows, and a
 * second request carries the refusal out if the customer confirms. The bonus is derived from the
 * promotion of the moment, and canRefuse follows from it. The visit is remembered before the first
 * request, so an answer that comes after it has ended opens no dialog and refuses nothing.
 */
import { BonusCampaignType, PromotionType, type RefusedBonus } from '@/api'
import { ApiError } from '@/api/client'
import { usePageConfirm } from '@/core/app/ui-state/dialogs'
import { rethrowSessionEnd, showFailure } from '@/core/app/ui-state/outcome'
import { useVisit } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { ModalWidth } from '@/ui-kit/enums'
import { computed, shallowReadonly, shallowRef } from 'vue'
import { useProfileBonusesStore } from '../../campaigns/profileBonuses.store'
import { usePromotionsStore } from '../../promotions/promotions.store'
import type { PromotionRecord } from '../../promotions/records'
import { getRefuseTranslations } from '../../shared/refuseTexts'
import { useWords } from '../../shared/words'

/**
 * A promotion type that is missing here gives no campaign type, so canRefuse stays false for it.
 */
const campaignTypes = new Map<PromotionRecord['promotionType'], BonusCampaignType>([
  [PromotionType.SBC, BonusCampaignType.SPORT],
  [PromotionType.CBC, BonusCampaignType.EGS],
])

/** Refuses the bonus that a promotion has given, once the customer has read what that costs. */
export function useBonusRefusal(getPromotion: () => PromotionRecord) {
  const bonuses = useProfileBonusesStore()
  const words = useWords()
  const { $t } = words
  const confirm = usePageConfirm()
  const rememberVisit = useVisit()

  const isRefusing = shallowRef(false)
  const bonus = computed(() => {
    const { sportBonus, promotionType } = getPromotion()
    const campaignType = campaignTypes.get(promotionType)
    return campaignType && sportBonus?.refuseAvailable ? { bonusId: sportBonus.bonusId, campaignType } : undefined
  })

  function ask(cost: RefusedBonus): Promise<boolean> {
    return confirm({ ...getRefuseTranslations(cost, words), width: ModalWidth.SMALL }, $t('DUV2_BONUSES_REFUSE_BUTTON'))
  }

  async function refuse(): Promise<void> {
    // Taken once, so that the preview and the refusal name the same bonus even if the promotion
    // changes while the dialog is open.
    const refused = bonus.value
    if (!refused || isRefusing.value) return
    const isSameVisit = rememberVisit()
    let isConfirmed = false
    isRefusing.value = true
    try {
      const cost = await bonuses.refuseBonus({ ...refused, preview: true })
      // The visit is checked again after the dialog, which may stay open for long. The catch below
      // reads isConfirmed to tell a failed preview from a failed refusal.
      isConfirmed = isSameVisit() && (await ask(cost)) && isSameVisit()
      if (!isConfirmed) return
      useAnalytics().push('zCampaignRejection', { campaignRejection: true })
      await bonuses.refuseBonus({ ...refused, preview: false })
      // Not awaited: isRefusing ends with the refusal, not with the reload.
      void usePromotionsStore().reloadCustomerPromotions()
    } catch (error) {
      // The application's handler tells of a failed request, but not of a no that came as an ordinary answer.
      if (isConfirmed && error instanceof ApiError) throw error
      rethrowSessionEnd(error)
      if (isSameVisit()) showFailure(error, $t('DUV2_BONUSES_REFUSE_FAILED_TITLE'))
    } finally {
      isRefusing.value = false
    }
  }

  return { canRefuse: computed(() => bonus.value !== undefined), isRefusing: shallowReadonly(isRefusing), refuse }
}
