/*
 * Drives the deposit and withdrawal pages in a browser and compares what they show with what the
 * backend has booked. The test process holds the backend itself, so a test can change the shared
 * customer directly and read payments and balance back without a request. Before each test the
 * customer is brought to the same state, and `booked` is rebuilt to list just the payments made
 * since then. Changes to the customer come before the page is opened, and a prepared answer or a
 * request listener comes before the tap that it is meant for.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import type { Customer } from '../../backend/customers'
import { paymentsOf } from '../../backend/payments/book'
import { useApp } from './app'
import { tapPin } from './logIn'
import { answer, dialogOf, field, paymentWindow, submitButton, typeAmount } from './steps'

const app = useApp()
const pin = '135790'

let customer: Customer
let booked: () => { amount: number; status: string }[]

beforeEach(() => {
  // The frame that stands in for the payment window, when the provider leads it back to the application's origin.
  app.expectComplaint(/can escape its sandboxing/)
  customer = app.backend.world.customers.find('1000001')!
  // The second argument is a difference and not the new balance. Whatever an earlier test has
  // left, the sum comes to 50,000: a balance of 47,500 is changed by 2,500. The amounts that tests
  // look for on the page, such as 52 500 and 30 000, rest on this.
  app.backend.world.customers.changeBalance(customer, 50_000 - customer.balance, Date.now())
  customer.pinCode = null
  // These values keep the bonus and PIN dialogs out of journeys that are not about them. A test
  // that wants such a dialog sets its value back before it opens the page.
  Object.assign(customer.data, {
    hideNoSelectedBonusModal: true,
    isBonusChooserShownBeforeDeposits: true,
    createPinCodeModalCounter: 3,
  })
  // Some tests end with a withdrawal still in PAY_WAITING. Left like that, it would remain open to
  // cancelling in the next test, where the one just made must be the only one on the page.
  for (const payment of paymentsOf(customer)) payment.status = 'PAY_EXECUTED'
  // With 7 payments in the book, `booked` skips the first 7, which relies on new ones being put at
  // the end. It reads the book anew at each call, so a later change of status shows in the same
  // entry.
  const before = paymentsOf(customer).length
  booked = () =>
    paymentsOf(customer)
      .slice(before)
      .map(({ amount, status }) => ({ amount, status }))
})

const open = (path: string) => app.open({ path, customer: '1000001' })
/**
 * Changing only the hash keeps the document loaded, so a half-finished form or an open dialog is
 * left the way a link inside the application would leave it. `void` keeps the assigned value from
 * being returned.
 */
const goTo = (page: Page, path: string) => page.evaluate((hash) => void (location.hash = hash), path)
const routeOf = (page: Page) => new URL(page.url()).hash.slice(1)

/**
 * Stops once the first step is submitted, so the caller goes on with the code of the second step.
 * The amount stays as the form has it unless the caller has typed one before.
 */
async function fillPhoneWithdrawal(page: Page) {
  await page.getByRole('combobox').selectOption('harbour')
  await field(page, 'suffix').pressSequentially('9120000001')
  await submitButton(page).click()
}

/**
 * The array is returned at once and goes on filling as requests leave, so call this before the
 * step that may cancel. The match is on the literal JSON text, without spaces; a request without a
 * body is passed over.
 */
function watchCancels(page: Page): string[] {
  const cancels: string[] = []
  page.on('request', (request) => request.postData()?.includes('"key":"cancel"') && cancels.push(request.postData()!))
  return cancels
}

/**
 * Replaces one answer only; the next submit reaches the backend's own handling again. Add it right
 * before the submit it is meant for, because an earlier step's submit would use it up.
 */
const answerWithdrawal = (given: object) =>
  app.backend.mishaps.add({ kind: 'answer', operation: 'doSubmitWithdrawal', answer: given, times: 1 })

