// Measures what a customer feels of the application's weight, as ratios to a bare page in the same run, so that a slow
// machine does not matter:   npm run measure
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { findBrowser } from './browser.mjs'

const runs = 9
const limits = { size: 4, start: 3, heap: 1.1, task: 50 }

// Inside the project, so that it finds the same libraries.
const folder = fileURLToPath(new URL('../.cache/bare-page', import.meta.url))
mkdirSync(folder, { recursive: true })
const browser = await chromium.launch({ executablePath: findBrowser(), args: ['--js-flags=--expose-gc'] })
const servers = []

try {
  await build({ logLevel: 'error' })
  const product = await serve({ build: { outDir: 'dist' } })
  const start = await median(() => openPage(`${product}/#/live`, '.app__content-ready'))

  await buildBarePage(start.roundTrips)
  const bare = await serve({ build: { outDir: join(folder, 'dist') } })
  const bareStart = await median(() => openPage(bare, '.ready'))

  const visits = await heapOverVisits(product)
  report([
    [
      'compressed script before the first screen',
      kilobytes(start.size),
      kilobytes(bareStart.size),
      start.size / bareStart.size,
      limits.size,
    ],
    [
      `start, with ${start.roundTrips} round trips`,
      `${start.time} ms`,
      `${bareStart.time} ms`,
      start.time / bareStart.time,
      limits.start,
    ],
    [
      'heap after 50 pages, against after 5',
      kilobytes(visits.after50),
      kilobytes(visits.after5),
      visits.after50 / visits.after5,
      limits.heap,
    ],
    [
      'longest task after the first screen',
      `${start.longestTask} ms`,
      `${limits.task} ms`,
      start.longestTask / limits.task,
      1,
    ],
  ])
} finally {
  await browser.close()
  await Promise.all(servers.map((server) => server.close()))
}

async function serve(options) {
  const server = await preview({ ...options, preview: { port: 0 }, logLevel: 'error' })
  servers.push(server)
  return server.resolvedUrls.local[0].replace(/\/$/, '')
}

/** Vue, router and store library, and as many questions to the server as the application asks one after another. */
async function buildBarePage(roundTrips) {
  writeFileSync(
    join(folder, 'index.html'),
    '<!doctype html><div id="app"></div><script type="module" src="./main.js"></script>',
  )
  writeFileSync(
    join(folder, 'main.js'),
    `import { createApp, h } from 'vue'
     import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
     import { createPinia, defineStore } from 'pinia'
     const useStore = defineStore('bare', { state: () => ({ text: 'ready' }) })
     const Page = { render: () => h('p', { class: 'ready' }, useStore().text) }
     const router = createRouter({ history: createWebHashHistory(), routes: [{ path: '/:all(.*)*', component: Page }] })
     for (let trip = 0; trip < ${roundTrips}; trip++) await (await fetch('/api-2/time')).text()
     createApp({ render: () => h(RouterView) }).use(createPinia()).use(router).mount('#app')`,
  )
  await build({
    configFile: false,
    root: folder,
    logLevel: 'error',
    build: { target: 'chrome94', outDir: 'dist' },
  })
}

/** A first visit in a fresh window, up to the moment when the first screen shows. */
async function openPage(address, readySelector) {
  const context = await browser.newContext({ viewport: { width: 412, height: 915 } })
  try {
    await context.addInitScript(() => {
      window.phonePlugins = { keyStore: { get: async () => 'false', set: async () => {}, remove: async () => {} } }
      window.longTasks = []
      new PerformanceObserver((list) =>
        window.longTasks.push(...list.getEntries().map(({ startTime, duration }) => ({ startTime, duration }))),
      ).observe({ type: 'longtask', buffered: true })
    })
    const page = await context.newPage()
    let isReady = false
    const scripts = []
    let roundTrips = 0
    page.on('response', (response) => {
      if (isReady) return
      const { pathname } = new URL(response.url())
      if (pathname.endsWith('.js')) scripts.push(response.body().catch(() => Buffer.alloc(0)))
      // Questions that leave together make one trip; the clock is asked beside the first of them.
      if (pathname === '/api-1') roundTrips++
    })
    await page.goto(address, { waitUntil: 'commit' })
    await page.waitForSelector(readySelector, { state: 'attached' })
    isReady = true
    const time = await page.evaluate(() => performance.now())
    const bodies = await Promise.all(scripts)
    await page.waitForTimeout(1500)
    const tasks = await page.evaluate((since) => window.longTasks.filter(({ startTime }) => startTime > since), time)
    return {
      time: Math.round(time),
      size: bodies.reduce((sum, body) => sum + gzipSync(body).length, 0),
      roundTrips,
      longestTask: Math.round(Math.max(0, ...tasks.map(({ duration }) => duration))),
    }
  } finally {
    await context.close()
  }
}

async function median(measure) {
  const results = []
  for (let run = 0; run < runs; run++) results.push(await measure())
  return results.sort((a, b) => a.time - b.time)[Math.floor(runs / 2)]
}

async function heapOverVisits(address) {
  const page = await browser.newPage({ viewport: { width: 412, height: 915 } })
  await page.goto(`${address}/#/live`)
  await page.waitForSelector('.app__content-ready', { state: 'attached' })
  const session = await page.context().newCDPSession(page)
  const paths = ['/bets', '/about', '/live', '/support', '/404']
  const visit = async (count) => {
    for (let step = 0; step < count; step++) {
      await page.evaluate((path) => (window.location.hash = path), paths[step % paths.length])
      await page.waitForTimeout(100)
    }
    await session.send('HeapProfiler.collectGarbage')
    const { usedSize } = await session.send('Runtime.getHeapUsage')
    return usedSize
  }
  const after5 = await visit(5)
  return { after5, after50: await visit(45) }
}

function kilobytes(bytes) {
  return `${(bytes / 1024).toFixed(0)} KiB`
}

function report(rows) {
  for (const [what, value, against, ratio, limit] of rows) {
    const verdict = ratio <= limit ? 'ok' : 'TOO MUCH'
    console.log(
      `${what.padEnd(46)} ${value.padStart(9)} : ${against.padStart(9)} = ${ratio.toFixed(2).padStart(5)}  (at most ${limit})  ${verdict}`,
    )
  }
}
