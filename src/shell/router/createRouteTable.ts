import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import type { RouteSeoConfig } from '@/core/app/stores/router'
import { createRouterMatcher, type RouterMatcher } from 'vue-router'
import type { RouteRecord } from './record'
import { toVueRoute } from './routeKinds'
import { featureRoutes, mainRoutes } from './table'

/** All addresses of the application; the server may have moved some. */
export function createRouteTable(findSeoConfig?: (name: string) => RouteSeoConfig | undefined): RouterMatcher {
  const table = createRouterMatcher([], {})

  function add(record: RouteRecord) {
    const seoConfig = findSeoConfig?.(record.name)
    try {
      table.addRoute(toVueRoute(record, seoConfig))
    } catch (error) {
      // One bad pattern of the server must not cost the customer the whole application.
      if (!seoConfig?.path) throw error
      logger.warn(`The server's address of the page "${record.name}" is no valid pattern`, error)
      table.addRoute(toVueRoute(record))
    }
  }

  mainRoutes.forEach(add)
  table.addRoute({
    name: Symbol('not-found-routes'),
    path: '/:pathMatch(.*)*',
    redirect: () => ({ name: RouteName.ERROR_NOT_FOUND_404, params: {}, replace: true }),
  })
  featureRoutes.flat().forEach(add)
  return table
}
