import { expect, it } from 'vitest'
import { RouteName } from '@/core/routing'
import { useApp } from './app'
import { firstPrice } from './steps'
import { allStops, customer } from './tour/addresses'
import { startAnew } from './tour/windows'

const app = useApp({ line: { frozen: true, live: 4 } })

const linePages = [RouteName.SPORT_LEAGUE, RouteName.SPORT_EVENT_DETAILS]

it(
  "shows a tap on any page's price at once: before the slip's code has come, and before the server answers",
  { timeout: 180_000 },
  async () => {
    const { mishaps, world } = app.backend
    mishaps.add({ kind: 'slow', ms: 600_000, operation: 'getBatchSlipInfo' })
    const page = await app.open({ path: '/403', customer, isPlain: true })
    let release = () => {}
    let released = Promise.resolve()
    await page.route('**/slip.store-*', (route) => released.then(() => route.continue()))
    const examples = allStops.filter(({ name }) => linePages.some((route) => name === `${route}-example`))

    for (const path of ['/?home', '/bets/favorite', ...examples.map((stop) => stop.addressIn(world))]) {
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
