/*
 * Drives the lists of payment methods, and the forms they lead to, mostly through bonuses,
 * identification and failed loading. Much of it checks that a link's sum and bonus last exactly as
 * long as they should, across taps, the Back key and late-loading pages. The tests use different
 * customers, because what a customer has already done decides what the lists show. Failures and
 * delays are set up in the backend or in the browser before the step that meets them.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { paymentsOf } from '../../backend/payments/book'
import { contentOf, useApp } from './app'
import { dialogOf, field, holdPages, holdRequests, submitButton } from './steps'

const app = useApp()

/**
 * `hasText` finds a part of the text, whatever its case, so a name must not also occur in another
 * item of the list.
 */
const systemOf = (page: Page, name: string) => page.locator('.payments-list-item', { hasText: name })
/**
 * The query stands inside the hash and is kept, as in `/deposits?sum=700`. Tests can so tell
 * whether the address still carries what a link asked for.
 */
const routeOf = (page: Page) => new URL(page.url()).hash.slice(1)
const chosenBonus = (page: Page, name: string) => page.locator('.deposit-bonus-selector', { hasText: name })

/**
 * Needs a page that already shows the bonus selector. Its first button opens the chooser whether
 * or not a bonus is chosen.
 */
async function chooseNone(page: Page) {
  await page.locator('.deposit-bonus-selector').getByRole('button').first().click()
  await page.locator('.bonus-selector-modal').getByRole('button', { name: 'Без бонуса' }).click()
}

it('offers the bonuses once, and then leads from the list to a form with what the link asked for', async () => {
  // No other test opens the deposits of this customer.
  const page = await app.open({ path: '/deposits?sum=700', customer: '1000008' })
  // Without animations the chooser must close as well.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.getByRole('button', { name: 'Двадцать раундов' }).click()
  await page.locator('.deposit-bonus-selector', { hasText: 'Двадцать раундов' }).waitFor()
  // The page saves in the background that the chooser was shown. Reloading before the request has
  // arrived could bring the chooser up again; the count also proves that it is saved just once.
  await expect.poll(() => app.backend.journal.count('setAdditionalPropsUser')).toBe(1)

  await page.reload()
  // The reload has dropped the chosen bonus, and the chooser no longer opens by itself. It has to
  // be asked for with this button.
  await page.getByRole('button', { name: 'Выберите бонус' }).click()
  await page.locator('.bonus-selector-modal').getByRole('button', { name: 'Без бонуса' }).click()
  await page.locator('.deposit-bonus-selector', { hasText: 'Без бонуса' }).waitFor()

  await systemOf(page, 'Три сосны').click()
  // Tapping this system opens no form, so the address stays as it was. The card after it does open
  // one and takes the sum along.
  expect(routeOf(page)).toBe('/deposits?sum=700')
  await systemOf(page, 'Банковская карта').click()
  await expect.poll(() => routeOf(page)).toBe('/deposits/card?sum=700')
})

/** Has never deposited, and sees the bonuses in place of the list unless they have been shown. */
function makeNewcomer({ isBonusChooserShownBeforeDeposits = false } = {}) {
  const customer = app.backend.world.customers.find('1000007')!
  // Several tests deposit as this customer, and the object outlives each of them. Call this before
  // opening the page, so that traces of an earlier deposit are gone when the application asks.
  Object.assign(customer.data, {
    lastDepositedSystemId: null,
    hideNoSelectedBonusModal: true,
    isBonusChooserShownBeforeDeposits,
  })
  return customer
}

it('books the bonus that a newcomer chooses, whichever campaign has led them to the deposits', async () => {
  const customer = makeNewcomer()
  const page = await app.open({ path: '/bonuses', customer: customer.login })
  await page
    .locator('.bonus-card', { hasText: 'Бонус выходного дня' })
    .getByRole('button', { name: 'Пополнить' })
    .click()
  // The link of the weekend bonus has led here, but the choice made now counts: the payment must
  // carry the campaign of this bonus and not that of the link.
  await page.getByRole('button', { name: 'Двадцать раундов' }).click()
  await systemOf(page, 'Банковская карта').click()
  await submitButton(page).click()
  await field(page, 'cvc').fill('123')
  await submitButton(page).click()
  await dialogOf(page, 'Счёт пополнен').waitFor()
  // Only the last payment is looked at, because other tests book for the same customer.
  expect(paymentsOf(customer).at(-1)).toMatchObject({ amount: 1000, bonus: { campaignId: 1913 } })
})

