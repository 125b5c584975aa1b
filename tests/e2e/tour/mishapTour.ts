import { RouteName } from '@/core/routing'
import { RouteAccess } from '@/shell/router/record'
import { partition } from 'lodash-es'
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import type { Mishap } from '../../../backend/mishaps'
import { useApp } from '../app'
import { allStops, customer } from './addresses'
import { findStandstill } from './standstill'
import { inLegs, inRounds, takePictures } from './windows'

const mishaps: readonly Mishap[] = [
  { kind: 'slow', ms: 1_500 },
  { kind: 'offline' },
  { kind: 'http503' },
  { kind: 'malformed' },
]

/** A page that asks the server nothing. */
const startingPoint = { name: RouteName.ERROR_FORBIDDEN_403, path: '/403' }

/** Goes to the address, and reads and closes what the application has to say about it. */
async function findDeadEnd(page: Page, path: string): Promise<string[]> {
  const dialog = page.getByRole('dialog').last()
  const word = page.locator('[role=dialog], .snackbar').filter({ visible: true })
  const arrival = page.locator(`body:not(:has(.content-wrap--${startingPoint.name}))`)
  await page.evaluate((hash) => (location.hash = hash), path)
  const hasAnswered = await arrival
    .or(word)
    .first()
    .waitFor()
    .then(
      () => true,
      () => false,
    )
  if (!hasAnswered) return ['neither opens nor says why']

  await page.waitForTimeout(1_000)
  const standstill = await findStandstill(page)
  if (!(await dialog.isVisible())) return standstill
  await page.keyboard.press('Escape')
  await page.waitForTimeout(500)
  return (await findStandstill(page)).map((fault) => `behind the dialog, ${fault}`)
}

/**
 * Goes to the routes from a running application whose back end has just begun to misbehave. The mishaps take the routes
 * in turn; `npm run tour` strikes every route with each.
 */
export function tourUnder(kind: Mishap['kind']): void {
  const app = useApp({ line: { frozen: true } })
  const turn = mishaps.findIndex((mishap) => mishap.kind === kind)
  const isWhole = import.meta.env.MODE === 'whole-tour'
  const struck = allStops
    // These two end where the tour starts.
    .filter(({ route }) => route.name !== startingPoint.name && route.name !== RouteName.CURRENT_ROUTE_RELOAD)
    .filter((_stop, index) => isWhole || index % mishaps.length === turn)
  const [forGuests, others] = partition(struck, ({ route }) => route.access === RouteAccess.ANONYMOUS)

  describe.each([
    { visitor: 'guest', login: undefined, stops: forGuests },
    { visitor: 'customer', login: customer, stops: others },
  ])('a $visitor', ({ login, stops }) => {
    it.each(inLegs(stops))('is left with a word from %s', { timeout: 600_000 }, async (_name, leg) => {
      app.expectComplaint(/./)
      for await (const visits of inRounds(app, leg, { login, startAt: () => startingPoint.path })) {
        // The heading comes when the start is over.
        await Promise.all(visits.map(({ page }) => page.locator('.page-heading').waitFor({ state: 'attached' })))
        app.backend.mishaps.add(mishaps[turn]!)
        await Promise.all(
          visits.map(async ({ page, name, addressIn }) => {
            const faults = await findDeadEnd(page, addressIn(app.backend.world))
            await takePictures(page, `${kind}-${name}`, ['dark'])
            expect.soft(faults, name).toEqual([])
          }),
        )
        app.backend.mishaps.clear()
      }
    })
  })
}
