import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useRouterStore, type AppRouter } from '@/core/stores/router'
import { createRouter, createWebHashHistory } from 'vue-router'
import { addGuards } from './addGuards'
import { watchHistorySteps } from './historySteps'
import { watchLogin } from './loginWatcher'
import { createNavigationVerbs } from './navigationVerbs'
import type { RouteRecord } from './record'
import { toPlatformRoute } from './routeKinds'
import { featureRoutes, mainRoutes } from './table'

/** The application's one router. Made after the routing configuration has been loaded, which may move its addresses. */
export function createAppRouter(): AppRouter {
  const history = createWebHashHistory()
  const steps = watchHistorySteps(history)
  const platform = createRouter({ history, routes: [] })
  // The platform's own object grows, so that links and components that inject the router get these verbs too.
  const router = Object.assign(platform, createNavigationVerbs(platform, steps))

  router.setSeoConfigs(useRouterStore().seoConfigs)
  addRoutes(router, mainRoutes)
  router.addRoute({
    name: Symbol('not-found-routes'),
    path: '/:pathMatch(.*)*',
    redirect: () => ({ name: RouteName.ERROR_NOT_FOUND_404, params: {}, replace: true }),
  })
  for (const routes of featureRoutes) addRoutes(router, routes)

  watchLogin(router)
  addGuards(router, steps)
  openLinksDuringStart(router)
  return router
}

function addRoutes(router: AppRouter, records: readonly RouteRecord[]) {
  for (const record of records) {
    try {
      router.addRoute(toPlatformRoute(record, router.getSeoConfig(record.name)))
    } catch (error) {
      // One bad pattern of the server must not cost the customer the whole application.
      if (!router.getSeoConfig(record.name)?.path) throw error
      logger.warn(`The server's address of the page "${record.name}" is no valid pattern`, error)
      router.addRoute(toPlatformRoute(record))
    }
  }
}

/** The platform listens to the address only after its first navigation; a link that arrives earlier would be lost. */
function openLinksDuringStart(router: AppRouter) {
  const open = () => void router.replace(window.location.hash.slice(1) || '/')
  const stop = () => window.removeEventListener('hashchange', open)
  window.addEventListener('hashchange', open)
  router.isReady().then(stop, stop)
}
