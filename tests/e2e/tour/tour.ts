import { chunk } from 'lodash-es'
import { expect, it } from 'vitest'
import type { Mishap } from '../../../backend/mishaps'
import { useApp } from '../app'
import { addressOf, allRoutes, customer } from './addresses'
import { findStandstill, inspect } from './inspect'

/** Most of a visit is waiting, so several are made side by side. */
const inGroupsOf = (size: number) =>
  chunk(allRoutes, size).map((routes) => ({ routes, paths: routes.map(({ path }) => path).join(' ') }))

/** Set TOUR_PICTURES to a folder to get a picture of every page in both themes. */
const pictures = process.env['TOUR_PICTURES']

/** Opens every route by its address from a cold start. */
export function tourAs(login: string | undefined): void {
  const app = useApp({ line: { frozen: true } })

  it.each(inGroupsOf(3))('opens $paths', async ({ routes }) => {
    const visits = routes.map(async (route) => {
      const path = addressOf(route, app.backend.world)
      const page = await app.open({ path, width: 320, ...(login && { customer: login }) })
      const faults = await inspect(page)
      for (const theme of pictures ? ['light', 'dark'] : []) {
        await page.evaluate(
          (isLight) => document.documentElement.classList.toggle('app__theme--light', isLight),
          theme === 'light',
        )
        await page.screenshot({
          path: `${pictures}/${login ?? 'guest'}-${route.name}-${theme}.png`,
          animations: 'disabled',
        })
      }
      return faults.map((fault) => `${path}: ${fault}`)
    })
    expect((await Promise.all(visits)).flat()).toEqual([])
  })
}

/** Goes to every route from a running application whose back end has just begun to misbehave. */
export function tourUnder(mishap: Mishap): void {
  const app = useApp({ line: { frozen: true } })

  it.each(inGroupsOf(6))('ends with a word on $paths', { timeout: 120_000 }, async ({ routes }) => {
    app.expectComplaint(/./)
    const visits = await Promise.all(
      routes.map(async (route) => {
        const page = await app.open({ path: '/403', ...(route.access !== 'ANONYMOUS' && { customer }) })
        await findStandstill(page)
        return { page, path: addressOf(route, app.backend.world) }
      }),
    )
    app.backend.mishaps.add(mishap)
    const faults = visits.map(async ({ page, path }) => {
      await page.evaluate((hash) => (location.hash = hash), path)
      await page.waitForTimeout(1_000)
      return (await findStandstill(page, 60_000)).map((fault) => `${path}: ${fault}`)
    })
    expect((await Promise.all(faults)).flat()).toEqual([])
  })
}
