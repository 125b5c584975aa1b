/*
 * Declares the profile pages for bonuses, the loyalty program with its shop, and the history of
 * transactions. The records are plain data: mainRoutes spreads them into the main table, and other
 * code reaches a page by its RouteName. A page has a fixed title, a top bar of its own, or both.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord, titleOf } from '../record'

/**
 * The names of path parameters are a contract with whoever navigates by name. For bet 42,
 * getBetDetailsRoute gives group 'bet' and id '42' and leaves out the optional accountType, which
 * makes /customer/history/transaction/bet/42. Renaming :group or :id here without changing it
 * there breaks that link.
 */
export const bonusesAndHistoryRoutes: readonly RouteRecord[] = [
  {
    kind: 'profile',
    name: RouteName.BONUSES,
    path: '/bonuses',
    component: 'ProfileBonusesRouteComponent',
    topBar: 'ProfileBonusesTopBarRouteComponent',
    props: true,
    title: titleOf('DUV2_BONUSES_TITLE'),
  },
  {
    kind: 'profile',
    name: RouteName.BONUS_CODE_ENTER,
    path: '/bonus-code-enter',
    component: 'BonusCodeInputRouteComponent',
    title: titleOf('DUV2_ENTER_BONUS_CODE_TITLE'),
  },
  {
    kind: 'profile',
    name: RouteName.BONUS_WITHDRAWALS,
    path: '/bonus-withdrawals',
    component: 'BonusWithdrawalsRoutePage',
    title: titleOf('JSP_ENCASH_MOBILE_TITLE'),
  },
  {
    kind: 'profile',
    name: RouteName.LOYALTY_PROGRAM,
    path: '/profile/loyalty-program',
    component: 'BonusLoyaltyProgramRoutePage',
    title: titleOf('DUV2_LOYALTY_PROGRAM'),
  },
  {
    kind: 'profile',
    name: RouteName.SHOP_ITEM_DETAILS,
    path: '/shop/:itemId',
    component: 'BonusLoyaltyShopDetailsRoutePage',
    topBar: 'BonusLoyaltyShopDetailsTopBarRouteComponent',
    props: true,
    title: titleOf('DUV2_LOYALTY_PROGRAM'),
  },
  {
    kind: 'profile',
    name: RouteName.CUSTOMER_TRANSACTIONS_HISTORY,
    path: '/customer/history',
    component: 'CustomerHistoryListRouteComponent',
    title: titleOf('DUV2_TRANSACTION_HISTORY'),
  },
  {
    kind: 'profile',
    name: RouteName.CUSTOMER_HISTORY_TRANSACTION_DETAILS,
    path: '/customer/history/transaction/:group/:id/:accountType?',
    component: 'CustomerHistoryDetailsRouteComponent',
    topBar: 'CustomerHistoryTopBarRouteComponent',
  },
]
