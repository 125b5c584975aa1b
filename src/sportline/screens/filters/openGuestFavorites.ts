import type { AppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationRaw } from 'vue-router'

/** What a guest has marked waits for the login, and so does the tab that shows it. */
export function openGuestFavorites(router: AppRouter, tab: RouteLocationRaw): void {
  void router.push({ name: RouteName.LOGIN, state: { toRoute: router.resolve(tab).fullPath } })
}
