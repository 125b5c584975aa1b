/*
 * Takes newcomers through the registration, from the form over the code to the page that follows,
 * and disturbs them on the way. Codes are read from the back end's outbox, and mishaps stand in
 * for a server that fails or whose answer is lost. What the tests guard is mostly what the
 * customer would miss: typed text, a tap, or a true word on whether the registration has
 * succeeded. The small helpers look elements up anew at each call, so they go on working after the
 * form has been left and opened again.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { agreementVersions } from '../../backend/entrance/agreements'
import { contentOf, useApp } from './app'
import { button, enterCode, logIn } from './logIn'
import { fillInRegistration, holdPages } from './steps'

const app = useApp()
const password = 'Fresh-5678'

const dialog = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'))
const field = (page: Page, name: string) => page.locator(`.registration input[name=${name}]`)
const phoneField = (page: Page) => page.locator('.registration input[type=tel]').first()
const consent = (page: Page) => page.getByRole('checkbox')
/**
 * Taps the drawn box, while `consent` finds the checkbox by its role and is used to read its
 * state.
 */
const tapConsent = (page: Page) => page.locator('.checkbox__box').click()
const topBarButton = (page: Page) => page.locator('.top-bar button').first()
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor()
/**
 * Reads the newest message at the moment of the call, so call it after the code has been sent.
 * With no message it yields undefined. The suffix 9161112233 is looked up as +79161112233.
 */
const codeFor = (suffix: string) => app.backend.world.outbox.latest(`+7${suffix}`)?.code
const submit = (page: Page) => button(page, 'Зарегистрироваться').click()

const fillIn = (page: Page, phone: string, email: string) =>
  fillInRegistration(page, { phone, email, password, birthDate: '01021990' })

it('takes the tap that leaves a wrongly filled field', async () => {
  const page = await app.open({ path: '/registration', width: 320 })
  await field(page, 'EMAIL').tap()
  await page.keyboard.type('x')
  // One tap does two things: it takes the focus from the wrong address, which brings up the error,
  // and it has to tick the box all the same.
  await page.locator('.checkbox__box').tap()
  expect(await consent(page).isChecked()).toBe(true)
  await expect.poll(() => field(page, 'EMAIL').getAttribute('aria-invalid')).toBe('true')
})

it('registers a newcomer past a wrong code, who then logs in', async () => {
  const page = await app.open({ path: '/login', theme: 'light' })
  await button(page, 'Зарегистрироваться').click()
  await fillIn(page, '9161112233', 'new@example.test')
  await page.locator('.registration__banner').waitFor()
  await page.getByText('Ввести бонус-код').click()
  await page.keyboard.type('WELCOME')
  await submit(page)
  await heading(page, 'Проверка номера')
  // count() looks once without waiting, so the heading above must have come first.
  expect(await page.locator('.registration__banner').count()).toBe(0)

  // Goes back from the code to the form, where the bonus code must still stand.
  await topBarButton(page).click()
  await expect.poll(() => field(page, 'BONUS_CODE').inputValue()).toBe('WELCOME')
  await submit(page)
  await enterCode(page, '000000')
  await page.getByText('Код неверен или устарел').waitFor()
  await enterCode(page, codeFor('9161112233'))
  await contentOf(page, 'customer-identification').waitFor()

  await page.goBack()
  await page.getByRole('banner').getByText('₽').waitFor()
  // The step back from the identification must not lead into the finished registration or the
  // login.
  expect(page.url()).not.toMatch(/registration|login/)

  const otherPhone = await app.open({ path: '/login' })
  await logIn(otherPhone, 'new@example.test', password)
  await otherPhone.getByRole('banner').getByText('₽').waitFor()
})

it('goes past a captcha, a refused number and a call to the code of an SMS', async () => {
  // The parameter brings a bonus code of its own, which the customer can see but not edit.
  const page = await app.open({ path: '/registration?freeBetId=7', width: 320 })
  // Installed before the code is asked for, so that the wait for another one can be skipped below.
  await page.clock.install()
  await fillIn(page, '9162223344', 'robot@example.test')
  await expect.poll(() => field(page, 'BONUS_CODE').inputValue()).toBe('FREEBET500')
  expect(await field(page, 'BONUS_CODE').isDisabled()).toBe(true)
  await submit(page)
  await dialog(page).frameLocator('iframe').getByRole('button').click()

  await page.getByRole('button', { name: 'Изменить номер' }).click()
  await heading(page, 'Смена номера')
  await phoneField(page).fill('9001112233')
  await button(page, 'Получить код').click()
  await page.getByText('На этот номер нельзя отправить код').waitFor()
  await phoneField(page).fill('9991112233')
  await button(page, 'Получить код').click()
  // The number of cells tells the two kinds of code apart: 4 for the call, 6 for the SMS. Waiting
  // for 6 further down keeps the new code from being typed into the old cells.
  await expect.poll(() => page.locator('.sms-code-input input').count()).toBe(4)

  await page.clock.runFor(61_000)
  await page.locator('.hint-block .inline-action').click()
  await expect.poll(() => page.locator('.sms-code-input input').count()).toBe(6)
  await enterCode(page, codeFor('9991112233'))
  await contentOf(page, 'customer-identification').waitFor()
  // The account must hold the number that was confirmed, not the one first typed into the form.
  expect(app.backend.world.customers.findByName('robot@example.test')?.phone).toBe('+79991112233')
})

