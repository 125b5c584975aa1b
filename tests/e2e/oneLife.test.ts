// One customer's whole life, by taps alone. The back end is only read, except where the bookmaker's staff act.
import type { Locator, Page } from 'playwright-core'
import { assert, expect, it } from 'vitest'
import { sendOperatorMessage } from '../../backend/areas/notifications'
import { casinoOf } from '../../backend/casino/casino'
import { chatSessionOf } from '../../backend/chat/desk'
import type { Customer } from '../../backend/customers'
import { favouriteEventsOf } from '../../backend/line/favourites'
import { contentOf, useApp } from './app'
import { press, review, validInn } from './identify'
import { button, enterCode, logIn, tapPin } from './logIn'
import { postponePopUps } from './popUps'
import {
  amountIn,
  answer,
  field,
  fillInRegistration,
  firstPrice,
  gameOf,
  limitForm,
  paymentWindow,
  playRound,
  setLimit,
  submitButton,
  typeAmount,
  typeStakeInto,
} from './steps'
import { watchScreen, watchTraces } from './traces'

/**
 * The backend's log is handed to watchTraces as well, so a secret written there counts as a trace.
 */
const backendLog: string[] = []
const app = useApp({ isPackaged: true, line: { frozen: true, live: 20 }, log: (line) => backendLog.push(line) })

let contact: { phone: string; email: string }

/** What Osip types, and nothing may keep. */
const secrets = {
  password: 'Fresh-5678',
  pin: '246801',
  card: '4300000000007346',
  lastName: 'Ветлугин',
  firstName: 'Осип',
  middleName: 'Маркович',
  passport: '9204123456',
  inn: validInn,
  birthDate: '31011990',
  birthDateAsSent: '1990-01-31',
}

/** What the screens show to Osip, and to nobody after him. */
const ownTexts = {
  profile: secrets.lastName,
  savedCard: '•••• 7346',
  soldBet: '240 ₽',
  pendingBet: '315 ₽',
  bonus: 'Ставки на сумму',
  limit: '7654',
  chat: 'Когда придут мои деньги?',
  message: 'Ваш вывод уже в пути',
}

/**
 * The helpers share these two instead of taking them as arguments. The page is set before the
 * first of them runs; the customer is unset until register has finished and changes in logInAs.
 */
let page: Page
/** Whoever is logged in. */
let customer: Customer

it('leads a newcomer through a whole life, and leaves nothing of it behind', { timeout: 300_000 }, async () => {
  // The browser says so of a provider's or a game's frame that comes back to our origin.
  app.expectComplaint(/can escape its sandboxing/)
  // The back end still knows the newcomer of an earlier try.
  const { length } = app.backend.world.customers.all
  // With 9 customers known the number ends in 19, and with one more in 20. It keeps its ten digits
  // while there are fewer than 90 customers.
  contact = { phone: `91611122${10 + length}`, email: `osip${length}@example.test` }
  postponePopUps(app)
  page = await app.open({ path: '/live' })
  // Both watches must start before the registration, or what is typed and shown early on would go
  // unnoticed.
  const traces = watchTraces(page, backendLog)
  const shownToOsip = await watchScreen(page, ownTexts)

  await register()
  await identify()
  await deposit(2500)
  await expectBalance(2500)

  await starFirstMatch()
  await bet(240)
  // 2500 - 240 = 2260. The sale adds soldFor, and the second stake takes 315: 2260 - 315 = 1945,
  // plus soldFor.
  await expectBalance(2260)
  const soldFor = await cashOut()
  await expectBalance(2260 + soldFor)
  await bet(315)
  await expectBalance(1945 + soldFor)

  const round = await play()
  // The round's result is not known ahead, so the stake and the win are read from the backend.
  const balance = 1945 + soldFor - round.stake + round.win
  await expectBalance(balance)

  await openProfile()
  await takeBonus()
  await expectBalance(balance)
  // Exactly four rows: the casino round, the open bet, the sold bet and the deposit. The s flag
  // lets a pattern run over the line breaks within a row.
  await findInHistory([/Нарды/, /315\s₽/, /Выкуплена.*240\s₽/s, /Банковская карта.*\+2\s500\s₽/s])

  await withdraw(1000)
  await expectBalance(balance - 1000)
  await openProfile()
  await limitBets(7654)
  await writeToSupport()
  await readTheAnswer()
  await expectBalance(balance - 1000)
  // Proves that each of these texts does appear for its owner; otherwise not finding them later
  // would mean nothing.
  expect(await shownToOsip()).toEqual(Object.keys(ownTexts).sort())
  // The saved login, which carries a session over to another domain.
  expect(await traces.find(secrets)).toEqual(['password in key store'])

  await logOut()
  // The logout must remove the password from the key store too.
  expect(await traces.find(secrets)).toEqual([])

  // A new watch, which starts after Osip has left and so reports only what the next customer is
  // shown.
  const shownToNext = await watchScreen(page, ownTexts)
  await logInAs('1000008')
  await expectBalance(640)
  await lookEverywhere()
  expect(await shownToNext()).toEqual([])
  expect(await traces.find(secrets)).toEqual([])
})

