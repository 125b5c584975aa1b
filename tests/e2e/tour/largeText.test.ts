/*
 * Checks on live pages what enlarged text does to the bet slip and to the height of empty rows.
 * Both tests rely on `findSpoiltTexts` leaving the page at the last size it was given, and measure
 * the layout after it.
 */
import { expect, it } from 'vitest'
import { useApp } from '../app'
import { openSlipWith } from '../savedSlip'
import { findSpoiltTexts } from './largeText'
import { smallPhone } from './windows'

const app = useApp({ line: { frozen: true } })

it.each([{ asSingles: false }, { asSingles: true }])('leaves the slip whole with a large text: %o', async (kind) => {
  const page = await app.open({ ...smallPhone('1000001'), path: '/live' })
  const slip = await openSlipWith(page, app.backend.line, app.backend.line.selections().slice(0, 2), kind)
  // The factors are 200 / 100 = 2 and then 130 / 200 = 0.65, so the page ends at 130 %.
  expect(await findSpoiltTexts(page, [200, 130])).toEqual([])
  // With the last of these sizes nobody has to move the strip to find the third kind of bet.
  const hiddenWidth = await slip.locator('.bet-slip-mode-tabs').evaluate((tabs) => tabs.scrollWidth - tabs.clientWidth)
  expect(hiddenWidth).toBe(0)
})

it('keeps the place of rows far from the screen as high as the rows are', async () => {
  const page = await app.open({ path: '/live', isPlain: true })
  await page.locator('.sport-event-list-item').first().waitFor()
  // Called for its effect alone: the faults are dropped, the larger text stays.
  await findSpoiltTexts(page, [130])
  const lowest = (selector: string) =>
    page
      .locator(selector)
      .evaluateAll((rows) => Math.min(...rows.map((row) => Math.round(row.getBoundingClientRect().height))))
  expect(await lowest('.sport-event-list-item__block:empty')).toBe(
    await lowest('.sport-event-list-item__block:not(:empty)'),
  )
})
