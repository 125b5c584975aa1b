// What a customer does in the registration, in the slip, in a payment, in a game and in the limits.
import type { Locator, Page } from 'playwright-core'

export async function fillInRegistration(
  page: Page,
  own: Record<'phone' | 'email' | 'password' | 'birthDate', string>,
) {
  await field(page, 'BIRTH_DATE').fill(own.birthDate)
  await page.locator('.registration input[type=tel]').first().fill(own.phone)
  await field(page, 'EMAIL').fill(own.email)
  await field(page, 'PASSWORD').fill(own.password)
  await page.locator('.checkbox__box').click()
}

/**
 * Reads the first number in a text and drops the spaces within it, no-break ones included: `1
 * 234.50 ₽` gives 1234.5. Only a point with two digits counts as a fraction, and a text without
 * digits gives NaN.
 */
export const amountIn = (text: string) => Number(/\d[\d\s]*(\.\d\d)?/.exec(text)?.[0].replaceAll(/\s/g, ''))
export const firstPrice = (page: Page) => page.locator('.price-button[aria-disabled="false"]').first()

/**
 * Enters the stake through the buttons in the slip, so `150` taps 1, 5 and 0 in turn. The names
 * have to match exactly, or the digit 1 would also find a button such as 10.
 */
export async function typeStakeInto(slip: Locator, digits: string) {
  await slip.getByRole('textbox', { name: 'Сумма', exact: true }).tap()
  for (const digit of digits) await slip.getByRole('button', { name: digit, exact: true }).tap()
}

export const field = (page: Page, name: string) => page.locator(`input[name=${name}]`)
export const submitButton = (page: Page) => page.locator('.form__footer button')
export const dialogOf = (page: Page, text: string) => page.getByRole('dialog').filter({ hasText: text })
/**
 * Both the dialog's text and a button's name given as a string match by a part, so several may
 * fit; the last one is taken.
 */
export const answer = (page: Page, text: string, button: string | RegExp) =>
  dialogOf(page, text).getByRole('button', { name: button }).last().click()
export const paymentWindow = (page: Page) => page.frameLocator('iframe[title=Browser]')

export async function typeAmount(page: Page, amount: string) {
  await field(page, 'amount').click()
  await field(page, 'amount').fill(amount)
}

export const gameOf = (page: Page) => page.frameLocator('iframe[name=egsGame]')

/**
 * Returns only when the prize is visible, so the caller goes on with a finished round.
 */
export async function playRound(page: Page) {
  await gameOf(page).getByRole('button', { name: 'Карта 2' }).click()
  await gameOf(page).locator('.prize').waitFor()
}

export const limitForm = (page: Page, title: string) => page.locator('.limit-form').filter({ hasText: title })

/**
 * The confirmation is a dialog outside the form, so it is sought on the whole page. The function
 * does not wait for the outcome after the last click.
 */
export async function setLimit(page: Page, title: string, amount: string) {
  await limitForm(page, title).getByRole('textbox').fill(amount)
  await limitForm(page, title).getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Подтвердить' }).click()
}

/** Keeps back what a page asks for from now on. Gives the function that lets it through. */
export async function holdRequests(page: Page, addresses: string): Promise<() => void> {
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  // All held requests wait for the same promise. Releasing it frees them together, and requests
  // that come later pass without delay, as the promise stays resolved.
  await page.route(addresses, (route) => released.then(() => route.continue()))
  return release
}

/** The code of further pages, as a slow network does. */
export const holdPages = (page: Page) => holdRequests(page, '**/assets/**')
