/*
 * Declares the promotions list, the details of one promotion, the bonus wallet and the fortune
 * wheel, all as modals. The list and the wallet share their tabs and title.
 */
import { RouteName } from '@/core/routing'
import { titleOf, type RouteRecord } from '../record'

/**
 * The number of segments separates list from details: /promo and /promo/sport open the list, the
 * latter with categoryId 'sport', while /promo/sport/gift opens the details with actionUrl 'gift'.
 */
export const promotionsRoutes: readonly RouteRecord[] = [
  {
    kind: 'modal',
    name: RouteName.PROMOTIONS,
    path: '/promo/:categoryId?',
    component: 'PromotionsRoutePage',
    navigation: 'PromotionsTabsRouteComponent',
    title: titleOf('DUV2_PROMOTIONS_AND_BONUSES'),
    isFooterVisible: true,
  },
  {
    kind: 'modal',
    name: RouteName.PROMOTION_DETAILS,
    path: '/promo/:categoryId/:actionUrl',
    component: 'PromotionDetailsRoutePage',
    topBar: 'PromotionDetailsTopBarRouteComponent',
    isFooterVisible: true,
  },
  {
    kind: 'modal',
    name: RouteName.BONUS_WALLET,
    path: '/bonus-wallet',
    component: 'BonusWalletRoutePage',
    navigation: 'PromotionsTabsRouteComponent',
    title: titleOf('DUV2_PROMOTIONS_AND_BONUSES'),
    isFooterVisible: true,
  },
  {
    kind: 'modal',
    name: RouteName.FORTUNE_WHEEL,
    path: '/fortune-wheel',
    component: 'PromotionsFortuneWheelRoutePage',
    topBar: 'EmptyTopBarRouteComponent',
  },
]
