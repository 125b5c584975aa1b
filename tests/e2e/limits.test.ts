/*
 * Checks the limits on bets and deposits and the self-exclusion, both on the page and in the
 * backend's own customer record. Each test starts from a customer without limits, PIN code or
 * exclusion, changes the settings through the page, and then tries a bet or a deposit that the new
 * setting must refuse. Counting the backend's operations shows that a request went out once or not
 * at all. The countdown tests replace the page's clock, which must be installed before time is
 * moved on.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import type { Customer } from '../../backend/customers'
import { contentOf, useApp } from './app'
import { button, tapPin } from './logIn'
import { openSlipWith } from './savedSlip'
import { limitForm, setLimit } from './steps'

const app = useApp({ line: { frozen: true } })
const pin = '135790'
const betLimits = '/profile/settings/responsible-gambling-betting-limits'
const depositLimits = '/profile/settings/responsible-gambling-deposit-limits'
const selfExclusion = '/profile/settings/responsible-gambling-self-exclusion'

/**
 * Builds new objects at each call. Bet and deposit limits are changed in place, so a shared object
 * would carry a change from one kind to the other and into later tests.
 */
const noLimits = () => ({
  limits: { dailyLimit: null, weeklyLimit: null, monthlyLimit: null },
  limitsUpdatableAt: { dailyUpdatableAt: null, weeklyUpdatableAt: null, monthlyUpdatableAt: null },
})

let customer: Customer
beforeEach(() => {
  // Object.assign returns the very object it changes, so `customer` is the backend's record: what
  // a test sets here the backend sees, and what the backend stores a test can read.
  customer = Object.assign(app.backend.world.customers.find('1000001')!, {
    pinCode: null,
    betLimits: noLimits(),
    depositLimits: noLimits(),
    selfExclusion: { from: null, until: null },
  })
  // Merged into the existing data, so the customer's other details stay.
  Object.assign(customer.data, { hideNoSelectedBonusModal: true, isBonusChooserShownBeforeDeposits: true })
})

const open = (path: string) => app.open({ path, customer: customer.login })
const goTo = (page: Page, to: string) => app.dispatch(page, 'REDIRECT', { to })
const dialog = (page: Page) => page.getByRole('dialog')

/** In small steps: a jump would run out the time of a request that is under way. */
async function passSeconds(page: Page, seconds: number) {
  // Needs an installed clock. 61 seconds become twenty steps of 3 and a last one of 1, and the
  // real pause before each step gives requests time to be answered.
  for (let passed = 0; passed < seconds; passed += 3) {
    await sleep(150)
    await page.clock.runFor(Math.min(3, seconds - passed) * 1000)
  }
}

/** Gives how often the operation is carried out from now on. */
function counter(operation: string) {
  // The journal may already hold calls from earlier on, so only the difference from this moment
  // counts.
  const before = app.backend.journal.count(operation)
  return () => app.backend.journal.count(operation) - before
}

/**
 * Goes through both confirmations, with a reason typed in between, and returns once the countdown
 * is on the screen. It leaves the countdown running, so the caller decides whether to cancel,
 * leave or wait.
 */
async function startCountdown(page: Page) {
  await button(page, 'Включить самоисключение').click()
  await dialog(page).getByRole('button', { name: 'Подтвердить' }).click()
  await dialog(page).getByRole('textbox').fill('Нужен перерыв')
  await dialog(page).getByRole('button', { name: 'Подтвердить' }).click()
  await dialog(page).getByText('До самоисключения осталось').waitFor()
}

async function tryDeposit(page: Page, amount: string) {
  await goTo(page, `/deposits/depetsupissbp?sum=${amount}`)
  const field = page.locator('input[name=amount]')
  // The amount comes from the address and fills the field a little later. Pressing Enter before
  // that would submit an empty or different sum.
  await expect.poll(() => field.inputValue()).toContain(amount)
  await field.press('Enter')
}

it('sets a limit that then refuses a bet, and leads from the refusal back to the limit', async () => {
  const page = await open(betLimits)
  await setLimit(page, 'Лимит на день', '1000')
  // This text appears once the limit has been accepted, so the backend's record can be read right
  // after it.
  await limitForm(page, 'Лимит на день').getByText('Время до изменения лимита').waitFor()
  expect(customer.betLimits.limits).toEqual({ dailyLimit: 1000, weeklyLimit: null, monthlyLimit: null })

  // The bets in play have taken 950 of it.
  const { line, bets } = app.backend
  await goTo(page, '/live')
  await contentOf(page, 'sportline-live-events').waitFor()
  const slip = await openSlipWith(page, line, line.selections().slice(0, 1))
  await slip.getByRole('textbox', { name: 'Сумма', exact: true }).tap()
  // 950 + 100 = 1050, which is over the daily 1000, so the bet must be refused.
  await page.keyboard.type('100')
  await slip.locator('[data-test-el=bet-slip-button_summary]').tap()
  await slip.locator('[data-test-el=bet-slip-button_result_limits]').tap()
  // The field may group thousands with a space, also a non-breaking one, which \s matches too.
  await expect.poll(() => limitForm(page, 'Лимит на день').getByRole('textbox').inputValue()).toMatch(/^1\s?000/)
  // The same three bets are still pending, so the refused one was not placed.
  expect(bets.pendingOf(customer)).toHaveLength(3)
})

