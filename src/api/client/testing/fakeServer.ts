import { vi } from 'vitest'
import type { Fetch } from '../BaseClient'

export interface SentItem {
  id: string
  operationName: string
  query: string
  variables: { options: unknown }
}

/** How the server treats a request: `run` carries the operations out and gives their answer. */
export type Behaviour = (batch: readonly SentItem[], run: () => Response) => Response | Promise<Response>

export const json = (value: unknown, status = 200): Response => new Response(JSON.stringify(value), { status })

/**
 * A back end as small as can be. Each operation answers its own input as `{ node: { ts, data } }`. A write is carried
 * out once: when its identifier comes again, the first answer is given again.
 */
export function createFakeServer(behave: Behaviour = (_, run) => run()) {
  const requests: SentItem[][] = []
  const carriedOut: SentItem[] = []
  const answers = new Map<string, unknown>()
  const server = { behave, requests, carriedOut, fetch: vi.fn<Fetch>() }

  const answer = (item: SentItem): unknown => {
    if (!answers.has(item.id) || !item.query.includes('mutations')) {
      carriedOut.push(item)
      answers.set(item.id, { id: item.id, data: { node: { ts: 1, data: item.variables.options } } })
    }
    return answers.get(item.id)
  }
  server.fetch.mockImplementation(async (_, { body, signal }) => {
    const batch = JSON.parse(body as string) as SentItem[]
    requests.push(batch)
    return Promise.race([
      Promise.resolve().then(() => server.behave(batch, () => json(batch.map(answer)))),
      new Promise<never>((_, reject) => {
        signal?.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError')))
      }),
    ])
  })
  return server
}

/** What the shell page publishes before the application starts. */
export function stubStartupConfig(): { appOrigin: string } {
  const config = {
    appOrigin: 'https://zarn.example',
    api1PublicUrl: '/api-1',
    api2PublicUrl: '/api-2',
    api3PublicUrl: '/api-3',
    apkVersion: '7.1',
    appBuildId: 'build',
    appStore: 'store',
  }
  vi.stubGlobal('NativeApp', { config })
  return config
}