const slip = () => page.getByRole('dialog', { name: 'Купон' })
const chat = () => page.getByRole('dialog', { name: 'Онлайн-чат' })
const star = () => button(page, 'Избранное')
const playedGames = () => page.locator('.egs-lobby-swiper-section', { hasText: 'Вы играли' }).getByRole('link')
const historyRows = () => page.locator('[data-test-el=transaction-history-item]')
const tap = (name: string) => button(page, name).tap()
const tapTab = (name: string) => page.locator('.tab-bar-button', { hasText: name }).tap()

async function goBackTo(routeName: string) {
  await button(page, 'Назад').first().tap()
  // Waits for the page behind to be there, so that the next tap does not land on the one being
  // left.
  await contentOf(page, routeName).waitFor()
}

/** In the header, or on the profile page. */
async function expectBalance(amount: number) {
  const shown = page.locator('.balance__text').or(page.locator('.balance-value')).first()
  // The screen may lag, so it is polled; two decimals mean a difference below 0.005. The backend
  // is then checked once against the same sum.
  await expect.poll(async () => amountIn(await shown.innerText()), { timeout: 20_000 }).toBeCloseTo(amount, 2)
  expect(customer.balance).toBeCloseTo(amount, 2)
}

/**
 * Takes an email as well as a login: register looks up the one, logInAs the other.
 */
function findCustomer(name: string): Customer {
  const found = app.backend.world.customers.findByName(name)
  assert(found)
  return found
}

async function register() {
  await page.getByRole('banner').getByText('Регистрация').tap()
  await fillInRegistration(page, { ...contact, ...secrets })
  await tap('Зарегистрироваться')
  await page.getByRole('heading', { name: 'Проверка номера' }).waitFor()
  await enterCode(page, app.backend.world.outbox.latest(`+7${contact.phone}`)?.code)
  await contentOf(page, 'customer-identification').waitFor()
  // The page for identification comes after the code was accepted, so the account exists by now.
  customer = findCustomer(contact.email)
}

async function identify() {
  for (const name of ['lastName', 'firstName', 'middleName'] as const) await field(page, name).fill(secrets[name])
  await field(page, 'docNr').pressSequentially(secrets.passport)
  await press(page, 'Далее')
  for (const name of ['birthDate', 'inn'] as const) {
    await page.getByRole('dialog').getByRole('button', { name: 'Далее' }).tap()
    await field(page, name).pressSequentially(secrets[name])
    await press(page, 'Далее')
  }
  // Here the bookmaker's staff act: the approval comes from their side, and the page has to show
  // it.
  await review(app, page, customer, 'approve')
  await page.getByText('Идентификация пройдена').waitFor()
}

async function deposit(amount: number) {
  await press(page, 'Пополнить счёт')
  await tap('Без бонуса')
  await page.getByText('Банковская карта').tap()
  await typeAmount(page, String(amount))
  await submitButton(page).click()
  await answer(page, 'Пополнить без бонуса?', /^Пополнить/)

  // The focus goes from field to field by itself.
  await page.locator('input[name=cardnumber]:focus').waitFor()
  // The keys go to whatever field has the focus: 16 digits fill the number, and the letters land
  // in the field that takes the focus after it.
  await page.keyboard.type(`${secrets.card}OSIP VETLUGIN`)
  await field(page, 'expiration').pressSequentially('1234')
  await page.keyboard.type('123')
  await submitButton(page).click()
  await paymentWindow(page).getByRole('button', { name: 'Оплатить', exact: true }).click()
  await page.getByText('Платёж выполнен').waitFor()
  await page.locator('.payments-depositok').getByRole('button').click()
}

