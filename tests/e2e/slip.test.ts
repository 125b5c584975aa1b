/*
 * Plays a customer's way through the bet slip, from stakes and changed odds to placing, refusal
 * and cash-out, and compares the outcome with the bets that the backend holds. Each test begins
 * with `start`, which saves a slip, opens it and returns its locators together with `newBets`.
 * Taps and keys go to the page, whereas prices and refusals are set directly in the backend. Tests
 * share that backend and the counter of used events, so each must look only at its own.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { openSlipWith } from './savedSlip'

const app = useApp({ line: { frozen: true } })

/** Tests take different events, so that a price which one of them moves is no other's concern. */
let eventsTaken = 0

async function start({ count = 1, login = '1000001', isGuest = false, asSingles = false } = {}) {
  const { line, bets, world } = app.backend
  // The start of the slice is read before the counter moves, as arguments are evaluated from left
  // to right. A first test with a count of 2 takes selections 0 and 1, and the next one begins at
  // 2.
  const selections = line.selections().slice(eventsTaken, (eventsTaken += count))
  const page = await app.open({ path: '/live', ...(!isGuest && { customer: login }) })
  const slip = await openSlipWith(page, line, selections, { asSingles })

  const customer = world.customers.find(login)
  if (!customer) throw new Error(`There is no customer ${login}`)
  // Bets made before the test are remembered here and left out by `newBets`, which compares the
  // objects themselves. Called later, it reads the backend afresh.
  const known = bets.of(customer)
  const newBets = () =>
    bets
      .of(customer)
      .filter((bet) => !known.includes(bet))
      .map(({ type, stake }) => `${type} ${stake}`)

  const button = (name: string | RegExp) => slip.getByRole('button', { name, exact: true })
  const mainButton = slip.locator('[data-test-el=bet-slip-button_summary]')
  const stake = slip.getByRole('textbox', { name: 'Сумма', exact: true })
  return { page, slip, selections, newBets, button, mainButton, stake }
}

/** Both taps fall into one moment, with only a redraw between them, whatever the speed of the machine. */
async function doubleTap(target: Locator) {
  // A trial waits until the button can be tapped but does not tap it, so the two clicks below do
  // not hit one that is still moving or disabled.
  await target.tap({ trial: true })
  await target.evaluate(async (element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    for (let tap = 0; tap < 2; tap++) {
      // The place stays the same, but the button is looked up again for each tap. If the first tap
      // swaps the buttons, the second hits the new one, just as a finger would.
      document
        .elementFromPoint(x + width / 2, y + height / 2)
        ?.closest('button')
        ?.click()
      await new Promise((resolve) => setTimeout(resolve))
    }
  })
}

async function swipeDown(page: Page, from: Locator, distance: number) {
  const { x = 0, y = 0 } = (await from.boundingBox()) ?? {}
  const browser = await page.context().newCDPSession(page)
  const at = (way: number) => [{ x: x + 100, y: y + 10 + way }]
  // Playwright's touchscreen can only tap, so the finger is moved through Chromium's own protocol.
  // Moves come in steps of 20 px, so the distance should be a multiple of 20: with 130 the finger
  // would stop at 120. The touch ends with an empty list, as no finger is left.
  await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  for (let way = 20; way <= distance; way += 20) {
    await browser.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(way) })
  }
  await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

it('places an express with a typed stake once, shows it among the open bets and cashes it out', async () => {
  const { page, slip, newBets, button, mainButton, stake } = await start({ count: 2 })
  await stake.tap()
  // Keys on the screen and on the keyboard write into the same field: "15." and "5" give "15.5".
  // Two deletions leave "15", and the "0" makes it 150, the stake expected below.
  for (const key of '15.') await button(key).tap()
  await page.keyboard.press('5')
  expect(await stake.inputValue()).toBe('15.5')
  await button('Удалить').tap()
  await button('Удалить').tap()
  await button('0').tap()

  await doubleTap(mainButton)
  // The double tap and this Enter all come before the result is awaited, yet the list at the end
  // may hold a single bet.
  await page.keyboard.press('Enter')
  await slip.getByText('Ставка принята').waitFor()
  // Where a screen reader begins to read.
  expect(await page.locator('.bet-slip-result__content:focus').innerText()).toContain('Ставка принята')
  await page.keyboard.press('Enter')
  await button('Мои ставки').tap()
  const bet = slip.getByRole('link', { name: /Экспресс.*150\s₽/ })
  await bet.getByRole('button', { name: 'Выкуп ставки' }).tap()
  await slip.locator('.bet-cash-out button').first().tap()
  await button('Готово').tap()
  await bet.waitFor({ state: 'detached' })
  expect(newBets()).toEqual(['EXPRESS 150'])
})

it('places no bet by the second half of a double tap or by an Enter that is held', async () => {
  const { page, slip, newBets, button, mainButton, stake } = await start()
  // The button's mode tells whether the next tap would place a bet, so this wait marks the moment
  // from which a stray tap or key could do harm.
  const isReady = () => expect.poll(() => mainButton.getAttribute('data-test-attr-mode')).toBe('READY_TO_PLACE_BET')
  async function typeTooLittle() {
    await stake.tap()
    await button('1').tap()
  }

  await typeTooLittle()
  await doubleTap(button('Исправить сумму'))
  await isReady()

  await typeTooLittle()
  await mainButton.tap({ trial: true })
  await mainButton.focus()
  await page.keyboard.down('Enter')
  await isReady()
  await mainButton.tap({ trial: true })
  // A second `down` without an `up` in between reaches the page as a repeated key, which is what
  // holding it does. By now the focused button may place bets, so the repeat must be ignored.
  await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')

  await button('100 ₽').tap()
  await mainButton.tap()
  // This button gives way to "Place bet".
  await doubleTap(button('Оставить в купоне'))
  await isReady()
  await slip.getByRole('tab', { name: 'Мои ставки' }).tap()
  await slip.getByText('Нерассчитанные ставки').waitFor()
  expect(newBets()).toEqual(['SINGLE 100'])
})

