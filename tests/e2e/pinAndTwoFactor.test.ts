/*
 * Takes customers through login with a PIN, with one-time codes and with both, and through setting
 * up, renewing and removing the second factor. The tests drive a real page and also reach into the
 * backend behind it: they write customer records before a journey and read them afterwards. The
 * reset before each test gives 1000002 a PIN and 1000003 a second factor, and takes the second
 * factor from 1000001. Codes are computed from the backend's clock, so they belong to the time
 * that its world goes by.
 */
import type { Page } from 'playwright-core'
import { assert, beforeEach, expect, it } from 'vitest'
import { offeredKey } from '../../backend/areas/twoFactor'
import { timeBasedCode } from '../../backend/entrance/codes'
import type { Customer } from '../../backend/customers'
import { contentOf, useApp } from './app'
import { logIn, sendCode, tapPin } from './logIn'

const app = useApp()
const pin = '135790'
const secret = 'ZARNDEMOZARNDEMO'
const setUpPage = '/profile/settings/two-factor-authentication'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Playwright matches a role exactly, so "dialog" alone would miss a window with the role
 * "alertdialog".
 */
const dialog = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'))
const closeDialog = (page: Page) => dialog(page).getByText('Закрыть').click()
const arriveAt = (page: Page, path: string) => page.waitForURL(`${app.address}/#${path}`)
const goTo = (page: Page, to: string) => app.dispatch(page, 'REDIRECT', { to })
const codeOfApp = (key = secret) => timeBasedCode(key, app.backend.world.now())

function customerOf(login: string): Customer {
  const customer = app.backend.world.customers.find(login)
  assert(customer)
  return customer
}

// Journeys leave wrong attempts, a ban, a changed PIN or spent reserve keys on these records, so
// each test starts by writing them afresh. A test that needs another mix changes the record after
// this.
beforeEach(() => {
  const pinCode = { code: pin, askedAtLogin: true }
  Object.assign(customerOf('1000002'), { pinCode, wrongPins: 0, pinBannedUntil: 0 })
  Object.assign(customerOf('1000003'), { pinCode: null, twoFactor: { secret, reserveKeys: ['11112222'] } })
  customerOf('1000001').twoFactor = null
})

/** The operation finds no connection until the customer is offered another try. */
async function withoutConnection(page: Page, operation: string, send: () => Promise<void>) {
  app.expectComplaint(/ERR_EMPTY_RESPONSE|ERR_CONNECTION/)
  app.backend.mishaps.add({ kind: 'offline', operation })
  await send()
  await button(page, 'Повторить').waitFor({ timeout: 20_000 })
  // The fault has to go before the second press; otherwise the repeated request could meet it
  // again.
  app.backend.mishaps.clear()
  await button(page, 'Повторить').click()
}

it('lets 1000002 in by PIN, past a wrong one and a lost connection, to the page that they wanted', async () => {
  const page = await app.open({ path: setUpPage })
  await logIn(page, '1000002')
  await tapPin(page, '246801')
  await page.getByRole('alert').getByText('Неверный PIN-код').waitFor()
  await withoutConnection(page, 'doLoginPinCode', () => tapPin(page, pin))

  await arriveAt(page, setUpPage)
  await page.getByText('c2@example.test').waitFor()
  // The page has moved on by now, but storage and history state outlive a screen. Serialising all
  // three together lets one search show that the PIN was left in none of them.
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))).not.toContain(pin)
})

it('bans after three wrong PINs, and takes a new one through the link of a letter', async () => {
  const { world } = app.backend
  const page = await app.open({ path: '/login' })
  await logIn(page, '1000002')
  for (const wrong of ['000001', '000002', '000003']) await tapPin(page, wrong)
  await page.getByRole('timer').waitFor()

  const token = world.outbox.sendLink(customerOf('1000002'), 'PIN reset', (token) => `/reset-pin-code/${token}`)
  // A new hash on the same address does not load a page again. Passing through about:blank makes
  // the next step a full start, as when a link is opened from a letter.
  await page.goto('about:blank')
  await page.goto(`${app.address}/#/reset-pin-code/${token}`)
  await arriveAt(page, '/pin-code')
  await tapPin(page, '246801')
  await page.getByRole('heading', { name: 'Подтвердите PIN-код' }).waitFor()
  await tapPin(page, '246801')
  await dialog(page).getByText('PIN-код создан').waitFor()
  await closeDialog(page)
  await arriveAt(page, '/')

  await goTo(page, '/login')
  await logIn(page, '1000002')
  await tapPin(page, '246801')
  await arriveAt(page, '/')
  await page.getByRole('banner').getByText('₽').waitFor()
  // A token that has served its purpose can no longer be looked up, so the link works for one
  // reset.
  expect(world.outbox.findToken('PIN reset', token)).toBeUndefined()
})

