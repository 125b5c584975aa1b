/*
 * Tries the ways to get help: the live chat, letters, a call back, the legacy form for opinions
 * and both FAQs. The tests act as the customer through the page, and as the other side through the
 * chat's endpoints, mishaps and the back end's own session objects. What the page shows is
 * compared with what has reached that session or the list of requests. Several tests use customer
 * 1000008, so the two that start a chat for this customer delete it when they finish.
 */
import type { Page } from 'playwright-core'
import { expect, it, onTestFinished } from 'vitest'
import { chatSessionOf, supportDesk } from '../../backend/chat/desk'
import { contentOf, useApp } from './app'
import { logIn } from './logIn'

interface DebuggingApi {
  /**
   * `user` is optional because `mainApp` does not offer it to everybody, so a test has to wait for
   * it before using it.
   */
  mainApp: { user?: { logout: () => Promise<void> } }
}

const app = useApp()
const button = (page: Page, name: string) => page.getByRole('button', { name })
const chatOf = (page: Page) => page.getByRole('dialog', { name: 'Онлайн-чат' })
const field = (page: Page) => page.getByRole('textbox', { name: 'Напишите сообщение' })
const send = (page: Page) => page.locator('.chat-footer').getByRole('button', { name: 'Отправить' }).tap()
/**
 * Gives the hash without its `#` but with the query, so `#/feedback?betId=77` becomes
 * `/feedback?betId=77`.
 */
const route = (page: Page) => new URL(page.url()).hash.slice(1)
/**
 * Posts through Playwright's request context and not through the page's code, so the page can
 * learn of the operator's action only from the back end.
 */
const operator = (page: Page, verb: string, data: object) =>
  page.request.post(`${app.address}/backend/chat/${verb}`, { data })
const closeDialog = (page: Page) => page.getByRole('dialog').getByText('Закрыть').tap()

it('holds a chat with a file and a rating through a lost connection', async () => {
  app.expectComplaint(/Failed to load resource|WebSocket connection/)
  const login = '1000001'
  const page = await app.open({ customer: login, path: '/support?betId=77' })
  const chat = chatOf(page)
  // This is the back end's own record of the chat, so the expectations on it tell what has arrived
  // there, independent of what the page displays.
  const session = chatSessionOf(app.backend.world.customers.find(login)!)
  await button(page, 'Онлайн-чат').tap()
  await field(page).fill('Где выигрыш?')
  // Only the answer is lost, so the chat turns up by itself.
  app.backend.mishaps.add({ kind: 'lost', operation: '/live-chat/chat/start', times: 1 })
  await send(page)
  await chat.locator('.chat-message--client').waitFor()
  // An emptied field is the sign that the page takes the message for sent. The attempt without a
  // connection below has to leave the text in place instead.
  await expect.poll(() => field(page).inputValue()).toBe('')
  // The number comes from the query of the address with which the page was opened.
  expect(session.betId).toBe('77')
  // The tag in the middle must not appear as text: the message has to read `Пришлите снимок`.
  await operator(page, 'say', { login, text: 'Пришлите <img src=x onerror=alert(1)>снимок' })
  await chat.getByText('Пришлите снимок').waitFor()

  await chat.locator('input[type=file]').setInputFiles('backend/demo/pictures/passport-placeholder.png')
  await chat.locator('.chat-file--footer img').waitFor()
  app.backend.mishaps.add({ kind: 'offline' })
  await field(page).fill('Вот он')
  // The listener is set up before the tap, because the request may fail before a later wait could
  // begin.
  const attempt = page.waitForEvent('requestfailed', (request) => request.url().endsWith('/chat/message'))
  await send(page)
  await attempt
  await expect.poll(() => field(page).inputValue()).toBe('Вот он')
  app.backend.mishaps.clear()
  await send(page)
  const sentImage = chat.locator('.chat-files--client img')
  await sentImage.waitFor()
  // The comparison includes the length of the array, so the failed attempt may not have left a
  // second copy of the message.
  expect(session.chat?.conversation.filter(({ messageType }) => messageType === 'client')).toMatchObject([
    { message: 'Вот он', files: [{ name: 'passport-placeholder.png' }] },
  ])

  // The phone's Back closes the viewer, then puts the chat aside.
  await sentImage.tap()
  const viewer = page.getByRole('dialog', { name: 'Вы', exact: true })
  await viewer.waitFor()
  // A desktop browser has no such key, so its event is dispatched on the document by hand.
  const pressBack = () => page.evaluate(() => document.dispatchEvent(new Event('backbutton')))
  await pressBack()
  await viewer.waitFor({ state: 'hidden' })
  // One press may close only one layer: the viewer is gone, and the chat beneath it is still open
  // until the second press.
  expect(await chat.isVisible()).toBe(true)
  await pressBack()
  await chat.waitFor({ state: 'hidden' })

  // Two messages and the end of the chat arrive while the window is put aside, and the badge is
  // expected to show 3.
  await operator(page, 'say', { login, text: 'Зачислили', times: 2 })
  await operator(page, 'end', { login })
  await page.locator('.chat-button__badge', { hasText: '3' }).waitFor()
  await page.locator('.chat-button').tap()
  await chat.getByRole('button', { name: '4', exact: true }).tap()
  await chat.getByRole('button', { name: 'Отправить' }).tap()
  await chat.getByText('Спасибо за оценку').waitFor()
  expect(session.chat?.surveyRating).toBe(4)
  await button(page, 'Начать новый чат').tap()
  // This word is the one after which the chat is expected to report that all operators are busy;
  // the offer to write a letter follows from that.
  await field(page).fill('busy')
  await send(page)
  await chat.getByText('Все операторы заняты').waitFor()
  await chat.getByRole('button', { name: 'Написать письмо' }).tap()
  await contentOf(page, 'feedback').waitFor()
  expect(await chat.isVisible()).toBe(false)
})

