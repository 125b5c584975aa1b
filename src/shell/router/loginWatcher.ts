import { RouteName } from '@/core/routing'
import { useRouterStore, type AppRouter } from '@/core/app/stores/router'
import { useAuthStore, useIsLoggedIn } from '@/core/app/stores/session'
import { watch } from 'vue'
import { isOnWayIn } from './historyBookkeeping'
import { readHistoryEntry } from './historyEntry'
import { RouteAccess } from './record'

/** Moves the customer off a page that a login or a logout has closed, and ends a login whose page they leave. */
export function watchLogin(router: AppRouter) {
  const store = useRouterStore()

  const goBackOrHome = (delta: number) => {
    if (delta) router.go(delta)
    else void router.replace({ name: RouteName.HOME })
  }

  router.afterEach((to, from, failure) => {
    // A Back key that has only closed a dialog leads nowhere.
    if (!failure && isOnWayIn(from) && to.name !== from.name) useAuthStore().giveUpLogin()
  })

  watch(useIsLoggedIn().isLoggedIn, (isLoggedIn) => {
    const { access, saveRouteOnLogin } = router.currentRoute.value.meta
    if (isLoggedIn && access === RouteAccess.ANONYMOUS && !saveRouteOnLogin) {
      const wanted = readHistoryEntry()?.toRoute
      if (wanted) void router.replace(wanted)
      else goBackOrHome(store.getAuthorizedRouteHistoryDelta())
    }
    if (!isLoggedIn && access === RouteAccess.AUTHORIZED) goBackOrHome(store.getAnonymousRouteHistoryDelta())
  })
}
