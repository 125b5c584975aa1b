/*
 * Drives the promotion pages in a browser against a back end that the test can reach into, so a
 * test taps on the page and then reads the customer's balances, ratings and free bets directly.
 * Two clocks matter: the back end's, shifted by a number that the tests share, and the page's,
 * which two of the tests fake and wind forward. Failures are planted as mishaps shortly before the
 * tap that is to meet them. Within a test the steps build on one another, so moving one can break
 * those below it.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { processingTime, ratingsOf } from '../../backend/bonuses/promotions'
import { RouteName } from '../../src/core/routing/routeNames'
import { contentOf, useApp } from './app'

/**
 * Grows by processingTime with each skip and is not set back between tests, so the back end's
 * clock stays ahead for the rest of the file.
 */
let skipped = 0
/**
 * The function reads the variable anew whenever it is called, so raising it later still moves the
 * back end's time.
 */
const app = useApp({ now: () => Date.now() + skipped })
const customerOf = (login: string) => app.backend.world.customers.find(login)!
/**
 * A string has to equal the whole name, case included. With a regular expression Playwright
 * ignores `exact`, and a matching part of the name is enough.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * Changing the hash does not reload the document, so a clock installed before stays in force. It
 * also adds an entry to the history, which goBack relies on below.
 */
const goTo = (page: Page, path: string) => page.evaluate((path) => void (location.hash = path), path)
const refusal = { errors: [{ extensions: { errorCode: 'NO', message: 'Не сейчас' } }] }

/** Lets the back end finish a participation, and the page ask for it. */
async function skipProcessing(page: Page) {
  // The participation must have begun before the time jumps: one that started after the jump would
  // still have its whole processing time ahead.
  await button(page, 'Проверяем заявку').waitFor()
  skipped += processingTime
  // The back end's jump does not touch the page's timers, so the page's own clock has to be wound
  // forward as well.
  await page.clock.fastForward(3_000)
}

it('joins a promotion, shows its progress, rates it and refuses its bonus', async () => {
  const customer = customerOf('1000001')
  const page = await app.open({ path: '/promo', customer: '1000001' })
  // Comes before the tap that joins, so that timers started by joining belong to the clock that
  // skipProcessing winds forward.
  await page.clock.install()
  await page.getByRole('link', { name: /Первый шаг/ }).click()
  await button(page, 'Участвовать').click()
  await skipProcessing(page)
  // `\s` also matches the no-break spaces that number formatting may put into an amount, which a
  // typed space would not.
  await button(page, /2\s500\s₽ на бонусном кошельке/).click()
  await button(page, 'Ставки на сумму').click()
  await page.getByText('38 %').waitFor()
  expect(customer.bonusBalances.SBC).toBe(2500)

  await button(page, 'Нравится 214').click()
  await button(page, 'Нравится 215').waitFor()
  // A like and a dislike exclude each other: the like has raised the count from 214 to 215, and
  // the dislike takes it back to 214.
  await button(page, 'Не нравится').click()
  await button(page, 'Нравится 214').waitFor()
  await expect.poll(() => ratingsOf(customer).get('first-step')).toBe('NEGATIVE')
  await button(page, /Оставить отзыв/).click()
  await page.getByRole('textbox').fill('Слишком долго отыгрывать')
  await button(page, 'Отправить').click()
  await page.getByText('Отзыв отправлен').waitFor()
  await page.getByRole('dialog').getByRole('button').last().click()

  // Copies the number before the refusal, because `customer` is the back end's own object and
  // changes underneath. Afterwards the 2500 must have left the bonus balance and been added to
  // this one.
  const { balance } = customer
  await button(page, 'Отказаться').click()
  // The page and the dialog both have a button of this name, so the confirming one is looked for
  // inside the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Отказаться' }).click()
  await expect.poll(() => customer.bonusBalances.SBC).toBe(0)
  expect(customer.balance).toBe(balance + 2500)
  await page.getByText('Вы отказались от бонуса').waitFor()
  await page.getByRole('dialog').getByRole('button').last().click()

  await goTo(page, '/promo/customer')
  await page.getByText('Завершённые акции').waitFor()
  await page.locator('.promotion-item', { has: page.locator('.promotion-item__image--archived') }).click()
  await page.getByText('Ваше участие завершено').waitFor()
  await page.locator('[aria-label="Не нравится"][aria-pressed="true"]').waitFor()
})

