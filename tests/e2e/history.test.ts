/*
 * Follows bets, deposits and withdrawals through a customer's history, from the lists and their
 * filters to the actions in rows and details. The back end runs in the same process, so a test can
 * change a customer or a payment directly, act in the browser and then compare both sides. Moves
 * within the app change only the hash and keep its state; a reload is used where the app must
 * start anew with what was stored.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { Customer } from '../../backend/customers'
import { addPayment, completeDeposit, isCancellable, paymentsOf } from '../../backend/payments/book'
import { contentOf, useApp } from './app'
import { openSlipWith } from './savedSlip'

const app = useApp({ line: { frozen: true } })

const customerOf = (login: string) => app.backend.world.customers.find(login)!
/**
 * `void` drops the value of the assignment, so that nothing is sent back from the page. A path
 * "/404" becomes the hash "#/404" without a new document.
 */
const goTo = (page: Page, path: string) => page.evaluate((hash) => void (location.hash = hash), path)
const rowsOf = (page: Page) => page.locator('[data-test-el=transaction-history-item]')
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/**
 * Adds a deposit as started and completes it at once, by the back end's own two steps. The `as
 * const` keeps direction and status as literal types.
 */
function deposit(customer: Customer, amount: number) {
  const details = { direction: 'DEPOSIT', systemId: 'card', amount, date: Date.now(), status: 'PAY_STARTED' } as const
  completeDeposit(app.backend.world, customer, addPayment(customer, details))
}

it('finds a bet and a deposit just made, and cashes the bet out from its row', async () => {
  // The frame that stands in for the payment window.
  app.expectComplaint(/can escape its sandboxing/)
  const { line, bets } = app.backend
  const customer = customerOf('1000001')
  Object.assign(customer.data, { hideNoSelectedBonusModal: true, createPinCodeModalCounter: 3 })
  for (const payment of paymentsOf(customer)) payment.status = 'PAY_EXECUTED'
  const page = await app.open({ path: '/live', customer: customer.login })
  const slip = await openSlipWith(page, line, line.selections().slice(0, 1))
  await slip.getByRole('textbox', { name: 'Сумма', exact: true }).tap()
  // A string is walked by its characters: the keys 1, 7 and 0 are tapped in turn. The stake of 170
  // later finds the row and the bet.
  for (const key of '170') await slip.getByRole('button', { name: key, exact: true }).tap()
  await slip.locator('[data-test-el=bet-slip-button_summary]').tap()
  await slip.getByText('Ставка принята').waitFor()

  await goTo(page, '/deposits/depetsupissbp?sum=777')
  // The amount comes from `sum` in the address. The field formats it, and `\s` also matches a
  // no-break space after the number.
  await expect.poll(() => page.locator('input[name=amount]').inputValue()).toMatch(/^777\s/)
  await page.locator('.form__footer button').tap()
  await page.frameLocator('iframe[title=Browser]').getByRole('button', { name: 'Оплатить', exact: true }).click()
  await page.getByText('Платёж выполнен').waitFor()

  await goTo(page, '/customer/history')
  await rowsOf(page).first().getByText(/\+777/).waitFor()
  expect(page.url()).toContain('filter=ALL&activeOrderFilter=1')
  await page.getByRole('tab', { name: 'Ставки' }).tap()
  await expect.poll(() => page.locator('select[name=dateSelect] option').count()).toBe(4)
  await page.locator('select[name=dateSelect]').selectOption('0.1')
  // Rows are counted again at each poll, while the number of pending bets is read once, before the
  // cash-out.
  await expect.poll(() => rowsOf(page).count()).toBe(bets.pendingOf(customer).length)

  const row = rowsOf(page).filter({ hasText: /170\s₽/ })
  const coin = await row.locator('[data-test-key=cashOutAvailable]').boundingBox()
  // Meant to land beside the coin and still count as a tap on it: a box at (300, 200) is clicked
  // at (290, 208). Without a box the click goes to (-10, 8), off the page, and the next tap finds
  // no button.
  await page.mouse.click((coin?.x ?? 0) - 10, (coin?.y ?? 0) + 8)
  await button(page, 'Выкупить ставку').tap()
  await button(page, 'Готово').tap()
  // The filter shows pending bets only, so a bet that was sold must leave the list.
  await row.waitFor({ state: 'detached' })
  expect(bets.of(customer)[0]).toMatchObject({ stake: 170, settlement: { outcome: 'CASHED_OUT' } })
  expect(app.backend.journal.count('doCashOut')).toBe(1)
})

it('opens the pending bets from a link at the start, and sells one in its details', async () => {
  const page = await app.open({ path: '/customer/history?filter=ALL_BETS&activeOrderFilter=0.1', customer: '1000005' })
  await rowsOf(page).first().locator('[data-test-key=odds]').tap()
  await page.locator('[data-test-el=cashOutAvailable] button').tap()
  await page
    .getByRole('dialog')
    .locator('button:not([aria-disabled])', { hasText: /Выкупить ставку|Cash out/i })
    .tap()
  await page.locator('[data-test-el=winAmount]').waitFor()

  // Closed beside the button, the sale stands all the same.
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.goBack()
  // The sold bet was the only pending one, so going back must show a list loaded anew and not the
  // one from before the sale.
  await page.locator('.history-empty').waitFor()
  expect(await page.locator('select[name=dateSelect]').inputValue()).toBe('0.1')
})

