/*
 * Plays the customer's side of bonuses, loyalty points and the shop in a browser and compares the
 * result with the backend's own records: balance, points, orders and the journal of requests.
 * Failures are planted in `mishaps` before the step that should meet them; those with `times: 1`
 * pass after one request, the others stay until cleared. Several tests press twice or lose an
 * answer, to see that money and points move once.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { bonusOperationsOf } from '../../backend/bonuses/book'
import { changePoints } from '../../backend/bonuses/points'
import { RouteName } from '../../src/core/routing/routeNames'
import { contentOf, useApp } from './app'

const app = useApp()
const customerOf = (login: string) => app.backend.world.customers.find(login)!
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const card = (page: Page, title: string) => page.locator('.bonus-card', { hasText: title })
/**
 * Strips the spaces that group digits, so `1 501.00` would read `1501.00`.
 */
const digitsOf = async (page: Page, selector: string) => (await page.locator(selector).innerText()).replace(/\s/g, '')
const pointsShown = (page: Page) => digitsOf(page, '.loyalty-program-panel__points-label')

beforeEach(() => {
  for (const { data } of app.backend.world.customers.all) {
    Object.assign(data, { hideOnBoardingPage: true, hideOnBoardingOnZaruVeziPage: true })
  }
})

it('takes a bonus code after a wrong one; a link only fills the field', async () => {
  const page = await app.open({ path: '/bonus-code-enter?bcode=WRONG', customer: '1000003' })
  const field = page.getByLabel('Бонус-код')
  await expect.poll(() => field.inputValue()).toBe('WRONG')
  await expect.poll(() => field.evaluate((input) => input === document.activeElement)).toBe(true)
  // Asked once the field is filled and focused, when the link has done its work; counted earlier,
  // zero would prove little.
  expect(app.backend.journal.count('doActivateBonusCode')).toBe(0)
  await button(page, 'Активировать').click()
  await page.getByText('Такого кода нет').waitFor()

  await field.fill('ZARN500')
  await button(page, 'Активировать').dblclick()
  await button(page, 'Перейти к акции').click()
  await contentOf(page, RouteName.PROMOTION_DETAILS).waitFor()
  expect(page.url()).toContain('/promo/offers/first-step')
  expect(customerOf('1000003').bonuses).toEqual(['sbc-wager'])
  const activations = app.backend.journal.latest.filter(({ operation }) => operation === 'doActivateBonusCode')
  // The newest comes first. The double click on the right code has left one entry, not two.
  expect(activations.map(({ outcome }) => outcome)).toEqual(['ok', 'WRONG_BONUS_CODE'])
})

it('collects one bonus, refuses another and takes part in a third', async () => {
  const customer = customerOf('1000007')
  const { balance } = customer
  const page = await app.open({ path: '/bonuses', customer: '1000007' })
  await button(page, 'Забрать').first().click()
  await page.getByText(/Перевести 1\s500\s₽ на основной баланс/).waitFor()
  // A reload that fails afterwards must not make it look failed.
  app.backend.mishaps.add({
    kind: 'answer',
    operation: 'getCustomerBonuses',
    times: 1,
    answer: { errors: [{ message: 'No' }] },
  })
  // The failure is planted after the page's first load, so it falls to the reload that follows
  // this confirmation.
  await button(page, 'Подтвердить').click()
  await page
    .getByRole('dialog')
    .getByText(/^1\s500\s₽$/)
    .waitFor()
  await page.getByRole('dialog').getByRole('button').last().click()
  expect(customer.balance).toBe(balance + 1500)
  expect(await button(page, 'Забрать').count()).toBe(1)

  await card(page, 'Фрибет за серию').getByRole('button').click()
  await card(page, 'Фрибет за серию').getByText('5 ставок').waitFor()

  await card(page, 'Три фрибета').getByRole('button', { name: 'Отказаться' }).click()
  await page.getByText(/Фрибет на 500\s₽ будет отменён/).waitFor()
  await page.getByRole('dialog').getByRole('button', { name: 'Отказаться' }).click()
  await page.getByText('Вы отказались от бонуса').waitFor()
  await expect.poll(() => card(page, 'Три фрибета').count()).toBe(0)
})

it('does not take a failed load for a customer without bonuses', async () => {
  app.expectComplaint(/Не сейчас/)
  const answer = { errors: [{ extensions: { errorCode: 'NO', message: 'Не сейчас' } }] }
  app.backend.mishaps.add({ kind: 'answer', operation: 'getCustomerBonuses', answer })
  const page = await app.open({ path: '/bonuses', customer: '1000007' })
  await page.getByRole('dialog').getByRole('button').last().click()
  await button(page, 'Повторить').waitFor()
  // The retry button is there by now, so the count is taken from a page that has dealt with the
  // failure, not from one still loading.
  expect(await page.locator('.profile-bonuses__empty').count()).toBe(0)
  // This failure has no `times`, so without clearing it the retry would fail as well.
  app.backend.mishaps.clear()
  await button(page, 'Повторить').click()
  await page.locator('.bonus-card').first().waitFor()
})