it('leaves a PIN screen that nobody has asked for, or that a guest closes', async () => {
  const page = await app.open({ path: '/pin-code' })
  await arriveAt(page, '/')
  await goTo(page, '/login')
  await logIn(page, '1000002')
  await contentOf(page, 'pin-code').waitFor()
  await page.locator('.top-bar').getByRole('button').click()
  await arriveAt(page, '/')
  await expect.poll(() => page.getByRole('banner').innerText()).toMatch(/войти|вход/i)
})

it('is a guest again who leaves the restoring of a forgotten PIN', async () => {
  const page = await app.open({ path: '/login' })
  await logIn(page, '1000002')
  await button(page, 'Забыли PIN-код?').tap()
  await contentOf(page, 'restore-pin').waitFor()
  // The customer has passed the password step but not the PIN. Going elsewhere must drop that
  // half-finished login, which the banner shows by offering to log in.
  await goTo(page, '/live')
  await expect.poll(() => page.getByRole('banner').innerText()).toMatch(/войти|вход/i)
})

it('lets 1000003 in by the code of the app, past a wrong one and a lost connection', async () => {
  const page = await app.open({ path: setUpPage })
  await logIn(page, '1000003')
  await sendCode(page, '99999999')
  await dialog(page).getByText('Неверный код').waitFor()
  await closeDialog(page)
  await withoutConnection(page, 'doLoginG2sv', () => sendCode(page, codeOfApp()))
  await arriveAt(page, setUpPage)
  expect(await page.locator('.jumbotron').innerText()).toContain('Двухфакторная защита включена')
})

it('asks a customer who has both for a reserve key and then for the PIN', async () => {
  // The reset gave this customer a second factor and no PIN; adding one makes login ask for both,
  // the reserve key first.
  customerOf('1000003').pinCode = { code: pin, askedAtLogin: true }
  const page = await app.open({ path: setUpPage })
  await logIn(page, '1000003')
  await sendCode(page, '11112222')
  await tapPin(page, pin)
  await arriveAt(page, setUpPage)
  // The only reserve key, 11112222, was spent by this login, so the list is empty rather than
  // unchanged.
  expect(customerOf('1000003').twoFactor?.reserveKeys).toEqual([])
})

it.each([
  { way: 'its button', close: closeDialog },
  { way: 'Back', close: (page: Page) => page.evaluate(() => history.back()) },
])('switches the second factor on, and goes back one page when $way closes the keys', async ({ close }) => {
  const customer = customerOf('1000001')
  const page = await app.open({ customer: '1000001' })
  await contentOf(page, 'home').waitFor()
  // Home, profile and the set-up page are visited in this order, so "one page back" has a definite
  // meaning: closing the keys must show the profile, not home.
  await goTo(page, '/profile')
  await arriveAt(page, '/profile')
  await goTo(page, setUpPage)
  await page.locator('input[name=code]:focus').waitFor()
  const link = await page.getByRole('link', { name: 'Добавить ключ', exact: true }).getAttribute('href')
  const key = offeredKey(customer).secret
  // The same offered key must stand in the link and, grouped by spaces, in the label. The spaces
  // are removed before comparing.
  expect(link).toContain(`secret=${key}`)
  await page.locator('.tfa-link').click()
  expect((await page.locator('.action-button-block__label').last().innerText()).replaceAll(' ', '')).toBe(key)

  await sendCode(page, '99999999')
  await closeDialog(page)
  // After a refusal the field is empty and focused again, so the next code does not run on from
  // the wrong one.
  await expect.poll(() => page.locator('input[name=code]:focus').inputValue()).toBe('')
  await sendCode(page, codeOfApp(key))
  await dialog(page).getByText('Скопировать').click()
  const shown = await page.locator('.tfa-code').allInnerTexts()
  // Each key is shown with a single space, which is all that this replace removes: "1111 2222"
  // becomes "11112222".
  expect(shown.map((text) => text.replace(' ', ''))).toEqual(customer.twoFactor?.reserveKeys)

  await close(page)
  await contentOf(page, 'profile').waitFor()
  await goTo(page, `${setUpPage}/regenerate`)
  await contentOf(page, 'two-factor-authentication-regenerate').waitFor()
  // Back from here must reach the profile directly, which shows that the finished set-up left no
  // entry of its own in between.
  await page.goBack()
  await arriveAt(page, '/profile')
})

it('gives new reserve keys, and shows the second factor off although that answer was lost', async () => {
  const customer = customerOf('1000003')
  const page = await app.open({ customer: '1000003', path: `${setUpPage}/regenerate` })
  await sendCode(page, codeOfApp())
  await closeDialog(page)
  expect(customer.twoFactor?.reserveKeys).not.toContain('11112222')

  await page.locator('.tfa-link').click()
  await page.locator('.jumbotron').waitFor()
  app.backend.mishaps.add({ kind: 'malformed', operation: 'disableCustomerMode' })
  // What the server has done for the request whose answer cannot be read.
  customer.twoFactor = null
  await sendCode(page, codeOfApp())
  await closeDialog(page)
  // This link is offered for setting up, so the page must show the state on the server and not
  // stay with what it knew before the unreadable answer.
  await page.getByRole('link', { name: 'Добавить ключ', exact: true }).waitFor()
})