it('asks a newcomer for a nickname, and keeps their row of the leader board in sight', async () => {
  const page = await app.open({ path: '/promo/sport-races/coast-cup-race', customer: '1000006' })
  await page.clock.install()
  await button(page, 'Участвовать').click()
  await page.getByRole('textbox').fill('zoya')
  await button(page, 'Создать').click()
  await page.getByText('Этот никнейм уже занят').waitFor()
  // The markup in the name must come out as plain characters. Were it taken for HTML, the text
  // with `<b>` in it would not be found below.
  await page.getByRole('textbox').fill('<b>Ося')
  await button(page, 'Создать').click()
  await page.getByText('вы — <b>Ося').waitFor()
  await page.getByRole('dialog').getByText('Закрыть').click()
  await skipProcessing(page)
  await button(page, 'Таблица лидеров').waitFor()

  // Another promotion on the same page has a board of its own, or none.
  await goTo(page, '/promo/offers/lucky-wheel')
  // count() does not wait, so the wheel's button has to prove first that the other promotion is on
  // the screen.
  await button(page, 'Вращать колесо').waitFor()
  expect(await page.locator('.leader-board').count()).toBe(0)
  await page.goBack()

  await button(page, 'Первый тур').click()
  const past = page.locator('.leader-board-spoiler')
  const ownRow = past.locator('.leader-board__row--active')
  // Waiting for the count before the tap keeps the two loads apart: 7 rows, a tap, 13 rows, a tap,
  // 18 rows. The numbers fit steps of six plus the customer's own row, which on place 14 lies
  // beyond the first 6 and 12 but within 18.
  for (const rows of [7, 13]) {
    await expect.poll(() => past.locator('tbody tr').count()).toBe(rows)
    await past.getByRole('button', { name: 'Показать ещё' }).click()
  }
  await expect.poll(() => past.locator('tbody tr').count()).toBe(18)
  expect(await ownRow.innerText()).toMatch(/14\s+<b>Ося/)
  // Puts the fourth row at the lower edge of the view. Place 14 would then lie far below it,
  // unless the board holds the customer's row in sight.
  await past
    .locator('tbody tr')
    .nth(3)
    .evaluate((row) => row.scrollIntoView({ block: 'end' }))
  const { y, height } = (await ownRow.boundingBox())!
  // A precision of -1 allows a difference of less than 5, so 912 passes and 921 does not.
  expect(y + height).toBeCloseTo(915, -1)
})

it('exchanges once although the answer gets lost, and takes part in the cashback', async () => {
  app.expectComplaint(/ERR_EMPTY_RESPONSE|ERR_CONNECTION|Failed to (fetch|load)/)
  // The test relies on this being the live collection: its size is noted now and read again after
  // the exchange.
  const freebets = app.backend.bets.freebetsOf(customerOf('1000007'))
  const held = freebets.size
  const page = await app.open({ path: '/promo/bonuses/series-freebet', customer: '1000007' })
  await button(page, /Обменять/).waitFor()
  // The back end carries out the exchange and only the answer is lost, so the page cannot know the
  // outcome. One more free bet at the end shows that it was neither dropped nor granted twice.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doButtonMutation' })
  await button(page, /Обменять/).click()
  await page
    .getByRole('dialog')
    .getByText(/Мы не знаем, прошла ли/)
    .waitFor()
  await page.getByRole('dialog').getByRole('button').last().click()
  await page.locator('.promotion-details-button .status--success').waitFor()
  expect(freebets.size).toBe(held + 1)

  await goTo(page, '/promo/bonuses/weekly-cashback')
  // A locator is looked up at the time of the click, so this one serves both the dialog that is
  // refused and the one opened afterwards.
  const accept = page.getByRole('dialog').getByRole('button', { name: 'Участвовать' })
  // With `times: 1` the first confirmation is refused and the second reaches the back end, with no
  // need to clear anything.
  app.backend.mishaps.add({ kind: 'answer', operation: 'doConfirmCashback', times: 1, answer: refusal })
  await button(page, 'Участвовать').click()
  await accept.click()
  await page.getByText('Не сейчас').waitFor()
  await page.getByRole('dialog').getByRole('button').last().click()
  await button(page, 'Участвовать').click()
  await accept.click()
  await page.getByText('Вы участвуете').waitFor()
})

