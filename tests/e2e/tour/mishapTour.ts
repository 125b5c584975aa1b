import { RouteName } from '@/core/routing'
import { RouteAccess, type RouteRecord } from '@/shell/router/record'
import { partition, times } from 'lodash-es'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import type { Mishap } from '../../../backend/answering/mishaps'
import { listClientOperations } from '../../../backend/testOperations'
import { useApp } from '../app'
import { allStops, customer } from './addresses'
import { necessary } from './mainPages'
import { takePictures } from './pictures'
import { findStandstill, isShowing } from './standstill'
import { inLegs, smallPhone, windowCount } from './windows'

/** An identification without a status is none: no page has a word for it. */
const isNeededWhole = (operation: string) => operation in necessary || operation === 'getIdentificationState'

const mishaps: readonly (readonly Mishap[])[] = [
  [{ kind: 'slow', ms: 1_500 }],
  [{ kind: 'offline' }],
  [{ kind: 'http503' }],
  [{ kind: 'malformed' }],
  (await listClientOperations())
    .filter(({ name }) => !isNeededWhole(name))
    .map(({ name }) => ({ kind: 'nulls', operation: name })),
]

/** Every visit begins on a page that asks the server nothing. */
const base = { name: RouteName.ERROR_FORBIDDEN_403, path: '/403' }

/** The letter about a new device logs out whoever opens it. */
const isForGuests = ({ access, name }: RouteRecord) =>
  access === RouteAccess.ANONYMOUS || name === RouteName.UNTRUSTED_DEVICE

/** "/rules" is answered by the route of the rules' tree. */
const loadsFirst = ({ prefetch, path }: RouteRecord) => Boolean(prefetch) || path === '/rules'

const wordsOn = (page: Page) => page.locator('[role=dialog], .snackbar').filter({ visible: true })

/** As a link in a text does. */
const follow = (page: Page, path: string) =>
  page.evaluate((href) => {
    const link = document.body.appendChild(Object.assign(document.createElement('a'), { href }))
    link.click()
    link.remove()
  }, `#${path}`)

/** Closes a dialog and the bar that tell of a failure. They come back while the application goes on asking. */
async function closeWords(page: Page) {
  const hasDialog = await page.evaluate(() => {
    document.querySelector<HTMLElement>('.snackbar .snack-bar__close')?.click()
    return document.querySelector('[role=dialog]') !== null
  })
  if (hasDialog) await page.keyboard.press('Escape')
}

async function returnToBase(page: Page): Promise<boolean> {
  for (const end = Date.now() + 30_000; Date.now() < end; await page.waitForTimeout(200)) {
    await closeWords(page)
    if (!(await isShowing(page, base.name))) await follow(page, base.path)
    else if ((await wordsOn(page).count()) === 0) return true
  }
  return false
}

/** What is wrong with the page that the customer is left with, having read and closed what was said about it. */
async function findDeadEnd(page: Page, route: RouteRecord, path: string): Promise<string[]> {
  const arrival = page.waitForURL(({ hash }) => hash !== `#${base.path}`, { waitUntil: 'commit' })
  // A page that loads before it opens may stay closed, with a word. That word may also be about something else.
  const refusal = loadsFirst(route)
    ? [
        wordsOn(page)
          .first()
          .waitFor()
          .then(() => sleep(2_000)),
      ]
    : []
  const hasAnswered = Promise.any([arrival, ...refusal]).then(
    () => true,
    () => false,
  )
  await follow(page, path)
  if (!(await hasAnswered)) return ['neither opens nor says why']
  return findStandstill(page, () => closeWords(page))
}

/**
 * Goes to the routes in a running application whose back end has begun to misbehave. The mishaps take the routes in
 * turn; `npm run tour` strikes every route with each.
 */
export function tourUnder(kind: Mishap['kind']): void {
  const app = useApp({ line: { frozen: true } })
  const turn = mishaps.findIndex(([mishap]) => mishap?.kind === kind)
  const isWhole = process.env['npm_lifecycle_event'] === 'tour'
  const struck = allStops
    // These two end where a visit begins.
    .filter(({ route }) => route.name !== base.name && route.name !== RouteName.CURRENT_ROUTE_RELOAD)
    .filter((_stop, index) => isWhole || index % mishaps.length === turn)
  const [forGuests, others] = partition(struck, ({ route }) => isForGuests(route))

  async function openBase(login: string | undefined) {
    const page = await app.open({ ...smallPhone(login), path: base.path })
    page.setDefaultTimeout(90_000)
    // The heading comes after the first screen, and with it the rest of the start.
    await page.locator('.page-heading').waitFor({ state: 'attached' })
    await page.waitForLoadState('networkidle')
    return page
  }

  const visitors = [
    { visitor: 'guest', login: undefined, stops: forGuests, windows: 1 },
    { visitor: 'customer', login: customer, stops: others, windows: windowCount },
  ]

  describe.each(visitors.filter(({ stops }) => stops.length > 0))('a $visitor', ({ login, stops, windows }) => {
    it.each(inLegs(stops))('is left with a word from %s', { timeout: 600_000 }, async (_name, leg) => {
      app.expectComplaint(/./)
      const pages = await Promise.all(times(windows, () => openBase(login)))
      for (const mishap of mishaps[turn]!) app.backend.mishaps.add(mishap)

      const stopsLeft = leg.values()
      async function walk(page: Page) {
        for (const { route, name, addressIn } of stopsLeft) {
          const path = addressIn(app.backend.world)
          const faults = await findDeadEnd(page, route, path)
          await takePictures(page, `${kind}-${name}`, ['dark'])
          if (!(await returnToBase(page))) faults.push('cannot be left')
          expect.soft(faults, path).toEqual([])
        }
      }
      await Promise.all(pages.map(walk))
    })
  })
}
