/*
 * Pushes a location only if the router allows it; otherwise it calls `onAbort` and resolves
 * without touching the history. `beforeNavigation` is awaited first, so a rejection there prevents
 * the push.
 */
import type { AppRouter } from '@/core/app/stores/router'
import type { RouteLocationRaw } from 'vue-router'

export interface NavigateOptions {
  beforeNavigation?: () => unknown
  /** The location is where the customer is already. */
  onAbort?: () => void
}

export async function navigateIfAllowed(
  router: Pick<AppRouter, 'canNavigateTo' | 'push'>,
  location: RouteLocationRaw,
  { beforeNavigation, onAbort }: NavigateOptions = {},
): Promise<void> {
  if (!router.canNavigateTo(location)) return onAbort?.()
  await beforeNavigation?.()
  await router.push(location)
}
