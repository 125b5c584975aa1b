import { chunk, difference, times } from 'lodash-es'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it } from 'vitest'
import type { Mishap } from '../../../backend/answering/mishaps'
import { useApp } from '../app'
import { allStops } from './addresses'
import { knownFaults, mainPages, necessary, type MainPage } from './mainPages'
import { takePictures } from './pictures'
import { watchTraffic } from './traffic'
import { smallPhone, startAnew } from './windows'

/** Each window has a back end of its own, so that a strike hits nobody else. */
const apps = times(6, () => useApp({ line: { frozen: true, live: 4 } }))
type App = (typeof apps)[number]

const troubles = {
  refused: { kind: 'http503' },
  hanging: { kind: 'slow', ms: 600_000 },
} satisfies Record<string, Mishap>

interface Strike {
  target: MainPage
  trouble: keyof typeof troubles
  requests: readonly string[]
}

/** Makes each request travel alone. Else one that hangs would take its neighbours in the batch along. */
const smallBatches: Mishap = {
  kind: 'answer',
  operation: 'getApiSettings',
  answer: {
    data: {
      queries: { system: { apiSettings: { getApiSettings: { ts: 1, data: { graphqlBatchRequestsMaxSize: 1 } } } } },
    },
  },
}

/** Less than the 15 seconds after which the client gives a request up. */
const patience = 12_000

/** What keeps people from the page's main thing; nothing when a finger would reach it. */
function describeObstacle(selector: string): string | undefined {
  if (document.body.innerText.includes('Сайт БК Зарн временно недоступен')) return 'It calls the whole site unavailable'
  const thing = document.querySelector(selector)
  if (!thing?.checkVisibility({ visibilityProperty: true })) return `There is no ${selector}`
  const { top, bottom, left, width, height } = thing.getBoundingClientRect()
  if (top < 0 || bottom > innerHeight) thing.scrollIntoView({ block: 'center' })
  const hit = document.elementFromPoint(left + width / 2, thing.getBoundingClientRect().top + height / 2)
  return thing.contains(hit) ? undefined : `${selector} lies under ${hit?.outerHTML.slice(0, 200)}`
}

async function openWindow(app: App, login: string | undefined) {
  const { mishaps, world } = app.backend
  const page = await app.open({ ...smallPhone(login), path: '/403' })
  const traffic = watchTraffic(page)
  await page.clock.install()

  async function findObstacle({ main }: MainPage): Promise<string | undefined> {
    for (const end = Date.now() + patience; ; await sleep(100)) {
      // Between two pages there is nothing to look at.
      const obstacle = await page.evaluate(describeObstacle, main).catch(() => 'No page is open')
      if (!obstacle || Date.now() > end) return obstacle
    }
  }

  async function look({ target, trouble, requests }: Strike): Promise<string | undefined> {
    mishaps.clear()
    mishaps.add(smallBatches)
    for (const operation of requests) mishaps.add({ ...troubles[trouble], operation })

    await startAnew(page, allStops.find(({ name }) => name === target.stop)!.addressIn(world))
    await target.reach?.(page).catch(() => {})
    const obstacle = await findObstacle(target)
    if (obstacle) return obstacle
    // The application asks for some things a little later, and then come the first refreshes.
    await traffic.calm(requests)
    await page.clock.fastForward(6_000)
    await traffic.calm(requests)
    return findObstacle(target)
  }

  return {
    login,
    page,
    asked: traffic.names,
    // On a full machine the first look can come too early.
    visit: async (strike: Strike) => (await look(strike)) && look(strike),
  }
}
type Window = Awaited<ReturnType<typeof openWindow>>

/** The windows take the strikes in turn. */
async function inWindows(strikes: readonly Strike[], work: (window: Window, strike: Strike) => Promise<void>) {
  const left = strikes.values()
  async function takeStrikes(app: App) {
    let window: Window | undefined
    for (const strike of left) {
      const { login } = strike.target
      if (window?.login !== login) await window?.page.close()
      if (!window || window.login !== login) window = await openWindow(app, login)
      await work(window, strike)
    }
    await window?.page.close()
  }
  await Promise.all(apps.map(takeStrikes))
}

/** Halves what a page cannot stand until the requests are known that it cannot do without. */
async function findCulprits(window: Window, strike: Strike): Promise<string[]> {
  const { target, trouble, requests } = strike
  const obstacle = await window.visit(strike)
  if (!obstacle) return []
  const culprits: string[] = []
  for (const half of requests.length > 1 ? chunk(requests, Math.ceil(requests.length / 2)) : []) {
    culprits.push(...(await findCulprits(window, { ...strike, requests: half })))
  }
  if (culprits.length > 0) return culprits
  await takePictures(window.page, `${target.name} ${trouble} ${requests[0]?.replaceAll('/', '-')}`, ['dark'])
  return [`${requests.join(', ')} ${trouble}: ${obstacle}`]
}

/**
 * `npm run tour` strikes each request alone. Else those of a page are refused together, and some are left hanging a few
 * at a time: the browser opens six connections.
 */
function planStrikes(target: MainPage, requests: readonly string[]): Strike[] {
  const isWhole = process.env['npm_lifecycle_event'] === 'tour'
  const share = isWhole ? 1 : 3
  const refused = chunk(requests, isWhole ? 1 : requests.length)
  const hanging = chunk(requests, share).filter((_, index) => index % share === mainPages.indexOf(target) % share)
  return [
    ...refused.map((group) => ({ target, trouble: 'refused', requests: group }) as const),
    ...hanging.map((group) => ({ target, trouble: 'hanging', requests: group }) as const),
  ]
}

it('keeps what people come for while anything else fails', { timeout: 1_800_000, retry: 0 }, async () => {
  for (const app of apps) app.expectComplaint(/./)

  const plans = new Map<MainPage, Strike[]>()
  const untroubled = mainPages.map((target) => ({ target, trouble: 'refused', requests: [] }) as const)
  await inWindows(untroubled, async ({ visit, asked }, strike) => {
    const { target } = strike
    expect.soft(await visit(strike), target.name).toBeUndefined()
    const exceptions = [...Object.keys(necessary), ...(target.about ?? []), ...(knownFaults[target.name] ?? [])]
    plans.set(target, planStrikes(target, difference(asked(), exceptions)))
  })

  const strikes = mainPages.flatMap((target) => plans.get(target) ?? [])
  await inWindows(strikes, async (window, strike) => {
    expect.soft(await findCulprits(window, strike), strike.target.name).toEqual([])
  })
})
