/*
 * Plays the journeys of inviters, invited friends and partners in a real browser against one back
 * end that the whole file shares. Customers, registrations and codes made by one test are still
 * there for the next, so new entries are checked against a count taken before. Failures are armed
 * on the back end as mishaps ahead of the step that meets them. Where the application has to stay
 * alive, a journey moves by the hash; a reload or a new window stands for a cold start.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { contentOf, useApp } from './app'
import { button, enterCode } from './logIn'
import { watchTraffic } from './tour/traffic'

const app = useApp()
const partner = '1000002'
const invitation = '/referral-registration?reftag=FRIEND1'
const refusal = { errors: [{ extensions: { errorCode: 'NO', message: 'Сейчас нельзя' } }] }

const dialog = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'))
const cards = (page: Page) => page.locator('.affiliate-card')
const period = (page: Page) => page.getByRole('combobox', { name: 'Период' })
/**
 * Changes the hash alone, so the running application keeps its memory and the browser gains a
 * history entry that `goBack` can return to. The `void` keeps the assigned string from being sent
 * back as the result.
 */
const goTo = (page: Page, path: string) => page.evaluate((hash) => void (location.hash = hash), path)
/**
 * Spoils one answer only, so a repeated request gets through. It has to be called before the step
 * that sends the request.
 */
const refuseNext = (operation: string) =>
  app.backend.mishaps.add({ kind: 'answer', operation, answer: refusal, times: 1 })

/** Gives the function that lets time pass. While an answer is awaited it stands: the page would give the request up. */
async function installClock(page: Page) {
  const traffic = watchTraffic(page)
  await page.clock.install()
  return async (ms: number) => {
    await traffic.calm()
    await page.clock.fastForward(ms)
  }
}

let registered = 0

/** Everybody has a phone of their own, so that a journey can be tried again. */
async function register(page: Page, bonusCode?: string) {
  registered += 1
  // The first call gives 9165550001. The form takes these ten digits, while the outbox is asked
  // for the same number with `+7` in front.
  const phone = String(9165550000 + registered)
  const field = (name: string) => page.locator(`.registration input[name=${name}]`)
  await field('BIRTH_DATE').fill('01021990')
  await page.locator('.registration input[type=tel]').first().fill(phone)
  await field('EMAIL').fill(`${phone}@example.test`)
  await field('PASSWORD').fill('Fresh-5678')
  await page.locator('.checkbox__box').click()
  // The field for the code is filled only after its link has been clicked.
  if (bonusCode) {
    await page.getByText('Ввести бонус-код').click()
    await field('BONUS_CODE').fill(bonusCode)
  }
  await button(page, 'Зарегистрироваться').click()
  // The outbox is read once, when `enterCode` is called. Without this wait the message might not
  // exist yet and the code would be undefined.
  await page.locator('.sms-code-input').waitFor()
  await enterCode(page, app.backend.world.outbox.latest(`+7${phone}`)?.code)
  // Callers move on by the hash as soon as this returns, so the registration must have reached its
  // last page by then.
  await contentOf(page, 'customer-identification').waitFor()
}

it.each([
  { opened: 'at the start', start: invitation },
  { opened: 'while the application runs', start: '/?home' },
])('credits an invitation that is opened $opened', async ({ start }) => {
  const inviter = await app.open({ path: '/referral-program', customer: partner })
  const friends = inviter.locator('.referral-avatar')
  await friends.first().waitFor()
  const before = await friends.count()

  const page = await app.open({ path: start })
  // In the second case the home page must be drawn first; otherwise the invitation would arrive
  // during the start, which the first case already covers.
  if (start !== invitation) {
    await contentOf(page, 'home').waitFor()
    await goTo(page, invitation)
  }
  await page.getByRole('cell', { name: '10 фриспинов' }).waitFor()
  // `\s` also matches a no-break space between the groups of digits.
  await page.getByText(/Пополните счёт на сумму от 1\s000/).waitFor()
  await button(page, 'Зарегистрироваться').click()
  await register(page)

  await goTo(page, '/')
  await page.getByRole('button', { name: /Выполнено шагов 1\/4/ }).click()
  await page.getByRole('link', { name: 'Идентификация' }).last().click()
  await contentOf(page, 'customer-identification').waitFor()

  // The inviter's page was loaded before the friend registered. The locator looks afresh at each
  // poll, so it can be used across the reload.
  await inviter.reload()
  await expect.poll(() => friends.count()).toBe(before + 1)
})

it('repeats the word of an invitation that did not reach the server', async () => {
  const page = await app.open({ path: '/affiliate-program' })
  await contentOf(page, 'affiliate-program').waitFor()
  const pass = await installClock(page)
  let told = 0
  // Counts the requests that carry the invitation's header and lets the others pass untouched. The
  // refusal is armed here, just before the first of them goes on, so that an earlier load of the
  // settings cannot use it up.
  await page.route('**/api-1*', (route) => {
    if (!route.request().headers()['x-reftag']) return route.continue()
    told += 1
    if (told === 1) refuseNext('getRootSettings')
    return route.continue()
  })
  await goTo(page, invitation)
  await page.getByRole('cell', { name: '10 фриспинов' }).waitFor()
  // Each round moves the page's clock by five seconds and then reads the count. Two means the
  // refused request and its repeat.
  await expect.poll(() => pass(5_000).then(() => told)).toBe(2)
})

