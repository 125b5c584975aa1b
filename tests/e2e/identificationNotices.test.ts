/*
 * Opens the app as two customers and checks where the notice's button leads and which label the
 * status page shows.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()

it('leads the newcomer from the notice to the identification', async () => {
  const page = await app.open({ customer: '1000006' })
  await page.locator('.snack-bar__button').tap()
  await expect.poll(() => page.url()).toContain('#/customer-identification')
})

it.each([
  { customer: '1000001', label: 'Вы прошли идентификацию' },
  { customer: '1000006', label: 'Пройдите идентификацию' },
])('shows $customer one label of the status text', async ({ customer, label }) => {
  const page = await app.open({ customer, path: '/customer-identification-status' })
  // Comparing the whole list of visible titles makes an extra label fail as well as a wrong one.
  await expect.poll(() => page.locator('.label-status:visible .title').allInnerTexts()).toEqual([label])
})