it("keeps what was chosen on the form in place of a link's bonus, back and forward, until the next link", async () => {
  const customer = makeNewcomer({ isBonusChooserShownBeforeDeposits: true })
  const page = await app.open({ path: '/deposits?campaignId=1901&sum=700', customer: customer.login })
  await chosenBonus(page, 'Первый шаг').waitFor()
  await systemOf(page, 'Банковская карта').click()
  await submitButton(page).waitFor()
  await chosenBonus(page, 'Первый шаг').waitFor()
  await chooseNone(page)
  // Choosing none takes the whole query out of the address, the sum included. Otherwise going back
  // or forward would bring the link's bonus in again.
  await expect.poll(() => routeOf(page)).toBe('/deposits/card')

  const chooser = page.locator('.bonus-selector-modal')
  await chosenBonus(page, 'Без бонуса').getByRole('button').first().click()
  await chooser.waitFor()
  // With the chooser open, Back closes only that and stays on the form. The next Back is the one
  // that returns to the list.
  await page.goBack()
  await chooser.waitFor({ state: 'hidden' })
  expect(routeOf(page)).toBe('/deposits/card')

  await page.goBack()
  await systemOf(page, 'Банковская карта').waitFor()
  await chosenBonus(page, 'Без бонуса').waitFor()
  expect(routeOf(page)).toBe('/deposits')
  await page.goForward()
  await submitButton(page).waitFor()
  await chosenBonus(page, 'Без бонуса').waitFor()
  // A new link counts as a new wish and replaces the earlier choice of no bonus.
  await page.evaluate(() => void (location.hash = '/deposits?campaignId=1901'))
  await chosenBonus(page, 'Первый шаг').waitFor()
})

it("keeps a link's bonus for another method after a half-filled deposit, and chooses none after a paid one", async () => {
  const customer = makeNewcomer({ isBonusChooserShownBeforeDeposits: true })
  const page = await app.open({ path: '/deposits?campaignId=1901', customer: customer.login })
  await systemOf(page, 'Банковская карта').click()
  await page.getByText('Другая карта').click()
  await submitButton(page).click()
  await field(page, 'cardnumber').waitFor()
  // The deposit was begun but not paid, so the bonus has not been used and must go along to the
  // next method.
  await page.getByRole('button', { name: 'Выбрать другой способ' }).click()
  await systemOf(page, 'Стриж').click()
  await submitButton(page).waitFor()
  await chosenBonus(page, 'Первый шаг').waitFor()

  await page.goBack()
  await systemOf(page, 'Банковская карта').click()
  await submitButton(page).click()
  await field(page, 'cvc').fill('123')
  await submitButton(page).click()
  await dialogOf(page, 'Счёт пополнен').waitFor()
  expect(paymentsOf(customer).at(-1)).toMatchObject({ bonus: { campaignId: 1901 } })
  await page.goBack()
  await expect.poll(() => routeOf(page)).toBe('/')
  await page.evaluate(() => void (location.hash = '/deposits'))
  // The paid deposit has used up the link's bonus. The selector must be back to asking, and show
  // neither that bonus nor a choice of none.
  await chosenBonus(page, 'Выберите бонус').waitFor()
})

