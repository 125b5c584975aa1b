/*
 * Declares the pages shown for failures, together with two technical addresses for redirecting and
 * reloading. Each path is a literal and none is a catch-all, so an unknown address does not match
 * /404 by itself.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord } from '../record'

/**
 * The connection-lost and 503 pages share one prefetch step, so a change to it touches both,
 * although one is of the default kind and the other blank.
 */
export const errorsRoutes: readonly RouteRecord[] = [
  {
    kind: 'default',
    name: RouteName.ERROR_NOT_FOUND_404,
    path: '/404',
    component: 'NotFoundErrorRoutePage',
    isFooterHidden: true,
  },
  { kind: 'default', name: RouteName.ERROR_FORBIDDEN_403, path: '/403', component: 'ForbiddenErrorRoutePage' },
  {
    kind: 'default',
    name: RouteName.ERROR_CONNECTION_LOST,
    path: '/connection-lost',
    component: 'ConnectionLostRoutePage',
    prefetch: 'ErrorPagePrefetch',
  },
  {
    kind: 'blank',
    name: RouteName.ERROR_SERVICE_UNAVAILABLE_503,
    path: '/503',
    component: 'TechnicalErrorRoutePage',
    prefetch: 'ErrorPagePrefetch',
  },
  { kind: 'blank', name: RouteName.REDIRECT_SEO, path: '/301', component: 'RedirectSeoRouteComponent' },
  { kind: 'blank', name: RouteName.CURRENT_ROUTE_RELOAD, path: '/reload-route', component: 'ReloadPageRouteComponent' },
]
