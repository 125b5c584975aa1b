import type { EsiaResponseInput } from '@/api'
import { isOptionalString, isString } from '@/core/guards'
import { QueryParameterName } from '@/core/routing'

/** Throws for a query that the provider cannot have written. */
export function readEsiaResponse(query: Readonly<Record<string, unknown>>): EsiaResponseInput {
  const { state, code, error, ...others } = query
  // Parameters of the start address stay in the query of every page.
  const startParameters = Object.values<string>(QueryParameterName)
  const hasStrangeKey = Object.keys(others).some((key) => !startParameters.includes(key))
  if (hasStrangeKey || !isString(state) || !isOptionalString(code) || !isOptionalString(error)) {
    throw new Error(`Unexpected ESIA responce type: ${typeof query}`)
  }
  return { state, ...(isString(code) && { code }), ...(isString(error) && { error }) }
}
