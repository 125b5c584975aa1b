/*
 * Walks through the ways to recover a password or a PIN, by phone and by letter, with wrong codes,
 * lost answers and a captcha in between. The codes and links come from the back end's outbox,
 * where a test reads what would have reached the customer. Its journal tells how often an
 * operation was asked for, which catches requests sent twice. Most journeys end with a login by
 * the new secret, since a friendly message alone would not prove that it holds. The later tests
 * share a customer whose PIN is set anew before each test.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { contentOf, useApp } from './app'
import { button, enterCode, logIn, tapPin } from './logIn'
import { holdPages } from './steps'

const app = useApp()
const newPassword = 'Fresh-5678'

/**
 * The application's dialogs carry one of two roles, and a test need not know which.
 */
const dialog = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'))
const arriveAt = (page: Page, path: string) => page.waitForURL(`${app.address}/#${path}`)
const codeCell = (page: Page) => page.locator('.restore-page .sms-code-input input').first()
const latest = (to: string) => app.backend.world.outbox.latest(to)
/** In this test, refused ones included. */
const checks = () =>
  app.backend.journal.latest.filter(({ operation }) => operation === 'checkRestorePasswordSms').length
/**
 * Answers nothing, despite its name: it waits for the balance in the banner and fails by timeout
 * if none comes.
 */
const isLoggedIn = (page: Page) => page.getByRole('banner').getByText('₽').waitFor()

async function saveNewPassword(page: Page) {
  await page.locator('input[name=pwd]').fill(newPassword)
  await button(page, 'Сохранить').click()
  await dialog(page).getByText('Пароль изменён').waitFor()
}

/**
 * Takes the number without its country code, while the outbox keeps the full one: 9120000006 here
 * is +79120000006 there. It returns once the cells for the code are shown, so enterCode may follow
 * at once.
 */
async function askForCode(page: Page, suffix: string) {
  await page.getByRole('tab', { name: 'По телефону' }).click()
  await page.locator('.restore-page input[type=tel]').fill(suffix)
  await button(page, 'Далее').click()
  await codeCell(page).waitFor()
}

it('recovers a password by letter, past a wrong link', async () => {
  const email = 'c1@example.test'
  const page = await app.open({ path: `/pwdreset/wrong/${email}`, theme: 'light' })
  await page.getByText('Ссылка устарела').waitFor()
  await button(page, 'Повторить').click()
  await page.getByRole('tab', { name: 'По почте' }).click()
  await page.locator('input[name=email]').fill(email)
  await button(page, 'Далее').click()
  await button(page, 'Отправить ещё раз').click()
  await page.getByText('Запрос отправлен').waitFor()
  // One letter from "Далее" and one from "Отправить ещё раз".
  expect(app.backend.world.outbox.all.filter(({ to }) => to === email)).toHaveLength(2)

  // The next address differs from the present one in its hash alone, which would not load the
  // document again. Leaving first makes the application start afresh, under the clock installed in
  // between.
  await page.goto('about:blank')
  await page.clock.install()
  // The link travels as one segment of the path. Base64url has neither `/` nor `+`, so it cannot
  // split the route.
  await page.goto(`${app.address}/#/pwdresetapp/${Buffer.from(latest(email)?.link ?? '').toString('base64url')}`)
  await saveNewPassword(page)
  expect(await page.evaluate(() => localStorage.getItem('isClearPasswordOnLogin'))).toBe('true')
  // Left alone, the dialog leads on by itself.
  await page.clock.runFor(5_000)
  await arriveAt(page, '/login')
  await logIn(page, '1000001', newPassword)
  await isLoggedIn(page)
})

it('recovers a password by phone, past a wrong code', async () => {
  const page = await app.open({ path: '/login/restore', width: 320 })
  await askForCode(page, '9120000006')
  await enterCode(page, '0000')
  await page.getByText('Неверный код').waitFor()
  // Holds back the loading of the next page until `release` is called, which opens a gap between
  // the accepted code and the form for the password.
  const release = await holdPages(page)
  await enterCode(page, latest('+79120000006')?.code)
  // The wrong code and the right one. The same number further down proves that neither the extra
  // tap nor the repeated load has checked the code again.
  await expect.poll(checks).toBe(2)
  // A tap while the next page is loaded must not send the code again.
  await page.waitForTimeout(300)
  // Sends the event straight to the element. An ordinary click would first wait until the button
  // can be clicked.
  await button(page, 'Далее').dispatchEvent('click')

  app.expectComplaint(/Формы нет/)
  const answer = { errors: [{ extensions: { errorCode: 'TECH', message: 'Формы нет' } }] }
  // Has to be in place before the release, so that the form's first load meets it. It has no
  // `times`, hence the clearing before "Повторить".
  app.backend.mishaps.add({ kind: 'answer', operation: 'getFormSchema', answer })
  release()
  await dialog(page).getByText('Закрыть').click()
  app.backend.mishaps.clear()
  await button(page, 'Повторить').click()
  await saveNewPassword(page)
  expect(checks()).toBe(2)
  await dialog(page).getByRole('button', { name: 'Войти' }).click()
  await logIn(page, '1000006', newPassword)
  await isLoggedIn(page)
  expect(app.backend.journal.count('doRestorePasswordByPhone')).toBe(1)
})

