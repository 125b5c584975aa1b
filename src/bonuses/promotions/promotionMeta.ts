import { RouteName } from '@/core/routing'
import type { RouteLocationRaw } from 'vue-router'
import type { PromotionRecord } from './records'

/** The router throws on an empty parameter, so a promotion without a category borrows one. */
export function promotionLink(
  { actionUrl, categoryId }: Pick<PromotionRecord, 'actionUrl' | 'categoryId'>,
  fallbackCategoryId: string | undefined,
): RouteLocationRaw {
  return {
    name: RouteName.PROMOTION_DETAILS,
    params: { categoryId: categoryId || fallbackCategoryId || 'all', actionUrl },
  }
}

/** One entry of the page meta parameter `promotions`. */
export function toPromotionMeta(promotion: PromotionRecord, promotionUrl: string, promotionLocale: string) {
  const start = new Date(promotion.startDateNumber || NaN)
  return {
    promotionName: promotion.name ?? '',
    promotionDescription: promotion.metaDescription ?? '',
    promotionImage: promotion.shortBannerUrl || promotion.bannerUrl || '',
    promotionUrl,
    promotionDateCreateISO: Number.isNaN(start.getTime()) ? '' : start.toISOString(),
    promotionLocale,
  }
}
