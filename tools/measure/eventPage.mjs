import { setTimeout as sleep } from 'node:timers/promises'
import { prepareApp, slowDown } from './livePage.mjs'
import { inQuietWindow } from './quietWindow.mjs'
import { visit } from './visits.mjs'

const prices = 1600
const openPrice = '.sport-event-details-item .price-button[aria-disabled=false]'

const eventAddress = '/api-2/betline/event/all'
const pathOf = (id) => `/bets/soccer/-/-/${id}-event`

async function findEventIds(origin, betline, count) {
  const { events } = await (await fetch(`${origin}/api-2/betline/events/${betline}?limit=200`)).json()
  const withMarkets = events.filter(({ markets }) => markets.length > 0)
  return withMarkets.slice(0, count).map(({ id }) => id)
}

/** No event of the local line is that large: its markets are repeated, with prices raised by `step`. */
function enlarge(event, step) {
  const markets = []
  for (let count = 0; count < prices;) {
    const copy = Math.floor(markets.length / event.markets.length)
    const market = event.markets[markets.length % event.markets.length]
    const runners = market.runners.map((one) => ({ ...one, price: one.price + step, priceStr: undefined }))
    const primary = market.primary && copy === 0
    markets.push({ ...market, id: markets.length + 1, name: `${market.name} ${copy}`, primary, runners })
    count += runners.length
  }
  return { ...event, markets }
}

/** The processor time of the tasks of 15 seconds in which every price moves every second, with all markets shown. */
export async function measureEventTasks(origin, { mishaps }) {
  const [id] = await findEventIds(origin, 'inplay', 1)
  const event = await (await fetch(`${origin}${eventAddress}?eventId=${id}&flags=smg,urlv2,reg`)).json()
  let answers = 0
  mishaps.add({
    kind: 'answer',
    operation: eventAddress,
    get answer() {
      return enlarge(event, (answers++ % 2) / 10)
    },
  })
  return inQuietWindow([], async (page) => {
    await page.addInitScript(prepareApp)
    await page.send('Page.navigate', { url: `${origin}/#${pathOf(id)}` })
    await page.tap('.markets-tabs [role=tab]:not([aria-label])')
    await page.waitFor(openPrice)
    await sleep(4_000)
    await slowDown(page)
    return page.traceTasks(() => sleep(15_000))
  })
}

/** The heap after 5 pages of large events and after 50. The browser must run without its compiler, as for `measureHeap`. */
export function measureEventHeap(browser, origin) {
  return visit(browser, { origin, path: '/404' }, async (page) => {
    await page.route(`**${eventAddress}*`, async (route) =>
      route.fulfill({ json: enlarge(await (await route.fetch()).json(), 0) }),
    )
    const paths = (await findEventIds(origin, 'prematch', 50)).map(pathOf)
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