it('hands the first variant of a complex bonus to the deposit page', async () => {
  const page = await app.open({ path: '/bonuses?category=game', customer: '1000007' })
  await button(page, 'Получить бонус').click()
  await page.getByText('21 фриспин', { exact: true }).waitFor()
  // No deposit before a variant is chosen. The anchored pattern keeps buttons with longer names
  // out of the match.
  expect(await button(page, /^Пополнить$/).isDisabled()).toBe(true)
  await button(page, /Бонус 500/).click()
  await button(page, /^Пополнить$/).click()
  await page.waitForURL(/campaignId=1911&sum=1000/)
})

it('exchanges points, once, though the first answer is lost and the application starts anew', async () => {
  app.expectComplaint(/Failed to load resource/)
  const customer = customerOf('1000002')
  // Both are copied now, since the exchange changes the customer's own values.
  const { balance, points } = customer
  const page = await app.open({ path: '/profile/loyalty-program', customer: '1000002' })
  async function exchange() {
    await button(page, 'Обменять баллы').click()
    await button(page, /Обменять на 500\s₽/).waitFor()
    await page.locator('.bonus-withdrawals input').fill('999')
    expect(await button(page, /^Обменять$/).isDisabled()).toBe(true)
    // Points are exchanged whole, two for a rouble: the fraction of 1501.75 is dropped, and 1501 /
    // 2 gives 750.5.
    await page.locator('.bonus-withdrawals input').fill('1501.75')
    await button(page, /Обменять на 750.5\s₽/).click()
  }

  app.backend.mishaps.add({ kind: 'lost', operation: 'doEncashBonus', times: 1 })
  await exchange()
  await page.getByText('Мы не знаем, прошла ли').waitFor()
  await page.reload()

  // The same exchange again: the backend has already carried out the first, so the points must
  // fall by 1501 and not by 3002.
  await exchange()
  await page.getByText('Эта операция уже отправлена').waitFor()
  await page.getByRole('dialog').getByRole('button').last().click()
  await expect.poll(() => pointsShown(page)).toBe(String(points - 1501))
  expect(customer.balance).toBe(balance + 750.5)
})

it('joins the programme and buys an offer as soon as the points suffice', async () => {
  const customer = customerOf('1000008')
  app.backend.mishaps.add({
    kind: 'answer',
    operation: 'getCustomerOffers',
    times: 1,
    answer: { errors: [{ extensions: { errorCode: 'BUSY', message: '<b>Busy</b>' } }] },
  })
  app.expectComplaint(/Busy/)
  const page = await app.open({ path: '/profile/loyalty-program', customer: '1000008' })
  await page.getByRole('dialog').getByRole('button').last().click()
  // The tags are looked for as text: a message from the server must not be rendered as markup.
  await page.locator('.page-load-failure').getByText('<b>Busy</b>').waitFor()
  await button(page, 'Повторить').click()
  await button(page, 'Участвовать').click()
  await page.getByText('до обмена').waitFor()

  const offer = page.locator('.bonus-loyalty-program-card').first()
  expect(await offer.isDisabled()).toBe(true)
  changePoints(app.backend.world, customer, 400)
  // The socket opens after the first screen, and a push before that reaches nobody.
  const isOpenAfterPush = () => {
    // A change by 0 keeps the 400 points and sends them again, until a push finds the socket open.
    changePoints(app.backend.world, customer, 0)
    return offer.isEnabled()
  }
  await expect.poll(isOpenAfterPush, { interval: 500, timeout: 30_000 }).toBe(true)
  await offer.click()
  // Two presses, one order: the list of operations must have a single entry, and 400 - 400 leaves
  // 0.00.
  await button(page, /Купить за 400\sZ/).dblclick()
  await button(page, 'Вернуться в магазин').click()
  await expect.poll(() => pointsShown(page)).toBe('0.00')
  expect(bonusOperationsOf(customer)).toMatchObject([{ kind: 'ORDER', points: 400 }])
  expect(app.backend.bets.freebetsOf(customer).size).toBe(1)
})

it('sells nothing that is too dear, and leads from an unknown offer to the shop', async () => {
  const page = await app.open({ path: '/shop/310', customer: '1000001' })
  // Playwright would wait for a disabled button to become enabled; `force` clicks it at once.
  await page.getByRole('button', { name: 'Не хватает баллов', disabled: true }).click({ force: true })
  expect(bonusOperationsOf(customerOf('1000001'))).toEqual([])
  await page.evaluate(() => (location.hash = '/shop/abc'))
  await page.locator('.shop-items-container').waitFor()
})

it('buys once when a second tap comes between the answer and its dialog, and again after the dialog', async () => {
  const customer = customerOf('1000002')
  customer.points = 5000
  const page = await app.open({ path: '/shop/301', customer: '1000002' })
  // The locator is looked up anew at each use, so with `:enabled` it waits until the button can be
  // pressed again.
  const buy = page.locator('.loyalty-shop-item__button-wrapper button:enabled')
  await buy.click()
  await button(page, 'Вернуться в магазин').waitFor()
  // As if the dialog did not cover the button yet.
  await buy.dispatchEvent('click')
  await buy.waitFor()
  // One purchase takes 400 from 5000 and leaves 4600; had the second tap bought as well, 4200
  // would be left.
  expect(customer.points).toBe(4600)

  await page.keyboard.press('Escape')
  // With the dialog closed the same press is a new purchase, down to 4200.
  await buy.click()
  await expect.poll(() => customer.points).toBe(4200)
})
