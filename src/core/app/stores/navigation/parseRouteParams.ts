import { isRecord } from '@/core/guards'

/** The route parameters of a menu entry, which the server sends as a JSON string. Fails when that is no object. */
export function parseRouteParams(text: string | number | boolean | undefined): Record<string, string> {
  if (!text) return {}
  const params: unknown = JSON.parse(String(text))
  if (!isRecord(params)) throw new TypeError('The parameters of a route are no record')
  return params as Record<string, string>
}
