import { getApiClient, getBaseRestClient } from '@/api/client'
import { noop } from '@/core/async'
import { stubStartupConfig } from './fakeServer'
import { vi } from 'vitest'

type Operation = (options: never, silent: boolean) => unknown

const leftOpen = () => new Promise(noop)

/** What stores of the frame ask for by themselves, whatever a test is about. */
const askedByAnyStore: Record<string, Operation> = {
  getTranslations: () => ({ translations: [] }),
  getRootSettings: leftOpen,
  getSiteConfigSettings: leftOpen,
  setCoookie: leftOpen,
}

/**
 * The API client answers what these functions give, each named after its operation. A function may be replaced at any
 * time. An operation without one fails, unless any store may ask for it. `calls` and `headers` tell what has been sent
 * and set.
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
    const operation = (operations as Record<string, Operation>)[name] ?? askedByAnyStore[name]
    if (!operation) throw new Error(`The test answers no ${name}`)
    return operation(options as never, silent)
  })
  return { calls, headers, operations }
}
