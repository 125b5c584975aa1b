/*
 * Puts a slip of up to 20 selections into local storage, reloads so that the application starts
 * with it, opens the slip and times the keys of its keyboard one by one. The steps build on each
 * other: the keyboard is waited for only once the stake field has been tapped. The result lists
 * the times in the order of the taps.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import { slowDown, timeTap, visitLivePage } from './livePage.mjs'

const stake = '.bet-slip-container--visible .stake-input'
const scrollTo = (selector) => document.querySelector(selector).scrollIntoView({ block: 'center' })

/**
 * Twenty selections become one entry of type "e-20". Captions are keyed by event, market and
 * runner, so two selections with the same three would share one caption.
 */
function saveExpress(line, selections) {
  const entries = selections.map((one) => ({ ...one, banker: false, marketStatus: null, zeroMargin: false, ts: 1 }))
  const captions = selections.map(({ event, market, runner, odds }) => {
    const competitors = line.offer(runner).event.nameParts.map(({ ru }) => ru)
    return [`${event}**${market}**${runner}`, { competitors, oddsType: '1X2', betChoice: '1', originalOdds: odds }]
  })
  return JSON.stringify({
    batchedSlipInfo: { slipEntries: [{ entries, slipType: `e-${entries.length}` }] },
    betsInfo: Object.fromEntries(captions),
    betMode: 'EXPRESS',
  })
}

/** The time of each key of the slip's keyboard, with 20 selections, over the live list, with the processor slowed. */
export function measureSlipKeys(origin, line) {
  const saved = saveExpress(line, line.selections('PREMATCH').slice(0, 20))
  return visitLivePage(origin, async (page) => {
    // Only now: the first start under a login throws a saved slip away.
    await page.addInitScript((text) => localStorage.setItem('duv2_slip', text), saved)
    await page.send('Page.reload')
    await sleep(4_000)
    await page.waitFor('.tab-bar-slip-icon--has-events')
    await page.tap('.tab-bar-slip-icon--has-events')
    await page.waitFor('.bet-slip-container--visible')
    await sleep(1_000)
    await page.evaluate(scrollTo, stake)
    await page.tap(stake)
    await page.waitFor('.virtual-keyboard-button')
    await sleep(1_000)
    await page.evaluate(scrollTo, '[data-value="5"]')
    // Slowed only here, so that the start and the opening of the slip run at full speed.
    await slowDown(page)
    const times = []
    // Fifteen taps, "<" being the delete key: from an empty field 1, 12, 123, 12, 1, 14, 145 and
    // so on, at most three digits.
    for (const key of '123<<45<<67<<89') {
      await sleep(570)
      times.push(
        await timeTap(page, key === '<' ? '[aria-label="Удалить"].virtual-keyboard-button' : `[data-value="${key}"]`),
      )
    }
    return times
  })
}
