export const readyClass = 'app__content-ready'
const phone = { viewport: { width: 412, height: 915 } }

/** Notes in the page itself when the first screen shows: a look from outside comes late on a busy machine. */
function watchStart(readyClassName) {
  // Stands in for the phone's key store, which knows that this is not the very first start.
  window.phonePlugins = { keyStore: { get: async () => 'false', set: async () => {}, remove: async () => {} } }
  const seen = { tasks: [] }
  window.measured = seen
  new PerformanceObserver((list) => {
    for (const { startTime, duration } of list.getEntries()) seen.tasks.push({ startTime, duration })
  }).observe({ type: 'longtask', buffered: true })
  const observer = new MutationObserver(() => {
    if (!document.documentElement?.classList.contains(readyClassName)) return
    observer.disconnect()
    seen.readyAt = performance.now()
  })
  observer.observe(document, { subtree: true, attributes: true, attributeFilter: ['class'] })
}

/** Opens an address in a fresh window and hands the page over as soon as its first screen shows. */
export async function visit(browser, { origin, path, login }, look) {
  const context = await browser.newContext(phone)
  try {
    await context.addInitScript(watchStart, readyClass)
    await context.addInitScript(watchFirstPrice)
    if (login) {
      const answer = await context.request.post(`${origin}/backend/session`, { data: { login } })
      if (!answer.ok()) throw new Error(`There is no customer ${login}. Name one of backend/demo/customers.json.`)
    }
    const page = await context.newPage()
    await page.goto(`${origin}/#${path}`, { waitUntil: 'commit' })
    await page.waitForFunction(() => window.measured.readyAt !== undefined)
    return await look(page)
  } finally {
    await context.close()
  }
}

/** In the page: the time of a moment, the scripts asked for by then, and how often the server was waited for. */
function describeStart(moment) {
  const time = window.measured[moment]
  const requests = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < time)
  const questions = requests
    .filter(({ name, responseEnd }) => /^\/api-(?:1$|2\/betline)/.test(new URL(name).pathname) && responseEnd < time)
    .sort((a, b) => a.responseEnd - b.responseEnd)
  // Questions that are under way together make one trip; the clock is asked beside the first of them.
  let roundTrips = 0
  let answeredAt = 0
  for (const { startTime, responseEnd } of questions) {
    if (startTime < answeredAt) continue
    roundTrips++
    answeredAt = responseEnd
  }
  const paths = requests.map(({ name }) => new URL(name).pathname.slice(1))
  return { time, roundTrips, scripts: paths.filter((path) => path.endsWith('.js')) }
}

/** A start until the first screen. */
export function measureStart(browser, address) {
  return visit(browser, address, (page) => page.evaluate(describeStart, 'readyAt'))
}

/** Notes when a price is first there and nothing covers it. */
function watchFirstPrice() {
  const observer = new MutationObserver(() => {
    if (!document.querySelector('.price-button') || document.querySelector('.loader-masked')) return
    observer.disconnect()
    window.measured.firstPriceAt = performance.now()
  })
  observer.observe(document, { subtree: true, childList: true })
}

/** A start until a price can be tapped. */
export function measureFirstPrice(browser, address) {
  return visit(browser, address, async (page) => {
    await page.waitForFunction(() => window.measured.firstPriceAt !== undefined)
    // A script is listed only when it has come.
    await page.waitForLoadState('networkidle')
    return page.evaluate(describeStart, 'firstPriceAt')
  })
}

async function openPages(page, paths, count, stay = 100) {
  for (let step = 0; step < count; step++) {
    await page.evaluate((path) => (window.location.hash = path), paths[step % paths.length])
    await page.waitForTimeout(stay)
  }
}

/** The longest task since the first screen, while the rest of the application comes and some pages are opened. */
export function measureTasks(browser, address, paths) {
  return visit(browser, address, async (page) => {
    // What the first screen has put off comes within the first seconds.
    await page.waitForTimeout(4_000)
    await openPages(page, paths, 2 * paths.length)
    return page.evaluate(() => {
      const { readyAt, tasks } = window.measured
      return Math.max(0, ...tasks.filter(({ startTime }) => startTime > readyAt).map(({ duration }) => duration))
    })
  })
}

/**
 * The heap after 5 pages and after 50. The browser must run without its compiler: the machine code that it makes of
 * what runs often would grow for hundreds of pages, ten times as much as the application's own objects.
 */
export function measureHeap(browser, address, paths) {
  return visit(browser, address, async (page) => {
    await page.waitForTimeout(4_000)
    const session = await page.context().newCDPSession(page)
    const sizeAfter = async (count) => {
      await openPages(page, paths, count - paths.length)
      // Each page gets the time to load all that it keeps.
      await openPages(page, paths, paths.length, 3_000)
      await session.send('HeapProfiler.collectGarbage')
      return (await session.send('Runtime.getHeapUsage')).usedSize
    }
    return { after5: await sizeAfter(5), after50: await sizeAfter(45) }
  })
}
