import { beforeAll, expect, inject, it, onTestFinished } from 'vitest'
import { chromium } from 'playwright-core'
import { buildBarePage } from '../../tools/measure/barePage.mjs'
import { weighScripts } from '../../tools/measure/scripts.mjs'
import { limits } from '../../tools/measure/limits.mjs'
import { measureFirstPrice, measureStart, readyClass } from '../../tools/measure/visits.mjs'
import { useApp } from './app'

const app = useApp()
let bareSize = 0

beforeAll(async () => {
  bareSize = weighScripts(await buildBarePage(0, readyClass))
})

const visitors = [{ visitor: 'a guest' }, { visitor: 'a customer', login: '1000001' }]

/**
 * On a full machine, scripts that wait for an idle moment can come before the first screen. The lightest of five starts
 * has none, and the first that is light enough will do.
 */
async function weighLightest(start: () => Promise<{ scripts: string[] }>, limit: number) {
  let lightest = Infinity
  for (let run = 0; run < 5 && lightest > limit; run++) {
    lightest = Math.min(lightest, weighScripts('dist', (await start()).scripts) / bareSize)
  }
  return lightest
}

it.each(visitors)('keeps the script of the frame light for $visitor', async ({ login }) => {
  const browser = await chromium.connect(inject('browserAddress'))
  onTestFinished(() => browser.close())
  const start = () => measureStart(browser, { origin: app.address, path: '/404', login })
  const size = await weighLightest(start, limits.frameSize)
  expect(size, 'What weighs most: npm run measure -- frame').toBeLessThanOrEqual(limits.frameSize)
})

// At a bare "/" a guest is offered the login first.
const prices = ['/?home', '/live'].flatMap((path) => visitors.map((visitor) => ({ ...visitor, path })))

it.each(prices)('shows $visitor the first price of $path with little more', async ({ login, path }) => {
  const browser = await chromium.connect(inject('browserAddress'))
  onTestFinished(() => browser.close())
  const start = () => measureFirstPrice(browser, { origin: app.address, path, login })
  const size = await weighLightest(start, limits.firstPriceSize)
  expect(size, 'What weighs most: npm run measure -- frame').toBeLessThanOrEqual(limits.firstPriceSize)
})
