import { isRecord } from '@/core/guards'

/** The parameters of an entry's page, which the server sends as text. Fails when that is no record. */
export function parseRouteParams(text: string | number | boolean | undefined): Record<string, string> {
  if (!text) return {}
  const params: unknown = JSON.parse(String(text))
  if (!isRecord(params)) throw new TypeError('The parameters of a route are no record')
  return params as Record<string, string>
}
