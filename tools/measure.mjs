// Measures what a customer feels of the application's weight, as ratios to a bare page in the same run, so that a slow
// machine does not matter:   npm run measure
// Only some matters, and a shorter watch of the live list's heap:   npm run measure -- live heap --minutes 2
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { findBrowser } from './browser.mjs'
import { buildBarePage } from './measure/barePage.mjs'
import { measureChatTasks } from './measure/chat.mjs'
import { measureEventHeap, measureEventTasks } from './measure/eventPage.mjs'
import { buildGallery, measureFormTyping } from './measure/formTyping.mjs'
import { measureFurtherPage } from './measure/history.mjs'
import { limits } from './measure/limits.mjs'
import { measureLiveHeap, measureLiveList, measureRedraws } from './measure/livePage.mjs'
import { weighScripts } from './measure/scripts.mjs'
import { measureSlipKeys } from './measure/slipKeys.mjs'
import { measureFirstPrice, measureHeap, measureStart, measureTasks, readyClass } from './measure/visits.mjs'
import { weighModules } from './measure/weighModules.mjs'

/**
 * How often each measurement is repeated. The numbers are odd, so the median is a true middle
 * value.
 */
const runs = { trials: 5, start: 9, tasks: 5 }
/**
 * `path` is where the start is measured; `pages` are visited for the tasks and the heap. A visitor
 * without `login` is a guest.
 */
const visitors = [
  { name: 'guest', path: '/404', pages: ['/bets', '/about', '/live', '/support', '/404'] },
  { name: 'customer', login: '1000001', path: '/404', pages: ['/bets', '/profile', '/live', '/support', '/bonuses'] },
]

/**
 * The keys are the words for the command line, and their order is that of the report when none is
 * given.
 */
const matters = {
  frame: reportFrame,
  price: reportFirstPrice,
  live: reportLiveList,
  slip: reportSlipKeys,
  event: reportEventPage,
  form: reportFormTyping,
  chat: reportChat,
  history: reportHistory,
  heap: reportLiveHeap,
}
const { values: options, positionals } = parseArgs({
  options: { minutes: { type: 'string', default: '10' } },
  allowPositionals: true,
})
const wanted = positionals.length > 0 ? positionals : Object.keys(matters)
/**
 * Checked before browsers start and the build runs, so a misspelt word fails at once. `hasOwn`
 * also refuses inherited names such as "toString".
 */
const unknown = wanted.find((name) => !Object.hasOwn(matters, name))
if (unknown) throw new Error(`There is no matter "${unknown}". Name some of: ${Object.keys(matters).join(', ')}.`)

/**
 * `serve` adds each server it starts, and the `finally` below closes them, also after a failed
 * measurement.
 */
const servers = []
const executablePath = findBrowser()
/**
 * The second browser runs JavaScript without its compiler and is used for heap measurements only,
 * where speed does not count.
 */
const [browser, slowBrowser] = await Promise.all([
  chromium.launch({ executablePath }),
  chromium.launch({ executablePath, args: ['--js-flags=--jitless'] }),
])
/**
 * Serves as a plugin of the build and is asked for the heaviest modules afterwards, so it must be
 * the same object in both places.
 */
const weights = weighModules()
try {
  await build({ logLevel: 'error', plugins: [weights] })
  const product = await serve('dist')
  // One matter after another: measurements at the same time would slow each other down.
  for (const name of wanted) await matters[name](product)
} finally {
  await Promise.all([browser.close(), slowBrowser.close()])
  await Promise.all(servers.map((server) => server.close()))
}

