/*
 * Drives the ways of proving an identity through a real browser: documents, an identity service in
 * a frame, a purse check, a video call and an e-mail link. The tests reach into the back end's
 * state directly, to set up what is demanded before a window opens and to check afterwards what
 * has arrived. They share one application and one customer, whose demand and notices are set again
 * before each test. A mishap has to be added before the step whose request it should spoil.
 */
import type { Page } from 'playwright-core'
import { assert, beforeEach, expect, it } from 'vitest'
import type { Customer } from '../../backend/customers'
import { caseOf, decide, demand, setVideoStatus, type demands } from '../../backend/verification/state'
import { contentOf, useApp } from './app'
import { photo } from './identify'

// Five minutes into a half hour: no meeting slot begins while the tests run.
const halfHour = 1_800_000
/**
 * The remainder is the time since the last half hour began. At 10:47 it is 1,020,000 ms, so the
 * shift is -720,000 ms and the back end starts at 10:35. The shift is computed once, so the clock
 * still runs, with 25 minutes left before the next half hour.
 */
const shift = 300_000 - (Date.now() % halfHour)
const app = useApp({ line: { frozen: true, live: 5 }, now: () => Date.now() + shift })
const path = '/profile/settings/verify'
let customer: Customer

// Tests change this customer's record, so each begins with documents demanded again. Those that
// need another way call `demand` or `decide` themselves.
beforeEach(() => {
  const found = app.backend.world.customers.find('1000001')
  assert(found)
  customer = found
  demand(app.backend.world, customer, 'documents')
  customer.inbox.notices.length = 0
})

/**
 * The demand is made before the window opens, so that the application already meets it at its
 * start.
 */
function openFor(way: keyof typeof demands, at = path) {
  demand(app.backend.world, customer, way)
  return app.open({ customer: customer.login, path: at })
}

/** From the home page, so that there is a page to go back to. */
async function visit(way: keyof typeof demands) {
  const page = await openFor(way, '/')
  await contentOf(page, 'home').waitFor()
  await goTo(page, path)
  return page
}

/**
 * A new hash adds a history entry and does not reload, so the application keeps running with the
 * state it has. Setting the hash that is already there does nothing.
 */
const goTo = (page: Page, to: string) => page.evaluate((hash) => void (location.hash = hash), to)
const press = (page: Page, name: string) => page.locator('.main-component').getByRole('button', { name }).tap()
const dialog = (page: Page) => page.getByRole('dialog')
/** No tap: two so soon after each other, on the same spot, are a double tap. */
const answer = (page: Page, name: string) => dialog(page).getByRole('button', { name }).last().click()
const routeOf = (page: Page) => new URL(page.url()).hash
/**
 * The name is appended to the bytes too, so that files with different names also differ in
 * content.
 */
const picture = (name: string) => ({ ...photo, name, buffer: Buffer.concat([photo.buffer, Buffer.from(name)]) })
/**
 * Only the first request for the operation is refused, so the same step can succeed when it is
 * repeated. The tests recognise the refusal by its message, which the page shows in a dialog.
 */
const refuseOnce = (operation: string) =>
  app.backend.mishaps.add({
    kind: 'answer',
    operation,
    times: 1,
    answer: { errors: [{ message: 'No', extensions: { errorCode: 'TECH', message: 'Сейчас нельзя' } }] },
  })

