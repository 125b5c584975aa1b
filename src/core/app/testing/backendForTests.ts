// The application's own client, connected to a back end that belongs to one test.
import { Backend, type BackendOptions } from '../../../../backend/server.ts'
import { Visitor } from '../../../../backend/testVisitor.ts'
import { getApiClient } from '@/api/client'
import { stubStartupConfig, type SentItem } from '@/api/client/testing/fakeServer'
import { Deferred } from '@/core/async'
import { resetEventsBus, useEventsBus } from '@/core/bus'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { afterEach, beforeEach, vi } from 'vitest'

export class ConnectedBackend {
  readonly backend: Backend
  /** The names of the operations of each request; of a REST request its path. */
  readonly requests: string[][] = []
  private sent = 0
  private underWay = 0

  constructor(options?: BackendOptions) {
    this.backend = new Backend(options)
  }

  async connect(): Promise<void> {
    const origin = await this.backend.listen()
    const visitor = new Visitor(origin)
    Object.assign(stubStartupConfig(), { appOrigin: origin })
    vi.stubGlobal(
      'fetch',
      async (
        address: string,
        { method = 'GET', body: sent }: { method?: string; body?: string | URLSearchParams } = {},
      ) => {
        const body = sent?.toString()
        this.sent += 1
        this.underWay += 1
        try {
          const { pathname, search } = new URL(address, origin)
          const items = pathname === '/api-1' && body ? (JSON.parse(body) as SentItem[]) : undefined
          this.requests.push(items?.map(({ query }) => /\w+ (\w+)/.exec(query)?.[1] ?? '') ?? [pathname])
          const { status, text } = await visitor.send(method, pathname + search, body)
          return new Response(text, { status })
        } finally {
          this.underWay -= 1
        }
      },
    )
  }

  /** The next request of this operation or path is carried out, but its answer waits until it is released. */
  holdAnswer(asked: string) {
    const send = fetch
    const answered = new Deferred()
    const released = new Deferred()
    let isHeld = false
    vi.stubGlobal('fetch', async (address: string, init?: { body?: string | URLSearchParams }) => {
      const holds = !isHeld && (address.includes(asked) || Boolean(init?.body?.toString().includes(`query ${asked}`)))
      isHeld ||= holds
      const response = await send(address, init)
      if (holds) {
        answered.resolve()
        await released.promise
      }
      return response
    })
    return { answered: answered.promise, release: () => released.resolve() }
  }

  /** Waits until nothing is asked any more, and forgets what was. */
  async settle(): Promise<void> {
    let sentBefore: number
    do {
      sentBefore = this.sent
      // Answers and events are worked on for some tasks before they lead to further requests.
      for (let task = 0; task < 5; task += 1) await new Promise((resolve) => setTimeout(resolve, 1))
      await getApiClient().flush()
      await vi.waitFor(
        () => {
          if (this.underWay > 0) throw new Error('Requests are under way')
        },
        { interval: 5, timeout: 20_000 },
      )
    } while (this.sent !== sentBefore)
    this.requests.length = 0
  }
}

/** Call it once in a test file, outside the tests. */
export function useBackendInTests(options?: BackendOptions): { readonly server: ConnectedBackend } {
  const current = { server: new ConnectedBackend() }
  beforeEach(async () => {
    current.server = new ConnectedBackend(options)
    await current.server.connect()
    // Stores of earlier tests may wait in the old one.
    resetEventsBus()
    useEventsBus().initialize()
    // It asks for its data as soon as it exists; a login would abort that.
    useThemeStore()
    // Where time stands still, the test itself lets it pass.
    if (!vi.isFakeTimers()) await current.server.settle()
  })
  afterEach(async () => {
    await current.server.settle()
    await current.server.backend.close()
    resetEventsBus()
  })
  return current
}
