import { expect, it } from 'vitest'
import { useApp } from '../app'
import { allStops } from './addresses'
import { inspect } from './inspect'
import { inLegs, inRounds, takePictures } from './windows'

/** Opens every route by its address from a cold start. */
export function tourAs(login: string | undefined): void {
  const app = useApp({ line: { frozen: true } })

  it.each(inLegs(allStops))('opens %s', { timeout: 600_000 }, async (_name, leg) => {
    const rounds = inRounds(app, leg, { login, startAt: ({ addressIn }) => addressIn(app.backend.world) })
    for await (const visits of rounds) {
      await Promise.all(
        visits.map(async ({ page, route, name }) => {
          expect.soft(await inspect(page, route), name).toEqual([])
          await takePictures(page, `${login ? 'customer' : 'guest'}-${name}`, ['light', 'dark'])
        }),
      )
    }
  })
}