it('sends documents through a refusal, a look at the requirements and a broken connection', async () => {
  app.expectComplaint(/could not be uploaded|Failed to load resource|ApiServiceUnavailable/)
  const page = await visit('documents')
  const form = page.locator('.verify-page')
  const upload = () => form.locator('> .button').tap()
  async function addFile(file: typeof photo) {
    await form.locator('input[type=file]').last().setInputFiles(file)
    await form.getByText(file.name.replace('.png', ''), { exact: true }).waitFor()
  }
  async function removeFirstFile() {
    await form
      .getByRole('button', { name: /Удалить|Очистить/ })
      .first()
      .tap()
    await answer(page, 'Удалить')
    // Without this wait the next step could still meet the old dialog.
    await dialog(page).waitFor({ state: 'detached' })
  }

  await form.getByText('Размер', { exact: false }).waitFor()
  await form.locator('select').selectOption('3')
  // One byte more than five million, which has to bring up the complaint about the size.
  await addFile({ ...photo, name: 'huge.png', buffer: Buffer.alloc(5_000_001) })
  await form.getByText('слишком большой').waitFor()
  await removeFirstFile()
  // `addFile` returns once the name is shown, so the files stand in the list in this order. Later
  // steps rely on it when they remove the first one.
  for (const name of ['front.png', 'terminate.png', 'back.png']) await addFile(picture(name))

  await upload()
  await form.locator('textarea[aria-invalid=true]').fill('Новая почта')
  // The first try only marks the empty text field as invalid. Nothing may reach the back end
  // before it is filled in.
  expect(caseOf(customer).documents).toEqual([])
  await upload()
  await form.getByText('прервалась').waitFor()
  // The file in the middle breaks off, yet the one after it still arrives: one failure must not
  // stop the rest.
  expect(caseOf(customer).documents.map(({ name }) => name)).toEqual(['front.png', 'back.png'])

  await form.getByRole('link').tap()
  await page.locator('.cms__content--DUV2_VERIFICATION_REQUIREMENTS').waitFor()
  await page.goBack()
  await removeFirstFile()
  // The front picture is gone, while the broken file keeps its complaint and its place before the
  // back one. So the list has outlived the trip to the requirements. `[^]*` also matches across
  // line breaks.
  await expect.poll(() => form.innerText()).toMatch(/terminate[^]*прервалась[^]*back/)
  await removeFirstFile()
  await addFile(picture('selfie.png'))

  // The failure is limited to two requests, so that a later upload can get through.
  app.backend.mishaps.add({ kind: 'http503', operation: '/api-2/account/upload/doc', times: 2 })
  await upload()
  await expect.poll(() => form.locator('[aria-invalid=true]').count()).toBe(2)
  await upload()
  await dialog(page).getByText('Документы отправлены').waitFor()
  await answer(page, 'Готово')
  await contentOf(page, 'home').waitFor()
  expect(caseOf(customer).documents).toHaveLength(3)

  await goTo(page, path)
  // The form has to be there first, since the check below would also pass on a page that is still
  // empty.
  await form.locator('textarea').waitFor()
  expect(await form.innerText()).not.toContain('selfie')
})

it('leaves the page when nothing is offered', async () => {
  decide(customer, 'SUCCESS')
  const page = await app.open({ customer: customer.login, path })
  await contentOf(page, 'home').waitFor()
  expect(routeOf(page)).toBe('#/')
})

it('opens the identity service on the phone, and offers support after a failed check', async () => {
  const page = await visit('service')
  const service = page.frameLocator('iframe[title=Browser]')
  await service.getByRole('button', { name: 'Не пройти проверку' }).tap()
  await service.getByText('Проверка не пройдена').waitFor()
  await page.getByRole('button', { name: 'Close' }).tap()
  await page.reload()
  await contentOf(page, 'home').waitFor()

  // Counted before the return to the page: after a failed check it must show the result and offer
  // support without asking for another token.
  const tokensBefore = app.backend.journal.count('getVerificationToken')
  await goTo(page, path)
  await dialog(page).getByText('Личность не подтверждена').waitFor()
  expect(routeOf(page)).toBe('#/')
  await answer(page, 'поддержк')
  await contentOf(page, 'support').waitFor()
  expect(app.backend.journal.count('getVerificationToken')).toBe(tokensBefore)
})

it('opens the home page beneath the identity service when there is no page to go back to', async () => {
  const page = await openFor('service')
  await page.locator('iframe[title=Browser]').waitFor()
  await contentOf(page, 'home').waitFor()
  expect(routeOf(page)).toBe('#/')
})

it('opens the identity service for a deposit that demands it, though nothing else does', async () => {
  decide(customer, 'SUCCESS')
  // The record itself now asks for no verification, so the demand can only come from the deposit
  // page.
  customer.data['verificationStatus'] = 'NONE'
  const page = await app.open({ customer: customer.login, path: '/deposits/verify' })
  await page.locator('.payments-verification .button').first().tap()
  const service = page.frameLocator('iframe[title=Browser]')
  // A name matches any part of a label, whatever the case. Without `exact` this would also find
  // the button for failing, "Не пройти проверку".
  await service.getByRole('button', { name: 'Пройти проверку', exact: true }).tap()
  await service.getByText('Проверка пройдена').waitFor()
  await page.getByRole('button', { name: 'Close' }).tap()
  await contentOf(page, 'deposits-details').waitFor()
  await page.locator('.payments-verification').waitFor({ state: 'detached' })
  expect(routeOf(page)).toBe('#/deposits/verify')
})

it('checks a purse inside the page, after a refused token and with a renewed one', async () => {
  // Added before the visit because the page asks for its token as soon as it opens.
  refuseOnce('getVerificationToken')
  const page = await visit('purse')
  await dialog(page).getByText('Сейчас нельзя').waitFor()
  await answer(page, 'Закрыть')
  await contentOf(page, 'home').waitFor()

  await goTo(page, path)
  await dialog(page).getByText('4417').waitFor()
  await answer(page, 'Закрыть')
  // The back end forgets the token that the page was given, so the check can go on only with a
  // renewed one.
  caseOf(customer).token = undefined
  await page
    .frameLocator('#sumsub-websdk-container iframe')
    .getByRole('button', { name: 'Пройти проверку', exact: true })
    .tap()
  await expect.poll(() => routeOf(page)).toBe('#/profile')
  expect(await dialog(page).count()).toBe(0)
})