async function reportFrame(product) {
  for (const visitor of visitors) {
    const address = { ...visitor, origin: product.origin }
    // Chance may part questions that leave together, and never joins those that wait for each other.
    const trials = []
    for (let run = 0; run < runs.trials; run++) trials.push(await measureStart(browser, address))
    // Trials with 5, 4, 4, 6 and 4 round trips give 4, and the bare page is then built to need as
    // many. The ratio of the two starts thus leaves out the network's share.
    const roundTrips = Math.min(...trials.map((trial) => trial.roundTrips))
    const bareDir = await buildBarePage(roundTrips, readyClass)
    const bare = { ...(await serve(bareDir)), path: '/' }
    // The result is dropped: the bare page's first visit, on a server just started, does not
    // count.
    await measureStart(browser, bare)

    // In turn, so that what else the machine does falls on both.
    const starts = []
    for (let run = 0; run < runs.start; run++) {
      starts.push({ own: await measureStart(browser, address), bare: await measureStart(browser, bare) })
    }
    const tasks = []
    for (let run = 0; run < runs.tasks; run++) tasks.push(await measureTasks(browser, address, visitor.pages))
    const { after5, after50 } = await measureHeap(slowBrowser, address, visitor.pages)

    // What is loaded in an idle moment comes before the first screen in some runs only.
    const scripts = new Set(starts.flatMap(({ own }) => own.scripts))
    const size = weighScripts('dist', scripts)
    const bareSize = weighScripts(bareDir, starts[0].bare.scripts)
    // Medians, so that a single disturbed run does not move the ratio.
    const time = median(starts.map(({ own }) => own.time))
    const bareTime = median(starts.map(({ bare: { time } }) => time))
    const longestTask = median(tasks)

    console.log(`\nA ${visitor.name} on ${visitor.path}`)
    report(
      'compressed script before the first screen',
      kilobytes(size),
      kilobytes(bareSize),
      size / bareSize,
      limits.frameSize,
    )
    report(
      `start, with ${roundTrips} round trips`,
      milliseconds(time),
      milliseconds(bareTime),
      time / bareTime,
      limits.start,
    )
    report('heap after 50 pages, against after 5', kilobytes(after50), kilobytes(after5), after50 / after5, limits.heap)
    // Here the limit itself is what the value is compared with, so the ratio may be at most 1.
    report(
      'longest task after the first screen',
      milliseconds(longestTask),
      milliseconds(limits.task),
      longestTask / limits.task,
      1,
    )
    console.log('  heaviest of the first screen beyond the bare page')
    for (const [name, weight] of weights.heaviest([...scripts], 10))
      console.log(`  ${kilobytes(weight).padStart(11)}  ${name}`)
  }
}

/**
 * Unlike the frame, the own page is timed here until its first price, while the bare page is still
 * timed by its start.
 */
async function reportFirstPrice({ origin }) {
  // At a bare "/" a guest is offered the login first.
  for (const path of ['/?home', '/live']) {
    const address = { origin, path, login: '1000001' }
    const trials = []
    for (let run = 0; run < runs.trials; run++) trials.push(await measureFirstPrice(browser, address))
    const roundTrips = Math.min(...trials.map((trial) => trial.roundTrips))
    const bareDir = await buildBarePage(roundTrips, readyClass)
    const bare = { ...(await serve(bareDir)), path: '/' }
    const starts = []
    for (let run = 0; run < runs.trials; run++) {
      starts.push({ own: await measureFirstPrice(browser, address), bare: await measureStart(browser, bare) })
    }
    // Weighs the scripts of each run and takes the median, whereas the count of pages below joins
    // the scripts of all runs.
    const size = median(starts.map(({ own }) => weighScripts('dist', own.scripts)))
    const bareSize = weighScripts(bareDir)
    const time = median(starts.map(({ own }) => own.time))
    const bareTime = median(starts.map(({ bare: { time } }) => time))

    console.log(`\nThe first price of a customer on ${path}`)
    report('compressed script', kilobytes(size), kilobytes(bareSize), size / bareSize, limits.firstPriceSize)
    const scripts = new Set(starts.flatMap(({ own }) => own.scripts))
    // Asks for the full list, without an upper number, and keeps the route pages. More than one
    // means that code of another page was loaded as well.
    const pages = weights.heaviest([...scripts], Infinity).filter(([name]) => name.endsWith('RoutePage.vue'))
    report('pages whose code was loaded', `${pages.length}`, '1', pages.length, 1)
    report(
      `start, with ${roundTrips} round trips`,
      milliseconds(time),
      milliseconds(bareTime),
      time / bareTime,
      limits.start,
    )
  }
}

async function reportLiveList() {
  console.log('\nThe live page: 1,000 events, refreshed every second, slowed 4 times')
  const { tasks, taps, elements } = await withLongLine(measureLiveList)
  // Measured on a server of its own, apart from the tasks and taps above.
  const redraws = await withLongLine(measureRedraws)
  report('buttons redrawn for one changed price', `${redraws}`, '1', redraws, 1)
  report('elements', `${elements}`, `${limits.elements}`, elements / limits.elements, 1)
  reportTime('tap until the price is marked, median', median(taps), limits.tap)
  reportTime('tap until the price is marked, slowest', Math.max(...taps), limits.tap)
  // The slowest of all tasks decides here, not the median, as a single long one is already felt.
  reportTime('longest task, in processor time', Math.max(...tasks), limits.task)
  console.log(`  ${tasks.filter((time) => time > limits.task).length} tasks in 15 seconds were too long`)
}

