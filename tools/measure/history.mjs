/*
 * Compares what loading one more page of the history costs the main thread when the list is short
 * and when it is long. Requests for further pages are intercepted so that the list cannot run out,
 * and each scroll brings one page. The cost is the growth of the browser's own counter of task
 * time around that scroll. Filling the list up between the two series is neither timed nor slowed.
 */
import { visit } from './visits.mjs'

const rows = 25
const pagesTimed = 7
const row = '[data-test-el=transaction-history-item]'

/** A list without end: the back end's own first page again and again, under new keys. */
async function serveEndlessHistory(page) {
  await page.route('**/api-1*', async (route) => {
    const items = route.request().postDataJSON()
    const asked = items.length === 1 && items[0].query.includes('getCustomerHistoryList') && items[0].variables.options
    // The first page has number 0 or none, and goes to the server unchanged like every other
    // request.
    if (!asked || !asked.page) return route.continue()
    const number = asked.page
    asked.page = 0
    const response = await route.fetch({ postData: JSON.stringify(items) })
    // On page 3 an id "abc" becomes "3-abc", so repeated rows do not share a key.
    const body = (await response.text()).replaceAll('"rootTxId":"', `"rootTxId":"${number}-`)
    return route.fulfill({ response, body })
  })
}

/** In the page: scrolls to the end and waits until the next page is drawn. */
async function loadPage(selector) {
  const list = document.querySelector(selector).closest('.customer-history')
  const drawn = new Promise((resolve) => {
    const observer = new MutationObserver((changes) => {
      const added = changes.flatMap(({ addedNodes }) => [...addedNodes])
      // A row may be the added node itself or lie inside it; text nodes have neither method, hence
      // the optional calls.
      if (!added.some((node) => node.matches?.(selector) || node.querySelector?.(selector))) return
      observer.disconnect()
      requestAnimationFrame(() => setTimeout(resolve))
    })
    observer.observe(list, { childList: true, subtree: true })
  })
  // The observer must already be watching here, or rows drawn at once could be missed.
  window.scrollTo(0, document.documentElement.scrollHeight)
  await drawn
}

/** The main thread's time for a further page, from the scroll to the drawn rows: around 100 rows, and from 2,000 on. */
export function measureFurtherPage(browser, origin) {
  const address = { origin, login: '1000002', path: '/customer/history?filter=ALL&activeOrderFilter=3' }
  return visit(browser, address, async (page) => {
    await page.waitForSelector(row)
    await page.waitForTimeout(4_000)
    await serveEndlessHistory(page)
    const session = await page.context().newCDPSession(page)
    await session.send('Performance.enable')
    const busyTime = async () => {
      const { metrics } = await session.send('Performance.getMetrics')
      // The counter is in seconds, the result in milliseconds.
      return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
    }

    async function timePages() {
      await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
      const times = []
      for (let timed = 0; timed < pagesTimed; timed++) {
        await page.waitForTimeout(300)
        const before = await busyTime()
        await page.evaluate(loadPage, row)
        times.push((await busyTime()) - before)
      }
      await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
      return times
    }

    const short = await timePages()
    // The first page and 7 timed ones make 200 rows, so 72 more loads reach 2,000.
    for (let held = (1 + pagesTimed) * rows; held < 2000; held += rows) await page.evaluate(loadPage, row)
    return { short, long: await timePages() }
  })
}
