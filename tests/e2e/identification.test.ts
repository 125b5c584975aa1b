/*
 * Takes a newcomer through identification by typed data, by a photo and by the state services,
 * mostly up to the first bet. Each test sets the application of one customer in the back end and
 * opens the page, often from the notice on the home page. Answers that come later are not waited
 * for in real time: the tests move the back end's clock through `skipped` and refresh. Refusals
 * and failures are put in between, to show that the customer can go on from each of them.
 */
import type { Page } from 'playwright-core'
import { assert, beforeEach, expect, it } from 'vitest'
import type { Customer } from '../../backend/customers'
import { agreementVersions } from '../../backend/entrance/agreements'
import { change, dossierOf, putInto, situations } from '../../backend/identification/application'
import { setEsiaWay } from '../../backend/identification/stateServices'
import { useApp } from './app'
import { chooseMethod, identify, photo, press, refresh, review, sendPhoto, stepOf, validInn } from './identify'

/**
 * Read by the clock below at each call, so an addition works at once. It is not set back between
 * tests: the clock only runs ahead.
 */
let skipped = 0
const app = useApp({ line: { frozen: true, live: 20 }, now: () => Date.now() + skipped })
let customer: Customer

beforeEach(async () => {
  const { world } = app.backend
  const newcomer = world.customers.find('1000006')
  assert(newcomer)
  // `Object.assign` returns the back end's own object, so what the server changes is seen here.
  // Phone and balance are set before each test because one test changes the phone and bets cost
  // money.
  customer = Object.assign(newcomer, { phone: '+79120000006', balance: 1000 })
  // Put back each time, since the tests of the payment centre's page switch to the other way.
  await setEsiaWay(world, 'NATIVE', app.address)
})

/** The browser says so when the frame that stands in for the in-app browser comes back to our origin. */
const sandboxWarning = /can escape its sandboxing/

const field = (page: Page, name: string) => page.locator(`input[name=${name}]`)
const dialog = (page: Page) => page.getByRole('dialog')
const provider = (page: Page) => page.frameLocator('iframe[title=Browser]')
const leave = (page: Page) => page.locator('.top-bar').getByRole('button').tap()
/**
 * The default is worked out at the call, so it follows a changed phone. Without a message the code
 * is empty.
 */
const lastCode = (phone = customer.phone) => app.backend.world.outbox.latest(phone)?.code ?? ''

/** From the notice on the home page. */
async function begin(situation: keyof typeof situations = 'newcomer') {
  // Has to precede the opening, so that the page loads this situation and shows the notice for it.
  putInto(customer, situation)
  const page = await app.open({ customer: customer.login })
  await page.locator('.snack-bar__button').tap()
  return page
}

/** Lets the payment centre or the state services answer. */
async function awaitAnswer(page: Page) {
  // The request must be on its way before the clock moves. Seconds skipped earlier would not
  // shorten a wait that begins afterwards.
  await expect.poll(() => dossierOf(customer).awaited).toBeDefined()
  skipped += 5000
  await refresh(app, page)
}

/** The state-services login through the payment centre's page, until its result has come. */
async function answerAtPaymentCentre(button: string) {
  app.expectComplaint(sandboxWarning)
  // Set before `begin`, so that the page starts with this way and the login leads to the payment
  // centre.
  await setEsiaWay(app.backend.world, 'ETSUPIS', app.address)
  const page = await begin()
  await chooseMethod(page, 'Вход через портал услуг')
  await press(page, 'Продолжить')
  await provider(page).getByText(button).click()
  await stepOf(page, 'status-suspended').waitFor()
  await awaitAnswer(page)
  return page
}

async function sendCode(page: Page, code: string) {
  await page.locator('.confirm-phone input').first().fill(code)
  await press(page, 'Далее')
}

/**
 * Stops short of the bet and returns the slip, so a test can see which button it offers. The stake
 * is tapped digit by digit: 1, 0, 0.
 */
async function prepareBet(page: Page) {
  await page.locator('.price-button[aria-disabled="false"]').first().tap()
  const slip = page.getByRole('dialog', { name: 'Купон' })
  await slip.getByRole('textbox').first().tap()
  for (const digit of '100') await slip.getByRole('button', { name: digit, exact: true }).tap()
  return slip
}

/** One tap must lead from the last step back to the home page. */
async function leaveAndBet(page: Page) {
  await stepOf(page, 'status-approved-by-support').waitFor()
  // Counted before the bet, so earlier bets of the customer do not matter.
  const before = app.backend.bets.of(customer).length
  await leave(page)
  const slip = await prepareBet(page)
  await slip.getByRole('button', { name: 'Сделать ставку' }).tap()
  await slip.getByText('Ставка принята').waitFor()
  expect(app.backend.bets.of(customer)).toHaveLength(before + 1)
}

