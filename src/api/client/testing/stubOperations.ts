import { getApiClient, getBaseRestClient } from '@/api/client'
import { stubStartupConfig } from './fakeServer'
import { vi } from 'vitest'

type Operation = (options: never, silent: boolean) => unknown

const noTexts: Record<string, Operation> = { getTranslations: () => ({ translations: [] }) }

/**
 * The API client answers what these functions give, each named after its operation. A function may be replaced at any
 * time. An operation without one fails; only texts, which any screen may ask for, are simply not known then. `calls` and
 * `headers` tell what has been sent and set.
 */
export function stubOperations<Operations extends Record<string, Operation>>(operations: Operations) {
  stubStartupConfig()
  const calls: { name: string; options: unknown; silent: boolean }[] = []
  const headers = { graphql: {}, rest: {} }
  const client = getApiClient()

  vi.spyOn(client, 'setCustomHeaders').mockImplementation((added) => Object.assign(headers.graphql, added))
  vi.spyOn(getBaseRestClient(), 'setCustomHeaders').mockImplementation((added) => Object.assign(headers.rest, added))
  vi.spyOn(client, 'requestGraphql').mockImplementation(async (document, { options }, _, { silent = false } = {}) => {
    const name = /^query (\w+)/.exec(document)?.[1] ?? ''
    calls.push({ name, options, silent })
    const operation = (operations as Record<string, Operation>)[name] ?? noTexts[name]
    if (!operation) throw new Error(`The test answers no ${name}`)
    return operation(options as never, silent)
  })
  return { calls, headers, operations }
}