it('keeps an invitation whose rewards a lost connection has held back', async () => {
  // The browser reports a lost connection in the console, and that would otherwise fail the test
  // at its end.
  app.expectComplaint(/ERR_/)
  const page = await app.open({ path: '/affiliate-program' })
  await contentOf(page, 'affiliate-program').waitFor()
  const pass = await installClock(page)
  app.backend.mishaps.add({ kind: 'offline', operation: 'getRewards', times: 5 })
  await goTo(page, invitation)
  const reward = page.getByRole('cell', { name: '10 фриспинов' })
  // The five losses are spread over several rounds of five seconds on the page's clock, and each
  // round waits for the traffic to settle, hence the longer real timeout.
  await expect.poll(() => pass(5_000).then(() => reward.count()), { timeout: 20_000 }).toBe(1)
  // Nothing left over shows that all five losses were met, so the reward appeared in spite of them
  // and not because they were never asked for.
  expect(app.backend.mishaps.all).toEqual([])
})

it('keeps the room of the popup above the prices after a restart', async () => {
  const page = await app.open({ customer: '1000006' })
  const popup = page.locator('.referral-popup')
  // Gives undefined while the prices have no box, so a poll simply tries again.
  const topOfPrices = async () => (await page.locator('.content-wrap--home .main-component').boundingBox())?.y
  await popup.waitFor()
  const belowPopup = await topOfPrices()

  // Takes the promise's resolver out, so that the test decides when the popup's code may arrive.
  // The route must be in place before the reload that requests it.
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/ReferralProgramPopupCard*', (route) => released.then(() => route.continue()))
  await page.reload()
  await contentOf(page, 'home').waitFor()
  // The prices stand at their old height while the popup is still missing, so its room is held.
  // The same check after its arrival shows that it pushes nothing down.
  await expect.poll(topOfPrices).toBe(belowPopup)
  expect(await popup.count()).toBe(0)
  release()
  await popup.waitFor()
  expect(await topOfPrices()).toBe(belowPopup)
})

it('promises the friend what the inviter has read', async () => {
  const page = await app.open({ path: '/referral-program-info', customer: '1000006' })
  const rewards = (table: string) => page.locator(`${table} tbody td:last-child`)
  await rewards('.referral-info__tiers').first().waitFor()
  // `allInnerTexts` does not wait and gives an empty list when no row is drawn, so both readings
  // come after a wait for a cell.
  const read = await rewards('.referral-info__tiers').allInnerTexts()

  await goTo(page, '/')
  await page.getByRole('button', { name: /Выполнено шагов/ }).click()
  await page.getByRole('cell', { name: '50 фриспинов' }).waitFor()
  expect(await rewards('.referral-popup').allInnerTexts()).toEqual(read)
})

it('takes the popup and its room away when the rewards have been paid', async () => {
  const friend = '1000001'
  app.backend.world.customers.find(friend)!.invitedBy = partner
  const page = await app.open({ customer: friend })
  const room = page.locator('.referral-popup-room')
  await room.locator('.referral-popup').waitFor()

  await goTo(page, '/referral-program-info')
  await contentOf(page, 'referral-program-info').waitFor()
  // The payment is made past the application, while it shows another page, so the home page has to
  // learn of it when it is opened again.
  const paid = await page.request.post(`${app.address}/backend/partners/reward`, { data: { login: friend } })
  expect(paid.ok()).toBe(true)
  await goTo(page, '/')
  // An element that is missing also counts as hidden. Waiting for the room to be attached first
  // keeps the next wait from passing before the home page is drawn.
  await room.waitFor({ state: 'attached' })
  // What has no height counts as hidden.
  await room.waitFor({ state: 'hidden' })

  await goTo(page, '/bonuses?category=game')
  const reward = page.locator('.bonus-card', { hasText: 'Бонус по приглашению' })
  // An exact match keeps `10` from being found inside a longer number such as 100.
  await reward.getByText('10', { exact: true }).waitFor()
})

it("counts a registration by a partner's link", async () => {
  const page = await app.open({ path: '/affiliate-registrations', customer: partner })
  await cards(page).first().waitFor()
  const before = await cards(page).count()

  // A new installation also stores its theme on the server. That must not open a session that knows no partner.
  app.backend.mishaps.add({ kind: 'slow', operation: 'getRootSettings', ms: 300 })
  app.backend.mishaps.add({ kind: 'slow', operation: 'setCoookie', ms: 600 })
  // The friend registers in a separate context with its own cookies, so the partner's session in
  // `page` is left alone.
  await register(await app.open({ path: `/registration?wm=${partner}` }))
  await page.getByRole('tab').first().click()
  await expect.poll(() => cards(page).count()).toBe(before + 1)
  expect(await cards(page).first().locator('.affiliate-card__value').textContent()).toBe('-')
})