it('leads a guest through the tabs, past a failed load and an unknown promotion, to the login', async () => {
  app.expectComplaint(/Не сейчас|Такой акции нет/)
  const page = await app.open({ path: '/promo/customer' })
  const ownTab = page.getByRole('link', { name: 'Мои акции' })
  await ownTab.waitFor()
  await expect.poll(() => ownTab.evaluate((tab) => tab.getBoundingClientRect().right)).toBeLessThanOrEqual(412)
  await button(page, 'Архив акций').click()
  await page.locator('.promotion-item__image--archived').waitFor()

  await page.getByRole('link', { name: 'Турниры' }).click()
  await expect.poll(() => page.locator('.promotions__title').allInnerTexts()).toEqual(['Спорт', 'Игры'])

  // Spoils a single load, so that "Повторить" gets the real answer.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getBonusWalletPromotion', times: 1, answer: refusal })
  await page.getByRole('link', { name: 'Бонусный кошелёк' }).click()
  await page.getByRole('dialog').getByRole('button').last().click()
  await button(page, 'Повторить').click()
  await button(page, 'Смотреть акции').click()
  await page.waitForURL(/promo\/bonuses$/)

  await goTo(page, '/promo/offers/unknown')
  await page.waitForURL(/promo$/)
  await page.getByRole('dialog').getByRole('button').last().click()
  // Going back leads to the bonuses, not to the unknown promotion: its entry in the history must
  // have been replaced by `/promo`, or the customer would be caught between the two.
  await page.goBack()
  await page.waitForURL(/promo\/bonuses$/)

  await page.getByRole('link', { name: /Фрибет за серию/ }).click()
  await button(page, 'Нравится 143').click()
  await contentOf(page, RouteName.LOGIN).waitFor()
})

it('spins the wheel once for each visit, and stops on the third prize', async () => {
  const page = await app.open({ path: '/fortune-wheel', customer: '1000002' })
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await button(page, 'Крутить колесо').click()
  await page.getByText('Следующая попытка через').waitFor()
  // The `:not` makes the locator match a disc at rest, so the evaluation below waits until the
  // spinning has ended.
  const disc = page.locator('.promotion-fortune-wheel__spinner:not(.promotion-fortune-wheel__spinner--is-spinning)')
  // A property that is missing reads as an empty string and becomes 0, which the lower bound of 1
  // rejects.
  const rotation = Number(await disc.evaluate(({ style }) => style.getPropertyValue('--rotate')))
  expect(rotation).toBeGreaterThanOrEqual(1)
  expect(rotation).toBeLessThanOrEqual(45)

  await button(page, 'На главную').click()
  await contentOf(page, RouteName.HOME).waitFor()
  await page.goBack()
  await button(page, 'Крутить колесо').waitFor()
})

it('shows an onboarding and remembers that; one without slides closes itself', async () => {
  // Takes the object itself, not a copy, so the poll below sees what the back end writes into it.
  const { data } = customerOf('1000005')
  data['hideOnBoardingPage'] = false
  const page = await app.open({ path: '/onboarding/bonuses', customer: '1000005', theme: 'light' })
  await page.locator('.onboarding__navigation-button').click()
  await page.locator('[aria-label="2"][aria-current="true"]').waitFor()
  expect(await page.locator('.img-light').isVisible()).toBe(true)
  expect(await page.locator('.img-dark').isVisible()).toBe(false)
  await button(page, '3').click()
  await button(page, /Понятно|Got it/).click()
  await contentOf(page, RouteName.HOME).waitFor()
  await expect.poll(() => data['hideOnBoardingPage']).toBe(true)

  // The first onboarding has been asked for already, so a further request shows only against this
  // number. It proves that the page asked for the slides before it went home.
  const asked = app.backend.journal.count('getOnboarding')
  await goTo(page, '/onboarding/egs-loyalty-program')
  await expect.poll(() => app.backend.journal.count('getOnboarding')).toBeGreaterThan(asked)
  await page.waitForURL(/#\/$/)
})
