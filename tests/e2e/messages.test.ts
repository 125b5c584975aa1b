/*
 * Tests the inbox, its pop-ups and the push settings, from a message sent in the backend to its
 * reading or deletion. Messages come from three sources, operators, notices and the CRM, each with
 * its own store and its own mark for unread; the page joins them in one list, and the tests
 * compare that list with the stores. Pop-ups are postponed before each test, and a test that needs
 * them opens its page through openWithoutPostponement. The last tests follow pushes from the
 * phone's permission to a saved choice.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { crm, crmInbox, sendCrmMessage } from '../../backend/areas/crm'
import { sendNotice, sendOperatorMessage } from '../../backend/areas/notifications'
import { devicesOf, sendPush } from '../../backend/areas/pushes'
import { contentOf, useApp, type OpenOptions } from './app'
import { logIn } from './logIn'
import { postponePopUps } from './popUps'

const app = useApp()
const login = '1000001'
const customer = () => app.backend.world.customers.find(login)!

beforeEach(() => {
  // Messages of one test could otherwise still be in the stores at the next.
  Object.assign(customer().inbox, { notices: [], messages: [] })
  crmInbox(customer()).messages = []
  postponePopUps(app)
})

function sendOneOfEach() {
  const { world } = app.backend
  sendOperatorMessage(world, customer(), { title: 'From an operator', message: 'Your payout is on its way.' })
  sendNotice(world, customer(), {
    type: 'ALCR_NOTIFICATION',
    displayType: 'SILENT',
    title: 'From a notice',
    message: 'Your bet is settled.',
    ctaButtonText: 'See the matches',
    ctaButtonLink: '/live',
  })
  // Only this message is given back: its MessageId is needed for the address of a single message.
  return sendCrmMessage(world, customer(), { Title: 'From the CRM', Message: 'A <b>gift</b> waits for you.' })
}

const unreadOnServer = () => ({
  operators: customer().inbox.messages.filter(({ status }) => status === 0).length,
  notices: customer().inbox.notices.filter(({ isRead }) => !isRead).length,
  crm: crmInbox(customer()).messages.filter(({ IsRead }) => !IsRead).length,
})
const titles = (page: Page) => page.locator('.inbox .list-item-extended__title').allTextContents()
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

/** A pop-up takes no answer in its first half second. */
const restOfPopUp = 500

async function answer(page: Page, name: string) {
  const button = page.getByRole('dialog').getByRole('button', { name }).last()
  await button.waitFor()
  await page.waitForTimeout(restOfPopUp)
  await button.click()
}

async function chooseInMenu(page: Page, item: string) {
  await page.locator('.top-bar [aria-expanded]').click()
  await page.locator('.inbox-menu').getByText(item).click()
}

function openWithoutPostponement(options: OpenOptions) {
  // Replaces what beforeEach has set, and does so before the page is opened.
  postponePopUps(app, 1)
  return app.open(options)
}

it('reads and deletes a message of each source', async () => {
  sendOneOfEach()
  const page = await app.open({ customer: login, path: '/notifications' })
  await expect.poll(() => titles(page)).toHaveLength(3)

  for (const title of ['From an operator', 'From a notice', 'From the CRM']) {
    await page.locator('.inbox').getByText(title).click()
    await page.getByRole('heading', { name: title }).waitFor()
    await page.goBack()
  }
  // Opening a message marks it as read on the server, and then no heading for unread ones is left
  // in the list.
  await expect.poll(unreadOnServer).toEqual({ operators: 0, notices: 0, crm: 0 })
  await expect.poll(() => page.locator('.inbox h2').allTextContents()).toEqual(['Прочитанные'])

  await page.locator('.inbox').getByText('From the CRM').click()
  await tap(page, 'Удалить')
  await answer(page, 'Удалить')
  // Sorted because the order is not the point here; 'From a notice' comes first, as a space sorts
  // before the n of 'an'.
  await expect.poll(async () => (await titles(page)).sort()).toEqual(['From a notice', 'From an operator'])
  expect(crmInbox(customer()).messages).toEqual([])

  await chooseInMenu(page, 'Выбрать')
  await page.getByText('From an operator').click()
  await tap(page, 'Удалить')
  await answer(page, 'Удалить')
  await expect.poll(() => customer().inbox.messages).toEqual([])
  expect(await titles(page)).toEqual(['From a notice'])

  await chooseInMenu(page, 'Удалить все')
  await answer(page, 'Удалить')
  await page.getByText('Сообщений пока нет').waitFor()
  await expect.poll(() => customer().inbox.notices).toEqual([])
})

it('shows the other sources while the CRM is down, and brings back what could not be deleted', async () => {
  app.expectComplaint(/503/)
  sendOneOfEach()
  // Takes down the CRM before the page opens on an address of that very source; the list must
  // still fill from the others.
  app.backend.mishaps.add({ kind: 'http503', operation: '/crm/config' })
  const refusal = { errors: [{ message: 'No', extensions: { errorCode: 'TECHNICAL_ERROR' } }] }
  // Refuses the deletion of operators' messages alone, so of the two messages shown the notice
  // goes and one comes back.
  app.backend.mishaps.add({ kind: 'answer', operation: 'removeCustomerMessage', answer: refusal })
  const page = await app.open({ customer: login, path: '/notifications/fast-track/1', theme: 'light', width: 320 })
  await expect.poll(async () => (await titles(page)).sort()).toEqual(['From a notice', 'From an operator'])

  await chooseInMenu(page, 'Выбрать')
  await tap(page, 'Отмена')
  await chooseInMenu(page, 'Удалить все')
  await answer(page, 'Удалить')
  await page.getByText('Не удалось удалить 1 сообщение').waitFor()
  expect(await titles(page)).toEqual(['From an operator'])
})