it('loses nothing that was typed: to a refusal, to new agreements, to a look at the rules, to a failure', async () => {
  app.expectComplaint(/doRegistration error/)
  const page = await app.open({ path: '/registration' })
  // This address belongs to a customer already, so the form is refused.
  await fillIn(page, '9163334455', 'c1@example.test')
  await submit(page)
  await dialog(page).getByText('У вас уже есть счёт').waitFor()
  await page.keyboard.press('Escape')

  await field(page, 'EMAIL').fill('typed@example.test')
  await topBarButton(page).click()
  await dialog(page).getByRole('button', { name: 'Продолжить' }).click()
  // Raises the version on the server while the form is open, so what the customer has agreed to is
  // out of date when it is sent.
  agreementVersions(app.backend.world).offer += 1
  await submit(page)
  await page.getByText('Оферта изменилась').waitFor()

  await tapConsent(page)
  await page.locator('.accept-terms__toggle').click()
  await page.locator('.accept-terms__link').last().click()
  // Makes sure that the form is really gone. Otherwise the address found after going back might be
  // that of a form that was never left.
  await page.locator('.registration').waitFor({ state: 'detached' })
  await page.goBack()
  await expect.poll(() => field(page, 'EMAIL').inputValue()).toBe('typed@example.test')
  // The typed text comes back but the consent does not: it has to be given again before the form
  // is sent.
  expect(await consent(page).isChecked()).toBe(false)
  await tapConsent(page)
  await submit(page)
  await heading(page, 'Проверка номера')

  // The code is right, yet the registration fails. The customer must land on the form with the
  // address still in it.
  app.backend.mishaps.add({
    kind: 'answer',
    operation: 'doRegistration',
    answer: { errors: [{ extensions: { errorCode: 'TECH', message: 'Сбой' } }] },
  })
  await enterCode(page, codeFor('9163334455'))
  await dialog(page).getByText('Закрыть').click()
  await expect.poll(() => field(page, 'EMAIL').inputValue()).toBe('typed@example.test')
})

it('takes a lost answer to the right code for neither a wrong code nor a failure', async () => {
  app.expectComplaint(/ERR_/)
  const page = await app.open({ path: '/registration' })
  await fillIn(page, '9164445566', 'lost@example.test')
  await submit(page)
  await heading(page, 'Проверка номера')
  // The account is created although the page hears nothing of it. Repeating the same code must
  // therefore lead on, rather than report a wrong code or an account that exists.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doRegistration' })
  await enterCode(page, codeFor('9164445566'))
  const retry = page.getByRole('alert').getByRole('button', { name: 'Повторить' })
  await retry.waitFor()
  // The mishap has no `times` and would swallow the repeated request too.
  app.backend.mishaps.clear()
  await retry.click()
  await contentOf(page, 'customer-identification').waitFor()
  expect(await dialog(page).count()).toBe(0)
})

it('reports no failure to a newcomer who taps again while the next page is loaded', async () => {
  const page = await app.open({ path: '/registration' })
  await fillIn(page, '9165556677', 'hasty@example.test')
  await submit(page)
  await heading(page, 'Проверка номера')
  const release = await holdPages(page)
  await enterCode(page, codeFor('9165556677'))
  // The stored login shows that the registration has gone through, so the taps below fall between
  // that success and the next page.
  await page.waitForFunction(() => localStorage.getItem('deviceCustomerLogin'))
  for (let taps = 0; taps < 5; taps++) {
    // Reaches the button even if it is disabled or covered, which an ordinary click would wait
    // out. A second registration sent this way would show up as a dialog.
    await page.locator('.registration button[type=submit]').dispatchEvent('click')
    await page.waitForTimeout(100)
  }
  release()
  await contentOf(page, 'customer-identification').waitFor()
  expect(await dialog(page).count()).toBe(0)
})

it('lets a guest in when the server has no forms, and offers them once it has', async () => {
  const answer = { errors: [{ extensions: { errorCode: 'TECH', message: 'Форм нет' } }] }
  app.expectComplaint(/Форм нет/)
  // Planted before the page opens, so that the first request for the forms meets it.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getAvailableForms', answer })
  const page = await app.open({ path: '/login' })
  await button(page, 'Зарегистрироваться').click()
  await dialog(page).getByText('Форм нет').waitFor()
  await dialog(page).getByText('Закрыть').click()
  // Once the dialog is gone, the same message has to be found on the page itself, next to the
  // button that tries again.
  await dialog(page).waitFor({ state: 'detached' })
  await button(page, 'Повторить').waitFor()
  expect(await page.locator('.registration').innerText()).toContain('Форм нет')

  app.backend.mishaps.clear()
  await button(page, 'Повторить').click()
  await consent(page).waitFor()
})
