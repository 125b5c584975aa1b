import { appEnvironment } from '@/core/env'
import { QueryParameterGroup, useQueryParameters } from '@/core/routing'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { withoutPrerenderParameters } from '../prerenderParameters'

const { APP, BONUS, TESTING } = QueryParameterGroup

/** Developer, testing and bonus parameters of the first URL stay in the query of every page of the visit. */
export function keepStartParameters(
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): RouteLocationRaw | undefined {
  if (from.name) delete appEnvironment.ENV_DIRECTLINK

  const atStart = useQueryParameters().getParameters({ group: [APP, TESTING, BONUS], booleanAsString: true })
  const parameters = withoutPrerenderParameters(atStart)
  const isComplete = Object.entries(parameters).every(([key, value]) => to.query[key] === value)
  if (isComplete) return undefined
  const { name, params, hash } = to
  // Without a name the page is unknown, and the next guard says so.
  return name ? { name, params, hash, query: { ...to.query, ...parameters } } : undefined
}