it('opens a message by its address when its source answers last', async () => {
  const { MessageId } = sendOneOfEach()
  // The other two sources can answer first, and the page must not take the message for missing
  // before the CRM has answered.
  app.backend.mishaps.add({ kind: 'slow', ms: 400, operation: '/crm/Notifications/v2/user-notifications' })
  const page = await app.open({ customer: login, path: `/notifications/fast-track/${MessageId}` })
  await page.getByText('A gift waits for you.').waitFor()
  await expect.poll(() => unreadOnServer().crm).toBe(0)
})

it('pops up what the channel and the subscription announce, one after another', async () => {
  const { world } = app.backend
  sendCrmMessage(world, customer(), { Title: 'Silent', Message: '' })
  // An earlier page may still be listening; once it has gone, a size of one means this page.
  await expect.poll(() => crm(world).listeners.size).toBe(0)
  const page = await openWithoutPostponement({ customer: login, path: '/404', theme: 'light', width: 320 })
  await expect.poll(() => crm(world).listeners.size).toBe(1)

  const popUp = { DisplayType: 'push', CTAButtonText: 'Go', CTAButtonLink: 'javascript:alert(1)' } as const
  const ImageUrl = `${app.address}/pictures/tile?from=%231F5FCC&to=%231E4694&icon=sport-soccer`
  sendCrmMessage(world, customer(), {
    ...popUp,
    Title: 'First',
    Message: 'With a picture',
    ImageUrl,
    CTAButton2Text: 'Later',
  })
  sendCrmMessage(world, customer(), { ...popUp, Title: 'Second', Message: 'See the <a href="/live">matches</a>' })
  await page.getByRole('img', { name: 'First' }).waitFor()
  await answer(page, 'Go')
  await page.getByText('With a picture').waitFor({ state: 'detached' })
  // The button's address is a script and not a page, so pressing it closes the pop-up and leads
  // nowhere.
  expect(page.url()).toContain('#/404')
  // The second pop-up has no picture, and that of the first must not remain in it.
  expect(await page.getByRole('dialog').locator('img').count()).toBe(0)
  await page.getByRole('dialog').getByText('matches').click()
  await page.waitForURL(/#\/live/)
  // Of three messages two were answered in their pop-ups; 'Silent' is the one left unread.
  await expect.poll(() => unreadOnServer().crm).toBe(1)

  await page.request.post(`${app.address}/backend/messages`, { data: { kind: 'bonus', login } })
  await page.getByText('на бонусный баланс').waitFor()
  // The \s also matches no-break spaces, with which numbers may be grouped, and [^]* runs across
  // line breaks.
  expect(await page.locator('.bonus-split').innerText()).toMatch(/5\s000[^]*3\s000[^]*2\s000[^]*6\s000/)
  await page.waitForTimeout(restOfPopUp)
  await page.keyboard.press('Escape')
  await expect.poll(() => unreadOnServer().notices).toBe(0)
})

it('leads from the news after a login to the one unread message, and back to the inbox', async () => {
  sendOperatorMessage(app.backend.world, customer(), { title: 'From an operator', message: 'Hello' })
  const page = await openWithoutPostponement({ path: '/login' })
  await logIn(page, login)
  await page.getByText('Есть новые сообщения').waitFor()
  // With a single unread message the news leads to the message itself and not to the list.
  await answer(page, 'Прочитать')
  await page.getByRole('heading', { name: 'From an operator' }).waitFor()
  await expect.poll(() => unreadOnServer().operators).toBe(0)
  await page.goBack()
  await expect.poll(() => titles(page)).toEqual(['From an operator'])
})

it('moves on from the first-start page when the phone has allowed pushes', async () => {
  const page = await app.open({ path: '/?pushes', isFirstStart: true })
  // The browser's question is dismissed, so the permission comes only later, as if given in the
  // phone's settings.
  page.once('dialog', (question) => void question.dismiss())
  for (const before of ['.start-bonus__next', '.theme-select__next']) await page.locator(before).click()
  await page.getByText('Включите уведомления').waitFor()
  await tap(page, 'Включить')
  await page.getByText('Подарки и бонусы').waitFor()

  await page.evaluate(() => {
    // The permission is stored before resume is fired, because the page looks at it when it comes
    // back to the front.
    sessionStorage.setItem('push-permission', 'granted')
    document.dispatchEvent(new Event('resume'))
  })
  await expect.poll(() => page.url()).not.toContain('push-notifications')
})

it('saves the choice of pushes on bets, and opens the page of a tapped push', async () => {
  const { world } = app.backend
  const page = await app.open({ customer: login, path: '/404', theme: 'light' })
  await page.evaluate(() => sessionStorage.setItem('push-permission', 'granted'))
  await page.reload()
  // A push needs a registered device, which the page provides after the reload with the permission
  // in place.
  await expect.poll(() => devicesOf(world, customer())).toHaveLength(1)

  const redirectUri = '/push-notifications-bets-onboarding'
  sendPush(world, customer(), { event: 'click', data: { message: 'Your bet has won', redirectUri } })
  await contentOf(page, 'push-notifications-bets-onboarding').getByText('Обо всех ставках').click()
  await tap(page, 'Продолжить')
  await page.getByText('Уведомления включены').waitFor()
  // All bets were chosen, so outcomes are announced and the narrower choice of wins only stays
  // off.
  expect(customer().pushSettings).toMatchObject({
    isBetOutcomePushEnabled: true,
    isWinOnlyBetOutcomePushEnabled: false,
  })
  expect(customer().consents['pushNotification']).toBe(true)
  await answer(page, 'Закрыть')
  await page.waitForURL(/#\/404/)
})