async function openFirstMatch() {
  await tapTab('Live')
  await contentOf(page, 'sportline-live-events').waitFor()
  await page.locator('.sport-event-list-item a').first().tap()
  await star().waitFor()
}

async function starFirstMatch() {
  await openFirstMatch()
  await star().tap()
  // The star is checked in the backend and on the button; lookEverywhere later expects the same
  // button unpressed for the next customer.
  await expect.poll(() => favouriteEventsOf(customer, app.backend.line).size).toBe(1)
  expect(await star().getAttribute('aria-pressed')).toBe('true')
  await goBackTo('sportline-live-events')
}

async function bet(stake: number) {
  await firstPrice(page).tap()
  await typeStakeInto(slip(), String(stake))
  await tap('Сделать ставку')
  await tap('Готово')
  await slip().waitFor({ state: 'hidden' })
  // Demands that this bet is the only open one, so the first must be sold before the second is
  // placed.
  expect(app.backend.bets.pendingOf(customer)).toMatchObject([{ stake }])
}

async function openMyBets() {
  await page.locator('.tab-bar-slip-icon').tap()
  await slip()
    .getByRole('tab', { name: /Мои ставки/ })
    .tap()
}

async function close(layer: Locator) {
  await layer
    .getByRole('button', { name: /^(Закрыть|Свернуть)$/ })
    .first()
    .tap()
  await layer.waitFor({ state: 'hidden' })
}

/** Gives what the sale has paid. */
async function cashOut() {
  await openMyBets()
  await tap('Выкуп ставки')
  await slip().locator('.bet-cash-out button').first().tap()
  await tap('Готово')
  await slip().getByText('Нет ставок в игре').waitFor()
  await close(slip())
  const settlement = app.backend.bets.of(customer)[0]?.settlement
  // Besides failing on a bet that ended otherwise, this narrows the type so that the payout can be
  // read.
  assert(settlement?.outcome === 'CASHED_OUT')
  return settlement.payout
}

async function play() {
  await tapTab('Казино')
  await page.getByRole('link', { name: 'Нарды', exact: true }).first().click()
  await gameOf(page).getByText('Игра на деньги').waitFor()
  await playRound(page)
  await gameOf(page).getByRole('button', { name: 'Выйти' }).click()
  // Once the lobby lists the game as played, the round can be read from the backend.
  await expect.poll(() => playedGames().count()).toBe(1)
  const [round] = casinoOf(app.backend.world).roundsOf(customer)
  assert(round)
  return round
}

async function openProfile() {
  await tap('Меню')
  await page.locator('.sidebar-profile').tap()
  await contentOf(page, 'profile').waitFor()
}

/** Past the slides that a first visit begins with. */
async function openBonuses() {
  // The slides are awaited without condition, so lookEverywhere also shows that having seen them
  // is not remembered from Osip to the next customer.
  await tap('Мои бонусы')
  await page.getByText('Все бонусы в одном месте').waitFor()
  await tap('Назад')
  await button(page, 'Как это работает').waitFor()
}

async function takeBonus() {
  await tap('Ввод бонус-кода')
  await page.getByLabel('Бонус-код').fill('ZARN500')
  await tap('Активировать')
  await page.getByText('Бонус-код активирован').waitFor()
  await tap('Закрыть')
  await openBonuses()
  await page.locator('.bonus-card', { hasText: 'Первый шаг' }).getByText(ownTexts.bonus).waitFor()
  await goBackTo('profile')
}

/** The newest first. */
async function findInHistory(rows: RegExp[]) {
  await tap('История операций')
  // Compares the whole list, so an extra row, a missing one or another order fails.
  await expect.poll(() => historyRows().allInnerTexts()).toEqual(rows.map((row) => expect.stringMatching(row)))
  await goBackTo('profile')
}

async function openCardWithdrawal() {
  await tap('Вывод средств')
  await page.getByText('Банковская карта').tap()
  // The radio need only be in the document, as it may be hidden behind its own drawing.
  await page.getByRole('radio').first().waitFor({ state: 'attached' })
}

