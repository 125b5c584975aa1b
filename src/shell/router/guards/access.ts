import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { RouteAccess } from '../record'

interface Visitor {
  isLoggedIn: boolean
  isStepToModal: boolean
  /** What sent a guest to the login page that the browser's present entry holds. */
  wantedRoute?: string | undefined
}

/** Where a page leads that the customer may not open; nothing when it may open. */
export function redirectByAccess(
  to: Pick<RouteLocationNormalized, 'name' | 'meta' | 'fullPath'>,
  { isLoggedIn, isStepToModal, wantedRoute }: Visitor,
): RouteLocationRaw | undefined {
  const access = to.meta['access']
  if (!to.name) return { name: RouteName.ERROR_NOT_FOUND_404 }
  if (access === RouteAccess.FORBIDDEN) return { name: RouteName.ERROR_FORBIDDEN_403 }
  // On its way to the page that it opens, the router passes one that it leaves again at once.
  if (isStepToModal || !access) return undefined
  // A login in another language starts the application anew, still on the login page.
  if (isLoggedIn) return access === RouteAccess.AUTHORIZED ? undefined : (wantedRoute ?? { name: RouteName.HOME })
  return access === RouteAccess.ANONYMOUS ? undefined : { name: RouteName.LOGIN, state: { toRoute: to.fullPath } }
}
