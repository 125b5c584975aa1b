import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { openSlipWith } from './savedSlip'
import { amountIn } from './steps'

const app = useApp({ line: { frozen: true } })

const openSlip = (page: Page) => openSlipWith(page, app.backend.line, app.backend.line.selections().slice(0, 1))

async function openFastStakes(page: Page) {
  const slip = await openSlip(page)
  await slip.getByRole('textbox', { name: 'Сумма', exact: true }).tap()
  await slip.getByRole('button', { name: 'Изменить', exact: true }).tap()
  return slip
}

const settings = '/profile/settings/responsible-gambling'
const amount = (page: Page) => page.locator('input[name=amount]')
const limit = (page: Page) => page.locator('input[name=limit]').first()

interface AmountField {
  name: string
  path?: string
  find: (page: Page) => Locator | Promise<Locator>
  isWhole?: boolean
}

/** Every field that takes an amount. One that dropped the comma would ask for a hundred times the money. */
const fields: AmountField[] = [
  { name: 'a deposit', path: '/deposits/depetsupissbp', find: amount, isWhole: true },
  { name: 'a withdrawal', path: '/withdrawals/card', find: amount },
  { name: 'points to exchange', path: '/bonus-withdrawals', find: (page) => page.locator('.bonus-withdrawals input') },
  { name: 'a limit of bets', path: `${settings}-betting-limits`, find: limit },
  { name: 'a limit of deposits', path: `${settings}-deposit-limits`, find: limit },
  {
    name: 'a stake',
    find: async (page) => (await openSlip(page)).getByRole('textbox', { name: 'Сумма', exact: true }),
  },
  { name: 'a fast stake', find: async (page) => (await openFastStakes(page)).getByLabel('Сумма 1'), isWhole: true },
]

it.each(fields)('reads the comma in $name as its point', async ({ path = '/live', find, isWhole }) => {
  const page = await app.open({ path, customer: '1000007' })
  const field = await find(page)
  await field.tap()
  await page.keyboard.press('ControlOrMeta+A')
  await page.keyboard.type('1000,50')
  expect(amountIn((await field.inputValue()).replace(',', '.'))).toBe(isWhole ? 1000 : 1000.5)
})
