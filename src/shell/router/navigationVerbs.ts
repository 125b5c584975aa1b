/*
 * Supplies the navigation methods that the application's router has beyond vue-router's own, or in
 * their place. Push and replace hand the location to vue-router and then record in `started` how
 * the navigation began. Guards and the history bookkeeping read that record through `isReplaced`,
 * `isModalReplaced` and `doSaveScrollPosition` until `processAfterEach` clears it. Steps back go
 * through `HistorySteps`, so that they count as the application's own and not as the customer's.
 */
import { isPrerendering } from '@/core/env'
import { QueryParameterName, RouteName } from '@/core/routing'
import { createRouteUrlResolver, useRouterStore, type AppRouter, type RouteSeoConfig } from '@/core/app/stores/router'
import type { RouteLocationRaw, Router } from 'vue-router'
import { readHistoryEntry, waitForHistoryStep } from './historyEntry'
import type { HistorySteps } from './historySteps'
import { withoutPrerenderParameters } from './prerenderParameters'

/** What the application's router can do beyond vue-router's, or in place of it. */
export type NavigationVerbs = Omit<AppRouter, keyof Router> & Pick<AppRouter, 'push' | 'replace' | 'back' | 'go'>

const home = { name: RouteName.HOME }

/**
 * Only an object with `replace: true` counts; a location given as a string is a push.
 */
const isReplacement = (location: unknown): boolean =>
  typeof location === 'object' && location !== null && (location as { replace?: boolean }).replace === true