it("deposits by a new card through the provider's page, past a refused number", async () => {
  app.expectComplaint(/status of 4\d\d/)
  const page = await open('/deposits/card')
  const bodies: string[] = []
  // Collects the body of each request except those to the tokenize address, the one place where
  // the card number may be sent. It has to listen before any number is typed, or an early leak
  // would be missed.
  page.on('request', (request) => request.url().includes('/tokenize') || bodies.push(request.postData() ?? ''))
  await typeAmount(page, '2500')
  await page.getByText('Другая карта').click()
  await page.getByRole('button', { name: /Пополнить 2\s500/ }).click()

  // The focus goes from field to field by itself.
  await page.locator('input[name=cardnumber]:focus').waitFor()
  // The keys go to whichever field has the focus. After the sixteen digits the focus must have
  // moved on, or the name would land in the number field.
  await page.keyboard.type('4222000000000010ANNA LI')
  await field(page, 'expiration').pressSequentially('1234')
  await page.keyboard.type('123')
  await page.getByRole('button', { name: /Пополнить 2\s500/ }).click()
  await page.getByText('Проверьте номер карты').waitFor()
  // Only the number is put right. Expiry and security code are not typed again, so the submit
  // succeeds only if the form has kept them after the refusal.
  await field(page, 'cardnumber').fill('4300000000001111')
  await submitButton(page).click()

  await paymentWindow(page).getByText('submit: go').waitFor()
  await paymentWindow(page).getByRole('button', { name: 'Оплатить', exact: true }).click()
  await page.getByText('Платёж выполнен').waitFor()
  expect(booked()).toEqual([{ amount: 2500, status: 'PAY_EXECUTED' }])
  await page.locator('.payments-depositok').getByRole('button').click()
  // The balance of 50,000 plus the deposit of 2,500. `\s` also matches the non-breaking space that
  // may stand between the thousands.
  await page
    .getByText(/52\s500/)
    .first()
    .waitFor()
  // The number must not have been kept in the browser either. Both numbers are looked for below,
  // the refused one as well as the one that paid.
  const stored = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))
  expect(bodies.join() + stored).not.toMatch(/4300000000001111|4222000000000010/)
})

it('holds the sum of a link, and shows a deposit that the provider refuses as failed', async () => {
  const page = await open('/deposits/depetsupissbp?sum=300')
  await expect.poll(() => field(page, 'amount').inputValue()).toMatch(/^300\s/)
  // The link has fixed the sum, so this key must change nothing. If it were accepted, the booked
  // amount would be 3005 instead of 300.
  await field(page, 'amount').press('5')
  await field(page, 'amount').press('Enter')
  await paymentWindow(page).getByRole('button', { name: 'Отклонить платёж' }).click()
  await page.getByText('Деньги не поступили на счёт').waitFor()
  expect(booked()).toEqual([{ amount: 300, status: 'PAY_BAD_EXECUTED' }])

  await page.goto(`${app.address}/depositprocess`)
  await page.getByText('Платёж обрабатывается').waitFor()
})

it('asks about the bonus, sends its code, and names the amount after a saved card has paid', async () => {
  customer.data['hideNoSelectedBonusModal'] = false
  const page = await open('/deposits/card')
  await typeAmount(page, '600')
  await submitButton(page).click()
  await answer(page, 'Пополнить без бонуса?', 'Выбрать бонус')
  await page.locator('.bonus-selector-modal').getByRole('button', { name: 'Двадцать раундов' }).click()
  await page.getByRole('button', { name: /Пополнить 1\s000/ }).waitFor()
  // Choosing the bonus has raised the sum from 600 to 1,000. Typing 600 again asks for less than
  // the bonus takes, and agreeing to change the sum must bring back 1,000.
  await typeAmount(page, '600')
  await submitButton(page).click()
  await answer(page, 'Этот бонус даётся', 'Изменить сумму')

  // The wait begins before the tap, because a request that leaves earlier than the wait would
  // never be seen.
  const request = page.waitForRequest((sent) => Boolean(sent.postData()?.includes('doSubmitDeposit')))
  await page.getByRole('button', { name: /Пополнить 1\s000/ }).click()
  expect((await request).postData()).toContain('ROUNDS20')
  await field(page, 'cvc').fill('123')
  await submitButton(page).click()
  await dialogOf(page, 'Счёт пополнен')
    .getByText(/1\s000/)
    .waitFor()
  await answer(page, 'Счёт пополнен', 'Закрыть')
  await expect.poll(() => routeOf(page)).toBe('/')
  expect(booked()).toEqual([{ amount: 1000, status: 'PAY_EXECUTED' }])
})

