import { setTimeout as sleep } from 'node:timers/promises'
import { inQuietWindow } from './quietWindow.mjs'

const openPrice = '.price-button[aria-disabled=false]'

/** A logged-in customer, not at the very first start, whose live list is refreshed every second. */
export function prepareApp() {
  window.phonePlugins = { keyStore: { get: async () => 'false', set: async () => {}, remove: async () => {} } }
  const { fetch } = window
  const session = fetch('/backend/session', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ login: '1000001' }),
  })
  window.fetch = async (address, options) => {
    await session
    const answer = await fetch(address, options)
    if (!answer.url.includes('/api-1')) return answer
    const intervals = /("(?:sportLineLive|activatedSport)UpdateInterval":)\d+/g
    const text = (await answer.text()).replace(intervals, '$11000')
    // The event page's is given in seconds.
    return new Response(text.replace(/("sportLineUpdateInterval":)\d+/, '$11'), answer)
  }
}

/** Hands over the live page when what its first screen has put off has come. */
export function visitLivePage(origin, look, flags = []) {
  return inQuietWindow(flags, async (page) => {
    await page.addInitScript(prepareApp)
    await page.send('Page.navigate', { url: `${origin}/#/live` })
    await page.waitFor(openPrice)
    await sleep(4_000)
    return look(page)
  })
}

export const slowDown = (page) => page.send('Emulation.setCPUThrottlingRate', { rate: 4 })

/** From the finger's leaving the glass to the end of the next frame, with the wait for a task that is under way. */
export async function timeTap(page, selector) {
  await page.evaluate(() => {
    window.tapTime = new Promise((resolve) => {
      // An ordinary task would also wait for work that was queued before the frame and runs after it.
      const afterFrame = ({ timeStamp }) =>
        requestAnimationFrame(() =>
          resolve(window.scheduler.postTask(() => performance.now() - timeStamp, { priority: 'user-blocking' })),
        )
      addEventListener('click', afterFrame, { capture: true, once: true })
    })
  })
  await page.tap(selector)
  return page.evaluate(() => window.tapTime)
}

/** How many price buttons Vue has rendered since the last call, whether or not that changed their elements. */
function countRenderedButtons() {
  const known = (window.knownButtons ??= new WeakSet())
  const count = (node) => {
    const tree = node?.component?.subTree
    if (!tree) return Array.isArray(node?.children) ? node.children.reduce((sum, child) => sum + count(child), 0) : 0
    if (tree.type !== 'button' || !tree.el.matches('.price-button')) return count(tree)
    if (known.has(tree)) return 0
    known.add(tree)
    return 1
  }
  // oxlint-disable-next-line no-underscore-dangle -- Vue's own name
  return count(document.querySelector('[data-v-app]')._vnode)
}

/** The buttons that are drawn again when one price of a line that stands still changes. */
export function measureRedraws(origin, line) {
  line.freeze()
  return visitLivePage(origin, async (page) => {
    const { link, label } = await page.evaluate((selector) => {
      const button = document.querySelector(`.sport-event-list-item--live ${selector}`)
      return { link: button.closest('.sport-event-list-item--live').querySelector('a').href, label: button.ariaLabel }
    }, openPrice)
    const [runner] = line
      .find(Number(/\/(\d+)-[^/]*$/.exec(link)[1]))
      .markets.flatMap(({ name, runners }) => runners.filter((one) => label.startsWith(`${name.ru}: ${one.name.ru},`)))
    await page.evaluate(countRenderedButtons)
    line.setPrice(runner.id, 77.77)
    await page.waitFor('.price-button[aria-label$="77.77"]')
    return page.evaluate(countRenderedButtons)
  })
}

/** While the line moves and the processor is slowed: the tasks of 15 seconds, taps on prices, and the most elements. */
export function measureLiveList(origin) {
  return visitLivePage(origin, async (page) => {
    await slowDown(page)
    const tasks = await page.traceTasks(() => sleep(15_000))

    // The first selection opens the slip over the list, so the taps begin with the second.
    await page.tap(openPrice)
    await page.waitFor('.bet-slip-container--visible')
    await sleep(2_000)
    await page.tap('.bet-slip-container__grab')
    const taps = []
    for (let tap = 0; tap < 11; tap++) {
      // Out of step with the refresh, so that the taps meet all its moments.
      await sleep(1_090)
      taps.push(await timeTap(page, `${openPrice}[aria-pressed=false]`))
    }

    const elements = []
    for (let part = 0; part <= 4; part++) {
      await page.evaluate((share) => {
        const leagues = document.querySelectorAll('.league-element-inner__holder')
        leagues[Math.floor(share * (leagues.length - 1))].scrollIntoView()
      }, part / 4)
      await sleep(1_000)
      elements.push(await page.evaluate(() => document.querySelectorAll('*').length))
    }
    return { tasks, taps, elements: Math.max(...elements) }
  })
}

/** The heap after a tenth of the time and after all of it; without the compiler, as for `measureHeap`. */
export function measureLiveHeap(origin, minutes) {
  async function sizeAfter(page, share) {
    await sleep(share * minutes * 60_000)
    // An answer that is being read counts twice, so the least of several looks is taken.
    const sizes = []
    for (let look = 0; look < 8; look++) {
      await page.send('HeapProfiler.collectGarbage')
      sizes.push((await page.send('Runtime.getHeapUsage')).usedSize)
      await sleep(300)
    }
    return Math.min(...sizes)
  }
  const look = async (page) => ({ early: await sizeAfter(page, 0.1), late: await sizeAfter(page, 0.9) })
  return visitLivePage(origin, look, ['--js-flags=--jitless'])
}
