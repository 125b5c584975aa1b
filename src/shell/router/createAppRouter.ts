import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useRouterStore, type AppRouter } from '@/core/stores/router'
import { useSnackbarsStore } from '@/core/ui-state/snackbars'
import { useIsLoggedIn } from '@/core/stores/session'
import {
  createRouter,
  createWebHashHistory,
  isNavigationFailure,
  NavigationFailureType,
  type RouteLocationNormalized,
  type RouteLocationRaw,
} from 'vue-router'
import { redirectByAccess } from './guards/access'
import { createFirstStartGuard } from './guards/firstStart'
import { runPrefetch } from './guards/prefetch'
import { loadPageSeo } from './guards/seoController'
import { keepStartParameters } from './guards/startParameters'
import { createHistoryBookkeeping } from './historyBookkeeping'
import { watchLogin } from './loginWatcher'
import { createNavigationVerbs } from './navigationVerbs'
import type { RouteRecord } from './record'
import { toPlatformRoute } from './routeKinds'
import { featureRoutes, mainRoutes } from './table'

/** What a guard answers: nothing to go on, false to stop, or where to go instead. */
export type GuardAnswer = RouteLocationRaw | false | undefined
type Guard = (to: RouteLocationNormalized, from: RouteLocationNormalized) => GuardAnswer | Promise<GuardAnswer>

/** The application's one router. Made after the routing configuration has been loaded, which may move its addresses. */
export function createAppRouter(): AppRouter {
  const platform = createRouter({ history: createWebHashHistory(), routes: [] })
  // The platform's own object grows, so that links and components that inject the router get these verbs too.
  const router = Object.assign(platform, createNavigationVerbs(platform))

  router.setSeoConfigs(useRouterStore().seoConfigs)
  addRoutes(router, mainRoutes)
  router.addRoute({
    name: Symbol('not-found-routes'),
    path: '/:pathMatch(.*)*',
    redirect: () => ({ name: RouteName.ERROR_NOT_FOUND_404, params: {}, replace: true }),
  })
  for (const routes of featureRoutes) addRoutes(router, routes)

  // Whoever asked for a navigation hears of its failure; without a listener the platform would write it down as well.
  router.onError(() => undefined)
  watchLogin(router)
  addGuards(router)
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

/** In this order before every navigation; each sees only what the earlier ones let pass. */
function addGuards(router: AppRouter) {
  const store = useRouterStore()
  const snackbars = useSnackbarsStore()
  const { isLoggedIn } = useIsLoggedIn()
  const bookkeeping = createHistoryBookkeeping(router)

  const follow = (answer: RouteLocationRaw): RouteLocationRaw => {
    let location = answer
    if (store.isPopStateDetected) {
      // In answer to a step in the history a new entry would be a trap: the way back would lead here again and again.
      store.resetPopState()
      const { path, query, hash } = router.resolve(answer)
      location = typeof answer === 'string' ? { path, query, hash, replace: true } : { ...answer, replace: true }
    }
    router.noteRedirect(location)
    return location
  }
  const guard = (check: Guard) =>
    router.beforeEach(async (to, from) => {
      const answer = await check(to, from)
      return answer ? follow(answer) : answer !== false
    })

  guard(createFirstStartGuard())
  guard((to) => {
    snackbars.setConnectionLostRoute(to.fullPath)
    return undefined
  })
  guard(keepStartParameters)
  guard((to) => redirectByAccess(to, { isLoggedIn: isLoggedIn.value, isStepToModal: router.isModalReplaced() }))
  guard((to, from) => {
    void loadPageSeo(router, to, from)
    return undefined
  })
  guard((to, from) => {
    store.setNextRouteName(to.name?.toString())
    bookkeeping.beforeLeaving(from)
    return runPrefetch(router, to, from)
  })

  router.afterEach((to, from, failure) => {
    // A newer navigation has taken over: the address and the flags are its own.
    if (isNavigationFailure(failure, NavigationFailureType.cancelled)) return
    snackbars.setConnectionLostRoute('')
    if (failure) router.processAfterEach()
    else bookkeeping.afterArrival(to, from)
  })
}

/** The platform listens to the address only after its first navigation; a link that arrives earlier would be lost. */
function openLinksDuringStart(router: AppRouter) {
  const open = () => void router.replace(window.location.hash.slice(1) || '/')
  const stop = () => window.removeEventListener('hashchange', open)
  window.addEventListener('hashchange', open)
  router.isReady().then(stop, stop)
}
