import { visit } from './visits.mjs'

const prices = 1600
const openPrice = '.sport-event-details-item .price-button[aria-disabled=false]'

async function findEventPaths(page, origin, count) {
  const answer = await page.request.get(`${origin}/api-2/betline/events/prematch?limit=200`)
  const events = (await answer.json()).events.filter(({ markets }) => markets.length > 0)
  return events.slice(0, count).map(({ id }) => `/bets/soccer/-/-/${id}-event`)
}

/** No event of the local line is that large: its markets are repeated, and every price moves with every answer. */
function enlargeEvents(page) {
  let answers = 0
  return page.route('**/betline/event/**', async (route) => {
    const event = await (await route.fetch()).json()
    const step = (answers++ % 2) / 10
    const markets = []
    for (let count = 0; count < prices;) {
      const copy = Math.floor(markets.length / event.markets.length)
      const market = event.markets[markets.length % event.markets.length]
      const runners = market.runners.map((one) => ({ ...one, price: one.price + step, priceStr: undefined }))
      const primary = market.primary && copy === 0
      markets.push({ ...market, id: markets.length + 1, name: `${market.name} ${copy}`, primary, runners })
      count += runners.length
    }
    await route.fulfill({ json: { ...event, markets } })
  })
}

/** The longest task while three answers of the periodic refresh come, with all markets shown. */
export function measureEventTasks(browser, origin) {
  return visit(browser, { origin, path: '/404' }, async (page) => {
    await enlargeEvents(page)
    const [path] = await findEventPaths(page, origin, 1)
    await page.evaluate((hash) => (window.location.hash = hash), path)
    await page.locator('.markets-tabs [role=tab]:not([aria-label])').first().click()
    await page.locator(openPrice).first().waitFor()
    await page.waitForTimeout(3_000)

    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await page.evaluate(() => (window.measured.tasks.length = 0))
    for (let answer = 0; answer < 3; answer++) await page.waitForResponse('**/betline/event/**')
    await page.waitForTimeout(4_000)
    return page.evaluate(() => Math.max(0, ...window.measured.tasks.map(({ duration }) => duration)))
  })
}

/** The heap after 5 pages of large events and after 50. The browser must run without its compiler, as for `measureHeap`. */
export function measureEventHeap(browser, origin) {
  return visit(browser, { origin, path: '/404' }, async (page) => {
    await enlargeEvents(page)
    const paths = await findEventPaths(page, origin, 50)
    const session = await page.context().newCDPSession(page)
    await page.waitForTimeout(4_000)
    // Each on the first event's page, since the pages differ in size.
    const sizeAfter = async (visited) => {
      for (const path of [...visited, paths[0]]) {
        await Promise.all([
          page.waitForResponse('**/betline/event/**'),
          page.evaluate((hash) => (window.location.hash = hash), path),
        ])
        await page.waitForFunction((selector) => document.querySelector(selector) !== null, openPrice)
      }
      await page.waitForTimeout(1_000)
      await session.send('HeapProfiler.collectGarbage')
      return (await session.send('Runtime.getHeapUsage')).usedSize
    }
    return { after5: await sizeAfter(paths.slice(0, 5)), after50: await sizeAfter(paths.slice(5)) }
  })
}