it('opens the chat after a guest has logged in for it, and lets go of the page when the session ends', async () => {
  // Only a developer can log out from under the chat window.
  app.backend.world.isDeveloper = true
  onTestFinished(() => void (app.backend.world.isDeveloper = false))
  const page = await app.open({ path: '/support' })
  await button(page, 'Войдите, чтобы написать нам').tap()
  await logIn(page, '1000008')
  // Texts of the chat are still on their way when the session ends, which is no failure for the log.
  app.backend.mishaps.add({ kind: 'slow', operation: 'getTranslations' })
  await field(page).waitFor()
  // Confirms that scrolling is locked while the chat is open; without this, the zero at the end
  // would say nothing about the lock being released.
  expect(await page.locator('.disable-scroll').count()).toBeGreaterThan(0)

  // The optional call in the next step would silently do nothing if `user` were not there yet.
  await page.waitForFunction(() => (window as unknown as DebuggingApi).mainApp.user)
  await page.evaluate(() => (window as unknown as DebuggingApi).mainApp.user?.logout())
  await chatOf(page).waitFor({ state: 'detached' })
  await expect.poll(() => page.locator('.disable-scroll').count()).toBe(0)
})

it('opens the chat over the page before the support page, and steps aside for a link to a page of the application', async () => {
  const login = '1000008'
  onTestFinished(() => {
    // Otherwise the next test with this customer would find the chat of this one.
    delete chatSessionOf(app.backend.world.customers.find(login)!).chat
  })
  const page = await app.open({ customer: login, path: '/partners' })
  await contentOf(page, 'partners').waitFor()
  // Changes the hash and does not open a new page, so that `/partners` stays in the history as the
  // page before.
  await page.evaluate(() => (location.hash = '/support'))
  await button(page, 'Онлайн-чат').tap()
  await field(page).fill('Где матчи?')
  // Opening the chat has already led back from `/support`, so the window lies over the page before
  // it.
  expect(route(page)).toBe('/partners')
  await send(page)
  await page.locator('.chat-message--client').waitFor()
  // The link carries the application's own scheme, and a tap on it has to lead to the path `/live`
  // in the same page.
  await operator(page, 'say', { login, text: 'Здесь: vezadir://rorado/live' })
  await page.locator('.chat-message--staff a').tap()
  await chatOf(page).waitFor({ state: 'hidden' })
  await expect.poll(() => route(page)).toBe('/live')
})