it("opens the form with a link's bonus also for whoever taps again and again while it is late", async () => {
  const customer = makeNewcomer({ isBonusChooserShownBeforeDeposits: true })
  app.backend.mishaps.add({ kind: 'slow', operation: 'getBonuses', ms: 60_000 })
  const page = await app.open({ path: '/deposits?campaignId=1901', customer: customer.login })
  await systemOf(page, 'Банковская карта').waitFor()
  // Two requests are held separately, so that a tap can fall into each gap: one while the step is
  // awaited and one while the form's page is. The closing star in the patterns covers whatever
  // follows the name.
  const releaseStep = await holdRequests(page, '**/DepositsDetailsPrefetch*')
  const releaseForm = await holdRequests(page, '**/PaymentsDepositsDetailsRoutePage*')
  await systemOf(page, 'Банковская карта').click()
  await expect.poll(() => routeOf(page)).toBe('/deposits?campaignId=1901')
  await systemOf(page, 'Банковская карта').click()
  // Begin to wait before the step is released, since the request for the form may leave at once.
  // The third tap must fall after it and before its answer.
  const formIsAsked = page.waitForRequest('**/PaymentsDepositsDetailsRoutePage*')
  releaseStep()
  await formIsAsked
  await systemOf(page, 'Банковская карта').click()
  releaseForm()
  await chosenBonus(page, 'Первый шаг').waitFor()
})

it("forgets a link's bonus for whoever wants none while the form is late", async () => {
  const customer = makeNewcomer({ isBonusChooserShownBeforeDeposits: true })
  const page = await app.open({ path: '/deposits?campaignId=1901', customer: customer.login })
  await chosenBonus(page, 'Первый шаг').waitFor()
  // Hold the pages only once the list stands, or the list itself could not load. The first tap
  // then hangs, and the choice of no bonus is made while it is still waiting.
  const release = await holdPages(page)
  await systemOf(page, 'Банковская карта').click()
  await chooseNone(page)
  await expect.poll(() => routeOf(page)).toBe('/deposits')
  // The hanging tap had set out with the link's bonus. When the form arrives at last, the later
  // choice has to win.
  await systemOf(page, 'Банковская карта').click()
  release()
  await submitButton(page).waitFor()
  await chosenBonus(page, 'Без бонуса').waitFor()
})

it('opens the form that was used last when a link with that wish starts the application', async () => {
  const page = await app.open({ path: '/deposits?last', customer: '1000001' })
  await expect.poll(() => routeOf(page)).toBe('/deposits/card')
})

it.each(['/deposits', '/deposits/card'])('asks a newcomer for identification in place of %s', async (path) => {
  const page = await app.open({ path, customer: '1000006' })
  await page.locator('.payments-identification-status').getByRole('button').click()
  await expect.poll(() => routeOf(page)).toContain('identification')
})

const noSystems = { ts: 1, data: { paymentCategories: [] } }
/**
 * A well-formed answer without any system, which is a different case from a failed one: the page
 * must say that nothing is available.
 */
const emptyList = { data: { queries: { finance: { withdrawal: { getWithdrawalSystemsList: noSystems } } } } }

it.each([
  { path: '/deposits', sight: '.load-failure' },
  { path: '/withdrawals', sight: 'text=Сейчас нет доступных платёжных систем' },
])('asks nobody on $path for identification while the server has not said whether they have it', async (given) => {
  // Matches any complaint that is not empty, since the malformed answer may be reported in several
  // ways.
  app.expectComplaint(/./)
  app.backend.mishaps.add({ kind: 'malformed', operation: 'getIdentificationState' })
  app.backend.mishaps.add({ kind: 'answer', operation: 'getWithdrawalSystemsList', answer: emptyList })
  const newcomer = await app.open({ path: given.path, customer: '1000006' })
  // Wait for the final sight first. Counting earlier would also find no identification notice on a
  // page that is still loading.
  await newcomer.locator(given.sight).waitFor()
  expect(await newcomer.locator('.payments-identification-status').count()).toBe(0)

  // The application asks again by itself.
  app.backend.mishaps.clear()
  await newcomer.locator('.payments-identification-status').waitFor()
})

