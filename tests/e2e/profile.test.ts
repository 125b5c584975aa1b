/*
 * Follows a logged-in customer through the profile: balance, personal data, withdrawals, bonus
 * wallet, settings, consents, PIN and password. Actions are done in the page, and the outcome is
 * read from the customer's record or from the journal of operations, so a switch that only looks
 * changed does not pass. Several tests reload the page to tell what was saved from what was merely
 * shown. Refusals are injected for one request, after which the same action is repeated and must
 * succeed.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { cancelWithdrawal, isCancellable, paymentsOf } from '../../backend/payments/book'
import { contentOf, useApp } from './app'
import { button, logIn, password, tapPin } from './logIn'

const app = useApp({ line: { frozen: true } })

const customerOf = (login: string) => app.backend.world.customers.find(login)!
const count = (operation: string) => app.backend.journal.count(operation)
const goTo = (page: Page, to: string) => app.dispatch(page, 'REDIRECT', { to })
const dialog = (page: Page) => page.getByRole('dialog')
const toggle = (page: Page, name: string) => page.getByRole('switch', { name, exact: true })
/**
 * The tap goes to the surrounding switch element, found by the control inside it, while the state
 * is read from the control itself.
 */
const tapSwitch = (page: Page, name: string) =>
  page
    .locator('.switch')
    .filter({ has: toggle(page, name) })
    .tap()
const expectSwitch = (page: Page, name: string, isOn: boolean) =>
  expect.poll(() => toggle(page, name).isChecked()).toBe(isOn)

/**
 * The refusal is used up by one request, so a second try reaches the server. The markup in the
 * message lets a test see whether it is shown as plain text.
 */
function refuseOnce(operation: string) {
  const answer = { errors: [{ extensions: { errorCode: 'NO', message: 'Сейчас <b>нельзя</b>' } }] }
  app.backend.mishaps.add({ kind: 'answer', operation, times: 1, answer })
}

async function restart(page: Page) {
  // Reloading at once could cut off a request that is still saving something.
  await page.waitForLoadState('networkidle')
  await page.reload()
}

it('shows the money, saves the address, and logs out', async () => {
  const page = await app.open({ path: '/profile', customer: '1000001' })
  // The \s in the pattern also matches a no-break space, which may separate the thousands.
  await page
    .locator('.balance-value')
    .getByText(/12\s480/)
    .waitFor()
  await page.getByRole('link', { name: /Ставки в игре\s*950/ }).waitFor()

  await button(page, 'Личные данные').click()
  await page.locator('input[name=address]').fill('ул. Мира, 5')
  await button(page, 'Сохранить').click()
  await page.getByText('Данные сохранены').waitFor()
  // The phone is checked along with the address, as saving one field must not disturb the others.
  expect(customerOf('1000001')).toMatchObject({ phone: '+79120000001', data: { address: 'ул. Мира, 5' } })

  await page.goBack()
  await button(page, 'Выйти').click()
  await expect.poll(() => page.getByRole('banner').innerText()).toMatch(/войти|вход/i)
  await expect.poll(() => count('logout')).toBe(1)
  await goTo(page, '/profile')
  await contentOf(page, 'login').waitFor()
})

it('leads from requested withdrawals to their list, and from the last one to its details', async () => {
  const customer = customerOf('1000002')
  const page = await app.open({ path: '/profile', customer: customer.login })
  const cancel = page.locator('.amount-row').getByRole('button', { name: 'Отменить' })
  await cancel.tap()
  await expect.poll(() => page.url()).toContain('filter=ALL_WITHDRAWALS')

  const [last, ...others] = paymentsOf(customer).filter(isCancellable)
  // With every other request cancelled, a single withdrawal is left, and the same button must now
  // lead to its details and not to the list.
  for (const payment of others) cancelWithdrawal(app.backend.world, customer, payment)
  await page.goto('about:blank')
  await page.goto(`${app.address}/#/profile`)
  await cancel.tap()
  await expect.poll(() => page.url()).toContain(`/${last?.id}`)
})