it('tells of a refused file and of a chat that nobody has answered, and goes on about the bet in a letter', async () => {
  const login = '1000008'
  const session = chatSessionOf(app.backend.world.customers.find(login)!)
  onTestFinished(() => {
    delete session.chat
  })
  const page = await app.open({ customer: login, path: '/support?betId=77', width: 320 })
  await button(page, 'Онлайн-чат').tap()
  await field(page).fill('Есть кто-нибудь?')
  await send(page)
  await page.locator('.chat-message--client').waitFor()
  session.isAttended = true

  // The upload itself gets an answer, but one with the result `ERROR`, so the page has to judge
  // the content and not just whether the request succeeded.
  app.backend.mishaps.add({ kind: 'answer', operation: '/live-chat/chat/mass-upload', answer: { result: 'ERROR' } })
  await chatOf(page).locator('input[type=file]').setInputFiles('backend/demo/pictures/passport-placeholder.png')
  await page.getByText('Файл не загрузился').waitFor()
  await closeDialog(page)

  const unanswered = 4
  // Changes the status directly in the back end's record, without any action in the page, which
  // has to notice it by itself.
  Object.assign(session.chat!, { status: unanswered })
  await page.getByText('Все операторы заняты').waitFor()
  await button(page, 'Начать новый чат').tap()
  await field(page).fill('А теперь?')
  await send(page)
  // `session.chat` is read anew at each attempt, so the poll also works when the new chat is
  // another object than the old one.
  await expect.poll(() => session.chat?.question).toBe('А теперь?')

  Object.assign(session.chat!, { status: unanswered })
  await button(page, 'Начать новый чат').tap()
  await field(page).fill('busy')
  await send(page)
  await button(page, 'Написать письмо').tap()
  // The bet from the first address has to survive both new chats and arrive in the address of the
  // letter.
  await expect.poll(() => route(page)).toBe('/feedback?betId=77')
})

it('offers the chat on a page with a prompt, and keeps that page under a step back', async () => {
  // The prompt belongs to `/faq` only, so the test opens `/support` first and then moves there.
  // Its subject is expected to become the prepared text of the message.
  const items = [{ id: '1', urls: ['/faq'], text: 'Не нашли?', subject: 'Мой вопрос', timeout: 0 }]
  const answer = { data: { queries: { liveChat: { getInlineChats: { ts: 1, data: { items } } } } } }
  app.backend.mishaps.add({ kind: 'answer', operation: 'getInlineChats', answer })
  const page = await app.open({ customer: '1000008', path: '/support' })
  await contentOf(page, 'support').waitFor()
  await page.evaluate(() => (location.hash = '/faq'))
  await button(page, 'Не нашли?').waitFor()
  await button(page, 'Не нашли?').tap()
  await expect.poll(() => field(page).inputValue()).toBe('Мой вопрос')

  // The step back has to use up just the entry of the chat, so that `/faq` remains the current
  // page.
  await page.evaluate(() => history.back())
  await chatOf(page).waitFor({ state: 'hidden' })
  await expect.poll(() => route(page)).toBe('/faq')
})

it('unfolds a prompt clear of the notice below it, and lets the tap that folds it do its work', async () => {
  const items = [{ id: '1', urls: ['/'], text: 'Не нашли?', timeout: 0 }]
  const answer = { data: { queries: { liveChat: { getInlineChats: { ts: 1, data: { items } } } } } }
  app.backend.mishaps.add({ kind: 'answer', operation: 'getInlineChats', answer })
  const page = await app.open({ customer: '1000006', path: '/', width: 320 })
  await page.setViewportSize({ width: 320, height: 568 })
  await page.locator('.snack-bar').waitFor()
  // A trial tap performs all checks, including whether the element would receive the tap, but does
  // not tap. With both buttons passing, neither the prompt nor the notice covers the button of the
  // other on this small screen.
  await page.locator('.chat-prompt__close').tap({ trial: true })
  await page.locator('.snack-bar__button').tap({ trial: true })
  // The tap lands outside the unfolded prompt. It must not be swallowed by the folding, so the
  // route has to change after this single tap.
  await page.locator('.tab-bar').getByText('Live').tap()
  await expect.poll(() => route(page)).toBe('/live')
})

