/*
 * Declares the FAQ, from its front page down to a single item, and two feedback addresses. All are
 * of the kind anonymousProfile.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord, titleOf } from '../record'

/**
 * Depth decides between the FAQ pages: /faq/bets gives category 'bets', and /faq/bets/limits adds
 * item 'limits'. Those two have no fixed title and share a top bar instead. Both feedback records
 * open the same component, so only the route tells them apart.
 */
export const faqRoutes: readonly RouteRecord[] = [
  {
    kind: 'anonymousProfile',
    name: RouteName.FAQ,
    path: '/faq',
    component: 'SupportFaqRoutePage',
    prefetch: 'FaqPrefetch',
    title: titleOf('JSP_FAQ_SUPPORT'),
  },
  {
    kind: 'anonymousProfile',
    name: RouteName.FAQ_CATEGORY,
    path: '/faq/:category',
    component: 'SupportFaqCategoryRoutePage',
    topBar: 'SupportFaqCategoryTopBarRouteComponent',
  },
  {
    kind: 'anonymousProfile',
    name: RouteName.FAQ_CATEGORY_ITEM,
    path: '/faq/:category/:item',
    component: 'SupportFaqCategoryItemRoutePage',
    topBar: 'SupportFaqCategoryTopBarRouteComponent',
  },
  {
    kind: 'anonymousProfile',
    name: RouteName.FEEDBACK_RATING,
    path: '/feedback-rating',
    component: 'HeaderFeedbackLegacyRoutePage',
    title: titleOf('DUV2_YOUR_FEEDBACK'),
  },
  {
    kind: 'anonymousProfile',
    name: RouteName.FEEDBACK_LEGACY,
    path: '/feedback-legacy',
    component: 'HeaderFeedbackLegacyRoutePage',
    title: titleOf('DUV2_YOUR_FEEDBACK'),
  },
]