export function createNavigationVerbs(vueRouter: Router, steps: HistorySteps): NavigationVerbs {
  // Read once here, so that the verbs of the same names below reach vue-router's functions and
  // never themselves.
  const { push, replace, resolve, currentRoute } = vueRouter
  const { go } = steps
  const store = useRouterStore()
  /** How the navigation under way was started. */
  const started = { replaced: false, modalReplaced: false, saveScrollPosition: false }
  let seoConfigs: ReadonlyMap<string, RouteSeoConfig> = new Map()

  function endStep() {
    steps.end()
    store.resetPopState()
  }

  /** A navigation takes over from one that is still under way, and from a step in the history that had begun. */
  function begin(replaced: boolean, saveScrollPosition = false) {
    Object.assign(started, { replaced, saveScrollPosition })
    endStep()
  }

  const verbs: NavigationVerbs = {
    async push(to, { cancelOnPopstate = false, saveScrollPosition = false } = {}) {
      // This has to be asked before `begin`, which ends the step and would make the answer false
      // every time.
      if (cancelOnPopstate && steps.isUnderWay()) return undefined
      // vue-router refuses an unknown page at once, and then nothing has begun.
      const navigation = push(to)
      begin(isReplacement(to), saveScrollPosition)
      return navigation
    },
    async replace(to) {
      const navigation = replace(to)
      // Guards run only after this synchronous part, so they already find the flag set.
      begin(true)
      return navigation
    },
    go,
    // vue-router keeps the previous URL of an entry in `back`. Where there is none, a step back
    // could leave the application, so the fallback takes the entry's place.
    back(fallback = home) {
      if (readHistoryEntry()?.back) go(-1)
      else void verbs.replace(fallback)
    },
    // Resolves once the browser has taken the step, not when the page has arrived. The fallback is
    // not waited for at all.
    async backAsync(fallback = home) {
      if (readHistoryEntry()?.back) await waitForHistoryStep(() => go(-1))
      else void verbs.replace(fallback)
    },
    forceBack(fallback) {
      const entry = readHistoryEntry()
      if (!entry) return go(-2)
      // Frames lengthen the browser's history without a navigation of the router. If the entry was
      // written at length 5 and the length is now 7, two entries were added and the step is -3. An
      // entry without a stored length counts as having none added.
      const addedByFrames = window.history.length - (entry.historyLength ?? window.history.length)
      if (entry.back && addedByFrames > 0) go(-1 - addedByFrames)
      else verbs.back(fallback)
    },
    async closeModal() {
      const delta = store.getModalRouteHistoryDelta()
      // A negative delta leads back to a page below the modal ones. Without one, a page with a top
      // bar gives way to the home page, and on other pages nothing happens.
      if (delta < 0) await waitForHistoryStep(() => go(delta))
      else if (store.isCurrentRouteHasTopBar) await verbs.replace(home)
    },
    async replaceModal(to) {
      // The last of the pages stays, for the new one to take its place.
      const delta = store.getModalRouteHistoryDelta() + 1
      if (delta < 0) {
        // Set before the step, because the navigation that answers the step may ask for it. With a
        // store delta of -3 the step is -2; with -1 there is no step and the page is replaced
        // directly.
        started.modalReplaced = true
        await waitForHistoryStep(() => go(delta))
      }
      // `begin` leaves this flag alone, so it would otherwise still be set while the new page
      // opens.
      started.modalReplaced = false
      await verbs.replace(to)
    },

    getPrevHistoryUrl: () => store.previousRouteUrl,
    isPopStateDetected: steps.isUnderWay,
    isStepBack: steps.isStepBack,
    getHref: createRouteUrlResolver(vueRouter),
    // Query and hash count too: the same page with another query is a place to go to.
    canNavigateTo: (to) => resolve(to).fullPath !== currentRoute.value.fullPath,
    getParam: (name) => currentRoute.value.params[name],
    getQuery: (name) => currentRoute.value.query[name],
    getName: () => currentRoute.value.name?.toString(),
    isOpenedByPush: () => Boolean(verbs.getQuery(QueryParameterName.FROM_PUSH)),
    removePushQuery() {
      const { name, params, query, hash } = currentRoute.value
      // Only this parameter is dropped, and replacing keeps the history at its length.
      const { [QueryParameterName.FROM_PUSH]: _fromPush, ...others } = query
      void verbs.replace({ name: name ?? '', params, query: others, hash })
    },

    resolveRedirectLocation(to, code = '301') {
      // Outside prerendering the location comes back as it was and the code plays no part.
      if (!isPrerendering()) return to
      const { path, query, hash } = resolve(typeof to === 'string' ? routeOf(to) : to)
      const redirectLocation = resolve({ path, query: withoutPrerenderParameters(query), hash }).href
      return { name: RouteName.REDIRECT_SEO, state: { redirectLocation, redirectCode: code } }
    },
    resolve301location: (to) => verbs.resolveRedirectLocation(to, '301'),
    resolve302location: (to) => verbs.resolveRedirectLocation(to, '302'),
    pushRedirect: (to, code, options) =>
      verbs.push(code === 301 ? verbs.resolve301location(to) : verbs.resolve302location(to), options),
    push301: (to, options) => verbs.pushRedirect(to, 301, options),
    push302: (to, options) => verbs.pushRedirect(to, 302, options),

    isReplaced: () => started.replaced,
    isModalReplaced: () => started.modalReplaced,
    doSaveScrollPosition: () => started.saveScrollPosition,
    // The flags must be read before this call; afterwards a replacement looks like a push.
    processAfterEach() {
      started.replaced = false
      started.modalReplaced = false
      started.saveScrollPosition = false
      endStep()
    },
    noteRedirect(location) {
      // A redirect can turn a push into a replacement but never the reverse, so a plain location
      // leaves the flag as it is.
      if (isReplacement(location)) started.replaced = true
    },
    next(proceed, location) {
      verbs.noteRedirect(location)
      proceed(location)
    },
    setSeoConfigs: (configs) => void (seoConfigs = configs),
    getSeoConfig: (name) => seoConfigs.get(name),
  }
  return verbs
}

/** The route in an absolute URL; a path is one already. */
function routeOf(address: string): RouteLocationRaw {
  // An absolute URL that ends in `#/line?a=1` gives `/line?a=1`; one without a hash gives `/`.
  return /^https?:/.test(address) ? new URL(address).hash.slice(1) || '/' : address
}