it('offers pushes on bets to somebody whom a push has brought, and switches them', async () => {
  const customer = customerOf('1000001')
  const [bet] = app.backend.bets.pastOf(customer)
  const details = `/customer/history/transaction/bet/${bet?.id}`
  const page = await app.open({ path: '/404', customer: customer.login })
  // Storage belongs to an origin, so a page of the app has to be open first. The entry outlives
  // the reload, after which the app starts with it and with the settings changed below.
  await page.evaluate(() => sessionStorage.setItem('push-permission', 'granted'))
  customer.consents['pushNotification'] = true
  customer.pushSettings['isBetOutcomePushEnabled'] = false
  await page.reload()
  await contentOf(page, 'not-found').waitFor()
  // Taken before the visit, so that the check further down counts only the loads of these details.
  const loads = app.backend.journal.count('getCustomerHistoryItem')
  await goTo(page, `${details}?is-push=1`)
  await page.locator('.snackbar').waitFor()
  // The mark of the push has to vanish from the address. That change of the route must not load
  // the bet a second time.
  await page.waitForURL((url) => url.hash === `#${details}`)
  const row = page.locator('.history-bet .list-item__inner')
  await row.dispatchEvent('click')
  await page.waitForURL(/push-notifications-bets-onboarding/)
  expect(app.backend.journal.count('getCustomerHistoryItem')).toBe(loads + 1)
  // The introduction alone switches nothing on.
  expect(customer.pushSettings['isBetOutcomePushEnabled']).toBe(false)

  // Whoever has had them once needs no introduction.
  await page.evaluate(() => localStorage.setItem('push-bets-setting-saved', '1'))
  await goTo(page, details)
  await page.reload()
  for (const isOn of [true, false]) {
    await row.tap()
    await expect.poll(() => customer.pushSettings['isBetOutcomePushEnabled']).toBe(isOn)
    expect(await row.getByRole('switch').isChecked()).toBe(isOn)
  }
})

it('cancels a withdrawal from its row, and is told when the next has been paid meanwhile', async () => {
  const customer = customerOf('1000002')
  // The book lists payments oldest first, the reverse of the page's order.
  const [older, newer] = paymentsOf(customer).filter(isCancellable)
  if (!older || !newer) throw new Error('The customer needs two requested withdrawals')
  const { balance } = customer
  const page = await app.open({
    path: '/customer/history?filter=ALL_WITHDRAWALS&activeOrderFilter=3',
    customer: customer.login,
  })
  const rowOf = ({ id }: { id: number }) => rowsOf(page).filter({ hasText: String(id) })
  const untilAskedAbout = ({ amount }: { amount: number }) =>
    page.getByText(`Отмена вывода ${amount.toLocaleString('ru')} ₽`).waitFor()

  await rowOf(newer).getByRole('button', { name: 'Отменить' }).tap()
  await untilAskedAbout(newer)
  await button(page, 'Да, отменить').tap()
  await page.getByText('Операция отменена').waitFor()
  await button(page, 'Закрыть').last().tap()
  // A trial tap makes all the checks of a tap without tapping: it waits until the status is
  // visible and no closing dialog covers it.
  await rowOf(newer).getByText('Отменено').tap({ trial: true })

  await rowOf(older).locator('[data-test-key=typeDescription]').tap()
  await button(page, 'Отменить вывод').tap()
  await untilAskedAbout(older)
  // Changed after the question was asked, so the page still takes the withdrawal for one that can
  // be cancelled, and only the server can refuse.
  older.status = 'PAY_EXECUTED'
  await button(page, 'Да, отменить').tap()
  await page.getByText('Этот вывод уже нельзя отменить').waitFor()
  // Only the first withdrawal comes back: with a balance of 500 and withdrawals of 200 and 300,
  // just the amount of `newer` is added.
  expect(customer.balance).toBe(balance + newer.amount)
})

it('pages to the end without gap or double while deposits come in, past a failed page', async () => {
  app.expectComplaint(/Not now/)
  const customer = customerOf('1000003')
  for (let amount = 1; amount <= 110; amount++) deposit(customer, amount)
  // `map` makes a list of its own, so the deposits added while paging are not expected: the list
  // shall show what was there when it was opened, newest first.
  const expected = paymentsOf(customer)
    .map(({ id }) => `(ID: ${id})`)
    .reverse()
  const page = await app.open({
    path: '/customer/history?filter=ALL_DEPOSITS&activeOrderFilter=3',
    customer: customer.login,
  })
  const scrollToEnd = () => page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  await rowsOf(page).first().waitFor()
  // The look for shop orders asks the same operation, and must not meet the mishap.
  await page.getByRole('tab', { name: 'Магазин' }).waitFor()

  const answer = { errors: [{ extensions: { errorCode: 'BUSY', message: 'Not now' } }] }
  // With `times: 1` the mishap meets the next page only, and the tap on the button below gets a
  // real answer.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getCustomerHistoryList', times: 1, answer })
  await scrollToEnd()
  await page.getByRole('dialog').filter({ hasText: 'Not now' }).getByRole('button').last().tap()
  await button(page, 'Показать ещё').tap()

  // Each turn waits for more rows than the last one held, then puts seven new deposits in front
  // and asks for the next page. Pages cut by position would shift by seven: after rows 1 to 25,
  // the next would begin with the old row 19 and show seven twice.
  for (let held = 25; held < expected.length;) {
    await expect.poll(() => rowsOf(page).count()).toBeGreaterThan(held)
    held = await rowsOf(page).count()
    for (let more = 0; more < 7; more++) deposit(customer, 5)
    await scrollToEnd()
  }
  expect(await page.locator('[data-test-key=id]').allTextContents()).toEqual(expected)

  // Back from the details, the customer is where they were.
  const row = rowsOf(page).nth(10)
  // Scrolled before the offset is read, since a tap scrolls its target into view by itself and
  // would make the recorded offset wrong.
  await row.scrollIntoViewIfNeeded()
  const offset = await page.evaluate(() => scrollY)
  await row.tap()
  await page.getByText('Номер операции').waitFor()
  await page.goBack()
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(offset)
})
