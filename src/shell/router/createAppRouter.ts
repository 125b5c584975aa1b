import { useRouterStore, type AppRouter } from '@/core/app/stores/router'
import { createRouter, createWebHashHistory, type RouterMatcher } from 'vue-router'
import { followPlainLinks } from './followPlainLinks'
import { addGuards } from './addGuards'
import { createRouteTable } from './createRouteTable'
import { watchHistorySteps } from './historySteps'
import { watchLogin } from './loginWatcher'
import { createNavigationVerbs } from './navigationVerbs'

/**
 * The application's one router. Made after the routing configuration has been loaded, which may move its addresses; the
 * plain table, made while the server was asked, serves as long as it has moved none.
 */
export function createAppRouter(plainTable: RouterMatcher): AppRouter {
  const { seoConfigs } = useRouterStore()
  const isPlain = [...seoConfigs].every(
    ([name, { path }]) => !path || path === plainTable.getRecordMatcher(name)?.record.path,
  )
  const matcher = isPlain ? plainTable : createRouteTable((name) => seoConfigs.get(name))

  const history = createWebHashHistory()
  const steps = watchHistorySteps(history)
  const vueRouter = createRouter({ history, routes: [], matcher })
  // vue-router's own object grows, so that links and components that inject the router get these verbs too.
  const router = Object.assign(vueRouter, createNavigationVerbs(vueRouter, steps))

  router.setSeoConfigs(seoConfigs)
  watchLogin(router)
  addGuards(router, steps)
  openLinksDuringStart(router)
  followPlainLinks(router)
  return router
}

/** vue-router listens to the URL only after its first navigation; a link that arrives earlier would be lost. */
function openLinksDuringStart(router: AppRouter) {
  const open = () => void router.replace(window.location.hash.slice(1) || '/')
  const stop = () => window.removeEventListener('hashchange', open)
  window.addEventListener('hashchange', open)
  router.isReady().then(stop, stop)
}