it('asks about odds that have fallen before it takes the bet', async () => {
  const { slip, selections, newBets, button, mainButton } = await start()
  for (const { runner } of selections) app.backend.line.setPrice(runner, 1.01)
  await button('Принять изменения').tap()
  await slip.locator('s').waitFor({ state: 'detached' })
  // Accepting the new odds alone must place nothing; the bet needs a tap of its own.
  expect(newBets()).toEqual([])
  await button('500 ₽').tap()
  await mainButton.tap()
  await button('Готово').tap()
  await slip.waitFor({ state: 'hidden' })
  expect(newBets()).toEqual(['SINGLE 500'])
})

it('gives singles stakes of their own and keeps the one that was refused', async () => {
  const { page, slip, newBets, button, stake } = await start({ count: 2, asSingles: true })
  await stake.first().tap()
  await button('100 ₽').tap()
  await stake.last().tap()
  for (const key of '70') await button(key).tap()
  // One of the two bets is refused. The stakes of 100 and 70 make the 170 on the button, and as
  // only the 70 shows up at the end, the one kept in the slip is the 100.
  app.backend.bets.refuseNext()
  await button(/Поставить 170\s₽/).tap()
  await slip.getByText('Принято ставок: 1 из 2').waitFor()
  const keep = button('Оставить непринятые')
  await keep.tap({ trial: true })
  // The place is measured before the first tap, because the button disappears with it. The second
  // tap lands on whatever has moved there and must neither remove the remaining card nor open the
  // keyboard for its stake.
  const { x, y, width, height } = (await keep.boundingBox())!
  for (const _ of [1, 2]) await page.touchscreen.tap(x + width / 2, y + height / 2)
  await expect.poll(() => slip.locator('.bet-slip-event-card').count()).toBe(1)
  expect(await slip.locator('.virtual-keyboard').count()).toBe(0)
  expect(newBets()).toEqual(['SINGLE 70'])
})

it('keeps what is typed in the settings out of the stake, and shows the new fast stake', async () => {
  const { page, slip, button, stake } = await start()
  await stake.tap()
  await page.keyboard.type('50')
  await button('Изменить').tap()
  await slip.getByLabel('Сумма 4').clear()
  await page.keyboard.type('7000')
  // Nothing but this tap takes the focus from the field.
  await button('Назад').tap()
  await button('7 000 ₽').waitFor()
  expect(await stake.inputValue()).toBe('50')
})

it('follows a finger, closes from 140 px on and frees the page', async () => {
  const { page, slip } = await start({ isGuest: true })
  const isPageLocked = () => page.locator('.disable-scroll').count()
  // 120 px is too short to close, so the sheet must slide back to no transform at all, and the
  // page beneath stays locked.
  await swipeDown(page, slip.locator('.card-texts'), 120)
  await expect.poll(() => slip.evaluate((sheet) => getComputedStyle(sheet).transform)).toBe('none')
  expect(await isPageLocked()).toBeGreaterThan(0)
  await swipeDown(page, slip.locator('.card-texts'), 160)
  await slip.waitFor({ state: 'hidden' })
  expect(await isPageLocked()).toBe(0)
})

it('leads a guest to the login, and is still open when they come back', async () => {
  const { page, slip, button } = await start({ isGuest: true })
  await button('Войти').tap()
  await expect.poll(() => page.url()).toContain('#/login')
  await slip.waitFor({ state: 'hidden' })
  // The slip itself was hidden on the way to the login, so its button can only be seen again if
  // going back reopens it.
  await page.goBack()
  await button('Войти').waitFor()
})

/**
 * The stake of 900000 is meant to exceed the balance, which turns the main action into a deposit.
 * Where that leads depends on the customer, so the page is returned for the caller to check.
 */
async function askToDeposit(login: string) {
  const { page, slip, button, stake } = await start({ login })
  await stake.tap()
  await page.keyboard.type('900000')
  await button('Пополнить счёт').tap()
  await slip.waitFor({ state: 'hidden' })
  return page
}

it('leads to the deposits when the balance is too low', async () => {
  const page = await askToDeposit('1000001')
  await expect.poll(() => page.url()).toContain('deposit')
})

it('asks a newcomer for identification instead of a deposit', async () => {
  const page = await askToDeposit('1000006')
  await expect.poll(() => page.getByRole('dialog').innerText()).toMatch(/идентификац/i)
  expect(page.url()).toContain('#/live')
})

it('leads to the limits that have refused a bet, without trying it again', async () => {
  const { page, newBets, button, mainButton } = await start()
  // The refusal is set for the next bet only. If the application tried again by itself, that
  // second attempt could succeed and would show up in `newBets` at the end.
  app.backend.bets.refuseNext({ code: 'bets-limit-exceeded' })
  await mainButton.tap()
  await button('Изменить лимиты').tap()
  await page.waitForURL(/limits/)
  await page.goBack()
  await page.locator('.tab-bar-slip-icon').tap()
  await button('Сделать ставку').waitFor()
  expect(newBets()).toEqual([])
})
