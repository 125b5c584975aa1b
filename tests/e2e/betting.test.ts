/*
 * Follows bets through the page and the backend at once: prices are tapped and stakes typed in the
 * browser, while the test reads the customer's bets and moves the line directly. `start` opens the
 * page and returns the handles that the tests share, with `newBets` as the check on what the
 * server has really booked. The last group holds back or breaks scripts of the slip, to see what
 * becomes of a tap made before they run.
 */
import type { Route } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { useApp, type OpenOptions } from './app'
import { amountIn, firstPrice, typeStakeInto } from './steps'

const app = useApp({ line: { frozen: true, live: 20 } })
const login = '1000001'
/** At a bare "/" a guest is offered the login first. */
const home = '/?home'
const patiently = { timeout: 20_000 }

async function start(options: OpenOptions = { customer: login }) {
  // With `{}` the page opens for a guest, yet the bets of the default login are watched, since the
  // guest logs in as that customer later.
  const customer = app.backend.world.customers.find(options.customer ?? login)
  if (!customer) throw new Error('There is no such customer')
  // Taken before the page opens, so that `newBets` can leave out earlier bets; it compares the
  // objects themselves, not their contents.
  const known = app.backend.bets.of(customer)
  const page = await app.open({ path: home, ...options })
  const slip = page.getByRole('dialog', { name: 'Купон' })
  const button = (name: string) => slip.getByRole('button', { name, exact: true })

  return {
    page,
    slip,
    button,
    customer,
    newBets: () => app.backend.bets.of(customer).filter((bet) => !known.includes(bet)),
    typeStake: (digits: string) => typeStakeInto(slip, digits),
    expectBalance: (amount: number) =>
      expect.poll(async () => amountIn(await page.getByRole('banner').innerText()), patiently).toBeCloseTo(amount, 2),
  }
}

it('leads from the home page to a settled bet, which pays what the slip has promised', async () => {
  // The other tests' bets on the same event would pay as well.
  const { page, slip, button, customer, newBets, typeStake, expectBalance } = await start({ customer: '1000008' })
  // Copied before the bet, as `customer.balance` changes with it. With a promise of 310 the
  // balance falls by 155 and ends 155 above this value.
  const { balance } = customer
  await expectBalance(balance)
  const odds = amountIn(await firstPrice(page).locator('[class*=coefficient]').innerText())
  await firstPrice(page).tap()
  await typeStake('155')
  const promised = amountIn(await slip.getByText('Возможный выигрыш').innerText())
  await button('Сделать ставку').tap()
  await button('Готово').tap()
  await slip.waitFor({ state: 'hidden' })
  expect(newBets()).toMatchObject([{ type: 'SINGLE', stake: 155, odds }])
  await expectBalance(balance - 155)

  // The first price is the host's win.
  for (const { event } of newBets().flatMap(({ legs }) => legs)) app.backend.line.end(event.id, [9, 0])
  expect(newBets()).toMatchObject([{ settlement: { outcome: 'WIN', payout: promised } }])
  await expectBalance(balance - 155 + promised)
  await page.locator('.tab-bar-slip-icon').tap()
  // Below the list, and also in its place once the last open bet has left it.
  await slip.getByText('Вся история ставок').waitFor()
  await slip.getByRole('link', { name: /155\s₽/ }).waitFor({ state: 'detached' })
})

it('leads from the home page to a cash-out, at the changed amount only once that is confirmed', async () => {
  const { page, slip, button, customer, newBets, typeStake, expectBalance } = await start()
  const { balance } = customer
  await firstPrice(page).tap()
  await typeStake('240')
  await button('Сделать ставку').tap()
  await button('Мои ставки').tap()
  const card = slip.getByRole('link', { name: /240\s₽/ })
  await card.getByRole('button', { name: 'Выкуп ставки' }).tap()

  const sell = slip.locator('.bet-cash-out button').first()
  // This tap must sell nothing once the price has moved: the doubled odds change the amount, the
  // bet stays unsettled, and the second tap on the same button agrees to the new one.
  await sell.tap()
  // While the server lets a live bet wait.
  for (const { runner, odds } of newBets().flatMap(({ legs }) => legs)) app.backend.line.setPrice(runner.id, odds * 2)
  const offered = amountIn(await slip.locator('.bet-cash-out__new-amount').innerText())
  expect(newBets()).toMatchObject([{ settlement: undefined }])
  await sell.tap()
  await button('Готово').tap()
  await card.waitFor({ state: 'detached' })
  expect(newBets()).toMatchObject([{ settlement: { outcome: 'CASHED_OUT', payout: offered } }])
  await page.keyboard.press('Escape')
  await expectBalance(balance - 240 + offered)
})