it('takes no bet of the newcomer', async () => {
  putInto(customer, 'newcomer')
  const slip = await prepareBet(await app.open({ customer: customer.login }))
  // Waiting for this button shows that the slip is ready; only then does the missing bet button
  // mean anything.
  await slip.getByRole('button', { name: 'Пройдите идентификацию' }).waitFor()
  expect(await slip.getByRole('button', { name: 'Сделать ставку' }).count()).toBe(0)
})

it('identifies by typed data, which outlives a refusal, a refresh and leaving the page', async () => {
  const page = await begin()
  await field(page, 'lastName').fill('Неизвестный')
  await field(page, 'firstName').fill('Остап')
  await field(page, 'middleName').fill('Петрович')
  await field(page, 'docNr').pressSequentially('9204123456')
  await press(page, 'Далее')
  await dialog(page).getByText('Мы не нашли ваши данные').waitFor()
  await dialog(page).getByText('Закрыть').tap()
  // Only the surname is corrected. The step passes if the refusal has left the other fields
  // filled.
  await field(page, 'lastName').fill('Новиков')
  await press(page, 'Далее')
  await dialog(page).getByRole('button', { name: 'Далее' }).tap()

  // Half a date: four of the eight digits. It tests what a draft does with a field that is not
  // complete.
  await field(page, 'birthDate').pressSequentially('3101')
  await field(page, 'firstName').fill('Осип')
  // Every field needs the class that keeps web analytics from recording its keystrokes, so none
  // may be without it.
  expect(await page.locator('.identification-container input:not(.ym-disable-keys)').count()).toBe(0)
  // The browser would offer a remembered passport number to the next customer of the phone.
  expect(await page.locator('.identification-container form').getAttribute('autocomplete')).toBe('off')
  // Listening starts before the refresh, or a quick answer would be missed. Awaiting it makes sure
  // that a fresh state has reached the page before it is left, and so could have overwritten the
  // typed data.
  const refreshed = page.waitForResponse(async (answer) => (answer.request().postData() ?? '').includes('getState'))
  await refresh(app, page)
  await refreshed
  await leave(page)
  // Leaving the page saves the draft: the corrected first name and the whole number are kept,
  // while the date "3101" is stored as empty.
  await expect
    .poll(() => customer.identification.manualCustomerData)
    .toMatchObject({ firstName: 'Осип', docNr: '9204123456', birthDate: '' })
  await page.locator('.snack-bar__button').tap()
  await field(page, 'birthDate').pressSequentially('31011990')
  await press(page, 'Далее')
  await dialog(page).getByRole('button', { name: 'Далее' }).tap()

  // The field must have the focus by itself, since the keyboard types into whatever is focused.
  await page.locator('input[name=inn]:focus').waitFor()
  await page.keyboard.type('500100732258')
  await page.getByText('Этот ИНН не подошёл').waitFor()
  // The refused number stays in the field and differs only in its last digit: 500100732258 without
  // the 8 and with a 9 is 500100732259.
  await field(page, 'inn').press('Backspace')
  await field(page, 'inn').pressSequentially('9')
  await press(page, 'Далее')
  await review(app, page, customer, 'approve')
  await leaveAndBet(page)
  // Both storages and the history entry outlive the page, so what was typed must not be in them
  // for the next user of the phone.
  const stored = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))
  expect(stored).not.toMatch(/Осип|Петрович|9204123456|500100732259/)
  expect(customer.identification.manualCustomerData).toMatchObject({
    status: 'SUCCESS',
    firstName: 'Осип',
    birthDate: '31.01.1990',
    inn: validInn,
  })
})

it('identifies by a photo after a wrong file, a deleted photo and a refusal', async () => {
  app.expectComplaint(/status of (400|503)/)
  const page = await begin()
  await chooseMethod(page, 'Загрузить фото паспорта')
  // 10,485,889 bytes, just above 10 MiB. Put straight into the input, past the file chooser.
  await page.locator('#choosePhoto').setInputFiles({ ...photo, buffer: Buffer.alloc(10 * 1_048_576 + 129) })
  await page.getByText('Файл слишком большой').waitFor()

  async function choose(button: string, file: typeof photo) {
    // The wait and the press start together: a chooser that opened before anybody listened would
    // be lost.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, button)])
    await chooser.setFiles(file)
  }
  // Name and type are still those of a photo, so only the content can give the file away.
  await choose('Загрузить файл', { ...photo, buffer: Buffer.from('no picture') })
  await page.getByText('Нужно фото в JPG или PNG').waitFor()
  app.backend.mishaps.add({ kind: 'http503', operation: '/api-2/identification/upload/doc' })
  await choose('Сделать фото', photo)
  await page.getByText('временно недоступен').waitFor()
  app.backend.mishaps.clear()
  // No file is chosen here: the page has to keep the photo over the failed upload and send it
  // again.
  await press(page, 'Повторить')
  const picture = page.locator('.uploaded-photo__image')
  // A picture that fails to load has a natural width of 0, while this photo is one pixel wide.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1)
  const address = (await picture.getAttribute('src')) ?? ''
  // `page.request` shares the cookies of the browser, the plain `fetch` below does not. The
  // customer must get the photo, uncached, and a caller without the session must not.
  expect((await page.request.get(address)).headers()['cache-control']).toBe('no-store')
  expect((await fetch(address)).ok).toBe(false)

  await press(page, 'Удалить')
  await dialog(page).getByRole('button', { name: 'Удалить' }).tap()
  await sendPhoto(page)
  await review(app, page, customer, 'refuse')
  await press(page, 'Подать заново')
  await identify(app, page, customer)
  await leaveAndBet(page)
})

