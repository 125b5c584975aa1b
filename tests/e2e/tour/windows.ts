import { chunk } from 'lodash-es'
import type { Page } from 'playwright-core'
import type { useApp } from '../app'
import type { Stop } from './addresses'

export interface Visit extends Stop {
  page: Page
}

/** Much of a visit is waiting, so several are made side by side. */
const sideBySide = 3

/** The stops of one test, under its name. */
export const inLegs = (stops: readonly Stop[]) =>
  chunk(stops, 6 * sideBySide).map((leg) => [`${leg[0]!.name} to ${leg.at(-1)!.name}`, leg] as const)

/** Starts the application with nothing in its storage. A new window would cost several times as much. */
async function startAnew(page: Page, path: string) {
  const { origin } = new URL(page.url())
  await page.goto(`${origin}/scripts/config.js`)
  await page.evaluate(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()))
  await page.goto(`${origin}/#${path}`)
}

/** Hands out the stops a few at a time, each in a small phone on which the application has just been started. */
export async function* inRounds(
  app: ReturnType<typeof useApp>,
  stops: readonly Stop[],
  { login, startAt }: { login: string | undefined; startAt: (stop: Stop) => string },
): AsyncGenerator<Visit[]> {
  const pages: Page[] = []
  async function start(stop: Stop, place: number): Promise<Visit> {
    const path = startAt(stop)
    if (pages[place]) await startAnew(pages[place], path)
    else pages[place] = await app.open({ path, width: 320, isPlain: true, ...(login && { customer: login }) })
    return { ...stop, page: pages[place] }
  }
  for (const round of chunk(stops, sideBySide)) yield await Promise.all(round.map(start))
}

/** Set TOUR_PICTURES to a folder to get a picture of every page. */
export async function takePictures(page: Page, name: string, themes: readonly string[]): Promise<void> {
  const folder = process.env['TOUR_PICTURES']
  if (!folder) return
  for (const theme of themes) {
    await page.evaluate((on) => document.documentElement.classList.toggle('app__theme--light', on), theme === 'light')
    await page.screenshot({ path: `${folder}/${name}-${theme}.png` })
  }
}
