import { buildQueryString } from '@/core/async'

/** Callers encode the values that need it. */
export function addFrameParameters(address: string, parameters: Readonly<Record<string, unknown>>): string {
  const added = buildQueryString(parameters)
  if (!added) return address
  const [page = '', ...fragment] = address.split(/(?=#)/)
  const separator = page.includes('?') ? (page.endsWith('?') ? '' : '&') : '?'
  return `${page}${separator}${added}${fragment.join('')}`
}
