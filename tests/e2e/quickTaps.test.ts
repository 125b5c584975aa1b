import type { Locator, Page } from 'playwright-core'
import { assert, expect, it } from 'vitest'
import { changePoints } from '../../backend/bonuses/points'
import { useApp } from './app'
import { typeLogin } from './logIn'
import { openSlipWith } from './savedSlip'

const app = useApp({ line: { frozen: true } })

/**
 * By the clock of their events these taps come too quickly for anybody to read in between. In truth each waits until
 * the one before has had its effect, and until every button has ended its rest.
 */
async function tapQuickly(page: Page, targets: readonly Locator[]) {
  const places = []
  for (const target of targets) {
    await target.waitFor()
    // Waits until it stands still: the slip takes the height of its result one frame late.
    await target.scrollIntoViewIfNeeded()
    const box = await target.boundingBox()
    assert(box)
    places.push({ x: box.x + box.width / 2, y: box.y + box.height / 2 })
  }
  const finger = await page.context().newCDPSession(page)
  let timestamp = Date.now() / 1_000
  for (const place of places) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place], timestamp })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    timestamp += 0.15
    await page.waitForTimeout(1_200)
  }
}

async function openSlip(width = 412) {
  const page = await app.open({ path: '/live', customer: '1000001', width, isPlain: true })
  const slip = await openSlipWith(page, app.backend.line, app.backend.line.selections().slice(0, 1))
  return { page, slip, stake: slip.getByRole('textbox', { name: 'Сумма', exact: true }) }
}

interface Opener {
  page: Page
  target: Locator
  taps?: number
  /** What a further tap would change, if it were not dropped. */
  read: () => unknown
}

const openers: Record<string, () => Promise<Opener>> = {
  async 'the tab of the slip'() {
    const { page } = await openSlip()
    await page.reload()
    const target = page.locator('.tab-bar-slip-icon--has-events')
    return { page, target, read: () => app.backend.journal.count('makeBatchSlip') }
  },
  async 'a price, while the main button that comes there waits for the server'() {
    const page = await app.open({ path: '/live', customer: '1000001', isPlain: true })
    await page.setViewportSize({ width: 412, height: 610 })
    app.backend.mishaps.add({ kind: 'slow', operation: 'getBatchSlipInfo', ms: 3_000 })
    const target = page.locator('.price-button').first()
    return { page, target, taps: 5, read: () => app.backend.journal.count('makeBatchSlip') }
  },
  async 'the stake'() {
    const { page, stake } = await openSlip()
    return { page, target: stake, read: async () => Number(await stake.inputValue()) }
  },
  async 'the button of the login'() {
    const page = await app.open({ path: '/login' })
    await typeLogin(page, '1000002')
    const target = page.locator('.login').getByRole('button', { name: 'Войти' })
    return { page, target, read: async () => 6 - (await page.getByRole('img', { name: '0/6' }).count()) * 6 }
  },
  async 'a price in the points shop'() {
    const customer = app.backend.world.customers.find('1000002')
    assert(customer)
    changePoints(app.backend.world, customer, 5_000)
    const page = await app.open({ path: '/profile/loyalty-program', customer: '1000002' })
    await page.getByRole('button', { name: 'Понятно' }).click()
    // The button of the offer's page comes where this price stands.
    await page.setViewportSize({ width: 412, height: 720 })
    return {
      page,
      target: page.getByText('700', { exact: true }),
      read: () => app.backend.journal.count('doRegisterCustomerOrder'),
    }
  },
}

it.each(Object.keys(openers))('takes a burst of taps on %s for one', async (name) => {
  const { page, target, taps = 3, read } = await openers[name]!()
  await tapQuickly(page, Array<Locator>(taps).fill(target))

  expect(await read()).toBe(0)
})

interface Patience {
  page: Page
  target: Locator
  /** Comes when a tap is heard. */
  effect: Locator
}

