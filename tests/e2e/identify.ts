// What a customer does on the identification page.
import type { Page } from 'playwright-core'
import type { Customer } from '../../backend/customers'
import { decide, type verdicts } from '../../backend/identification/application'
import type { useApp } from './app'

type App = ReturnType<typeof useApp>

export const validInn = '500100732259'
/** One grey point. */
export const photo = {
  name: 'passport.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNcuHDhfwAGhALkb0nGZQAAAABJRU5ErkJggg==',
    'base64',
  ),
}

export const stepOf = (page: Page, name: string) => page.locator(`[data-step="${name}-step"]`)
export const press = (page: Page, name: string) =>
  page.locator('.identification-container').getByRole('button', { name }).tap()

export async function chooseMethod(page: Page, caption: string) {
  await press(page, 'Другие способы')
  await press(page, caption)
}

export async function sendPhoto(page: Page) {
  await page.locator('#choosePhoto').setInputFiles(photo)
  await press(page, 'Далее')
}

/** Spares the wait for the next refresh. */
export const refresh = (app: App, page: Page) => app.dispatch(page, 'SYNC_STORE_STATE', { silent: true })

/** The review desk answers the application that the page shows as submitted. */
export async function review(app: App, page: Page, customer: Customer, verdict: keyof typeof verdicts) {
  await stepOf(page, 'status-new').waitFor()
  decide(customer, verdict)
  await refresh(app, page)
}

/** Takes a newcomer from the open identification page to its last step, whose button leads to the deposits. */
export async function identify(app: App, page: Page, customer: Customer) {
  await chooseMethod(page, 'Загрузить фото паспорта')
  await sendPhoto(page)
  await review(app, page, customer, 'approve')
  await stepOf(page, 'status-approved-by-support').waitFor()
}