it('books a video call past a taken slot and a lost answer, joins it and shows the result', async () => {
  app.expectComplaint(/could not be booked|Failed to load resource/)
  const page = await openFor('video', '/')
  await page.locator('.snack-bar__button').tap()
  await page.locator('.vv-start-screen').waitFor()
  await press(page, 'Продолжить')
  await press(page, 'Выбрать время')

  const slots = page.locator('.vv_select-time .radio')
  // The last slot of the last day is the one that proves to be taken once it is sent.
  await page.getByRole('tab').last().tap()
  await slots.last().tap()
  await press(page, 'Продолжить')
  await dialog(page).getByText('уже занято').waitFor()
  await answer(page, 'Закрыть')
  // Late in the evening the taken slot is alone on its day.
  await page.getByRole('tab').nth(1).tap()
  await slots.first().tap()
  await press(page, 'Продолжить')
  await page.locator('.vv-time').waitFor()

  await press(page, 'Изменить время')
  await slots.first().tap()
  // The booking made above is already in the journal, so only the difference counts. The answer to
  // the next one gets lost, and the page must find out by other means that it is booked: a rise of
  // two would mean that it had booked again.
  const bookingsBefore = app.backend.journal.count('doScheduleMeeting')
  app.backend.mishaps.add({ kind: 'lost', operation: 'doScheduleMeeting', times: 1 })
  await press(page, 'Продолжить')
  const join = page.locator('.video-verification .button').first()
  await page.getByText('скоро').waitFor()
  expect(app.backend.journal.count('doScheduleMeeting')).toBe(bookingsBefore + 1)
  await join.tap()

  const room = page.frameLocator('iframe[name=videoVerification]')
  const cross = page.locator('.top-bar').getByRole('button', { name: 'Закрыть' })
  await room.locator('#end').waitFor()
  // Leaving while the call is running brings up a question first. After the call has ended, the
  // same cross leads straight out.
  await cross.tap()
  await answer(page, 'Завершить')
  app.expectComplaint(/permission for video verification/)
  await dialog(page).getByText('Вы вышли').waitFor()
  // No tap: it would come so soon and so near to the last one that the browser takes both for a double tap.
  await dialog(page).locator('.button:not(.button--kind-transparent, .button--kind-nav)').click()
  // The room is open again after the dialog, and this time the call is ended from inside it.
  await room.locator('#end').tap()
  await room.getByText('Звонок завершён').waitFor()
  await cross.tap()
  await page.locator('.price-button').first().waitFor()

  setVideoStatus(app.backend.world, customer, 'PASSED')
  await goTo(page, path)
  await page.locator('.video-verification').getByText('Личность подтверждена').waitFor()
  expect(await page.locator('iframe[name=videoVerification]').count()).toBe(0)
})

it('declines the video call at the second try', async () => {
  app.expectComplaint(/refuseMeeting error/)
  const page = await openFor('video')

  await press(page, 'Продолжить')
  // Added only now, so that it meets the first confirmed refusal. The second goes through the same
  // two buttons and reaches the back end.
  refuseOnce('doRefuseMeeting')
  await press(page, 'Отказаться')
  await answer(page, 'Отказаться')
  await dialog(page).getByText('Сейчас нельзя').waitFor()
  await answer(page, 'Закрыть')
  await press(page, 'Отказаться')
  await answer(page, 'Отказаться')
  await page.getByText('Вы отказались от видеозвонка').waitFor()
  expect(customer.data['videoVerificationStatus']).toBe('REFUSED')
})

it('confirms an e-mail address with the link of the letter, after a refused repeat and a wrong link', async () => {
  app.expectComplaint(/ERR_CONTENT_LENGTH_MISMATCH/)
  customer.data['isEmailConfirmed'] = false
  const page = await app.open({ customer: customer.login, path: '/verify-email' })
  await press(page, 'Подтвердить')
  await page.getByText('Проверьте почту').waitFor()
  // Asking again right after the first letter has to be turned down as too often.
  await page.locator('.confirm-email__retry button').tap()
  await page.getByText('Слишком много').waitFor()

  await goTo(page, '/verify-email/wrong')
  await page.locator('.jumbotron__heading').getByText('Ссылка').waitFor()
  // Without the answer, the customer's record tells that the address is confirmed.
  app.backend.mishaps.add({ kind: 'lost', operation: 'verifyEmail', times: 1 })
  // The link serves as the new hash. Should no letter have been sent, the hash would be empty and
  // the wait for the confirmation would fail.
  await goTo(page, app.backend.world.outbox.latest(customer.email)?.link ?? '')
  await page.getByText('Почта подтверждена').waitFor()
  expect(customer.data['isEmailConfirmed']).toBe(true)
  await press(page, 'Закрыть')
  await contentOf(page, 'home').waitFor()
})
