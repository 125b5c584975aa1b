import { setTimeout as sleep } from 'node:timers/promises'
import type { Page, Request } from 'playwright-core'

/** The operations of a batch, or the path of another request; nothing for files. */
function namesOf(request: Request): string[] {
  const { pathname } = new URL(request.url())
  if (!/^\/(api-\d|sso|live-chat|crm)(\/|$)/.test(pathname)) return []
  if (pathname !== '/api-1') return [pathname]
  return [...(request.postData() ?? '').matchAll(/"query":"query (\w+)/g)].map(([, name = '']) => name)
}

/** Notes what a window has asked the server for since its last start. */
export function watchTraffic(page: Page) {
  const asked = new Set<string>()
  const underWay = new Map<Request, readonly string[]>()
  let changedAt = 0
  page.on('request', (request) => {
    if (request.isNavigationRequest()) asked.clear()
    const names = namesOf(request)
    if (names.length === 0) return
    changedAt = Date.now()
    underWay.set(request, names)
    for (const name of names) asked.add(name)
  })
  const end = (request: Request) => {
    if (underWay.delete(request)) changedAt = Date.now()
  }
  page.on('requestfinished', end)
  page.on('requestfailed', end)

  return {
    names: () => [...asked],

    /** Until nothing more has been asked or answered for a moment. Pages that refresh all the time are never calm. */
    async calm(hanging: readonly string[] = []): Promise<void> {
      const isWaiting = () => [...underWay.values()].flat().some((name) => !hanging.includes(name))
      for (const end = Date.now() + 2_000; Date.now() < end; await sleep(20)) {
        if (!isWaiting() && Date.now() - changedAt > 150) return
      }
    },
  }
}
