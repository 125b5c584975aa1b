// Measures what a customer feels of the application's weight, as ratios to a bare page in the same run, so that a slow
// machine does not matter:   npm run measure
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { findBrowser } from './browser.mjs'
import { buildBarePage } from './measure/barePage.mjs'
import { measureEventHeap, measureEventTasks } from './measure/eventPage.mjs'
import { buildGallery, measureFormTyping } from './measure/formTyping.mjs'
import { limits } from './measure/limits.mjs'
import { weighScripts } from './measure/scripts.mjs'
import { measureHeap, measureStart, measureTasks, readyClass } from './measure/visits.mjs'
import { weighModules } from './measure/weighModules.mjs'

const runs = { trials: 5, start: 9, tasks: 5 }
const visitors = [
  { name: 'guest', path: '/live', pages: ['/bets', '/about', '/live', '/support', '/404'] },
  { name: 'customer', login: '1000001', path: '/live', pages: ['/bets', '/profile', '/live', '/support', '/bonuses'] },
]

const servers = []
const executablePath = findBrowser()
const [browser, slowBrowser] = await Promise.all([
  chromium.launch({ executablePath }),
  chromium.launch({ executablePath, args: ['--js-flags=--jitless'] }),
])
try {
  const weights = weighModules()
  await build({ logLevel: 'error', plugins: [weights] })
  const product = { origin: await serve('dist'), outDir: 'dist' }

  for (const visitor of visitors) {
    const address = { ...visitor, origin: product.origin }
    // Chance may part questions that leave together, and never joins those that wait for each other.
    const trials = []
    for (let run = 0; run < runs.trials; run++) trials.push(await measureStart(browser, address))
    const roundTrips = Math.min(...trials.map((trial) => trial.roundTrips))
    const bareDir = await buildBarePage(roundTrips, readyClass)
    const bare = { origin: await serve(bareDir), path: '/' }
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

  console.log('\nThe event page')
  const eventTask = await measureEventTasks(browser, product.origin)
  const eventHeap = await measureEventHeap(slowBrowser, product.origin)
  report(
    'longest task, 1,600 prices, slowed 4 times',
    milliseconds(eventTask),
    milliseconds(limits.task),
    eventTask / limits.task,
    1,
  )
  report(
    'heap after 50 events, against after 5',
    kilobytes(eventHeap.after50),
    kilobytes(eventHeap.after5),
    eventHeap.after50 / eventHeap.after5,
    limits.heap,
  )

  console.log('\nA form with every widget')
  const slowestKey = Math.max(...(await measureFormTyping(browser, await serve(await buildGallery()))))
  report(
    'slowest key, slowed 4 times',
    milliseconds(slowestKey),
    milliseconds(limits.task),
    slowestKey / limits.task,
    1,
  )
} finally {
  await Promise.all([browser.close(), slowBrowser.close()])
  await Promise.all(servers.map((server) => server.close()))
}

async function serve(outDir) {
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
  servers.push(server)
  return server.resolvedUrls.local[0].replace(/\/$/, '')
}

function median(values) {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
}

function kilobytes(bytes) {
  return `${(bytes / 1024).toFixed(1)} KiB`
}

function milliseconds(time) {
  return `${time.toFixed(0)} ms`
}

function report(what, value, against, ratio, limit) {
  const verdict = ratio <= limit ? 'ok' : 'TOO MUCH'
  console.log(
    `  ${what.padEnd(44)} ${value.padStart(11)} : ${against.padStart(10)} = ${ratio.toFixed(2).padStart(5)}  (at most ${limit})  ${verdict}`,
  )
}
