import type { Page } from 'playwright-core'
import type { Line, Selection } from '../../backend/line/line.ts'

/** Restarts the application with these selections in its saved slip, and opens the slip from the tab bar. */
export async function openSlipWith(page: Page, line: Line, selections: Selection[], { asSingles = false } = {}) {
  const isExpress = selections.length > 1 && !asSingles
  const entries = selections.map((one) => ({ ...one, banker: false, marketStatus: null, zeroMargin: false, ts: 1 }))
  const captions = selections.map(({ event, market, runner, odds }) => {
    const offer = line.offer(runner)
    const caption = {
      competitors: offer?.event.nameParts.map(({ ru }) => ru),
      oddsType: offer?.market.name.ru,
      betChoice: offer?.runner.name.ru,
      originalOdds: odds,
    }
    return [`${event}**${market}**${runner}`, caption]
  })
  const saved = {
    batchedSlipInfo: { slipEntries: [{ entries, slipType: isExpress ? `e-${entries.length}` : 'single' }] },
    betsInfo: Object.fromEntries(captions),
    betMode: isExpress ? 'EXPRESS' : 'SINGLE',
  }
  // Before any of the application runs: it throws a saved slip away or writes its own.
  await page.addInitScript((text) => localStorage.setItem('duv2_slip', text), JSON.stringify(saved))
  await page.locator('.tab-bar-slip-icon').waitFor()
  await page.reload()
  await page.locator('.tab-bar-slip-icon--has-events').tap()
  await page.locator('.bet-slip-container--visible').waitFor()
  return page.getByRole('dialog', { name: 'Купон' })
}