it('withdraws with a fee, the PIN code and tax, and cancels that from a deposit form', async () => {
  customer.pinCode = { code: pin, askedAtLogin: false }
  const page = await open('/withdrawals/card')
  await typeAmount(page, '20000')
  await submitButton(page).click()
  // The fee takes 400 from 20,000 and leaves 19,600. The next dialog names 17,052, which is 19,600
  // less 2,548, or 13 percent, of tax. The book keeps the full 20,000, and so the balance falls to
  // 30,000.
  await answer(page, 'Комиссия за вывод', /Вывести 19\s600/)
  await tapPin(page, pin)
  await dialogOf(page, 'Заявка на вывод принята')
    .getByText(/17\s052/)
    .waitFor()
  expect(booked()).toEqual([{ amount: 20_000, status: 'PAY_WAITING' }])
  await answer(page, 'Заявка на вывод принята', 'Закрыть')
  await page
    .getByText(/30\s000/)
    .first()
    .waitFor()

  await goTo(page, '/deposits/wallet')
  await page.getByRole('button', { name: 'Вернуть на счёт' }).waitFor()
  await page.getByRole('button', { name: 'Вернуть на счёт' }).click()
  await answer(page, 'Отменить вывод?', 'Да, отменить')
  await answer(page, 'На ваш счёт вернулось', 'Закрыть')
  expect(await page.getByText('Запрошено на вывод').count()).toBe(0)
  expect(booked()).toEqual([{ amount: 20_000, status: 'PAY_CANCELLED' }])
  // The whole 20,000 comes back, with the fee in it, and the cancelled withdrawal stays in the
  // book as the same single entry.
  expect(customer.balance).toBe(50_000)
})

it('never sends a withdrawal whose PIN screen was left, and keeps the form of one that is refused after it', async () => {
  customer.pinCode = { code: pin, askedAtLogin: false }
  const page = await open('/withdrawals')
  await page.getByText('Банковская карта').click()
  await submitButton(page).click()
  await page.locator('.pin-input').waitFor()
  await page.goBack()
  // Counted after the PIN screen has been left and compared once the form has been opened and
  // filled again. A difference is used because the journal may already hold submits from before.
  const submits = app.backend.journal.count('doSubmitWithdrawal')
  await page.getByText('Банковская карта').click()
  await typeAmount(page, '701')
  expect(app.backend.journal.count('doSubmitWithdrawal')).toBe(submits)

  await page.getByText('5678').click()
  await submitButton(page).click()
  await tapPin(page, pin)
  await answer(page, 'Банк отклонил платёж', 'Закрыть')
  // The refused withdrawal is booked, yet the form must still offer 701 and the same card, so that
  // the customer need not fill it in again.
  await page.getByRole('button', { name: /Вывести 701/ }).waitFor()
  expect(await page.getByRole('radio', { name: /5678/ }).isChecked()).toBe(true)
  expect(booked()).toEqual([{ amount: 701, status: 'PAY_BAD_EXECUTED' }])
})

it('offers a PIN code, sends nothing at the Back key, and withdraws once the code is made', async () => {
  customer.data['createPinCodeModalCounter'] = 0
  const page = await open('/withdrawals')
  await page.getByText('Банковская карта').click()
  await submitButton(page).click()
  await dialogOf(page, 'Создайте PIN-код').waitFor()
  await page.goBack()
  // Nothing is submitted between the Back key and this answer, so the offer must still be there
  // without another tap on the form.
  await answer(page, 'Создайте PIN-код', 'Создать PIN-код')
  expect(booked()).toEqual([])
  await tapPin(page, pin)
  // Both entries use the same digits, so wait for the request to repeat them. Otherwise the second
  // series could be typed into the first screen.
  await page
    .getByText(/Повторите|ещё раз|Подтвердите/)
    .first()
    .waitFor()
  await tapPin(page, pin)
  await answer(page, 'PIN-код', 'Закрыть')
  await dialogOf(page, 'Заявка на вывод принята').waitFor()
  expect(booked()).toEqual([{ amount: 2000, status: 'PAY_WAITING' }])
})

it('calls a lost answer no failure, and books the second try as the same withdrawal', async () => {
  app.expectComplaint(/Failed to load resource/)
  const page = await open('/withdrawals/wallet')
  await typeAmount(page, '750,50')
  // The browser itself repeats a request on a connection that broke without a word.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doSubmitWithdrawal' })
  await submitButton(page).click()
  await dialogOf(page, 'Мы не знаем, прошла ли').getByRole('button', { name: 'История операций' }).waitFor()
  await answer(page, 'Мы не знаем, прошла ли', 'Закрыть')
  // The mishap was added without a number of times, so the browser's own repeats are lost too. It
  // has to be cleared before the second try, which is meant to get its answer.
  app.backend.mishaps.clear()
  await page.getByRole('button', { name: /Вывести 750[.,]50/ }).click()
  // The first try had reached the book although its answer was lost. The second must be recognised
  // as the same operation: one entry of 750.5 and not two.
  await answer(page, 'Эта операция уже отправлена', 'Закрыть')
  expect(booked()).toEqual([{ amount: 750.5, status: 'PAY_WAITING' }])
  await expect.poll(() => routeOf(page)).toBe('/withdrawals')
})

