import { chunk, difference, sortBy, times } from 'lodash-es'
import { expect, it } from 'vitest'
import type { MishapKind } from '../../../backend/mishaps'
import { useApp } from '../app'
import { knownFaults, mainPages, necessary, type MainPage } from './mainPages'
import { takePictures } from './pictures'
import { watchTraffic } from './traffic'
import { smallPhone, startAnew } from './windows'

/** Each window has a back end of its own, so that a strike hits nobody else. */
const apps = times(6, () => useApp({ line: { frozen: true, live: 4 } }))
type App = (typeof apps)[number]

interface Strike {
  target: MainPage
  trouble: 'refused' | 'hanging'
  requests: readonly string[]
}

/**
 * `npm run tour` strikes each request alone. Else several are struck together, which finds the same faults without
 * naming the culprit. Of those that hang not many: the browser opens six connections.
 */
const isWhole = process.env['npm_lifecycle_event'] === 'tour'
const troubles = [
  { trouble: 'refused', atOnce: isWhole ? 1 : Infinity },
  { trouble: 'hanging', atOnce: isWhole ? 1 : 3 },
] as const

const mishapOf: Record<Strike['trouble'], { kind: MishapKind; ms?: number }> = {
  refused: { kind: 'http503' },
  hanging: { kind: 'slow', ms: 600_000 },
}

/** Makes each request travel alone. Else one that hangs would take its neighbours in the batch along. */
const smallBatches = {
  kind: 'answer',
  operation: 'getApiSettings',
  answer: {
    data: {
      queries: { system: { apiSettings: { getApiSettings: { ts: 1, data: { graphqlBatchRequestsMaxSize: 1 } } } } },
    },
  },
} as const

async function openWindow(app: App, login: string | undefined) {
  const { mishaps, world } = app.backend
  const page = await app.open({ ...smallPhone(login), path: '/403' })
  const traffic = watchTraffic(page)
  await page.clock.install()

  /** What keeps people from the page's main thing; nothing when it can be tapped. */
  async function findObstacle({ reach, main }: MainPage, timeout: number): Promise<string | undefined> {
    try {
      await reach?.(page)
      await main(page).tap({ trial: true, timeout })
      return undefined
    } catch (error) {
      return (error as Error).message
    }
  }

  async function visit(strike: Strike) {
    const seen = await start(strike)
    // On a full machine the first look can come too early.
    return seen.obstacle ? start(strike) : seen
  }

  async function start({ target, trouble, requests }: Strike) {
    mishaps.clear()
    for (const mishap of [smallBatches, ...requests.map((operation) => ({ ...mishapOf[trouble], operation }))]) {
      mishaps.add(mishap)
    }
    await startAnew(page, target.addressIn(world))
    const obstacle = await findObstacle(target, 10_000)
    if (obstacle) return { obstacle, asked: traffic.names() }
    // The application asks for some things a little later, and its first refreshes follow.
    await traffic.calm(requests)
    await page.clock.fastForward(6_000)
    await traffic.calm(requests)
    return { obstacle: await findObstacle({ ...target, reach: undefined }, 3_000), asked: traffic.names() }
  }

  return { login, page, visit }
}
type Window = Awaited<ReturnType<typeof openWindow>>

/** The windows take the strikes in turn. */
async function inWindows(strikes: readonly Strike[], work: (window: Window, strike: Strike) => Promise<void>) {
  const left = sortBy(strikes, ({ target }) => target.login ?? '').values()
  async function takeStrikes(app: App) {
    let window: Window | undefined
    for (const strike of left) {
      const { login } = strike.target
      if (window?.login !== login) {
        await window?.page.close()
        window = undefined
      }
      window ??= await openWindow(app, login)
      await work(window, strike)
    }
    await window?.page.close()
  }
  await Promise.all(apps.map(takeStrikes))
}

/** Halves a strike that a page cannot stand until the requests are known that it cannot do without. */
async function findCulprits(visit: Window['visit'], strike: Strike): Promise<(Strike & { obstacle: string })[]> {
  const { obstacle } = await visit(strike)
  if (!obstacle) return []
  const { requests } = strike
  const culprits: (Strike & { obstacle: string })[] = []
  if (requests.length > 1) {
    for (const half of chunk(requests, Math.ceil(requests.length / 2))) {
      culprits.push(...(await findCulprits(visit, { ...strike, requests: half })))
    }
  }
  return culprits.length > 0 ? culprits : [{ ...strike, obstacle }]
}

it('keeps what people come for, whatever else fails', { timeout: 1_800_000, retry: 0 }, async () => {
  for (const app of apps) app.expectComplaint(/./)

  const strikes: Strike[] = []
  const untroubled = mainPages
    .filter(({ name }) => new RegExp(process.env['PAGES'] ?? '.').test(name))
    .map((target) => ({ target, trouble: 'refused', requests: [] }) as const)
  await inWindows(untroubled, async ({ visit }, { target }) => {
    const { obstacle, asked } = await visit({ target, trouble: 'refused', requests: [] })
    expect.soft(obstacle, target.name).toBeUndefined()
    const exceptions = [...Object.keys(necessary), ...target.about, ...(knownFaults[target.name] ?? [])]
    const others = difference(asked, exceptions)
    for (const { trouble, atOnce } of troubles) {
      strikes.push(...chunk(others, atOnce).map((requests) => ({ target, trouble, requests })))
    }
  })

  await inWindows(strikes, async ({ page, visit }, strike) => {
    for (const { trouble, requests, obstacle } of await findCulprits(visit, strike)) {
      const { name } = strike.target
      await takePictures(page, `${name} ${trouble} ${requests[0]?.replaceAll('/', '-')}`, ['dark'])
      expect.soft(obstacle, `${name} without ${requests.join(', ')} (${trouble})`).toBeUndefined()
    }
  })
})