async function withdraw(amount: number) {
  await openCardWithdrawal()
  await typeAmount(page, String(amount))
  await submitButton(page).click()
  // The first withdrawal asks for a PIN to be made, entered and repeated, and then goes on without
  // another press of the submit button.
  await answer(page, 'Создайте PIN-код', 'Создать PIN-код')
  await tapPin(page, secrets.pin)
  await page.getByRole('heading', { name: 'Подтвердите PIN-код' }).waitFor()
  await tapPin(page, secrets.pin)
  await answer(page, 'PIN-код создан', 'Закрыть')
  await answer(page, 'Заявка на вывод принята', 'Закрыть')
  await contentOf(page, 'home').waitFor()
}

async function openBetLimits() {
  await tap('Настройки')
  await tap('Ответственная игра и лимиты')
  await tap('Лимит ставок')
}

async function limitBets(amount: number) {
  await openBetLimits()
  await setLimit(page, 'Лимит на день', String(amount))
  await tapPin(page, secrets.pin)
  await limitForm(page, 'Лимит на день').getByText('Время до изменения лимита').waitFor()
  expect(customer.betLimits.limits.dailyLimit).toBe(amount)
  // Three taps led here from the profile, and two steps back return to it.
  await goBackTo('customer-settings')
  await goBackTo('profile')
}

async function openChat() {
  await tap('Служба поддержки')
  await page.locator('.support-options').getByRole('button', { name: 'Онлайн-чат' }).tap()
  await chat().getByRole('textbox').waitFor()
}

/** Under it lies the page from which the support was opened. */
async function closeChat() {
  await close(chat())
  await contentOf(page, 'profile').waitFor()
}

async function writeToSupport() {
  await openChat()
  await chat().getByRole('textbox').fill(ownTexts.chat)
  await chat().getByRole('button', { name: 'Отправить' }).tap()
  await chat().locator('.chat-message--client').waitFor()
  // The question must have reached the support desk, not only the customer's screen.
  expect(chatSessionOf(customer).chat?.question).toBe(ownTexts.chat)
  await closeChat()
}

async function openMessages() {
  // Only the start of the name is matched, so what follows it may vary.
  await page.getByRole('button', { name: /^Уведомления/ }).tap()
  await page.locator('.inbox .list-item-extended__title').first().waitFor()
}

async function readTheAnswer() {
  // Sent while the page is open, so the inbox has to show it without a reload.
  sendOperatorMessage(app.backend.world, customer, { title: ownTexts.message, message: 'Ждите сегодня.' })
  await openMessages()
  await page.getByText(ownTexts.message).waitFor()
  await goBackTo('profile')
}

async function logOut() {
  await tap('Выйти')
  await page.getByRole('banner').getByText('Войти').waitFor()
  // The banner may change before the request is done, hence the poll; one logout is expected in
  // the whole test.
  await expect.poll(() => app.backend.journal.count('logout')).toBe(1)
}

async function logInAs(login: string) {
  await page.getByRole('banner').getByText('Войти').tap()
  await logIn(page, login)
  customer = findCustomer(login)
}

/** Every place where Osip has left something, until it shows what is the new customer's own. */
async function lookEverywhere() {
  await openFirstMatch()
  expect(await star().getAttribute('aria-pressed')).toBe('false')
  await goBackTo('sportline-live-events')
  await openMyBets()
  await slip().getByText('Нет ставок в игре').waitFor()
  // The slip must be empty as well as the list of open bets.
  await slip().getByRole('tab', { name: 'Купон 0' }).waitFor()
  await close(slip())
  await tapTab('Казино')
  await page.getByRole('link', { name: 'Нарды', exact: true }).first().waitFor()
  expect(await playedGames().count()).toBe(0)

  await openProfile()
  await page.getByRole('heading', { name: 'Бережной' }).waitFor()
  await tap('История операций')
  // This customer has a history of their own, and its first row shows that the list has loaded.
  await historyRows().first().waitFor()
  await goBackTo('profile')
  await openBonuses()
  await goBackTo('profile')
  await openMessages()
  await goBackTo('profile')
  await openBetLimits()
  // The field shows this customer's own limit, which begins with 500, and not the 7654 set by
  // Osip.
  await expect.poll(() => limitForm(page, 'Лимит на день').getByRole('textbox').inputValue()).toMatch(/^500/)
  await goBackTo('customer-settings')
  await goBackTo('profile')
  await openChat()
  await closeChat()
  // Ends where a saved card would be offered; what the next customer was shown is read after this.
  await openCardWithdrawal()
}
