import { isObject, isString } from '@/core/guards'

/** What the server says of one route: its path, its meta information and its SEO texts. */
export interface RouteSeoConfig {
  path?: string
  metaInfo?: unknown
  seoKey?: string
  seoData?: { key?: string; keys?: string[] }
}

/**
 * The routing configuration arrives as a JSON string; a later record of the same name wins. A record without a route's
 * name is passed over: without the others the application would not start.
 */
export function readSeoConfigs(routing: string | null): ReadonlyMap<string, RouteSeoConfig> {
  const records = JSON.parse(routing ?? 'null') as unknown
  if (!Array.isArray(records)) throw new Error('The routing configuration is not a list')
  const named = records.filter((record) => isObject(record) && isString(record['name']))
  return new Map((named as (RouteSeoConfig & { name: string })[]).map(({ name, ...config }) => [name, config]))
}
