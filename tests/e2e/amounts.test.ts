/*
 * Types an amount by keys into each field, in Russian and in English, and compares the number that
 * the field then holds. Where the field allows it, the first digit is replaced and further texts
 * are inserted. The eight fields are crossed with the two languages, which makes sixteen tests
 * over two applications, each with a frozen line.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { openSlipWith } from './savedSlip'

const apps = { ru: useApp({ line: { frozen: true } }), en: useApp({ language: 'en', line: { frozen: true } }) }

async function findStake(page: Page) {
  const { line } = apps.ru.backend
  await openSlipWith(page, line, line.selections().slice(0, 1))
  return page.locator('.stake-input__value')
}

async function openFastStakes(page: Page) {
  // The stake is tapped first, and the button beside the fast choices after it.
  await (await findStake(page)).tap()
  await page.locator('.bet-slip-container .fast-money-choice__slide .button').tap()
}

const settings = '/profile/settings/responsible-gambling'
const amount = (page: Page) => page.locator('input[name=amount]')
const limit = (page: Page) => page.locator('input[name=limit]').first()

interface AmountField {
  name: string
  path?: string
  open?: (page: Page) => Promise<void>
  find: (page: Page) => Locator | Promise<Locator>
  isWhole?: boolean
  /** Edited by keys alone, and only at its end. */
  takesNoPaste?: boolean
}

/** Every field that takes an amount. One that read on its own would ask for another one than the customer meant. */
const fields: AmountField[] = [
  { name: 'a deposit', path: '/deposits/depetsupissbp', find: amount, isWhole: true },
  { name: 'a withdrawal', path: '/withdrawals/card', find: amount },
  { name: 'points to exchange', path: '/bonus-withdrawals', find: (page) => page.locator('.bonus-withdrawals input') },
  { name: 'a limit of bets', path: `${settings}-betting-limits`, find: limit },
  { name: 'a limit of deposits', path: `${settings}-deposit-limits`, find: limit },
  { name: 'a stake', find: findStake, takesNoPaste: true },
  {
    name: 'a fast stake',
    open: openFastStakes,
    find: (page) => page.locator('input[name=fastBet0]'),
    isWhole: true,
  },
  {
    name: 'the standard stake',
    open: async (page) => {
      await openFastStakes(page)
      await page.locator('.bet-slip-settings-group .switch').first().tap()
    },
    find: (page) => page.locator('input[name=standardSum]'),
    isWhole: true,
  },
]

/**
 * A comma starts the fraction in the first case and groups thousands in the second, so `20,000`
 * must not become 20. Replacing the first digit turns 1000.5 into 3000.5, and 20000 into 30000.
 */
const cases = [
  { language: 'ru', typed: '1000,50', held: 1000.5, corrected: 3000.5 },
  { language: 'en', typed: '20,000', held: 20_000, corrected: 30_000 },
] as const

it.each(cases.flatMap((one) => fields.map((field) => ({ ...one, ...field }))))(
  'reads "$typed" as $held in $name, in "$language", then another first digit and what is pasted',
  async ({ language, typed, held, corrected, path = '/live', open, find, isWhole, takesNoPaste }) => {
    const page = await apps[language].open({ path, customer: '1000007' })
    await open?.(page)
    const field = await find(page)
    const amountHeld = async () => {
      // `parseFloat` stops at the first character that is no part of a number: a value held as `1
      // 000` would read as 1 and fail. Fields for whole amounts are compared without their
      // fraction, 1000.5 as 1000.
      const value = Number.parseFloat(await field.inputValue())
      return isWhole ? Math.floor(value) : value
    }
    await field.tap()
    await page.keyboard.press('ControlOrMeta+A')
    await page.keyboard.type(typed)
    expect(await amountHeld()).toBe(isWhole ? Math.floor(held) : held)
    if (takesNoPaste) return

    await page.keyboard.press('Home')
    await page.keyboard.press('Delete')
    await page.keyboard.type('3')
    expect.soft(await amountHeld()).toBe(isWhole ? Math.floor(corrected) : corrected)

    // The rows build on each other. A field for whole amounts stays at 1000 throughout; another
    // goes to 1234.5 and must keep that when a range is inserted. A row without a third entry
    // expects the same number of both kinds.
    for (const [text, whole, exact = whole] of [
      ['1\u00a0000 ₽', 1000],
      ['₽ 1,234.50', 1000, 1234.5],
      ['10–50', 1000, 1234.5],
    ] as const) {
      await page.keyboard.press('ControlOrMeta+A')
      // Puts the text in as one input without key presses, as a paste does.
      await page.keyboard.insertText(text)
      expect.soft(await amountHeld(), text).toBe(isWhole ? whole : exact)
    }
  },
)