it('identifies by the state services after a closed window, a refused login and a refused INN', async () => {
  app.expectComplaint(sandboxWarning)
  const page = await begin()
  await chooseMethod(page, 'Вход через портал услуг')
  await provider(page).getByText('Отказать').waitFor()
  // Closes the window: the selector takes the button whose next sibling is the frame.
  await page.locator('button:has(+ iframe[title=Browser])').click()
  await press(page, 'Вход через портал услуг')
  await provider(page).getByText('Отказать').click()
  await dialog(page).getByRole('button', { name: 'Повторить' }).tap()
  // A detour to the photo and back, which must leave the login usable after its refusal.
  await press(page, 'Загрузить фото паспорта')
  await chooseMethod(page, 'Вход через портал услуг')
  await provider(page).getByText('Разрешить').click()
  await stepOf(page, 'loading').waitFor()
  await awaitAnswer(page)

  await field(page, 'inn').pressSequentially('100000001102')
  await press(page, 'Далее')
  await page.getByText('Этот ИНН не подошёл').waitFor()
  // The whole number is selected, so typing replaces it. The key is Command on a Mac and Control
  // elsewhere.
  await field(page, 'inn').press('ControlOrMeta+a')
  await field(page, 'inn').pressSequentially(validInn)
  await press(page, 'Далее')
  await review(app, page, customer, 'approve')
  await leaveAndBet(page)
  expect(customer.identification.canGamble).toBe(true)
})

it('identifies through the payment centre’s page, and by a photo when the centre refuses', async () => {
  const page = await answerAtPaymentCentre('Разрешить')
  // The centre's refusal ends this way but not the identification: the photo is offered next, and
  // its approval counts.
  await review(app, page, customer, 'refuseByCentre')
  await press(page, 'Загрузить фото паспорта')
  await sendPhoto(page)
  await review(app, page, customer, 'approve')
  await leaveAndBet(page)
  expect(customer.identification.canGamble).toBe(true)
})

it('does not go on waiting for a login that was refused on the payment centre’s page', async () => {
  const page = await answerAtPaymentCentre('Отказать')
  await dialog(page).getByText('не передал').waitFor()
  await page.keyboard.press('Escape')
  // Closing the dialog must uncover the refused step and not a loader that waits for an answer
  // already given.
  await stepOf(page, 'status-rejected-by-tsupis').waitFor()

  // The server keeps the error, also beside an application that was approved since.
  change(customer, situations.identified.change)
  // Laid over the approval in a second change, so that both are present when the page loads.
  change(customer, { esiaLoginData: { status: 'ERROR', loginError: 'Старая ошибка' } })
  await page.reload()
  // Trying again must go by the approved application and not by the old error, which would lead
  // back to the refusal.
  await dialog(page).getByRole('button', { name: 'Повторить' }).tap()
  await stepOf(page, 'status-approved-by-support').waitFor()
  expect(await stepOf(page, 'status-rejected-by-tsupis').count()).toBe(0)
})

// The last column is something that only the loaded page shows, so its appearance proves that the
// second try has worked.
it.each([
  ['/customer-identification', 'getIdentificationState', '[data-step=manual-input-step]'],
  ['/data-processing-tsupis-offer-agreement', 'getTsupisOfferAgreements', '.agreement'],
])('offers another try when %s cannot be loaded', async (path, operation, content) => {
  app.expectComplaint(/Сейчас нельзя/)
  putInto(customer, 'newcomer')
  const answer = { errors: [{ message: 'x', extensions: { errorCode: 'TECH', message: 'Сейчас нельзя' } }] }
  app.backend.mishaps.add({ kind: 'answer', operation, answer })
  const page = await app.open({ customer: customer.login, path })
  const retry = page.locator('.load-failure button')
  await retry.waitFor()
  app.backend.mishaps.clear()
  // Past the dialog that tells of the failure. The notices ask for the state too, and may have got it by now.
  await retry.evaluateAll((buttons: HTMLElement[]) => buttons[0]?.click())
  await page.locator(content).waitFor()
  expect(await retry.count()).toBe(0)
})