it('sends a limit once after the PIN code, never after a check that was left, and refuses a deposit by it', async () => {
  customer.pinCode = { code: pin, askedAtLogin: false }
  const sent = counter('setDepositLimits')
  // The settings page is opened first so that going back from the PIN check has a page of the app
  // to land on.
  const page = await open('/profile/settings')
  await contentOf(page, 'customer-settings').waitFor()
  await goTo(page, depositLimits)
  await setLimit(page, 'Лимит на неделю', '700')
  await contentOf(page, 'pin-code-profile').waitFor()
  // Leaves the check without a code, which must drop the weekly 700 for good.
  await page.goBack()
  await contentOf(page, 'customer-settings').waitFor()

  await goTo(page, depositLimits)
  await setLimit(page, 'Лимит на день', '200')
  await tapPin(page, pin)
  await limitForm(page, 'Лимит на день').getByText('Время до изменения лимита').waitFor()
  // The weekly limit is still null: the PIN given for the daily 200 must not release the abandoned
  // request as well.
  expect(customer.depositLimits.limits).toEqual({ dailyLimit: 200, weeklyLimit: null, monthlyLimit: null })
  expect(sent()).toBe(1)

  // 300 is more than the daily 200, so the deposit has to be refused.
  await tryDeposit(page, '300')
  await dialog(page).getByText('Вы достигли своего лимита на пополнение').waitFor()
})

it('removes a limit without a question, and tells of a refusal', async () => {
  app.expectComplaint(/Сейчас нельзя/)
  // Set straight in the backend before the page opens, so there is a limit to remove from the
  // start.
  customer.betLimits.limits.weeklyLimit = 2000
  const page = await open(betLimits)
  const remove = limitForm(page, 'Лимит на неделю').getByRole('button', { name: 'Удалить' })
  const answer = { errors: [{ extensions: { errorCode: 'NO', message: 'Сейчас нельзя' } }] }
  // Applies to one call only: the first removal is refused, and the second click gets through to
  // the backend.
  app.backend.mishaps.add({ kind: 'answer', operation: 'setBetLimits', times: 1, answer })
  await remove.click()
  await dialog(page).getByText('Сейчас нельзя').waitFor()
  // The dialog has to go before the button beneath it can be clicked again.
  await dialog(page).getByText('Закрыть').click()

  await remove.click()
  await remove.waitFor({ state: 'detached' })
  expect(customer.betLimits.limits.weeklyLimit).toBeNull()
})

it('excludes nobody who cancels the countdown or leaves its page, and the one who waits once', async () => {
  customer.pinCode = { code: pin, askedAtLogin: false }
  const sent = counter('doSelfExclusion')
  const page = await open(selfExclusion)
  // passSeconds can move only a clock that has been installed.
  await page.clock.install()

  await startCountdown(page)
  await dialog(page).getByRole('button', { name: 'Отмена' }).click()
  await startCountdown(page)
  await goTo(page, '/profile/settings')
  await contentOf(page, 'customer-settings').waitFor()
  // Long enough for a countdown to run out. If the cancelled one or the one left behind were still
  // alive, it would send its request during this time.
  await passSeconds(page, 61)
  await goTo(page, selfExclusion)
  await startCountdown(page)
  // Two countdowns were dropped and the third has just begun, so nothing may have been sent yet.
  expect(sent()).toBe(0)

  await passSeconds(page, 63)
  // The PIN code is asked for only after the countdown has ended, and the request must wait for
  // it.
  await tapPin(page, pin)
  await dialog(page).getByText('Операция выполнена').waitFor()
  expect(await dialog(page).locator('.self-exclusion-moment').count()).toBe(2)
  expect(sent()).toBe(1)
  await dialog(page).getByText('Закрыть').click()
  await page.getByRole('link', { name: 'Помощь' }).first().waitFor()

  await tryDeposit(page, '300')
  // The deposit is refused because of the exclusion, and the button leads to the notice that says
  // so.
  await dialog(page).getByRole('button', { name: 'Подробнее' }).click()
  await page.getByText('Самоисключение действует с').waitFor()
})

it('shows the self-exclusion whose answer was lost when the customer tries again', async () => {
  app.expectComplaint(/WebSocket|Failed to load resource/)
  const page = await open(selfExclusion)
  await page.clock.install()
  await startCountdown(page)
  // Added while the countdown is running, so it is in place before the request goes out at the
  // end.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doSelfExclusion' })
  await passSeconds(page, 61)
  const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' })
  // Any sooner, one of the client's own repeats might get through.
  await retry.waitFor()
  // Lifted before the click, so that the customer's own retry is answered.
  app.backend.mishaps.clear()
  await retry.click()
  // The text may stand both in the dialog and on the page behind it, and Playwright refuses to
  // wait on a locator with two matches.
  await page.getByText('Самоисключение действует с').first().waitFor()
  await dialog(page).getByText('Закрыть').click()
  await dialog(page).waitFor({ state: 'detached' })
  expect(customer.selfExclusion.until).not.toBeNull()
})
