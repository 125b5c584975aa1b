/*
 * Registers tests that open the stops of each leg in several windows at once, starting anew at
 * every address, and check the page first as it is and then with larger texts. The walkers draw
 * from one shared iterator, so a stop goes to whichever window is free and is visited once.
 */
import { times } from 'lodash-es'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from '../app'
import { allStops } from './addresses'
import { inspect } from './inspect'
import { findSpoiltTexts } from './largeText'
import { mainPages } from './mainPages'
import { takePictures } from './pictures'
import { inLegs, smallPhone, startAnew, windowCount } from './windows'

/** Opens every route by its address from a cold start, and then looks at it with a larger system text. */
export function tourAs(login: string | undefined): void {
  const app = useApp({ isPackaged: true, line: { frozen: true } })

  it.each(inLegs(allStops))('opens %s', { timeout: 600_000 }, async (_name, leg) => {
    const stopsLeft = leg.values()
    async function walk() {
      let page: Page | undefined
      for (const { route, name, addressIn } of stopsLeft) {
        // The page before may have logged out.
        if (login) await page?.request.post(`${app.serverAddress}/backend/session`, { data: { login } })
        const path = addressIn(app.backend.world)
        page = await (page ? startAnew(page, path) : app.open({ ...smallPhone(login), path }))
        const faults = await inspect(page, route)
        // Pictures come before `findSpoiltTexts`, which leaves the page with its fonts enlarged.
        await takePictures(page, `${login ? 'customer' : 'guest'}-${name}`, ['light', 'dark'])
        const textSizes = mainPages.some(({ stop }) => stop === name) ? [130, 200] : [130]
        faults.push(...(await findSpoiltTexts(page, textSizes)))
        // A soft expectation records the faults and lets the walk go on to the next stop.
        expect.soft(faults, path).toEqual([])
      }
    }
    await Promise.all(times(windowCount, walk))
  })
}
