// Scrolls through a long list of the kit on a slowed processor and tells how long its frames took:
//   node tools/bench-list.mjs [--rows 1000] [--slowdown 4] [--limit 50]
// Two kinds of frames: those that the customer sees, which the web view draws by itself while it scrolls, and those of
// the page's own thread, which draws further rows ahead and answers taps. Fails when one of the first kind takes longer
// than the limit, in milliseconds. Other work on the machine lengthens both.
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import { findBrowser } from './browser.mjs'

const { values } = parseArgs({
  options: {
    rows: { type: 'string', default: '1000' },
    slowdown: { type: 'string', default: '4' },
    limit: { type: 'string', default: '50' },
  },
})
const [rows, slowdown, limit] = [values.rows, values.slowdown, values.limit].map(Number)

/**
 * The row count is written into this text before Vite serves it as a module. The rows repeat the
 * five kinds in turn, and the ready mark is set only after icons are loaded and the list is
 * mounted.
 */
const listScript = `
import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { loadIcons } from '/src/ui-kit/icons'
import VList from '/src/ui-kit/list/VList.vue'
import VListItem from '/src/ui-kit/list/VListItem.vue'
import '/src/ui-kit/theme/global.css'

const kinds = [
  { title: 'Двухфакторная аутентификация и подтверждение входа', iconName: 'shield-lock', isNew: true, suffixText: 'Выкл.', haveExpand: true },
  { title: 'Уведомления', iconName: 'bell', badgeLabel: '12', haveExpand: true },
  { title: 'Вход по отпечатку', iconName: 'lock', haveSwitcher: true, isSwitchChecked: true },
  { title: 'Программа лояльности', progressValue: 40 },
  { title: 'Фрибет 500 ₽', buttonLabel: 'Отменить' },
]
const onClick = () => {}
const items = Array.from({ length: ${rows} }, (_, row) => h(VListItem, { ...kinds[row % kinds.length], onClick }))
await loadIcons()
createApp(() => h(VList, () => items)).use(createPinia()).mount('#app')
document.documentElement.dataset.ready = ''
`
const page = `<!doctype html><html lang="ru" class="app__content-ready"><head><link rel="icon" href="data:,">
<meta name="viewport" content="width=device-width"><link rel="stylesheet" href="/fonts/roboto.css"></head>
<body><div id="app"></div><script src="/scripts/config.js"></script>
<script type="module" src="/@id/long-list.js"></script></body></html>`

const longList = {
  name: 'long-list',
  resolveId: (id) => (id === 'long-list.js' ? id : undefined),
  load: (id) => (id === 'long-list.js' ? listScript : undefined),
  configureServer(server) {
    server.middlewares.use('/long-list', async (_request, response) => {
      response.setHeader('content-type', 'text/html')
      // Passing the page through Vite lets it add its own client and whatever other plug-ins put
      // into HTML, as for an ordinary page.
      response.end(await server.transformIndexHtml('/long-list', page))
    })
  },
}

/**
 * Port 0 takes any free port, so the address must be read from the server once it listens.
 */
const server = await createServer({ plugins: [longList], server: { port: 0 }, logLevel: 'error' })
await server.listen()
const browser = await chromium.launch({ executablePath: findBrowser() })
try {
  const phone = await browser.newPage({
    viewport: { width: 412, height: 915 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
  })
  phone.on('pageerror', (error) => console.error(error))
  await phone.goto(new URL('/long-list', server.resolvedUrls?.local[0]).href)
  // Attached is enough here: the mark sits on the root element, and the default would also wait
  // for that to be visible.
  await phone.waitForSelector('[data-ready]', { state: 'attached' })
  // Late fonts could still change row heights, and the height measured below sets the length of
  // the scroll.
  await phone.evaluate(() => document.fonts.ready)

  const protocol = await phone.context().newCDPSession(phone)
  // Slowed only now, so that loading and mounting run at full speed.
  await protocol.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  const height = await phone.evaluate(() => document.documentElement.scrollHeight)
  await browser.startTracing(phone, { categories: ['cc'] })
  // A negative distance scrolls down. At 8000 px a second, a page 48000 px high takes about 6
  // seconds.
  const way = { x: 200, y: 500, gestureSourceType: 'mouse', speed: 8000, yDistance: -height }
  await protocol.send('Input.synthesizeScrollGesture', way)
  const { traceEvents } = JSON.parse(String(await browser.stopTracing()))

  const top = await phone.evaluate(() => scrollY)
  // A gesture that did nothing would leave no scrolling to judge, so at least half the height must
  // have passed.
  if (top < height / 2) throw new Error(`The list has not moved: it stands at ${top} of ${height} px.`)

  // Phase X marks complete events, which carry a start and a duration, both in microseconds; hence
  // the divisions by 1000 below.
  const named = (name) => traceEvents.filter((event) => event.name === name && event.ph === 'X')
  // Nothing is drawn while nothing moves: only the time of the scrolling counts.
  const moves = named('InputHandler::ScrollUpdate').map(({ ts }) => ts)
  const drawn = named('MainFrame.Draw')
    .filter(({ ts }) => ts >= Math.min(...moves) && ts <= Math.max(...moves))
    .map(({ ts }) => ts / 1000)
    .sort((a, b) => a - b)
  // What counts is the gap between neighbouring draws: draws at 0, 16 and 50 ms give frames of 16
  // and 34 ms.
  const seen = describe(drawn.slice(1).map((time, index) => time - drawn[index]))
  // These are durations of the page's own work, taken from the whole trace and only reported; the
  // limit applies to the gaps above.
  const own = describe(named('ProxyMain::BeginMainFrame').map(({ dur }) => dur / 1000))
  console.log(`${rows} rows, processor slowed ${slowdown} times`)
  console.log(`  frames on the screen: ${seen.text}`)
  console.log(`  frames of the page:   ${own.text}`)
  // Setting the code instead of exiting lets the browser and the server below still be closed.
  if (seen.slowest > limit) process.exitCode = 1
} finally {
  await browser.close()
  await server.close()
}

/**
 * Takes each share by rank from the sorted times. With 60 frames the half is the 30th, while 99 %
 * rounds up to the 60th and so equals the slowest. Sorts the array it is given, which both callers
 * make afresh.
 */
function describe(frames) {
  if (frames.length < 60)
    throw new Error(`Only ${frames.length} frames were seen. Does this browser still name them so?`)
  frames.sort((a, b) => a - b)
  const [typical, slow, slowest] = [0.5, 0.99, 1].map((part) => frames[Math.ceil(frames.length * part) - 1])
  const inMs = (time) => `${time.toFixed(1)} ms`
  return {
    slowest,
    text: `${frames.length}, half of them within ${inMs(typical)}, 99 % within ${inMs(slow)}, the slowest took ${inMs(slowest)}`,
  }
}
