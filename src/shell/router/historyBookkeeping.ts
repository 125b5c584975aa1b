import { useRouterStore, type AppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized, RouteLocationNormalizedLoaded } from 'vue-router'
import { readHistoryEntry, updateHistoryEntry, type EntryMeta, type HistoryEntry } from './historyEntry'
import { RouteAccess } from './record'

const isModalRoute = (route: RouteLocationNormalized) => Boolean(route.meta['hasTopBar'])
/** The PIN screen serves customers too, but for a guest it is the last step of the login. */
export const isOnWayIn = ({ meta, name }: RouteLocationNormalized) =>
  meta['access'] === RouteAccess.ANONYMOUS || name === RouteName.PIN_CODE

/** Keeps in each step of the history what the way back needs: the scroll offset, and which sign the top bar shows. */
export function createHistoryBookkeeping(router: AppRouter) {
  const store = useRouterStore()
  let lastEntry: HistoryEntry | null = null

  function beforeLeaving(from: RouteLocationNormalized) {
    if (router.isPopStateDetected() || !from.name) return
    updateHistoryEntry({ scrollTop: from.meta['resetScrollPosition'] ? 0 : document.documentElement.scrollTop })
  }

  function describeNewEntry(to: RouteLocationNormalized, from: RouteLocationNormalized): HistoryEntry {
    const entry = readHistoryEntry()
    const isReplaced = router.isReplaced()
    const lastPageBelow = lastEntry?.meta?.isModalRoute ? lastEntry.pageBelow : lastEntry?.position
    const prevMeta: EntryMeta | undefined = isReplaced ? entry?.prevMeta : lastEntry?.meta
    return {
      meta: {
        isModalRoute: isModalRoute(to),
        isBackButton: isReplaced ? Boolean(entry?.prevMeta?.isModalRoute) : isModalRoute(from),
      },
      prevMeta,
      pageBelow: isReplaced ? entry?.pageBelow : lastPageBelow,
      // A replaced entry hands down its members: another page in it must neither open at the old one's offset nor lead
      // on to where the old one led after a login.
      ...(isReplaced && to.path !== from.path && { scrollTop: 0 }),
      ...(!isOnWayIn(to) && { toRoute: undefined }),
    }
  }

  function afterArrival(to: RouteLocationNormalizedLoaded, from: RouteLocationNormalized) {
    if (!from.name) updateHistoryEntry({ meta: undefined })
    if (!router.isPopStateDetected()) updateHistoryEntry(describeNewEntry(to, from))
    if (router.doSaveScrollPosition()) to.meta['doSaveScrollPosition'] = true
    const entry = updateHistoryEntry({ historyLength: window.history.length })
    lastEntry = entry
    router.processAfterEach()

    const position = entry.position ?? 0
    store.setBackButtonInTopBar(entry.meta?.isBackButton ?? false)
    store.setCurrentRoute(to)
    store.setCurrentRouteIndex(position)
    store.setLastNoModalRouteIndex(entry.meta?.isModalRoute ? (entry.pageBelow ?? -1) : position)
    store.setPreviousRouteUrl(entry.back ?? undefined)
    store.setPreviousRouteName(entry.back ? String(router.resolve(entry.back).name ?? '') : undefined)
    store.setRealCurrentRouteName(String(to.name ?? ''))
    store.setNextRouteName()

    if (to.name !== from.name) {
      const transition = from.meta['transitionFrom'] ?? to.meta['transitionTo']
      if (transition) to.meta['transition'] = transition
    }
  }

  return { beforeLeaving, afterArrival }
}