it.each([
  { path: '/deposits', sight: 'Доступные бонусы' },
  { path: '/deposits/card', sight: /Пополнить/ },
  { path: '/withdrawals/card', sight: /Вывести/ },
])('opens $path for an identified customer while the identification does not answer', async ({ path, sight }) => {
  // The answer is held back for 60 seconds while the page gets 10 to show its content, so the
  // content cannot depend on it.
  app.backend.mishaps.add({ kind: 'slow', operation: 'getIdentificationState', ms: 60_000 })
  const page = await app.open({ path, customer: '1000002' })
  await page.getByText(sight).first().waitFor({ timeout: 10_000 })
  // A redirect that must not come gives nothing to wait for, so the test lets some time pass and
  // then looks whether the address is unchanged.
  await page.waitForTimeout(6_000)
  expect(routeOf(page)).toBe(path)
})

it('opens no system for a customer whose withdrawals are stopped', async () => {
  const page = await app.open({ path: '/withdrawals', customer: '1000004' })
  const dialog = page.getByRole('dialog').filter({ hasText: 'Вывод средств остановлен' })
  await dialog.getByRole('button', { name: 'Закрыть' }).last().click()
  await dialog.waitFor({ state: 'hidden' })

  // The notice was closed once, and tapping a system must bring it back instead of opening the
  // form.
  await systemOf(page, 'Банковская карта').click()
  await dialog.waitFor()
  expect(routeOf(page)).toBe('/withdrawals')
})

it('says once why a list could not be loaded, and leads home', async () => {
  app.expectComplaint(/Error while loading payments|Лист закрыт/)
  const answer = { errors: [{ extensions: { errorCode: 'CLOSED', message: 'Лист закрыт' } }] }
  app.backend.mishaps.add({ kind: 'answer', operation: 'getWithdrawalSystemsList', answer })
  const page = await app.open({ path: '/withdrawals', customer: '1000001' })
  const dialog = page.getByRole('dialog').filter({ hasText: 'Лист закрыт' })
  await dialog.getByRole('button', { name: 'Закрыть' }).last().click()
  await expect.poll(() => routeOf(page)).toBe('/')
  // One tap on close has to be enough. A second notice for the same failure would still be visible
  // on the home page.
  await dialog.waitFor({ state: 'hidden' })
})

it('shows the address of the chosen network, and lets nobody copy the old one after a failure', async () => {
  app.expectComplaint(/Сеть закрыта/)
  const page = await app.open({ path: '/deposits/crypto', customer: '1000001' })
  const copy = page.getByRole('button', { name: 'Скопировать адрес' })
  await page.getByText('demo-coast').waitFor()

  const answer = { errors: [{ extensions: { errorCode: 'CLOSED', message: 'Сеть закрыта' } }] }
  // Added after the first address has arrived, because the single failure is meant for the switch
  // to the other network.
  app.backend.mishaps.add({ kind: 'answer', operation: 'getCryptoNetworkInfo', answer, times: 1 })
  await page.getByLabel('Сеть').selectOption('hills')
  await page
    .getByRole('dialog')
    .filter({ hasText: 'Сеть закрыта' })
    .getByRole('button', { name: 'Закрыть' })
    .last()
    .click()
  // The address shown before belongs to the old network. Copying it now would send money for one
  // network to an address of another.
  expect(await copy.isDisabled()).toBe(true)

  await page.getByLabel('Сеть').selectOption('coast')
  await expect.poll(() => copy.isEnabled()).toBe(true)
  await page.getByLabel('Сеть').selectOption('hills')
  await page.getByText('demo-hills').waitFor()
})

it("gives a logo that does not load the application's own, in the colours of the theme", async () => {
  app.expectComplaint(/Failed to load resource/)
  const page = await app.open({ path: '/live', customer: '1000001', theme: 'light' })
  // The live page must be up before images are blocked, and the blocking must be in place before
  // the list asks for its logos.
  await contentOf(page, 'sportline-live-events').waitFor()
  await page.route('**/img/payments/**', (route) => route.abort())
  await page.evaluate(() => void (location.hash = '/withdrawals'))
  const logo = systemOf(page, 'Банковская карта').locator('.payment-system-logo--own')
  // The computed `content` of an image is a `url(...)` only when a style sheet supplies the
  // picture. That shows the replacement has been applied.
  expect(await logo.evaluate((image) => getComputedStyle(image).content)).toMatch(/^url/)
})