it('sends a letter, a request for a call and an opinion, and calls none sent that was refused', async () => {
  const { requests } = supportDesk(app.backend.world)
  const page = await app.open({ customer: '1000008', path: '/support?betId=5' })
  await button(page, 'Онлайн-чат').waitFor()
  await button(page, 'Написать письмо').tap()
  await page.locator('select[name=type]').selectOption({ label: 'Вопрос о ставке' })
  const letter = page.getByLabel('Сообщение')
  await letter.fill('Проверьте расчёт')
  const answer = { data: { mutations: { feedback: { send: { ts: 1, data: { result: 'FAIL' } } } } } }
  // Only the first sending is refused; the second tap sends the same letter, whose text is not
  // filled in again.
  app.backend.mishaps.add({ kind: 'answer', operation: 'doSendFeedback', answer, times: 1 })
  await button(page, 'Отправить').tap()
  await page.getByText('Не удалось отправить отзыв').waitFor()
  await closeDialog(page)
  await button(page, 'Отправить').tap()
  await page.getByText('Мы ответим вам на электронную почту').waitFor()
  // Exactly one entry is expected, so the refused attempt may not be recorded. Its lines are the
  // customer's e-mail address, the bet from the query and the text.
  expect(requests).toMatchObject([{ lines: [expect.stringContaining('@'), 'Bet 5', 'Проверьте расчёт'] }])
  await closeDialog(page)

  await button(page, 'Обратный звонок').tap()
  const phone = page.locator('input[name=suffix]')
  // Types digit by digit, as a person does, and the hint has to appear before any button is
  // pressed.
  await phone.pressSequentially('8123456789')
  await page.getByText('Проверьте номер телефона').waitFor()
  await phone.fill('9123456789')
  await button(page, 'Заказать звонок').tap()
  await page.getByText('Скоро мы вам перезвоним').waitFor()
  // The newest request stands first, ahead of the letter sent earlier, and the prefix `+7` is put
  // before the ten digits typed.
  expect(requests[0]?.lines[0]).toBe('+79123456789')
  await closeDialog(page)
  await contentOf(page, 'support').waitFor()

  const guest = await app.open({ path: '/feedback-legacy' })
  await guest.locator('textarea').fill('Удобно')
  const email = guest.locator('input[name=emailInput]')
  await email.fill('taken@example.test')
  await button(guest, 'Отправить').tap()
  await guest.getByText('Эта почта принадлежит другому клиенту').waitFor()
  // Only the address is changed after the refusal, so the form has to keep the opinion already
  // written.
  await email.fill('new@example.test')
  await button(guest, 'Отправить').tap()
  await guest.getByText('Отзыв отправлен').waitFor()
})

it('finds an answer in both FAQs, and turns a guest away from what is not there for them', async () => {
  const page = await app.open({ path: '/support' })
  const search = page.getByPlaceholder('Поиск по вопросам')
  await button(page, 'Счёт и вход').tap()
  // Surrounding spaces and capital letters must not matter for the search, and exactly one
  // question may match.
  await search.fill(' ЗАБЫЛ пароль ')
  await expect.poll(() => page.locator('.faq-search .list-item').count()).toBe(1)
  await page.locator('.highlighted-text').tap()
  await page.locator('.faq-answer').getByText('Код придёт на телефон').waitFor()
  await page.reload()
  await page.getByRole('heading', { name: 'Счёт и вход' }).waitFor()

  await page.evaluate(() => (location.hash = '/faq'))
  await search.fill('два кода')
  await button(page, 'Как сменить номер телефона?').tap()
  expect(await page.locator('.highlighted-text').innerText()).toBe('два кода')
  // The search that succeeded in the first FAQ finds nothing in this one, which shows that the two
  // have different contents.
  await search.fill(' Забыл пароль ')
  await expect.poll(() => page.locator('.faq-search').innerText()).toBe('')

  // An unknown question leads to `not-found`, whereas `/callback`, which exists but is closed to
  // guests, leads to `forbidden`.
  await page.evaluate(() => (location.hash = '/faq/none'))
  await contentOf(page, 'not-found').waitFor()
  await page.evaluate(() => (location.hash = '/callback'))
  await contentOf(page, 'forbidden').waitFor()
})
