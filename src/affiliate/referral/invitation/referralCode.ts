import { QueryParameterName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'

/** Of a key that the address repeats the first value counts, as it does at the start of the application. */
export function referralCodeOf({ query }: Pick<RouteLocationNormalized, 'query'>): string {
  return [query[QueryParameterName.REFTAG]].flat()[0] ?? ''
}
