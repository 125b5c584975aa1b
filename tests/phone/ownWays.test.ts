// What the phone does by itself, whatever the application is at: notes come, a finger is added, the Back key is pressed.
import { expect, it } from 'vitest'
import { useApp } from '../e2e/app'
import { button, logIn } from '../e2e/logIn'
import { firstPrice } from '../e2e/steps'
import { takePhone } from './phone'

const app = useApp({ isPackaged: true, line: { frozen: true } })

it('gives the login by finger up once another finger was added, and offers it anew', async () => {
  const phone = await takePhone(app)
  phone.finger = 'ok'
  let page = await phone.start({ path: '/login' })
  await logIn(page, '1000008')
  await button(page, 'Включить').tap()
  await page.getByText('Вход по отпечатку включён').waitFor()

  app.backend.mishaps.add({ kind: 'session-ended' })
  // A refused finger makes loadSecret throw while the finger count still matches, so the secret
  // registered above outlives this start and the next one can test it against a changed count.
  phone.finger = 'Cancelled'
  page = await phone.start({ path: '/login' })
  await page.getByText('Попробуйте ещё раз или введите пароль').waitFor()

  phone.finger = 'ok'
  // The secret was stored with a count of 1, so 2 no longer matches and loadSecret voids it before
  // it asks the sensor. The willing finger set above therefore cannot log in.
  phone.fingerCount = 2
  page = await phone.start({ path: '/login' })
  await page.getByText('Войдите с паролем и заново включите вход по отпечатку').waitFor()
  // Entries leave this map only through keyStore.remove, so a token once stored is gone only if
  // the application asked for that.
  expect(phone.keys.has('biometricAuthToken')).toBe(false)
  await button(page, 'Закрыть').last().tap()
  await logIn(page, '1000008')
  await page.getByText('Включить вход по отпечатку?').waitFor()
})

it('opens a tapped note for a guest who allows none', async () => {
  app.expectComplaint(/^LOGGING CALLED WITH DEFAULT PARAMETERS/)
  const phone = await takePhone(app)
  phone.pushes = 'denied'
  // The note is tried both ways: here it starts the application, below it is tapped while the
  // application already runs.
  await phone.start({ note: { redirectUri: '/about' } })
  await expect.poll(phone.route).toMatch(/^\/about/)
  await phone.push('click', { redirectUri: '/contacts' })
  await expect.poll(phone.route).toMatch(/^\/contacts/)
})

it('closes one layer of the slip at a time with the Back key', async () => {
  const phone = await takePhone(app, { customer: '1000001' })
  const page = await phone.start({ path: '/live' })
  await firstPrice(page).tap()
  const slip = page.getByRole('dialog', { name: 'Купон' })
  const goBack = () => phone.event('backbutton')

  await slip.getByRole('button', { name: 'Настройки' }).tap()
  await slip.locator('.bet-slip-settings-view').waitFor()
  await goBack()
  await slip.locator('.bet-slip-settings-view').waitFor({ state: 'detached' })

  await slip.locator('.stake-input').first().tap()
  await slip.locator('.virtual-keyboard').waitFor()
  await goBack()
  await slip.locator('.virtual-keyboard').waitFor({ state: 'detached' })
  // isVisible answers at once, so it has to follow the wait for the keyboard to go.
  expect(await slip.isVisible()).toBe(true)

  await goBack()
  await slip.waitFor({ state: 'hidden' })
  // The third press closes the slip itself and must not also leave the page behind it.
  expect(phone.route()).toBe('/live')
})