/** Looks at each frame: a locator's wait may notice only after the rest. */
const waitForRest = (page: Page) => page.waitForFunction(() => document.querySelector('[data-cover]'))

/** What takes no taps at first, or is drawn anew under the finger. */
const latecomers: Record<string, () => Promise<Patience>> = {
  async '"Готово" after a bet'() {
    const { page, slip } = await openSlip()
    await slip.getByRole('button', { name: '100 ₽' }).tap()
    // The customer has read what has come since "Place bet".
    app.backend.mishaps.add({ kind: 'slow', operation: 'makeBatchSlip', ms: 600 })
    await slip.locator('[data-test-el=bet-slip-button_summary]').tap()
    await waitForRest(page)
    const effect = page.locator('.tab-bar-slip-icon:not(.tab-bar-slip-icon--has-events)')
    return { page, target: page.locator('[data-test-el=bet-slip-button_result]'), effect }
  },
  async 'a price that its event has just opened with'() {
    const page = await app.open({ path: '/live', isPlain: true })
    app.backend.mishaps.add({ kind: 'slow', operation: '/api-2/betline/event/all', ms: 600 })
    await page.locator('.sport-event-list-item__competitors').first().tap()
    await waitForRest(page)
    const target = page.locator('.sport-event-details-item .price-button').first()
    return { page, target, effect: target.and(page.locator('[aria-pressed=true]')) }
  },
  async '"Повторить" after a failed load'() {
    app.expectComplaint(/status of 503/)
    const failure = { kind: 'http503', operation: '/api-2/betline/sports' } as const
    app.backend.mishaps.add(failure)
    const page = await app.open({ path: '/bets' })
    await page.waitForLoadState('networkidle')
    // The start has asked once or twice. Of the taps only the first shall fail.
    app.backend.mishaps.clear()
    app.backend.mishaps.add({ ...failure, times: 1 })
    return { page, target: page.getByRole('button', { name: 'Повторить' }), effect: page.locator('.group--shown') }
  },
}

it.each(Object.keys(latecomers))('hears whoever goes on tapping on %s', async (name) => {
  const { page, target, effect } = await latecomers[name]!()
  await tapQuickly(page, [target, target])
  // Later a page that could not load tries again by itself.
  await expect.poll(() => effect.count(), { timeout: 4_000 }).toBe(1)
})

it('places a refused bet again for whoever taps quickly on the one spot', async () => {
  const { page, slip } = await openSlip()
  await slip.getByRole('button', { name: '100 ₽' }).tap()
  const button = slip.locator('[data-test-el=bet-slip-button_summary]')
  const box = await button.boundingBox()
  assert(box)
  app.backend.bets.refuseNext()
  await button.tap()
  await slip.getByText('Ставка не принята', { exact: true }).waitFor()
  for (let taps = 0; taps < 6 && app.backend.journal.count('makeBatchSlip') < 2; taps += 1) {
    await page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2)
    await page.waitForTimeout(600)
  }
  await slip.getByText('Ставка принята').waitFor()
})

it('takes every digit of a stake that is typed quickly', async () => {
  const { page, slip, stake } = await openSlip(320)
  await stake.tap()
  // The keys come where the stake was.
  await page.waitForTimeout(500)
  const keys = '5655'.split('').map((digit) => slip.getByRole('button', { name: digit, exact: true }))
  await tapQuickly(page, keys)
  expect(await stake.inputValue()).toBe('5655')
})

it('goes on taking taps when the clock of the phone is set back', async () => {
  const { page, slip } = await openSlip()
  await page.evaluate(() => {
    const { now } = Date
    Date.now = () => now() - 3_600_000
  })
  await slip.getByRole('button', { name: '100 ₽' }).tap()
  await slip.locator('[data-test-el=bet-slip-button_summary]').tap()
  await slip.getByRole('button', { name: 'Готово' }).tap()
  await page.getByRole('link', { name: 'Линия' }).first().tap()
  await expect.poll(() => page.url()).toContain('#/bets')
})
