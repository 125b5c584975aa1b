// What a customer does on the pages of the login.
import type { Page } from 'playwright-core'

/** Of all ready-made customers. */
export const password = 'Pass-1234'

export const passwordField = (page: Page) => page.getByRole('textbox', { name: 'Пароль' })
export const submit = (page: Page) => page.locator('.login').getByRole('button', { name: 'Войти' }).click()

export async function typeLogin(page: Page, login: string, typedPassword = password) {
  await passwordField(page).waitFor()
  const tab = login.includes('@') ? 'Почта' : login.length < 10 ? 'Номер счёта' : 'Телефон'
  await page.getByRole('tab', { name: tab }).click()
  await page.getByLabel(tab, { exact: true }).fill(login)
  await passwordField(page).fill(typedPassword)
}

export async function logIn(page: Page, login: string, typedPassword = password) {
  await typeLogin(page, login, typedPassword)
  await submit(page)
}

export async function tapPin(page: Page, digits: string) {
  await page.locator('.pin-input[aria-busy=false]').waitFor()
  for (const digit of digits) await page.getByRole('button', { name: digit, exact: true }).tap()
}

/** Of the authenticator app, or a reserve key. */
export async function sendCode(page: Page, code: string) {
  const field = page.locator('input[name=code]')
  await field.fill(code)
  await field.press('Enter')
}

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Of an SMS or a call, over whatever the cells hold. */
export async function enterCode(page: Page, code = '') {
  const cells = page.locator('.sms-code-input input')
  for (const [index, digit] of code.split('').entries()) await cells.nth(index).fill(digit)
  await button(page, 'Далее').click()
}