it('leads home from an invitation that is empty or unknown, and leaves the way back open', async () => {
  const page = await app.open({ path: '/affiliate-program' })
  await page.getByRole('link', { name: /регистр/i }).waitFor()
  for (const code of ['', 'NOBODY']) {
    await goTo(page, `/referral-registration?reftag=${code}`)
    await contentOf(page, 'home').waitFor()
    // One step back must reach the page before the invitation. Had the invitation stayed in the
    // history, going back would open it and lead home again.
    await page.goBack()
    await contentOf(page, 'affiliate-program').waitFor()
    expect(page.url()).toMatch(/affiliate-program$/)
  }
})

it('makes a customer a partner, whose new bonus code brings a registration', async () => {
  const page = await app.open({ path: '/affiliate-profile', customer: '1000007' })
  const activate = button(page, 'Активировать')
  expect(await activate.isDisabled()).toBe(true)
  await page.locator('.checkbox__box').click()
  await activate.click()
  await page.getByText('https://go.example/?wm=1000007').waitFor()

  await button(page, 'Добавить код').click()
  await button(page, 'Создать').click()
  const code = dialog(page).getByRole('textbox')
  // The two codes fail in different places: `ZOYA` is stopped in the page, while `marmot` reaches
  // the server and is found to be taken. Waiting for that answer makes the count of one request
  // below reliable.
  await code.fill('ZOYA')
  await button(page, 'Добавить').click()
  await code.fill('marmot')
  await button(page, 'Добавить').click()
  await page.getByText('Такой код уже есть').waitFor()
  // The code that was too short was not sent.
  expect(app.backend.journal.latest.filter(({ operation }) => operation === 'doCreateBonusCode')).toHaveLength(1)
  await code.fill('ZOYA2024')
  await code.press('Enter')
  await dialog(page).getByText('Бонус-код создан').waitFor()
  await dialog(page).getByText('Закрыть').click()
  await page.getByText('1/4').waitFor()

  // The page may read the clipboard back only with this permission.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await button(page, 'ZOYA2024').click()
  await button(page, 'Скопировать ссылку').click()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toMatch(/wm=1000007&bcode=ZOYA2024$/)

  // Typed in small letters although the code was created in capitals, so this also shows that case
  // makes no difference.
  await register(await app.open({ path: '/registration' }), 'zoya2024')
  await goTo(page, '/affiliate-registrations')
  await cards(page).getByText('ZOYA2024').waitFor()
  // The new customer has paid nothing in, so the tab for those with a deposit must be empty.
  await page.getByRole('tab', { name: 'С пополнением' }).click()
  await page.getByText('0 регистраций').waitFor()
})

it('filters the operations, and never shows a list under another period', async () => {
  app.expectComplaint(/Сейчас нельзя/)
  const page = await app.open({ path: '/affiliate-history-operations/operation', customer: partner })
  await page.getByRole('heading', { name: 'История операций (RUB)' }).waitFor()
  // `nth` counts from zero: this waits for an eleventh card, and the wait after the change for the
  // sixth to go. At most five are left then, so the texts read next belong to the week.
  await cards(page).nth(10).waitFor()
  await period(page).selectOption('7')
  await cards(page).nth(5).waitFor({ state: 'detached' })
  const ofTheWeek = await cards(page).allInnerTexts()

  refuseNext('getGeneralStats')
  // The refused change must put the choice back to 7, because the list of the week is what remains
  // on the screen.
  await period(page).selectOption('15')
  await dialog(page).getByText('Закрыть').click()
  expect(await period(page).inputValue()).toBe('7')

  await cards(page).first().click()
  await page.getByText('Ожидаемый баланс:', { exact: true }).waitFor()
  await page.goBack()
  await expect.poll(() => cards(page).allInnerTexts()).toEqual(ofTheWeek)

  await goTo(page, '/affiliate-profile')
  await button(page, 'История операций').click()
  // Going back from one operation keeps the chosen period, but entering from the profile starts
  // again at 30 days.
  await expect.poll(() => period(page).inputValue()).toBe('30')
})

it('offers to repeat a failed load of the profile, and sends a moved or closed partner away after a cold start', async () => {
  const customer = '1000008'
  // Changes the partner's state on the server alone. The reloads and the new window below make the
  // application read it at a start.
  const setState = (page: Page, state: string) =>
    page.request.post(`${app.address}/backend/partners/state`, { data: { login: customer, state } })
  const page = await app.open({ path: '/affiliate-program', customer })
  await setState(page, 'YES')
  await page.reload()
  await contentOf(page, 'affiliate-program').waitFor()
  refuseNext('getGeneralStats')
  await goTo(page, '/affiliate-profile')
  await button(page, 'Повторить').click()
  await page.getByText('Процент от дохода').waitFor()
  // The failed load is offered again within the page, so no dialog may be left over it.
  expect(await dialog(page).count()).toBe(0)

  await setState(page, 'MOVED')
  await page.reload()
  await page.getByText('Ваш партнёрский профиль переехал').waitFor()

  await setState(page, 'CLOSED')
  await contentOf(await app.open({ path: '/affiliate-profile', customer }), 'home').waitFor()
})
