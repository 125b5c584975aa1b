import { isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { AbstractPrefetch, type AppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { loadRouteFile } from '../viewRegistry'

/** Runs the page's prefetch step; what the step says first decides. */
export async function runPrefetch(
  router: AppRouter,
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<RouteLocationRaw | false | undefined> {
  const name = to.meta['prefetch']
  if (!isString(name)) return undefined
  const Step = (await loadRouteFile(name)) as new () => AbstractPrefetch
  const step = new Step()
  if (!(step instanceof AbstractPrefetch)) throw new Error('Imported prefetch is not of AbstractPrefetch class')
  return askStep(step, router, to, from)
}

export function askStep(
  step: AbstractPrefetch,
  router: AppRouter,
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<RouteLocationRaw | false | undefined> {
  // A step that ends without a word has sent the customer elsewhere by itself. On the first page there is no elsewhere:
  // the application would never open.
  const withoutAnswer = () => {
    if (from.name) return false
    return to.name === RouteName.HOME ? undefined : { name: RouteName.HOME, replace: true }
  }
  return new Promise((resolve, reject) => {
    let hasAnswered = false
    const next = (location?: RouteLocationRaw) => {
      hasAnswered = true
      resolve(location)
    }
    step.prefetch(router, to, from, next).then(
      () => resolve(withoutAnswer()),
      (error: Error) => {
        if (hasAnswered) logger.warn('A prefetch step has failed behind its answer', error)
        else reject(error)
      },
    )
  })
}
