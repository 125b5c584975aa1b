import { loadChunkWithRetry } from '@/core/stores/root'
import { AbstractPrefetch, type AppRouter } from '@/core/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { findRouteFile } from '../viewRegistry'

/** Runs the page's prefetch step; what the step says first decides. */
export async function runPrefetch(
  router: AppRouter,
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<RouteLocationRaw | false | undefined> {
  const load = findRouteFile(String(to.meta['prefetch']))
  if (!load) return undefined
  const Step = (await loadChunkWithRetry(load)) as new () => AbstractPrefetch
  const step = new Step()
  if (!(step instanceof AbstractPrefetch)) throw new Error('Imported prefetch is not of AbstractPrefetch class')

  return new Promise((resolve, reject) => {
    const next = (location?: RouteLocationRaw) => resolve(location)
    // A step that ends without a word has sent the customer elsewhere by itself. On the first page there is no
    // elsewhere: without an answer the application would never open.
    const isFirstNavigation = !from.name
    step
      .prefetch(router, to, from, next)
      .then(() => resolve(isFirstNavigation ? { name: RouteName.HOME, replace: true } : false), reject)
  })
}