it('begins a further form empty, also one of the same step', async () => {
  const page = await open('/withdrawals/phone')
  await fillPhoneWithdrawal(page)
  await field(page, 'code').fill('1234')
  // The further form uses the same field id as the step before it. A page that kept values by id
  // would show the old 1234 here.
  const code = { id: 'code', widget: 'Text', title: 'Ещё один код', options: [], labels: [] }
  const form = {
    formStep: 'SECOND',
    uiFormSchema: { order: ['code'], fields: [code] },
    formValidationSchema: JSON.stringify({ properties: { code: { type: 'string' } } }),
  }
  answerWithdrawal({ data: { mutations: { finance: { withdrawal: { submit: { ts: 1, data: form } } } } } })
  await submitButton(page).click()
  // Waiting for the new title makes sure that the value read next belongs to the new form and not
  // to the one being replaced.
  await page.getByText('Ещё один код').waitFor()
  expect(await field(page, 'code').inputValue()).toBe('')
})

it('cancels a withdrawal once when its second step is left', async () => {
  const page = await open('/withdrawals/phone')
  const cancels = watchCancels(page)
  await fillPhoneWithdrawal(page)
  await field(page, 'code').waitFor()
  await goTo(page, '/withdrawals/wallet')
  await page.getByRole('button', { name: /Вывести 1\s000/ }).waitFor()
  // Leaving the wallet form, which was never submitted, must not send another cancel. The list
  // below therefore has exactly one entry, and it names the phone.
  await page.getByRole('button', { name: 'Выбрать другой способ' }).click()
  await page.getByText('Банковская карта').waitFor()
  expect(cancels).toEqual([expect.stringContaining('"paymentSystemId":"phone"')])
  expect(booked()).toEqual([])
})

it('mends an amount below the minimum, whatever the link says, and shows the code that the answer brings', async () => {
  const page = await open('/deposits/qr?sum=50')
  await typeAmount(page, '50')
  await page.locator('.form__button-mask').click()
  // Agreeing raises 50 to the minimum of 100. The link still says 50, and that must not be written
  // over the mended amount.
  await answer(page, 'Измените сумму', 'Изменить')
  await page.getByRole('button', { name: /Пополнить 100/ }).click()
  await page.locator('.payments-content__payid', { hasText: /\d+/ }).waitFor()
  await page.getByRole('button', { name: 'Понятно' }).click()
  await expect.poll(() => routeOf(page)).toBe('/deposits')
})

it('names the phone that the invoice of a mobile deposit has gone to', async () => {
  const page = await open('/deposits/mobile')
  await field(page, 'suffix').pressSequentially('9161234567')
  // Two quick clicks must make one deposit, which is why the book is compared with a list of
  // exactly one payment.
  await submitButton(page).dblclick()
  await dialogOf(page, 'Счёт выставлен').getByText('+7 (916) ***-*5-67').waitFor()
  expect(booked()).toEqual([{ amount: 300, status: 'PAY_EXECUTED' }])
})

it("ends a deposit when the result page in the provider's frame says so", async () => {
  const page = await open('/deposits/depetsupissbp')
  await submitButton(page).click()
  // The payment window lies over the frame.
  const frame = page.frameLocator('iframe[name=payments-depositok]')
  // A normal click waits until the element itself can receive the pointer, which the covering
  // window prevents. A dispatched event goes straight to the button.
  await frame.getByRole('button', { name: 'Оплатить', exact: true }).dispatchEvent('click')
  await frame.locator('.payments-depositok').getByRole('button').dispatchEvent('click')
  await expect.poll(() => routeOf(page)).toBe('/')
  expect(booked()).toEqual([{ amount: 500, status: 'PAY_EXECUTED' }])
})

