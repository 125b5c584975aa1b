import { chunk } from 'lodash-es'
import type { Page } from 'playwright-core'
import type { Stop } from './addresses'

/** Much of a visit is waiting, so several windows share the stops of a test. */
export const windowCount = 4

export const smallPhone = (login: string | undefined) => ({
  width: 320,
  isPlain: true,
  ...(login && { customer: login }),
})

/** Starts the application with nothing in its storage. A new window would cost several times as much. */
export async function startAnew(page: Page, path: string): Promise<Page> {
  const { origin } = new URL(page.url())
  await page.goto(`${origin}/scripts/config.js`)
  await page.evaluate(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()))
  await page.goto(`${origin}/#${path}`)
  return page
}

/** The stops of one test, under its name. */
export const inLegs = (stops: readonly Stop[]) =>
  chunk(stops, 40).map((leg) => [`${leg[0]!.name} to ${leg.at(-1)!.name}`, leg] as const)
