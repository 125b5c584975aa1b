import { QueryParameterName } from '@/core/routing'

/** They ask for a snapshot of a page. No URL inside the application carries them on. */
const names: readonly string[] = [
  QueryParameterName.PRERENDER,
  QueryParameterName.PRERENDER_HOST,
  QueryParameterName.PRERENDER_IP,
]

export const withoutPrerenderParameters = <Value>(query: Readonly<Record<string, Value>>): Record<string, Value> =>
  Object.fromEntries(Object.entries(query).filter(([name]) => !names.includes(name)))
