import type { RouteLocationRaw } from 'vue-router'
import type { PaymentBonus } from '@/api'
import { RouteName } from '@/core/routing'

export const hasBonusDetails = (bonus: PaymentBonus | undefined) => Boolean(bonus?.actionUrl && bonus.campaignId)

/** The router throws on an empty parameter, so a bonus without a category borrows one. */
export function getBonusDetailsLocation({ categoryId, actionUrl }: PaymentBonus): RouteLocationRaw {
  return { name: RouteName.PROMOTION_DETAILS, params: { categoryId: categoryId || 'all', actionUrl: actionUrl ?? '' } }
}
