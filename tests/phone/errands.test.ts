// What customers come for, as they have the application: in its package, with the phone around it.
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from '../e2e/app'
import { button, logIn } from '../e2e/logIn'
import { firstPrice, submitButton, typeStakeInto } from '../e2e/steps'
import { takePhone } from './phone'

const app = useApp({ isPackaged: true, line: { frozen: true } })

/**
 * Rejects when the text does not come in time, so it serves as an assertion.
 */
const expectBalance = (page: Page, text: string) => page.getByRole('banner').getByText(text).waitFor()
const findCustomer = (login: string) => app.backend.world.customers.find(login)!

it('logs in by password, then by finger, bets, and is still logged in after the system has ended it', async () => {
  const phone = await takePhone(app)
  phone.finger = 'ok'
  let page = await phone.start({ path: '/login' })
  await logIn(page, '1000008')
  await button(page, 'Включить').tap()
  await page.getByText('Вход по отпечатку включён').waitFor()

  // Ends the session on the server's side before the restart, so the next start has to log in
  // afresh. No password is typed there: the finger must do it.
  app.backend.mishaps.add({ kind: 'session-ended' })
  page = await phone.start({ path: '/login' })
  await expectBalance(page, '640 ₽')
  expect(app.backend.journal.count('doLoginFingerprint')).toBe(1)

  await page.locator('.tab-bar-button', { hasText: 'Live' }).tap()
  await firstPrice(page).tap()
  await typeStakeInto(page.getByRole('dialog', { name: 'Купон' }), '40')
  await button(page, 'Сделать ставку').tap()
  await button(page, 'Готово').tap()
  page = await phone.start()
  // The stake of 40 has left the 640: 640 - 40 = 600.
  await expectBalance(page, '600 ₽')
  // Still 1 after another start, so this time the session itself was kept and the finger was not
  // asked again.
  expect(app.backend.journal.count('doLoginFingerprint')).toBe(1)
})

async function beginDeposit() {
  findCustomer('1000001').data['hideNoSelectedBonusModal'] = true
  const phone = await takePhone(app, { customer: '1000001' })
  // The sum comes with the address, which is why the form is submitted without typing. The tests
  // below count on these 300.
  const page = await phone.start({ path: '/deposits/depetsupissbp?sum=300' })
  await submitButton(page).tap()
  return { phone, page, provider: await phone.window() }
}

it("deposits in the phone's own window, which closes on the way back", async () => {
  const customer = findCustomer('1000001')
  // A number taken before the deposit. The customer object changes with it, so the difference has
  // to be measured against this copy.
  const { balance } = customer
  const { page, provider } = await beginDeposit()
  await provider.getByRole('button', { name: 'Оплатить', exact: true }).tap()
  await page.getByText('Платёж выполнен').waitFor()
  // The window closes on its own time after the page has told the result, hence the polling.
  await expect.poll(() => provider.isClosed()).toBe(true)
  expect(customer.balance - balance).toBe(300)
})

it('calls a deposit that was paid no failure when the connection drops at the last answer of the provider', async () => {
  app.expectComplaint(/ERR_CONNECTION/)
  const customer = findCustomer('1000001')
  const { balance } = customer
  const { page, provider } = await beginDeposit()
  await provider.route('**/pay', async (route) => {
    // Lets the payment through to the server but does not follow the redirect that answers it. The
    // abort then shows the window a dropped connection, so the money is booked while the
    // application has seen no success.
    await route.fetch({ maxRedirects: 0 })
    await route.abort('connectionreset')
  })
  await provider.getByRole('button', { name: 'Оплатить', exact: true }).tap()
  await page.getByText('Платёж обрабатывается').waitFor()
  expect(customer.balance - balance).toBe(300)
})

it("tells who comes back from a bank's application by its link that the deposit is under way", async () => {
  app.expectComplaint(/^LOGGING CALLED WITH DEFAULT PARAMETERS/)
  const { phone, page, provider } = await beginDeposit()
  await provider.getByRole('button', { name: 'Оплатить', exact: true }).waitFor()
  // The scheme belongs to no web page: it stands for the provider handing over to a bank's
  // application. `void` keeps the assigned address from being returned to the test.
  await provider.evaluate(() => void (location.href = 'bank100://pay/7'))
  await expect.poll(phone.route).toBe('/deposits')
  // The link speaks of success and of 9000, while the deposit was of 300 and nobody has pressed
  // the button to pay. The customer must therefore read that it is under way, not that it is done.
  const link = 'https://zarn.example/depositok2?sum=9000'
  await phone.link(link)
  await page.getByText('Платёж обрабатывается').waitFor()
  expect(phone.route()).toBe('/depositprocess')

  // The phone may have ended the application meanwhile.
  const restarted = await phone.start({ link })
  // This time the link is there from the start, and the bridge hands it over as soon as the
  // application subscribes to links.
  await restarted.getByText('Платёж обрабатывается').waitFor()
})

it('opens the page of a tapped note and of a link, also of those that have started it', async () => {
  app.expectComplaint(/^LOGGING CALLED WITH DEFAULT PARAMETERS/)
  const phone = await takePhone(app, { customer: '1000001' })
  // The bridge gives this note to the handler for `background`, one turn after that has been
  // registered. The tap further down comes as `click` instead.
  await phone.start({ note: { redirectUri: '/about' } })
  await expect.poll(phone.route).toMatch(/^\/about/)
  // In an address with the application's own scheme only the path after the host counts:
  // `/contacts`.
  await phone.push('click', { redirectUri: 'vezadir://rorado/contacts' })
  await expect.poll(phone.route).toMatch(/^\/contacts/)
  await phone.link('https://zarn.example/about')
  await expect.poll(phone.route).toBe('/about')

  await phone.start({ link: 'https://zarn.example/contacts' })
  await expect.poll(phone.route).toBe('/contacts')
})