it("keeps a guest's price and stake through the login, and places nothing before the next press", async () => {
  const { page, slip, button, newBets, typeStake } = await start({})
  await firstPrice(page).tap()
  await typeStake('75')
  await button('Войти').tap()
  await page.getByRole('tab', { name: 'Номер счёта' }).tap()
  await page.getByLabel('Номер счёта', { exact: true }).fill(login)
  await page.getByRole('textbox', { name: 'Пароль' }).fill('Pass-1234')
  await page.locator('.login').getByRole('button', { name: 'Войти' }).tap()

  await button('Сделать ставку').waitFor()
  expect(newBets()).toEqual([])
  await button('Сделать ставку').tap()
  await slip.getByText('Ставка принята').waitFor()
  expect(newBets()).toMatchObject([{ stake: 75 }])
})

it('calls no bet refused whose answer was lost, and shows it when another stake is tried', async () => {
  app.expectComplaint(/Failed to load resource|Place bet error|503/)
  const { page, slip, button, newBets, typeStake } = await start()
  await firstPrice(page).tap()
  await typeStake('130')
  // The server gets the bet; what comes back is a gateway's error page.
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('makeBatchSlip')) return route.continue()
    // `route.fetch` lets the server answer before the bets are counted. The request that books the
    // 130 therefore sees one new bet and gets the 503, while an answer that has booked nothing is
    // passed on as it is.
    const response = await route.fetch()
    return route.fulfill(newBets().length > 0 ? { status: 503 } : { response })
  })
  await button('Сделать ставку').tap()
  await slip.getByText('Мы не знаем, прошла ли эта операция').waitFor()
  await page.unrouteAll({ behavior: 'wait' })

  await button('Вернуться в купон').tap()
  await button('500 ₽').tap()
  await button('Сделать ставку').tap()
  await slip.getByRole('link', { name: /130\s₽/ }).waitFor()
  // The arrays must match in length too, so this also rules out a bet of 500.
  expect(newBets()).toMatchObject([{ stake: 130 }])
})

describe("before the slip's code has come", () => {
  // Strings by which a script is recognised in its served text. Should one of them vanish from it,
  // nothing would be held and the tests would no longer check the wait.
  const marks = { store: 'duv2_slip', panel: 'bet-slip-container__sheet' }

  /** Starts anew without the script that holds this part of the slip. `arrive` lets it through. */
  async function startWithout(part: keyof typeof marks, { isBroken = false } = {}) {
    const visit = await start()
    const { page } = visit
    const url = page.url()
    const held: Route[] = []
    let isHeld = true
    await page.goto('about:blank')
    await page.route('**/*.js', async (route) => {
      // Fetched by the test itself, so this request does not meet the route again. `isHeld` is
      // read after the wait: a script looked up while `arrive` runs goes through instead of
      // joining a list that has already been released.
      const isWanted = (await (await fetch(route.request().url())).text()).includes(marks[part])
      if (!isWanted || !isHeld) await route.continue()
      else if (isBroken) await route.abort()
      else held.push(route)
    })
    // A held script could keep the load event from coming, so the new address is enough.
    await page.goto(url, { waitUntil: 'commit' })

    async function arrive() {
      isHeld = false
      // With `isBroken` the list is empty, and `arrive` merely lets later requests pass; the page
      // has to ask again.
      await Promise.all(held.map((route) => route.continue()))
    }
    return { ...visit, arrive }
  }

  it('a tapped price is chosen at once, and a second tap takes it back', async () => {
    const { page, button, arrive } = await startWithout('store')
    // Three taps: chosen, taken back, chosen. An odd number leaves one price for the slip to show
    // when its script comes.
    for (const isChosen of [true, false, true]) {
      await firstPrice(page).tap()
      expect(await firstPrice(page).getAttribute('aria-pressed')).toBe(String(isChosen))
    }
    await arrive()
    await button('Сделать ставку').waitFor()
    expect(await firstPrice(page).getAttribute('aria-pressed')).toBe('true')
  })

  it.each(['store', 'panel'] as const)('a tap outlasts a failed load of the %s', async (part) => {
    app.expectComplaint(/Failed to load resource|Failed to fetch|ERR_FAILED/)
    const { page, button, arrive } = await startWithout(part, { isBroken: true })
    await firstPrice(page).tap()
    const retry = page.getByRole('button', { name: 'Повторить' })
    await retry.waitFor()
    // Before the retry, which would otherwise be aborted like the first load.
    await arrive()
    await retry.tap()
    await button('Сделать ставку').waitFor()
    expect(await firstPrice(page).getAttribute('aria-pressed')).toBe('true')
  })

  it('a refusal of the price waits for the panel', async () => {
    const { page, arrive } = await startWithout('panel')
    const answer = { errors: [{ extensions: { errorCode: 'SERVICE_SUSPENDED', message: 'Приём ставок закрыт' } }] }
    app.backend.mishaps.add({ kind: 'answer', operation: 'getBatchSlipInfo', answer })
    // Listens before the tap, as a quick answer could be missed afterwards.
    const refused = page.waitForResponse((response) => !!response.request().postData()?.includes('getBatchSlipInfo'))
    await firstPrice(page).tap()
    await refused
    // The price goes back while the panel is still held; the reason is looked for after `arrive`.
    await expect.poll(() => firstPrice(page).getAttribute('aria-pressed'), patiently).toBe('false')
    await arrive()
    await page.getByText('Приём ставок закрыт').waitFor()
  })
})
