import { loadInBackground, memoize, noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { afterFirstScreen } from '@/core/app/stores/root'
import { useRouterStore, type AppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { RouteName } from '@/core/routing'
import { findDismissal } from '@/ui-kit/overlay/layers'
import {
  isNavigationFailure,
  NavigationFailureType,
  type RouteLocationNormalized,
  type RouteLocationRaw,
} from 'vue-router'
import { redirectByAccess } from './guards/access'
import { createFirstStartGuard } from './guards/firstStart'
import { runPrefetch } from './guards/prefetch'
import { keepStartParameters } from './guards/startParameters'
import { createHistoryBookkeeping } from './historyBookkeeping'
import { updateHistoryEntry, waitForHistoryStep } from './historyEntry'
import type { HistorySteps } from './historySteps'
import { RouteAccess } from './record'

/** What a guard answers: nothing to go on, false to stop, or where to go instead. */
type GuardAnswer = RouteLocationRaw | false | undefined
type Guard = (to: RouteLocationNormalized, from: RouteLocationNormalized) => GuardAnswer | Promise<GuardAnswer>

/** Once for all navigations, or after a gap in the connection the last of them might not be the last described. */
const loadSeoController = memoize(() => loadInBackground(() => import('./guards/seoController')))

/** For search engines; the first screen goes before. */
async function describePage(router: AppRouter, to: RouteLocationNormalized, from: RouteLocationNormalized) {
  await afterFirstScreen()
  const { loadPageSeo } = await loadSeoController()
  await loadPageSeo(router, to, from)
}

/** In this order before every navigation; each sees only what the earlier ones let pass. */
export function addGuards(router: AppRouter, steps: HistorySteps): void {
  const store = useRouterStore()
  const snackbars = useSnackbarsStore()
  const { isLoggedIn } = useIsLoggedIn()
  const bookkeeping = createHistoryBookkeeping(router)
  /** Where the latest navigation leads. */
  let latest: RouteLocationNormalized | undefined
  /** A closed page on the way back, from which the way goes on. */
  let passed: RouteLocationNormalized | undefined

  const follow = (answer: RouteLocationRaw): RouteLocationRaw => {
    let location = answer
    if (steps.isUnderWay()) {
      // In answer to a step in the history a new entry would be a trap: the way back would lead here again and again.
      steps.end()
      const { path, query, hash } = router.resolve(answer)
      location = typeof answer === 'string' ? { path, query, hash, replace: true } : { ...answer, replace: true }
    }
    router.noteRedirect(location)
    return location
  }
  const whileLatest = (check: Guard) => async (to: RouteLocationNormalized, from: RouteLocationNormalized) => {
    // vue-router runs all guards of a navigation that a newer one has overtaken, and follows their answers. It finds
    // out by itself when they let it pass.
    if (to !== latest) return true
    const answer = await check(to, from)
    if (to !== latest) return true
    return answer ? follow(answer) : answer !== false
  }
  const guard = (check: Guard) => router.beforeEach(whileLatest(check))
  const checkAccess = (to: RouteLocationNormalized) =>
    redirectByAccess(to, {
      isLoggedIn: isLoggedIn.value,
      isStepToModal: router.isModalReplaced(),
      wantedRoute: store.getWantedRoute(),
    })

  router.beforeEach((to) => {
    latest = to
  })
  guard(() => {
    const dismiss = steps.isCustomersStepBack() && findDismissal()
    if (!dismiss) return undefined
    // Whoever hears of the dismissal may navigate, and must start from this page: the browser has left it, and comes back
    // once the step is refused.
    void waitForHistoryStep(noop).then(dismiss)
    return false
  })
  guard(createFirstStartGuard())
  guard((to) => {
    snackbars.setConnectionLostRoute(to.fullPath)
    return undefined
  })
  guard(keepStartParameters)
  guard((to, from) => {
    const redirect = checkAccess(to)
    const isOnLogin = redirect && from.name === RouteName.LOGIN
    // Behind the login page may lie pages of a session that has ended. Each would lead to the login page again, and
    // the way back would seem dead.
    if (isOnLogin && steps.isStepBack()) passed = to
    // vue-router does not open the login page a second time, and would forget what the guest wants now.
    if (isOnLogin && to.meta['access'] === RouteAccess.AUTHORIZED) updateHistoryEntry({ toRoute: to.fullPath })
    return redirect
  })
  guard((to, from) => {
    void describePage(router, to, from)
    return undefined
  })
  guard((to, from) => {
    store.setNextRouteName(to.name?.toString())
    bookkeeping.beforeLeaving(from)
    return runPrefetch(router, to, from)
  })
  // The page's step and its code may take long, and a session may have begun or ended meanwhile.
  router.beforeResolve(whileLatest(checkAccess))

  function stayOnPage() {
    snackbars.setConnectionLostRoute('')
    store.setNextRouteName()
    router.processAfterEach()
  }
  router.afterEach((to, from, failure) => {
    // A newer navigation has taken over: the URL and the flags are its own.
    if (isNavigationFailure(failure, NavigationFailureType.cancelled)) return
    if (failure) return stayOnPage()
    snackbars.setConnectionLostRoute('')
    bookkeeping.afterArrival(to, from)
    if (passed && to.redirectedFrom === passed && to.name === RouteName.LOGIN) router.back()
  })
  // Whoever asked for the navigation hears of its failure as well. Nobody has asked for a step in the history or for a URL
  // changed by hand, so the customer is told here.
  router.onError((error: unknown, to) => {
    if (to !== latest) return
    if (steps.isUnderWay()) useEventsBus().emit(AppBusEvent.API_ERROR, { error: convertToBaseError(error) })
    stayOnPage()
  })
}