it('refuses a return address with a stranger’s code, and leaves no loader', async () => {
  app.expectComplaint(/Вход устарел/)
  putInto(customer, 'newcomer')
  const page = await app.open({ customer: customer.login })
  // No login was begun here, so the code in the address belongs to no state that the server knows.
  await page.goto(`${app.address}/esia-login?state=forged&code=1`)
  await dialog(page).getByText('Вход устарел').waitFor()
  await stepOf(page, 'manual-input').waitFor()
  // The refusal leaves no trace in the application: a forged return can neither start a login nor
  // spoil one.
  expect(customer.identification.esiaLoginData).toBeNull()
})

it('checks the phone with agreements, a taken number and a wrong code', async () => {
  const page = await begin('phoneIapi')
  await page.locator('.accept-terms__toggle').tap()
  await page.locator('.accept-terms__link[href*=tsupis-offer]').click()
  await page.locator('[data-test-el=accept-tsupis-offer-agreement]').waitFor()
  await page.goBack()
  // Pressed without consent, to see the demand for it. Reading the agreement and coming back does
  // not count as agreeing.
  await press(page, 'Продолжить')
  await page.getByText('Отметьте, что согласны').waitFor()
  const accepted = page.getByRole('checkbox')
  await accepted.press('Space')
  // While the customer reads, the terms change.
  agreementVersions(app.backend.world).offer += 1
  await press(page, 'Продолжить')
  await page.locator('.input-hint, .checkbox, form').getByText('Условия платёжного центра изменились').first().waitFor()
  // The consent was given to the older terms, so the page must take the tick away and ask for it
  // again.
  expect(await accepted.isChecked()).toBe(false)
  await accepted.press('Space')
  await press(page, 'Продолжить')

  await page.locator('.confirm-phone').getByRole('button').first().tap()
  // The country code stands before the field: 9170000177 below becomes +79170000177.
  await field(page, 'suffix').fill('9170000100')
  await press(page, 'Сохранить')
  await page.getByText('Этот номер уже используется').waitFor()
  await field(page, 'suffix').fill('9170000177')
  await press(page, 'Отправить')
  await page.getByText('+79170000177').waitFor()
  await sendCode(page, '000000')
  await page.getByText('Неверный код').waitFor()

  app.expectComplaint(/Failed to load resource|WebSocket connection/)
  app.backend.mishaps.add({ kind: 'offline' })
  // The phone is named because the customer keeps the old one until the code is confirmed, and
  // `lastCode()` would look there.
  await sendCode(page, lastCode('+79170000177'))
  await dialog(page).getByText('Ошибка соединения').waitFor()
  app.backend.mishaps.clear()
  await dialog(page).getByRole('button').last().tap()
  // The same code again: a try that never reached the server must not use it up.
  await sendCode(page, lastCode('+79170000177'))
  await identify(app, page, customer)
  await leaveAndBet(page)
  expect(customer.phone).toBe('+79170000177')
  // One code for each of the two numbers. The taken number, the wrong code and the lost connection
  // add none.
  expect(dossierOf(customer).codesSent).toBe(2)
})

it('sends one code over a restart, and binds the phone at the second try', async () => {
  // The markup in the message has to appear as plain text, which is why the dialog is searched for
  // the tags themselves.
  const refusal = { errors: [{ message: 'x', extensions: { errorCode: 'TECH_ERROR', message: '<b>Сбой</b>' } }] }
  app.backend.mishaps.add({ kind: 'answer', operation: 'processTsupisAuth', times: 2, answer: refusal })
  const page = await begin('phoneBapi')
  for (const left of [1, 0]) {
    await dialog(page).getByText('<b>Сбой</b>').waitFor()
    // No tap: two so soon after each other, on the same spot, are a double tap.
    await dialog(page).getByRole('button', { name: 'Повторить' }).click()
    await expect.poll(() => app.backend.mishaps.all.length).toBeLessThanOrEqual(left)
  }
  await page.getByText('Новый код можно получить через').waitFor()
  await page.reload()
  await page.getByText('Новый код можно получить через').waitFor()
  // The two refused tries are not in this count. The one that got through stands alone, so the
  // reload has sent no second code.
  expect(app.backend.journal.count('processTsupisAuth')).toBe(1)

  // The binding fails at first although the code is right. Each try is a request of its own, so
  // the clock is moved for both.
  await sendCode(page, lastCode())
  await awaitAnswer(page)
  await page.getByText('Техническая ошибка').waitFor()
  await press(page, 'Повторить')
  await awaitAnswer(page)
  await stepOf(page, 'manual-input').waitFor()
})
