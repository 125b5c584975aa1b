/*
 * Taps everything within reach on a page twice in the same spot and reports where the second tap,
 * not the first, made the back end's journal grow. The places are measured once per path, so the
 * page is started anew whenever a pair of taps has changed its address or its dialogs. One
 * customer and one page serve all paths of a screen size.
 */
import { sumBy } from 'lodash-es'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { assert, expect, it } from 'vitest'
import { kinds } from '../../money/kinds'
import { useApp } from '../app'
import { openSlipWith } from '../savedSlip'
import { startAnew } from './windows'

const app = useApp({ line: { frozen: true } })

/** Longer than a double tap. By then the next page has come, and hardly anybody has read it. */
const pause = 650

const isWhole = process.env['npm_lifecycle_event'] === 'tour'
const paths = ['/withdrawals']
const furtherPaths = [
  '/live',
  '/profile/loyalty-program',
  '/customer/history',
  '/profile',
  '/bonuses',
  '/bonus-wallet',
  '/promo/offers',
  '/deposits',
]

/**
 * An operation listed under several kinds is counted once.
 */
const operations = [...new Set(kinds.flatMap((kind) => kind.operations))]
/**
 * A running total since the journal began, so only differences between two calls mean anything.
 */
const countMoves = () => sumBy(operations, (operation) => app.backend.journal.count(operation))

/** The middle of each thing on the screen that a finger can reach. */
function findPlaces() {
  return [...document.querySelectorAll('a[href], button, [role=link]')].flatMap((element) => {
    const box = element.getBoundingClientRect()
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    // Drops what is covered at its middle or lies outside the window, where `elementFromPoint`
    // gives null. A box at x = 20 that is 100 wide is tapped at 70.
    return element.contains(document.elementFromPoint(x, y)) ? [{ x, y, name: element.textContent.trim() }] : []
  })
}

/**
 * Address and number of dialogs in one string, so opening a dialog counts as a change even when
 * the address stays.
 */
const look = (page: Page) => page.evaluate(() => location.href + document.querySelectorAll('[role=dialog]').length)

async function arriveAt(page: Page, path: string) {
  await startAnew(page, path)
  await page.locator('h1').first().waitFor({ state: 'attached' })
  await sleep(pause)
}

/** What moves money or points when it is tapped a second time, but not when it is tapped once. */
async function findTraps(page: Page, path: string): Promise<string[]> {
  await arriveAt(page, path)
  const traps = []
  for (const { x, y, name } of await page.evaluate(findPlaces)) {
    const before = await look(page)
    await page.touchscreen.tap(x, y)
    await sleep(pause)
    // Counted after the first tap has had its pause, so whatever that tap moved by itself is not
    // blamed on the second.
    const moves = countMoves()
    await page.touchscreen.tap(x, y)
    await sleep(pause)
    if (countMoves() > moves) traps.push(`${path}: ${name}`)
    // Without this the remaining places would be tapped on a different page from the one they were
    // measured on.
    if ((await look(page)) !== before) await arriveAt(page, path)
  }
  return traps
}

it.each([
  [412, 915],
  [320, 568],
])(
  'moves no money with a second tap on what has led to it, at %i × %i',
  { timeout: 600_000 },
  async (width, height) => {
    const customer = app.backend.world.customers.find('1000001')
    assert(customer)
    // Changed before the page opens, so that the application starts with these values.
    Object.assign(customer, { points: 50_000, pinCode: null })
    Object.assign(customer.data, { createPinCodeModalCounter: 3, hideOnBoardingOnZaruVeziPage: true })
    const page = await app.open({ path: '/live', customer: customer.login, width, isPlain: true })
    await openSlipWith(page, app.backend.line, app.backend.line.selections().slice(0, 1))
    // The slip is filled at the opening size; only then does the window get the height under test.
    await page.setViewportSize({ width, height })

    const traps = []
    for (const path of isWhole ? [...paths, ...furtherPaths] : paths) traps.push(...(await findTraps(page, path)))
    expect(traps).toEqual([])
  },
)