it("cancels a withdrawal whose provider's window is closed, and tells the tax of one that the provider accepts", async () => {
  const page = await open('/withdrawals/wallet')
  const cancels = watchCancels(page)
  // What the server hands out for undoing this withdrawal. Its key is the text that `watchCancels`
  // looks for when the page sends it back.
  const cancel = { schemaId: 'wallet-withdrawal', formParams: [{ key: 'cancel', value: true }] }
  async function handOver(data: object) {
    const submit = { ts: 1, data: { cancel, ...data } }
    answerWithdrawal({ data: { mutations: { finance: { withdrawal: { submit } } } } })
    await submitButton(page).click()
  }

  // An image serves as the provider's page, since it never reports a result. Closing the window
  // then leaves the withdrawal undecided, and the page must cancel it.
  await handOver({ redirectUrl: `${app.address}/img/payments/light/wallet.svg` })
  await page.getByRole('button', { name: 'Close', exact: true }).click()
  await expect.poll(() => cancels.length).toBe(1)

  await page.locator('.payments-list-item', { hasText: 'Карманыч' }).click()
  // Here the redirect goes straight to the result page, so the withdrawal counts as accepted. The
  // dialog must show the net 870 out of 1,000, and no second cancel may follow.
  await handOver({ redirectUrl: `${app.address}/withdrawalok`, nettoAmount: 870, taxAmount: 130 })
  await dialogOf(page, 'Заявка на вывод принята').getByText('870').waitFor()
  expect(routeOf(page)).toBe('/withdrawalok')
  await answer(page, 'Заявка на вывод принята', 'Закрыть')
  await expect.poll(() => routeOf(page)).toBe('/')
  expect(cancels).toHaveLength(1)
})

it('closes a result page that has a window of its own, and leads home where the browser refuses that', async () => {
  app.expectComplaint(/Scripts may close only/)
  const page = await open('/live')
  const opened = page.waitForEvent('popup')
  await page.evaluate(() => void window.open('/withdrawalok2'))
  const popup = await opened
  await popup
    .locator('.payments-depositok')
    .getByRole('button')
    .dispatchEvent('click')
    // The window may be gone before the browser has confirmed the tap.
    .catch(String)
  await expect.poll(() => popup.isClosed()).toBe(true)

  // This page was not opened by a script, so the browser refuses to close it. The same button must
  // then lead home instead.
  await goTo(page, '/depositfail2')
  await page.locator('.payments-depositok').getByRole('button').click()
  await expect.poll(() => routeOf(page)).toBe('/')
})

it('leads from a failed deposit back to the ways of paying', async () => {
  const page = await open('/depositfail')
  await page.getByRole('link', { name: 'выберите другой способ' }).tap()
  await page.locator('.payments-list-item', { hasText: 'Карманыч' }).waitFor()
  expect(routeOf(page)).toBe('/deposits')
})

it('shows the amount of a withdrawal whose second step has waited for the PIN code', async () => {
  customer.pinCode = { code: pin, askedAtLogin: false }
  const page = await open('/withdrawals/phone')
  await typeAmount(page, '640')
  await fillPhoneWithdrawal(page)
  await field(page, 'code').fill('1234')
  // Added only after the first step has been submitted, so that the answer meets the second. After
  // the PIN the submit is repeated and reaches the backend, which books 640.
  answerWithdrawal({ errors: [{ extensions: { errorCode: 'PIN_CODE_VERIFICATION_NEEDED', message: 'PIN' } }] })
  await submitButton(page).click()
  await tapPin(page, pin)
  await dialogOf(page, 'Заявка на вывод принята').waitFor()
  expect(await field(page, 'amount').inputValue()).toMatch(/^640\s/)
  expect(booked()).toEqual([{ amount: 640, status: 'PAY_WAITING' }])
})

it('deletes a card without losing the amount, and takes the question away with the form', async () => {
  // Another customer, because the other journeys need their cards.
  const page = await app.open({ path: '/deposits/card', customer: '1000002' })
  await typeAmount(page, '640')
  await page.getByText('5678').click()
  await page.getByRole('button', { name: 'Удалить' }).click()
  await answer(page, 'Удалить карту?', 'Удалить')
  await page.getByText('5678').first().waitFor({ state: 'detached' })
  expect(await submitButton(page).textContent()).toContain('640')

  // A second card must be left for this question to appear. Leaving the form while it is open has
  // to close it, or it would hang over a page without cards.
  await page.getByRole('button', { name: 'Удалить' }).click()
  await dialogOf(page, 'Удалить карту?').waitFor()
  await goTo(page, '/live')
  await dialogOf(page, 'Удалить карту?').waitFor({ state: 'hidden' })
})