async function reportSlipKeys() {
  console.log('\nThe slip: 20 selections over that live page, slowed 4 times')
  const keys = await withLongLine(measureSlipKeys)
  reportTime('key until it shows, median', median(keys), limits.tap)
  reportTime('key until it shows, slowest', Math.max(...keys), limits.tap)
}

async function reportLiveHeap() {
  // The option arrives as text; `--minutes 2` becomes the number 2.
  const minutes = Number(options.minutes)
  console.log(`\nThe live page, left open for ${minutes} minutes`)
  const { early, late } = await withLongLine((origin) => measureLiveHeap(origin, minutes))
  report('heap at the end, against after a tenth', kilobytes(late), kilobytes(early), late / early, limits.heap)
}

async function reportEventPage(product) {
  console.log('\nThe event page')
  // The tasks get a server of their own because their measurement also takes hold of its back end.
  // The heap is measured on the shared one.
  const { origin, backend } = await serve('dist')
  const tasks = await measureEventTasks(origin, backend)
  const eventHeap = await measureEventHeap(slowBrowser, product.origin)
  reportTime('longest task, 1,600 prices, slowed 4 times', Math.max(...tasks), limits.task)
  report(
    'heap after 50 events, against after 5',
    kilobytes(eventHeap.after50),
    kilobytes(eventHeap.after5),
    eventHeap.after50 / eventHeap.after5,
    limits.heap,
  )
}

async function reportFormTyping() {
  console.log('\nA form with every widget')
  // The form is not part of the product, so it is built here into a folder of its own and served
  // from there.
  const { origin } = await serve(await buildGallery())
  const slowestKey = Math.max(...(await measureFormTyping(browser, origin)))
  report('slowest key, slowed 4 times', milliseconds(slowestKey), milliseconds(limits.tap), slowestKey / limits.tap, 1)
}

async function reportChat({ origin }) {
  console.log('\nNew messages in a chat of 500, slowed 4 times')
  reportTime('longest task, in processor time', Math.max(...(await measureChatTasks(origin))), limits.task)
}

async function reportHistory({ origin }) {
  console.log('\nThe account history, slowed 4 times')
  const times = await measureFurtherPage(browser, origin)
  // Compares the page with itself at two lengths: if a further page took 30 ms at 100 rows and 60
  // ms at 2,000, the ratio would be 2.
  const [short, long] = [median(times.short), median(times.long)]
  report(
    'a further page at 2,000 rows, against at 100',
    milliseconds(long),
    milliseconds(short),
    long / short,
    limits.furtherPage,
  )
}

/** Each measurement has a line of its own: one may freeze it. */
async function withLongLine(measure) {
  // Starts a back end with 1,000 live events and hands the measurement its line along with the
  // address.
  const { origin, backend } = await serve('dist', { line: { live: 1000 } })
  return measure(origin, backend.line)
}

async function serve(outDir, backendOptions) {
  let backend
  // Before the server listens, or the back end would start with its usual options.
  const startBackend = {
    name: 'start-backend',
    async configurePreviewServer({ config }) {
      // Takes the back end from the plugin named "local-backend" in the loaded configuration and
      // keeps it for the caller. It is set by the time `preview` resolves.
      backend = await config.plugins.find(({ name }) => name === 'local-backend').api.getBackend(backendOptions)
    },
  }
  // Port 0 lets the system choose a free port, so several servers can run side by side.
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'error', plugins: [startBackend] })
  servers.push(server)
  // Without the closing slash, a path such as "/live" can be appended directly.
  return { origin: server.resolvedUrls.local[0].replace(/\/$/, ''), backend }
}

function median(values) {
  // Sorts a copy, so the caller's order stays. With an even count it takes the upper of the two
  // middle values: 1, 2, 3, 4 gives 3. An empty list gives undefined.
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
}

function kilobytes(bytes) {
  return `${(bytes / 1024).toFixed(1)} KiB`
}

function milliseconds(time) {
  return `${time.toFixed(0)} ms`
}

function reportTime(what, time, limit) {
  // The limit is also the measure: 150 ms against a limit of 100 ms gives 1.50, which is more than
  // 1 and so too much.
  report(what, milliseconds(time), milliseconds(limit), time / limit, 1)
}

function report(what, value, against, ratio, limit) {
  // A ratio equal to the limit still passes. The verdict is only printed; it neither stops the run
  // nor changes the exit code.
  const verdict = ratio <= limit ? 'ok' : 'TOO MUCH'
  console.log(
    `  ${what.padEnd(44)} ${value.padStart(11)} : ${against.padStart(10)} = ${ratio.toFixed(2).padStart(5)}  (at most ${limit})  ${verdict}`,
  )
}
