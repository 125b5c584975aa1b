/*
 * Logs demo customers in by password and whatever step their account adds to it, then tries to
 * bet. prepareBet takes a visit from the login page to a slip with a stake of 100, and the two
 * tables part there: one group must end with a single new bet in the backend, the other must find
 * advice in place of the bet button.
 */
import type { Page } from 'playwright-core'
import { assert, expect, it } from 'vitest'
import { timeBasedCode } from '../../backend/entrance/codes'
import { useApp } from './app'
import { logIn, sendCode, tapPin } from './logIn'

const app = useApp({ line: { frozen: true, live: 20 } })

const passPin = (page: Page) => tapPin(page, '135790')
const passTwoFactor = (page: Page) => sendCode(page, timeBasedCode('ZARNDEMOZARNDEMO', app.backend.world.now()))
const passCaptcha = (page: Page) => page.frameLocator('iframe').getByRole('button').click()
/**
 * The page of 1000005 turns English after the login; the steps that follow wait for that, and
 * their patterns accept both languages.
 */
const awaitEnglish = (page: Page) => page.locator('html[lang=en] nav.tab-bar').getByText('Home').waitFor()

interface Visit {
  account: string
  login: string
  /** What follows the password. */
  pass?: (page: Page) => Promise<void>
}

/** Logs in through the page, and puts a stake of 100 on the first price of the home page. */
async function prepareBet({ login, pass }: Visit) {
  const page = await app.open({ path: '/login' })
  await logIn(page, login)
  await pass?.(page)
  await page.getByRole('banner').getByText(/[₽€]/).first().waitFor()
  await page.locator('.price-button[aria-disabled="false"]').first().tap()
  const slip = page.getByRole('dialog', { name: /Купон|slip/i })
  await slip.getByRole('textbox').first().tap()
  for (const digit of '100') await slip.getByRole('button', { name: digit, exact: true }).tap()
  return slip
}

it.each<Visit>([
  { account: '1000001', login: '9120000001' },
  { account: '1000002', login: '1000002', pass: passPin },
  { account: '1000003', login: '1000003', pass: passTwoFactor },
  { account: '1000005', login: 'c5@example.test', pass: awaitEnglish },
  { account: '1000007', login: 'c7@example.test' },
  { account: '1000008', login: '1000008' },
])('takes a bet of $account after their login', async (visit) => {
  const customer = app.backend.world.customers.find(visit.account)
  assert(customer)
  // Accounts may start with bets, so the new one is told by not being among these.
  const known = app.backend.bets.of(customer)
  const slip = await prepareBet(visit)
  await slip.getByRole('button', { name: /Сделать ставку|Place/ }).tap()
  await slip.getByText(/Ставка принята|Bet accepted/).waitFor()
  expect(app.backend.bets.of(customer).filter((bet) => !known.includes(bet))).toMatchObject([{ stake: 100 }])
})

it.each([
  { account: '1000004', login: '1000004', pass: passCaptcha, advice: 'Пройдите идентификацию' },
  { account: '1000006', login: '9120000006', advice: 'Пополнить счёт' },
])('tells $account, who cannot bet, what to do first: $advice', async (visit) => {
  const slip = await prepareBet(visit)
  // The advice is awaited first, since count does not wait and would give zero on a slip still
  // loading.
  await slip.getByRole('button', { name: visit.advice }).waitFor()
  expect(await slip.getByRole('button', { name: 'Сделать ставку' }).count()).toBe(0)
})
