/*
 * Checks prices across many pages in one run each: that a tap shows at once, and that prices lock
 * only when refreshes keep failing. One page object is led from address to address, and switches
 * held in the test decide when the slip's code or the line may come through. Soft expectations
 * carry the path, so one bad page is named and the rest are still visited.
 */
import { expect, it } from 'vitest'
import { RouteName } from '@/core/routing'
import { useApp } from './app'
import { firstPrice } from './steps'
import { allStops, customer } from './tour/addresses'
import { startAnew } from './tour/windows'

const app = useApp({ line: { frozen: true, live: 4 } })

const linePages = [RouteName.SPORT_REGION, RouteName.SPORT_LEAGUE, RouteName.SPORT_EVENT_DETAILS]
const examples = () =>
  allStops
    .filter(({ name }) => linePages.some((route) => name === `${route}-example`))
    .map((stop) => stop.addressIn(app.backend.world))

it(
  "shows a tap on any page's price at once: before the slip's code has come, and before the server answers",
  { timeout: 180_000 },
  async () => {
    // The delay of 600 s is longer than the test's limit of 180 s, so nothing seen here can come
    // from this answer.
    app.backend.mishaps.add({ kind: 'slow', ms: 600_000, operation: 'getBatchSlipInfo' })
    const page = await app.open({ path: '/403', customer, isPlain: true })
    let release = () => {}
    let released = Promise.resolve()
    await page.route('**/slip.store-*', (route) => released.then(() => route.continue()))

    for (const path of ['/?home', '/bets/favorite', ...examples()]) {
      // The gate is closed before the page starts, because the route handler waits for whichever
      // promise is current when the slip's code is requested.
      released = new Promise((resolve) => (release = resolve))
      await startAnew(page, path)
      await firstPrice(page).tap()
      await page.locator('.price-button[aria-pressed=true]').first().waitFor()
      expect.soft(await page.locator('.tab-bar-slip-icon').innerText(), path).toBe('1')

      release()
      await page.locator('.bet-slip-event-card').waitFor()
      expect.soft(await page.locator('.tab-bar-slip-icon').innerText(), path).toBe('1')
    }
  },
)

it(
  'locks no price on any page for one lost refresh, and all of them when no answer comes',
  { timeout: 300_000 },
  async () => {
    app.expectComplaint(/Failed to load resource|503/)
    const page = await app.open({ path: '/403', customer, isPlain: true, hasClock: true })
    const open = page.locator('.price-button[aria-disabled=false]')
    let isAway = false
    let refusals = 0
    await page.route('**/betline/**', (route) => {
      if (!isAway) return route.continue()
      refusals += 1
      return route.fulfill({ status: 503 })
    })
    /** Moves the clock on in small steps, with room for the answers between them. */
    const passUntil = (isReached: () => unknown) =>
      expect.poll(
        async () => {
          await page.clock.fastForward(2_500)
          await page.waitForTimeout(500)
          return isReached()
        },
        { timeout: 60_000 },
      )

    for (const path of ['/?home', '/live', '/bets/margin-0', '/bets/favorite', ...examples()]) {
      await startAnew(page, path)
      await open.first().waitFor()
      await page.waitForLoadState('networkidle')
      const prices = await open.allInnerTexts()
      isAway = true
      refusals = 0
      await passUntil(() => refusals).toBeGreaterThan(0)
      // A refresh has just been refused, and the same prices must still be open.
      expect.soft(await open.allInnerTexts(), path).toEqual(prices)

      app.backend.line.step(30)
      isAway = false
      await page.clock.fastForward(5_000)
      await expect.poll(() => open.allInnerTexts(), { message: path }).not.toEqual(prices)

      isAway = true
      await passUntil(() => open.count()).toBe(0)
      // Locked prices stay on the page: none is open, yet some are shown, and no failure message
      // takes their place.
      expect.soft(await page.locator('.price-button').count(), path).toBeGreaterThan(0)
      expect.soft(await page.locator('.load-failure').count(), path).toBe(0)
      isAway = false
      await page.clock.fastForward(5_000)
      await open.first().waitFor()
    }
  },
)