it('sends one link to an unconfirmed address in place of a consent, also after a refusal', async () => {
  app.expectComplaint(/Сейчас/)
  // Counted beforehand, because the claim at the end is that this journey saves no consent at all,
  // whatever the journal held already.
  const saved = count('doUpdateNotificationConsents')
  const customer = customerOf('1000004')
  customer.data['isEmailConfirmed'] = false
  const page = await app.open({ path: '/profile/settings/subscriptions', customer: customer.login })
  await tapSwitch(page, 'Электронная почта')
  const confirm = page.locator('.email-prompt').getByRole('button').first()
  refuseOnce('resendVerificationEmail')
  await confirm.click()
  await dialog(page).getByText('Закрыть').click()
  await confirm.click()
  await page.waitForURL(/verify-email/)
  await page.locator('.confirm-email').getByText(customer.email).waitFor()
  // The button was pressed twice and the first attempt was refused, so a count of 1 means that one
  // link went out.
  expect(count('resendVerificationEmail')).toBe(1)
  expect(count('doUpdateNotificationConsents')).toBe(saved)
})

it('moves the bonus wallet to the balance, and names the amount of the tap', async () => {
  const customer = customerOf('1000007')
  const before = customer.balance
  const page = await app.open({ path: '/profile', customer: customer.login })
  await button(page, 'Обменять').click()
  // Takes the amount as the dialog words it, since the same text must appear again after the
  // exchange.
  const amount = /Перевести (.+) на/.exec(await dialog(page).innerText())?.[1] ?? 'no amount'
  await button(page, 'Подтвердить').click()
  // Everything but digits and the point is dropped before comparing: "1 250.50 ₽" becomes 1250.5.
  await expect.poll(() => customer.balance - before).toBe(Number(amount.replace(/[^\d.]/g, '')))
  await dialog(page).getByText(amount).waitFor()
  await dialog(page).getByText('Закрыть').click()
  await page.locator('.bonus-balance button:not(:disabled)', { hasText: 'Обменять' }).waitFor({ state: 'detached' })
})

it('keeps theme, hidden balance and consents over a restart; a refusal or "later" changes nothing', async () => {
  const customer = customerOf('1000003')
  // Opposite starting values make both claims visible: email must still be on after "later", and
  // SMS must go from off to on.
  Object.assign(customer.consents, { email: true, sms: false })
  const page = await app.open({ path: '/profile/settings', customer: customer.login })
  await page.getByRole('button', { name: /Тема/ }).click()
  await button(page, 'Светлая').click()
  await toggle(page, 'Скрыть баланс').press('Space')
  await expect.poll(() => customer.data['isHiddenBalance']).toBe(true)
  await expectSwitch(page, 'Скрыть баланс', true)

  await goTo(page, '/profile/settings/subscriptions')
  await expectSwitch(page, 'Электронная почта', true)
  await tapSwitch(page, 'Электронная почта')
  await button(page, 'Позже').click()
  refuseOnce('doUpdateNotificationConsents')
  await tapSwitch(page, 'СМС')
  // The tags must be readable in the dialog, which shows that the server's message is not rendered
  // as markup.
  await dialog(page).getByText('Сейчас <b>нельзя</b>').waitFor()
  await dialog(page).getByText('Закрыть').click()
  await expectSwitch(page, 'СМС', false)
  await tapSwitch(page, 'СМС')
  // Email is checked here as well: the postponed change must not slip in with the one for SMS.
  await expect.poll(() => customer.consents).toMatchObject({ email: true, sms: true })

  await restart(page)
  await expectSwitch(page, 'СМС', true)
  await goTo(page, '/profile/settings')
  await expectSwitch(page, 'Скрыть баланс', true)
  expect(await page.locator('.list-item__suffix-text').first().innerText()).toBe('Светлая')
})

it('chooses pushes on bets only while pushes are on', async () => {
  const customer = customerOf('1000002')
  const page = await app.open({ path: '/profile/settings/subscriptions', customer: customer.login })
  // An init script runs before the page's own scripts on each load, so it takes effect only with
  // the restart that follows.
  await page.addInitScript(() => sessionStorage.setItem('push-permission', 'granted'))
  await restart(page)
  await page.getByText('Только о выигрышах').tap()
  await expect.poll(() => customer.pushSettings['isWinOnlyBetOutcomePushEnabled']).toBe(true)

  await tapSwitch(page, 'Push-уведомления')
  await button(page, 'Отписаться').click()
  await expect.poll(() => customer.consents['pushNotification']).toBe(false)
  await button(page, 'Уведомления о ставках').click()
  await page.getByText('Сначала включите push-уведомления').waitFor()
  expect(await page.getByRole('radio', { name: 'Обо всех ставках' }).isDisabled()).toBe(true)
  // Turning pushes off locks the choice but does not erase it, so it is still there when they are
  // turned on again.
  expect(customer.pushSettings['isBetOutcomePushEnabled']).toBe(true)
})