it('says that a password may hold whose answer was lost, and leads to the login', async () => {
  const { customers, outbox } = app.backend.world
  const customer = customers.find('1000007')!
  // Creates the link without the form that asks for it. The path it carries does not matter, as
  // the test builds its own address from the uid.
  const uid = outbox.sendLink(customer, 'Password reset', () => '/')
  const page = await app.open({ path: `/pwdreset/${uid}/${customer.email}` })
  app.expectComplaint(/Failed to load resource/)
  // The password is changed although the answer does not arrive. The page therefore must not claim
  // that the change has failed, and the second attempt ends in a dialog that says it may have been
  // made already.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doRestorePasswordByEmail' })
  await page.locator('input[name=pwd]').fill(newPassword)
  await button(page, 'Сохранить').click()
  await page.locator('.snack-bar').getByRole('button', { name: 'Закрыть' }).click()
  app.backend.mishaps.clear()
  await button(page, 'Сохранить').click()
  await dialog(page).filter({ hasText: 'он мог уже измениться' }).getByRole('button', { name: 'Войти' }).click()
  expect(customer.password).toBe(newPassword)
  await logIn(page, '1000007', newPassword)
  await isLoggedIn(page)
})

it('counts wrong codes up to the limit, but no check that has failed on its way', async () => {
  const page = await app.open({ path: '/login/restore' })
  await askForCode(page, '9120000003')
  app.expectComplaint(/Unexpected answer|TechnicalError|SubRequestError/)
  // This check fails on its way and must not count. The limit is 3: codes 000001 and 000002 are
  // still called wrong, and 000003 uses up the last try. Had the failure counted, 000002 would
  // have been the last.
  app.backend.mishaps.add({ kind: 'malformed', operation: 'checkRestorePasswordSms' })
  await enterCode(page, '000000')
  await dialog(page).getByText('Закрыть').click()
  app.backend.mishaps.clear()

  for (const wrong of ['000001', '000002']) {
    await enterCode(page, wrong)
    await page.getByText('Неверный код').waitFor()
  }
  await enterCode(page, '000003')
  await page.getByText('Использованы все попытки: 3').waitFor()
  await button(page, 'Закрыть').last().click()
  await page.getByRole('tab', { name: 'По почте' }).waitFor()
  expect(await page.getByRole('banner').getByRole('heading').innerText()).toBe('Восстановление пароля')
})

it('sends the letter behind the captcha that the server asks for', async () => {
  const page = await app.open({ path: '/login/restore' })
  await page.getByRole('tab', { name: 'По почте' }).click()
  await page.locator('input[name=email]').fill('c4@example.test')
  await button(page, 'Далее').click()
  await dialog(page).frameLocator('iframe').getByRole('button').click()
  await page.getByText('Письмо отправлено').waitFor()
  expect(latest('c4@example.test')?.link).toContain('/pwdreset/')
})

const pinOwner = () => app.backend.world.customers.find('1000002')
// Runs before each test of the file, those above included. It undoes the PIN that an earlier test
// has set, and does nothing harmful if the customer is not found, since it then fills an object
// that is thrown away.
beforeEach(() => void Object.assign(pinOwner() ?? {}, { pinCode: { code: '135790', askedAtLogin: true } }))

async function forgetPin(page: Page) {
  await logIn(page, '1000002')
  await page.getByText('Забыли PIN-код?').click()
}

async function askForPinReset(page: Page, road: string) {
  await page.getByRole('tab', { name: road }).click()
  await button(page, 'Далее').click()
}

/**
 * Serves success and refusal alike, because the verdict on the code comes only after the new PIN
 * has been entered twice. The caller names the notice it expects.
 */
async function enterNewPin(page: Page, notice: string) {
  await contentOf(page, 'pin-code').waitFor()
  await tapPin(page, '246801')
  // Without this wait the second round of digits could land on the first keypad.
  await page.getByRole('heading', { name: 'Подтвердите PIN-код' }).waitFor()
  await tapPin(page, '246801')
  await dialog(page).getByText(notice).waitFor()
  await dialog(page).getByText('Закрыть').click()
}

async function logInByNewPin(page: Page) {
  await arriveAt(page, '/')
  // The temporary session of the restoring has ended: this is a guest.
  await page
    .getByRole('banner')
    .getByText(/войти|вход/i)
    .click()
  await logIn(page, '1000002')
  // The PIN is asked for because the customer was set up with `askedAtLogin`.
  await tapPin(page, '246801')
  await isLoggedIn(page)
}

it('recovers a PIN by phone, past a wrong code', async () => {
  const page = await app.open({ path: '/login' })
  await forgetPin(page)
  await askForPinReset(page, 'По телефону')
  await enterCode(page, '000000')
  await enterNewPin(page, 'Код неверен или устарел')
  // The new PIN was typed twice, yet a wrong code must leave the old one in force.
  expect(pinOwner()?.pinCode?.code).toBe('135790')

  // The login still waits, so only the code is asked for again.
  await askForPinReset(page, 'По телефону')
  await codeCell(page).waitFor()
  await enterCode(page, latest('+79120000002')?.code)
  await enterNewPin(page, 'PIN-код создан')
  await logInByNewPin(page)
})

it('recovers a PIN by a letter whose link is opened over the waiting page', async () => {
  const page = await app.open({ path: '/login' })
  await forgetPin(page)
  await askForPinReset(page, 'По почте')
  await page.getByText('Письмо отправлено').waitFor()
  // Follows the link inside the running application, so the page that waits for the letter is not
  // reloaded and keeps its state.
  await app.dispatch(page, 'REDIRECT', { to: latest('c2@example.test')?.link })
  await arriveAt(page, '/pin-code')
  await enterNewPin(page, 'PIN-код создан')
  expect(pinOwner()?.pinCode?.code).toBe('246801')
  await logInByNewPin(page)
})
