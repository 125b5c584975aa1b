/*
 * Declares the callback, feedback and support pages, which start-up adds behind the main table as
 * one of the features.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord, titleOf } from '../record'

/**
 * Only the support page asks for the tab bar, and only the callback page has a prefetch step.
 */
export const supportRoutes: readonly RouteRecord[] = [
  {
    kind: 'anonymousProfile',
    name: RouteName.CALLBACK,
    path: '/callback',
    component: 'SupportCallbackRoutePage',
    prefetch: 'CallbackPrefetch',
    title: titleOf('DUV2_CALL_CUSTOMER_SUPPORT'),
  },
  {
    kind: 'anonymousProfile',
    name: RouteName.FEEDBACK,
    path: '/feedback',
    component: 'SupportFeedbackRoutePage',
    title: titleOf('DUV2_ACCESS_CALLBACK'),
  },
  {
    kind: 'anonymousProfile',
    name: RouteName.SUPPORT,
    path: '/support',
    component: 'SupportOptionsListRoutePage',
    title: titleOf('DUV2_JSP_SUPPORT_SERVICE'),
    isTabBarVisible: true,
  },
]