it('creates a PIN code, asks for it at login, changes it and deletes it', async () => {
  const customer = customerOf('1000004')
  const page = await app.open({ path: '/profile/settings', customer: customer.login })
  // A new PIN is typed twice, and each heading is awaited so that no digit lands on the wrong
  // step.
  async function enterNewPin(digits: string) {
    await page.getByRole('heading', { name: 'Новый PIN-код' }).waitFor()
    await tapPin(page, digits)
    await page.getByRole('heading', { name: 'Подтвердите PIN-код' }).waitFor()
    await tapPin(page, digits)
    await dialog(page).getByText('Закрыть').click()
  }

  await tapSwitch(page, 'PIN-код')
  await dialog(page).getByRole('button', { name: /PIN/ }).click()
  await enterNewPin('246801')

  await tapSwitch(page, 'Вход по PIN-коду')
  await contentOf(page, 'pin-code-profile').waitFor()
  // Closing the PIN screen gives up the change, so the switch must show off again. The second
  // round enters the PIN and succeeds.
  await page.locator('.top-bar').getByRole('button').click()
  await expectSwitch(page, 'Вход по PIN-коду', false)
  await tapSwitch(page, 'Вход по PIN-коду')
  await tapPin(page, '246801')
  await expectSwitch(page, 'Вход по PIN-коду', true)

  await restart(page)
  await expectSwitch(page, 'Вход по PIN-коду', true)
  await button(page, 'Изменить PIN-код').click()
  // The current PIN is asked for first, and only then does the new one get its two steps.
  await tapPin(page, '246801')
  await enterNewPin('135790')
  await expectSwitch(page, 'Вход по PIN-коду', true)
  // Changing the digits must leave the request for the PIN at login switched on.
  expect(customer.pinCode).toEqual({ code: '135790', askedAtLogin: true })

  await tapSwitch(page, 'PIN-код')
  await tapPin(page, '135790')
  await expectSwitch(page, 'PIN-код', false)
  expect(customer.pinCode).toBeNull()
})

it('changes the password, past a wrong old one, and the next login by finger works', async () => {
  // Both & and % have a meaning in URL-encoded text, so a password sent unescaped would not arrive
  // as typed.
  const newPassword = 'New&100%pass'
  const page = await app.open({ path: '/login' })
  // Stands in for the phone's fingerprint plugin, keeping other plugins if there are some. It must
  // exist before the application starts, hence the restart.
  await page.addInitScript(() => {
    const fingerprint = { isAvailable: async () => true, registerSecret: async () => {}, loadSecret: async () => '' }
    Object.assign((window.phonePlugins ??= {}), { fingerprint })
  })
  await restart(page)
  await logIn(page, '1000008')
  await button(page, 'Включить').click()
  await dialog(page).getByText('Закрыть').click()
  await goTo(page, '/profile/settings')
  await expectSwitch(page, 'Вход по отпечатку пальца', true)

  await button(page, 'Смена пароля').click()
  const oldField = page.locator('input[name=oldPassword]')
  async function send(oldPassword: string) {
    await oldField.fill(oldPassword)
    await page.locator('input[name=newPassword]').fill(newPassword)
    await button(page, 'Сохранить').click()
  }
  await send('Wrong-1234')
  await dialog(page).getByText('Старый пароль неверен').waitFor()
  await dialog(page).getByText('Закрыть').click()
  // The refused password is cleared from the field, so the next one is typed from scratch.
  await expect.poll(() => oldField.inputValue()).toBe('')
  await send(password)
  await button(page, 'Понятно').click()
  await contentOf(page, 'customer-settings').waitFor()
  expect(customerOf('1000008').password).toBe(newPassword)
  // Login by finger was enabled once by the customer and again after the password changed, which
  // makes two.
  await expect.poll(() => count('enableFingerprintLogin')).toBe(2)

  await page.goto('about:blank')
  // With the session over, opening the login page must end on the home page without a typed
  // password, by a single login by finger.
  app.backend.mishaps.add({ kind: 'session-ended' })
  await page.goto(`${app.address}/#/login`)
  await page.waitForURL(/#\/$/)
  expect(count('doLoginFingerprint')).toBe(1)
})
