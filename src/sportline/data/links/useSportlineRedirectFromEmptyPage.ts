import { useAppRouter, useRouterStore, type AppRouter } from '@/core/app/stores/router'
import { noop, Timer } from '@/core/async'
import { isPrerendering } from '@/core/env'
import { isString } from '@/core/guards'
import { shallowRef, watch } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { useSportlineSportsTreeStore } from '../sports/sportsTree.store'
import { resolveSportlinePageIdentifier } from './pageIdentifier'
import { useSportlineRedirectInfoStore } from './redirectInfo.store'
import { findRedirectTarget, type AllowedRedirectTargets, type RedirectTargetKind } from './redirectTarget'

type Page = Pick<RouteLocationNormalized, 'name' | 'params' | 'path'>

export interface RedirectFromEmptyPageOptions {
  /** Outside a component's set-up it must be given. */
  router?: Pick<AppRouter, 'currentRoute' | 'pushRedirect'>
  code?: 301 | 302
  allowedTargets?: AllowedRedirectTargets
  /** The targets that tell the customer of the redirect. */
  canShowRedirectedInfoTargets?: Partial<Record<RedirectTargetKind, boolean>>
  redirectWasHandled?: (wasHandled: true) => void
}

const longestWaitForSports = 10_000

/** Leads from a page without events to the nearest one that has some. One of these serves one visit of a page. */
export function useSportlineRedirectFromEmptyPage({
  router = useAppRouter(),
  code = 301,
  allowedTargets = {},
  canShowRedirectedInfoTargets = {},
  redirectWasHandled,
}: RedirectFromEmptyPageOptions = {}) {
  const tree = useSportlineSportsTreeStore()
  const routes = useRouterStore()
  let page: Page | undefined
  let stopWatching = noop
  let fallback = 0

  function clearTimeout(): void {
    stopWatching()
    Timer.clearTimeout(fallback)
  }

  /** Acts now. Without `make` before it, it leads home. */
  async function redirect(): Promise<void> {
    clearTimeout()
    redirectWasHandled?.(true)
    const from = router.currentRoute.value.name
    const identifier = page ? resolveSportlinePageIdentifier(page) : { sportFamily: '' }
    const { kind, link } = findRedirectTarget(tree.fullSportsList ?? [], identifier, allowedTargets)
    // In place of the empty page, or Back would lead into it again and again.
    const failure = await router.pushRedirect({ ...link, replace: !isPrerendering() }, code)
    if (!failure && canShowRedirectedInfoTargets[kind] && isString(from)) {
      useSportlineRedirectInfoStore().showRedirectWasHandledInfo({ from })
    }
  }

  /**
   * Redirects as soon as the sports are known, but never during a navigation, and only while the empty page is the open
   * one. Prefetch steps give their target; without it the page is the one that is open once no navigation is under way.
   */
  function make(emptyPage?: Page): void {
    clearTimeout()
    page = emptyPage
    const isOverdue = shallowRef(false)

    function check(): void {
      if (routes.nextRouteName) return
      const open = router.currentRoute.value
      page ??= open
      if (open.path !== page.path) clearTimeout()
      else if (tree.isLoaded || isOverdue.value) void redirect()
    }

    // The fallback takes care of a failure.
    if (!tree.isLoaded) tree.reloadFullSportsList({ silent: true, invalidateAfterInterval: 10_000 }).catch(noop)
    fallback = Timer.setTimeout(() => (isOverdue.value = true), longestWaitForSports)
    stopWatching = watch([() => routes.nextRouteName, router.currentRoute, () => tree.isLoaded, isOverdue], check)
    check()
  }

  return { make, redirect, clearTimeout }
}
